#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Data/Maze/Maze.h"
#include "Data/Maze/WeeklyLayout.h"
#include "Utilities/Math/DRandom.h"

// Every choice is drawn from the caller's stream, in a fixed order, so a seed gives the same board for ever. The search
// is exhaustive: it suits boards of some thirty rooms.
namespace KervoRandomDungeon {

using Dungeon = data_maze_dungeon_element;
using Dungeons = std::vector<Dungeon>;

struct DungeonGenOptions {
  struct DungeonSpiritbossPair {
    static void Describe(engine::Class<DungeonSpiritbossPair>& c);

    int dungeonUID = 0;  // the floor
    std::string spiritbossID;
  };
  static void Describe(engine::Class<DungeonGenOptions>& c);

  // Rooms between the start and the end.
  int MainStageCountMin() const { return floorLvGap / stageLvGap - 2; }
  int MainStageCountMax() const { return MainStageCountMin() + stageCountTolerance; }
  int FloorCount() const { return (lvTo - lvFrom) / floorLvGap; }
  bool IsSpiritBossFloor(int floor) const { return GetSpiritBossID(floor).has_value(); }
  std::optional<std::string> GetSpiritBossID(int floor) const;

  int dungeonWidth = 6, dungeonHeight = 5;
  int floorLvGap = 40, stageLvGap = 4, stageCountTolerance = 2;
  int lvFrom = 200, lvTo = 1000;
  int defenseStagePerFloor = 8;
  int defenseStageDistanceMin = 1, defenseStageDistanceMax = 2;  // rooms between a fork and its defence room
  std::vector<DungeonSpiritbossPair> dungeonSpiritbossPairs;
  int64_t seed = 123456789;  // a designer's note: the stream is the caller's
};

struct DungeonGenOptionWeeklyData {
  struct RoomTypeDepthPair {
    static void Describe(engine::Class<RoomTypeDepthPair>& c);

    WeeklyRoomType roomType = WeeklyRoomType::Empty;
    int targetDepth = 0;
    std::string floorId;
  };
  static void Describe(engine::Class<DungeonGenOptionWeeklyData>& c);
  static DungeonGenOptionWeeklyData Load();

  int dungeonWidth = 6, dungeonHeight = 5;
  int targetFinalRoomDepth = 10;  // rooms of the main route, with its start and end
  std::vector<RoomTypeDepthPair> roomTypeDepthPairs;
};

// Finds every main route between two rooms when it is made, and then hangs branches on boards. The stream must outlive
// it.
class DungeonGenerator {
 public:
  struct Helper {
    static void FindRoute(Dungeons& results, const Dungeon& board, KervoPoint current, KervoPoint goal, int stagesCount,
                          int stagesMin, int stagesMax);
  };

  DungeonGenerator(int dungeonID, KervoPoint startPoint, KervoPoint endPoint, int width, int height, int minStages,
                   int maxStages, DRandom& seed);

  const Dungeons& GetValidDungeons() const { return validBoards; }
  // The boards on which so many ordinary rooms lead from one fork to a new room at `endPos`, or at any empty cell.
  Dungeons AddBranchToDungeon(const Dungeon& board, KervoPoint endPos, MazeRoomType roomTypeToAdd, int minStages,
                              int maxStages) const;
  Dungeons AddBranchToDungeon(const Dungeon& board, MazeRoomType roomTypeToAdd, int minStages, int maxStages) const;

 private:
  Dungeons validBoards;
  DRandom& seed;
};

// One search for main routes: what was asked, and what was found.
class DungeonFactory {
 public:
  DungeonFactory(int dungeonID, int width, int height, KervoPoint startPos, KervoPoint endPos, int minStagesCount,
                 int maxStagesCount, DRandom& seed);

  const Dungeons& GetDungeonCandidates() const { return dungeonGenerator.GetValidDungeons(); }
  Dungeons AddBranchToDungeon(const Dungeon& board, MazeRoomType roomTypeToAdd, int minStages, int maxStages) const {
    return dungeonGenerator.AddBranchToDungeon(board, roomTypeToAdd, minStages, maxStages);
  }

  const int width, height;
  const KervoPoint startPos, endPos;
  const int minStagesCount, maxStagesCount;

 private:
  DungeonGenerator dungeonGenerator;
};

// Each answers none where the seed leads to no board; the next seed may.
struct RandomDungeonGenerator {
  static DungeonFactory GetDungeon(int dungeonID, int width, int height, int minStages, int maxStages,
                                   KervoPoint startPos, KervoPoint endPos, DRandom& seed);
  static std::optional<DungeonFactory> GetDungeon(int dungeonID, int width, int height, int minStages, int maxStages,
                                                  DRandom& seed);
  // A main route to a boss, and defence rooms: three at the ends of branches, then at forks, then on the way.
  static std::optional<Dungeon> GetDungeon(int floor, const DungeonGenOptions& dungeonGenOptions, DRandom& seed);
};

struct WeeklyDungeonGenerator {
  using Layout = data_weeklyBossS2Layout_element;

  static std::optional<Layout> GetDungeonByWeekIndex(int weekIndex);
  // A main route, and three bosses on branches, at the depths 6, 7 and 8.
  static std::optional<Layout> GetDungeon(int dungeonUID, const DungeonGenOptionWeeklyData& dungeonGenOptions,
                                          DRandom& seed);
  static std::optional<DungeonFactory> GetDungeon(int dungeonID, int width, int height, int stageCounts, DRandom& seed);
  static DungeonFactory GetDungeon(int dungeonID, int width, int height, int stageCounts, KervoPoint startPos,
                                   KervoPoint endPos, DRandom& seed);
};

}  // namespace KervoRandomDungeon
