#include "Scenes/outgame/view/mainStory/s2/outgame_ui_view_mainStory_s2_floorList.h"

#include "Data/Maze/Maze.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/view/mainStory/s2/outgame_ui_view_mainStory_s2.h"
#include "Scenes/outgame/window/maze/MazeWindows.h"
#include "User/Account/User.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/AppServices.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/ui_button_selectable.h"

// A floor shows who waits at its end.
class outgame_ui_view_mainStory_s2_floorList_blockElement : public engine::Widget, public IPrefabInitializable {
 public:
  struct InitData {
    int floor = 0;
    bool selected = false;
    Vec2 sizeDelta{}, anchoredPosition{};
  };

  FIELDS(engine::Widget, button, img_icon, text_floor, text_floorInfo, OnClick);

  void Initialize(const Value& value) override {
    button->GetNode().SetActive(true);
    const auto* given = value.As<InitData>();
    if (!given) return;
    initData = *given;
    if (floor != initData.floor) Bind(initData.floor);
    GetRectTransform().SetSizeDelta(initData.sizeDelta);
    GetRectTransform().SetAnchoredPosition(initData.anchoredPosition);

    const UserData::MazeStage& maze = *User::userData->mazeStage;
    const bool isOpen = maze.Get_LatestFloor() >= initData.floor;
    button->Set_Lock(isOpen ? std::string() : Offers::NotYet({Concat("maze.", initData.floor - 1), 1}));
    button->interactable = isOpen;
    button->selected = initData.selected;
    SetColor(button->interactable ? engine::kWhite : Color(0.3f, 0.3f, 0.3f, 1));
    text_floorInfo->SetRim(isOpen ? 2 : 0);  // the dark rim would smudge dark letters
    const float cleared = maze.Get_Cleared_Percentage(dungeonInfo->name);
    text_floorInfo->SetText(Format("{0:0%}", cleared));
    // Something was left behind there: a treasure, mostly.
    if (initData.floor < maze.Get_LatestFloor() && cleared < 1)
      text_floorInfo->SetColor(ColorPalette::GetColor("text_gold"));
  }

  void SetColor(Color color) {
    img_icon->SetColor(color);
    text_floorInfo->SetColor(color);
  }

  void OnClick() {
    GetNode().GetAbove<outgame_ui_view_mainStory_s2>()->SelectFloor(initData.floor);
    AppServices::Play_SFX("outgame/sfx_paper_pos");
  }

 private:
  void Bind(int newFloor) {
    floor = newFloor;
    dungeonInfo = data::mazeDungeon().list()[newFloor];
    text_floor->SetText(Concat(newFloor + 1));
    img_icon->SetSprite(engine::Sprite::Find("portrait/" + GuestOf(*dungeonInfo->GetRoom(dungeonInfo->endPoint))));
  }

  Ref<ui_button_selectable> button;
  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_floor, text_floorInfo;

  InitData initData;
  std::optional<int> floor;
  const data_maze_dungeon_element* dungeonInfo = nullptr;
};
REGISTER_CLASS(outgame_ui_view_mainStory_s2_floorList_blockElement);

class outgame_ui_view_mainStory_s2_floorList_lineElement : public outgame_ui_window_stage_floorList_lineElement {
 public:
  FIELDS(outgame_ui_window_stage_floorList_lineElement);
};
REGISTER_CLASS(outgame_ui_view_mainStory_s2_floorList_lineElement);

DESCRIBE(outgame_ui_view_mainStory_s2_floorList, FloorLadder);

int outgame_ui_view_mainStory_s2_floorList::block_totalCount() const {
  return User::userData ? data::mazeDungeon().GetMaxFloor() + 1 : 0;
}

std::optional<int> outgame_ui_view_mainStory_s2_floorList::ClearedFloor() const {
  return User::userData->mazeStage->Get_LatestFloor() - 1;
}

Value outgame_ui_view_mainStory_s2_floorList::BlockData(int floor, const BlockPlace& place) {
  return outgame_ui_view_mainStory_s2_floorList_blockElement::InitData{floor, place.selected, place.sizeDelta,
                                                                       place.anchoredPosition};
}
