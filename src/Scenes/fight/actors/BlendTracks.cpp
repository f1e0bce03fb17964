#include "Scenes/fight/actors/BlendTracks.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor.h"

DESCRIBE(BlendTracks, fight_actorcomp_optional, awakeDelay, dyingTime);

void BlendTracks::SetAnimation(std::string_view anim_name, bool loop, int trackId, float anim_speed, bool clearTrack) {
  KervoAnimationHelper& figure = *actor->animation_helper();
  if (clearTrack) figure.ClearTrack(trackId);
  figure.SetAnimation(anim_name, loop, trackId, anim_speed);
}

void BlendTracks::AddAnimation(std::string_view anim_name, bool loop, int trackId) {
  actor->animation_helper()->AddAnimation(anim_name, loop, trackId);
}

float BlendTracks::GetAnimationDuration(std::string_view anim_name) const {
  return actor->animation_helper()->GetAnimationDuration(anim_name);
}

bool BlendTracks::IsTrackPlaying(std::string_view anim_name, int trackId) const {
  return actor->animation_helper()->IsPlayingAnimation(anim_name, trackId);
}

void BlendTracks::Play(std::span<const Part> parts) {
  for (const Part& part : parts) {
    SetAnimation(part.animation, part.loop, part.track, part.speed, part.clear);
    if (!part.then.empty()) AddAnimation(part.then, true, part.track);
  }
}
