/*
 * Shows one dish and cooks the amount chosen on its slider. Set_refreshers fetches the player's
 * record of the dish, which the other methods then rely on. OnChanged works out what can be cooked
 * and sets the slider's bounds, then On_SliderValueChanged draws the preview and the recipe for
 * the chosen amount. Frame keeps the selling progress moving between changes. Cooking itself
 * happens in a callback, once the selector's working display has finished.
 */
#include "Scenes/outgame/view/food/outgame_ui_view_food_add.h"

#include "Data/Language/Language.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food.h"
#include "User/Account/User.h"
#include "User/Belongings/Party.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GoldLv.h"
#include "User/Progress/Task.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/ui_button.h"

using Extension_TimeSpan::ToString_shortFormat;

namespace {

// The label is part of the button's disabled look.
void ShowLock(std::string_view unlockCode, ui_button& button, engine::Text& floorLabel) {
  button.Set_Lock(Offers::NotYet(unlockCode));
  // Written whether or not the button is locked, so that the text is ready for the disabled look.
  floorLabel.SetText(UserData::Task::Get_Language_Short(data::unlockInfo().ConditionOf(unlockCode).unlockTask));
}

}  // namespace

DESCRIBE(outgame_ui_view_food_add, Observer_MultiRefresher, img_icon, img_sellTime, fill_number, fill_number_add,
         fill_sellRate, text_name, text_info, text_number, text_number_Selltime, text_needs, text_cannodAdd, recipe,
         obj_cannotAdd, slider_add, button_add, button_add_max, button_timeSkip, button_autoAdd,
         text_timeSKip_unlockStageFloor, text_autoAdd_unlockStageFloor, OnOpened, On_SliderValueChanged, OnClick_Add,
         OnClick_Add_Max, OnClick_TimeSkip);

void outgame_ui_view_food_add::Set_refreshers() {
  UserData& user = *User::userData;
  // Must run before Initialize and OnChanged, which use userFood without a test.
  userFood = user.food->Get_element(myData());
  refreshers = {&ColorPalette::OnChanged, &userFood->OnChanged, &user.party->OnChanged,
                &user.currency->OnAnyElementChanged, &user.goldLv->OnAnyElementChanged};
}

void outgame_ui_view_food_add::Initialize() {
  text_name->SetText(myData()->ToString_name());
  text_info->SetText(myData()->ToString_info());
  img_icon->SetSprite(myData()->icon());
  // A newly opened dish starts at one, not at the amount chosen for the last. OnChanged then fits
  // the bounds to this dish and draws it.
  slider_add->SetValue(1);
  OnChanged();
  // Fills in the selling bar and time at once, so the last dish's values are not left until the
  // next frame.
  Frame();
  ShowLock("cook.timeSkip", *button_timeSkip, *text_timeSKip_unlockStageFloor);
  ShowLock("cook.autoAdd", *button_autoAdd, *text_autoAdd_unlockStageFloor);
  userFood->Set_Confirmed();
  OnOpened.Invoke();
}

void outgame_ui_view_food_add::OnChanged() {
  const int stock = userFood->number, limit = userFood->Get_maxValue(), cookable = userFood->Get_canAddAmount();
  const bool isFull = stock >= limit, canCook = cookable >= 1;
  text_number->SetText(Format("{0} / {1}", stock, limit));
  text_number->SetColor(isFull ? ColorPalette::GetColor("text_red") : engine::kWhite);
  fill_number->SetFillAmount(StockShare(stock, limit));

  obj_cannotAdd->SetActive(!canCook);
  // A full shelf is named first, even if ingredients are missing too.
  if (!canCook)
    text_cannodAdd->SetText(data_language::Get_element("global", isFull ? "food_isMax" : "food_noCurrency"));
  fill_number_add->GetNode().SetActive(canCook);
  button_add->interactable = button_add_max->interactable = canCook;
  slider_add->GetNode().SetActive(canCook);
  // The upper bound is never below 1, even with nothing to cook, because On_SliderValueChanged
  // pushes smaller values up to 1 and needs room for that.
  slider_add->SetBounds(0, static_cast<float>(std::max(cookable, 1)));
  // Called directly, because stock or currency can change while the slider's value stays the same.
  On_SliderValueChanged();
}

void outgame_ui_view_food_add::On_SliderValueChanged() {
  // Fractions are cut off, so 3.7 means 3 dishes. OnClick_Add cuts in the same way and cooks the
  // amount shown.
  const int amount = static_cast<int>(slider_add->GetValue());
  if (amount < 1) return slider_add->SetValue(1);  // which comes back here
  // With 4 in stock, room for 10 and 3 chosen, this bar stands at 0.7 and fill_number at 0.4.
  fill_number_add->SetFillAmount(StockShare(userFood->number + amount, userFood->Get_maxValue()));
  text_needs->SetText(Concat(amount));
  recipe->Draw(myData(), amount);
}

void outgame_ui_view_food_add::Frame() {
  // There is no record until Set_refreshers has run.
  if (!userFood) return;
  fill_sellRate->SetFillAmount(userFood->sellProgress);
  const TimeSpan left = userFood->Get_timeToSell_own();
  img_sellTime->GetNode().SetActive(left.Ticks > 0);
  text_number_Selltime->GetNode().SetActive(left.Ticks > 0);
  if (writtenTime.Ticked(left)) text_number_Selltime->SetText(ToString_shortFormat(left));
}

void outgame_ui_view_food_add::OnClick_Add() { Add(myData(), static_cast<int>(slider_add->GetValue())); }

// The maximum is the bound set in OnChanged. It is 1 even when nothing can be cooked, so Add's own
// check still matters.
void outgame_ui_view_food_add::OnClick_Add_Max() { Add(myData(), static_cast<int>(slider_add->MaxValue())); }

void outgame_ui_view_food_add::Add(const data_food_element* targetFood, int addNum) {
  if (!User::userData->food->Get_element(targetFood)->Can_Add(addNum))
    return LogInfo("음식이 가득차거나 재료가 부족합니다");

  // Dish and amount are copied, so moving the slider or opening another dish during the wait does
  // not change the order. The slider is tested because the view may be gone by then.
  const auto serve = [slider = slider_add, targetFood, addNum] {
    outgame::Ui().popup->Add(outgame_ui_popup_cookResult_InitData(User::userData->food->Add_Dic(targetFood, addNum)));
    if (slider) slider->SetValue(1);
  };
  outgame::Ui().selector->Try_Show_Working(
      {.type = outgame_ui_selector_working_Type::cook, .action_onFinished = serve});
}

void outgame_ui_view_food_add::OnClick_TimeSkip() { outgame::Ui().selector->Open("foodTimeSkip"); }

DESCRIBE(outgame_ui_view_food_recipe, Component, text_needs_sellPrice, text_needs_sellTime, obj_seconds);

void outgame_ui_view_food_recipe::Draw(const data_food_element* dataFood, int value) {
  const auto& dish = *User::userData->food->Get_element(dataFood);
  // Multiplied in milliseconds to keep fractions of a second: 30 dishes at 1500 ms make 45
  // seconds, which also turns obj_seconds on.
  const TimeSpan time = TimeSpan::FromMilliseconds(dish.Get_timeToSell_one().TotalMilliseconds() * value);
  text_needs_sellPrice->SetText(BigNumToString::ToString_BigNum(dish.Get_sellPrice() * value));
  text_needs_sellTime->SetText(ToString_shortFormat(time));
  obj_seconds->SetActive(time.TotalSeconds() < 60);

  // The cells are collected once. Inactive ones are included, because cells may be switched off,
  // as the loop below does with spare ones.
  if (_need_elements.empty()) {
    for (outgame_ui_view_food_recipe_element* cell :
         GetNode().GetAllBelow<outgame_ui_view_food_recipe_element>(Inactive::Include))
      _need_elements.emplace_back(cell);
  }
  const auto& needs = dataFood->Get_needCurrencyDic();
  auto need = needs.begin();
  // Cells and needs are walked side by side: with two needs and four cells, the last two are
  // hidden. The layout must hold as many cells as the longest recipe has needs.
  for (outgame_ui_view_food_recipe_element* cell : _need_elements) {
    cell->GetNode().SetActive(need != needs.end());
    if (need != needs.end()) cell->Draw(*need++, value);
  }
}

DESCRIBE(outgame_ui_view_food_recipe_element, Component, text_number, img_icon);

void outgame_ui_view_food_recipe_element::Draw(CurrencyAmount needCurrency, int mult) {
  const int owned = User::userData->currency->Get_element(needCurrency.first)->number;
  // Widened before multiplying, since 50,000 times 50,000 is already too much for a 32-bit int.
  const int64_t needed = int64_t{needCurrency.second} * mult;
  img_icon->SetSprite(needCurrency.first->icon());
  text_number->SetText(Format("{0:N0} / {1:N0}", owned, needed));
  // Holding exactly the needed amount counts as enough.
  text_number->SetColor(ColorPalette::GetColor(owned < needed ? "tomato_deep" : "text_paper"));
}
