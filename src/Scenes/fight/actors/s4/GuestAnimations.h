/*
 * Declares the Guest's animation controller: the tracks it plays on, a wait for each eye, and
 * methods for the moments of the fight. Callers pick the method for the current phase; some of the
 * later phases forward to an earlier one or differ from it by one argument. The waits live in the
 * actor's variables, so the class itself holds only delays, sounds and an animator.
 */
#pragma once

#include "Scenes/fight/actors/BlendTracks.h"
#include "Scenes/fight/core/Variables.h"

namespace engine {
class Animator;
struct SoundClip;
}  // namespace engine

// The Great Guest's face: each eye sleeps, stares and attacks on a track of its own. An eye that casts is not called
// back to idling before its attack is over.
class fight_actorcomp_optional_s4_boss006AnimationController : public BlendTracks {
 public:
  // The numbers follow from the order alone: Blend_Main is 0, Blend_05 is 5, Blend_01 is 7 and
  // Blend_04 is 11. A track put in the middle shifts all that come after it.
  enum BlendTrackId {
    Blend_Main,
    Blend_00,
    Blend_EyesA,
    Blend_EyesB,
    Blend_EyesC,
    Blend_05,
    Blend_EyesBig,
    Blend_01,
    Blend_01_Turret,
    Blend_02,
    Blend_03,
    Blend_04
  };

  static void Describe(Class<fight_actorcomp_optional_s4_boss006AnimationController>& c);

  fight_actorcomp_optional_s4_boss006AnimationController() { dyingTime = 2.5f; }

  void OnEnabled() override;
  void Update_Playing() override;

  // A value above 0 makes the eye busy and 0 frees it, which is how a caller ends a cast held at
  // kUntilTold.
  void SetCastSkillWaitTime_EyeA(float waitTime) { SetWait(CastingSkill_EyeA, waitTime); }
  void SetCastSkillWaitTime_EyeB(float waitTime) { SetWait(CastingSkill_EyeB, waitTime); }
  void SetCastSkillWaitTime_EyeC(float waitTime) { SetWait(CastingSkill_EyeC, waitTime); }
  void SetCastSkillWaitTime_EyeBig(float waitTime) { SetWait(CastingSkill_EyeBig, waitTime); }
  bool GetIsCastingSkill_EyeA() const { return IsCasting(CastingSkill_EyeA); }
  bool GetIsCastingSkill_EyeB() const { return IsCasting(CastingSkill_EyeB); }
  bool GetIsCastingSkill_EyeC() const { return IsCasting(CastingSkill_EyeC); }
  bool GetIsCastingSkill_EyeBig() const { return IsCasting(CastingSkill_EyeBig); }

  void PlaySleep() override;
  void PlayAwake() override;
  void PlayIdle_Phase01() { IdleWithSmallEyes("Blend_05_Idle_Fight_Phase01"); }
  void PlayIdle_Phase02() { IdleWithSmallEyes("Blend_05_Idle_Fight_Phase02"); }
  void PlayIdle_Phase03();
  void PlayIdle_Phase04() { PlayIdle_Phase03(); }
  void PlayStunned();
  void PlayDying() override;

  // What closes the first two phases, and what opens each.
  void PlayPhase01Cleared();
  void PlayPhase02Cleared();
  void PlayPhase01Start();
  void PlayPhase02Start();
  void PlayPhase03Start() { OpenBigEye("Phase03CameraMove"); }
  void PlayPhase04Start() { OpenBigEye("Phase04CameraMove"); }
  void SetPhaseAnimatorPhase(int phaseId);

  void PlayPhase01DefaultAttack();
  void PlayPhase02DefaultAttack() { PlayPhase01DefaultAttack(); }
  void PlayPhase01SpawnMinionBig();
  void PlayPhase02SpawnMinionSmall() { PlayPhase01SpawnMinionBig(); }
  void PlayPhase01AttackArea();
  void PlayPhase02CastBeamLoop();
  void PlayPhase02CastBeamLoopEnd();
  void PlayPhase03CastAnihilation();
  void PlayPhase04CastAnihilation();

  // None of the methods here waits for these; whoever calls the phase methods has to let the time
  // pass.
  float phase01ClearDelay = 2, phase01StartDelay = 2, phase02ClearDelay = 2, phase02StartDelay = 2;
  float phase03StartDelay = 2, phase04StartDelay = 2;

 private:
  using Wait = ActorVar<float>;

  // One set of keys serves all controllers, while each actor keeps its own values under them.
  static inline const Wait CastingSkill_EyeA{"CastingSkill_EyeA"}, CastingSkill_EyeB{"CastingSkill_EyeB"},
      CastingSkill_EyeC{"CastingSkill_EyeC"}, CastingSkill_EyeBig{"CastingSkill_EyeBig"};
  // Floats of this size lie 0.0625 apart, so taking off a step of 0.016 rounds back to 999999 and
  // the wait does not shrink at all.
  static constexpr float kUntilTold = 999999;

  void SetWait(const Wait& eye, float waitTime);
  bool IsCasting(const Wait& eye) const;
  void UpdateCastSkillWaitTime(const Wait& eye, float deltaTime);
  // Once; the eye is busy for as long as that lasts.
  void Attack(const Wait& eye, BlendTrackId track, std::string_view animation);
  void IdleWithSmallEyes(std::string_view body);
  void OpenBigEye(std::string_view cameraMove);

  const engine::SoundClip *awakeSfx = nullptr, *spawnMinionSfx = nullptr, *openEyeSfx = nullptr;
  Ref<engine::Animator> phaseAnimator;
};
