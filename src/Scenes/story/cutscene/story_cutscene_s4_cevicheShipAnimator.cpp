/*
 * Poses the ship by setting looping animations on separate tracks of one skeleton, so that turret,
 * cannons and eyes can change independently. A track that a call does not name keeps what an
 * earlier call put there, so the result depends on the order of the calls. The afloat pose sets
 * sixteen tracks, the wreck then covers some of them, and the awakening changes the eyes last.
 * PlayEmission stands apart and uses the animation helper instead of the skeleton.
 */
#include "Scenes/story/cutscene/story_cutscene_s4_cevicheShipAnimator.h"

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"

using enum story_cutscene_s4_cevicheShipAnimator::BlendTrackId;

namespace {

struct Part {
  story_cutscene_s4_cevicheShipAnimator::BlendTrackId track;
  std::string_view animation;
  bool clearsTrack = false;
};

}  // namespace

DESCRIBE(story_cutscene_s4_cevicheShipAnimator, Component, animationHelper, shipAnimator);

// Guards each use of the skeleton, and logs at each failure. A pose of sixteen parts without a
// skeleton therefore logs sixteen times and changes nothing.
bool story_cutscene_s4_cevicheShipAnimator::HasShip() const {
  const bool isThere = shipAnimator && shipAnimator->GetRig();
  if (!isThere) LogError(GetNode().Path(), ": the ship has no skeleton");
  return isThere;
}

void story_cutscene_s4_cevicheShipAnimator::SetAnimation(std::string_view anim_name, const AnimationPlay& how) {
  if (!HasShip()) return;
  // Clearing has to come before Play, or it would remove the animation just started.
  if (how.clearTrack) shipAnimator->tracks.Clear(how.track);
  // Play may give no entry, and then there is no speed to set. The follow-up is queued on the same
  // track in any case, and it loops.
  if (engine::TrackEntry* entry = shipAnimator->Play(anim_name, how.loop, how.track)) entry->speed = how.speed;
  if (!how.then.empty()) shipAnimator->Queue(how.then, true, how.track);
}

bool story_cutscene_s4_cevicheShipAnimator::IsPlayingAnimation(std::string_view anim_name,
                                                               BlendTrackId trackType) const {
  // Without a skeleton the answer is false, with a log line, so false does not prove that another
  // animation is playing.
  return HasShip() && shipAnimator->IsPlaying(anim_name, trackType);
}

// The turret is the one part that differs between the callers: asleep before the fight, destroyed
// after it.
void story_cutscene_s4_cevicheShipAnimator::PlayAfloat(std::string_view turret) {
  const Part parts[] = {{Blend_00, "Blend_00_Swimming_02"},
                        {Blend_01, "Blend_01_Sleep"},
                        {Blend_01_Turret, turret},
                        {Blend_02, "Blend_02_Normal"},
                        {Blend_03, "Blend_03_Normal"},
                        {Blend_03_Cannon01, "Blend_03_Cannon01_Sleep"},
                        {Blend_03_Cannon02, "Blend_03_Cannon02_Sleep"},
                        {Blend_03_Cannon03, "Blend_03_Cannon03_Sleep"},
                        {Blend_03_Cannon04, "Blend_03_Cannon04_Sleep"},
                        {Blend_04, "Blend_04_Normal"},
                        {Blend_04_MainCannon, "Blend_04_MainCannon_Sleep"},
                        {Blend_05, "Blend_05_Sleep"},
                        {Blend_05_EyesA, "Blend_05_Eyes_A_Sleep"},
                        {Blend_05_EyesB, "Blend_05_Eyes_B_Sleep"},
                        {Blend_05_EyesC, "Blend_05_Eyes_C_Sleep"},
                        {Blend_05_EyesBig, "Blend_05_Eyes_Big_Sleep"}};
  // Each of these tracks is emptied first, so nothing of an earlier pose is left on it.
  for (const Part& part : parts) SetAnimation(part.animation, {.track = part.track, .loop = true, .clearTrack = true});
}

// Cannons 1 to 4 and the tracks of Blend_05 are not listed, so the eyes sleep on in the wreck
// until PlayEyesAwake. Only the last two parts empty their track first; the others start over what
// is playing.
void story_cutscene_s4_cevicheShipAnimator::PlayShipDestroyedAfterS4_005() {
  constexpr Part kWreck[] = {{Blend_Main, "Dead"},
                             {Blend_00, "Blend_00_Dead"},
                             {Blend_04, "Blend_04_Destroyed"},
                             {Blend_04_MainCannon, "Blend_04_MainCannon_Dead"},
                             {Blend_03, "Blend_03_Destroyed"},
                             {Blend_02, "Blend_02_Destroyed"},
                             {Blend_01, "Blend_01_Destroyed", true},
                             {Blend_01_Turret, "Blend_01_Turret_Destroyed", true}};
  for (const Part& part : kWreck)
    SetAnimation(part.animation, {.track = part.track, .loop = true, .clearTrack = part.clearsTrack});
}

void story_cutscene_s4_cevicheShipAnimator::PlayEyesAwake() {
  // These are beginnings of names, completed below. "Blend_05_Eyes_A" plays
  // "Blend_05_Eyes_A_Awake" once and then loops "Blend_05_Eyes_A_Idle_Fight". The big eye is not
  // among them and keeps its animation.
  constexpr Part kEyes[] = {
      {Blend_05_EyesA, "Blend_05_Eyes_A"}, {Blend_05_EyesB, "Blend_05_Eyes_B"}, {Blend_05_EyesC, "Blend_05_Eyes_C"}};
  SetAnimation("Blend_05_Idle_Fight_Phase01", {.track = Blend_05, .loop = true, .clearTrack = true});
  SetAnimation("Blend_00_Revive", {.track = Blend_00, .loop = true, .then = "Blend_00_Swimming_02"});
  for (const Part& eye : kEyes)
    SetAnimation(Concat(eye.animation, "_Awake"), {.track = eye.track, .then = Concat(eye.animation, "_Idle_Fight")});
}

void story_cutscene_s4_cevicheShipAnimator::PlayEmission() {
  // Needs no skeleton, and does nothing if the template gives no helper.
  if (animationHelper) animationHelper->SetAnimation("Idle", {.loop = true});
}
