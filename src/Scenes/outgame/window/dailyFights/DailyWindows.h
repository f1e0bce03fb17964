#pragma once

#include <vector>

#include "Data/Rows.h"
#include "Scenes/outgame/view/Countdown.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
class ui_monsterCombatPower;
class ui_partySelector;
namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine

// The way to the Stockpot: the day's troubles, what it has paid today, and the offer to fill it again.
class outgame_ui_window_dailyStage : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_dailyStage>& c);

  void Initialize(const Value& value) override;
  void OnClick_Start();
  void OnClick_Reset();
  void OnClick_PurchasePackage();
  void On_Esc() override { GetNode().SetActive(false); }

  void Frame() override { RefreshTime(); }
  void Disabled() override;

  PrefabPooler pooler_worldEffectInfos;
  Ref<engine::Text> text_noRewardYet, text_rewardNumber, text_info_resetTime;
  Ref<Node> obj_hasPackage_enabled, obj_hasPackage_disabled;
  Ref<ui_partySelector> partySelector;
  Ref<ui_button> button_reset;
  Ref<engine::Image> img_reset, img_start;
  Ref<engine::Text> text_reset_resetTime, text_reset_needAmount;
  Ref<engine::RectTransform> tutorial_totalReward, tutorial_button_start;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void DrawReward(int today);
  void DrawLastTime();
  void DrawReset(int today);
  void RefreshTime();

  bool isEnabled = false;
  WorldEffectList worldEffects;
  Countdown countdown, resetCountdown;
};

// The way to the returning guest: who it is today, what trying and winning pay, and what all wins have added up to.
// Once the last one is full there are thanks in place of the fight, and each day a basket.
class outgame_ui_window_dailyBossS1 : public Observer_MultiRefresher, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_dailyBossS1>& c);

  void OnClick_StartFight();
  void OnClick_TakeBasket();
  void On_Esc() override { GetNode().SetActive(false); }

  void Frame() override { RefreshTime(); }

  Ref<engine::Image> img_monsterIcon;
  Ref<engine::Text> text_monsterName, text_stageLv;
  Ref<ui_monsterCombatPower> monsterCP;
  PrefabInstantiator worldEffectInfo;
  Ref<Node> obj_tryReward_disabled, obj_isOver;
  std::vector<Ref<Node>> obj_isServing;
  Ref<engine::Text> text_tryReward_resetRemainingTime;
  PrefabPooler pooler_tryReward, pooler_clearReward;
  Ref<engine::Text> text_statInfo_next, text_statInfo_total;
  Ref<ui_partySelector> partySelector;
  Ref<ui_button> button_start, button_basket;
  Ref<engine::RectTransform> tutorial_rewardInfos, tutorial_reward_dailyTry, tutorial_bossInfo;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void RefreshTime();

  Countdown countdown;
};
