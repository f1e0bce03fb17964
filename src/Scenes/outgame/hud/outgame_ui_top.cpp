/*
 * Keeps the counters and notice marks of the upper bar in step with the user data, and opens the
 * screens behind its buttons. A change in an observed refresher leads to OnChanged, which reads
 * the state anew from User. The gold takes two steps: OnChanged sets the goal, and LateFrame rolls
 * the shown number towards it.
 */
#include "Scenes/outgame/hud/outgame_ui_top.h"

#include "App/Server/Main_serverStatus.h"
#include "Data/Url.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/hud/outgame_ui_earnings.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/outgame_webView.h"
#include "Scenes/outgame/view/view_data.h"
#include "Scenes/town/town.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/ServerData.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Stamina.h"
#include "User/Growth/CombatPower.h"
#include "User/Shop/Ads.h"
#include "User/Shop/IAP.h"
#include "User/Shop/LocalMail.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Widgets/Pulses.h"

namespace {

// A missing userAuth counts as anonymous, so callers need no null check of their own.
bool IsAnonymous() { return !User::userAuth || User::userAuth->socialType == SocialType::ANONYMOUS; }

}  // namespace

DESCRIBE(outgame_ui_top, Observer_MultiRefresher, obj_notice_gem, obj_notice_stamina, OnClick_AdShop, OnClick_menu,
         OnClick_ScreenShot);

void outgame_ui_top::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.iap->OnChanged, &user.ads->OnChanged, &user.stamina->OnChanged,
                &User::serverData->cs.onListChanged};
}

void outgame_ui_top::OnChanged() {
  obj_notice_gem->SetActive(User::userData->ads->Is_remains_gem_ads_count());
  obj_notice_stamina->SetActive(User::userData->ads->Is_remains_stamina_ads_count());
}

void outgame_ui_top::OnClick_AdShop(std::string tabName) { outgame::Ui().window->Open("shop", std::move(tabName)); }

void outgame_ui_top::OnClick_menu() { outgame::Ui().window->Open("menu"); }

void outgame_ui_top::OnClick_ScreenShot() {
  outgame::ins->town->Set_Mode(town::ModeSetting_takescreenshot());
  outgame::ins->Swap_View(outgame::ViewType::screenshot);
  // Swap_View leaves the window layer as it is, so an open window would otherwise stay over the
  // view for the screenshot.
  outgame::Ui().window->prefabSwapper().CloseAll();
}

DESCRIBE(outgame_ui_top_api, Observer_MultiRefresher, obj_notice_mail, obj_notice_userData, OnClick_notice,
         OnClick_mail, OnClick_userData);

void outgame_ui_top_api::Set_refreshers() {
  refreshers = {&User::userData->localMail->onAnyMailChanged, &User::serverData->mail.onListChanged};
  if (User::userAuth) refreshers.push_back(&User::userAuth->OnChanged);
}

void outgame_ui_top_api::OnChanged() {
  const auto newMails = User::serverData->mail.Get_newMails();
  obj_notice_mail->SetActive(!newMails.empty() || User::userData->localMail->Get_HasAnyNotRewardedMail());
  ui_dot::Show(*obj_notice_userData, IsAnonymous(), false);

  // Found anew each time, so the time of a mail that has left the list can't linger. MaxValue
  // stands in while there is none: with expiries at 5 and 3 o'clock the value becomes 5, then 3.
  // Without new mails it stays empty and Frame has nothing to wait for.
  nearMailExpTime.reset();
  for (const auto* mail : newMails)
    nearMailExpTime = std::min(mail->expTime(), nearMailExpTime.value_or(DateTime::MaxValue));
}

void outgame_ui_top_api::Frame() {
  // The refreshers report changes, not the passing of time, so the earliest expiry is watched
  // here. OnChanged then asks for the new mails again and sets the next time.
  if (nearMailExpTime && Main_serverStatus::Now() > *nearMailExpTime && User::userData) OnChanged();
}

void outgame_ui_top_api::OnClick_notice() { outgame_webView::Show(data_url::Get_Notice(AppServices::Language())); }

void outgame_ui_top_api::OnClick_mail() { outgame::Ui().window->Open("apiMail"); }

void outgame_ui_top_api::OnClick_userData() {
  if (IsAnonymous()) {
    outgame::Ui().selector->Show_Warning(
        {.text_code = "api_serverSave_needSocialLogin", .action_ok = [] {}, .canCancel = false});
  } else {
    outgame::Ui().window->Open("apiUserData");
  }
}

DESCRIBE(outgame_ui_top_gold, Observer, text_number, icon);

Refresher* outgame_ui_top_gold::refresher() { return &User::userData->bigCurrency->gold()->OnChanged; }

void outgame_ui_top_gold::OnChanged() {
  const auto& held = *User::userData->bigCurrency->gold();
  // Gold still flying to the counter is left out: with 500 held and 120 on the way the goal is
  // 380.
  const double arrived = held.number - OnTheWay::Of(held.OnChanged, held.number);
  // Compared before the old goal is overwritten. Until the first LateFrame `now` is empty, so the
  // opening amount doesn't bump the icon, and neither does spending.
  if (now && arrived > gold) outgame_ui_earnings::Swell(*icon);
  gold = arrived;
  // The colour goes by what is held, not by what has arrived, so a full purse shows while coins
  // are still flying.
  text_number->SetColor(AmountColor(held.number >= held.myData->maxValue));
}

void outgame_ui_top_gold::LateFrame() {
  Observer::LateFrame();
  // An empty `now` equals no number, so the first pass writes a text even when the gold is 0.
  if (now == gold) return;

  now = RollTowards(now.value_or(0), gold);
  text_number->SetText(BigNumToString::ToString_BigNum(*now));
}

DESCRIBE(outgame_ui_combatPower, Observer_MultiRefresher, text_combatPower, OnClick);

void outgame_ui_combatPower::OnChanged() {
  const float power = User::userData->combatPower->Get_HeroAverageCombatPower();
  text_combatPower->SetText(UserData::CombatPower::Get_CombatPower_ToString(power));
}

void outgame_ui_combatPower::OnClick() {
  outgame::ins->Swap_View(outgame::ViewType::globalStats, outgame_ui_view_globalStats_Tab::globalStatsDetail);
}
