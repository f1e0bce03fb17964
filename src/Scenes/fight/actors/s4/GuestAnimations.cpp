/*
 * Plays the Guest's animations on separate tracks and keeps an eye that is casting from being sent
 * back to idle. An attack stores a wait for its eye in the actor's variables, Update_Playing
 * counts the three small eyes' waits down, and the idle methods skip an eye whose wait is still
 * above zero. Sleeping, waking and the starts and ends of phases neither read nor set these waits,
 * so they replace whatever an eye is doing. A stun clears the small eyes' waits at once.
 */
#include "Scenes/fight/actors/s4/GuestAnimations.h"

#include <algorithm>

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/skills/kit/Field.h"

using GuestAnimations = fight_actorcomp_optional_s4_boss006AnimationController;

DESCRIBE(fight_actorcomp_optional_s4_boss006AnimationController, BlendTracks, OPTIONAL(awakeSfx),
         OPTIONAL(spawnMinionSfx), OPTIONAL(openEyeSfx), phase01ClearDelay, phase01StartDelay, phase02ClearDelay,
         phase02StartDelay, phase03StartDelay, phase04StartDelay, OPTIONAL(phaseAnimator));

// What a ship has there, which shares these animations.
void GuestAnimations::OnEnabled() {
  Play({{.track = Blend_01, .animation = "Blend_01_Destroyed", .loop = true, .clear = true},
        {.track = Blend_02, .animation = "Blend_02_Destroyed", .loop = true, .clear = true},
        {.track = Blend_03, .animation = "Blend_03_Destroyed", .loop = true, .clear = true},
        {.track = Blend_04, .animation = "Blend_04_Destroyed", .loop = true, .clear = true}});
}

// The big eye's wait is not counted down: both of its casts hold it at kUntilTold, so it stays
// busy until SetCastSkillWaitTime_EyeBig is called with 0.
void GuestAnimations::Update_Playing() {
  for (const Wait* eye : {&CastingSkill_EyeA, &CastingSkill_EyeB, &CastingSkill_EyeC})
    UpdateCastSkillWaitTime(*eye, Step());
}

void GuestAnimations::SetWait(const Wait& eye, float waitTime) { actor->actor_variables.Set(eye, waitTime); }

bool GuestAnimations::IsCasting(const Wait& eye) const { return actor->actor_variables.Get(eye) > 0; }

void GuestAnimations::UpdateCastSkillWaitTime(const Wait& eye, float deltaTime) {
  float& wait = actor->actor_variables.Edit(eye);
  // Edit gives a reference, so this writes the stored value itself. The floor matters on the last
  // step: 0.05 left and a step of 0.1 gives 0, not -0.05.
  wait = std::max(wait - deltaTime, 0.0f);
}

void GuestAnimations::PlaySleep() {
  Play({{.track = Blend_00, .animation = "Blend_00_Swimming_02", .loop = true, .clear = true},
        {.track = Blend_05, .animation = "Blend_05_Idle_Fight_Phase01", .loop = true, .clear = true},
        {.track = Blend_EyesA, .animation = "Blend_05_Eyes_A_Sleep", .loop = true, .clear = true},
        {.track = Blend_EyesB, .animation = "Blend_05_Eyes_B_Sleep", .loop = true, .clear = true},
        {.track = Blend_EyesC, .animation = "Blend_05_Eyes_C_Sleep", .loop = true, .clear = true},
        {.track = Blend_EyesBig, .animation = "Blend_05_Eyes_Big_Sleep", .loop = true, .clear = true},
        {.track = Blend_01, .animation = "Blend_01_Destroyed", .loop = true, .clear = true},
        {.track = Blend_01_Turret, .animation = "Blend_01_Turret_Destroyed", .loop = true, .clear = true}});
}

void GuestAnimations::PlayAwake() {
  Play({{.track = Blend_EyesA, .animation = "Blend_05_Eyes_A_Awake", .then = "Blend_05_Eyes_A_Idle_Fight"},
        {.track = Blend_EyesB, .animation = "Blend_05_Eyes_B_Awake", .then = "Blend_05_Eyes_B_Idle_Fight"},
        {.track = Blend_EyesC, .animation = "Blend_05_Eyes_C_Awake", .then = "Blend_05_Eyes_C_Idle_Fight"}});
  Sfx(awakeSfx);
  Sfx(openEyeSfx);
}

// Each small eye is asked separately, so eye C can finish its attack while A and B are already
// idling. The body has no such check, since no attack here uses track Blend_05.
void GuestAnimations::IdleWithSmallEyes(std::string_view body) {
  if (!GetIsCastingSkill_EyeA()) SetAnimation("Blend_05_Eyes_A_Idle_Fight", {.track = Blend_EyesA, .loop = true});
  if (!GetIsCastingSkill_EyeB()) SetAnimation("Blend_05_Eyes_B_Idle_Fight", {.track = Blend_EyesB, .loop = true});
  if (!GetIsCastingSkill_EyeC()) SetAnimation("Blend_05_Eyes_C_Idle_Fight", {.track = Blend_EyesC, .loop = true});
  SetAnimation(body, {.track = Blend_05, .loop = true});
}

// The small eyes are not called back to idle here: OpenBigEye has put them to sleep for phases 3
// and 4, and an idle animation would wake them.
void GuestAnimations::PlayIdle_Phase03() {
  SetAnimation("Blend_05_Idle_Fight_Phase03", {.track = Blend_05, .loop = true});
  if (!GetIsCastingSkill_EyeBig()) SetAnimation("Blend_05_Eyes_Big_Idle_Fight", {.track = Blend_EyesBig, .loop = true});
}

void GuestAnimations::PlayStunned() {
  // A stun breaks off the casts. Without this, an eye B that holds the beam at kUntilTold would
  // still be skipped by IdleWithSmallEyes long after the stun.
  for (const Wait* eye : {&CastingSkill_EyeA, &CastingSkill_EyeB, &CastingSkill_EyeC}) SetWait(*eye, 0);
  Play({{.track = Blend_EyesA, .animation = "Blend_05_Eyes_A_Stunned", .loop = true},
        {.track = Blend_EyesB, .animation = "Blend_05_Eyes_B_Stunned", .loop = true},
        {.track = Blend_EyesC, .animation = "Blend_05_Eyes_C_Stunned", .loop = true}});
}

// Played once, with no follow-up and no wait: the next idle call takes the eyes over, even in the
// middle of this.
void GuestAnimations::PlayPhase01Cleared() {
  Play({{.track = Blend_EyesA, .animation = "Blend_05_Eyes_A_Phase01_Clear"},
        {.track = Blend_EyesB, .animation = "Blend_05_Eyes_B_Phase01_Clear"},
        {.track = Blend_EyesC, .animation = "Blend_05_Eyes_C_Phase01_Clear"}});
}

void GuestAnimations::PlayPhase02Cleared() {
  Play({{.track = Blend_EyesA, .animation = "Blend_05_Eyes_A_Phase02_Clear"},
        {.track = Blend_EyesB, .animation = "Blend_05_Eyes_B_Phase02_Clear"},
        {.track = Blend_EyesC, .animation = "Blend_05_Eyes_C_Phase02_Clear"}});
}

void GuestAnimations::PlayPhase01Start() {
  LogInfo("Phase 01 시작 애니메이션이 아직 없습니다");
  PlayPhase02Start();
}

void GuestAnimations::PlayPhase02Start() {
  Play({{.track = Blend_EyesA, .animation = "Blend_05_Eyes_A_Phase02_Start"},
        {.track = Blend_EyesB, .animation = "Blend_05_Eyes_B_Phase02_Start"},
        {.track = Blend_EyesC, .animation = "Blend_05_Eyes_C_Phase02_Start"}});
  Sfx(openEyeSfx);
}

void GuestAnimations::OpenBigEye(std::string_view cameraMove) {
  // The big eye's start animation loops until PlayIdle_Phase03 or a cast replaces it.
  Play({{.track = Blend_05, .animation = "Blend_05_Idle_Fight_Phase03", .loop = true},
        {.track = Blend_EyesA, .animation = "Blend_05_Eyes_A_Sleep", .loop = true, .clear = true},
        {.track = Blend_EyesB, .animation = "Blend_05_Eyes_B_Sleep", .loop = true, .clear = true},
        {.track = Blend_EyesC, .animation = "Blend_05_Eyes_C_Sleep", .loop = true, .clear = true},
        {.track = Blend_EyesBig, .animation = "Blend_05_Eyes_Big_Phase03_Start", .loop = true, .clear = true}});
  if (const auto& scenery = fight_manager::ins->stage->bgAnimator) scenery->SetTrigger(cameraMove);
}

void GuestAnimations::SetPhaseAnimatorPhase(int phaseId) {
  if (phaseAnimator) phaseAnimator->SetNumber("Phase", static_cast<float>(phaseId));
}

void GuestAnimations::Attack(const Wait& eye, BlendTrackId track, std::string_view animation) {
  // The animation's own length is the wait, and it is not looped. A length of 1.2 with steps of
  // 0.5 leaves 0.7, 0.2 and then 0, so the third update frees the eye for the next idle call.
  SetWait(eye, GetAnimationDuration(animation));
  SetAnimation(animation, {.track = track, .clearTrack = true});
}

void GuestAnimations::PlayPhase01DefaultAttack() { Attack(CastingSkill_EyeC, Blend_EyesC, "Blend_05_Eyes_C_Attack01"); }

void GuestAnimations::PlayPhase01SpawnMinionBig() {
  Attack(CastingSkill_EyeA, Blend_EyesA, "Blend_05_Eyes_A_Skill01");
  Sfx(spawnMinionSfx);
}

void GuestAnimations::PlayPhase01AttackArea() { Attack(CastingSkill_EyeB, Blend_EyesB, "Blend_05_Eyes_B_Attack01"); }

void GuestAnimations::PlayPhase02CastBeamLoop() {
  // Holds eye B for as long as the loop runs, until PlayPhase02CastBeamLoopEnd or a stun sets a
  // new wait.
  SetCastSkillWaitTime_EyeB(kUntilTold);
  Play({{.track = Blend_EyesB, .animation = "Blend_05_Eyes_B_Skill02_Start", .then = "Blend_05_Eyes_B_Skill02_Loop"}});
}

void GuestAnimations::PlayPhase02CastBeamLoopEnd() {
  // Replaces the long wait by the length of the closing animation, so eye B counts down to 0 and
  // can idle again.
  SetCastSkillWaitTime_EyeB(GetAnimationDuration("Blend_05_Eyes_B_Skill02_End"));
  SetAnimation("Blend_05_Eyes_B_Skill02_End", {.track = Blend_EyesB});
}

void GuestAnimations::PlayPhase03CastAnihilation() {
  // Neither Update_Playing nor PlayStunned touches this wait, so PlayIdle_Phase03 keeps off the
  // big eye until a caller sets it to 0.
  SetCastSkillWaitTime_EyeBig(kUntilTold);
  SetAnimation("Blend_05_Eyes_Big_Skill01", {.track = Blend_EyesBig});
}

void GuestAnimations::PlayPhase04CastAnihilation() {
  SetCastSkillWaitTime_EyeBig(kUntilTold);
  SetAnimation("Blend_05_Eyes_Big_Skill02", {.track = Blend_EyesBig});
}

void GuestAnimations::PlayDying() {
  // The body on Blend_05 and the three small eyes have no entry here, so they keep what they were
  // last given.
  Play({{.track = Blend_Main, .animation = "Dying", .clear = true, .then = "Dead"},
        {.track = Blend_00, .animation = "Blend_00_Dying", .clear = true, .then = "Blend_00_Dead"},
        {.track = Blend_EyesBig,
         .animation = "Blend_05_Eyes_Big_Dying",
         .clear = true,
         .then = "Blend_05_Eyes_Big_Dead"}});
}
