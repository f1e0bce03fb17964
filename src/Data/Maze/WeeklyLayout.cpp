/*
 * Turns a maze floor into a weekly board and works out the prizes of its rooms. Prizes follow the
 * route tree of the base board: a room's depth gives a combat power between the starting one and
 * the week's maximum, the power gives the monster level, and the level gives the collection
 * amount. The total is the sum of those same prizes, so the two cannot drift apart.
 */
#include "Data/Maze/WeeklyLayout.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>

#include "Data/DataSeams.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Maze/Maze.h"
#include "Data/Stages/WeeklyBoss.h"

DERIVED_KEYS(data_weeklyBossS2Layout_element_room, BoardRoom<WeeklyRoomType>)
DERIVED_KEYS(data_weeklyBossS2Layout_element, Board<data_weeklyBossS2Layout_element_room>)

data_weeklyBossS2Layout_element::data_weeklyBossS2Layout_element(const data_maze_dungeon_element& dungeonToConvert) {
  name = dungeonToConvert.name;
  startPoint = dungeonToConvert.startPoint;
  endPoint = dungeonToConvert.endPoint;
  for (const auto& rooms : dungeonToConvert.board) {
    auto& row = board.emplace_back();
    // Rooms keep their uids, which still fit because the board takes over the floor's name as
    // well.
    for (const auto& room : rooms)
      row.emplace_back(room.uid(), ConvertRoomType(room.roomType()), room.openedDirections());
  }
}

WeeklyRoomType data_weeklyBossS2Layout_element::ConvertRoomType(MazeRoomType type) {
  switch (type) {
    case MazeRoomType::Empty: return WeeklyRoomType::Empty;
    case MazeRoomType::Stage: return WeeklyRoomType::Normal;
    case MazeRoomType::Stage_WeeklyBoss: return WeeklyRoomType::Boss;
    default: throw std::invalid_argument(engine::Concat("Cannot convert room type ", engine::EnumName(type)));
  }
}

RewardItem_FromJson data_weeklyBossS2Layout_element::RoomPrize::GetRewardItem() const {
  RewardItem_FromJson reward;
  // Amounts of 0 are left out, so the reward has no entries for nothing.
  if (collection > 0) reward.currencyList_code["normal_collection"] = collection;
  if (boxes > 0) reward.collectionBoxList_code["s2"] = boxes;
  return reward;
}

auto data_weeklyBossS2Layout_element::GetRoomPrizes(float combatPower_start) const -> std::vector<RoomPrize> {
  const int endDepth = GetRoomDepth(GetRoom(endPoint));
  const float rise = data_weeklyBossS2::Get_MaxMonster_CombatPower(combatPower_start) - combatPower_start;
  // With a start of 100, a maximum of 300 and the end at depth 4, a step is 50 and a room at depth
  // 2 gets 200. If the end is the start (0) or unreachable (-1), the step is 0 and each room gets
  // the starting power.
  const float step = endDepth > 0 ? rise / static_cast<float>(endDepth) : 0;

  // A copy, since the sort must not disturb the walk that the board keeps.
  std::vector<const RouteNode*> nodes = GetPreorderWalk();
  // Depth goes first, then row and column to settle ties. The order matters beyond display: bosses
  // are numbered from 0 as they come up below, and that number decides their boxes.
  std::ranges::sort(nodes, {}, [](const RouteNode* node) {
    return std::tuple(node->depth(), node->data->pos().y, node->data->pos().x);
  });

  std::vector<RoomPrize> prizes;
  int bosses = 0;
  for (const RouteNode* node : nodes) {
    const WeeklyRoomType type = node->data->roomType();
    if (type == WeeklyRoomType::Empty) continue;
    // A side passage that leads deeper than the end room is no harder than it.
    const auto depth = static_cast<float>(std::min(node->depth(), endDepth));
    RoomPrize prize{node->data, DataSeams::Get().monsterLvFromCombatPower(step * depth + combatPower_start)};
    prize.collection = data_weeklyBossS2::Get_Reward_CollectionAmount_Old(static_cast<float>(prize.monsterLv));
    if (type == WeeklyRoomType::Boss) prize.boxes = data_weeklyBossS2::Get_BossReward_BoxAmount_Old(bosses++);
    if (type == WeeklyRoomType::CrossWay) prize.boxes = data_weeklyBossS2::Get_CrossReward_BoxAmount_Old();
    prizes.push_back(prize);
  }
  return prizes;
}

RewardItem_FromJson data_weeklyBossS2Layout_element::GetRewardItemTotal(float combatPower_start) const {
  // Only the two sums are filled in, as GetRewardItem reads neither the room nor the level.
  RoomPrize total;
  for (const RoomPrize& prize : GetRoomPrizes(combatPower_start)) {
    total.collection += prize.collection;
    total.boxes += prize.boxes;
  }
  return total.GetRewardItem();
}

int data_weeklyBossS2Layout_container::Get_LayoutIndex_byWeekIndex(int weekIndex) const {
  return data::lookups::TurnOf(weekIndex, list().size());
}
