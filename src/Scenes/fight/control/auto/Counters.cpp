/*
 * Chooses and carries out a hero's answer to one particular danger. GetCounterStrategy looks for
 * the hero's rule against the boss of the stage, then for its rule against a world effect, and
 * builds a plain Counter or the dodge that the rule names. The loop in FightAutoAIStrategy_Hero
 * then asks IsTriggered and runs Answer. IsTriggered leaves the monster it found in foundMonster
 * for Answer to aim at, so the two belong together in that order.
 */
#include <algorithm>

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/control/auto/Counter.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace FightAutoAI {
namespace Strategy {
namespace {

Threat BossCasts(std::vector<std::string_view> skills) { return {Threat::kBossCasts, std::move(skills)}; }
Threat Small(std::vector<std::string_view> names) {
  return {Threat::kMonster, std::move(names), MonsterLayer::Minion_Small};
}
Threat Big(std::vector<std::string_view> names) {
  return {Threat::kMonster, std::move(names), MonsterLayer::Minion_Big};
}
Threat Worldeffect(std::string_view name) { return {Threat::kWorldeffect, {name}}; }

// RuleOf takes the first rule that fits, so order would matter if two rules of a hero shared a
// stage. The table is static because each Counter keeps a reference to its rule for as long as it
// lives. A delay left out is 0, an aim left out is Origin.
const std::vector<CounterRule>& CounterRules() {
  using enum Aim;
  // clang-format off
  static const std::vector<CounterRule> rules{
      {"Hero_000.Counter", {"000", "001"}, BossCasts({"monster_000_boss_auto_001", "monster_001_boss_auto_000"})},
      {"Hero_000.Counter_Worldeffect", {}, Worldeffect("worldeffect_countable_000"), 1},
      {"Hero_001.Counter", {"000", "004", "007"},
       Small({"monster_000_bossWildBoar", "monster_004_bossBabyBird", "monster_007_bossSmallBee"}), 0.5f, FoundMonster},
      {"Hero_001.Counter_Worldeffect", {}, Small({"monster_worldeffect_countable001"}), 0.5f, FoundMonster},
      {"Hero_002.Counter_Boss001", {"001"}, BossCasts({"monster_001_boss_auto_001"}), 1, Boss, FleeToTheEdge},
      {"Hero_002.Counter_Boss002", {"002"},
       {Threat::kLiveMonster, {"monster_002_bossCrab"}, MonsterLayer::Minion_Small}, 0, FoundMonster},
      {"Hero_002.Counter_Worldeffect", {}, Small({"monster_worldeffect_countable002"}), 0, FoundMonster, FleeToTheEdge},
      {"Hero_003.Counter", {"002", "003", "006"},
       BossCasts({"monster_002_boss_auto_000", "monster_003_boss_auto_000", "monster_006_boss_auto_001"})},
      {"Hero_003.Counter_Worldeffect", {}, Worldeffect("worldeffect_countable_003"), 1},
      {"Hero_004.Counter", {"003", "008"},
       Big({"monster_003_bossStonePillar", "monster_008_bossIcePillar"}), 0, FoundMonster},
      {"Hero_004.Counter_Worldeffect", {}, Big({"monster_worldeffect_countable004"}), 0, FoundMonster},
      {"Hero_005.Counter", {"004", "005"},
       BossCasts({"monster_004_boss_auto_000", "monster_005_boss_auto_001"}), 1, Boss},
      {"Hero_006.Counter", {"005", "009"},
       Big({"monster_005_bossGrinder", "monster_009_bossFireSlime"}), 0, FoundMonster},
      {"Hero_006.Counter_Worldeffect", {}, Big({"monster_worldeffect_countable006"}), 0, FoundMonster},
      {"Hero_007.Counter", {"006"}, BossCasts({"monster_006_boss_auto_000"}), 1, BossSkillTarget},
      {"Hero_007.Counter_Worldeffect", {}, Worldeffect("worldeffect_countable_007"), 1, WorldeffectTarget},
      {"Hero_008.Counter", {"007"}, Small({"monster_007_bossArcherBee"})},
      {"Hero_008.Counter_Worldeffect", {}, Small({"monster_worldeffect_countable008"})},
      {"Hero_009.Counter", {"008"}, Small({"monster_008_bossIceFairy"}), 1, Origin, FleeBetweenBombs},
      {"Hero_009.Counter_Worldeffect", {}, Small({"monster_worldeffect_countable009"}), 1, Origin, FleeBetweenBombs},
      {"Hero_010.Counter", {"009"}, BossCasts({"monster_009_boss_auto_000"}), 1, Origin, FleeToTheRight},
      {"Hero_010.Counter_Worldeffect", {}, Worldeffect("worldeffect_countable_010"), 1, Origin, FleeToTheRight},
  };
  // clang-format on
  return rules;
}

template <class Test>
const CounterRule* RuleOf(std::string_view hero, Test fits) {
  for (const CounterRule& rule : CounterRules()) {
    if (rule.IsFor(hero) && fits(rule)) return &rule;
  }
  return nullptr;
}

const CounterRule* RuleAgainstBoss(std::string_view hero, std::string_view stageIndex) {
  // A rule without stages counts 0 here, so one for a world effect is not taken for an answer to a
  // boss.
  return RuleOf(hero, [&](const CounterRule& rule) { return std::ranges::count(rule.stages, stageIndex) > 0; });
}

fight_actor_animate* FirstTargetOf(const SkillTargetInfo* info) {
  const Actors targets = info ? info->targets() : Actors();
  return targets.empty() ? nullptr : targets.front();
}

const SkillTargetInfo* LastTargetsOf(const fight_skill* skill) {
  const auto* snapshot = skill ? skill->GetLastTakenSnapshot() : nullptr;
  // This points into the skill's snapshot, so use it at once and do not keep it.
  return snapshot ? &snapshot->runtime.targetInfo : nullptr;
}

}  // namespace

bool CounterRule::IsFor(std::string_view hero) const {
  // The hero's code and the rule's name differ in the case of their first letter, so both are
  // compared from the second on. For "hero_002" and "Hero_002.Counter_Boss001" the dot is at 8,
  // and the seven letters "ero_002" are equal. The whole code has to match, not just its
  // beginning.
  return hero.starts_with('h') && hero.substr(1) == name.substr(1, name.find('.') - 1);
}

Counter::Counter(const Seat& seat, const CounterRule& rule) : FightAutoAIStrategy_Hero(seat), rule(rule) {
  // Bosses and monsters are looked up whenever IsTriggered is asked. A world effect's finished
  // skill is an event that would be missed, so it is watched from the start.
  if (rule.threat.kind != Threat::kWorldeffect) return;
  // Only effects that exist by now are watched, so the strategy must be made after them.
  for (fight_actor_inanimate_worldeffect* effect : fight_manager::ins->worldeffect->worldEffects) {
    if (!effect || effect->code != rule.threat.names.front()) continue;
    watched.Add(effect->skill->A_OnSkillFinished, this, &Counter::OnWorldeffectCastedSkill);
  }
}

void Counter::OnWorldeffectCastedSkill(fight_skill* skill) {
  worldeffectCasted = true;
  // A skill that found nobody leaves the former target in place; AimedActor checks later whether
  // that one still lives.
  if (fight_actor_animate* target = FirstTargetOf(LastTargetsOf(skill))) worldeffTarget = target;
}

bool Counter::IsTriggered() {
  const Threat& threat = rule.threat;
  // Rules without stages skip this test, since their threat does not hang on a boss.
  if (!rule.stages.empty() && !fight_actor::IsAlive(boss)) return false;
  if (threat.kind == Threat::kWorldeffect) return worldeffectCasted;
  if (threat.kind == Threat::kBossCasts) {
    return std::ranges::any_of(threat.names, [this](std::string_view skill) {
      return Extensions_MonsterActor::IsBossCastingSkill(boss, skill);
    });
  }
  // Searched anew each time, so a monster found earlier does not linger here once the search finds
  // none.
  foundMonster = GetMonsterActorOfName(threat.layer, threat.names);
  return foundMonster && (threat.kind == Threat::kMonster || !foundMonster->isDead);
}

Routine Counter::Answer() {
  // The target is worked out after the wait, not before it. Hero_007.Counter, for example, lets
  // one second pass and then aims at whomever the boss's skill has picked by that time. If there
  // is no target, nothing is ordered and the loop asks for the threat again.
  if (rule.delay > 0) co_await WaitForSeconds_Fight(rule.delay);
  if (rule.aim == Aim::Origin) {
    Request_CastActiveSkillIfPossible({});
  } else if (const fight_actor* target = AimedActor()) {
    Request_CastActiveSkillIfPossible(HurtCenterOf(*target));
  }
}

const fight_actor* Counter::AimedActor() const {
  if (rule.aim == Aim::FoundMonster) return foundMonster;
  if (rule.aim == Aim::Boss) return boss;
  // These two targets were noted by a skill some time ago and may have died since, hence the test
  // for life. Origin must not be passed in: it would be treated as WorldeffectTarget, and Answer
  // deals with it before calling.
  const fight_actor* target =
      rule.aim == Aim::BossSkillTarget ? FirstTargetOf(BossSkillTargets()) : worldeffTarget.Get();
  return fight_actor::IsAlive(target) ? target : nullptr;
}

const SkillTargetInfo* Counter::BossSkillTargets() const {
  return LastTargetsOf(boss && boss->skill ? boss->skill->currentTimelineSkill() : nullptr);
}

}  // namespace Strategy

bool fight_auto_ai_hero::CanHeroCounter(std::string_view heroCharacterCode, std::string_view stageIndex) {
  return Strategy::RuleAgainstBoss(heroCharacterCode, stageIndex) != nullptr;
}

bool fight_auto_ai_hero::CanHeroCounterWorldeffect(std::string_view heroCharacterCode) {
  return std::ranges::any_of(fight_manager::ins->fightData->worldEffects, [&](const auto* worldeffect) {
    return worldeffect && CanHeroCounterWorldeffect(heroCharacterCode, *worldeffect);
  });
}

bool fight_auto_ai_hero::CanHeroCounterWorldeffect(std::string_view heroCharacterCode,
                                                   const data_character_element_worldeffect& worldeffect) {
  // This also protects the next line: a code that matches a rule has an underscore, and without
  // one substr would throw.
  if (!Strategy::RuleOf(heroCharacterCode, [](const auto&) { return true; })) return false;
  // From "hero_003" the part "_003" is kept, which gives "worldeffect_countable_003".
  return worldeffect.name == Concat("worldeffect_countable", heroCharacterCode.substr(heroCharacterCode.find('_')));
}

fight_auto_ai_hero::Made fight_auto_ai_hero::GetCounterStrategy(fight_manager_auto* host, Hero* hero,
                                                                AutoAITargetPriority skillTargetPriority,
                                                                std::string_view heroCharacterCode,
                                                                std::string_view stageIndex) {
  const Strategy::CounterRule* rule = Strategy::RuleAgainstBoss(heroCharacterCode, stageIndex);
  if (!rule && CanHeroCounterWorldeffect(heroCharacterCode)) {
    // A hero can pass the test above and still have no such rule: Hero_005 has one for bosses
    // alone. The result is then null, and the caller falls back on its other strategy if the mode
    // allows.
    rule = Strategy::RuleOf(heroCharacterCode, [](const auto& own) { return own.stages.empty(); });
  }
  if (!rule) return nullptr;
  const FightAutoAIStrategy_Hero::Seat seat{host, hero, skillTargetPriority};
  return rule->dodge ? rule->dodge(seat, *rule) : std::make_unique<Strategy::Counter>(seat, *rule);
}

}  // namespace FightAutoAI
