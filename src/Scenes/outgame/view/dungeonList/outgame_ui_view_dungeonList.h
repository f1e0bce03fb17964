#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Scenes/outgame/view/Countdown.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

class ui_button;
class ui_monsterCombatPower;
namespace engine {
class Image;
class ScrollView;
class Text;
struct Sprite;
}  // namespace engine

// The places that can be visited again every day or week, one entry each.
class outgame_ui_view_dungeonList : public Component, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_view_dungeonList>& c);

  void On_Esc() override;

  Ref<engine::ScrollView> tutorial_scrollRect;
};

// What all entries have: a lock, a dot, a way in, and most of them a time at which they are laid anew.
class outgame_ui_view_dungeonList_entry : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_dungeonList_entry>& c);

  virtual void OnClick_Button() = 0;
  void Frame() override;

  Ref<ui_button> button;
  Ref<Node> obj_locked, obj_unlocked, obj_notice;
  Ref<engine::Text> text_unlockInfo, text_resetTime;
  Ref<engine::Image> img_guest;  // of the places whose guest changes

 protected:
  // Passes on whether it is open. A locked entry has no dot.
  bool DrawLock(std::string_view unlockCode, std::string_view unlockInfo);
  // Every frame while it is unlocked.
  virtual void DrawTime();
  virtual DateTime ResetMoment() const;

  Countdown countdown;
};

class outgame_ui_view_dungeonList_dailyBossS1 : public outgame_ui_view_dungeonList_entry {
 public:
  static void Describe(Class<outgame_ui_view_dungeonList_dailyBossS1>& c);
  void OnClick_Button() override;

  Ref<Node> obj_tryRewardEnabled, obj_isOver;
  std::vector<Ref<Node>> obj_isServing;
  Ref<engine::Text> text_currentLv;
  Ref<ui_monsterCombatPower> monsterCP;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_view_dungeonList_dailyStage : public outgame_ui_view_dungeonList_entry {
 public:
  static void Describe(Class<outgame_ui_view_dungeonList_dailyStage>& c);
  void OnClick_Button() override;

  Ref<Node> obj_noTodayReward, obj_hasTodayReward;
  Ref<engine::Text> text_rewardedCurrency, text_lv;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_view_dungeonList_miningStage : public outgame_ui_view_dungeonList_entry {
 public:
  static void Describe(Class<outgame_ui_view_dungeonList_miningStage>& c);
  void OnClick_Button() override;

  Ref<engine::Text> text_title, text_rewardAmount, text_fuel_needTime;
  Ref<Node> obj_hasPackage;
  Ref<engine::Image> img_fuel_fill;
  std::vector<Ref<Node>> img_fuel;  // one for each unit of fuel that can be held

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
  void DrawTime() override;
};

// A boss of the week, who pays once.
class outgame_ui_view_dungeonList_weekly : public outgame_ui_view_dungeonList_entry {
 public:
  static void Describe(Class<outgame_ui_view_dungeonList_weekly>& c);

  Ref<Node> text_noRewardYet, text_rewardComplete;

 protected:
  void DrawWeek(const engine::Sprite* guest, bool isCleared, bool isWaiting);
  DateTime ResetMoment() const override;
};

class outgame_ui_view_dungeonList_WeeklyBossS2 : public outgame_ui_view_dungeonList_weekly {
 public:
  static void Describe(Class<outgame_ui_view_dungeonList_WeeklyBossS2>& c);
  void OnClick_Button() override;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_view_dungeonList_WeeklyBossS3 : public outgame_ui_view_dungeonList_weekly {
 public:
  static void Describe(Class<outgame_ui_view_dungeonList_WeeklyBossS3>& c);
  void OnClick_Button() override;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_view_dungeonList_WeeklyBossWeapon : public outgame_ui_view_dungeonList_weekly {
 public:
  static void Describe(Class<outgame_ui_view_dungeonList_WeeklyBossWeapon>& c);
  void OnClick_Button() override;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
  DateTime ResetMoment() const override;
};
