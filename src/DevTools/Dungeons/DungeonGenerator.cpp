/*
 * Builds random dungeon boards by listing the boards that fit and drawing one of them. Making a
 * DungeonFactory runs the search for main routes; the generators then pick from its candidates,
 * hang branches on them and set room types. Searching and branching work on Sketch, which is
 * turned into a board at the end of each step. The ordinary generator picks a board after each
 * branch, while the weekly one expands all branches first and picks once. All draws advance one
 * shared stream, so adding, dropping or reordering a draw changes the boards that come after it.
 */
#include "DevTools/Dungeons/DungeonGenerator.h"

#include <algorithm>
#include <cstdlib>

#include "DevTools/Dungeons/BoardEditing.h"
#include "DevTools/Dungeons/Sketch.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Describe/Describe.h"

namespace KervoRandomDungeon {
namespace {

constexpr std::string_view kWeeklyOptionsFile = "data/DungeonGenOptions_Weekly.json";
// These come out of defenseStagePerFloor: of 8 defence rooms, 3 end a branch and PlaceDefences
// gets the other 5.
constexpr int kDefenceBranches = 3;
constexpr int kWeeklyBossDepths[] = {6, 7, 8};

const engine::AssetCheck weeklyOptionsCheck("weekly generator", [] { DungeonGenOptionWeeklyData::Load(); });

Dungeons ToBoards(const std::vector<Sketch>& sketches, const std::string& name) {
  Dungeons boards;
  for (const Sketch& sketch : sketches) boards.push_back(sketch.ToBoard(name));
  return boards;
}

// An empty list gives none and leaves the stream untouched.
template <class T>
std::optional<T> PickFrom(const std::vector<T>& list, DRandom& seed) {
  if (list.empty()) return {};
  return list[DrawBelow(seed, list.size())];
}

// x is drawn before y; swapping them would give other boards for the same seed.
KervoPoint DrawCell(int width, int height, DRandom& seed) {
  const int x = DrawBelow(seed, width);
  return {x, DrawBelow(seed, height)};
}

// Callers that get a factory from here can count on at least one candidate.
std::optional<DungeonFactory> IfAnyRoute(DungeonFactory factory) {
  if (factory.GetDungeonCandidates().empty()) return {};
  return factory;
}

// Positions are gathered before any room is changed, so callers can set room types without
// disturbing the walk over the route tree.
template <class Room>
std::vector<KervoPoint> ForksOf(const Board<Room>& board) {
  std::vector<KervoPoint> forks;
  for (const auto* node : KervoTreeExtensions::PreOrderWalk(board.GetRouteTree())) {
    if (node->degree() >= 2) forks.push_back(node->data->pos());
  }
  return forks;
}

// Two that are drawn here may lie side by side. On a board without room for all, fewer are placed.
void PlaceDefences(Dungeon& dungeon, int remaining, DRandom& seed) {
  const auto defend = [&](KervoPoint place) {
    dungeon.GetRoom(place)->SetType(MazeRoomType::Stage_Defence);
    --remaining;
  };
  // Forks come first, in the order of the walk and without a draw. When remaining is zero or less
  // from the start, nothing is placed.
  for (const KervoPoint fork : ForksOf(dungeon)) {
    if (remaining > 0) defend(fork);
  }
  const auto isDefence = [](const auto* room) { return room && room->IsRoomType(MazeRoomType::Stage_Defence); };
  std::vector<KervoPoint> candidates;
  for (const auto* room : dungeon.GetRoomsOfType(MazeRoomType::Stage)) {
    if (dungeon.IsStartRoom(room) || dungeon.IsEndRoom(room)) continue;
    // Checked once, after the forks are set, so a candidate never touches a defence room that
    // stood before the draws began.
    if (std::ranges::none_of(dungeon.GetConnectedRooms(room->pos()), isDefence)) candidates.push_back(room->pos());
  }
  while (remaining > 0 && !candidates.empty()) defend(TakeAny(candidates, seed));
}

// Only steps that stay on the board are offered: from (0, 0) on a 6 by 5 board, right or up. A
// board of a single cell offers none, and the point stays.
KervoPoint StepOnBoard(KervoPoint from, int width, int height, DRandom& seed) {
  std::vector<KervoPoint> steps;
  if (from.x < width - 1) steps.push_back(KervoPoint::Right);
  if (from.x > 0) steps.push_back(KervoPoint::Left);
  if (from.y < height - 1) steps.push_back(KervoPoint::Up);
  if (from.y > 0) steps.push_back(KervoPoint::Down);
  return from + PickFrom(steps, seed).value_or(KervoPoint::Zero);
}

// Also the boards that are thrown away have drawn from the stream, so none may be skipped.
void CollectWithBosses(std::vector<Sketch>& kept, const Sketch& board, size_t bossesToAdd, DRandom& seed) {
  constexpr auto kBoss = MazeRoomType::Stage_WeeklyBoss;
  if (bossesToAdd > 0) {
    // Each level adds one boss behind 0 to 2 ordinary rooms and passes every resulting board down,
    // so the number of boards multiplies with each boss.
    for (const Sketch& more : board.Branches(kBoss, 0, 2, seed)) CollectWithBosses(kept, more, bossesToAdd - 1, seed);
  } else if (std::ranges::all_of(kWeeklyBossDepths, [&](int depth) { return board.HasRoomAtDepth(kBoss, depth); })) {
    // Reached only when all bosses are placed and each wanted depth has one.
    kept.push_back(board);
  }
}

}  // namespace

void DungeonGenOptions::DungeonSpiritbossPair::Describe(engine::Class<DungeonSpiritbossPair>& c) {
  MEMBERS(dungeonUID, spiritbossID);
}

void DungeonGenOptions::Describe(engine::Class<DungeonGenOptions>& c) {
  MEMBERS(dungeonWidth, dungeonHeight, floorLvGap, stageLvGap, stageCountTolerance, lvFrom, lvTo, defenseStagePerFloor,
          defenseStageDistanceMin, defenseStageDistanceMax, dungeonSpiritbossPairs, seed);
}

std::optional<std::string> DungeonGenOptions::GetSpiritBossID(int floor) const {
  // If a floor is listed twice, the first pair counts.
  const auto pair = std::ranges::find(dungeonSpiritbossPairs, floor, &DungeonSpiritbossPair::dungeonUID);
  if (pair == dungeonSpiritbossPairs.end()) return {};
  return pair->spiritbossID;
}

void DungeonGenOptionWeeklyData::RoomTypeDepthPair::Describe(engine::Class<RoomTypeDepthPair>& c) {
  MEMBERS(roomType, targetDepth, floorId);
}

void DungeonGenOptionWeeklyData::Describe(engine::Class<DungeonGenOptionWeeklyData>& c) {
  MEMBERS(dungeonWidth, dungeonHeight, targetFinalRoomDepth, roomTypeDepthPairs);
}

// If the file gives no JSON, the defaults stand: a 6 by 5 board and a main route of 10 rooms.
DungeonGenOptionWeeklyData DungeonGenOptionWeeklyData::Load() {
  DungeonGenOptionWeeklyData options;
  engine::JsonReader reader(engine::Resources::DisplayName(kWeeklyOptionsFile), engine::JsonReader::Unknown::Refuse);
  if (const auto json = engine::Resources::ReadJson(kWeeklyOptionsFile)) engine::ReadJson(options, *json, reader);
  reader.LogProblems();
  return options;
}

void DungeonGenerator::Helper::FindRoute(Dungeons& results, const Dungeon& board, KervoPoint current, KervoPoint goal,
                                         int stagesCount, int stagesMin, int stagesMax) {
  // Both ends must be different rooms of the board, or the results stay as they are. Routes found
  // are appended to what the list already holds.
  if (!board.GetRoom(current) || !board.GetRoom(goal) || current == goal) return;
  std::vector<Sketch> routes;
  Sketch(board).FindRoutes(routes, current, goal, stagesCount, stagesMin, stagesMax);
  for (const Sketch& route : routes) results.push_back(route.ToBoard(board.name));
}

DungeonGenerator::DungeonGenerator(int dungeonID, KervoPoint startPoint, KervoPoint endPoint, int width, int height,
                                   int minStages, int maxStages, DRandom& seed)
    : seed(seed) {
  // The search for main routes is not given the stream, so the ends, the size and the stage limits
  // alone decide which are found.
  const Dungeon bare(dungeonID, startPoint, endPoint, width, height);
  Helper::FindRoute(validBoards, bare, startPoint, endPoint, 0, minStages, maxStages);
}

// Though const, this advances the caller's stream through the reference. The given board is left
// alone and the results are new boards.
Dungeons DungeonGenerator::AddBranchToDungeon(const Dungeon& board, KervoPoint endPos, MazeRoomType roomTypeToAdd,
                                              int minStages, int maxStages) const {
  return ToBoards(Sketch(board).BranchesTo(endPos, roomTypeToAdd, minStages, maxStages, seed), board.name);
}

Dungeons DungeonGenerator::AddBranchToDungeon(const Dungeon& board, MazeRoomType roomTypeToAdd, int minStages,
                                              int maxStages) const {
  return ToBoards(Sketch(board).Branches(roomTypeToAdd, minStages, maxStages, seed), board.name);
}

DungeonFactory::DungeonFactory(int dungeonID, int width, int height, KervoPoint startPos, KervoPoint endPos,
                               int minStagesCount, int maxStagesCount, DRandom& seed)
    : width(width),
      height(height),
      startPos(startPos),
      endPos(endPos),
      minStagesCount(minStagesCount),
      maxStagesCount(maxStagesCount),
      dungeonGenerator(dungeonID, startPos, endPos, width, height, minStagesCount, maxStagesCount, seed) {}

// No check for routes is made here, so the factory may hold no candidates.
DungeonFactory RandomDungeonGenerator::GetDungeon(int dungeonID, int width, int height, int minStages, int maxStages,
                                                  KervoPoint startPos, KervoPoint endPos, DRandom& seed) {
  return {dungeonID, width, height, startPos, endPos, minStages, maxStages, seed};
}

std::optional<DungeonFactory> RandomDungeonGenerator::GetDungeon(int dungeonID, int width, int height, int minStages,
                                                                 int maxStages, DRandom& seed) {
  const KervoPoint start = DrawCell(width, height, seed);
  // On the smallest boards the stream's low bits may give the same cell for ever.
  constexpr int kMostDrawsOfAnEnd = 1000;
  KervoPoint end = start;
  // If the end still equals the start after the last draw, as on a board of one cell, the search
  // finds no route and the answer is none.
  for (int draws = 0; end == start && draws < kMostDrawsOfAnEnd; ++draws) end = DrawCell(width, height, seed);
  return IfAnyRoute(GetDungeon(dungeonID, width, height, minStages, maxStages, start, end, seed));
}

std::optional<Dungeon> RandomDungeonGenerator::GetDungeon(int floor, const DungeonGenOptions& options, DRandom& seed) {
  // With the default options, 40 / 4 - 2 gives at least 8 rooms between start and end, and the
  // tolerance of 2 allows up to 10.
  const auto factory = GetDungeon(floor, options.dungeonWidth, options.dungeonHeight, options.MainStageCountMin(),
                                  options.MainStageCountMax(), seed);
  if (!factory) return {};
  // The pick cannot come back empty, since a factory without routes was turned away above; the
  // next line relies on that.
  std::optional<Dungeon> dungeon = PickFrom(factory->GetDungeonCandidates(), seed);
  dungeon->GetRoom(dungeon->endPoint)
      ->SetType(options.IsSpiritBossFloor(floor) ? MazeRoomType::Stage_SpiritBoss : MazeRoomType::Stage_Boss);
  for (int branch = 0; branch < kDefenceBranches; ++branch) {
    // Each round builds on the board picked in the round before. If no further branch fits, the
    // whole attempt is given up rather than retried.
    dungeon = PickFrom(factory->AddBranchToDungeon(*dungeon, MazeRoomType::Stage_Defence,
                                                   options.defenseStageDistanceMin, options.defenseStageDistanceMax),
                       seed);
    if (!dungeon) return {};
  }
  // This must follow the branches, because they create the forks that are filled first.
  PlaceDefences(*dungeon, options.defenseStagePerFloor - kDefenceBranches, seed);
  return dungeon;
}

auto WeeklyDungeonGenerator::GetDungeonByWeekIndex(int weekIndex) -> std::optional<Layout> {
  // The week alone seeds the stream, so a week keeps its layout as long as the options and the
  // order of draws stay the same.
  DRandom seed(weekIndex);
  std::optional<Layout> layout = GetDungeon(weekIndex, DungeonGenOptionWeeklyData::Load(), seed);
  if (!layout) engine::LogError("Dungeon of index ", weekIndex, " NOT found!");
  return layout;
}

auto WeeklyDungeonGenerator::GetDungeon(int dungeonUID, const DungeonGenOptionWeeklyData& options, DRandom& seed)
    -> std::optional<Layout> {
  // The target depth counts the start and the end, but the search counts only rooms between them:
  // 10 becomes 8.
  const auto factory =
      GetDungeon(dungeonUID, options.dungeonWidth, options.dungeonHeight, options.targetFinalRoomDepth - 2, seed);
  if (!factory) return {};
  std::vector<Sketch> kept;
  for (const Dungeon& route : factory->GetDungeonCandidates())
    CollectWithBosses(kept, Sketch(route), std::size(kWeeklyBossDepths), seed);
  // One draw over the boards of all routes together, so a route that allows more boss placements
  // is more likely to be chosen.
  const std::optional<Sketch> chosen = PickFrom(kept, seed);
  if (!chosen) return {};
  Layout layout(chosen->ToBoard(std::to_string(dungeonUID)));
  for (const KervoPoint fork : ForksOf(layout)) layout.GetRoom(fork)->SetType(WeeklyRoomType::CrossWay);
  return layout;
}

std::optional<DungeonFactory> WeeklyDungeonGenerator::GetDungeon(int dungeonID, int width, int height, int stageCounts,
                                                                 DRandom& seed) {
  const KervoPoint start = DrawCell(width, height, seed);
  KervoPoint end = DrawCell(width, height, seed);
  // On a grid, all ways between two cells are of odd length, or all of even.
  const KervoPoint way = end - start;
  // The distance plus one is as odd or even as the number of rooms between. For 8 rooms, an end 2
  // right and 1 up gives 4 and fits; 2 right and 2 up gives 5, so the end moves one cell, which
  // turns the parity. With an even count this also parts an end that was drawn on the start.
  if ((std::abs(way.x) + std::abs(way.y) + 1) % 2 != stageCounts % 2) end = StepOnBoard(end, width, height, seed);
  return IfAnyRoute(GetDungeon(dungeonID, width, height, stageCounts, start, end, seed));
}

DungeonFactory WeeklyDungeonGenerator::GetDungeon(int dungeonID, int width, int height, int stageCounts,
                                                  KervoPoint startPos, KervoPoint endPos, DRandom& seed) {
  // The count serves as both minimum and maximum, so the route must have exactly that length.
  return {dungeonID, width, height, startPos, endPos, stageCounts, stageCounts, seed};
}

}  // namespace KervoRandomDungeon
