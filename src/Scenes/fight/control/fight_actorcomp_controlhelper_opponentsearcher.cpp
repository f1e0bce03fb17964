/*
 * Keeps two targets, one to walk to and one to attack, under a mode that says who may choose them.
 * In Auto a timed search fills only the walking target; in Manual both are the imposed one until
 * it becomes invalid. ManualUpdate drives all of this, and nothing is searched for between its
 * calls.
 */
#include "Scenes/fight/control/fight_actorcomp_controlhelper_opponentsearcher.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/SkillStat.h"

using OpponentSearcher = fight_actorcomp_controlhelper_opponentsearcher;

DESCRIBE(fight_actorcomp_controlhelper_opponentsearcher, Component, refreshIfTargetDead, searchMode, refreshTerm,
         resetIfGotoTargetNotFound, gotoTargetCondition);

void OpponentSearcher::Created() {
  actor = GetNode().Get<fight_actor_animate>();
  // The mode and the flag change during a fight, so the configured values are saved here for
  // Reset.
  templateMode = searchMode;
  templateRefreshes = refreshIfTargetDead;
  if (gotoTargetCondition.targetLayerInfoData()) {
    gotoTargetConditionRuntime = std::make_shared<SkillTargetConditionRuntime>(SkillStat::EMPTY, gotoTargetCondition);
  }
}

void OpponentSearcher::Reset() {
  // SwitchToAuto overwrites the mode, so the configured one is restored after it. The other order
  // would turn a None or Manual template into Auto.
  SwitchToAuto(templateRefreshes);
  searchMode = templateMode;
}

bool OpponentSearcher::OpponentsAreMonsters() const {
  const fight_actor::Team opponentTeam = actor->GetOpponentTeam();
  return opponentTeam == fight_actor::Team::Monster;
}

void OpponentSearcher::ManualUpdate(float deltaTime) {
  if (searchMode == OpponentSearchMode::None) {
    gotoTarget = attackTagetManual = nullptr;
    refreshIfTargetDead = false;
    refreshTermCounter = 0;
    return;
  }
  if (fight_actor::IsInvalid(gotoTarget)) {
    gotoTarget = nullptr;
    // A full counter makes SearchWhenDue look for a replacement in this same update instead of
    // waiting out the term.
    refreshTermCounter = refreshTerm;
  }
  searchMode == OpponentSearchMode::Auto ? SearchWhenDue(deltaTime) : HoldManualTarget();
}

void OpponentSearcher::SearchWhenDue(float deltaTime) {
  if (refreshTermCounter >= refreshTerm) {
    fight_actor_animate* found = GetPrimaryTargetOpponent();
    // An empty search keeps the previous target unless resetIfGotoTargetNotFound is set.
    if (found || resetIfGotoTargetNotFound) gotoTarget = found;
    refreshTermCounter = 0;
  }
  // The counter restarts from zero and drops any overshoot. With a term of 0.1 and steps of 0.04
  // it reads 0.04, 0.08, 0.12, so every third update searches.
  refreshTermCounter += deltaTime;
}

void OpponentSearcher::HoldManualTarget() {
  if (!fight_actor::IsInvalid(attackTagetManual)) return;
  attackTagetManual = nullptr;
  // Without the flag the mode stays Manual with no target, until somebody sets one or calls
  // SwitchToAuto. With it, the full counter makes the next update search.
  if (!refreshIfTargetDead) return;
  searchMode = OpponentSearchMode::Auto;
  refreshTermCounter = refreshTerm;
}

fight_actor_animate* OpponentSearcher::GetPrimaryTargetOpponent() const {
  const auto first = [](const Actors& found) { return found.empty() ? nullptr : found.front(); };
  if (gotoTargetConditionRuntime) {
    return first(fight_utils_targetsearcher::search_target(actor, actor->Position(), *gotoTargetConditionRuntime));
  }
  auto& searcher = *fight_manager::ins->actorSearcher;
  const ActorSearchOptions options{.ignoreZeroWeightTarget = gotoTargetCondition.ignoreZeroWeightTarget};
  return first(OpponentsAreMonsters()
                   ? searcher.Find_Closest_Monsters(actor.Get(), MonsterLayer::All_Except_Sleep, options, 1)
                   : searcher.Find_Closest_Heroes(actor.Get(), HeroLayer::All, options, 1));
}

void OpponentSearcher::SetTargetManually(fight_actor_animate* manual_target, bool refreshIfTargetDead) {
  if (searchMode == OpponentSearchMode::None) return;
  searchMode = OpponentSearchMode::Manual;
  refreshTermCounter = 0;
  this->refreshIfTargetDead = refreshIfTargetDead;
  gotoTarget = attackTagetManual = manual_target;
}

void OpponentSearcher::SwitchToAuto(bool refreshIfTargetDead) {
  searchMode = OpponentSearchMode::Auto;
  refreshTermCounter = 0;
  this->refreshIfTargetDead = refreshIfTargetDead;
  gotoTarget = attackTagetManual = nullptr;
}
