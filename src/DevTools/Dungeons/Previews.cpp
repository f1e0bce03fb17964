// Scenes in which a designer looks through boards.

#include <algorithm>
#include <cmath>

#include "Data/Maze/MazeRooms.h"
#include "Data/data.h"
#include "DevTools/Dungeons/BoardEditing.h"
#include "DevTools/Dungeons/DungeonGenerator.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Ui/Text.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Text/Strings.h"
#include "Utilities/Time/DateTime.h"
#include "Utilities/Vocabulary.h"

using engine::Input;
using engine::Key;
using Extensions_String::Join;
using namespace KervoRandomDungeon;

// Exported boards. Their names sort by the time at which they were written.
namespace FileHelper {
namespace {

// Asks for the folder to be made on each call, for reading as well as writing, so that a first
// look for saved boards does not depend on an earlier save.
std::string GetDungeonJsonSavePath() {
  const std::string folder = engine::Device::Home() + "/DataExported/DungeonJson";
  engine::files::MakeFolder(folder);
  return folder;
}

// The path; none when it could not be written.
std::optional<std::string> WriteFile(const std::string& directoryPath, std::string_view fileName,
                                     std::string_view text) {
  const std::string path = Concat(directoryPath, "/", fileName);
  return engine::files::Replace(path, text) ? std::optional(path) : std::nullopt;
}

std::optional<std::string> ReadFile(const std::string& directoryPath, std::string_view fileName) {
  return engine::files::Read(Concat(directoryPath, "/", fileName));
}

std::optional<std::string> WriteDungeonJson(std::string_view text) {
  // Year first and every part of fixed width, so order by text is order by time: 20240131235959
  // sorts before 20240201000000. Two saves within one second get the same name.
  const std::string name = Concat("dungeon_json_", DateTime::Now().ToString("yyyyMMddHHmmss"), ".json");
  return WriteFile(GetDungeonJsonSavePath(), name, text);
}

std::optional<std::string> ReadDungeonJsonLatest() {
  const std::string folder = GetDungeonJsonSavePath();
  const std::vector<std::string> names = engine::files::List(folder);
  // The last name counts as the latest. That needs List to answer in rising order, and no file in
  // the folder whose name sorts after the saved boards.
  return names.empty() ? std::nullopt : ReadFile(folder, names.back());
}

}  // namespace
}  // namespace FileHelper

// Draws a board from templates, a metre a room, and walks its route tree key by key.
// It is not abstract, so that the template which all previews extend can name it.
class BoardPreview : public Component {
 public:
  FIELDS(Component, logText, camera, previewParent, startRoomMarkerPrefab, endRoomMarkerPrefab, emptyRoomPrefab,
         stagePrefab, doorUpPrefab, doorDownPrefab, doorLeftPrefab, doorRightPrefab, treeUpPrefab, treeDownPrefab,
         treeLeftPrefab, treeRightPrefab, inputTerm);

  // While a route walk runs, no input reaches the derived scenes. The walk takes any key as its
  // sign to go on, and the same key could otherwise step to another board or start a second walk.
  void Frame() final {
    if (!coroutineRunning) HandleInput();
  }

 protected:
  virtual void HandleInput() {}

  template <class Room>
  void Draw(const Board<Room>& board, auto prefabOf) {
    // Everything that Put made goes with the old board, also walk arrows and markers. Whatever a
    // scene adds on top must therefore be put after Draw.
    previewParent->DestroyChildren();
    // Must be set before the first Put, which centres by it.
    boardSize = Vec2(board.width(), board.height());
    for (const auto& row : board.board) {
      for (const Room& room : row) {
        const KervoPoint place = room.pos();
        Put(prefabOf(room.roomType()), place);
        // The start is tested first, so a room that is both start and end gets the start marker.
        // Null stands for nothing to draw, which Put accepts.
        Put(board.IsStartRoom(&room) ? startRoomMarkerPrefab
            : board.IsEndRoom(&room) ? endRoomMarkerPrefab
                                     : nullptr,
            place);
        // Each room draws the doors on its own sides, so a passage between two neighbours shows a
        // door from both.
        if (room.IsOpenedRight()) Put(doorRightPrefab, place);
        if (room.IsOpenedLeft()) Put(doorLeftPrefab, place);
        if (room.IsOpenedUp()) Put(doorUpPrefab, place);
        if (room.IsOpenedDown()) Put(doorDownPrefab, place);
      }
    }
  }

  void Put(const Template* prefab, KervoPoint place) {
    // Shifts by half the board to centre it: on a 5 by 5 board, room (0, 0) stands at (-2.5, -2.5)
    // and room (2, 2) at (-0.5, -0.5). ClickedRoom adds the same half back, so the two must change
    // together.
    if (prefab) prefab->Instantiate(*previewParent).SetWorldPosition({Vec2(place.x, place.y) - boardSize * 0.5f, 0});
  }

  // The routine has its own copy, so that the scene may show another board meanwhile.
  template <class Room>
  Routine WalkRouteTree(Board<Room> board) {
    // Closes HandleInput until the walk has ended; a walk that left without clearing this would
    // leave the scene deaf to keys.
    coroutineRunning = true;
    // A leaf has no arrows to add, so it is passed over without asking for a key press. Other
    // rooms show the arrows to all their children at once.
    for (const auto* node : board.GetPreorderWalk()) {
      if (node->IsLeaf()) continue;
      for (const auto& child : node->GetChilds())
        Put(ArrowTo(node->data->GetNeighboringRoomDir(child->data)), node->data->pos());
      // Lets a frame pass before it looks at the keys. The key that began the walk or took the
      // last step still counts as pressed in this frame and would otherwise run through several
      // rooms at once.
      do co_await NextFrame();
      while (!Input::AnyKeyWentDown());
    }
    // Called while input is still withheld, so a scene's closing work is done before the next key
    // is handled.
    OnWalked();
    coroutineRunning = false;
  }
  virtual void OnWalked() {}

  // Calls `step` with -1 or 1 for each term that an arrow key is held. Answers the key that was let go, or 0.
  int RepeatArrows(auto step) {
    // A new press starts its term from nothing, so time left over from an earlier hold cannot
    // bring the first repeat forward.
    if (Input::KeyWentDown(Key::Left) || Input::KeyWentDown(Key::Right)) inputTermCount = 0;
    // Left wins when both arrows are held; the right key's bool becomes 1 or 0.
    if (const int held = Input::KeyHeld(Key::Left) ? -1 : Input::KeyHeld(Key::Right)) {
      // A slow frame may bring several steps, and the rest is carried over: with a term of 0.1, a
      // frame of 0.25 seconds steps twice and keeps 0.05. A term of 0 or less turns repeating off;
      // without that test the loop would not end.
      for (inputTermCount += Time::Delta(); inputTerm > 0 && inputTermCount >= inputTerm; inputTermCount -= inputTerm)
        step(held);
    }
    const int released = Input::KeyWentUp(Key::Left) ? -1 : Input::KeyWentUp(Key::Right);
    if (released != 0) inputTermCount = 0;
    return released;
  }

  // Answers null in frames without a new pointer press, so callers can ask every frame and test
  // the result.
  template <class Room>
  const Room* ClickedRoom(const Board<Room>& board) const {
    if (!Input::PointerWentDown()) return nullptr;
    // The depth is the camera's distance to the plane z = 0, on which Put sets everything. It
    // counts on a camera at a negative z.
    const Vec3 onScreen(Input::PointerPosition(), -camera->GetNode().WorldPosition().z);
    // Undoes the centring of Put. On a 5 by 5 board, a click at (-0.6, -0.4) gives (1.9, 2.1),
    // which rounds to room (2, 2); rooms are centred on whole numbers, hence rounding and not
    // cutting off.
    const Vec2 cell = Vec2(camera->ScreenToWorld(onScreen)) + boardSize * 0.5f;
    LogInfo(Format("({0:F2}, {1:F2})", cell.x, cell.y));
    return board.GetRoom(static_cast<int>(std::nearbyint(cell.x)), static_cast<int>(std::nearbyint(cell.y)));
  }

  Ref<engine::Text> logText;
  const Template *emptyRoomPrefab = nullptr, *stagePrefab = nullptr;

 private:
  const Template* ArrowTo(DungeonDirections direction) const {
    switch (direction) {
      case DungeonDirections::Right: return treeRightPrefab;
      case DungeonDirections::Left: return treeLeftPrefab;
      case DungeonDirections::Up: return treeUpPrefab;
      default: return treeDownPrefab;
    }
  }

  Ref<engine::Camera> camera;
  Ref<Node> previewParent;
  const Template *startRoomMarkerPrefab = nullptr, *endRoomMarkerPrefab = nullptr;
  const Template *doorUpPrefab = nullptr, *doorDownPrefab = nullptr;
  const Template *doorLeftPrefab = nullptr, *doorRightPrefab = nullptr;
  const Template *treeUpPrefab = nullptr, *treeDownPrefab = nullptr;
  const Template *treeLeftPrefab = nullptr, *treeRightPrefab = nullptr;
  // Seconds between two steps while an arrow is held, and the time gathered towards the next one.
  float inputTerm = 0.1f, inputTermCount = 0;
  bool coroutineRunning = false;
  // The size of the board drawn last; Put and ClickedRoom both rely on it.
  Vec2 boardSize{};
};
REGISTER_CLASS(BoardPreview);

// Steps through a list of maze boards.
class MazeListPreview : public BoardPreview {
 public:
  FIELDS(BoardPreview, totemBigStagePrefab, spiritBossStagePrefab, s2BossStagePrefab, Preview, PreviewPrev,
         PreviewNext);

  void Preview(int index) {
    // The lower bound is applied last on purpose: of 12 boards, 15 becomes 11 and -3 becomes 0,
    // and an empty list, whose last index would be -1, also gives 0.
    currentDungeonIndex = std::max(0, std::min(index, Count() - 1));
    // Dropped before the count is tested, so that with an empty list neither the walk nor a click
    // works on a board of an earlier list.
    currentPreviewDungeon.reset();
    if (Count() == 0) return LogError("Dungeon of index ", currentDungeonIndex, " Not exists!");
    PreviewDungeon(currentDungeonIndex);
  }
  // At the first board nothing is drawn anew. A jump past the end is cut by Preview: from index 3,
  // an offset of 5 leads to 0. PreviewNext mirrors this at the other end.
  void PreviewPrev(int offset) {
    if (currentDungeonIndex > 0) Preview(currentDungeonIndex - offset);
  }
  void PreviewNext(int offset) {
    if (currentDungeonIndex < Count() - 1) Preview(currentDungeonIndex + offset);
  }

 protected:
  virtual int Count() const { return 0; }
  // Gets an index from 0 to Count() - 1, as Preview has clamped it and turned empty lists away. An
  // override hands its board to Show, which also makes it the current one.
  virtual void PreviewDungeon(int index) {}

  void HandleInput() override {
    // Shift counts only together with Control: steps of 1, 5 with Control, 50 with both.
    const int offset = !Input::KeyHeld(Key::Control) ? 1 : Input::KeyHeld(Key::Shift) ? 50 : 5;
    const auto step = [&](int direction) { direction < 0 ? PreviewPrev(offset) : PreviewNext(offset); };
    // The release steps once more, so a tap shorter than the term still moves by one step, and a
    // hold that has made three steps ends with a fourth.
    if (const int released = RepeatArrows(step)) step(released);
    if (Input::KeyWentDown(Key{'t'}) && currentPreviewDungeon) StartRoutine(WalkRouteTree(*currentPreviewDungeon));
  }

  // Leaves currentDungeonIndex alone. A board that is not in the list, such as a branched or
  // loaded one, can thus be shown, and the arrows go on from the last listed one.
  void Show(const Dungeon& dungeon) {
    currentPreviewDungeon = dungeon;
    Draw(dungeon, [this](MazeRoomType kind) -> const Template* {
      switch (kind) {
        case MazeRoomType::Empty: return emptyRoomPrefab;
        case MazeRoomType::Stage: return stagePrefab;
        case MazeRoomType::Stage_Defence: return totemBigStagePrefab;
        case MazeRoomType::Stage_SpiritBoss: return spiritBossStagePrefab;
        case MazeRoomType::Stage_S2Boss: return s2BossStagePrefab;
        default: return nullptr;
      }
    });
  }

  std::optional<Dungeon> currentPreviewDungeon;

 private:
  const Template *totemBigStagePrefab = nullptr, *spiritBossStagePrefab = nullptr, *s2BossStagePrefab = nullptr;
  int currentDungeonIndex = 0;
};
REGISTER_CLASS(MazeListPreview);

// The floors of the maze's table, with what hangs on a clicked room.
class PreviewMazeSample : public MazeListPreview {
 public:
  FIELDS(MazeListPreview, storyMarkerPrefab, ReadJson);

  void Started() override {
    if (!data::IsLoaded()) data::Load();
    ReadJson();
  }
  // Loads nothing itself: it goes back to the first floor of the table in memory.
  void ReadJson() { Preview(0); }

 private:
  int Count() const override { return static_cast<int>(data::mazeDungeon().list().size()); }

  void PreviewDungeon(int index) override {
    const Dungeon& floor = *data::mazeDungeon().list()[index];
    // Counts from 0, so 40 floors read 0/39 to 39/39.
    logText->SetText(Format("Preview {0}/{1}\nStart: {2}, End: {3}", index, Count() - 1, floor.startPoint.ToString(),
                            floor.endPoint.ToString()));
    Show(floor);
    // Has to follow Show, whose Draw clears everything under previewParent.
    for (const auto& row : floor.board) {
      for (const data_maze_room_element& room : row) Put(room.GetStory() ? storyMarkerPrefab : nullptr, room.pos());
    }
  }

  void HandleInput() override {
    // Runs first, so that a click in the same frame is looked up on the board that an arrow key
    // has just brought.
    MazeListPreview::HandleInput();
    if (const auto* room = currentPreviewDungeon ? ClickedRoom(*currentPreviewDungeon) : nullptr)
      logText->SetText(TextOf(*room));
  }

  // A room may lack a fight, a story or a reward; each is tested by itself and has its own words
  // for null. Of a reward only the type's name is shown.
  static std::string TextOf(const data_maze_room_element& room) {
    const auto* fight = room.GetFight();
    const auto* story = room.GetStory();
    const auto* reward = room.GetReward();
    return Concat(
        "Room Pos: ", room.pos().ToString(), "\n",
        fight ? Concat("fight: ", fight->floorstyleCode, "(", fight->monsterLv, ")\n", Join(fight->worldEffects, ","))
              : "null fight...",
        story ? Concat("\nStory: ", Join(story->storyCodes_beforeFight, ","), " / ",
                       Join(story->storyCodes_afterFight, ","))
              : "\nnull story...",
        "\n", reward ? engine::TypeName(typeid(*reward)) : "null reward...");
  }

  const Template* storyMarkerPrefab = nullptr;
};
REGISTER_CLASS(PreviewMazeSample);

// Every main route that a seed finds; the shown one can be given branches, and saved.
class RandomDungeonSample : public MazeListPreview {
 public:
  FIELDS(MazeListPreview, dungeonWidth, dungeonHeight, minStagesCount, maxStagesCount, branchMin, branchMax, dungeonID,
         randSeed, GenerateSampleDungeons);

  void Started() override { GenerateSampleDungeons(); }

  void GenerateSampleDungeons() {
    // Emptied first, so a search that finds nothing leaves Count() at 0 and not the routes of the
    // run before.
    dungeon.reset();
    // Starts the stream anew, so numbers drawn in an earlier run do not shift this one.
    seed = DRandom(randSeed);
    auto found = RandomDungeonGenerator::GetDungeon(dungeonID, dungeonWidth, dungeonHeight, minStagesCount,
                                                    maxStagesCount, seed);
    if (found) dungeon.emplace(std::move(*found));
    // Written before Preview, which replaces it as soon as there is a candidate. It stays on
    // screen only when there is none.
    logText->SetText("This seed finds no route.");
    Preview(0);
  }

 private:
  int Count() const override { return dungeon ? static_cast<int>(dungeon->GetDungeonCandidates().size()) : 0; }

  // May use the factory without a test: Count() is 0 without one, and Preview then does not come
  // here.
  void PreviewDungeon(int index) override {
    logText->SetText(Format("Preview {0}/{1}\nStart: {2}, End: {3}\nStage Counts required:{4}-{5}", index + 1, Count(),
                            dungeon->startPos.ToString(), dungeon->endPos.ToString(), dungeon->minStagesCount,
                            dungeon->maxStagesCount));
    Show(dungeon->GetDungeonCandidates()[index]);
  }

  void OnWalked() override { LogInfo("RoomTree: ", engine::TypeName(typeid(Dungeon::RouteTree))); }

  void HandleInput() override {
    MazeListPreview::HandleInput();
    // With both keys in one frame the branch comes first, so the branched board is the one saved.
    // A branch that fails returns before the save.
    const bool branches = Input::KeyWentDown(Key{'b'}), saves = Input::KeyWentDown(Key{'s'});
    if ((branches || saves) && !currentPreviewDungeon) return LogWarning("Current Previce Board is null!");
    if (branches && !AddBranch()) return LogError("Branching Failed!!");
    if (saves) Save();
    if (Input::KeyWentDown(Key{'l'})) LoadLatest();
  }

  bool AddBranch() {
    if (!dungeon) return false;
    // The first result becomes the current board, so pressing the key again adds a further branch
    // to it. An empty result leaves the shown board as it was.
    const Dungeons boards =
        dungeon->AddBranchToDungeon(*currentPreviewDungeon, MazeRoomType::Stage_Defence, branchMin, branchMax);
    if (!boards.empty()) Show(boards.front());
    return !boards.empty();
  }

  // Needs a current board, which HandleInput has checked before it calls this.
  void Save() const {
    if (const auto path = FileHelper::WriteDungeonJson(engine::WriteJson(*currentPreviewDungeon).ToString()))
      LogInfo("Saving Dungeon: ", *path);
  }

  void LoadLatest() {
    const std::optional<std::string> text = FileHelper::ReadDungeonJsonLatest();
    if (!text) return LogWarning("No dungeon has been saved");
    // Read into a board of its own, so a file that cannot be read leaves the shown board
    // untouched.
    Dungeon saved;
    engine::JsonReader reader("the saved dungeon");
    if (!engine::ReadJsonText(saved, *text, reader)) return reader.LogProblems();
    logText->SetText("Previwing saved dungeon from json...");
    Show(saved);
  }

  int dungeonWidth = 0, dungeonHeight = 0, minStagesCount = 0, maxStagesCount = 0;
  int branchMin = 0, branchMax = 0, dungeonID = 0;
  int64_t randSeed = 123456789;
  DRandom seed{0};
  std::optional<DungeonFactory> dungeon;
};
REGISTER_CLASS(RandomDungeonSample);

// The board that the generator makes for each week.
class PreviewWeeklyMazeSample : public BoardPreview {
 public:
  enum class Mode { AutoGenViewer, Edit, Viewer };
  FIELDS(BoardPreview, testWeekIndex);

  void Started() override {
    mode = Mode::AutoGenViewer;
    if (!data::IsLoaded()) data::Load();
    PreviewDungeonOfWeek(testWeekIndex);
  }

 private:
  void HandleInput() override {
    if (mode != Mode::AutoGenViewer) return;
    if (Input::KeyWentDown(Key{'t'}) && currentPreviewDungeon) StartRoutine(WalkRouteTree(*currentPreviewDungeon));
    if (Input::KeyWentDown(Key{'r'})) PreviewDungeonOfWeek(testWeekIndex);
    // The index moves before the board is made and keeps its value if that fails, so the next step
    // goes on past a week that cannot be shown.
    const auto step = [this](int direction) { PreviewDungeonOfWeek(testWeekIndex += direction); };
    if (RepeatArrows(step)) PreviewDungeonOfWeek(testWeekIndex);
    if (const auto* room = currentPreviewDungeon ? ClickedRoom(*currentPreviewDungeon) : nullptr)
      logText->SetText(Concat("Room Pos: ", room->pos().ToString(), "\n"));
  }

  // The try covers the whole body. When the generator throws, PreviewDungeon has not been entered,
  // so the last board stays both drawn and current.
  void PreviewDungeonOfWeek(int weekIndex) try {
    PreviewDungeon(WeeklyDungeonGenerator::GetDungeonByWeekIndex(weekIndex));
  } catch (const std::exception& failure) {
    LogError(failure.what());
  }

  void PreviewDungeon(std::optional<WeeklyDungeonGenerator::Layout> layout) {
    // Set before the test, so that an absent layout also ends walking and clicking on the previous
    // board.
    currentPreviewDungeon = layout;
    if (!layout) return LogError("Dungeon Not exists!");
    logText->SetText(Format("Preview seed {0}\nStart: {1}, End: {2}", layout->name, layout->startPoint.ToString(),
                            layout->endPoint.ToString()));
    Draw(*layout, [this](WeeklyRoomType kind) {
      return kind == WeeklyRoomType::Empty ? emptyRoomPrefab : kind == WeeklyRoomType::Normal ? stagePrefab : nullptr;
    });
  }

  int testWeekIndex = 0;
  Mode mode = Mode::AutoGenViewer;
  std::optional<WeeklyDungeonGenerator::Layout> currentPreviewDungeon;
};
REGISTER_CLASS(PreviewWeeklyMazeSample);
