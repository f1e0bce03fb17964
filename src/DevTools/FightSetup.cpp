/*
 * Turns a line of words into a fight. Parse passes the default heroes and then each word to Read,
 * which fills the members and looks up heroes, monsters and floor styles in the data tables. A
 * word that cannot be read throws there, before a fight is made. GetFightData then works out the
 * party's power and the monsters' level from the members, gathers them in a FightData::Given,
 * takes the lesson out of a tutorial floor unless it was asked for, and builds the fight from
 * that.
 */
#include "DevTools/FightSetup.h"

#include <charconv>
#include <stdexcept>

#include "Data/Characters/Character.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Scenes/fight/core/SubOptions.h"
#include "User/Growth/CombatPower.h"
#include "Utilities/Text/Strings.h"

namespace {

// For a style that no floor of the main stages uses.
constexpr int kUsualMonsterLevel = 30;

template <class Number>
Number SetupNumber(std::string_view text) {
  Number number{};
  const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
  // The whole text must be the number, so an empty text, 20x and a number too large for the type
  // are refused. The comparison is negated so that a float nan, which from_chars accepts, fails as
  // well.
  if (error != std::errc() || end != text.end() || !(number >= 0)) {
    throw std::invalid_argument(engine::Concat("\"", text, "\" is not a number from 0 up"));
  }
  return number;
}

template <class Kind>
const Kind* SetupCharacter(std::string_view name, std::string_view kind) {
  // The cast gives null for an unknown name and also for a row of another kind, so a monster
  // listed under heroes is refused with the same message.
  const auto* row = dynamic_cast<const Kind*>(data::character().Find(name));
  if (!row) throw std::invalid_argument(engine::Concat("there is no ", kind, " \"", name, "\""));
  return row;
}

template <class Kind>
std::vector<const Kind*> SetupCharacters(std::string_view names, std::string_view kind) {
  std::vector<const Kind*> rows;
  // An empty value means an empty list, so spirit= leaves no spirits. Answered before the split,
  // so that no empty name is looked up.
  if (names.empty()) return rows;
  for (const std::string& name : Extensions_String::Split(names, ',')) rows.push_back(SetupCharacter<Kind>(name, kind));
  return rows;
}

std::vector<FightData::debug_fight_monsterData> SetupMonsters(std::string_view list) {
  std::vector<FightData::debug_fight_monsterData> monsters;
  for (const std::string& entry : Extensions_String::Split(list, ',')) {
    const size_t times = entry.find('*');
    // In monster_000_small*3 the star is at 17: the 17 characters before it are the name and the 3
    // after it the number. Without a star, npos makes substr take the whole entry and the number
    // is 1.
    const auto* row = SetupCharacter<data_character_element_monster>(entry.substr(0, times), "monster");
    monsters.push_back({row->name, times == entry.npos ? 1 : SetupNumber<int>(entry.substr(times + 1))});
  }
  return monsters;
}

engine::NameMap<float> SetupStats(std::string_view list) {
  engine::NameMap<float> amounts;
  for (const std::string& entry : Extensions_String::Split(list, ',')) {
    const size_t colon = entry.find(':');
    // A stat without a colon counts as 1. The minus is taken off first because SetupNumber refuses
    // anything below 0: -0.3 is read as 0.3 and then negated. A name given twice keeps its last
    // amount, and names are not checked here.
    const std::string amount = colon == entry.npos ? "1" : entry.substr(colon + 1);
    // The bonuses that weaken a monster are below 0.
    amounts[entry.substr(0, colon)] =
        amount.starts_with('-') ? -SetupNumber<float>(amount.substr(1)) : SetupNumber<float>(amount);
  }
  return amounts;
}

// A tutorial floor whose groups end when nobody is left. The fight's data owns it through its sub-options.
struct FloorWithoutLesson final : FightData::SubOptions_Debug {
  // Works on a copy, so the row in the table keeps its lesson for other fights.
  explicit FloorWithoutLesson(const data_floorstyle_element& original) : floor(original) {
    floor.isTutorialFloor = false;
    for (data_wave_element& wave : floor.waves) {
      // The copied waves would still point to the original floor, so they are tied to the copy.
      // The object must therefore stay where it was made.
      wave.parent_floorstyle = &floor;
      for (data_fightpattern_element& pattern : wave.patterns) {
        if (pattern.clear_condition == ClearCondition::TutorialSuccess)
          pattern.clear_condition = ClearCondition::Enemy_Left;
      }
    }
  }

  data_floorstyle_element floor;
};

}  // namespace

FightSetup FightSetup::Parse(std::string_view line) {
  FightSetup setup;
  // Goes through Read like any other word. Each list is replaced and not added to, so a heroes
  // word in the line takes the place of these two.
  setup.Read("heroes=hero_000,hero_001");
  for (const std::string& word : Extensions_String::Split(line, ' ')) {
    // Two spaces in a row give an empty word, which Read would take for a floor style.
    if (!word.empty()) setup.Read(word);
  }
  return setup;
}

// Tests the named values first, then the bare flags, and takes what is left for a floor style.
// Flags are compared with the whole word, so auto=1 is not the flag and ends as an unknown style.
// A later word overrides an earlier one of the same key.
void FightSetup::Read(std::string_view word) {
  const size_t equals = word.find('=');
  // Without an equals sign the whole word is the key and the value is empty, so level alone throws
  // as not a number.
  const std::string_view key = word.substr(0, equals), value = equals == word.npos ? "" : word.substr(equals + 1);
  if (key == "heroes") {
    heroes = SetupCharacters<data_character_element_hero>(value, "hero");
  } else if (key == "spirit") {
    spirit = SetupCharacters<data_character_element_spirit>(value, "spirit");
  } else if (key == "effects") {
    effects = SetupCharacters<data_character_element_worldeffect>(value, "world effect");
  } else if (key == "monsters") {
    monsters = SetupMonsters(value);
  } else if (int* number = key == "level" ? &level : key == "rank" ? &rank : key == "weapon" ? &weapon : nullptr) {
    *number = SetupNumber<int>(value);
  } else if (key == "stats") {
    stats = SetupStats(value);
  } else if (key == "against") {
    against = SetupNumber<int>(value);
  } else if (key == "strength") {
    strength = SetupNumber<float>(value);
  } else if (key == "seed") {
    seed = SetupNumber<uint64_t>(value);
  } else if (bool* flag = word == "auto"     ? &automatic
                          : word == "creams" ? &creams
                          : word == "lesson" ? &lesson
                                             : nullptr) {
    *flag = true;
  } else if (!(floor = data::floorstyle().Find(word))) {
    throw std::invalid_argument(engine::Concat("\"", word, "\" is neither a floor style nor a word of a fight"));
  }
}

int FightSetup::MonsterLevel() const {
  // A level given by hand wins over any floor; without both there is no style to search for, and
  // the level is 1.
  if (against || !floor) return against.value_or(1);
  for (const data_stage_element* stage : data::stage().list()) {
    for (const FloorInfo& info : stage->keyFloorInfos) {
      // The first match in the order of the table decides when several floors share the style.
      if (info.floorStyleCode == floor->name) return info.monsterLv;
    }
  }
  return kUsualMonsterLevel;
}

// Leaves a fight without a floor, or on an ordinary one, as it is. Otherwise it replaces the
// sub-options that the caller set.
void FightSetup::LeaveOutLesson(FightData::Given& fight) {
  if (!fight.floorStyle || !fight.floorStyle->isTutorialFloor) return;
  const auto plain = std::make_shared<FloorWithoutLesson>(*fight.floorStyle);
  // Points into the object that subOptions keeps alive, so the two must be set together and the
  // sub-options not exchanged afterwards.
  fight.floorStyle = &plain->floor;
  fight.subOptions = plain;
}

std::shared_ptr<FightData> FightSetup::GetFightData() const {
  using Power = UserData::CombatPower;
  UserData::GlobalStat::StatDictionary bonuses;
  bonuses.amounts = stats;
  // Set after the stats of the line, so for the three names ending in 000, 001 and 002 the 1 wins
  // over an amount given there.
  for (int i = 0; creams && i < 3; ++i)
    bonuses.amounts[engine::Concat("collection_epilogue_02_00", i, ".cream.enabled")] = 1;

  const float ownPower = Power::Get_HeroCombatPower_Raw(rank, level, level, 0, bonuses, 1);
  // Brings the party to the wished multiple of the monsters' power: with strength 1.5, monsters at
  // 2000 and a party of 1000, mult is 3 and the party ends at 3000. Each hero gets the same factor
  // below. Without the word it is 1.
  const float mult = strength ? *strength * Power::Get_MonsterCombatPower_Raw(MonsterLevel()) / ownPower : 1;
  FightData::Given given{.floorStyle = floor,
                         .heroCombatPower = ownPower * mult,
                         .monsterLv = MonsterLevel(),
                         .worldEffects = effects,
                         .spirits = spirit,
                         .heroDamageLv = level,
                         .heroHPLv = level,
                         .heroWeaponLv = weapon,
                         .statDic = &bonuses,
                         .returnSceneInfo = {"outgame"},
                         .subOptions = std::make_shared<FightData::SubOptions_Debug>()};
  if (lesson) given.metaDictionary.emplace(FightData::Key_Float_ShowPaellaTutorial, 1.0f);
  for (const data_character_element_hero* hero : heroes) given.heroes.push_back({hero, rank, mult});
  if (automatic) {
    constexpr auto kMinionsFirst = FightAutoAI::AutoAITargetPriority::Minion;
    given.autoFightOptions = FightData::AutoFightOptions{.aiDefaultAtkTargetPriority = kMinionsFirst,
                                                         .aiSkillTargetPriority = kMinionsFirst};
  }
  // Needs the floor in place and must come before the move below, as it changes both the floor and
  // the sub-options in given.
  if (!lesson) LeaveOutLesson(given);

  auto fight = std::make_shared<FightData>(std::move(given));
  // Only for a list that was given; otherwise the floor keeps its own waves.
  if (!monsters.empty()) fight->Set_DebugMonster(monsters);
  fight->seed = seed;
  return fight;
}
