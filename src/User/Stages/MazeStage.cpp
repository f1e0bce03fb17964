#include "User/Stages/MazeStage.h"

#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/Maze/Maze.h"
#include "Data/Maze/MazeRooms.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"
#include "User/Shop/Ads.h"
#include "Utilities/Text/Format.h"

void UserData::MazeStage::Describe(engine::Class<MazeStage>& c) {
  MEMBERS(roomClearDic);
  c.Field("lastClearedFloor", &MazeStage::lastClearedFloor).Range(0, saved::kLevel);
  MEMBERS(unlockedSpirit);
}

int UserData::MazeStage::Get_LatestFloor() const {
  return lastClearedFloor ? std::max(std::min(*lastClearedFloor + 1, data::mazeDungeon().GetMaxFloor()), 0) : 0;
}

bool UserData::MazeStage::Get_RoomIsCleared(std::string_view roomID) const {
  const bool* isCleared = roomClearDic.Find(roomID);
  return isCleared && *isCleared;
}

bool UserData::MazeStage::Get_RoomIsInteractible(std::string_view roomUID) const {
  const data_maze_room_element* room = data::mazeDungeon().GetRoom(roomUID);
  if (!room || room->roomType() == MazeRoomType::Empty) return false;

  const data_maze_dungeon_element* dungeon = data::mazeDungeon().GetDungeonFromRoomUID(roomUID);
  if (dungeon->dungeonFloor() > Get_LatestFloor()) return false;
  if (dungeon->IsStartRoom(room)) return true;
  const data_maze_room_element* parent = dungeon->GetParentRoom(room->pos());
  return parent && Get_RoomIsCleared(parent->name);
}

float UserData::MazeStage::Get_Cleared_Percentage(std::string_view dungeonUID) const {
  const data_maze_dungeon_element* dungeon = data::mazeDungeon().Get_element(dungeonUID);
  if (!dungeon || dungeon->GetPreorderWalk().empty()) return 0;
  const auto& rooms = dungeon->GetPreorderWalk();
  const auto cleared =
      std::ranges::count_if(rooms, [this](const auto* node) { return Get_RoomIsCleared(node->data->name); });
  return static_cast<float>(cleared) / static_cast<float>(rooms.size());
}

int UserData::MazeStage::Get_ClearedRoomTotalCount() const {
  return static_cast<int>(std::ranges::count_if(roomClearDic, [](const auto& entry) { return entry.second; }));
}

bool UserData::MazeStage::Get_BoostPackageRewardReceived(std::string_view roomID) const {
  const data_maze_room_element* room = data::mazeDungeon().GetRoom(roomID);
  if (!room || room->roomType() != MazeRoomType::Stage_Reward) return true;
  return root->ads->stat_s2_chest && Get_RoomIsCleared(room->name);
}

std::optional<RewardResult> UserData::MazeStage::Set_FightRoomCleared(std::string_view roomID) {
  if (!Get_RoomIsInteractible(roomID)) return {};
  // By the room's own name: "0_01_2" finds the same room as "0_1_2", and must not pay for it again.
  const data_maze_room_element* room = data::mazeDungeon().GetRoom(roomID);
  if (Get_RoomIsCleared(room->name)) return {};
  roomClearDic[room->name] = true;

  const data_maze_dungeon_element* dungeon = data::mazeDungeon().GetDungeonFromRoomUID(roomID);
  if (dungeon->IsEndRoom(room)) FinishFloor(dungeon->dungeonFloor(), room->name);

  RewardResult result;
  if (const data_maze_room_reward_element* reward = room->GetReward()) {
    if (const auto base = root->Set_Reward(reward->GetRewardItem())) result += *base;
    const auto boost = root->ads->stat_s2_chest ? reward->GetBoostPackageRewardItem() : std::nullopt;
    if (const auto extra = boost ? root->Set_Reward(*boost) : std::nullopt) result += *extra;
  }
  if (room->roomType() == MazeRoomType::Stage_Defence) RaiseBonuses(result);
  OnChanged.Invoke();
  return result;
}

void UserData::MazeStage::FinishFloor(int floor, std::string_view endRoomID) {
  root->task->Add_Progress(Task::Type::maze, std::to_string(floor), 1);
  lastClearedFloor = floor;

  const auto* unlock = data::mazeRoomSpiritUnlock().Find(endRoomID);
  const auto spirit = unlock ? Task::Get_typeCode_ByFullCode(unlock->unlockTask) : std::nullopt;
  if (!spirit) return;
  root->task->Add_Progress(spirit->type, spirit->name, 1);
  unlockedSpirit = spirit->name;
}

void UserData::MazeStage::RaiseBonuses(RewardResult& result) {
  root->task->Add_Progress(Task::Type::mazeStatus, "defence", 1);
  Recalculate_Stats();

  const auto report = [&result](std::string_view code, float total, float perRoom) {
    result.effects.push_back(Format(data::language().Get_element("mazeStat", code), total, perRoom));
  };
  const auto& perRoom = data::mazeData_RewardStat();
  report("increased_sellPrice", stats->foodSellSpeed, perRoom.GetRewardStat_Sellprice());
  report("increased_etherMult", stats->etherMult, perRoom.GetRewardStat_EtherMult());
  report("increased_miningMult", stats->miningMult, perRoom.GetRewardStat_MiningMult());
}

int UserData::MazeStage::Get_Cleared_DefenceRoom_Total() const {
  return static_cast<int>(std::ranges::count_if(data::mazeRoomRewardStat().list(),
                                                [this](const auto* room) { return Get_RoomIsCleared(room->name); }));
}

void UserData::MazeStage::Recalculate_Stats() {
  const auto rooms = static_cast<float>(Get_Cleared_DefenceRoom_Total());
  const auto& perRoom = data::mazeData_RewardStat();
  stats = {rooms * perRoom.GetRewardStat_Sellprice(), rooms * perRoom.GetRewardStat_EtherMult(),
           rooms * perRoom.GetRewardStat_MiningMult()};
}

const UserData::MazeStage::Bonuses& UserData::MazeStage::Stats() {
  if (!stats) Recalculate_Stats();
  return *stats;
}

bool UserData::MazeStage::Get_MissionIsCleared(const data_maze_mission_element* mission) const {
  return root->task->Get_isCleared(Task::Type::maze, mission->name, 1);
}

bool UserData::MazeStage::Get_CanMissionClear(const data_maze_mission_element* mission) const {
  return Get_Cleared_DefenceRoom_Total() >= mission->targetClearedRoom;
}

bool UserData::MazeStage::Get_HasMissionClear() const {
  return std::ranges::any_of(data::mazeMission().list(), [this](const auto* mission) {
    return !Get_MissionIsCleared(mission) && Get_CanMissionClear(mission);
  });
}

bool UserData::MazeStage::Set_MissionClear(const data_maze_mission_element* mission,
                                           std::optional<RewardResult>& rewardResult) {
  // A mission hands nothing over: its dish or pet is unlocked by the counter.
  rewardResult.reset();
  if (!Get_CanMissionClear(mission)) {
    engine::LogWarning("Not Enough Target Clear Count");
    return false;
  }
  if (Get_MissionIsCleared(mission)) {
    engine::LogWarning("Already Maze Mission Clear");
    return false;
  }
  root->task->Add_Progress(Task::Type::maze, mission->name, 1);
  OnChanged.Invoke();
  return true;
}
