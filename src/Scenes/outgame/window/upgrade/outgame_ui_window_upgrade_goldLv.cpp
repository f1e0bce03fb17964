/*
 * Fills the gold upgrade page with one card for each table row and keeps each card in step with
 * the player's level and gold. A level change redraws the whole card through OnChanged, which
 * stores the state and the next price; UpdateButton then compares those with the gold held, on
 * each frame as well. A click goes to the shared UpgradeLine::Buy.
 */
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_goldLv.h"

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/outgame/window/upgrade/UpgradeLine.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Progress/Task.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Widgets/ui_button.h"

using UpgradeLine::ShowText;

DESCRIBE(outgame_ui_window_upgrade_goldLv, Component, pooler);

void outgame_ui_window_upgrade_goldLv::Enabled() { pooler.ClearAndPool(data::goldLv().list()); }

DESCRIBE(outgame_ui_window_upgrade_goldLv_element, Observer_MultiRefresher, text_title, img_icon, text_lv,
         text_stat_now, text_stat_next, text_warn, button_upgrade, obj_needPrice, text_needprice, OnClick_Upgrade);

void outgame_ui_window_upgrade_goldLv_element::Set_refreshers() {
  userGoldLv = User::userData->goldLv->Get_element(myData());
  // Points at the live amount, so UpdateButton reads the current gold without a notification.
  gold = &User::userData->bigCurrency->gold()->number;
  refreshers = {&userGoldLv->OnChanged};
}

void outgame_ui_window_upgrade_goldLv_element::Initialize() {
  text_title->SetText(myData()->ToString_Title());
  img_icon->SetSprite(myData()->icon());
  OnChanged();
}

void outgame_ui_window_upgrade_goldLv_element::OnChanged() {
  const int lv = userGoldLv->lv;
  const auto& next = myData()->Get_LvInfo(lv + 1);
  canUpgradeState = userGoldLv->Get_CanUpgradeState();
  // Kept with canUpgradeState for UpdateButton, so both must be set before the call at the end.
  nextPrice = next.price;

  text_lv->SetText(Concat("Lv.", lv));
  // The current stat first appears at level 2; at level 1 only the next one can show.
  ShowText(*text_stat_now, lv >= 2, myData()->ToString_StatInfo(lv));
  ShowText(*text_stat_next, canUpgradeState != State::isMax,
           UpgradeLine::NextText(myData()->ToString_StatInfo(lv + 1)));
  ShowText(*text_warn, canUpgradeState != State::idle,
           canUpgradeState == State::isLocked ? UserData::Task::WhatOpens(next)
                                              : data_language::Get_element("global", "isMaxLv"));
  obj_needPrice->SetActive(canUpgradeState == State::idle);
  text_needprice->SetText(BigNumToString::ToString_BigNum(nextPrice));
  button_upgrade->Set_Lock(canUpgradeState == State::isLocked ? Offers::NotYet(next)
                           : canUpgradeState == State::idle   ? Offers::TooLittleOf("normal_gold")
                                                              : std::string());
  UpdateButton();
}

void outgame_ui_window_upgrade_goldLv_element::UpdateButton() {
  const bool payable = canUpgradeState == State::idle && *gold >= nextPrice;
  button_upgrade->interactable = payable;
  // shownPayable starts empty, which differs from both true and false, so the first call sets the
  // colour. Later it is set only on a change: with a price of 100, going from 90 to 95 gold does
  // nothing, reaching 100 recolours.
  if (std::exchange(shownPayable, payable) != payable) text_needprice->SetColor(Offers::PriceColor(payable));
}

void outgame_ui_window_upgrade_goldLv_element::OnClick_Upgrade() {
  UpgradeLine::Buy<outgame_ui_popup_goldUpgrade_InitData>(outgame_ui_selector_working_Type::goldLv, userGoldLv);
}
