#pragma once

#include <array>
#include <optional>
#include <vector>

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/GroundAreas.h"
#include "Scenes/fight/actors/s4/AimedBone.h"

class fight_actorcomp_optional_s4_boss006AnimationController;

// The Great Guest, the story's last boss. Two phases take turns; whoever empties its health in one of them is granted
// the third, in which it can be beaten. After three rounds it loses its patience: nothing can hurt it in the fourth.
// It keeps the phases that are to come, and says where its three small eyes look. Its control plays each change.
class fight_actor_animate_character_monster_s4_boss006 : public fight_actor_animate_character_monster_boss {
 public:
  static constexpr int PHASE_01 = 1, PHASE_02 = 2, PHASE_03 = 3, PHASE_04 = 4;
  static constexpr int MAX_PHASE_LOOP_COUNT = 3;

  // How long its patience lasts, and how much of that is gone. The floor's panel shows them.
  static inline const ActorVar<float> Key_Phase_Normal_Charge_Time{"Key_Phase_Normal_Charge_Time"},
      Key_Phase_Normal_Charge_TimeCount{"Key_Phase_Normal_Charge_TimeCount"},
      Key_Phase_03_Charge_Time{"Key_Phase_03_Charge_Time"},
      Key_Phase_03_Charge_TimeCount{"Key_Phase_03_Charge_TimeCount"};

  static void Describe(Class<fight_actor_animate_character_monster_s4_boss006>& c);

  void Initialize(const Value& value) override;
  // Also while it stands there without health, and its last phase has not begun.
  bool IsInvalid() const override;
  HealthDecrementInfo DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                  const HitOption& hit) override;

  // Changes of phase wait in a queue. The third and the fourth phase shut each other out, and all further changes.
  void ReserveNextPhase(int nextPhase);
  void EnterPhase03();
  void EnterPhase04();
  // The first change in the queue has been played.
  void FinishPhaseSwap();
  bool phaseSwapReserved() const { return !phaseSwapInfos.empty(); }
  int nextReservedPhase() const { return phaseSwapInfos.empty() ? -1 : phaseSwapInfos.front().nextPhase; }
  // It is there, or goes there next.
  bool IsInFinale() const;

  // The second phase is not left before its charge has gone off.
  void PreparePhase02Charge() { phase02ChargeReady = true; }
  void FinishPhase02Charge();
  bool CanExitPhase02() const { return currentPhase != PHASE_02 || phase02ChargeExploded; }

  // An eye looks at a place, else at somebody, else straight ahead.
  void SetEyeASeeTarget(Vec3 targetPos) { SetEyeSeeTarget(EyeA, targetPos); }
  void SetEyeBSeeTarget(Vec3 targetPos) { SetEyeSeeTarget(EyeB, targetPos); }
  void SetEyeCSeeTarget(Vec3 targetPos) { SetEyeSeeTarget(EyeC, targetPos); }
  void SetEyeBTarget(fight_actor_animate* targetActor) { SetEyeTarget(EyeB, targetActor); }
  void SetEyeCTarget(fight_actor_animate* targetActor) { SetEyeTarget(EyeC, targetActor); }
  void ResetEyeASeeTarget() { ResetEyeSeeTarget(EyeA); }
  void ResetEyeBSeeTarget() { ResetEyeSeeTarget(EyeB); }
  void ResetEyeCSeeTarget() { ResetEyeSeeTarget(EyeC); }
  Vec3 GetEyeAPosition() const { return EyePosition(BoneName_EyeA); }
  Vec3 GetEyeBPosition() const { return EyePosition(BoneName_EyeB_Pupil); }
  Vec3 GetEyeCPosition() const { return EyePosition(BoneName_EyeC); }

  float finalPhaseHpEffectiveness() const { return finalPhaseHpEffectivenessField.GetValue(this); }

  Ref<fight_actorcomp_optional_s4_boss006AnimationController> animationController;
  int currentPhase = PHASE_01;
  int phaseLoopCount = 0;  // how often it has come back to the first phase
  bool phase02ChargeReady = false, phase02ChargeExploded = false;

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;
  // None: its floor's panel shows its health.
  const Template* LoadHealthbarPrefab() const override { return nullptr; }
  void OnEnabled(bool initialized) override;
  void Update_Playing() override;

 private:
  enum Eye { EyeA, EyeB, EyeC };

  static constexpr std::string_view BoneName_EyeA = "BossEyes_Small_A", BoneName_EyeB_Pupil = "BossEyes_Small_B_Pupil",
                                    BoneName_EyeC = "BossEyes_Small_C";

  struct PhaseSwapInfo {
    int nextPhase;
  };

  struct EyeIkHandler {
    void UpdateIK(const fight_actor_animate_character_monster_s4_boss006& root);

    AimedBone ikBone;
    std::optional<Vec3> targetSeePos;
    Use<fight_actor_animate> targetActor;
  };

  void SetEyeSeeTarget(Eye eye, Vec3 targetPos);
  void SetEyeTarget(Eye eye, fight_actor_animate* targetActor);
  void ResetEyeSeeTarget(Eye eye) { ikHandlers[eye].targetSeePos.reset(); }
  Vec3 EyePosition(std::string_view slot) const;
  void BeginFinale(int phase);

  RankInfoField finalPhaseHpEffectivenessField;

  std::vector<PhaseSwapInfo> phaseSwapInfos;
  bool noMorePhaseSwap = false;
  std::array<EyeIkHandler, 3> ikHandlers;
};

using GreatGuest = fight_actor_animate_character_monster_s4_boss006;

// The soup that it has spilt. Whoever stands in it is scalded, until the Guest wipes the table.
class fight_actor_inanimate_s4_boss006DamageArea : public CoveredGround {
 public:
  static inline const FightVar<Use<fight_actor_inanimate_s4_boss006DamageArea>> S4Boss006DamageAreaActorKey{
      "s4_boss006DamageArea_actor"};

  static void Describe(Class<fight_actor_inanimate_s4_boss006DamageArea>& c);
  static fight_actor_inanimate_s4_boss006DamageArea* Get_Instance();

  void Initialize(const Value& value) override;
};
