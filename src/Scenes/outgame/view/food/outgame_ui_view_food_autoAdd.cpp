/*
 * Lets the player set up automatic cooking and start it. The choices live in the user's
 * AutoAddState and not in the panel; Flip changes one and invokes OnChanged, to which both the
 * panel and its ingredient cells listen. The slider holds the stamina to spend, which OnSlider
 * splits into normal and extra for display. OnClick_AutoAdd first asks whether anything can be
 * cooked, then lets CookAndTell do the work after the working display.
 */
#include "Scenes/outgame/view/food/outgame_ui_view_food_autoAdd.h"

#include <cmath>

#include "App/Server/MainController_autoSave.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/advertise/outgame_ui_advertise.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "User/Account/User.h"
#include "User/Growth/GoldLv.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/Stages/Stage.h"
#include "Utilities/AppServices.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

constexpr std::string_view kSearchUnlock = "cook.autoAddSearch";

// A reference into the user's own state, so writing through it changes the player's choices
// directly.
UserData::Food::AutoAddState& Choices() { return User::userData->food->autoAddState; }

// Takes the state before the switch: something that was on is being turned off, and gets the
// negative sound.
void PlaySwitch(bool wasOn) { AppServices::Play_SFX(wasOn ? "outgame/sfx_pop_neg" : "outgame/sfx_pop_pos"); }

// The choice must be a member of Choices(), because that is the state whose listeners are told.
void Flip(bool& choice) {
  PlaySwitch(choice);
  choice = !choice;
  Choices().OnChanged.Invoke();
}

void CookAndTell(int stamina) {
  auto result = User::userData->food->AutoAdd(stamina);
  // Saved right after cooking, before any result is shown, so the save does not wait for the
  // player to close popups.
  MainController_autoSave::TrySave_LocalAndSever();
  if (result.foodResult) outgame::Ui().popup->Add(outgame_ui_popup_cookResult_InitData(std::move(*result.foodResult)));
  outgame_ui_advertise::TryShow_iap_package_stamina();
  if (result.rewardResult) outgame::ins->ShowReward(*result.rewardResult);
}

}  // namespace

DESCRIBE(outgame_ui_view_food_autoAdd, Observer_MultiRefresher, button_withSameTimeOnly, button_useStaminaAdd,
         obj_useStaminaAdd, obj_stamina_locked, obj_stamina_unlocked, obj_staminaAdd, text_stamian_unlockInfo,
         text_stamina_useAmount, text_stamina_add_useAmount, slider_stamina, pooler_currency, tutorial_panel,
         tutorial_currency, tutorial_sellSpeed, tutorial_autoAddButton, Show, Hide, OnClick_withSameTimeOnly,
         OnClick_useStaminaAdd, OnSlider, OnClick_AutoAdd);

void outgame_ui_view_food_autoAdd::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&Choices().OnChanged, &user.stamina->OnChanged, &user.goldLv->OnAnyElementChanged};
}

void outgame_ui_view_food_autoAdd::Enabled() {
  // Each opening starts with no stamina chosen.
  slider_stamina->SetValue(0);
  Observer_MultiRefresher::Enabled();
  AppServices::Play_SFX("outgame/sfx_wood_low");
  // The cells are built anew at each opening, one for each currency of the food type.
  pooler_currency.ClearAndPool(data::currency().Get_listOfType<data_currency_element_food>());
}

void outgame_ui_view_food_autoAdd::OnChanged() {
  UserData& user = *User::userData;
  button_withSameTimeOnly->selected = Choices().withSameTimeOnly;
  button_useStaminaAdd->selected = Choices().useStaminaAdd;

  const bool canSearch = user.unlockInfo->Get_IsUnlocked(kSearchUnlock);
  obj_stamina_locked->SetActive(!canSearch);
  obj_stamina_unlocked->SetActive(canSearch);
  obj_useStaminaAdd->SetActive(canSearch);
  // While the search is locked, only the lock and its text are drawn; the slider is left alone.
  if (!canSearch) {
    obj_stamina_locked->Get<ui_button>()->Set_Lock(Offers::NotYet(kSearchUnlock));
    const std::string& task = data::unlockInfo().ConditionOf(kSearchUnlock).unlockTask;
    return text_stamian_unlockInfo->SetText(UserData::Task::Get_Language_Short(task));
  }

  // With useStaminaAdd on, the slider reaches the total; otherwise it ends at the normal stamina.
  // With 30 normal and a total of 50, it goes to 50 or to 30.
  const int most = Choices().useStaminaAdd ? user.stamina->Get_totalStamina() : user.stamina->number;
  slider_stamina->SetBounds(0, static_cast<float>(most));
  // The split depends on the stamina held, so it is redrawn even if the slider has not moved.
  OnSlider();
}

void outgame_ui_view_food_autoAdd::OnSlider() {
  const int chosen = static_cast<int>(std::nearbyint(slider_stamina->GetValue()));
  // Normal stamina is used up first. With 30 held, choosing 40 gives 30 normal and 10 extra;
  // choosing 20 gives no extra, and its node is hidden.
  const int normal = std::clamp(chosen, 0, User::userData->stamina->number), extra = chosen - normal;
  text_stamina_useAmount->SetText(Format("{0:N0}", normal));
  obj_staminaAdd->SetActive(extra > 0);
  if (extra > 0) text_stamina_add_useAmount->SetText(Format("{0:N0}", extra));
}

void outgame_ui_view_food_autoAdd::OnClick_withSameTimeOnly() { Flip(Choices().withSameTimeOnly); }

void outgame_ui_view_food_autoAdd::OnClick_useStaminaAdd() { Flip(Choices().useStaminaAdd); }

void outgame_ui_view_food_autoAdd::OnClick_AutoAdd() {
  const int stamina = static_cast<int>(slider_stamina->GetValue());
  // Asked before the working display, so the player does not wait for nothing.
  if (!User::userData->food->AutoAddCalc(stamina)) return outgame::Ui().toast->Print_LanguageCode("food_cannotAdd");

  // The stamina is fixed at the click. The food is cooked even if the panel has gone by then; only
  // hiding it depends on the panel.
  const auto serve = [panel = Ref<outgame_ui_view_food_autoAdd>(this), stamina] {
    CookAndTell(stamina);
    if (panel) panel->Hide();
  };
  outgame::Ui().selector->Try_Show_Working(
      {.type = outgame_ui_selector_working_Type::cook, .action_onFinished = serve});
}

DESCRIBE(outgame_ui_view_food_autoAdd_currency_element, Observer_MultiRefresher, button, img_icon, OnClick);

void outgame_ui_view_food_autoAdd_currency_element::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&ColorPalette::OnChanged, &user.stage->OnAnyElementChanged, &Choices().OnChanged,
                &user.goldLv->OnAnyElementChanged};
}

void outgame_ui_view_food_autoAdd_currency_element::Initialize() {
  img_icon->SetSprite(myData()->icon());
  OnChanged();
}

void outgame_ui_view_food_autoAdd_currency_element::OnChanged() {
  const auto* stage = User::userData->stage->Get_element(myData()->stage());
  // The lock follows floor 0 of the ingredient's stage. Without a stage record, the lock is left
  // as it is.
  if (stage) button->Set_Lock(Offers::NotYet(*stage->myData->Get_FloorInfo(0)));
  button->selected = Choices().Get_currencyState(myData());
}

void outgame_ui_view_food_autoAdd_currency_element::OnClick() {
  // Read before the change, since both the sound and the new state are derived from the old one.
  const bool wasAllowed = Choices().Get_currencyState(myData());
  PlaySwitch(wasAllowed);
  Choices().Set_currencyState(myData(), !wasAllowed);
}
