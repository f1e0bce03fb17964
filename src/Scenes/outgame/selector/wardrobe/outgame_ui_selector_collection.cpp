/*
 * Shows one collection card with its level, copies, options and upgrade button, and starts the
 * upgrade. Set_refreshers finds the user's record of the card, which the drawing methods
 * dereference, so it has to run before them. The dialog watches that record and the currency that
 * pays for missing copies, and a change in either redraws the level, the options and the button.
 * The upgrade itself waits behind the working dialog and ends in a popup or, on an error, a toast.
 */
#include "Scenes/outgame/selector/wardrobe/outgame_ui_selector_collection.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

// The currency has to exist in the user's data, because the pointer is dereferenced at once.
UserData::Currency::Element& Polish() { return *User::userData->currency->Get_element("normal_collection"); }

}  // namespace

DESCRIBE(outgame_ui_selector_collection, Observer_MultiRefresher, text_title, text_unlocked_lv, text_unlocked_ownAmount,
         text_button_price, obj_card_locked, obj_card_unlocked, obj_locked_lvInfo, obj_unlocked_lvInfo,
         obj_button_withPrice, obj_button_free, img_card_icon_locked, img_card_icon_unlocked,
         img_unlocked_ownAmount_fill, pooler_StatInfo, button_upgrade, OnClick_Upgrade);

void outgame_ui_selector_collection::Set_refreshers() {
  userCollection = User::userData->collection->Get_element(myData());
  refreshers = {&userCollection->OnChanged, &Polish().OnChanged};
}

// Name and icons depend on the card alone and are set here; what changes with level, copies or
// currency belongs in OnChanged.
void outgame_ui_selector_collection::Initialize() {
  text_title->SetText(myData()->ToString_name());
  img_card_icon_locked->SetSprite(myData()->icon());
  img_card_icon_unlocked->SetSprite(myData()->icon());
  OnChanged();
}

void outgame_ui_selector_collection::OnChanged() {
  const auto& card = *userCollection;
  // Level 0 means that the card hasn't been made yet. The locked and unlocked nodes get opposite
  // states, so one set shows at a time.
  const bool isLocked = card.lv < 1;
  obj_card_locked->SetActive(isLocked);
  obj_locked_lvInfo->SetActive(isLocked);
  obj_card_unlocked->SetActive(!isLocked);
  obj_unlocked_lvInfo->SetActive(!isLocked);
  text_unlocked_lv->SetText(Concat("Lv.", card.lv));
  text_unlocked_ownAmount->SetText(card.Get_IsMaxLv() ? "MAX"
                                                      : Concat(card.ownAmount, " / ", card.Get_NeedAmount_Upgrade()));
  img_unlocked_ownAmount_fill->SetFillAmount(Offers::ShareOfNextLevel(card));

  std::vector<Value> options;
  // Options are numbered from 1 without gaps: the loop stops at the first missing index, so an
  // option 5 after a missing 4 would not be listed. Each element gets a pointer to the user's
  // record, not a copy of it.
  for (int index = 1; myData()->IsExistOption(index); ++index)
    options.emplace_back(outgame_ui_selector_collection_statInfoElement::InitData{&card, index});
  pooler_StatInfo.ClearAndPool(options);
  DrawButton();
}

void outgame_ui_selector_collection::DrawButton() {
  const bool canRise = !userCollection->Get_IsMaxLv();
  // Enough copies make the upgrade free, whatever the balance. With too few, the price is shown
  // and the button depends on whether the currency covers it.
  const bool isFree = userCollection->Get_IsOwnAmountFull();
  // At the highest level there is no next price to ask for; 0 stands in, the button is hidden and
  // its price text stays empty.
  const int price = canRise ? userCollection->Get_NeedCurrencyAmount_Upgrade() : 0;
  const bool isAffordable = Polish().Can_Use(price);
  button_upgrade->GetNode().SetActive(canRise);
  Offers::ShowPayable(*button_upgrade, canRise && (isFree || isAffordable), "normal_collection");
  obj_button_free->SetActive(isFree);
  obj_button_withPrice->SetActive(canRise && !isFree);
  text_button_price->SetText(canRise ? Concat(price) : "");
  text_button_price->SetColor(Offers::PriceColor(isAffordable));
}

void outgame_ui_selector_collection::OnClick_Upgrade() {
  using Card = UserData::Collection::Element;
  using enum outgame_ui_selector_working_Type;
  LogInfo(myData()->name, "UPGRADE");
  // Captures the row and not this dialog, which may show another card by the time the work ends.
  // The user's element is looked up again then.
  const auto upgrade = [row = myData()] {
    const Card::ErrorType error = User::userData->collection->Get_element(row)->Set_Upgrade();
    // Set_Upgrade has the last word, since the state may have changed since the click; an error
    // skips the popup.
    if (error != Card::ErrorType::None) return outgame::Ui().toast->Print_LanguageCode(Card::Get_ErrorText(error));
    outgame::Ui().popup->Add(outgame_ui_popup_collection_InitData(row, true));
  };
  // The level at the click picks the play: from 0 the card is made, from 1 on it is upgraded.
  outgame::Ui().selector->Try_Show_Working(
      {.type = userCollection->lv == 0 ? collection_making : collection_upgrading, .action_onFinished = upgrade});
}

DESCRIBE(outgame_ui_selector_collection_statInfoElement, Component, statInfo_locked_alpha, obj_statInfo_unlockedLv,
         text_statInfo_unlockedLv, text_statInfo_info);

void outgame_ui_selector_collection_statInfoElement::Initialize(const Value& value) {
  const auto* option = value.As<InitData>();
  if (!option) return;
  const data_collection_element& row = *option->userCollection->myData;
  const int lv = option->userCollection->lv, opensAt = row.Get_OptionUnlockedLv(option->optionIndex);
  obj_statInfo_unlockedLv->SetActive(lv < opensAt);
  // The group's alpha fades the whole element, so its node has to carry a CanvasGroup.
  GetNode().Get<engine::CanvasGroup>()->alpha = lv < opensAt ? statInfo_locked_alpha : 1;
  text_statInfo_unlockedLv->SetText(opensAt < 1 ? "" : Concat("Lv ", opensAt));
  // A closed option is described at the level that opens it, an open one at the card's level. If
  // it opens at 5, a card at 3 gives max(5, 3) = 5 and false, and a card at 7 gives 7 and true. A
  // card at level 0 passes false even for an option that opens at 0.
  text_statInfo_info->SetText(row.Get_StatInfo(option->optionIndex, std::max(opensAt, lv), lv != 0 && lv >= opensAt));
}
