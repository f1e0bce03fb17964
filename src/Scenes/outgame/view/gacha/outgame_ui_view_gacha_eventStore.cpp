/*
 * Sells the running event's skins for coupons and its parcels for real money. The store rebuilds
 * its offers from the event's table when the event or its state changes, and each offer watches
 * its own skin and the coupon purse. The parcels share one panel class: the base fills in price
 * and texts when enabled and afterwards refreshes only the button, while a subclass supplies the
 * product name and may tighten Can_Purchase or vary the texts. Coupon purchases are confirmed in a
 * dialog here, the others go to Store::Buy.
 */
#include "Scenes/outgame/view/gacha/outgame_ui_view_gacha_eventStore.h"

#include "Data/Economy/Global.h"
#include "Data/Economy/Shop.h"
#include "Data/Language/Language.h"
#include "Data/Url.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/outgame_webView.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/outgame/view/gacha/outgame_ui_view_gacha.h"
#include "Scenes/outgame/window/shop/Store.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Shop/API.h"
#include "User/Shop/IAP.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

using EventStatus = MainController_serverAPI::EventStatus;

// None while no event runs.
const data_eventInfo* RunningEventInfo() { return data::eventInfoDicionary().Find(RunningEventStyle()); }

// Dereferences the entry of the current event's code, so callers first make sure that an event
// runs.
const UserData::API::EventState::Element& RunningEventState() {
  return *User::userData->api->eventState.Get_Element(EventStatus::currentEventCode());
}

UserData::Currency::Element& Coupons() { return *User::userData->currency->Get_element("normal_event"); }

}  // namespace

DESCRIBE(outgame_ui_view_gacha_eventStore, Observer_MultiRefresher, obj_disabled, obj_enabled, creamIapPanel, iapPanel,
         text_title, text_eventCurrencyRewardedAmount, pooler);

void outgame_ui_view_gacha_eventStore::Set_refreshers() {
  refreshers = {&EventStatus::OnEventStatusChanged, &User::userData->api->eventState.OnChanged};
}

void outgame_ui_view_gacha_eventStore::OnChanged() {
  const data_eventInfo* info = RunningEventInfo();
  obj_enabled->SetActive(info != nullptr);
  obj_disabled->SetActive(!info);
  if (!info) return;

  const data_global& global = data::global();
  text_title->SetText(data_language::Get_element("global", info->isNewEvent ? "event_title" : "event_title_theme"));
  // Two products: with a limit of 10, a value of 5 and 3 boxes used, the text gets 50 and 15.
  text_eventCurrencyRewardedAmount->SetText(Format(data_language::Get_element("global", "event_info_1"),
                                                   global.event_box_MaxAmountPerCode * global.event_box_currencyValue,
                                                   RunningEventState().box_used * global.event_box_currencyValue));
  pooler.ClearAndPool(info->Get_StoreTable());
  creamIapPanel->SetActive(false);
  iapPanel->SetActive(false);
}

DESCRIBE(outgame_ui_view_gacha_eventStore_skinElement, Observer_MultiRefresher, img_icon, img_style, img_rank_bg,
         img_rank, text_name, text_ownNum, text_price, obj_isMax, obj_notice, OnClick);

void outgame_ui_view_gacha_eventStore_skinElement::Set_refreshers() {
  // Has to come before OnChanged, which dereferences userSkin; the list below needs the skin's
  // notifier as well.
  userSkin = User::userData->skin->Get_element(myData());
  refreshers = {&userSkin->OnChanged, &Coupons().OnChanged};
}

bool outgame_ui_view_gacha_eventStore_skinElement::IsAffordable() const {
  return Coupons().Can_Use(myData()->currencyNum());
}

void outgame_ui_view_gacha_eventStore_skinElement::OnChanged() {
  const data_skin_element_playable& skin = *myData();
  img_icon->SetSprite(skin.icon());
  Outfit::Shade(*img_icon, Outfit::IsOfStranger(skin));
  img_style->SetSprite(skin.styleIcon());
  img_rank->SetSprite(skin.rankInfo().icon());
  img_rank_bg->SetColor(skin.rankInfo().color());
  // Comes after SetColor, which brings an alpha of its own.
  img_rank_bg->SetAlpha(0.8f);
  text_name->SetText(skin.ToString_name());

  const bool isFurniture = skin.category() == data_skin_element::Category::furniture;
  text_ownNum->GetNode().SetActive(isFurniture);
  text_ownNum->SetText(Concat(userSkin->lv, "/", skin.maxLv));
  text_price->SetText(Format("{0:N0}", skin.currencyNum()));
  text_price->SetColor(Offers::PriceColor(IsAffordable()));
  // Furniture is full at its maxLv: with a maxLv of 5 and a level of 3 it reads 3/5 and stays on
  // sale. Any other skin is full from level 1 on, whatever its maxLv.
  isMax = userSkin->lv >= (isFurniture ? skin.maxLv : 1);
  ui_dot::Show(*obj_notice, !isMax && IsAffordable(), false);
  obj_isMax->SetActive(isMax);
}

void outgame_ui_view_gacha_eventStore_skinElement::OnClick() {
  // Takes the answer of the last OnChanged, and comes before the price, so that a full item is not
  // refused for lack of coupons.
  if (isMax) return outgame::Ui().toast->Print_LanguageCode("skin_alreadyOwn");
  if (!IsAffordable()) return outgame::Ui().toast->Print_LanguageCode("currency_lack");
  // Captures the table's skin and not this cell, which may be pooled anew while the dialog is
  // open. The purchase can still come to nothing when it is confirmed; then no reward is shown.
  const auto buy = [skin = myData()] {
    if (const auto bought = User::userData->skin->BuySkin_WithEventCurrency(skin)) outgame::ins->ShowReward(*bought);
  };
  outgame::Ui().selector->Show_Warning({.text_code = "buyItem", .action_ok = buy});
}

void EventPackagePanel::SubItem::Describe(Class<SubItem>& c) { MEMBERS(obj, text_value); }

DESCRIBE(EventPackagePanel, Observer_MultiRefresher, text_title, OPTIONAL(text_info), text_package_price, text_discount,
         item_normal_gem, button_package, OnClick_Purchase, OnClick_URL);

const data_iap_element* EventPackagePanel::product() const { return data::iap().Get_element(packageName); }

void EventPackagePanel::Enabled() {
  Observer_MultiRefresher::Enabled();
  // A product without gems counts as 0 and hides its gem row.
  const int gems = product()->rewards.Get_CurruncyValue("normal_gem").value_or(0);
  item_normal_gem.obj->SetActive(gems >= 1);
  item_normal_gem.text_value->SetText(Concat(gems));
  Store::ShowPrice(*product(), *button_package, *text_package_price);
  // With the variant _theme the codes become package_newheroskin_theme and
  // package_newheroskin_info_theme. The texts are set only here, so a change of event reaches them
  // when the panel is next enabled.
  text_title->SetText(data_language::Get_element("iap", Concat(packageName, TextVariant())));
  if (text_info) text_info->SetText(data_language::Get_element("iap", Concat(packageName, "_info", TextVariant())));
  text_discount->SetText(Format(data_language::Get_element("iap", "discount"), product()->discount));
}

void EventPackagePanel::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.iap->OnChanged, &user.api->eventState.OnChanged, &EventStatus::OnEventStatusChanged};
}

void EventPackagePanel::OnChanged() { button_package->interactable = Can_Purchase(); }

bool EventPackagePanel::Can_Purchase() const {
  return EventStatus::isEventOn() && User::userData->iap->Can_Purchase(product());
}

void EventPackagePanel::OnClick_Purchase() {
  // Asks the virtual Can_Purchase again, so that a subclass's rule holds at the click too.
  if (Can_Purchase()) Store::Buy(packageName);
}

void EventPackagePanel::OnClick_URL() {
  outgame_webView::Show(data_url::Get_Notice(AppServices::Language()) + "page_event.html");
}

DESCRIBE(outgame_ui_view_gacha_eventStore_package, EventPackagePanel);

bool outgame_ui_view_gacha_eventStore_package::Can_Purchase() const {
  // The base's check for a running event comes first, because RunningEventState depends on one.
  return EventPackagePanel::Can_Purchase() && !RunningEventState().iapPurchased;
}

std::string_view outgame_ui_view_gacha_eventStore_package::TextVariant() const {
  const data_eventInfo* info = RunningEventInfo();
  return info && !info->isNewEvent ? "_theme" : "";
}

// Keeps the base's rule, so the event's iapPurchased plays no part here, and its texts have no
// variant.
DESCRIBE(outgame_ui_view_gacha_eventStore_creamPackage, EventPackagePanel);
