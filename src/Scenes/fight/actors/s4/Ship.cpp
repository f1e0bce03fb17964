/*
 * Animates the ship deck by deck and lets its big gun follow a target. The animation half plays
 * its moves on a track for each part, and a cleared phase breaks one deck while it wakes the guns
 * of the next. The ship half looks up the muzzle bones when it is initialised, passes the current
 * target to the aimed bone on each update, also after the fight is done, and reaches into the
 * skin's glow to show hits and targeting.
 */
#include "Scenes/fight/actors/s4/Ship.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/skills/kit/Field.h"

using ShipAnimations = fight_actorcomp_optional_s4_boss005AnimationController;
using Ship = fight_actor_inanimate_monster_s4_boss005;

namespace {

// Each name is used both to play the animation and to ask about it, so the length and the running
// check stay true to what is played.
constexpr std::string_view kMainGunFires = "Blend_04_MainCannon_Skill_End", kBreaks = "Destroying";

// The row number is the cannon's number, counted from 0: row 2 is Blend_03_Cannon03.
constexpr struct {
  ShipAnimations::BlendTrackId track;
  std::string_view awake, idle, attack;
} kCannonMoves[] = {
    {ShipAnimations::Blend_03_Cannon01, "Blend_03_Cannon01_Awake", "Blend_03_Cannon01_Idle",
     "Blend_03_Cannon01_Attack"},
    {ShipAnimations::Blend_03_Cannon02, "Blend_03_Cannon02_Awake", "Blend_03_Cannon02_Idle",
     "Blend_03_Cannon02_Attack"},
    {ShipAnimations::Blend_03_Cannon03, "Blend_03_Cannon03_Awake", "Blend_03_Cannon03_Idle",
     "Blend_03_Cannon03_Attack"},
    {ShipAnimations::Blend_03_Cannon04, "Blend_03_Cannon04_Awake", "Blend_03_Cannon04_Idle",
     "Blend_03_Cannon04_Attack"},
};

}  // namespace

DESCRIBE(fight_actorcomp_optional_s4_boss005AnimationController, ShipTracks, OPTIONAL(awakeGrowlSfx),
         OPTIONAL(phaseSwapSfx), OPTIONAL(dyingSfx), swimStrengthMax, swimStrengthMin);

void ShipAnimations::PlaySleep() {
  Play({Lying(Blend_Main, "Sleep"),
        {.track = Blend_00, .animation = "Blend_00_Swimming", .loop = true, .clear = true, .speed = 1.7f},
        Lying(Blend_01, "Blend_01_Destroyed"),
        Lying(Blend_01_Turret, "Blend_01_Turret_Destroyed")});
  PlayUpperDecksSleep();
  Sfx(awakeGrowlSfx);
}

void ShipAnimations::PlayAwake() {
  Play({{.track = Blend_Main, .animation = "Awake", .loop = true, .clear = true, .then = "Idle"}});
}

void ShipAnimations::PlayIdle() {
  // An idle call must not cut off the breaking animation. That one moves on by itself, to Idle
  // after a phase and to Dead in PlayDying.
  if (!IsTrackPlaying(kBreaks, Blend_Main)) SetAnimation("Idle", {.track = Blend_Main, .loop = true});
}

void ShipAnimations::OnPhase01Cleared() {
  Play({{.track = Blend_Main, .animation = kBreaks, .then = "Idle"},
        {.track = Blend_02, .animation = "Blend_02_Destroying", .then = "Blend_02_Destroyed"}});
  for (const auto& cannon : kCannonMoves) {
    Play({{.track = cannon.track, .animation = cannon.awake, .clear = true, .then = cannon.idle}});
  }
  Sfx(phaseSwapSfx);
}

void ShipAnimations::OnPhase02Cleared() {
  Play({{.track = Blend_Main, .animation = kBreaks, .then = "Idle"},
        {.track = Blend_03, .animation = "Blend_03_Destroying", .loop = true, .then = "Blend_03_Destroyed"},
        {.track = Blend_04_MainCannon, .animation = "Blend_04_MainCannon_Awake", .then = "Blend_04_MainCannon_Idle"}});
  Sfx(phaseSwapSfx);
}

void ShipAnimations::PlayCannonAttack(int cannon) {
  // Used as an index without a check, so the caller must keep to 0 to 3; 1 plays
  // Blend_03_Cannon02_Attack and then returns to that cannon's idle.
  const auto& moves = kCannonMoves[cannon];
  Play({{.track = moves.track, .animation = moves.attack, .clear = true, .then = moves.idle}});
}

// The loop holds the gun ready until PlayMainCannonShotEnd clears the track; the short form has no
// loop to hold it.
void ShipAnimations::PlayMainCannonShotPrepare() {
  Play({{.track = Blend_04_MainCannon,
         .animation = "Blend_04_MainCannon_Skill_Start",
         .clear = true,
         .then = "Blend_04_MainCannon_Skill_Loop"}});
}

void ShipAnimations::PlayMainCannonShotPrepareShort() {
  Play({{.track = Blend_04_MainCannon, .animation = "Blend_04_MainCannon_Skill_Start", .clear = true}});
}

void ShipAnimations::PlayMainCannonShotEnd() {
  Play({{.track = Blend_04_MainCannon, .animation = kMainGunFires, .clear = true}});
}

float ShipAnimations::GetMainCannonShotEndAnimLength() const { return GetAnimationDuration(kMainGunFires); }

void ShipAnimations::PlayDying() {
  Play({{.track = Blend_Main, .animation = kBreaks, .then = "Dead"},
        {.track = Blend_00, .animation = "Blend_00_Dying", .then = "Blend_00_Dead"},
        {.track = Blend_04, .animation = "Blend_04_Destroying", .then = "Blend_04_Destroyed"},
        {.track = Blend_04_MainCannon, .animation = "Blend_04_MainCannon_Dying", .then = "Blend_04_MainCannon_Dead"}});
  Sfx(dyingSfx);
}

void ShipAnimations::SetSwimmingStrength(float rate) {
  // The larger speed is the start of the range, so a rising rate slows the track: with the
  // defaults 0 gives 1.75, 0.5 gives 1.375 and 1 gives 1. Rates outside 0 to 1 are held at the
  // ends.
  SetAnimationTrackSpeed(Blend_00, engine::Lerp(swimStrengthMax, swimStrengthMin, engine::Clamp01(rate)));
}

void ShipAnimations::SetAnimationTrackSpeed(BlendTrackId trackId, float anim_speed) {
  actor->animation_helper()->setTimeScale(anim_speed, trackId);
}

DESCRIBE(fight_actor_inanimate_monster_s4_boss005, fight_actor_inanimate_character_object, animationController);

void Ship::Initialize(const Value& value) {
  constexpr std::string_view kMuzzles[kCannons] = {"03_Cannon_01_Shot", "03_Cannon_02_Shot", "03_Cannon_03_Shot",
                                                   "03_Cannon_04_Shot"};
  fight_actor_inanimate_character_object::Initialize(value);
  const KervoAnimationHelper& figure = *animation_helper();
  for (int i = 0; i < kCannons; ++i) cannonBones[i] = figure.FindBone(kMuzzles[i]);
  mainCannonBone = figure.FindBone("04_MainCannon_Shot");
  mainCannonIkFollowTarget = {};
}

void Ship::OnEnabled(bool initialized) {
  fight_actor_inanimate_character_object::OnEnabled(initialized);
  if (initialized) mainCannonIkTarget = AimedBone(*this, "Target_MainCannon");
}

void Ship::Update_Playing() {
  fight_actor_inanimate_character_object::Update_Playing();
  mainCannonIkTarget.Follow(mainCannonIkFollowTarget);
}

void Ship::Update_FightDone() {
  fight_actor_inanimate_character_object::Update_FightDone();
  mainCannonIkTarget.Follow(mainCannonIkFollowTarget);
}

void Ship::StopFollowIKTarget(bool resetImmediate) {
  // Only resetImmediate resets the gun at once. Either way the target is dropped, and the next
  // update hands an empty one to Follow.
  if (resetImmediate) mainCannonIkTarget.Reset();
  mainCannonIkFollowTarget = {};
}

// A missing bone falls back to the ship's own position, so callers get a usable point without a
// check.
Vec3 Ship::BonePosition(const engine::Bone* bone) const { return bone ? BoneToWorld(*this, *bone) : Position(); }

// Null when there is no skin manager or no skin prefab. The pointer leads into the prefab, so
// fetch it for each use instead of keeping it.
skin_prefab_glow* Ship::Glow() const {
  const KervoSkinManager_Fight* skin = skinManager();
  return skin && skin->skin_prefab() ? &skin->skin_prefab()->glow : nullptr;
}

void Ship::PlayOnHitGlow() {
  // skinManager() needs no check of its own: a glow is found only when there is one.
  if (auto* glow = Glow()) glow->Fight_OnHit(skinManager()->hitFlash);
}

void Ship::ShowAsTarget(bool isTarget) {
  if (auto* glow = Glow()) glow->Fight_AttackTarget(isTarget);
}
