/*
 * Hands the track tables of a boss over to its actor's animation helper. The helper is fetched at
 * each call, and nothing about what is playing is kept here.
 */
#include "Scenes/fight/actors/BlendTracks.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor.h"

DESCRIBE(BlendTracks, fight_actorcomp_optional, awakeDelay, dyingTime);

void BlendTracks::SetAnimation(std::string_view anim_name, const AnimationPlay& how) {
  actor->animation_helper()->SetAnimation(anim_name, how);
}

float BlendTracks::GetAnimationDuration(std::string_view anim_name) const {
  return actor->animation_helper()->GetAnimationDuration(anim_name);
}

bool BlendTracks::IsTrackPlaying(std::string_view anim_name, int trackId) const {
  return actor->animation_helper()->IsPlayingAnimation(anim_name, trackId);
}

// The parts start in the order of the table, so two entries for one track take effect one after
// the other. An empty table changes nothing.
void BlendTracks::Play(std::span<const Part> parts) {
  for (const Part& part : parts) {
    SetAnimation(
        part.animation,
        {.track = part.track, .loop = part.loop, .speed = part.speed, .clearTrack = part.clear, .then = part.then});
  }
}
