/*
 * Checks how rooms on a grid join into routes through their doors, how a uid finds its room, and
 * what rooms and weekly layouts pay. OpenBoard builds a small board with all doors open, so a case
 * is shaped by its Empty rooms and by the doors that the test closes. Routes come from a tree that
 * is built on demand and kept, which is why the order of closing doors, copying and marking dirty
 * matters. The reward tests put their own tables and level function in place of the game's.
 */
#include <gmock/gmock.h>

#include "Data/DataSeams.h"
#include "data/EditedFiles.h"
#include "support/LogCapture.h"

namespace {

using testing::ElementsAre;
using enum DungeonDirections;

// Rooms with all doors open; the rows from the bottom up. It starts at the lower left.
template <class Dungeon>
Dungeon OpenBoard(std::vector<std::vector<int>> types, KervoPoint end) {
  // The first row sets the width, so the others must be as long. The list is read as types[y][x]:
  // {{1, 7, 7}} is one row with kind 7 at x = 1 and x = 2.
  Dungeon dungeon(0, {0, 0}, end, static_cast<int>(types[0].size()), static_cast<int>(types.size()));
  for (auto& row : dungeon.board) {
    for (auto& room : row) {
      room.SetType(static_cast<typename Dungeon::RoomType>(types[room.pos().y][room.pos().x]));
      room.OpenDirections(All);
    }
  }
  return dungeon;
}

std::vector<std::string> Walk(const data_maze_dungeon_element& floor) {
  std::vector<std::string> uids;
  for (const auto* node : floor.GetPreorderWalk()) uids.push_back(node->data->uid());
  return uids;
}

TEST(Boards, ANewOneHasOnlyItsStartAndEnd) {
  const data_maze_dungeon_element floor(7, {0, 0}, {2, 1}, 3, 2);
  // ToString prints the top row first, so the end at (2, 1) stands in the first line.
  EXPECT_EQ(floor.ToString(), "[E][E][S]\n[S][E][E]\n");
  EXPECT_THAT(Names(floor.GetRoomsOfType(MazeRoomType::Stage)), ElementsAre("7_2_1", "7_0_0"));
  EXPECT_THAT(Walk(floor), ElementsAre("7_0_0"));
  EXPECT_EQ(floor.GetDirectionsOfMatchingTypes({2, 0}, {MazeRoomType::Stage}), Up);
  EXPECT_FALSE(floor.GetRoom(3, 0) || floor.GetRoom(0, -1));
  // Directions are bits, Left 2 and Up 4, and their sum 6 names no single neighbour.
  EXPECT_THAT(([&] {
                floor.GetRoom({0, 0}, Left | Up);
              }),
              testing::ThrowsMessage<std::invalid_argument>("Wrong Direction(No Flags allowed!!): 6"));
}

TEST(Routes, TheRoomFoundLastIsExploredFirst) {
  const auto floor = OpenBoard<data_maze_dungeon_element>({{1, 1}, {1, 1}}, {1, 1});
  // The start finds (1, 0), then (0, 1), and the search goes on from the latter, which so becomes
  // the parent of (1, 1). The walk still lists children in the order they were found.
  EXPECT_THAT(Walk(floor), ElementsAre("0_0_0", "0_1_0", "0_0_1", "0_1_1"));
  EXPECT_EQ(floor.GetParentRoom(1, 1), floor.GetRoom(0, 1));
  EXPECT_EQ(floor.GetRoomDepth(floor.GetRoom(1, 1)), 2);
  EXPECT_EQ(floor.GetParentRoom(0, 0), nullptr);
  EXPECT_THAT(Names(floor.GetConnectedRooms({0, 0})), ElementsAre("none", "0_1_0", "0_0_1", "none"));
}

TEST(Routes, NeedADoorOnBothSidesAndChangeOnlyOnceMarkedDirty) {
  auto floor = OpenBoard<data_maze_dungeon_element>({{1, 1}, {1, 1}}, {1, 1});
  floor.GetRouteTree();
  // The tree was built just before, so closing doors leaves the old answer standing. A copy works
  // out its own tree, and the original does so after SetIsDirty; both then reach (1, 1) through
  // (1, 0).
  floor.GetRoom(0, 1)->CloseDirections(Down | Right);
  EXPECT_EQ(floor.GetParentRoom(1, 1), floor.GetRoom(0, 1));

  const data_maze_dungeon_element copy = floor;
  EXPECT_EQ(copy.GetParentRoom(1, 1), copy.GetRoom(1, 0));

  floor.SetIsDirty(true);
  EXPECT_EQ(floor.GetParentRoom(1, 1), floor.GetRoom(1, 0));
  LogCapture log;
  // The neighbours' doors towards (0, 1) are still open, but its own are shut, so no route enters
  // it.
  EXPECT_EQ(floor.GetRoomDepth(floor.GetRoom(0, 1)), -1);
  const std::decay_t<decltype(floor.board[0][0])> nowhere("0_x_y", {}, All);
  EXPECT_EQ(floor.GetRoomDepth(&nowhere), -1);
  EXPECT_EQ(log.Text(), "Error finding depth...\nError finding depth...\n");
}

TEST(MazeRooms, ABadUidSaysWhatIsWrongWithIt) {
  const auto* room = data::mazeDungeon().GetRoom("3_4_1");
  EXPECT_EQ(room->pos(), (KervoPoint{4, 1}));
  EXPECT_EQ(room->GetParentDungeon()->dungeonFloor(), 3);
  // A well-formed uid with a position off the board, 3_40_1, gives null without a word.
  for (const auto& [uid, said] :
       {std::pair("", "Room uid is null!\n"),
        {"3_4", "Wrong room UID format: 3_4\n"},
        {"99_0_0", "Element Not found key: 99\nCould not find parent dungeon(99) of room: 99_0_0 \n"},
        {"3_a_1", "Parsing room position failed for uid: 3_a_1\n"},
        {"3_-1_2", "Parsing room position failed for uid: 3_-1_2\n"},
        {"3_40_1", ""}}) {
    LogCapture log;
    EXPECT_EQ(data::mazeDungeon().GetRoom(uid), nullptr);
    EXPECT_EQ(log.Text(), said);
  }
}

TEST(MazeRooms, RewardRoomsAddTheirAmountsAndOneWithoutARowPaysNothing) {
  const EditedFiles files(
      {{"text/V3_12_0_S2MazeRewardRoomTable", R"({"dict": {"0_1_0": {"goldAmount": 1000, "miningAmount": 3}}})"}});
  const EditedTables tables;
  // Dropped here so that the edited file is read, and again at the end so that its row does not
  // stay for later tests.
  MazeRewardRoomTable::Unload();
  tables->mazeDungeon = {};
  tables->mazeDungeon.Add(
      std::make_unique<data_maze_dungeon_element>(OpenBoard<data_maze_dungeon_element>({{1, 7, 7}}, {0, 0})));
  tables->mazeData_RewardTable.rewardGemDict = {{MazeRoomType::Stage, 5}};
  tables->global.s2_package_reward_mult = 2;
  const auto entry = [](const char* uid) {
    return FromText<data_maze_room_reward_element>(engine::Concat("{\"name\": \"", uid, "\"}"));
  };

  EXPECT_EQ(entry("0_0_0").GetRewardItem().Get_CurruncyValue("normal_gem"), 5);
  EXPECT_TRUE(entry("0_0_0").GetRewardItem().bigCurrencyList.empty());
  EXPECT_FALSE(entry("0_0_0").GetBoostPackageRewardItem());
  EXPECT_TRUE(entry("0_1_0").GetRewardItem().currencyList.empty());
  EXPECT_EQ(entry("0_1_0").GetBoostPackageRewardItem()->bigCurrencyList.ToString_Debug(),
            "normal_gold : 2000\nnormal_ether : 0\nnormal_mining : 6\n");
  LogCapture log;
  EXPECT_EQ(entry("0_2_0").GetRewardItem().Get_BigCurruncyValue("normal_gold"), 0);
  EXPECT_EQ(log.Text(), "Key not found: 0_2_0\n");
  MazeRewardRoomTable::Unload();
}

TEST(WeeklyLayouts, AreConvertedFromMazesOfPlainRoomsAndWeeklyBosses) {
  const data_weeklyBossS2Layout_element layout(OpenBoard<data_maze_dungeon_element>({{1, 1, 6, 0}}, {2, 0}));
  EXPECT_EQ(layout.ToString(), "[N][N][B][E]\n");
  EXPECT_EQ(layout.GetRoomDepth(layout.GetRoom("5_2_0")), 2);
  EXPECT_THAT([] { data_weeklyBossS2Layout_element::ConvertRoomType(MazeRoomType::Stage_Boss); },
              testing::ThrowsMessage<std::invalid_argument>("Cannot convert room type Stage_Boss"));
}

// A party of power 0 meets 0 at the start and 100 at the end: here the levels 200 and 1000, worth 0 and 34.
class WeeklyReward : public testing::Test {
 protected:
  WeeklyReward() {
    DataSeams::Get().monsterLvFromCombatPower = [](float power) { return 200 + static_cast<int>(power) * 8; };
    tables->global = FromText<data_global>(R"({"weeklyBossS2_boss_boxAmount_1": 1, "weeklyBossS2_boss_boxAmount_2": 10,
        "weeklyBossS2_cross_boxAmount": 100})");
  }
  ~WeeklyReward() override { DataSeams::Get() = former; }

  static std::string TotalOf(std::vector<int> row, int endX) {
    const auto reward = OpenBoard<data_weeklyBossS2Layout_element>({row}, {endX, 0}).GetRewardItemTotal(0);
    return AsText(reward.currencyList_code) + AsText(reward.collectionBoxList_code);
  }

  // Initialised before the constructor's body replaces the level function, so it holds the one to
  // put back.
  const DataSeams former = DataSeams::Get();
  const EditedTables tables;
};

TEST_F(WeeklyReward, GrowsWithTheDepthOfEachRoom) {
  // The start pays 0 and the end 34, which leaves 22 for the crossing halfway. The boxes are 100
  // for that crossing and 1 for the first boss.
  EXPECT_EQ(TotalOf({1, 2, 3}, 2), R"({"normal_collection":56}{"s2":101})");
  // The last room lies beyond the end and pays the same 34, so 68; the two bosses give 1 and 10
  // boxes.
  EXPECT_EQ(TotalOf({1, 3, 3}, 1), R"({"normal_collection":68}{"s2":11})");
}

// With the end at depth 0 there is no distance to measure by, and the second room pays nothing
// either. The boss stands behind an Empty room, so it brings no box.
TEST_F(WeeklyReward, SurvivesAnEndAtTheStartAndRoomsThatNothingReaches) { EXPECT_EQ(TotalOf({1, 1, 0, 3}, 0), "{}{}"); }

TEST_F(WeeklyReward, IsShownHoweverFewLayoutsThereAre) { EXPECT_FALSE(data_weeklyBossS2::Get_RewardJson(0).isEmpty()); }

}  // namespace
