/*
 * Runs the draw view: it dresses the scene for the running event, offers a free or a paid draw and
 * tells how long the event lasts. RunningEventStyle is the shared answer to which event counts,
 * and an empty style stands for none. The draw buttons fix the style at the click and hand it on
 * to PlayDraw, which plays the animation first and draws in its callback, so the style is checked
 * again there. The rest is redrawn from observers, apart from the countdown, which runs by frame.
 */
#include "Scenes/outgame/view/gacha/outgame_ui_view_gacha.h"

#include "App/Server/Main_serverStatus.h"
#include "Data/Economy/Global.h"
#include "Data/Economy/Shop.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/hud/outgame_ui_earnings.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/overlay/outgame_gacha.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "User/Account/User.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/Currency.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_global_tab.h"

namespace {

using Party = MainController_serverAPI::EventStatus;
using Draw = UserData::Skin::Draws (UserData::Skin::*)(std::string_view, CurrencyAmount&);

// For what the player had already.
RewardResult PaidInstead(const UserData::Skin::Draws& results) {
  RewardResult paid;
  for (const GachaTable::ResultElement& result : results) {
    if (result.currency) paid.currency.Add(result.currency->first, result.currency->second);
  }
  return paid;
}

// Paying and granting are one step, at the end: a game that is closed under the lid has lost nothing.
void PlayDraw(Draw draw, const std::string& style, bool many) {
  // Blocks touches until the callback runs, so that no second draw is started during the
  // animation.
  outgame::Ui().obj_touchBlocker->SetActive(true);
  outgame::ins->gacha->Play_Start(
      [draw, style] {
        outgame_ui& ui = outgame::Ui();
        ui.obj_touchBlocker->SetActive(false);
        // The event may end or change during the animation; the draw then falls back to the empty
        // style. The string is captured by value, since the callback can outlive the caller's.
        const bool isStillOn = style == RunningEventStyle();
        CurrencyAmount eventCurrency{};
        auto results = (*User::userData->skin.*draw)(isStillOn ? style : "", eventCurrency);
        if (eventCurrency.second > 0) {
          RewardResult coupons;
          coupons.currency[eventCurrency.first] = eventCurrency.second;
          outgame::ins->ShowReward(coupons);
        }
        // PaidInstead has to read the results before the next line moves them into the popup.
        // Without results there is no popup.
        ui.earnings->HoldBack(PaidInstead(results));
        if (!results.empty()) ui.popup->Add(outgame_ui_popup_gachaResult_InitData(std::move(results)));
      },
      many);
}

}  // namespace

std::string_view RunningEventStyle() {
  if (!Party::isEventOn()) return {};
  return data::eventInfoDicionary().Find(Party::currentEventSkinStyle()) ? Party::currentEventSkinStyle() : "zodiac";
}

DESCRIBE(outgame_ui_view_gacha, Observer_MultiRefresher, tab, obj_tabs, obj_eventCurrency, obj_notice_eventStore,
         obj_notice_freeGacha, eventBannerWrapper, gachaBackgroundImage, eventPackageIllustImage, gachaContent, On_Esc);

void outgame_ui_view_gacha::Initialize(const Value& value) {
  tab->Open_Given(value, false);
  // An empty cache differs from the style of a running event, so opening the view replaces the
  // banner and loads the pictures again even for the same event.
  cachedEventSkinStyle.clear();
  OnChanged();
}

void outgame_ui_view_gacha::On_Esc() { outgame::ins->Swap_View(outgame::ViewType::home); }

void outgame_ui_view_gacha::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&Party::OnEventStatusChanged, &user.currency->Get_element("normal_event")->OnChanged,
                &user.skin->OnAnyElementChanged, &user.skin->OnFreeGachaStateChanged};
}

void outgame_ui_view_gacha::OnChanged() {
  UserData::Skin& skins = *User::userData->skin;
  const bool isEventOn = Party::isEventOn();
  const std::string_view style = RunningEventStyle();
  // Both tests need the style of the last run, so the cache is overwritten only after them.
  // OnChanged also comes for coupons and skins; without the comparison each of those would add
  // another banner. When an event ends the cache becomes empty, so the next one is dressed even if
  // its style is the same.
  if (eventBanner && (!isEventOn || style != cachedEventSkinStyle)) eventBanner->Destroy();
  if (isEventOn && style != cachedEventSkinStyle) DressFor(style);
  cachedEventSkinStyle = style;

  gachaBackgroundImage->GetNode().SetActive(isEventOn);
  // A store that closes while the player stands in it keeps its way back.
  obj_tabs->SetActive(isEventOn || tab->page_name_opened() == "eventStore");
  obj_eventCurrency->SetActive(isEventOn);
  obj_notice_freeGacha->SetActive(skins.Get_FreeGachaEnabled());
  ui_dot::Show(*obj_notice_eventStore, isEventOn && skins.Get_CanBuyAnyEventSkin(style), false);
}

void outgame_ui_view_gacha::DressFor(std::string_view style) {
  // A style without a banner prefab still gets its two pictures; zodiac takes them from
  // events/gachaBg/zodiac and events/eventPackageIllust/zodiac.
  if (const auto* banner =
          Template::Load(Concat("prefabs/scenes/outgame/ui/view/pool/gachaBanner/eventBanner_", style)))
    eventBanner = &banner->Instantiate(*eventBannerWrapper);
  gachaBackgroundImage->SetSprite(engine::Sprite::Load(Concat("events/gachaBg/", style)));
  eventPackageIllustImage->SetSprite(engine::Sprite::Load(Concat("events/eventPackageIllust/", style)));
}

DESCRIBE(outgame_ui_view_gacha_gacha, Observer_MultiRefresher, page, obj_freeGacha, obj_normalGacha, obj_arrow_left,
         obj_arrow_right, text_normalGacha_price, text_eventInfo, OnClick_NormalGacha, OnClick_FreeGacha,
         OnClick_GachaRate);

void outgame_ui_view_gacha_gacha::Created() {
  text_normalGacha_price->SetText(Concat(data::global().gacha_normal_price));
  text_eventInfo->SetText(
      Format(data_language::Get_element("global", "gachaInfo_1"), data::global().event_currency_perGacha));
}

void outgame_ui_view_gacha_gacha::Set_refreshers() {
  refreshers = {&Party::OnEventStatusChanged, &User::userData->skin->OnFreeGachaStateChanged};
}

void outgame_ui_view_gacha_gacha::OnChanged() {
  const bool isFree = User::userData->skin->Get_FreeGachaEnabled();
  obj_freeGacha->SetActive(isFree);
  obj_normalGacha->SetActive(!isFree);
  // The event page is taken out before the pages are counted, so that both arrows disappear if
  // only one page is left.
  page->Ignore_Page("Event", !Party::isEventOn(), true);
  obj_arrow_left->SetActive(page->enabled_element_num() > 1);
  obj_arrow_right->SetActive(page->enabled_element_num() > 1);
}

std::string outgame_ui_view_gacha_gacha::currentGachaSkinStyle() const {
  // A string of its own, because the confirmation and the animation hold on to it while the page
  // may change.
  return std::string(page->page_name_opened() == "Event" ? RunningEventStyle() : "");
}

void outgame_ui_view_gacha_gacha::OnClick_NormalGacha() {
  const CurrencyAmount price = data::global().Get_NormalGachaPrice();
  // Only asks: the price is taken later, in PlayDraw's callback. Too few gems lead to the shop's
  // ads page instead of the confirmation.
  if (!User::userData->currency->Can_Use(price)) {
    return outgame::Ui().selector->Show_Warning(
        {.text_code = "noGemBuyGem", .action_ok = [] { outgame::Ui().window->Open("shop", "ads"); }});
  }
  outgame::Ui().selector->Show_Warning(
      {.text_code = "skinGacha_withGem",
       .action_ok = [style = currentGachaSkinStyle()] { PlayDraw(&UserData::Skin::Try_NormalGacha, style, true); },
       .param = {price.second}});
}

void outgame_ui_view_gacha_gacha::OnClick_FreeGacha() {
  // Goes without a confirmation; OnChanged shows this button only while a free draw is to be had.
  PlayDraw(&UserData::Skin::Try_FreeGacha, currentGachaSkinStyle(), false);
}

void outgame_ui_view_gacha_gacha::OnClick_GachaRate() {
  outgame::Ui().window->Open("gachaRate", currentGachaSkinStyle());
}

DESCRIBE(outgame_ui_view_gacha_event, Observer_MultiRefresher, textLeftTime);

void outgame_ui_view_gacha_event::Set_refreshers() { refreshers = {&Party::OnEventStatusChanged}; }

void outgame_ui_view_gacha_event::OnChanged() {
  // The fresh countdown lets Frame write anew, and the blank text remains if there is no end time,
  // instead of the time of the last event.
  countdown = {};
  textLeftTime->SetText("");
  Frame();
}

void outgame_ui_view_gacha_event::Frame() {
  const auto end = Party::currentEventEndTime();
  if (!end) return;
  const TimeSpan left = *end - Main_serverStatus::Now();
  if (!countdown.Ticked(left)) return;
  textLeftTime->SetText(
      Format(data_language::Get_element("global", "event_endTime"), Extension_TimeSpan::ToString_ShortLanguage(left)));
}
