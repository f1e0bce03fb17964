/*
 * Runs a shared "how many" purchase dialog and three variants of it. On opening, the variant's
 * Accept reads the record and sets the price; the base then sets the slider to 1 and bounds it by
 * MostBuyable, closing if that is below 1. Later changes of stamina, currency or day go through
 * the same bounding step. On confirmation the base hands the amount to the variant's Buy and shows
 * what came back. A set offerDateIndex marks a daily offer, and the base compares it with the
 * current day before it refreshes or buys.
 */
#include "Scenes/outgame/selector/PurchaseSelectors.h"

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/Shop/Daily.h"

namespace {

// A price of 0 is a mistake in the table, not a gift.
int Affordable(int held, int price) { return price > 0 ? held / price : 0; }

int Gems() { return User::userData->currency->gem()->number; }

// With a maximum of 99 and 95 held there is room for 4. At the maximum it is 0 and above it
// negative; both end below 1 in OnChanged, which closes the dialog.
int RoomForTickets() {
  const auto& tickets = *User::userData->currency->timeSkip();
  return tickets.myData->maxValue - tickets.number;
}

}  // namespace

void outgame_ui_selector_purchase::Describe(Class<outgame_ui_selector_purchase>& c) {
  c.Base<Observer_MultiRefresher_NeedInitialize>();
  MEMBERS(text_buyAmount, text_needAmount, slider, OnSliderChanged, OnClick_OK, On_Esc);
}

void outgame_ui_selector_purchase::Initialize(const Value& value) {
  // The dialog can be opened again, and a day left over from a daily offer would send an ordinary
  // stamina purchase down the daily path in Buy.
  offerDateIndex.reset();
  // Accept has to come first, because OnChanged works with the price and limit it sets. If it
  // refuses, the dialog closes before the base is initialized.
  if (!Accept(value)) return On_Esc();
  Observer_MultiRefresher_NeedInitialize::Initialize();
  slider->SetValue(1);
  OnChanged();
}

void outgame_ui_selector_purchase::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.stamina->OnChanged, &user.currency->OnAnyElementChanged, &GlobalRefresher::OnDateIndexChanged};
}

void outgame_ui_selector_purchase::OnChanged() {
  if (CheckDateIndex_GetExit()) return;
  const int most = MostBuyable();
  if (most < 1) return On_Esc();
  // The lower bound is 0 although nobody can buy 0: the slider then still has a range when most is
  // 1, and OnSliderChanged turns 0 back into 1.
  slider->SetBounds(0, static_cast<float>(most));
  // Called by hand, since the new bounds may leave the value where it was and the texts must still
  // be written.
  OnSliderChanged();
}

bool outgame_ui_selector_purchase::CheckDateIndex_GetExit() {
  // No offer day means a purchase that does not expire. An offer opened on day 120 and refreshed
  // on day 121 gets the toast, closes, and returns true so that the caller stops.
  if (!offerDateIndex || offerDateIndex == User::userData->Get_current_dateIndex()) return false;
  outgame::Ui().toast->Print_LanguageCode("dailyPurchase_cancel_dateIndexChanged");
  On_Esc();
  return true;
}

int outgame_ui_selector_purchase::Amount() const { return static_cast<int>(slider->GetValue()); }

void outgame_ui_selector_purchase::OnSliderChanged() {
  if (Amount() < 1) return slider->SetValue(1);  // which comes back here
  text_buyAmount->SetText(Format("{0:N0}", Amount()));
  // Multiplied in 64 bits: 50,000 pieces at 50,000 each make 2,500,000,000, which is more than a
  // 32-bit int holds.
  text_needAmount->SetText(Format("{0:N0}", int64_t{price} * Amount()));
}

void outgame_ui_selector_purchase::OnClick_OK() {
  // Checked at the click as well as on refresh, so that Buy is not called with a day that is
  // already over.
  if (CheckDateIndex_GetExit()) return;
  const auto bought = Buy(Amount());
  if (!bought) return;
  outgame::ins->ShowReward(*bought);
  On_Esc();
}

DESCRIBE(outgame_ui_selector_buyStamina, outgame_ui_selector_purchase);

bool outgame_ui_selector_buyStamina::Accept(const Value& value) {
  const auto* initData = value.As<InitData>();
  if (!initData) return false;

  UserData& user = *User::userData;
  const data_global& global = data::global();
  const bool isDaily = initData->purchaseType == PurchaseType::dailyPurchase;
  price = isDaily ? global.dailyPurchase_staminaAdd_needGem : global.stamina_buy_price;
  // The smaller of what the gems pay for and what still fits. With 500 gems at 30 each, 16 could
  // be paid for; with a cap of 10 and 4 already held only 6 fit, so the maximum is 6.
  maxValue = std::min(Affordable(Gems(), price), global.stamina_add_maxValue - user.stamina->number_additional);
  if (!isDaily) return true;

  offerDateIndex = initData->currentDateIndex;
  maxValue = std::min(maxValue, user.dailyPurchase->Get_StaminaAdd_PurchasableAmount_OnlyLimits(*offerDateIndex));
  return true;
}

std::optional<RewardResult> outgame_ui_selector_buyStamina::Buy(int amount) {
  UserData& user = *User::userData;
  // The offer day doubles as the mark of a daily purchase; Accept leaves it empty for the ordinary
  // one.
  if (offerDateIndex) return user.dailyPurchase->Set_StaminaAdd_Purchase(amount, *offerDateIndex);
  return user.stamina->Add_Buy(amount);
}

DESCRIBE(outgame_ui_selector_buyTimeSkip, outgame_ui_selector_purchase, img_needIcon, sprite_gem, sprite_stamina,
         sprite_staminaAdd);

bool outgame_ui_selector_buyTimeSkip::Accept(const Value& value) {
  using enum TimeSkipElementBuyType;
  const auto* initData = value.As<InitData>();
  if (!initData) return false;

  payWith = initData->timeSkipElementBuyType;
  // Both kinds of stamina share one price; only gems have their own.
  price = payWith == Gem ? data::global().food_timeSkipPrice_gem : data::global().food_timeSkipPrice_stamina;
  img_needIcon->SetSprite(payWith == Gem ? sprite_gem : payWith == Stamina ? sprite_stamina : sprite_staminaAdd);
  return true;
}

int outgame_ui_selector_buyTimeSkip::MostBuyable() const {
  using enum TimeSkipElementBuyType;
  const UserData::Stamina& stamina = *User::userData->stamina;
  // Stays 0 for a way of paying that none of the lines below knows, which makes the maximum 0 and
  // closes the dialog.
  int held = 0;
  if (payWith == Gem) held = Gems();
  if (payWith == Stamina) held = stamina.number;
  if (payWith == StaminaAdd) held = stamina.number_additional;
  return std::min(Affordable(held, price), RoomForTickets());
}

std::optional<RewardResult> outgame_ui_selector_buyTimeSkip::Buy(int amount) {
  using enum TimeSkipElementBuyType;
  UserData::Currency& currency = *User::userData->currency;
  std::optional<UserData::Currency::Amounts> tickets;
  if (payWith == Gem) tickets = currency.Buy_TimeSkip_gem(amount);
  if (payWith == Stamina) tickets = currency.Buy_TimeSkip_stamina(amount);
  if (payWith == StaminaAdd) tickets = currency.Buy_TimeSkip_staminaAdd(amount);
  if (!tickets) return {};
  // The purchase returns bare currency amounts; wrapped like this they can be shown by the base as
  // a reward.
  return RewardResult{.currency = *tickets};
}

DESCRIBE(outgame_ui_selector_buyTimeSkipDailyPurchase, outgame_ui_selector_purchase);

bool outgame_ui_selector_buyTimeSkipDailyPurchase::Accept(const Value& value) {
  const auto* initData = value.As<InitData>();
  if (!initData) return false;

  offerDateIndex = initData->currentDateIndex;
  price = data::global().dailyPurchase_timeSkip_needGem;
  const int leftToday = User::userData->dailyPurchase->Get_TimeSkip_PurchasableAmount_OnlyLimits(*offerDateIndex);
  // The tightest of three limits: with 5 left today, 100 gems at 30 each (3) and room for 10, the
  // maximum is 3.
  maxValue = std::min({leftToday, Affordable(Gems(), price), RoomForTickets()});
  return true;
}

std::optional<RewardResult> outgame_ui_selector_buyTimeSkipDailyPurchase::Buy(int amount) {
  return User::userData->dailyPurchase->Set_TimeSkip_Purchase(amount, *offerDateIndex);
}
