#pragma once

#include <string_view>
#include <vector>

#include "Scenes/outgame/view/Countdown.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"
#include "Utilities/Widgets/ui_global_tab.h"

class ui_button;
namespace engine {
class Image;
class ScrollView;
class Text;
}  // namespace engine

// The present of one advert level: gems, or a lasting effect.
class outgame_ui_window_shop_level_reward_item : public Component {
 public:
  static void Describe(Class<outgame_ui_window_shop_level_reward_item>& c);

  void SetGemContent(int amount);
  void SetPermanentContent(std::string_view textCode);
  void SetLevel(int level);
  void SetToNotAcquired() { SetState(false, false); }
  void SetToDone() { SetState(false, true); }
  void SetToEnabled() { SetState(true, false); }

  Ref<engine::Text> level_text, permanent_text, gem_text;
  Ref<Node> gem_parent, obj_idle, obj_enabled, obj_done;
  Ref<ui_button> button;

 private:
  void SetState(bool canTake, bool isTaken);
};

// The day's adverts, the level that watching them raises, and the row of presents that climbs with it. The last
// present stands for its own level and all above.
class outgame_ui_window_shop_ads : public Observer_MultiRefresher, public ITabPageInitializable {
 public:
  static void Describe(Class<outgame_ui_window_shop_ads>& c);

  void Initialize() override { FocusLevelRewardIfCanGet(); }
  void OnClick_Ads(int index);
  void OnClick_Reward(int level);
  void FocusLevelRewardIfCanGet();
  void SnapTo(int targetIndex);
  void Frame() override;

  // A template may bind these; they have no effect.
  void OnClick_PurchaseExp() {}
  void OnClick_Dbg_ResetExp() {}
  void OnClick_Dbg_ResetAdTimer() {}
  void OnClick_Dbg_ResetRewardedLevel() {}
  void OnClick_Dbg_AddExp10() {}

  Ref<engine::Text> text_ad_title, ad_refresh_timer, ad_experience_text;
  Ref<engine::Image> ad_experience_image;
  std::vector<Ref<ui_button>> ad_buttons;  // by UserData::Ads::Kind, like the next three
  std::vector<Ref<engine::Text>> ad_remains_texts, ad_amount_texts;
  std::vector<Ref<Node>> obj_ads_notices;
  std::vector<Ref<outgame_ui_window_shop_level_reward_item>> ad_level_rewards;  // from level 1
  Ref<engine::ScrollView> ad_level_rewards_scroll_view;
  Ref<Node> obj_tab_notice;
  std::vector<Ref<Node>> dbgButtons;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void DrawAdverts();
  void DrawPresent(int level, int reached);
  int LastLevel() const { return static_cast<int>(ad_level_rewards.size()); }

  Countdown untilRefresh;
};
