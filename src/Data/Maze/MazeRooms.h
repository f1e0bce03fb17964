#pragma once

#include <optional>

#include "Data/DataContainer.h"
#include "Data/Maze/RoomTypes.h"
#include "Data/RewardItem.h"

// What hangs on a room of the maze beyond its place on the board. The name of such a row is the room's uid.
class MazeRoomEntry : public DataElement_Json {
 public:
  const std::string& roomUID() const { return name; }
};

class data_maze_room_fight_element : public MazeRoomEntry {
 public:
  static void Describe(engine::Class<data_maze_room_fight_element>& c);

  int monsterRank() const { return monsterLv / 5 + 1; }
  const WorldEffectList& worldEffectList() const;
  const data_floorstyle_element* floorStyle() const;

  std::string floorstyleCode;
  Codes worldEffects;
  int monsterLv = 0;

 private:
  mutable std::optional<WorldEffectList> resolvedWorldEffects;
};

class data_maze_room_story_element : public MazeRoomEntry, public FightStories {
 public:
  static void Describe(engine::Class<data_maze_room_story_element>& c);
};

class data_maze_room_reward_element : public MazeRoomEntry {
 public:
  static void Describe(engine::Class<data_maze_room_reward_element>& c);

  RewardItem_Dynamic GetRewardItem() const;
  std::optional<RewardItem_Dynamic> GetBoostPackageRewardItem() const;  // only reward rooms have one
};

// Marks a room that raises the lasting bonuses.
class data_maze_room_rewardstat_element : public MazeRoomEntry {
 public:
  static void Describe(engine::Class<data_maze_room_rewardstat_element>& c);

  float GetRewardStat_Sellprice() const;
  float GetRewardStat_EtherMult() const;
  float GetRewardStat_MiningMult() const;
};

class data_maze_room_spiritunlock_element : public MazeRoomEntry {
 public:
  static void Describe(engine::Class<data_maze_room_spiritunlock_element>& c);

  std::string unlockTask;  // is counted when the room is cleared
};

class data_maze_room_fight_container : public DataContainer_Json<data_maze_room_fight_element> {};
class data_maze_room_story_container : public DataContainer_Json<data_maze_room_story_element> {};
class data_maze_room_reward_container : public DataContainer_Json<data_maze_room_reward_element> {};
class data_maze_room_rewardstat_container : public DataContainer_Json<data_maze_room_rewardstat_element> {};
class data_maze_room_spiritunlock_container : public DataContainer_Json<data_maze_room_spiritunlock_element> {};

// What each cleared defence room adds for good.
class data_maze_rewardstat {
 public:
  static void Describe(engine::Class<data_maze_rewardstat>& c);

  float GetRewardStat_Sellprice() const;
  float GetRewardStat_EtherMult() const;
  float GetRewardStat_MiningMult() const;

  engine::OrderedMap<std::string, float> rewardStat_Defense;
};

class data_maze_rewardtable {
 public:
  static void Describe(engine::Class<data_maze_rewardtable>& c);

  int GetRewardGem(MazeRoomType roomType) const;

  engine::OrderedMap<MazeRoomType, int> rewardGemDict;
};

// A dish or a pet for so many cleared defence rooms.
class data_maze_mission_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_maze_mission_element>& c);

  enum class RewardType { Food, Pet };

  StoryList stories() const;
  const engine::Sprite* icon() const;

  int targetClearedRoom = 0;
  std::string story_code;  // codes parted by commas
  RewardType rewardType = RewardType::Food;
  std::string rewardName;
  int rewardCount = 0;
};

class data_maze_mission_container : public DataContainer_Json<data_maze_mission_element> {};

// What the reward rooms hold. It is read once; a room without a row is logged and holds nothing.
class MazeRewardRoomTable {
 public:
  static void Describe(engine::Class<MazeRewardRoomTable>& c);
  static constexpr std::string_view kPath = "text/V3_12_0_S2MazeRewardRoomTable";

  struct Row {
    static void Describe(engine::Class<Row>& c);

    std::string room_uid;
    double goldAmount = 0, miningAmount = 0, etherAmount = 0;
  };

  static const MazeRewardRoomTable& GetTable();
  static void Load();  // throws data::LoadError
  static void Unload();

  double GetGoldAmount(std::string_view room_uid) const { return RowOf(room_uid).goldAmount; }
  double GetEtherAmount(std::string_view room_uid) const { return RowOf(room_uid).etherAmount; }
  double GetMiningAmount(std::string_view room_uid) const { return RowOf(room_uid).miningAmount; }
  const Row& RowOf(std::string_view room_uid) const;
  Codes GetRewardRoomUIDs() const;

  engine::OrderedMap<std::string, Row> dict;
};
