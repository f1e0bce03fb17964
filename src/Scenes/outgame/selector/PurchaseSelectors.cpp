#include "Scenes/outgame/selector/PurchaseSelectors.h"

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/Shop/Daily.h"

using Purchase = outgame_ui_selector_purchase;
using BuyStamina = outgame_ui_selector_buyStamina;
using BuyTimeSkip = outgame_ui_selector_buyTimeSkip;
using BuyDailyTimeSkip = outgame_ui_selector_buyTimeSkipDailyPurchase;

namespace {

// A price of 0 is a mistake in the table, not a gift.
int Affordable(int held, int price) { return price > 0 ? held / price : 0; }

int Gems() { return User::userData->currency->gem()->number; }

int RoomForTickets() {
  const auto& tickets = *User::userData->currency->timeSkip();
  return tickets.myData->maxValue - tickets.number;
}

}  // namespace

void Purchase::Describe(Class<Purchase>& c) {
  c.Base<Observer_MultiRefresher_NeedInitialize>();
  c.Field("text_buyAmount", &Purchase::text_buyAmount);
  c.Field("text_needAmount", &Purchase::text_needAmount);
  c.Field("slider", &Purchase::slider);
  c.Method("OnSliderChanged", &Purchase::OnSliderChanged);
  c.Method("OnClick_OK", &Purchase::OnClick_OK);
  c.Method("On_Esc", &Purchase::On_Esc);
}

void Purchase::Initialize(const Value& value) {
  offerDateIndex.reset();
  if (!Accept(value)) return On_Esc();
  Observer_MultiRefresher_NeedInitialize::Initialize();
  slider->SetValue(1);
  OnChanged();
}

void Purchase::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.stamina->OnChanged, &user.currency->OnAnyElementChanged, &GlobalRefresher::OnDateIndexChanged};
}

void Purchase::OnChanged() {
  if (CheckDateIndex_GetExit()) return;
  const int most = MostBuyable();
  if (most < 1) return On_Esc();
  slider->SetBounds(0, static_cast<float>(most));
  OnSliderChanged();
}

bool Purchase::CheckDateIndex_GetExit() {
  if (!offerDateIndex || offerDateIndex == User::userData->Get_current_dateIndex()) return false;
  outgame::Ui().toast->Print_LanguageCode("dailyPurchase_cancel_dateIndexChanged");
  On_Esc();
  return true;
}

int Purchase::Amount() const { return static_cast<int>(slider->GetValue()); }

void Purchase::OnSliderChanged() {
  if (Amount() < 1) return slider->SetValue(1);  // which comes back here
  text_buyAmount->SetText(Format("{0:N0}", Amount()));
  text_needAmount->SetText(Format("{0:N0}", int64_t{price} * Amount()));
}

void Purchase::OnClick_OK() {
  if (CheckDateIndex_GetExit()) return;
  std::optional<RewardResult> bought = Buy(Amount());
  if (!bought) return;
  outgame::Ui().popup->Add(outgame_ui_popup_reward_InitData(std::move(*bought)));
  On_Esc();
}

REGISTER_CLASS(outgame_ui_selector_buyStamina);
void BuyStamina::Describe(Class<BuyStamina>& c) { c.Base<Purchase>(); }

bool BuyStamina::Accept(const Value& value) {
  const auto* initData = value.As<InitData>();
  if (!initData) return false;

  UserData& user = *User::userData;
  const data_global& global = data::global();
  const bool isDaily = initData->purchaseType == PurchaseType::dailyPurchase;
  price = isDaily ? global.dailyPurchase_staminaAdd_needGem : global.stamina_buy_price;
  maxValue = std::min(Affordable(Gems(), price), global.stamina_add_maxValue - user.stamina->number_additional);
  if (!isDaily) return true;

  offerDateIndex = initData->currentDateIndex;
  maxValue = std::min(maxValue, user.dailyPurchase->Get_StaminaAdd_PurchasableAmount_OnlyLimits(*offerDateIndex));
  return true;
}

std::optional<RewardResult> BuyStamina::Buy(int amount) {
  UserData& user = *User::userData;
  if (offerDateIndex) return user.dailyPurchase->Set_StaminaAdd_Purchase(amount, *offerDateIndex);
  return user.stamina->Add_Buy(amount);
}

REGISTER_CLASS(outgame_ui_selector_buyTimeSkip);
void BuyTimeSkip::Describe(Class<BuyTimeSkip>& c) {
  c.Base<Purchase>();
  c.Field("img_needIcon", &BuyTimeSkip::img_needIcon);
  c.Field("sprite_gem", &BuyTimeSkip::sprite_gem);
  c.Field("sprite_stamina", &BuyTimeSkip::sprite_stamina);
  c.Field("sprite_staminaAdd", &BuyTimeSkip::sprite_staminaAdd);
}

bool BuyTimeSkip::Accept(const Value& value) {
  using enum TimeSkipElementBuyType;
  const auto* initData = value.As<InitData>();
  if (!initData) return false;

  payWith = initData->timeSkipElementBuyType;
  price = payWith == Gem ? data::global().food_timeSkipPrice_gem : data::global().food_timeSkipPrice_stamina;
  img_needIcon->SetSprite(payWith == Gem ? sprite_gem : payWith == Stamina ? sprite_stamina : sprite_staminaAdd);
  return true;
}

int BuyTimeSkip::MostBuyable() const {
  using enum TimeSkipElementBuyType;
  const UserData::Stamina& stamina = *User::userData->stamina;
  int held = 0;
  if (payWith == Gem) held = Gems();
  if (payWith == Stamina) held = stamina.number;
  if (payWith == StaminaAdd) held = stamina.number_additional;
  return std::min(Affordable(held, price), RoomForTickets());
}

std::optional<RewardResult> BuyTimeSkip::Buy(int amount) {
  using enum TimeSkipElementBuyType;
  UserData::Currency& currency = *User::userData->currency;
  std::optional<UserData::Currency::Amounts> tickets;
  if (payWith == Gem) tickets = currency.Buy_TimeSkip_gem(amount);
  if (payWith == Stamina) tickets = currency.Buy_TimeSkip_stamina(amount);
  if (payWith == StaminaAdd) tickets = currency.Buy_TimeSkip_staminaAdd(amount);
  if (!tickets) return {};
  return RewardResult{.currency = *tickets};
}

REGISTER_CLASS(outgame_ui_selector_buyTimeSkipDailyPurchase);
void BuyDailyTimeSkip::Describe(Class<BuyDailyTimeSkip>& c) { c.Base<Purchase>(); }

bool BuyDailyTimeSkip::Accept(const Value& value) {
  const auto* initData = value.As<InitData>();
  if (!initData) return false;

  offerDateIndex = initData->currentDateIndex;
  price = data::global().dailyPurchase_timeSkip_needGem;
  const int leftToday = User::userData->dailyPurchase->Get_TimeSkip_PurchasableAmount_OnlyLimits(*offerDateIndex);
  maxValue = std::min({leftToday, Affordable(Gems(), price), RoomForTickets()});
  return true;
}

std::optional<RewardResult> BuyDailyTimeSkip::Buy(int amount) {
  return User::userData->dailyPurchase->Set_TimeSkip_Purchase(amount, *offerDateIndex);
}
