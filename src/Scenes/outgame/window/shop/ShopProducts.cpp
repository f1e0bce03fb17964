/*
 * Draws the products sold for money and the page that lists what the player holds of each
 * currency. Texts that depend on the product alone are written when an element is initialised or
 * enabled, and OnChanged follows the purchase record to decide what can still be bought. Purchases
 * go through Store::Buy, while the gem package also has a daily gift that is taken from the user's
 * record and shown as a reward. Lists are built once, kept by their window and handed to a pooler.
 */
#include "Scenes/outgame/window/shop/ShopProducts.h"

#include <algorithm>

#include "Data/Economy/Currency.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/window/shop/Store.h"
#include "Scenes/widgets/RewardPopupData.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Shop/Ads.h"
#include "User/Shop/IAP.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Time/UnixTime.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

constexpr int kGemPackageDays = 28, kDaysInARow = 14;

UserData::IAP& Purchases() { return *User::userData->iap; }
const std::string& ProductText(std::string_view code) { return data_language::Get_element("iap", code); }

}  // namespace

// The wording and the number format sit in the language table's pattern, so the rate is passed on
// unchanged.
std::string DiscountText(float discount) { return Format(ProductText("discount"), discount); }

DESCRIBE(outgame_ui_window_currency_gem, Observer_MultiRefresher, text_package_title, text_package_info,
         text_package_left, image_package_days, image_package_today, button_package, text_package_price,
         obj_package_discount, text_package_discount, text_package_reward, text_package_coolTime, obj_package_notice,
         pooler, OnClick_Package);

const data_iap_element* outgame_ui_window_currency_gem::package_gem() { return data::iap().Get_element("package_gem"); }

// Filled on the first call and reused after that. The order of the names is the order in which the
// pooler receives the bundles.
const std::vector<const data_iap_element*>& outgame_ui_window_currency_gem::iapList() {
  if (_iapList.empty()) {
    for (const char* name : {"gem_00", "gem_01", "gem_02", "gem_03"}) _iapList.push_back(data::iap().Get_element(name));
  }
  return _iapList;
}

void outgame_ui_window_currency_gem::Set_refreshers() {
  refreshers = {&Purchases().OnChanged, &User::userData->ads->OnChanged};
}

void outgame_ui_window_currency_gem::OnChanged() {
  const int daysLeft = Purchases().package_gem;
  text_package_title->SetText(ProductText("package_gem"));
  text_package_info->SetText(ProductText("package_gem_info"));
  text_package_left->SetText(
      daysLeft < 1 ? "" : Format(data_language::Get_element("global", "daysLeft"), daysLeft, kGemPackageDays));

  const bool canBuy = Purchases().Can_Purchase(package_gem());
  // Buying takes precedence, so at most one of the two flags is true. With both false the button
  // is off, which WriteCoolTime takes as the sign to count down to the next gift.
  const bool canCollect = !canBuy && Purchases().Can_Receive_package_gem();
  button_package->interactable = canBuy || canCollect;
  obj_package_discount->SetActive(canBuy);
  text_package_price->GetNode().SetActive(canBuy);
  text_package_reward->GetNode().SetActive(canCollect);
  obj_package_notice->SetActive(canCollect);
  Store::ShowPrice(*package_gem(), *button_package, *text_package_price);
  // Must follow ShowPrice, which is handed the same button: a button that serves for collecting is
  // not to look pale on account of the price.
  if (!canBuy) button_package->isPale = false;
  // With 11 days left, 28 - 11 = 17 days count as collected. With none left the count is 0 and not
  // 28, so the rows are empty when no package is running.
  DrawDays(daysLeft < 1 ? 0 : kGemPackageDays - daysLeft, canCollect);
  text_package_discount->SetText(DiscountText(package_gem()->discount));
  WriteCoolTime();
  pooler.ClearAndPool(iapList());
}

// A square for each day. What glows below the collected ones shows as the next square.
void outgame_ui_window_currency_gem::DrawDays(int collected, bool canCollect) {
  // Each row takes up to 14 days and leaves the rest to the next: 17 days fill the first row and
  // 3/14 of the second. The clamp matters in both directions, as 5 days leave -9 for the second
  // row, which must draw as 0.
  const auto draw = [](const std::vector<Ref<engine::Image>>& rows, int days) {
    for (const auto& row : rows) {
      row->SetFillAmount(static_cast<float>(std::clamp(days, 0, kDaysInARow)) / kDaysInARow);
      days -= kDaysInARow;
    }
  };
  draw(image_package_days, collected);
  // The flag adds one day when a gift is waiting: after 17 collected days this layer fills 4/14 of
  // the second row, one square more than the layer above.
  draw(image_package_today, collected + canCollect);
}

// Runs each frame as well as from OnChanged. A button that can be pressed has nothing to wait for,
// so the interactable state must be set before this is called.
void outgame_ui_window_currency_gem::WriteCoolTime() {
  if (button_package->interactable) return;
  // The next gift belongs to the day after the last one: collected on day index 100, it is due at
  // the time of index 101.
  const DateTime next = DateIndex::DateIndexToDateTime(Purchases().package_gem_earnDateIndex + 1);
  const DateTime now = User::userData->Get_time_calculated();
  if (next <= now) {
    // The wait is over, so the window is marked as changed instead of writing a time of zero or
    // less.
    changed = true;
  } else if (coolTime.Ticked(next - now)) {
    text_package_coolTime->SetText(Concat(Extension_TimeSpan::ToString_ShortLanguage(next - now), " ",
                                          data_language::Get_element("global", "remaining")));
  }
}

// One button serves both purposes, and the conditions are asked again in the same order as in
// OnChanged, so a click does what the button shows.
void outgame_ui_window_currency_gem::OnClick_Package() {
  if (Purchases().Can_Purchase(package_gem())) return Store::Buy("package_gem");
  if (!Purchases().Can_Receive_package_gem()) return;
  // The result may be empty, in which case no reward popup opens.
  if (const auto gems = Purchases().Receive_package_gem()) outgame::ins->ShowReward(*gems);
}

DESCRIBE(outgame_ui_window_currency_gem_element, Observer_MultiRefresher, text_title, text_number, text_price,
         obj_discount, text_discount, img_icon, button, OnClick);

void outgame_ui_window_currency_gem_element::Set_refreshers() { refreshers = {&Purchases().OnChanged}; }

void outgame_ui_window_currency_gem_element::Initialize() {
  const data_iap_element& product = *myData();
  const std::optional<int> gems = product.rewards.Get_CurruncyValue("normal_gem");
  text_title->SetText(ProductText(product.name));
  // A product without normal gems gets an empty text, which also clears what a reused element
  // showed before.
  text_number->SetText(gems ? Format("{0:N0}", *gems) : "");
  Store::ShowPrice(product, *button, *text_price);
  img_icon->SetSprite(product.icon());
  obj_discount->SetActive(product.discount > 0);
  text_discount->SetText(DiscountText(product.discount));
  // The product's texts are written once above; the button also depends on past purchases, so it
  // has a method that can run again alone.
  OnChanged();
}

void outgame_ui_window_currency_gem_element::OnChanged() { button->interactable = Purchases().Can_Purchase(myData()); }

void outgame_ui_window_currency_gem_element::OnClick() { Store::Buy(myData()->name); }

void outgame_ui_window_currency_iapElement::SubItem::Describe(Class<SubItem>& c) {
  MEMBERS(OPTIONAL(obj), OPTIONAL(text_value));
}

// An empty optional compares as not greater than 0, so a missing amount hides the line just as 0
// does. A template that supplies obj must supply text_value too, since a positive amount is
// written without a further check.
void outgame_ui_window_currency_iapElement::SubItem::Apply(std::optional<double> amount) const {
  if (!obj) return;
  obj->SetActive(amount > 0);
  if (amount > 0) text_value->SetText(Format("{0}", *amount));
}

DESCRIBE(outgame_ui_window_currency_iapElement, Observer_MultiRefresher, packageName, text_title, OPTIONAL(text_info),
         item_normal_gem, item_stamina, item_normal_timeSkip, item_skin_hero, item_skin_town, item_normal_ether,
         item_normal_mining, button_package, text_package_price, text_discount, OnClick);

void outgame_ui_window_currency_iapElement::Set_refreshers() { refreshers = {&Purchases().OnChanged}; }

// Fills the lines from the reward each time the package is enabled. An unknown packageName leaves
// the template's own texts in place, and OnChanged keeps its button off.
void outgame_ui_window_currency_iapElement::Enabled() {
  Observer_MultiRefresher::Enabled();
  const data_iap_element* product = data::iap().Get_element(packageName);
  if (!product) return;

  const RewardItem& reward = product->rewards;
  Store::ShowPrice(*product, *button_package, *text_package_price);
  item_normal_gem.Apply(reward.Get_CurruncyValue("normal_gem"));
  item_normal_ether.Apply(reward.Get_BigCurruncyValue("normal_ether"));
  item_normal_mining.Apply(reward.Get_BigCurruncyValue("normal_mining"));
  item_stamina.Apply(reward.stamina);
  item_normal_timeSkip.Apply(reward.Get_CurruncyValue("normal_timeSkip"));
  item_skin_hero.Apply(reward.Get_CurruncyValue("skin_hero"));
  item_skin_town.Apply(reward.Get_CurruncyValue("skin_town"));
  text_title->SetText(ProductText(packageName));
  if (text_info) text_info->SetText(ProductText(packageName + "_info"));
  text_discount->SetText(DiscountText(product->discount));
}

void outgame_ui_window_currency_iapElement::OnChanged() {
  const data_iap_element* product = data::iap().Find(packageName);
  button_package->interactable = product && Purchases().Can_Purchase(product);
}

void outgame_ui_window_currency_iapElement::OnClick() { Store::Buy(packageName); }

DESCRIBE(outgame_ui_window_currency_package, Observer, sortPackageOrder, package_s2, package_fishTrap);

Refresher* outgame_ui_window_currency_package::refresher() { return &Purchases().OnChanged; }

void outgame_ui_window_currency_package::OnChanged() {
  // The fish trap package is offered only while stat_fishing is set in the user's ads data.
  package_fishTrap->GetNode().SetActive(User::userData->ads->stat_fishing);
  SortPackageObjects();
}

// Works on a copy, so each sort starts from the template's order and not from the previous result.
// The partition is stable: with A, B, C and B already bought, the order becomes A, C, B.
void outgame_ui_window_currency_package::SortPackageObjects() {
  auto order = sortPackageOrder;
  std::stable_partition(order.begin(), order.end(), [](const auto& package) {
    return std::ranges::count(Purchases().purchasedLimitedIAP, package->packageName) == 0;
  });
  for (int index = 0; const auto& package : order) package->GetNode().SetSiblingIndex(index++);
}

DESCRIBE(outgame_ui_window_currency_others, Component, pooler);

// Each name is looked up among the big currencies first and falls back to the plain table. The
// Value keeps the type of the row it came from, which the elements later use to tell the two kinds
// apart.
const std::vector<Value>& outgame_ui_window_currency_others::currency() {
  if (!_currency.empty()) return _currency;
  for (const char* name : {"normal_gold", "normal_gem", "normal_timeSkip", "normal_ether", "normal_mining", "skin_hero",
                           "skin_town", "normal_event", "normal_alchemy", "normal_collection"}) {
    const data_bigcurrency_element* big = data::bigcurrency().Find(name);
    _currency.push_back(big ? Value(big) : Value(data::currency().Get_element(name)));
  }
  return _currency;
}

DESCRIBE(outgame_ui_window_currency_others_element, Observer_MultiRefresher, img_icon, text_name, text_number,
         text_info);

// Finds which kind of currency the row is by casting; the cast that does not fit gives null. Both
// pointers and the list are reset, so an element given another row does not keep listening to the
// old one. Initialize and Get_NumberString read these pointers, so this has to run before them.
void outgame_ui_window_currency_others_element::Set_refreshers() {
  const auto* row = dynamic_cast<const data_currency_element*>(myData());
  const auto* bigRow = dynamic_cast<const data_bigcurrency_element*>(myData());
  userCurrency = row ? User::userData->currency->Get_element(row) : nullptr;
  userBigCurrency = bigRow ? User::userData->bigCurrency->Get_element(bigRow) : nullptr;
  refreshers.clear();
  if (userCurrency) refreshers = {&userCurrency->OnChanged};
  if (userBigCurrency) refreshers = {&userBigCurrency->OnChanged};
}

void outgame_ui_window_currency_others_element::Initialize() {
  if (userCurrency || userBigCurrency) {
    img_icon->SetSprite(userCurrency ? userCurrency->myData->icon() : userBigCurrency->myData->icon());
    text_name->SetText(data_language::Get_element("currency", myData()->name));
    text_info->SetText(data_language::Get_element("currency", myData()->name + "_info"));
  }
  OnChanged();
}

void outgame_ui_window_currency_others_element::OnChanged() { text_number->SetText(Get_NumberString()); }

// The two kinds store their numbers differently and need different formatting. With neither
// pointer set the text is empty.
std::string outgame_ui_window_currency_others_element::Get_NumberString() const {
  if (userCurrency) return Format("{0:N0}", userCurrency->number);
  return userBigCurrency ? BigNumToString::ToString_BigNum(userBigCurrency->number) : "";
}
