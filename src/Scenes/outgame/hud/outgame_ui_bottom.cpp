/*
 * Draws one cell for each food row of the currency data and keeps it in step with what the player
 * holds. The list pools its cells anew whenever a currency element changes, and a cell also
 * listens to its own user element. The amount a cell shows and reports through Counts() leaves out
 * what is still flying to it.
 */
#include "Scenes/outgame/hud/outgame_ui_bottom.h"

#include "Data/Stages/Stage.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Progress/Task.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Widgets/ui_button_selectable.h"

DESCRIBE(outgame_ui_bottom, Component, food);

DESCRIBE(outgame_ui_currencyList_food, Observer, pooler);

Refresher* outgame_ui_currencyList_food::refresher() { return &User::userData->currency->OnAnyElementChanged; }

void outgame_ui_currencyList_food::OnChanged() {
  pooler.ClearAndPool(data::currency().Get_listOfType<data_currency_element_food>());
}

void outgame_ui_currencyList_food::Set_Selected(const data_currency_element* selectedTarget) {
  for (const Node* copy : pooler.pool()) {
    auto* cell = copy->Get<outgame_ui_currencyList_food_element>();
    // Rows are compared by address, so a copy of a row would match no cell.
    cell->button->selected = selectedTarget && cell->myData() == selectedTarget;
  }
}

DESCRIBE(outgame_ui_currencyList_food_element, Observer_MultiRefresher, img_icon, text_num, withMaxValue,
         text_unlockStageFloor, button, obj_notice, OnClick);

void outgame_ui_currencyList_food_element::Set_refreshers() {
  // OnChanged reads userCurrency unchecked, so this has to run before Initialize.
  userCurrency = User::userData->currency->Get_element(myData());
  refreshers = {&userCurrency->OnChanged};
}

void outgame_ui_currencyList_food_element::Initialize() {
  img_icon->SetSprite(myData()->icon());
  text_unlockStageFloor->SetText(UserData::Task::Get_Language_Short(myData()->unlockTask()));
  OnChanged();
}

void outgame_ui_currencyList_food_element::OnChanged() {
  const bool isUnlocked = userCurrency->Get_isUnlocked();
  button->Set_Lock(Offers::NotYet({myData()->unlockTask(), myData()->unlockProgress()}));
  obj_notice->SetActive(isUnlocked && !userCurrency->confirmed);
  // With 120 held and 20 on the way this gives 100. It is set before the return below, so that a
  // locked cell reports its amount too.
  amount = userCurrency->number - static_cast<int>(OnTheWay::Of(userCurrency->OnChanged, userCurrency->number));
  if (!isUnlocked) return;

  const int most = myData()->maxValue;
  text_num->SetText(withMaxValue ? Format("{0:N0} / {1:N0}", amount, most) : BigNumToString::ToString_BigNum(amount));
  // The color goes by the full number held: with 95 shown, 5 on the way and a maximum of 100, the
  // cell already counts as full.
  text_num->SetColor(AmountColor(userCurrency->number >= most));
}

Node* outgame_ui_currencyList_food_element::Picture() { return &img_icon->GetNode(); }

void outgame_ui_currencyList_food_element::OnClick() {
  // The cast to a reference throws std::bad_cast for a row that is no food.
  outgame::Ui().window->Open("stage", dynamic_cast<const data_currency_element_food&>(*myData()).stage());
}
