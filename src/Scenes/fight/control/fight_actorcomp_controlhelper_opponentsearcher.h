#pragma once

#include <memory>

#include "Data/Skills/SkillRecords.h"
#include "Scenes/fight/core/FightTypes.h"

struct SkillTargetConditionRuntime;

enum class OpponentSearchMode { Auto, Manual, None };

// Whom an actor walks to, and whom a tap, a taunt or its control has told it to attack. It sits beside the control,
// which advances it. Left to itself it takes the best opponent a few times a second; an imposed target is held until
// it dies or falls asleep.
class fight_actorcomp_controlhelper_opponentsearcher : public Component {
 public:
  static void Describe(Class<fight_actorcomp_controlhelper_opponentsearcher>& c);

  void ManualUpdate(float deltaTime);
  // The best one by `gotoTargetCondition`; the closest where that names no layers.
  fight_actor_animate* GetPrimaryTargetOpponent() const;
  // Ignored in the mode None.
  void SetTargetManually(fight_actor_animate* manual_target, bool refreshIfTargetDead);
  void SwitchToAuto(bool refreshIfTargetDead);
  // For a new use of the actor: no targets, and the mode that the template gave.
  void Reset();

  fight_actor_animate* attackTarget() const {
    return searchMode == OpponentSearchMode::Manual ? attackTagetManual.Get() : nullptr;
  }
  bool OpponentsAreMonsters() const;

  void Created() override;

  bool refreshIfTargetDead = true;
  OpponentSearchMode searchMode = OpponentSearchMode::Auto;
  float refreshTerm = 0.1f;
  bool resetIfGotoTargetNotFound = false;
  SkillTargetConditionData gotoTargetCondition;

  Ref<fight_actor_animate> actor;
  Use<fight_actor_animate> gotoTarget;

 private:
  void SearchWhenDue(float deltaTime);
  void HoldManualTarget();

  Use<fight_actor_animate> attackTagetManual;
  std::shared_ptr<const SkillTargetConditionRuntime> gotoTargetConditionRuntime;  // none without layers
  float refreshTermCounter = 0;
  OpponentSearchMode templateMode = OpponentSearchMode::Auto;
  bool templateRefreshes = true;
};
