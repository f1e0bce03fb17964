/*
 * Reads floor styles, each a kind of fight with its waves, and answers what a fight needs:
 * backgrounds, spawn places, characters to load and the monster it is about. A style holds waves,
 * waves hold patterns, and patterns hold spawns that name monsters by code; the methods walk down
 * that tree and look the codes up among the characters. After a style is read, its waves are
 * linked back to it.
 */
#include "Data/Stages/FloorStyle.h"

#include <algorithm>
#include <stdexcept>

#include "Data/Characters/Character.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"

using namespace data::lookups;

void data_fightspawninfo_element::Describe(engine::Class<data_fightspawninfo_element>& c) {
  // The position is listed apart from the macro because its keys differ from the field's name: it
  // is read under either of two spellings.
  KEYS(data_fightspawninfo_element, monster_dataCode)
  c.Field("_wave_spawn_at", &data_fightspawninfo_element::spawnAt).Alias("wave_spawn_at");
}

RECORD_KEYS(data_fightpattern_element, clear_condition, enemy_left, time_to_elapse, wait_timeout, spawn_infos)
RECORD_KEYS(data_wave_element, difficulty, patterns)
RECORD_KEYS(KnuckbackEffect, xAmount, yAmount)
RECORD_KEYS(data_floorstyle_element::PreloadObjectInfo, preload_object_code, spawn_at, spawnLayerMode, heroLayer,
            monsterLayer)

void data_floorstyle_element::Describe(engine::Class<data_floorstyle_element>& c) {
  KEYS(data_floorstyle_element, floorType, fightBeginMode, timeoutAmount, prefab_background_path, defence_object_code,
       preload_object_codes, preload_objects, isTutorialFloor, prefab_tutorial_path, hideWaveUI, bgmCode, ambientCode,
       isBoss, Description, waves, characterAssetLoadType, characterIdsToPreload)
  c.AfterRead(&data_floorstyle_element::AdoptWaves);
}

void data_floorstyle_element::AdoptWaves() {
  // The waves lie inside the style and point back at its address. A style that is copied or moved
  // afterwards, or given new waves, needs this run again, or the links are stale or null.
  for (data_wave_element& wave : waves) wave.parent_floorstyle = this;
}

const data_character_element_monster* data_fightspawninfo_element::monster_data() const {
  return data::character().Get_element<data_character_element_monster>(monster_dataCode);
}

engine::Vec2 data_fightspawninfo_element::wave_spawn_at() const {
  const auto* monster = monster_data();
  // An unknown monster code falls back to the position in the row.
  return monster && monster->prefab_spawnPointFixed() ? monster->prefab_spawnAt() : spawnAt;
}

void data_fightspawninfo_element::Set_wave_spawn_at(engine::Vec2 position) {
  const auto* monster = monster_data();
  // For a monster with a fixed place the new position is dropped without a word, since reading it
  // back would give the fixed place anyway.
  if (!monster || !monster->prefab_spawnPointFixed()) spawnAt = position;
}

const engine::Template* data_floorstyle_element::prefab_background() const {
  return LoadPrefab(prefab_background_path);
}

const engine::Template* data_floorstyle_element::prefab_tutorial() const {
  // The flag decides: a path on a floor that is no tutorial is ignored.
  return isTutorialFloor ? LoadPrefab(prefab_tutorial_path) : nullptr;
}

std::string data_floorstyle_element::GetResourceLoadTargetStageIndex() const {
  const std::string first = NamePart(name, 0);
  // In these three modes part 0 of the name is the mode and part 1 the stage whose resources are
  // used. For other names part 0 is itself the stage.
  const bool borrowsStage = first == "weeklyBossWeapon" || first == "dailyBossS1" || first == "weeklyBossS2";
  return borrowsStage ? NamePart(name, 1) : first;
}

Codes data_floorstyle_element::GetCharactersToPreload() const {
  switch (characterAssetLoadType) {
    case CharacterAssetLoadType::Default: return {};
    case CharacterAssetLoadType::AnalyzeWave: return GetCharactersInWave();
    case CharacterAssetLoadType::Manual: return characterIdsToPreload;
  }
  // Reached only by a value outside the enum's three. With no default label above, a compiler can
  // warn when a new type is left out.
  throw std::out_of_range(engine::Concat("characterAssetLoadType ", characterAssetLoadType, " of ", name));
}

Codes data_floorstyle_element::GetCharactersInWave() const {
  Codes codes;
  for (const data_wave_element& wave : waves) {
    for (const data_fightpattern_element& pattern : wave.patterns) {
      for (const data_fightspawninfo_element& spawn : pattern.spawn_infos) {
        // A scan of the list, instead of a set, keeps the order of first appearance: A, B, A gives
        // A, B. Guest relies on that order.
        if (std::count(codes.begin(), codes.end(), spawn.monster_dataCode) == 0)
          codes.push_back(spawn.monster_dataCode);
      }
    }
  }
  return codes;
}

const data_character_element_monster* data_floorstyle_element::Guest() const {
  const data_character_element_monster* first = nullptr;
  for (const std::string& code : GetCharactersInWave()) {
    // A code that is unknown or names a character of another class becomes null here and is passed
    // over.
    const auto* monster = dynamic_cast<const data_character_element_monster*>(data::character().Find(code));
    if (monster && monster->monsterType == MonsterType::Boss) return monster;
    // Keeps the first real monster as a fallback while the search for a boss goes on. A minion
    // followed by a boss gives the boss; without any monster the result is null.
    if (!first) first = monster;
  }
  return first;
}

int data_floorstyle_container::Get_TotalMiningStageFloorStyleCount() const {
  // Matches the text anywhere in the name. The mining stage draws its style index with this count
  // as the bound, so a new match can change what a seed gives.
  const auto isMine = [](const Row* style) { return style->name.find("miningStage") != std::string::npos; };
  return static_cast<int>(std::count_if(list().begin(), list().end(), isMine));
}
