#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}
class fight_ui_statistics_damage;
class fight_ui_statistics_defense;

// The developers' panel over a running fight: the statistics as they stand, redrawn in every frame that it shows.
class fight_ui_statistics : public Component {
 public:
  static void Describe(Class<fight_ui_statistics>& c);

  void Initialize();

  void Frame() override;

 private:
  Ref<engine::Text> TotalPlayTimeText, CurrentFloorPlayTime, text_LifeLeftRate, text_LifeLeftStats, text_totalDPS;
  Ref<fight_ui_statistics_damage> damage_stats;
  Ref<fight_ui_statistics_defense> defenseStats;
};
