/*
 * Finds the heroes to recommend by looking up codes in three counter tables, one each for world
 * effects, bosses and floor styles. The wider questions are built from the single ones: their
 * lists are joined end to end, so the order of the lookups is the order of the result. A missing
 * argument or entry adds no heroes and stops nothing.
 */
#include "Data/Characters/RecommendHeroInfo.h"

#include "Data/Characters/Character.h"
#include "Data/Loading/Keys.h"
#include "Data/Stages/Stage.h"
#include "Data/data.h"

RECORD_KEYS(data_recommendHeroInfo, worldeffectCounterInfo, bossCounterInfo, floorStyleCounterInfo)

namespace {

HeroList HeroesAgainst(const engine::OrderedMap<std::string, Codes>& counters, std::string_view code) {
  const Codes* heroes = counters.Find(code);
  // No entry is a normal answer and is not logged.
  return heroes ? data::character().Get_Heroes(*heroes) : HeroList();
}

// Takes the first list by value, so a caller that is done with its list can move it in and save
// the copy.
HeroList Joined(HeroList first, const HeroList& second) {
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

}  // namespace

HeroList data_recommendHeroInfo::GetRecommendedHeros_ByWorldEffect(
    const data_character_element_worldeffect* worldeffect) const {
  return worldeffect ? HeroesAgainst(worldeffectCounterInfo, worldeffect->name) : HeroList();
}

HeroList data_recommendHeroInfo::GetRecommendedHeros_ByBoss(const data_character_element_monster* boss) const {
  return boss ? HeroesAgainst(bossCounterInfo, boss->name) : HeroList();
}

HeroList data_recommendHeroInfo::GetRecommendedHeros_ByFloorstyleName(std::string_view floorstyleName) const {
  return HeroesAgainst(floorStyleCounterInfo, floorstyleName);
}

HeroList data_recommendHeroInfo::GetRecommendedHeros_ByBossAndWe(
    const data_character_element_monster* boss, const data_character_element_worldeffect* worldEffect) const {
  // The heroes against the boss come first.
  return Joined(GetRecommendedHeros_ByBoss(boss), GetRecommendedHeros_ByWorldEffect(worldEffect));
}

HeroList data_recommendHeroInfo::GetRecommendedHeros_ByWorldEffectList(const WorldEffectList& worldeffects) const {
  HeroList heroes;
  for (const auto* effect : worldeffects) heroes = Joined(std::move(heroes), GetRecommendedHeros_ByWorldEffect(effect));
  return heroes;
}

HeroList data_recommendHeroInfo::GetRecommendedHeros_ByWorldEffectList(const Codes& worldeffectCodes) const {
  // The lookup logs and drops unknown codes, so they add no heroes here.
  return GetRecommendedHeros_ByWorldEffectList(data::character().Get_WorldEffects(worldeffectCodes));
}

HeroList data_recommendHeroInfo::GetRecommendedHeros_ByStageFloor(const StageFloorPair& stageFloor) const {
  const FloorInfo* floor = stageFloor.Get_floorInfo();
  if (!floor) return {};
  // World effects come before the boss here, the other way round than in
  // GetRecommendedHeros_ByBossAndWe. The floor's style is not looked at.
  const HeroList heroes = GetRecommendedHeros_ByWorldEffectList(floor->worldEffectList());
  if (!floor->isBoss) return heroes;
  // The boss is found by its name alone: a stage named cave needs monster_cave_boss. Without such
  // a monster the lookup gives null, and the list stays at the world effects.
  const std::string boss = "monster_" + stageFloor.stage->name + "_boss";
  return Joined(heroes,
                GetRecommendedHeros_ByBoss(data::character().Get_element<data_character_element_monster>(boss)));
}
