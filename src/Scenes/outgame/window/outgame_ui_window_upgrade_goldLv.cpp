/*
 * Fills a page with one card for each row of the goldLv table and keeps each card in step with the
 * user's level in it. A card looks up its user data in `Set_refreshers`, draws itself in
 * `OnChanged`, and leaves the question of whether the price can be paid to `UpdateButton`. A click
 * goes through the shared `UpgradeLine::Buy`.
 */
#include "Scenes/outgame/window/outgame_ui_window_upgrade_goldLv.h"

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/outgame/window/UpgradeLine.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Progress/Task.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Widgets/ui_button.h"

using Page = outgame_ui_window_upgrade_goldLv;
using Card = outgame_ui_window_upgrade_goldLv_element;
using UpgradeLine::ShowText;

REGISTER_CLASS(outgame_ui_window_upgrade_goldLv);
void Page::Describe(Class<Page>& c) {
  c.Base<Component>();
  c.Field("pooler", &Page::pooler);
}

void Page::Enabled() { pooler.ClearAndPool(data::goldLv().list()); }

REGISTER_CLASS(outgame_ui_window_upgrade_goldLv_element);
void Card::Describe(Class<Card>& c) {
  c.Base<Observer_MultiRefresher>();
  c.Field("text_title", &Card::text_title);
  c.Field("img_icon", &Card::img_icon);
  c.Field("text_lv", &Card::text_lv);
  c.Field("text_stat_now", &Card::text_stat_now);
  c.Field("text_stat_next", &Card::text_stat_next);
  c.Field("text_warn", &Card::text_warn);
  c.Field("button_upgrade", &Card::button_upgrade);
  c.Field("obj_needPrice", &Card::obj_needPrice);
  c.Field("text_needprice", &Card::text_needprice);
  c.Method("OnClick_Upgrade", &Card::OnClick_Upgrade);
}

void Card::Set_refreshers() {
  userGoldLv = User::userData->goldLv->Get_element(myData());
  // A pointer to the live number, so `UpdateButton` compares with the present gold. Only the level
  // is in the refreshers: a change of gold alone does not bring `OnChanged`.
  gold = &User::userData->bigCurrency->gold()->number;
  refreshers = {&userGoldLv->OnChanged};
}

void Card::Initialize() {
  text_title->SetText(myData()->ToString_Title());
  img_icon->SetSprite(myData()->icon());
  OnChanged();
}

void Card::OnChanged() {
  const int lv = userGoldLv->lv;
  // Asked for before the state is known, so at the top level too, where lv + 1 lies past the last
  // one.
  const auto& next = myData()->Get_LvInfo(lv + 1);
  canUpgradeState = userGoldLv->Get_CanUpgradeState();
  nextPrice = next.price;

  text_lv->SetText(Concat("Lv.", lv));
  ShowText(*text_stat_now, lv >= 2, myData()->ToString_StatInfo(lv));
  ShowText(*text_stat_next, canUpgradeState != State::isMax,
           UpgradeLine::NextText(myData()->ToString_StatInfo(lv + 1)));
  ShowText(*text_warn, canUpgradeState != State::idle,
           canUpgradeState == State::isLocked ? UserData::Task::Get_Language(next.unlockTask)
                                              : data_language::Get_element("global", "isMaxLv"));
  obj_needPrice->SetActive(canUpgradeState == State::idle);
  text_needprice->SetText(BigNumToString::ToString_BigNum(nextPrice));
  // Comes last, as it reads the `canUpgradeState` and `nextPrice` that were set above.
  UpdateButton();
}

void Card::UpdateButton() {
  const bool payable = canUpgradeState == State::idle && *gold >= nextPrice;
  button_upgrade->interactable = payable;
  // The colour is set only when the answer flips. With a price of 100, going from 90 gold to 100
  // recolours the text once, and going on to 110 leaves it alone.
  if (std::exchange(shownPayable, payable) != payable) text_needprice->SetColor(UpgradeLine::PriceColor(payable));
}

void Card::OnClick_Upgrade() {
  UpgradeLine::Buy<outgame_ui_popup_goldUpgrade_InitData>(outgame_ui_selector_working_Type::goldLv, userGoldLv);
}
