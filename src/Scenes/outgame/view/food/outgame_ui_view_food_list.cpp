#include "Scenes/outgame/view/food/outgame_ui_view_food_list.h"

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GoldLv.h"
#include "User/Progress/Task.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/ui_button_selectable.h"

using Stall = outgame_ui_view_food_list;
using Cell = outgame_ui_view_food_list_element;

REGISTER_CLASS(outgame_ui_view_food_list);
void Stall::Describe(Class<Stall>& c) {
  c.Base<Component>();
  c.Field("pooler", &Stall::pooler);
  c.Field("scroll", &Stall::scroll);
  c.Field("selling", &Stall::selling);
  c.Field("notSelling", &Stall::notSelling);
  c.Field("text_totalTime", &Stall::text_totalTime);
  c.Field("text_totalPrice", &Stall::text_totalPrice);
}

std::vector<Stall::Column> Stall::Columns(const std::vector<const data_food_element*>& dishes) {
  constexpr size_t kBoards = 4, kFewestColumns = 5;
  std::vector<Column> columns((dishes.size() + kBoards - 1) / kBoards);
  for (size_t i = 0; i < dishes.size(); ++i) columns[i / kBoards].push_back(dishes[i]);

  const size_t filled = dishes.size() / kBoards;
  if (filled < kFewestColumns) columns.resize(columns.size() + kFewestColumns - filled);
  return columns;
}

void Stall::Enabled() {
  pooler.ClearAndPool(Columns(data::food().list()));
  writtenPrice.reset();
  Frame();
}

void Stall::Frame() {
  const auto status = User::userData->food->Get_Status();
  selling->SetActive(status.isSelling);
  notSelling->SetActive(!status.isSelling);
  if (!status.isSelling) return;

  if (std::exchange(writtenPrice, status.totalPrice) != status.totalPrice) {
    text_totalPrice->SetText(BigNumToString::ToString_BigNum(status.totalPrice));
  }
  if (writtenTime.Ticked(status.timeLeft)) {
    text_totalTime->SetText(Extension_TimeSpan::ToString_shortFormat(status.timeLeft));
  }
}

std::vector<Cell*> Stall::Cells() const { return pooler.parent->GetAllBelow<Cell>(); }

void Stall::Mark(const data_food_element* dish) {
  for (Cell* cell : Cells()) cell->button->selected = cell->myData() == dish;
}

void Stall::ScrollTo(const data_food_element* dish) {
  for (Cell* cell : Cells()) {
    if (cell->myData() == dish) Extention_ScrollRect::ScrollToCenter(*scroll, cell->button->GetRectTransform(), 0);
  }
}

REGISTER_CLASS(outgame_ui_view_food_list_column);
void outgame_ui_view_food_list_column::Describe(Class<outgame_ui_view_food_list_column>& c) {
  c.Base<Component>();
  c.Field("pooler", &outgame_ui_view_food_list_column::pooler);
}

void outgame_ui_view_food_list_column::Initialize(const Value& value) {
  if (const auto* dishes = value.As<Dishes>()) pooler.ClearAndPool(*dishes);
}

REGISTER_CLASS(outgame_ui_view_food_list_element);
void Cell::Describe(Class<Cell>& c) {
  c.Base<Observer_MultiRefresher_PrefabElement_Food>();
  c.Field("text_state", &Cell::text_state);
  c.Field("text_unlockStageFloor", &Cell::text_unlockStageFloor);
  c.Field("img_icon", &Cell::img_icon);
  c.Field("img_icon_glow", &Cell::img_icon_glow);
  c.Field("img_fill_number", &Cell::img_fill_number);
  c.Field("img_fill_time", &Cell::img_fill_time);
  c.Field("picture", &Cell::picture);
  c.Field("button", &Cell::button);
  c.Field("obj_hidden", &Cell::obj_hidden);
  c.Field("obj_namePlate", &Cell::obj_namePlate);
  c.Field("obj_notice", &Cell::obj_notice);
  c.Field("fx_sold", &Cell::fx_sold);
  c.Method("OnClick", &Cell::OnClick);
}

void Cell::Set_refreshers() {
  Observer_MultiRefresher_PrefabElement_Food::Set_refreshers();
  refreshers.emplace_back(&User::userData->goldLv->OnAnyElementChanged);
  refreshers.emplace_back(&User::userData->currency->OnAnyElementChanged);
}

void Cell::Initialize() {
  img_icon->SetSprite(myData()->icon());
  img_icon_glow->SetSprite(myData()->icon());
  OnChanged();
}

void Cell::OnChanged() {
  constexpr Color kUnknown{0, 0, 0, 0.5f}, kSoldOut{0.4f, 0.4f, 0.4f, 1};
  const bool isKnown = userFood->hiddenStatus != HiddenStatus::hidden;
  obj_hidden->SetActive(!isKnown);
  obj_namePlate->SetActive(isKnown);
  obj_notice->SetActive(userFood->Can_Add(1));
  button->interactable = isKnown;
  if (!isKnown) {
    img_icon->SetColor(kUnknown);
    picture->alpha = 0.36f;
    text_unlockStageFloor->SetText(UserData::Task::Get_Language_Short(myData()->unlockTask()));
    return;
  }

  const bool isSelling = userFood->number >= 1;
  img_icon->SetColor(isSelling ? engine::kWhite : kSoldOut);
  picture->alpha = isSelling ? 1 : 0.6f;
  text_state->SetText(data_language::Get_element("global", isSelling ? "selling" : "soldOut"));
  text_state->SetColor(isSelling ? engine::kWhite : ColorPalette::GetColor("text_red"));
  img_fill_number->SetFillAmount(StockShare(userFood->number, userFood->Get_maxValue()));
}

void Cell::OnSold() {
  animForce = 1;
  fx_sold->Play();
}

void Cell::Frame() {
  if (!userFood) return;
  img_fill_time->SetFillAmount(userFood->sellProgress);
  Wag();
}

void Cell::Wag() {
  constexpr float kSwingsPerSecond = 10, kDegrees = 7;
  float angle = 0;
  if (animForce > 0) {
    animTime += Time::Delta() * kSwingsPerSecond;
    animForce -= Time::Delta();
    const float toAndFro = 1 - std::abs(std::fmod(animTime, 2.f) - 1);
    angle = animForce * (toAndFro - 0.5f) * kDegrees;
  } else {
    animTime = 0;
  }
  if (angle != GetNode().LocalAngle()) GetNode().SetLocalAngle(angle);
}

void Cell::OnClick() { GetNode().GetAbove<outgame_ui_view_food>()->Open_FoodElement(myData(), true); }
