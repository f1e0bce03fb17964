#pragma once

#include "Data/DataContainer.h"
#include "Data/Kinds.h"
#include "Engine/Core/Math.h"

enum class FloorType { Normal, Daily, Mining, Weapon, MazeDefence, DailyBossS1, S3DefenceBoss, S4005, ShipDefence };
enum class FightBeginMode { Default, Manual };
enum class SpawnLayerMode { None, HeroLayer, MonsterLayer };
enum class CharacterAssetLoadType { Default, AnalyzeWave, Manual };
enum class ClearCondition { Enemy_Left, Timeout, Boss_Killed, TutorialSuccess, DailyDungeon, Manual };

// One monster of a pattern. Where its template has a fixed place, that holds over the one given here.
class data_fightspawninfo_element {
 public:
  static void Describe(engine::Class<data_fightspawninfo_element>& c);

  const data_character_element_monster* monster_data() const;
  engine::Vec2 wave_spawn_at() const;
  void Set_wave_spawn_at(engine::Vec2 position);
  data_fightspawninfo_element Clone() const { return *this; }

  std::string monster_dataCode;

 private:
  engine::Vec2 spawnAt{};
};

// A group of monsters, and what must happen before the next one comes.
struct data_fightpattern_element {
  static void Describe(engine::Class<data_fightpattern_element>& c);

  ClearCondition clear_condition = ClearCondition::Enemy_Left;
  int enemy_left = 0;
  float time_to_elapse = 0;
  bool wait_timeout = true;  // false: a timeout also ends when nobody is left
  std::vector<data_fightspawninfo_element> spawn_infos;
};

class data_wave_element : public DataElement_SO {
 public:
  static void Describe(engine::Class<data_wave_element>& c);

  const data_floorstyle_element* parent_floorstyle = nullptr;
  int difficulty = 0;
  std::vector<data_fightpattern_element> patterns;
};

struct KnuckbackEffect {
  static void Describe(engine::Class<KnuckbackEffect>& c);

  float xAmount = 0, yAmount = 0;
};

// One kind of fight: its rules, its place, its music and its waves.
class data_floorstyle_element : public DataElement_SO {
 public:
  static void Describe(engine::Class<data_floorstyle_element>& c);
  static constexpr std::string_view kFolder = "data/floorstyle";

  struct PreloadObjectInfo {
    static void Describe(engine::Class<PreloadObjectInfo>& c);

    std::string preload_object_code;
    engine::Vec3 spawn_at{};
    SpawnLayerMode spawnLayerMode = SpawnLayerMode::None;
    HeroLayer heroLayer = HeroLayer::None;
    MonsterLayer monsterLayer = MonsterLayer::None;
  };

  const engine::Template* prefab_background() const;
  const engine::Template* prefab_tutorial() const;
  std::string GetResourceLoadTargetStageIndex() const;
  Codes GetCharactersToPreload() const;
  Codes GetCharactersInWave() const;  // each once, as they first appear
  // Whom the fight is about: its boss, else whoever comes first.
  const data_character_element_monster* Guest() const;

  FloorType floorType = FloorType::Normal;
  FightBeginMode fightBeginMode = FightBeginMode::Default;
  float timeoutAmount = 80;
  std::string prefab_background_path;
  std::string defence_object_code;
  Codes preload_object_codes;
  std::vector<PreloadObjectInfo> preload_objects;
  bool isTutorialFloor = false;
  std::string prefab_tutorial_path;
  bool hideWaveUI = false;
  std::string bgmCode, ambientCode;
  bool isBoss = false;
  std::string Description;
  std::vector<data_wave_element> waves;
  CharacterAssetLoadType characterAssetLoadType = CharacterAssetLoadType::Default;
  Codes characterIdsToPreload;

 private:
  void AdoptWaves();
};

class data_floorstyle_container : public DataContainer_SO<data_floorstyle_element> {
 public:
  int Get_TotalMiningStageFloorStyleCount() const;
};
