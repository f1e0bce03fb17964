#pragma once

#include <vector>

#include "Data/Characters/Character.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"

// What the live panel and the popup share: both have a row of bars for each hero.
namespace statistics_rows {

inline const fight_statistics& Records() { return *fight_manager::ins->statistics; }

inline std::vector<fight_statistics::Hero> Party() {
  std::vector<fight_statistics::Hero> party;
  for (const FightData::HeroData& member : fight_manager::ins->fightData->heroes()) party.push_back(member.hero);
  return party;
}

inline void SetWidth(engine::RectTransform& bar, float width) { bar.SetSize({width, bar.Size().y}); }

}  // namespace statistics_rows
