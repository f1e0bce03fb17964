/*
 * Lays the dishes out in columns of four and keeps each cell in step with the player's stock. The
 * list is filled from the top down: enabling it pools the columns, and each column pools a cell
 * for each dish it was handed. After that the list polls the sale totals by frame, while a cell
 * redraws through its observers and moves only its sale bar and its wag by frame. Mark and
 * ScrollTo search the cells now in place, so they depend on the list having been enabled first.
 */
#include "Scenes/outgame/view/food/outgame_ui_view_food_list.h"

#include "Data/Language/Language.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GoldLv.h"
#include "User/Progress/Task.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button_selectable.h"

DESCRIBE(outgame_ui_view_food_list, Component, pooler, scroll, selling, notSelling, text_totalTime, text_totalPrice);

std::vector<outgame_ui_view_food_list::Column> outgame_ui_view_food_list::Columns(
    const std::vector<const data_food_element*>& dishes) {
  constexpr size_t kBoards = 4, kFewestColumns = 5;
  std::vector<Column> columns((dishes.size() + kBoards - 1) / kBoards);
  for (size_t i = 0; i < dishes.size(); ++i) columns[i / kBoards].push_back(dishes[i]);

  const size_t filled = dishes.size() / kBoards;
  // A partly filled column does not count towards the five: 8 dishes give 2 columns and 3 empty
  // ones, 10 give 3 columns and again 3 empty ones, 6 in all.
  if (filled < kFewestColumns) columns.resize(columns.size() + kFewestColumns - filled);
  return columns;
}

void outgame_ui_view_food_list::Enabled() {
  pooler.ClearAndPool(Columns(data::food().list()));
  // Forgetting the last price lets the label be written again even if the total is the same as
  // before.
  writtenPrice.reset();
  Frame();
}

void outgame_ui_view_food_list::Frame() {
  const auto status = User::userData->food->Get_Status();
  selling->SetActive(status.isSelling);
  notSelling->SetActive(!status.isSelling);
  if (!status.isSelling) return;

  // The exchange stores the new total and compares the old one; an empty optional differs from any
  // number, so the first selling frame after Enabled writes.
  if (std::exchange(writtenPrice, status.totalPrice) != status.totalPrice) {
    text_totalPrice->SetText(BigNumToString::ToString_BigNum(status.totalPrice));
  }
  if (writtenTime.Ticked(status.timeLeft)) {
    text_totalTime->SetText(Extension_TimeSpan::ToString_shortFormat(status.timeLeft));
  }
}

std::vector<outgame_ui_view_food_list_element*> outgame_ui_view_food_list::Cells() const {
  return pooler.parent->GetAllBelow<outgame_ui_view_food_list_element>();
}

void outgame_ui_view_food_list::Mark(const data_food_element* dish) {
  for (outgame_ui_view_food_list_element* cell : Cells()) cell->button->selected = cell->myData() == dish;
}

void outgame_ui_view_food_list::ScrollTo(const data_food_element* dish) {
  for (outgame_ui_view_food_list_element* cell : Cells()) {
    if (cell->myData() == dish) Extention_ScrollRect::ScrollToCenter(*scroll, cell->button->GetRectTransform(), 0);
  }
}

DESCRIBE(outgame_ui_view_food_list_column, Component, pooler);

void outgame_ui_view_food_list_column::Initialize(const Value& value) {
  if (const auto* dishes = value.As<Dishes>()) pooler.ClearAndPool(*dishes);
}

DESCRIBE(outgame_ui_view_food_list_element, Observer_MultiRefresher_PrefabElement_Food, text_state,
         text_unlockStageFloor, img_icon, img_icon_glow, img_fill_number, img_fill_time, picture, button, obj_hidden,
         obj_namePlate, obj_notice, fx_sold, OnClick);

void outgame_ui_view_food_list_element::Set_refreshers() {
  // Extends the base's list instead of replacing it, so that OnChanged also asks again for the
  // stock limit and Can_Add when a level or a currency changes.
  Observer_MultiRefresher_PrefabElement_Food::Set_refreshers();
  refreshers.emplace_back(&User::userData->goldLv->OnAnyElementChanged);
  refreshers.emplace_back(&User::userData->currency->OnAnyElementChanged);
}

void outgame_ui_view_food_list_element::Initialize() {
  img_icon->SetSprite(myData()->icon());
  img_icon_glow->SetSprite(myData()->icon());
  OnChanged();
}

void outgame_ui_view_food_list_element::OnChanged() {
  constexpr Color kUnknown{0, 0, 0, 0.5f}, kSoldOut{0.4f, 0.4f, 0.4f, 1};
  const bool isKnown = userFood->hiddenStatus != HiddenStatus::hidden;
  obj_hidden->SetActive(!isKnown);
  obj_namePlate->SetActive(isKnown);
  ui_dot::Show(*obj_notice, userFood->Can_Add(1), false);
  button->Set_Lock(Offers::NotYet({myData()->unlockTask(), myData()->unlockProgress()}));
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
  // Stock below 1 has two readings: a dish cooked before is sold out, in red, while one never
  // cooked stays white.
  const bool isSoldOut = !isSelling && userFood->Get_wasCooked();
  const char* state = isSelling ? "selling" : isSoldOut ? "soldOut" : "neverCooked";
  text_state->SetText(data_language::Get_element("global", state));
  text_state->SetColor(isSoldOut ? ColorPalette::GetColor("text_red") : engine::kWhite);
  img_fill_number->SetFillAmount(StockShare(userFood->number, userFood->Get_maxValue()));
}

void outgame_ui_view_food_list_element::OnSold() {
  // A sale during a wag restores full force but keeps animTime, so the swing goes on from where it
  // is.
  animForce = 1;
  fx_sold->Play();
  outgame::ins->ShowSale(img_icon->GetNode().WorldPosition());
}

void outgame_ui_view_food_list_element::Frame() {
  if (!userFood) return;
  img_fill_time->SetFillAmount(userFood->sellProgress);
  Wag();
}

void outgame_ui_view_food_list_element::Wag() {
  constexpr float kSwingsPerSecond = 10, kDegrees = 7;
  float angle = 0;
  if (animForce > 0) {
    animTime += Time::Delta() * kSwingsPerSecond;
    animForce -= Time::Delta();
    // A triangle wave from 0 to 1 and back over 2 units of animTime, which is 0.2 seconds. At full
    // force the tilt runs from -3.5 to 3.5 degrees, and since the force falls by 1 a second, a wag
    // dies away in one second.
    const float toAndFro = 1 - std::abs(std::fmod(animTime, 2.f) - 1);
    angle = animForce * (toAndFro - 0.5f) * kDegrees;
  } else {
    animTime = 0;
  }
  // Spares a resting cell the write, and brings it back to 0 in the frame after the wag ends.
  if (angle != GetNode().LocalAngle()) GetNode().SetLocalAngle(angle);
}

void outgame_ui_view_food_list_element::OnClick() {
  GetNode().GetAbove<outgame_ui_view_food>()->Open_FoodElement(myData(), true);
}
