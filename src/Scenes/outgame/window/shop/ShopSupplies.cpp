/*
 * Sells stamina and time skips within the game, for gems, for stamina or as a free gift. OnChanged
 * redraws amounts and buttons from the user's data, while separate countdowns keep the time labels
 * current between those redraws. A click first checks for room and means of payment, answers a
 * failed check with a toast, and otherwise usually opens a selector that takes the purchase
 * further. The daily offers share one class, whose goods and window are fixed by a template for
 * each registered name.
 */
#include "Scenes/outgame/window/shop/ShopSupplies.h"

#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/window/shop/ShopProducts.h"
#include "Scenes/widgets/OnTheWay.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/Shop/API.h"
#include "User/Shop/Ads.h"
#include "User/Shop/Daily.h"
#include "User/Shop/IAP.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

UserData& Customer() { return *User::userData; }
const std::string& SupplyText(std::string_view code) { return data_language::Get_element("global", code); }
// Returns void, so a click handler can refuse and leave in one statement.
void Refuse(std::string_view toastCode) { outgame::Ui().toast->Print_LanguageCode(toastCode); }

void WriteInBrackets(engine::Text& label, Countdown& countdown, std::string_view code, TimeSpan left) {
  // The order matters: a hidden label returns before Ticked is asked, so its countdown does not
  // move on for a text that was not written. Callers therefore set the label's visibility first.
  if (!label.GetNode().IsActiveSelf() || !countdown.Ticked(left)) return;
  label.SetText(Concat("(", Format(SupplyText(code), Extension_TimeSpan::ToString_ShortLanguage(left)), ")"));
}

void WriteTimeToTomorrow(engine::Text& label, Countdown& countdown) {
  WriteInBrackets(label, countdown, "resetAfterTime", Customer().Get_tomorrow() - Customer().Get_time_calculated());
}

// Gives each pair of goods and window a class that can be constructed without arguments, though
// DailyOffer itself needs both.
template <DailyOffer::Goods kGoods, DailyOffer::Window kWindow>
class DailyOfferOf : public DailyOffer {
 public:
  FIELDS(DailyOffer);
  DailyOfferOf() : DailyOffer(kGoods, kWindow) {}
};

}  // namespace

DESCRIBE(outgame_ui_window_shop_shop, Observer_MultiRefresher, text_stamina, text_stamina_add, text_time,
         text_buy_price, button_buy, OnClick_free, OnClick_buy);

void outgame_ui_window_shop_shop::Set_refreshers() {
  refreshers = {&Customer().stamina->OnChanged, &Customer().currency->gem()->OnChanged, &Customer().ads->OnChanged};
}

void outgame_ui_window_shop_shop::OnChanged() {
  const UserData::Stamina& stamina = *Customer().stamina;
  text_stamina->SetText(Format("{0}<size=20> / {1}</size>", stamina.number, stamina.Get_max()));
  const int spare = stamina.number_additional;
  // Subtracts what OnTheWay still reports for this refresher: with 12 spare points and 5 on the
  // way, the label reads 7.
  text_stamina_add->SetText(Concat(spare - static_cast<int>(OnTheWay::Of(stamina.OnChanged, spare))));
  Set_BuyUI();
  // Starts a fresh countdown because the stamina may have changed, and WriteTimes writes nothing
  // unless Ticked agrees.
  untilFull = {};
  WriteTimes();
}

// The button stays on and the price white even when the player cannot pay or has no room;
// OnClick_buy checks both and says which one failed.
void outgame_ui_window_shop_shop::Set_BuyUI() {
  text_buy_price->SetText(Concat(Customer().stamina->Get_Buy_Pirce(1).second));
  button_buy->interactable = true;
  text_buy_price->SetColor({1, 1, 1, 1});
}

void outgame_ui_window_shop_shop::WriteTimes() {
  const UserData::Stamina& stamina = *Customer().stamina;
  // Full stamina counts as no time left, so the countdown also governs the text for the full
  // state.
  const TimeSpan left = stamina.isMax() ? TimeSpan() : stamina.Get_leftTime_total();
  if (!untilFull.Ticked(left)) return;

  const std::string each = Extension_TimeSpan::ToString_longLanguage(TimeSpan::FromSeconds(stamina.Get_needTime()));
  if (stamina.isMax()) return text_time->SetText(Format(SupplyText("staminaChargeInfo_full"), each));
  text_time->SetText(
      Format(SupplyText("staminaChargeInfo_charging"), Extension_TimeSpan::ToString_longLanguage(left), each));
}

void outgame_ui_window_shop_shop::OnClick_free() {
  UserData::Stamina& stamina = *Customer().stamina;
  const bool hasBought = Customer().api->Get_isPurchasedUser();
  // A player who has purchased before takes the rest of the free points in one go: with a maximum
  // of 5 and 2 already earned, there must be room for 3. Others ask for a single point.
  const int points = hasBought ? data::global().stamina_free_maxValue - stamina.free_earnNum : 1;
  if (!stamina.Can_Add_Additional(points)) return Refuse("stamina_add_isFull");

  if (!hasBought) {
    const auto noAdvert = [] {
      Refuse("ads_fail");
      Refuse("ads_notReady");
    };
    outgame::Ui().selector->Show_Warning({.text_code = "showAds_freeStamina", .action_ok = noAdvert});
  } else if (const auto gift = stamina.Add_Free_PurchasedUser()) {
    outgame::ins->ShowReward(*gift);
  }
}

// Nothing is paid here. Room is checked before gems, so a player who lacks both is told about the
// room, and the selector opens once both checks pass.
void outgame_ui_window_shop_shop::OnClick_buy() {
  const UserData::Stamina& stamina = *Customer().stamina;
  if (!stamina.Can_Add_Additional(1)) return Refuse("stamina_add_isFull");
  if (!Customer().currency->Can_Use(stamina.Get_Buy_Pirce(1))) return Refuse("gem_lack");
  outgame::Ui().selector->Open(
      "buyStamina", outgame_ui_selector_buyStamina_InitData{outgame_ui_selector_buyStamina_PurchaseType::normal});
}

DESCRIBE(outgame_ui_window_currency_stamina, outgame_ui_window_shop_shop, text_free_number, text_free_resetTime,
         button_free, text_add_free, text_free_coolTime, text_free_isMax, obj_free, obj_free_notice);

void outgame_ui_window_currency_stamina::Set_refreshers() {
  // Replaces the parent's list, so the sources that the parent's drawing needs, stamina and gems,
  // are named again.
  refreshers = {&Customer().stamina->OnChanged, &Customer().currency->gem()->OnChanged, &Customer().iap->OnChanged};
}

void outgame_ui_window_currency_stamina::OnChanged() {
  // Comes first because it decides which labels are visible, and the time texts are skipped for
  // hidden ones.
  Set_FreeUI();
  outgame_ui_window_shop_shop::OnChanged();
}

void outgame_ui_window_currency_stamina::Set_FreeUI() {
  const UserData::Stamina& stamina = *Customer().stamina;
  const int most = data::global().stamina_free_maxValue;
  const bool hasBought = Customer().api->Get_isPurchasedUser();
  const bool anyLeft = stamina.free_earnNum < most;
  // Earlier buyers have no cooldown. With a maximum of 5, 2 earned and 90 seconds of cooldown, a
  // buyer is ready while another player sees the cooldown; at 5 earned neither is ready and the
  // label for the maximum shows instead.
  const bool isReady = anyLeft && (hasBought || stamina.free_cooltime <= 0);

  obj_free->SetActive(hasBought);
  text_free_number->SetText(Concat(stamina.free_earnNum, "/", most));
  // Until something has been earned there is nothing to reset, so the time to tomorrow stays
  // hidden.
  text_free_resetTime->GetNode().SetActive(stamina.free_earnNum > 0);
  obj_free_notice->SetActive(isReady);
  button_free->interactable = isReady;
  text_add_free->SetText(SupplyText(hasBought ? "getReward" : "viewAds"));
  text_free_coolTime->GetNode().SetActive(anyLeft && !isReady);
  text_free_isMax->GetNode().SetActive(!anyLeft);
}

void outgame_ui_window_currency_stamina::WriteTimes() {
  outgame_ui_window_shop_shop::WriteTimes();
  // Each label has a countdown of its own, since a shared one would let the first label use up the
  // tick of the second.
  WriteTimeToTomorrow(*text_free_resetTime, untilReset);
  WriteInBrackets(*text_free_coolTime, untilFree, "remainingTime",
                  TimeSpan::FromSeconds(Customer().stamina->free_cooltime));
}

// Lists the members once for the four classes made from the template, which name DailyOffer as
// their base and add no fields.
void DailyOffer::Describe(Class<DailyOffer>& c) {
  c.Base<Observer_MultiRefresher>();
  MEMBERS(text_purchasedAmount, text_resetTime, obj_space, button_purchase, text_price, text_discount,
          OnClick_Purchase);
}

using outgame_ui_window_currency_stamina_daily = DailyOfferOf<DailyOffer::Goods::stamina, DailyOffer::Window::currency>;
using outgame_ui_window_currency_timeSkip_daily =
    DailyOfferOf<DailyOffer::Goods::timeSkip, DailyOffer::Window::currency>;
using outgame_ui_window_shop_stamina_daily = DailyOfferOf<DailyOffer::Goods::stamina, DailyOffer::Window::shop>;
using outgame_ui_window_shop_timeSkip_daily = DailyOfferOf<DailyOffer::Goods::timeSkip, DailyOffer::Window::shop>;
// The aliases are needed because the preprocessor would split a template argument list at its
// comma.
REGISTER_CLASS(outgame_ui_window_currency_stamina_daily);
REGISTER_CLASS(outgame_ui_window_currency_timeSkip_daily);
REGISTER_CLASS(outgame_ui_window_shop_stamina_daily);
REGISTER_CLASS(outgame_ui_window_shop_timeSkip_daily);

// Discount and price come from the global table alone and do not depend on the user, so they are
// written once and left out of OnChanged.
void DailyOffer::Created() {
  const data_global& global = data::global();
  text_discount->SetText(DiscountText(isStamina ? global.dailyPurchase_staminaAdd_discountRate
                                                : global.dailyPurchase_timeSkip_discountRate));
  text_price->SetText(
      Concat(isStamina ? global.dailyPurchase_staminaAdd_needGem : global.dailyPurchase_timeSkip_needGem));
}

void DailyOffer::Set_refreshers() {
  UserData& user = Customer();
  // The date index is among the sources because the limit is counted by day: when the day changes,
  // the amounts must be drawn again even if nothing was bought.
  refreshers = {&GlobalRefresher::OnDateIndexChanged,
                isStamina ? &user.stamina->OnChanged : &user.currency->OnAnyElementChanged,
                window == Window::shop ? &user.ads->OnChanged : &user.iap->OnChanged, &user.dailyPurchase->OnChanged};
}

void DailyOffer::OnChanged() {
  const UserData::DailyPurchase& bought = *Customer().dailyPurchase;
  const int today = Customer().Get_current_dateIndex();
  const int limit =
      isStamina ? data::global().dailyPurchase_staminaAdd_limit : data::global().dailyPurchase_timeSkip_limit;
  // Asks for what the limits alone still allow. Room and gems are left to OnClick_Purchase, so a
  // full store does not turn the button off.
  const int left = isStamina ? bought.Get_StaminaAdd_PurchasableAmount_OnlyLimits(today)
                             : bought.Get_TimeSkip_PurchasableAmount_OnlyLimits(today);
  // Shows what has been used, not what is left: a limit of 3 with 1 left reads 2/3, with the reset
  // time visible and the button on. With 0 left it reads 3/3 and the button is off.
  text_purchasedAmount->SetText(Format("{0}/{1}", limit - left, limit));
  text_resetTime->GetNode().SetActive(left < limit);
  obj_space->SetActive(left >= 1);
  button_purchase->interactable = left >= 1;
  // Comes after SetActive, so a label that has just appeared gets its time now and not in a later
  // frame.
  WriteTimeToTomorrow(*text_resetTime, untilReset);
}

void DailyOffer::Frame() { WriteTimeToTomorrow(*text_resetTime, untilReset); }

// Checks room first and then the gems for one unit, each with its own toast. The current date
// index goes along to the selector, which ties the request to the day of the click.
void DailyOffer::OnClick_Purchase() {
  UserData& user = Customer();
  if (isStamina && !user.stamina->Can_Add_Additional(1)) return Refuse("stamina_add_isFull");
  if (!isStamina && !user.currency->timeSkip()->Can_Add(1)) return Refuse("timeSkip_isFull");
  const CurrencyAmount cost = isStamina ? data::global().Get_DailyPurchase_Stamina_NeedCurrency(1)
                                        : data::global().Get_DailyPurchase_TimeSkip_NeedCurrency(1);
  if (!user.currency->Can_Use(cost)) return Refuse("gem_lack");

  const int today = user.Get_current_dateIndex();
  outgame_ui_selector& selector = *outgame::Ui().selector;
  if (isStamina) {
    using enum outgame_ui_selector_buyStamina_PurchaseType;
    selector.Open("buyStamina", outgame_ui_selector_buyStamina_InitData{dailyPurchase, today});
  } else {
    selector.Open("buyTimeSkipDailyPurchase", outgame_ui_selector_buyTimeSkipDailyPurchase_InitData{today});
  }
}

DESCRIBE(outgame_ui_window_currency_timeSkip_element, Component, type, number, img_gem, img_stamina, img_staminaAdd,
         text_needNum, OnClick);

// The price of a single time skip. Anything but Gem uses the stamina price, so ordinary and
// additional stamina cost the same.
int outgame_ui_window_currency_timeSkip_element::Price() const {
  return type == TimeSkipElementBuyType::Gem ? data::global().food_timeSkipPrice_gem
                                             : data::global().food_timeSkipPrice_stamina;
}

void outgame_ui_window_currency_timeSkip_element::Enabled() {
  using enum TimeSkipElementBuyType;
  img_gem->GetNode().SetActive(type == Gem);
  img_stamina->GetNode().SetActive(type == Stamina);
  img_staminaAdd->GetNode().SetActive(type == StaminaAdd);
  // The label shows the total for this element: 3 time skips at a price of 20 read 60.
  text_needNum->SetText(Concat(Price() * number));
}

void outgame_ui_window_currency_timeSkip_element::OnClick() {
  using enum TimeSkipElementBuyType;
  UserData& user = Customer();
  if (!user.currency->timeSkip()->Can_Add(number)) return Refuse("timeSkip_isFull");
  if (type == Gem && user.currency->gem()->number < Price()) return Refuse("gem_lack");
  if (type == Stamina && user.stamina->number < Price()) return Refuse("stamina_lack");
  if (type == StaminaAdd && user.stamina->number_additional < Price()) return Refuse("stamina_add_lack");
  outgame::Ui().selector->Open("buyTimeSkip", outgame_ui_selector_buyTimeSkip_InitData{type});
}

// Behaves just like its parent and exists to register it under a second name for the other shop
// window.
class outgame_ui_window_shop_timeSkip_element : public outgame_ui_window_currency_timeSkip_element {
 public:
  FIELDS(outgame_ui_window_currency_timeSkip_element);
};
REGISTER_CLASS(outgame_ui_window_shop_timeSkip_element);

// These two only mark their pages, whose elements do the work.
class outgame_ui_window_currency_timeSkip : public Component {
 public:
  FIELDS(Component);
};
REGISTER_CLASS(outgame_ui_window_currency_timeSkip);

class outgame_ui_window_currency_starter : public Component {
 public:
  FIELDS(Component);
};
REGISTER_CLASS(outgame_ui_window_currency_starter);
