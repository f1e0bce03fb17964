/*
 * Builds a week's bosses from the tables and the heroes' average power, and pays for the floors or
 * rooms won. In both versions Try_Set_Update_WeekIndex drops the stage while it is locked, keeps
 * it while the week index is the same, and otherwise replaces it, progress included. The week
 * seeds the draws, while the power read at that moment sets the strength. The clearing methods
 * work only on the stored stage, mark the win before paying, and then invoke OnChanged.
 */
#include "User/Stages/RetiredWeeklyBosses.h"

#include <algorithm>

#include "Data/Maze/WeeklyLayout.h"
#include "Data/Stages/WeeklyBoss.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/UnlockInfo.h"
#include "Utilities/Math/DRandom.h"

namespace {

// The list must not be empty.
template <class List>
const auto& DrawOne(const List& list, DRandom& luck) {
  return list[luck.Next(0, static_cast<int>(list.size()))];
}

// Appends up to count codes without drawing the same entry twice, by shuffling a copy and taking
// its head. The clamp keeps the range valid: a count of 3 from 2 codes adds both, and a negative
// count adds none. It appends because a room gathers its effects from two lists.
void DrawDifferent(const Codes& codes, int count, DRandom& luck, std::vector<std::string>& drawn) {
  const Codes shuffled = luck.Shuffle(codes);
  drawn.insert(drawn.end(), shuffled.begin(), shuffled.begin() + std::clamp<int64_t>(count, 0, std::ssize(shuffled)));
}

// Every boss in the table gets one floor. The shuffle and the effect draws share one generator, so
// adding a draw or changing their order changes the ladder that a given week produces.
std::vector<UserData::WeeklyBossWeapon::FloorInfo> MakeLadder(int week, float basePower) {
  const auto& bosses = data::weeklyBossWeapon().stageDatas;
  std::vector<std::string> names;
  for (const auto& [name, boss] : bosses) names.push_back(name);

  DRandom luck(week);
  std::vector<UserData::WeeklyBossWeapon::FloorInfo> floors;
  for (const std::string& name : luck.Shuffle(names)) {
    const auto& boss = *bosses.Find(name);
    // The size before the push is the index of the floor being made, so the first boss is rated as
    // floor 0.
    const int monsterLv = data_weeklyBossWeapon::Get_FloorMonsterLv(basePower, static_cast<int>(floors.size()));
    floors.push_back({name, boss.floorStyle, monsterLv});
    if (!boss.worldEffectCodes.empty()) floors.back().worldEffectCode = DrawOne(boss.worldEffectCodes, luck);
  }
  return floors;
}

// The prize and monster level are filled in first, so a room whose type has no fights in the table
// still comes back with both, but without boss, style or effects. Such a room takes nothing from
// the generator, which leaves the draws of the rooms after it dependent on which rooms do have
// fights.
UserData::WeeklyBossS2::RoomInfo MakeRoom(const data_weeklyBossS2Layout_element::RoomPrize& prize, DRandom& luck) {
  UserData::WeeklyBossS2::RoomInfo room{.monsterLv = prize.monsterLv};
  room.rewardItem = std::make_unique<RewardItem_FromJson>(prize.GetRewardItem());

  const data_weeklyBossS2& table = data::weeklyBossS2();
  const auto* kind = table.roomTypeInfoDic.Find(prize.room->roomType());
  if (!kind || kind->floorStyleInfos.empty()) return room;

  const auto& fight = DrawOne(kind->floorStyleInfos, luck);
  room.bossCode = fight.bossCode;
  room.floorStyleCode = fight.floorStyleCode;
  DrawDifferent(table.worldEffectInfos.countable, kind->worldEffectCount_coutable, luck, room.worldEffectCodes);
  DrawDifferent(table.worldEffectInfos.maze, kind->worldEffectCount_maze, luck, room.worldEffectCodes);
  return room;
}

}  // namespace

void UserData::WeeklyBossWeapon::FloorInfo::Describe(engine::Class<FloorInfo>& c) {
  MEMBERS(bossName, floorStyle, monsterLv, worldEffectCode);
}

void UserData::WeeklyBossWeapon::StageInfo::Describe(engine::Class<StageInfo>& c) {
  MEMBERS(isTry, weekIndex, clearedFloor, baseCombetPower, floorInfoList);
}

void UserData::WeeklyBossWeapon::Describe(engine::Class<WeeklyBossWeapon>& c) { MEMBERS(stageInfo); }

void UserData::WeeklyBossWeapon::Try_Set_Update_WeekIndex() {
  if (!root->unlockInfo->Get_IsUnlocked("weeklyBossWeapon")) return stageInfo.reset();
  const int week = root->Get_current_weekIndex_forWed();
  if (stageInfo && stageInfo->weekIndex == week) return;

  // Read once for the new week and stored beside the ladder, so heroes who grow later do not
  // change the levels of its floors.
  const float power = root->combatPower->Get_HeroAverageCombatPower();
  stageInfo = std::make_unique<StageInfo>(
      StageInfo{.weekIndex = week, .baseCombetPower = power, .floorInfoList = MakeLadder(week, power)});
  OnChanged.Invoke();
}

std::optional<RewardItem_Dynamic> UserData::WeeklyBossWeapon::Get_RewardItem(int floorIndex) const {
  if (!stageInfo || floorIndex < 0 || floorIndex >= std::ssize(stageInfo->floorInfoList)) return {};
  const auto monsterLv = static_cast<float>(stageInfo->floorInfoList[floorIndex].monsterLv);
  const int currency = data_weeklyBossWeapon::Get_Reward_CollectionAmount_V1(monsterLv);
  const int boxes = data_weeklyBossWeapon::Get_Reward_BoxAmount_V1(floorIndex);

  RewardItem_Dynamic reward;
  if (currency > 0) reward.AddCurrency("normal_collection", currency);
  if (boxes > 0) reward.collectionBoxList.Add("weapon", boxes);
  return reward;
}

std::optional<RewardResult> UserData::WeeklyBossWeapon::Set_FloorCleared(int floorIndex) {
  const auto reward = Get_RewardItem(floorIndex);
  // clearedFloor is both the number of floors won and the index of the next one. After two wins
  // only index 2 passes; once a ladder of five is done it stands at 5, for which Get_RewardItem
  // has no floor. A reward also proves that stageInfo exists.
  if (!reward || floorIndex != stageInfo->clearedFloor) return {};
  ++stageInfo->clearedFloor;
  RewardResult result = root->Set_Reward(*reward).value_or(RewardResult());
  OnChanged.Invoke();
  return result;
}

void UserData::WeeklyBossS2::RoomInfo::Describe(engine::Class<RoomInfo>& c) {
  MEMBERS(bossCode, floorStyleCode, monsterLv, worldEffectCodes, rewardItem, isCleared);
}

void UserData::WeeklyBossS2::StageInfo::Describe(engine::Class<StageInfo>& c) {
  MEMBERS(isTry, weekIndex, roomInfoDic, layoutIndex);
}

void UserData::WeeklyBossS2::Describe(engine::Class<WeeklyBossS2>& c) { MEMBERS(stageInfo); }

void UserData::WeeklyBossS2::Try_Set_Update_WeekIndex() {
  if (!root->unlockInfo->Get_IsUnlocked("weeklyBossS2")) return stageInfo.reset();
  const int week = root->Get_current_weekIndex_forSat();
  if (stageInfo && stageInfo->weekIndex == week) return;

  stageInfo = std::make_unique<StageInfo>();
  stageInfo->weekIndex = week;
  // Must be set before Get_Layout, which reads the index back from stageInfo.
  stageInfo->layoutIndex = data::weeklyBossS2Layout().Get_LayoutIndex_byWeekIndex(week);
  if (const auto* layout = Get_Layout()) {
    // One generator serves all rooms in turn, so the order of GetRoomPrizes is part of the result.
    DRandom luck(week);
    for (const auto& prize : layout->GetRoomPrizes(root->combatPower->Get_HeroAverageCombatPower()))
      stageInfo->roomInfoDic[prize.room->uid()] = MakeRoom(prize, luck);
  }
  OnChanged.Invoke();
}

const data_weeklyBossS2Layout_element* UserData::WeeklyBossS2::Get_Layout() const {
  const auto& layouts = data::weeklyBossS2Layout().list();
  // The index comes from the save and may not fit the present list of layouts, so it is checked at
  // each use.
  if (!stageInfo || stageInfo->layoutIndex < 0 || stageInfo->layoutIndex >= std::ssize(layouts)) return nullptr;
  return layouts[stageInfo->layoutIndex];
}

bool UserData::WeeklyBossS2::Get_RoomIsCleared(std::string_view roomUID) const {
  const RoomInfo* room = stageInfo ? stageInfo->roomInfoDic.Find(roomUID) : nullptr;
  return room && room->isCleared;
}

bool UserData::WeeklyBossS2::Get_RoomIsInteractible(std::string_view roomUID) const {
  const auto* layout = Get_Layout();
  // A non-null layout implies that stageInfo exists, which makes the access after it valid. The
  // room must be in both the saved board and the layout.
  const auto* room = layout && stageInfo->roomInfoDic.Contains(roomUID) ? layout->GetRoom(roomUID) : nullptr;
  if (!room || room->IsEmptyOrObstacle()) return false;
  // The start room has no predecessor to clear; any other room needs its parent cleared, and one
  // without a parent stays shut.
  if (layout->IsStartRoom(room)) return true;
  const auto* parent = layout->GetParentRoom(room->pos());
  return parent && Get_RoomIsCleared(parent->uid());
}

std::optional<RewardResult> UserData::WeeklyBossS2::Set_RoomCleared(std::string_view roomUID) {
  if (!Get_RoomIsInteractible(roomUID) || Get_RoomIsCleared(roomUID)) return {};
  // Get_RoomIsInteractible has already found this room in the dictionary, so Find cannot return
  // null here.
  RoomInfo& room = *stageInfo->roomInfoDic.Find(roomUID);
  room.isCleared = true;
  RewardResult result = root->Set_Reward(room.rewardItem.get()).value_or(RewardResult());
  OnChanged.Invoke();
  return result;
}

void UserData::WeeklyBossS3::Describe(engine::Class<WeeklyBossS3>& c) { MEMBERS(currentClearLv, currentWeekIndex); }
