/*
 * Holds the dungeon generators to their promises: a seed keeps giving the same board, bosses and
 * defences lie where they should, and rooms that are not Empty can be reached from the start.
 * Digits turns a board into text that can be compared, and Floor makes a maze floor from a seed.
 * Generating may come to nothing, so the tests over many seeds skip empty results and then demand
 * a share of successes. The last tests edit a board by hand and read an exported one back.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "DevTools/Dungeons/BoardEditing.h"
#include "DevTools/Dungeons/DungeonGenerator.h"
#include "Engine/Describe/Describe.h"
#include "support/LogCapture.h"

using namespace KervoRandomDungeon;
using enum DungeonDirections;

namespace {

// Row by row from the bottom; of each room its kind and its doors, as two hex digits.
template <class Room>
std::string Digits(const Board<Room>& board) {
  // Doors add up from Right 1, Left 2, Up 4 and Down 8, so 2b is a room of kind 2 with doors
  // right, left and down. One digit holds values below 16.
  std::string text;
  for (const auto& row : board.board) {
    if (!text.empty()) text += ' ';
    for (const Room& room : row) {
      for (const int digit : {static_cast<int>(room.roomType()), static_cast<int>(room.openedDirections())})
        text += "0123456789abcdef"[digit];
    }
  }
  return text;
}

std::optional<Dungeon> Floor(int64_t seed, const DungeonGenOptions& options = {}) {
  // A new stream for each call, since draws used up by another board would change the result.
  DRandom stream(seed);
  return RandomDungeonGenerator::GetDungeon(4, options, stream);
}

template <class Room>
bool EveryRoomIsReached(const Board<Room>& board) {
  // The tree holds a room once, so its size and the Empty rooms add up to the whole board when
  // nothing is cut off.
  const size_t empties = board.GetRoomsOfType(Room::RoomType::Empty).size();
  return board.GetPreorderWalk().size() + empties == static_cast<size_t>(board.width() * board.height());
}

// MAZE_SEEDS=1000 tries more.
int SeedsToTry() { return std::getenv("MAZE_SEEDS") ? std::atoi(std::getenv("MAZE_SEEDS")) : 25; }

}  // namespace

// Designers note seeds down, so the order of the draws must never change.
TEST(DungeonGenerator, ASeedAlwaysGivesTheSameBoard) {
  EXPECT_EQ(Digits(*Floor(1)), "002434000000 001c29131600 142d27132b16 291a1922001c 000000000028");
  EXPECT_EQ(Digits(*Floor(7)), "000015220000 25132e003400 18242d161926 00192e19131a 00211a000000");
  EXPECT_EQ(Digits(*WeeklyDungeonGenerator::GetDungeonByWeekIndex(2)),
            "000000000000 000000111600 000000312e14 003116151a1c 00312b2b131a");
  EXPECT_EQ(Digits(*WeeklyDungeonGenerator::GetDungeonByWeekIndex(7)),
            "000000151600 1516312e1800 182d132e0000 001916191600 000038003800");
}

TEST(DungeonGenerator, EveryFloorLeadsToItsBossAndToAllItsDefences) {
  int made = 0;
  for (int seed = 0; seed < SeedsToTry(); ++seed) {
    const std::optional<Dungeon> floor = Floor(seed);
    if (!floor) continue;
    ++made;
    SCOPED_TRACE(seed);
    EXPECT_TRUE(EveryRoomIsReached(*floor));
    EXPECT_EQ(floor->GetRoom(floor->endPoint)->roomType(), MazeRoomType::Stage_Boss);
    EXPECT_THAT(floor->GetRoomDepth(floor->GetRoom(floor->endPoint)), testing::AnyOf(9, 10, 11));
    EXPECT_THAT(floor->GetRoomsOfType(MazeRoomType::Stage_Defence).size(), testing::AnyOf(6, 7, 8));
  }
  // Of 25 seeds at least 21 must succeed; without this the loop could pass by skipping them all.
  EXPECT_GT(made, SeedsToTry() * 0.8);
}

TEST(DungeonGenerator, EveryWeekHasItsThreeBossesAtTheirDepths) {
  int made = 0;
  for (int week = 0; week < SeedsToTry(); ++week) {
    DRandom stream(week);
    const auto layout = WeeklyDungeonGenerator::GetDungeon(week, {}, stream);
    if (!layout) continue;
    ++made;
    SCOPED_TRACE(week);
    EXPECT_TRUE(EveryRoomIsReached(*layout));
    EXPECT_EQ(layout->GetRoomDepth(layout->GetRoom(layout->endPoint)), 9);
    std::vector<int> depths;
    for (const auto* boss : layout->GetRoomsOfType(WeeklyRoomType::Boss)) depths.push_back(layout->GetRoomDepth(boss));
    EXPECT_THAT(depths, testing::UnorderedElementsAre(6, 7, 8));
    // Degree counts children in the tree, not doors: a room in a corridor has two doors but one
    // child and stays plain, while a fork with three doors has two children.
    for (const auto* node : layout->GetPreorderWalk())
      EXPECT_EQ(node->degree() >= 2, node->data->IsRoomType(WeeklyRoomType::CrossWay));
  }
  EXPECT_GT(made, SeedsToTry() * 0.6);
}

TEST(DungeonGenerator, OptionsChooseTheBossAndTheNumberOfDefences) {
  const auto defences = [](int wanted) {
    return Floor(1, {.defenseStagePerFloor = wanted})->GetRoomsOfType(MazeRoomType::Stage_Defence).size();
  };
  // The wish is not an exact count: with this seed 2 becomes 3, and 100 ends below the 30 rooms of
  // the 6 by 5 board instead of failing.
  EXPECT_EQ(defences(2), 3u);
  EXPECT_EQ(defences(5), 5u);
  EXPECT_LT(defences(100), 30u);
  const Dungeon haunted = *Floor(1, {.dungeonSpiritbossPairs = {{3, "other"}, {4, "monster_maze_iceboss"}}});
  EXPECT_EQ(haunted.GetRoom(haunted.endPoint)->roomType(), MazeRoomType::Stage_SpiritBoss);
}

TEST(DungeonGenerator, ARouteEndsAtItsFirstRoomBesideTheGoal) {
  // fewest and most bound the rooms between start and goal. (1, 0) touches the start, so its
  // single route has none between, though six are allowed. (2, 0) cannot be reached with two
  // between, as a detour adds steps in pairs. (1, 1) has two routes, by (1, 0) and by (0, 1).
  const struct {
    KervoPoint end;
    int fewest, most;
    size_t routes;
  } cases[] = {{{1, 0}, 0, 6, 1}, {{2, 0}, 1, 1, 1}, {{2, 0}, 2, 2, 0}, {{1, 1}, 1, 3, 2}, {{0, 0}, 0, 9, 0}};
  for (const auto& [end, fewest, most, routes] : cases) {
    DRandom stream(1);
    const DungeonFactory found = RandomDungeonGenerator::GetDungeon(0, 6, 5, fewest, most, {0, 0}, end, stream);
    EXPECT_EQ(found.GetDungeonCandidates().size(), routes) << end.ToString() << fewest;
  }
}

TEST(DungeonGenerator, ABoardWithoutAForkGetsNoBranchAndANegativeSeedIsRefused) {
  DRandom stream(1);
  // Start and goal touch and no room may lie between them, so the one route offers nothing to
  // branch from.
  const DungeonFactory found = RandomDungeonGenerator::GetDungeon(0, 6, 5, 0, 0, {0, 0}, {1, 0}, stream);
  EXPECT_TRUE(found.AddBranchToDungeon(found.GetDungeonCandidates().at(0), MazeRoomType::Stage_Defence, 1, 2).empty());
  EXPECT_THROW(WeeklyDungeonGenerator::GetDungeonByWeekIndex(-1001), std::out_of_range);
}

TEST(BoardEditing, RoomsComeAndGoWithTheirDoorsAndRoutes) {
  LogCapture log;
  Dungeon board(0, {0, 0}, {2, 1}, 3, 2);
  // The kind goes to the new neighbours on the right and above; the start keeps its own and gets
  // the doors.
  DungeonDataHelper::AppendRoom(board, {0, 0}, MazeRoomType::Stage_Defence, Right | Up);
  EXPECT_EQ(Digits(board), "152200 280010");
  EXPECT_EQ(board.GetPreorderWalk().size(), 3u);

  EXPECT_TRUE(DungeonDataHelper::RemoveRoom(board, {0, 1}));
  EXPECT_TRUE(DungeonDataHelper::RemoveRoomAndCloseConnectedRooms(board, {1, 0}));
  EXPECT_FALSE(DungeonDataHelper::RemoveRoomAndCloseConnectedRooms(board, {2, 1}));
  EXPECT_FALSE(DungeonDataHelper::RemoveRoom(board, {3, 0}));
  EXPECT_THROW(DungeonDataHelper::SetRoom(board, {board, {3, 0}}), std::out_of_range);
  // RemoveRoom empties (0, 1) but leaves the pair of doors, the 4 and the 8, while the other call
  // closed the door on both sides. An Empty room is not entered even through open doors, so the
  // walk holds the start alone.
  EXPECT_EQ(Digits(board), "140000 080010");
  EXPECT_EQ(board.GetPreorderWalk().size(), 1u);
  EXPECT_TRUE(log.Has("Cannot remove start or end room!!") && log.Has("Invalid Index: (3,0)"));
  EXPECT_THAT(EnumExtensions::GetFlags(All), testing::ElementsAre(Right, Left, Up, Down, All));
}

TEST(BoardEditing, AnExportedBoardReadsBack) {
  const Dungeon floor = *Floor(1);
  const std::string text = engine::WriteJson(floor).ToString();
  EXPECT_THAT(text, testing::StartsWith(R"({"name":"4","board":[[{"name":"4_0_0","type":0,"od":0},)"));
  Dungeon read;
  engine::JsonReader reader;
  ASSERT_TRUE(engine::ReadJsonText(read, text, reader));
  EXPECT_EQ(read.board, floor.board);
  EXPECT_EQ(read.endPoint, floor.endPoint);
}
