#include "Scenes/outgame/window/shop/outgame_ui_window_shop_ads.h"

#include "App/BuildHelper_Asset.h"
#include "App/Main.h"
#include "App/SignIn/MarketVendor.h"
#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Shop/Ads.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

constexpr std::string_view kAdvertSheet = "china_platform";

UserData::Ads& Adverts() { return *User::userData->ads; }

// An advert may outlast the scene; what it earned is paid all the same.
void PayForAdvert(int index) {
  if (!User::userData) return;
  const UserData::Ads::Level before = Adverts().Get_ads_level();
  const std::optional<RewardResult> result = Adverts().Add_ads_reward(index);
  if (!result || !outgame::ins) return;

  const int gained = Adverts().Get_ads_level().totalExperience - before.totalExperience;
  outgame::ins->ShowAdsLevel(before.level, before.experience, gained);
  outgame::ins->ShowReward(*result);
}

}  // namespace

DESCRIBE(outgame_ui_window_shop_level_reward_item, Component, level_text, permanent_text, gem_text, gem_parent, button,
         obj_idle, obj_enabled, obj_done);

void outgame_ui_window_shop_level_reward_item::SetGemContent(int amount) {
  permanent_text->GetNode().SetActive(false);
  gem_parent->SetActive(true);
  gem_text->SetText(Concat(amount));
}

void outgame_ui_window_shop_level_reward_item::SetPermanentContent(std::string_view textCode) {
  permanent_text->SetText(data_language::Get_element(kAdvertSheet, textCode));
  permanent_text->GetNode().SetActive(true);
  gem_parent->SetActive(false);
}

void outgame_ui_window_shop_level_reward_item::SetLevel(int level) { level_text->SetText(Concat("LV.", level)); }

void outgame_ui_window_shop_level_reward_item::SetState(bool canTake, bool isTaken) {
  button->interactable = canTake;
  obj_idle->SetActive(!canTake);
  obj_enabled->SetActive(canTake);
  obj_done->SetActive(isTaken);
}

DESCRIBE(outgame_ui_window_shop_ads, Observer_MultiRefresher, text_ad_title, obj_ads_notices, ad_buttons,
         ad_remains_texts, ad_amount_texts, ad_level_rewards, ad_refresh_timer, ad_experience_text, ad_experience_image,
         ad_level_rewards_scroll_view, OPTIONAL(obj_tab_notice), dbgButtons, OnClick_Ads, OnClick_Reward,
         OnClick_PurchaseExp, OnClick_Dbg_ResetExp, OnClick_Dbg_ResetAdTimer, OnClick_Dbg_ResetRewardedLevel,
         OnClick_Dbg_AddExp10);

void outgame_ui_window_shop_ads::Set_refreshers() { refreshers = {&Adverts().OnChanged}; }

void outgame_ui_window_shop_ads::OnChanged() {
  const UserData::Ads::Level reached = Adverts().Get_ads_level();
  const std::string& title = data_language::Get_element(kAdvertSheet, "adshop_title");
  text_ad_title->SetText(reached.level > 0 ? Format("{0} Lv.{1}", title, reached.level) : title);
  DrawAdverts();

  const int need = Adverts().Get_target_experience();
  ad_experience_text->SetText(Format("{0} / {1}", reached.experience, need));
  ad_experience_image->SetFillAmount(static_cast<float>(reached.experience) / static_cast<float>(need));
  for (int level = 1; level <= LastLevel(); ++level) DrawPresent(level, reached.level);

  if (obj_tab_notice) obj_tab_notice->SetActive(Adverts().Can_get_reward());
  for (const auto& button : dbgButtons) button->SetActive(Main::ins()->buildOptions->Godmode);
}

void outgame_ui_window_shop_ads::DrawAdverts() {
  for (size_t kind = 0; kind < ad_buttons.size(); ++kind) {
    const int left = Adverts().Get_ads_count_remains(static_cast<int>(kind));
    ad_buttons[kind]->interactable = left > 0;
    if (kind < ad_remains_texts.size()) ad_remains_texts[kind]->SetText(Format("{0}/10", left));
    if (kind < ad_amount_texts.size()) ad_amount_texts[kind]->SetText(Concat(UserData::Ads::adRewardAmounts.at(kind)));
    if (kind < obj_ads_notices.size()) obj_ads_notices[kind]->SetActive(left > 0);
  }
}

void outgame_ui_window_shop_ads::DrawPresent(int level, int reached) {
  outgame_ui_window_shop_level_reward_item& item = *ad_level_rewards[level - 1];
  const UserData::Ads::AdLevelRewardContent& content = *UserData::Ads::Get_level_reward_content(level);
  if (content.rewardType == AdLevelRewardType::Gem) {
    item.SetGemContent(std::get<int>(content.rewardData));
  } else {
    item.SetPermanentContent(std::get<std::string_view>(content.rewardData));
  }

  const int rewarded = Adverts().rewarded_level;
  if (level == LastLevel() && reached >= level) level = rewarded >= reached ? rewarded : std::max(level, rewarded + 1);
  item.SetLevel(level);
  if (Adverts().Can_get_ads_level_reward(level)) return item.SetToEnabled();
  level <= rewarded ? item.SetToDone() : item.SetToNotAcquired();
}

void outgame_ui_window_shop_ads::Frame() {
  untilRefresh.WriteResetTime(*ad_refresh_timer, Adverts().Get_ads_refresh_date());
}

void outgame_ui_window_shop_ads::OnClick_Ads(int index) {
  if (!Offers::HasRoomFor(UserData::Ads::Get_ads_reward(index))) return;
  const auto onEnded = [index, page = Ref<outgame_ui_window_shop_ads>(this)] {
    PayForAdvert(index);
    if (page && User::userData) page->FocusLevelRewardIfCanGet();
  };
  if (!Adverts().Is_ads_skip_expired()) return onEnded();
  MarketVendorDelegator::PlatformStrategy().PlayAd(onEnded);
}

void outgame_ui_window_shop_ads::OnClick_Reward(int level) {
  if (level == LastLevel()) level = std::max(level, Adverts().rewarded_level + 1);
  if (const auto present = Adverts().Add_level_reward(level)) outgame::ins->ShowReward(*present);
  FocusLevelRewardIfCanGet();
}

void outgame_ui_window_shop_ads::FocusLevelRewardIfCanGet() {
  SnapTo(std::min(Adverts().rewarded_level + 1, UserData::Ads::Get_max_level()) - 1);
}

void outgame_ui_window_shop_ads::SnapTo(int targetIndex) {
  engine::RectTransform::LayOutNow();
  if (targetIndex < 0 || targetIndex >= LastLevel()) return;
  Extention_ScrollRect::DOScrollToCenter(*ad_level_rewards_scroll_view,
                                         engine::RectTransform::Of(ad_level_rewards[targetIndex]->GetNode()), 0.3f,
                                         engine::Ease::OutQuart);
}
