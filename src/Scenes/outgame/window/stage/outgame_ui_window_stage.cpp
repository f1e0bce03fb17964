#include "Scenes/outgame/window/stage/outgame_ui_window_stage.h"

#include <algorithm>

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/window/stage/StageGuest.h"
#include "Scenes/outgame/window/stage/outgame_ui_window_stage_info.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Party.h"
#include "User/Economy/Stamina.h"
#include "User/Stages/Stage.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button_selectable.h"

DESCRIBE(outgame_ui_window_stage, Observer_MultiRefresher, img_icon, text_name, floorList, info_fight, info_search);

void outgame_ui_window_stage::Initialize(const Value& value) {
  if (value.As<data_stage_element>()) return Observer_MultiRefresher_PrefabElement::Initialize(value);
  LogError("The stage window needs a stage");
  On_Esc();
}

void outgame_ui_window_stage::Set_refreshers() {
  UserData& user = *User::userData;
  userStage = user.stage->Get_element(myData());
  refreshers = {&user.stamina->OnChanged, &userStage->OnChanged, &user.party->OnChanged,
                &user.collection->OnAnyElementChanged};
}

void outgame_ui_window_stage::Initialize() {
  outgame::Ui().bottom->food->Set_Selected(myData()->rewardCurrency());
  text_name->SetText(myData()->ToString_name());
  img_icon->SetSprite(myData()->illust());
  floorList->Initialize(*this);
  SelectFloor(userStage->Get_latestFloor());
  userStage->Set_Confirmed();
  User::userData->currency->Get_element(myData()->rewardCurrency())->Set_Confirmed();
  AppServices::Play_SFX(isEnabled ? "outgame/sfx_paper_pos" : "outgame/sfx_wood_low");
  isEnabled = true;
}

void outgame_ui_window_stage::SelectFloor(int floor) {
  selectedFloor = floor;
  floorList->SelectFloor(floor);
  OnChanged();
}

void outgame_ui_window_stage::OnChanged() {
  info_fight->Refresh(selectedFloor, *userStage);
  info_search->Refresh(*userStage);
  floorList->Redraw();
}

void outgame_ui_window_stage::Disabled() {
  Observer_MultiRefresher::Disabled();
  isEnabled = false;
  if (outgame::ins) outgame::Ui().bottom->food->Set_Selected(nullptr);
}

DESCRIBE(outgame_ui_window_stage_floorList, FloorLadder);

void outgame_ui_window_stage_floorList::Initialize(outgame_ui_window_stage& window) {
  if (root) return;
  root = &window;
  Redraw();
  LayOut();
}

int outgame_ui_window_stage_floorList::block_totalCount() const {
  return root ? root->myData()->totalFloorsCount() : 0;
}

std::optional<int> outgame_ui_window_stage_floorList::ClearedFloor() const { return root->userStage->floor_cleared; }

Value outgame_ui_window_stage_floorList::BlockData(int floor, const BlockPlace& place) {
  return outgame_ui_window_stage_floorList_blockElement::InitData{
      {root->myData(), floor}, root, place.selected, place.sizeDelta, place.anchoredPosition};
}

int outgame_ui_window_stage_floorList::BlocksBefore() const {
  const auto& stages = data::stage().list();
  return static_cast<int>(std::ranges::find(stages, root->myData()) - stages.begin());
}

DESCRIBE(outgame_ui_window_stage_floorList_blockElement, engine::Widget, button, img_boss, img_normal, img_hasStory,
         text_stageFloor, OnClick);

void outgame_ui_window_stage_floorList_blockElement::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given) return;
  initData = *given;
  button->GetNode().SetActive(true);
  if (stageFloor != initData.stageFloorPair) {
    stageFloor = initData.stageFloorPair;
    floorInfo = stageFloor.Get_floorInfo();
    text_stageFloor->SetText(stageFloor.ToString_info());
    if (floorInfo->isBoss) img_boss->SetSprite(GuestOf(*stageFloor.stage));
  }
  GetRectTransform().SetSizeDelta(initData.sizeDelta);
  GetRectTransform().SetAnchoredPosition(initData.anchoredPosition);

  const int cleared = initData.root->userStage->floor_cleared.value_or(-1);
  const bool isPlayable = stageFloor.floor <= cleared + 1;
  button->Set_Lock(isPlayable ? std::string() : Offers::NotYet(*floorInfo));
  button->interactable = isPlayable;
  button->selected = initData.selected;
  img_boss->GetNode().SetActive(floorInfo->isBoss);
  img_normal->GetNode().SetActive(!floorInfo->isBoss);
  img_hasStory->GetNode().SetActive(stageFloor.floor > cleared && floorInfo->HasStory());
  SetColor(isPlayable ? engine::kWhite : Color(0.3f, 0.3f, 0.3f, 1));
}

void outgame_ui_window_stage_floorList_blockElement::SetColor(Color color) {
  for (const auto& image : {img_boss, img_normal, img_hasStory}) image->SetColor(color);
  text_stageFloor->SetColor(color);
  text_stageFloor->SetRim(button->selected ? 3 : 0);  // white on honey needs one
}

void outgame_ui_window_stage_floorList_blockElement::OnClick() {
  initData.root->SelectFloor(stageFloor.floor);
  AppServices::Play_SFX("outgame/sfx_paper_pos");
}
