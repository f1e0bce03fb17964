/*
 * Draws the grid of one floor and takes the clicks on its rooms. The board numbers its rows and
 * verticals once, and they number their cells and bridges; those numbers are the grid's
 * coordinates. Refresh then passes down from the board, each cell handing its room to a prefab
 * that draws it, and each bridge comparing the two rooms it joins. The floor is asked of the view
 * above, so a change of floor needs only another Refresh.
 */
#include "Scenes/outgame/view/mainStory/s2/outgame_ui_view_mainStory_s2_board.h"

#include "Data/Maze/Maze.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/selector/outgame_ui_selector_rewardS2.h"
#include "Scenes/outgame/view/mainStory/s2/outgame_ui_view_mainStory_s2.h"
#include "Scenes/outgame/window/maze/MazeWindows.h"
#include "Scenes/outgame/window/window_data.h"
#include "User/Account/User.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

using RoomGrid = outgame_ui_view_mainStory_s2_board;

bool IsRoomCleared(const data_maze_room_element& room) {
  return User::userData->mazeStage->Get_RoomIsCleared(room.name);
}
// Takes a pointer because a place in the grid may have no room; such a place counts as closed.
bool IsRoomOpen(const data_maze_room_element* room) {
  return room && User::userData->mazeStage->Get_RoomIsInteractible(room->name);
}

// Those below a node, each with its place among them.
template <class Piece>
std::vector<Ref<Piece>> NumberedBelow(const Node& node) {
  std::vector<Ref<Piece>> pieces;
  for (Piece* piece : node.GetAllBelow<Piece>()) {
    // The size before adding is the piece's place: three pieces get 0, 1 and 2. Cells, rows and
    // bridges use it as a coordinate, so the order in the template matters.
    piece->index = static_cast<int>(pieces.size());
    pieces.emplace_back(piece);
  }
  return pieces;
}

}  // namespace

// How a room looks. One that cannot be entered yet is not drawn.
class outgame_ui_view_mainStory_s2_board_row_cell_prefab : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, obj_panel, obj_waiting, obj_cleared, img_tile, img_stageType_stage, img_stageType_defence,
         img_stageType_boss, img_stageType_spirit, img_stageType_s2boss, img_stageType_reward);

  void Initialize(const Value& value) override {
    const auto* room = value.As<data_maze_room_element>();
    obj_panel->SetActive(IsRoomOpen(room));
    // Past this line the room is not null, since IsRoomOpen is false for null. A closed room keeps
    // its old pictures under the hidden panel.
    if (!obj_panel->IsActiveSelf()) return;

    // Looked up once and kept. The prefab has to stand somewhere below the board for this to be
    // found.
    if (!_color_darken) _color_darken = GetNode().GetAbove<RoomGrid>()->color_darken;
    const bool cleared = IsRoomCleared(*room);
    const Color color = cleared ? *_color_darken : engine::kWhite;
    obj_waiting->SetActive(!cleared);
    obj_cleared->SetActive(cleared);
    img_tile->SetColor(color);

    using enum MazeRoomType;
    // Each room shows who waits in it: 56 crossed swords are no way to choose one's way.
    if (room->IsRoomType(Stage)) img_stageType_stage->SetSprite(engine::Sprite::Find("guest/" + GuestOf(*room)));
    // Shows the one picture that fits the room's type and hides the others. A type that is not in
    // this list shows none, so a new type needs a pair here.
    for (const auto& [type, image] :
         {std::pair(Stage, img_stageType_stage), std::pair(Stage_Defence, img_stageType_defence),
          std::pair(Stage_Boss, img_stageType_boss), std::pair(Stage_SpiritBoss, img_stageType_spirit),
          std::pair(Stage_S2Boss, img_stageType_s2boss), std::pair(Stage_Reward, img_stageType_reward)}) {
      image->GetNode().SetActive(type == room->roomType());
      image->SetColor(color);
    }
  }

 private:
  Ref<Node> obj_panel, obj_waiting, obj_cleared;
  Ref<engine::Image> img_tile, img_stageType_stage, img_stageType_defence, img_stageType_boss, img_stageType_spirit,
      img_stageType_s2boss, img_stageType_reward;
  std::optional<Color> _color_darken;
};
REGISTER_CLASS(outgame_ui_view_mainStory_s2_board_row_cell_prefab);

class outgame_ui_view_mainStory_s2_board_row_cell : public Component, public engine::PressListener {
 public:
  FIELDS(Component, instantiator, button, OnClick);

  // The cell's index is its column. The row is passed in, so the cell has to be numbered before
  // this is called.
  void Refresh(const data_maze_dungeon_element& floor, int row) {
    dungeon = &floor;
    room = floor.GetRoom(index, row);
    // The room may be null here; the prefab then hides its panel.
    instantiator.Instantiate(room);
    button->interactable = IsRoomOpen(room);
  }

  // It grows under the finger, over its neighbours.
  void PointerDown(const engine::PointerEvent&) override {
    // This reorders the cells in their parent, but their index was stored before and still names
    // the right column. Numbering them again after a press would mix up the columns.
    GetNode().SetSiblingIndex(static_cast<int>(GetNode().Parent()->Children().size()) - 1);
  }

  void OnClick() {
    // Before the first Refresh, or on a place without a room, there is nothing to open.
    if (!dungeon || !room) return LogError("Wrong room clicked!");
    // Asks the player's record again at the click, whatever the button showed at the last Refresh.
    if (!IsRoomOpen(room)) return;
    LogInfo("Clicked room: ", room->pos().ToString());
    // A reward room opens a selector to choose from, while the other types open the stage window.
    if (room->IsRoomType(MazeRoomType::Stage_Reward)) {
      outgame::Ui().selector->Open("rewardS2", outgame_ui_selector_rewardS2::InitData{dungeon->name, room});
    } else {
      outgame::Ui().window->Open("mazeStage", outgame_ui_window_mazeStage_StageInfo{dungeon->name, room});
    }
  }

  int index = 0;

 private:
  PrefabInstantiator instantiator;
  Ref<ui_button> button;
  // Both point into the maze data and are not owned. Refresh replaces them when the floor changes.
  const data_maze_dungeon_element* dungeon = nullptr;
  const data_maze_room_element* room = nullptr;
};
REGISTER_CLASS(outgame_ui_view_mainStory_s2_board_row_cell);

// The way between two neighbours. It shows where the route leads on from a cleared room, and is bright until walked.
class MazeBridge : public Component {
 public:
  FIELDS(Component);

  void Refresh(const RoomGrid& board, KervoPoint from, KervoPoint to) {
    // The image may be hidden, by an earlier Refresh for one, so the search has to include
    // inactive nodes.
    if (!_img) _img = GetNode().GetBelow<engine::Image>(Inactive::Include);
    const data_maze_dungeon_element& floor = board.dungeon();
    const data_maze_room_element *parent = floor.GetRoom(from), *child = floor.GetRoom(to);
    // The places come in grid order, but the route may run either way. From (2,0) to (3,0), if the
    // route enters (2,0) from (3,0), the first test fails and the swap makes (3,0) the parent.
    if (!LeadsTo(floor, parent, child)) std::swap(parent, child);

    // Tested again, because after the swap the two may still be unconnected neighbours. LeadsTo
    // has to come first: it rules out null before the parent is read.
    const bool isShown = LeadsTo(floor, parent, child) && IsRoomCleared(*parent);
    _img->GetNode().SetActive(isShown);
    // Dark once the room it leads to is cleared too, and white while that room is still to be
    // done.
    if (isShown) _img->SetColor(IsRoomCleared(*child) ? board.color_darken : engine::kWhite);
  }

  int index = 0;

 private:
  // True only if the child's one parent room is the given one. Two rooms side by side are
  // therefore not joined unless the route says so. Null, empty and obstacle rooms lead nowhere.
  static bool LeadsTo(const data_maze_dungeon_element& floor, const data_maze_room_element* parent,
                      const data_maze_room_element* child) {
    return parent && child && !child->IsEmptyOrObstacle() && floor.GetParentRoom(child->pos()) == parent;
  }

  Ref<engine::Image> _img;
};
REGISTER_CLASS(MazeBridge);

// Adds nothing but a registered name of its own. Rows gather their bridges as MazeBridge, so the
// behaviour belongs there.
class outgame_ui_view_mainStory_s2_board_row_bridge : public MazeBridge {
 public:
  FIELDS(MazeBridge);
};
REGISTER_CLASS(outgame_ui_view_mainStory_s2_board_row_bridge);

class outgame_ui_view_mainStory_s2_board_vertical_bridge : public MazeBridge {
 public:
  FIELDS(MazeBridge);
};
REGISTER_CLASS(outgame_ui_view_mainStory_s2_board_vertical_bridge);

class outgame_ui_view_mainStory_s2_board_row : public Component {
 public:
  FIELDS(Component);

  void Initialize() {
    // Cells and bridges are counted apart. In a row laid out as cell, bridge, cell, the bridge is
    // 0 and the cells are 0 and 1.
    _cells = NumberedBelow<outgame_ui_view_mainStory_s2_board_row_cell>(GetNode());
    _bridges = NumberedBelow<MazeBridge>(GetNode());
  }

  void Refresh(const RoomGrid& board) {
    for (const auto& cell : _cells) cell->Refresh(board.dungeon(), index);
    // Points are column, then row. Bridge 2 in row 1 joins (2,1) and (3,1).
    for (const auto& bridge : _bridges) bridge->Refresh(board, {bridge->index, index}, {bridge->index + 1, index});
  }

  int index = 0;

 private:
  std::vector<Ref<outgame_ui_view_mainStory_s2_board_row_cell>> _cells;
  std::vector<Ref<MazeBridge>> _bridges;
};
REGISTER_CLASS(outgame_ui_view_mainStory_s2_board_row);

// The bridges between the rows `index` and `index` + 1.
class outgame_ui_view_mainStory_s2_board_vertical : public Component {
 public:
  FIELDS(Component);

  void Initialize() { _bridges = NumberedBelow<MazeBridge>(GetNode()); }

  void Refresh(const RoomGrid& board) {
    // The bridge's index is the column here and stays the same on both ends: bridge 2 of vertical
    // 1 joins (2,1) and (2,2).
    for (const auto& bridge : _bridges) bridge->Refresh(board, {bridge->index, index}, {bridge->index, index + 1});
  }

  int index = 0;

 private:
  std::vector<Ref<MazeBridge>> _bridges;
};
REGISTER_CLASS(outgame_ui_view_mainStory_s2_board_vertical);

DESCRIBE(outgame_ui_view_mainStory_s2_board, Component, color_darken);

// Runs once, before any press can reorder the cells. Rows and verticals are numbered apart, so
// vertical 0 lies between rows 0 and 1. _parent is set here and dungeon() needs it.
void outgame_ui_view_mainStory_s2_board::Initialize() {
  _parent = GetNode().GetAbove<outgame_ui_view_mainStory_s2>();
  _rows = NumberedBelow<outgame_ui_view_mainStory_s2_board_row>(GetNode());
  _verticals = NumberedBelow<outgame_ui_view_mainStory_s2_board_vertical>(GetNode());
  for (const auto& row : _rows) row->Initialize();
  for (const auto& vertical : _verticals) vertical->Initialize();
  initialized = true;
}

void outgame_ui_view_mainStory_s2_board::Refresh() {
  // Set up on the first Refresh, so the board does not depend on being enabled beforehand.
  if (!initialized) Initialize();
  for (const auto& row : _rows) row->Refresh(*this);
  for (const auto& vertical : _verticals) vertical->Refresh(*this);
}

// Valid only after Initialize has found the view. It asks for the selected floor on each call, so
// nothing here can hold on to an old one.
const data_maze_dungeon_element& outgame_ui_view_mainStory_s2_board::dungeon() const {
  return *_parent->Get_SelectedDungeon();
}
