/*
 * Runs one hero's automatic use of its active skill. CreateStrategy picks a counter or plain
 * casting, as the mode allows, and BeginStrategy starts a coroutine on the host. While the skill
 * can be cast, that coroutine asks IsTriggered once a frame and sees Answer through to its end
 * before it asks again. The answers order the skill through Request_CastActiveSkillIfPossible,
 * which may still refuse.
 */
#include "Scenes/fight/control/auto/fight_auto_ai.h"

#include "Data/Stages/FloorStyle.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace FightAutoAI {

FightAutoAIStrategy_Hero::FightAutoAIStrategy_Hero(const Seat& seat)
    : hero_actor(seat.hero), aiSkillTargetPriority(seat.aiSkillTargetPriority), host(seat.host) {}

void FightAutoAIStrategy_Hero::Initialize(Hero* hero) { hero_actor = hero; }

void FightAutoAIStrategy_Hero::BeginStrategy() {
  hasBegun = true;
  // The coroutine works on this object, so it has to be stopped before the strategy is destroyed.
  aiCoroutine = HostBehaviourExtension::StartStoppableCoroutine(*host, AICoroutine());
}

Routine FightAutoAIStrategy_Hero::AICoroutine() {
  // Looked up once, so the strategy must not begin before the boss is in the roster.
  boss = fight_manager::ins->actors->Get_firstBoss();
  while (!fight_manager::ins->isFightDone()) {
    if (Extensions_HeroActor::CanCastActiveSkill(hero_actor) && IsTriggered()) co_await Answer();
    co_await NextFrame();
  }
}

void FightAutoAIStrategy_Hero::Request_CastActiveSkillIfPossible(Vec2 position) {
  const fight_skill* skill = Extensions_HeroActor::GetActiveSkill(hero_actor);
  // Tested again although the loop has done so, because an answer may have waited since then and
  // another strategy may hold a ticket. A refused order is dropped, not kept for later.
  if (host->isStrategyWaiting() || !skill || !hero_actor->skill->CanCastSkill(skill, nullptr)) return;
  host->UseActiveSkill(hero_actor, position);
}

// The result follows the order of the layer, not that of the names, and GetMonsterActorOfName
// takes its first.
Actors FightAutoAIStrategy_Hero::GetMonsterActorsOfName(MonsterLayer layer, Names targetMonsterNames) {
  Actors monstersSearched;
  for (fight_actor_animate* monster : fight_manager::ins->actors->GetMonstersOfLayer(layer)) {
    const auto* character = dynamic_cast<const fight_actor_animate_character*>(monster);
    for (const std::string_view name : targetMonsterNames) {
      if (character && character->characterCode == name) monstersSearched.push_back(monster);
    }
  }
  return monstersSearched;
}

fight_actor_animate* FightAutoAIStrategy_Hero::GetMonsterActorOfName(MonsterLayer layer, Names targetMonsterNames) {
  const Actors found = GetMonsterActorsOfName(layer, targetMonsterNames);
  return found.empty() ? nullptr : found.front();
}

bool Strategy::Hero_Common::CastSkillWhenPossible::IsTriggered() {
  const fight_actor* target = Extensions_HeroActor::GetBestSkillTarget(hero_actor, aiSkillTargetPriority);
  if (fight_actor::IsInvalid(target)) return false;  // a boss may lie asleep while the waves before it are fought
  // Kept for Answer, which the loop runs in the same frame.
  aim = HurtCenterOf(*target);
  return true;
}

Routine Strategy::Hero_Common::CastSkillWhenPossible::Answer() {
  Request_CastActiveSkillIfPossible(aim);
  co_return;
}

fight_auto_ai_hero::fight_auto_ai_hero(fight_manager_auto* host, Hero* hero, HeroAIUseSkillMode useSkillMode,
                                       AutoAITargetPriority skillTargetPriority)
    : hero_actor(hero) {
  strategy = CreateStrategy(host, hero, useSkillMode, skillTargetPriority);
}

fight_auto_ai_hero::Made fight_auto_ai_hero::CreateStrategy(fight_manager_auto* host, Hero* hero,
                                                            HeroAIUseSkillMode useSkillMode,
                                                            AutoAITargetPriority skillTargetPriority) {
  using enum HeroAIUseSkillMode;
  if (useSkillMode == UseToCounterAndPossible || useSkillMode == UseToCounterOnly) {
    const data_floorstyle_element* floor = fight_manager::ins->fightData->floorStyle;
    const std::string stageIndex = floor ? floor->GetResourceLoadTargetStageIndex() : "";
    if (Made counter = GetCounterStrategy(host, hero, skillTargetPriority, hero->characterCode, stageIndex)) {
      return counter;
    }
  }
  // Reached when no counter was wanted or none was found. UseToCounterOnly ends here with null, so
  // a hero can be left without a strategy.
  if (useSkillMode != UseToCounterAndPossible && useSkillMode != UseWhenPossibleOnly) return nullptr;
  return std::make_unique<Strategy::Hero_Common::CastSkillWhenPossible>(
      FightAutoAIStrategy_Hero::Seat{host, hero, skillTargetPriority});
}

}  // namespace FightAutoAI
