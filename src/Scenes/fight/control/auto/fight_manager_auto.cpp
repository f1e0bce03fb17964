/*
 * Plays the main heroes through the inputs a player has: clicks at monsters' positions and an
 * order for the active skill, left in two fields of the hero. Initialize builds one AI for each
 * hero and, in auto mode, ties the work to the fight's beginning and end. BeginWork then starts
 * the strategies and a loop that taps the preferred monster. The loop shares a list of tickets
 * with the strategies and taps only while that list is empty. The free functions at the end look
 * up a hero's active skill, choose its target and read what a boss is casting.
 */
#include "Scenes/fight/control/auto/fight_manager_auto.h"

#include "Data/Skills/SkillTable.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/auto/fight_auto_ai.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace FightAutoAI {
namespace {

constexpr float kSecondsBetweenTaps = 0.5f;

// An empty list gives null, so an index is drawn only when there is something to draw from.
fight_actor_animate* AnyOf(const Actors& actors) {
  return actors.empty() ? nullptr : actors[engine::Random::Range(0, static_cast<int>(actors.size()))];
}

// Nobody becomes the origin, so a caller cannot tell a missing actor from one that stands there.
Vec2 CenterOrOrigin(const fight_actor* actor) { return actor ? HurtCenterOf(*actor) : Vec2{}; }

}  // namespace

DESCRIBE(fight_manager_auto, Component, isAutoMode);

// Both are defined here and not in the header, where fight_auto_ai is only declared: a unique_ptr
// needs the complete type to destroy what it owns.
fight_manager_auto::fight_manager_auto() = default;
fight_manager_auto::~fight_manager_auto() = default;

void fight_manager_auto::Initialize(const Actors& heroes, HeroAIUseSkillMode aIUseSkillMode,
                                    AutoAITargetPriority defaultAtkTargetPriority,
                                    AutoAITargetPriority skillTargetPriority) {
  initialized = true;
  autoAIs.clear();
  for (fight_actor_animate* hero : heroes) {
    // The cast to a reference throws std::bad_cast if the list holds an actor that is no hero.
    autoAIs.push_back(std::make_unique<fight_auto_ai_hero>(
        this, &dynamic_cast<fight_actor_animate_character_hero&>(*hero), aIUseSkillMode, skillTargetPriority));
  }
  this->defaultAtkTargetPriority = defaultAtkTargetPriority;
  // The AIs and the priority are in place by now even without auto mode; only the subscriptions
  // are left out.
  if (!isAutoMode) return;
  fight_manager::ins->onFightBegin.AddOnce(this, &fight_manager_auto::BeginWork);
  fight_manager::ins->onFightFinished.AddOnce(this, &fight_manager_auto::EndWork);
}

void fight_manager_auto::Disabled() {
  // Before Initialize there is nothing to take back, and the fight manager may be gone before this
  // component is.
  if (!initialized || !fight_manager::ins) return;
  fight_manager::ins->onFightBegin.RemoveAll(this);
  fight_manager::ins->onFightFinished.RemoveAll(this);
}

void fight_manager_auto::BeginWork() {
  for (const auto& ai : autoAIs) {
    if (ai->strategy) ai->strategy->BeginStrategy();
  }
  autoPlayerCoroutine = HostBehaviourExtension::StartStoppableCoroutine(*this, AutoPlayerCoroutine());
}

void fight_manager_auto::EndWork(bool isSuccess) {
  for (const auto& ai : autoAIs) {
    if (ai->strategy) ai->strategy->EndStrategy();
  }
}

Routine fight_manager_auto::AutoPlayerCoroutine() {
  for (;;) {
    // Switching auto mode off only pauses the loop here. The condition is tested once a round, so
    // a ticket taken during the pause after a tap holds back the next tap.
    co_await Until([this] { return isAutoMode && !isStrategyWaiting(); });
    // A tap on a sleeper would be an order to walk there.
    fight_actor_animate* target = GetBestTargetMonster(defaultAtkTargetPriority);
    if (!fight_actor::IsInvalid(target)) Tap(target, true);
    co_await WaitForSeconds_Fight(kSecondsBetweenTaps);
  }
}

void fight_manager_auto::Tap(fight_actor_animate* target, bool tapIfNotMoving) {
  using Mode = fight_input_heroActionInfoHolder::Mode;
  fight_manager_input& input = *fight_manager::ins->input;
  const Mode mode = input.heroActionInfoHolder->currentMode();
  if (mode == Mode::MoveToPosition && tapIfNotMoving) return;
  if (mode == Mode::MonsterTapped && input.heroActionInfoHolder->tappedTarget() == target) return;
  // The input takes a place and not an actor, so the target is named by the centre of its movement
  // collision, not of its hurt collision.
  input.OnClick(Vec3(target->colliderholder->moveCollision()->Center(), 0));
}

// The place is written before the flag, so whoever finds the flag set also finds the new place. A
// second order before the first is carried out replaces its place.
void fight_manager_auto::UseActiveSkill(fight_actor_animate_character_hero* hero, Vec2 position) {
  hero->ActiveSkillTargetPos = Vec3(position, 0);
  hero->CastActiveSkill = true;
}

// Numbers only rise, so overlapping waits cannot end each other. After tickets 0 and 1, ending 0
// leaves 1 in the list and the loop still waits; the next ticket is 2.
int fight_manager_auto::BeginStrategyWait() { return strategyWaitList.emplace_back(strategyWaitIndex()); }
// Ending a ticket that is not in the list changes nothing.
void fight_manager_auto::EndStrategyWait(int idx) { std::erase(strategyWaitList, idx); }

// Minion priority tries the big ones, then the small ones, and falls through to the boss if
// neither layer offers a target.
fight_actor_animate* fight_manager_auto::GetBestTargetMonster(AutoAITargetPriority priority) {
  fight_manager_actor& actors = *fight_manager::ins->actors;
  if (priority == AutoAITargetPriority::None || actors.GetAllMonstersAliveCount() < 1) return nullptr;
  if (priority == AutoAITargetPriority::Minion) {
    for (const MonsterLayer layer : {MonsterLayer::Minion_Big, MonsterLayer::Minion_Small}) {
      if (fight_actor_animate* minion = GetAttackableBossMinion(layer)) return minion;
    }
  }
  auto* boss = actors.Get_firstBoss();
  if (!boss || boss->canTap) return boss;
  // The boss cannot be tapped now, so the first other valid monster with a target weight stands in
  // for it. If there is none, the boss is returned all the same.
  for (fight_actor_animate* other : actors.GetAllMonstersAlive()) {
    if (other != boss && !fight_actor::IsInvalid(other) && other->targetWeight() != 0) return other;
  }
  return boss;
}

fight_actor_animate* fight_manager_auto::GetBestDefaultAtkTarget(AutoAITargetPriority priority) {
  return GetBestTargetMonster(priority);
}

fight_actor_animate* fight_manager_auto::GetAttackableBossMinion(MonsterLayer layer) {
  for (fight_actor_animate* monster : fight_manager::ins->actors->GetMonstersOfLayer(layer)) {
    // A defence of zero marks a monster that takes no damage, not one that is easily hurt.
    if (monster->stat->Defense() != 0 && monster->targetWeight() != 0) return monster;
  }
  return nullptr;
}

fight_actor_animate* fight_manager_auto::GetRandomMonster() {
  return AnyOf(fight_manager::ins->actors->GetAllMonsters());
}
fight_actor_animate* fight_manager_auto::GetRandomHero() {
  return AnyOf(fight_manager::ins->actors->GetMainHeroesAlive());
}
Vec2 fight_manager_auto::GetRandomMonsterPos() { return CenterOrOrigin(GetRandomMonster()); }
Vec2 fight_manager_auto::GetRandomHeroPos() { return CenterOrOrigin(GetRandomHero()); }

Vec2 HurtCenterOf(const fight_actor& actor) { return actor.colliderholder->hurtCollision()->Center(); }

namespace Extensions_HeroActor {

// The view refers to the text in the table row, so it must not be kept longer than the row.
std::string_view GetActiveSkillName(const fight_actor_animate_character_hero* hero) {
  const data_skilltable_element* table = hero->data_character()->active_skill_table();
  return table ? std::string_view(table->name) : std::string_view();
}

fight_skill* GetActiveSkill(const fight_actor_animate_character_hero* hero) {
  if (!fight_actor::IsAlive(hero) || GetActiveSkillName(hero).empty()) return nullptr;
  return hero->skill->GetSkill(GetActiveSkillName(hero));
}

// A hero whose row has no active skill has none picked.
bool CanCastActiveSkill(const fight_actor_animate_character_hero* hero) {
  return fight_actor::IsAlive(hero) && hero->skill->CanCastSkill(SkillType::Active, nullptr);
}

fight_actor_animate* GetBestSkillTarget(const fight_actor_animate_character_hero* hero, AutoAITargetPriority priority) {
  // A skill for teammates ignores the priority and goes to a random living main hero. The skill is
  // used here without a null test, hence the precondition in the header.
  if (GetActiveSkill(hero)->skill_data->targetConditionData.target_teammates)
    return fight_manager_auto::GetRandomHero();
  return fight_manager_auto::GetBestTargetMonster(priority);
}

}  // namespace Extensions_HeroActor

bool Extensions_MonsterActor::IsBossCastingSkill(const fight_actor* boss, std::string_view skillName) {
  // A missing boss, one without a skill component and one with no skill running all end as null,
  // and so as false.
  const fight_skill* running = boss && boss->skill ? boss->skill->currentTimelineSkill() : nullptr;
  return running && running->skillName() == skillName;
}

}  // namespace FightAutoAI
