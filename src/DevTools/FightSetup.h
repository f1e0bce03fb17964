#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Scenes/fight/core/FightData.h"

// A developer's fight in one line, for the command line, the report and the tests. It writes nothing to the player.
//   000_001 heroes=hero_000,hero_001 level=20 auto seed=7
// The word without a value is the floor style; the others are named as the members below.
struct FightSetup {
  // Throws std::invalid_argument, which names the word, also for a row that does not exist.
  static FightSetup Parse(std::string_view line);

  std::shared_ptr<FightData> GetFightData() const;
  // Has a tutorial floor fought plainly, in its waves. Such a fight writes nothing to the player.
  static void LeaveOutLesson(FightData::Given& fight);

  const data_floorstyle_element* floor = nullptr;  // none: the plain test floor, without waves
  HeroList heroes;                                 // without the word: hero_000 and hero_001
  int level = 1;                                   // of the party's damage and health
  int rank = 1, weapon = 0;
  std::optional<float> strength;  // scales the party to so many times the combat power that the floor asks for
  std::optional<int> against;     // the monsters' level; without it, that of the main stage's floor with this style
  std::vector<const data_character_element_spirit*> spirit;
  bool creams = false;
  engine::NameMap<float> stats;  // stats=miningLv.critical:0.3,…: the bonuses of mining levels and heirlooms
  WorldEffectList effects;
  std::vector<FightData::debug_fight_monsterData> monsters;  // monsters=monster_000_small*3,…: instead of the waves
  bool automatic = false;                                    // "auto"
  bool lesson = false;  // a tutorial floor gives its lesson; without it, its waves are fought plainly
  std::optional<uint64_t> seed;

 private:
  void Read(std::string_view word);
  int MonsterLevel() const;
};
