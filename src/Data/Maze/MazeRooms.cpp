/*
 * Works out what a maze room or a maze mission holds: world effects, gems, currencies, lasting
 * bonuses, stories and icons. For a reward, the room's uid leads to its type on the floor, the
 * type to the gems, and the uid once more to the currency amounts. Those amounts sit in one table
 * shared by all callers, which is read on first use and kept until Unload.
 */
#include "Data/Maze/MazeRooms.h"

#include "Data/Characters/Character.h"
#include "Data/Economy/Food.h"
#include "Data/Economy/Global.h"
#include "Data/Economy/Pet.h"
#include "Data/Loading/Keys.h"
#include "Data/Loading/TableFile.h"
#include "Data/Lookups.h"
#include "Data/Maze/Maze.h"
#include "Data/data.h"
#include "Utilities/Text/Strings.h"

using namespace data::lookups;

ROW_KEYS(data_maze_room_fight_element, floorstyleCode, worldEffects, monsterLv)
ROW_KEYS(data_maze_room_story_element, storyCodes_beforeFight, storyCodes_afterFight)
ROW_KEYS(data_maze_room_reward_element)
ROW_KEYS(data_maze_room_rewardstat_element)
ROW_KEYS(data_maze_room_spiritunlock_element, unlockTask)
RECORD_KEYS(data_maze_rewardstat, rewardStat_Defense)
RECORD_KEYS(data_maze_rewardtable, rewardGemDict)
ROW_KEYS(data_maze_mission_element, targetClearedRoom, story_code, rewardType, rewardName, rewardCount)
RECORD_KEYS(MazeRewardRoomTable::Row, room_uid, goldAmount, miningAmount, etherAmount)
RECORD_KEYS(MazeRewardRoomTable, dict)

namespace {

// The table and the rows found in it live here, so a reference from GetTable or RowOf must not be
// kept across Unload.
std::optional<MazeRewardRoomTable> rewardRooms;

// A uid that leads to no room counts as Empty, so callers need no null check.
MazeRoomType TypeOfRoom(std::string_view roomUID) {
  const data_maze_room_element* room = data::mazeDungeon().GetRoom(roomUID);
  return room ? room->roomType() : MazeRoomType::Empty;
}

// The gems depend on the type alone and are not scaled by mult. A reward room with 5 gems and 100
// gold gives 5 gems and 200 gold at a mult of 2.
RewardItem_Dynamic RoomReward(std::string_view roomUID, MazeRoomType type, double mult) {
  RewardItem_Dynamic reward;
  if (const int gems = data::mazeData_RewardTable().GetRewardGem(type); gems > 0)
    reward.AddCurrency("normal_gem", gems);
  // Other types must leave before RowOf, which logs an error for a room without a row.
  if (type != MazeRoomType::Stage_Reward) return reward;

  const MazeRewardRoomTable::Row& amounts = MazeRewardRoomTable::GetTable().RowOf(roomUID);
  return reward.AddBigCurrency("normal_gold", amounts.goldAmount * mult)
      .AddBigCurrency("normal_ether", amounts.etherAmount * mult)
      .AddBigCurrency("normal_mining", amounts.miningAmount * mult);
}

// A missing key reads as 0 and is not logged, so a table needs entries only for what it grants.
template <class Map>
auto ValueOrZero(const Map& map, typename Map::KeyView key) {
  const auto* value = map.Find(key);
  return value ? *value : 0;
}

}  // namespace

const WorldEffectList& data_maze_room_fight_element::worldEffectList() const {
  // The codes are resolved on the first call and the result is kept, so a later change to
  // worldEffects goes unseen.
  if (!resolvedWorldEffects) resolvedWorldEffects = data::character().Get_WorldEffects(worldEffects);
  return *resolvedWorldEffects;
}

const data_floorstyle_element* data_maze_room_fight_element::floorStyle() const { return FloorStyle(floorstyleCode); }

RewardItem_Dynamic data_maze_room_reward_element::GetRewardItem() const {
  return RoomReward(name, TypeOfRoom(name), 1);
}

std::optional<RewardItem_Dynamic> data_maze_room_reward_element::GetBoostPackageRewardItem() const {
  // An empty optional says that the room has no package at all, which differs from a reward with
  // nothing in it.
  if (TypeOfRoom(name) != MazeRoomType::Stage_Reward) return {};
  return RoomReward(name, MazeRoomType::Stage_Reward, data::global().s2_package_reward_mult);
}

float data_maze_room_rewardstat_element::GetRewardStat_Sellprice() const {
  return data::mazeData_RewardStat().GetRewardStat_Sellprice();
}

float data_maze_room_rewardstat_element::GetRewardStat_EtherMult() const {
  return data::mazeData_RewardStat().GetRewardStat_EtherMult();
}

float data_maze_room_rewardstat_element::GetRewardStat_MiningMult() const {
  return data::mazeData_RewardStat().GetRewardStat_MiningMult();
}

float data_maze_rewardstat::GetRewardStat_Sellprice() const {
  return ValueOrZero(rewardStat_Defense, "maze_sellPrice");
}
float data_maze_rewardstat::GetRewardStat_EtherMult() const {
  return ValueOrZero(rewardStat_Defense, "maze_etherMult");
}
float data_maze_rewardstat::GetRewardStat_MiningMult() const {
  return ValueOrZero(rewardStat_Defense, "maze_miningMult");
}

int data_maze_rewardtable::GetRewardGem(MazeRoomType roomType) const { return ValueOrZero(rewardGemDict, roomType); }

StoryList data_maze_mission_element::stories() const {
  return story_code.empty() ? StoryList() : Stories(Extensions_String::Split(story_code, ','));
}

const engine::Sprite* data_maze_mission_element::icon() const {
  if (rewardType == RewardType::Pet) {
    const data_pet_element* pet = data::pet().Get_element(rewardName);
    return pet ? pet->defaultSkinIcon() : nullptr;
  }
  // Whatever is not a pet is looked up as food, so a new reward type needs its own branch above.
  const data_food_element* food = data::food().Get_element(rewardName);
  return food ? food->icon() : nullptr;
}

const MazeRewardRoomTable& MazeRewardRoomTable::GetTable() {
  Load();
  return *rewardRooms;
}

void MazeRewardRoomTable::Load() {
  // A read that throws leaves the table unset, so the next call tries again.
  if (!rewardRooms) rewardRooms = data::ReadScrambledTable<MazeRewardRoomTable>(kPath);
}

void MazeRewardRoomTable::Unload() { rewardRooms.reset(); }

const MazeRewardRoomTable::Row& MazeRewardRoomTable::RowOf(std::string_view room_uid) const {
  // Static, because the caller gets a reference that must outlive this call; its amounts are all
  // 0.
  static const Row kNothing;
  if (const Row* row = dict.Find(room_uid)) return *row;
  engine::LogError("Key not found: ", room_uid);
  return kNothing;
}

Codes MazeRewardRoomTable::GetRewardRoomUIDs() const {
  Codes uids;
  for (const auto& [uid, row] : dict) uids.push_back(uid);
  return uids;
}
