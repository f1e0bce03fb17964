#pragma once

#include <string_view>

#include "Data/Rows.h"
#include "Engine/Core/OrderedMap.h"

struct StageFloorPair;

// Who knows the answer to a trouble, a boss or a floor. A hero who answers two of them is listed twice.
class data_recommendHeroInfo {
 public:
  static void Describe(engine::Class<data_recommendHeroInfo>& c);

  HeroList GetRecommendedHeros_ByWorldEffect(const data_character_element_worldeffect* worldeffect) const;
  HeroList GetRecommendedHeros_ByBoss(const data_character_element_monster* boss) const;
  HeroList GetRecommendedHeros_ByFloorstyleName(std::string_view floorstyleName) const;
  HeroList GetRecommendedHeros_ByBossAndWe(const data_character_element_monster* boss,
                                           const data_character_element_worldeffect* worldEffect) const;
  HeroList GetRecommendedHeros_ByWorldEffectList(const WorldEffectList& worldeffects) const;
  HeroList GetRecommendedHeros_ByWorldEffectList(const Codes& worldeffectCodes) const;
  HeroList GetRecommendedHeros_ByStageFloor(const StageFloorPair& stageFloor) const;

  engine::OrderedMap<std::string, Codes> worldeffectCounterInfo, bossCounterInfo, floorStyleCounterInfo;
};
