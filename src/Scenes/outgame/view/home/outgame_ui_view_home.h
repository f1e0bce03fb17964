#pragma once

#include <optional>
#include <string>

#include "Scenes/outgame/view/Countdown.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Home: the living town, and round it the doors to everything else. A door appears with the first won floor or when
// its place is unlocked, has a dot while something waits behind it, and some tell how things stand there.
class outgame_ui_view_home : public Observer_MultiRefresher, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_view_home>& c);

  void OnClick_hero();
  void OnClick_food();
  void OnClick_mission();
  void OnClick_furniture();
  void OnClick_MainStory();
  void OnClick_Dungeon_Unlocked();
  void OnClick_upgrade();
  void OnClick_AdShop();
  void OnClick_alchemy();
  void OnClick_Fishing();
  void OnClick_Fishing_locked();
  void OnClick_Dungeon_Locked();
  void OnClick_alchemy_locked();
  void OnClick_S2Start();
  void OnClick_S3Start();
  void OnClick_S4Start();
  void OnClick_EpilogueStart();
  void On_Esc() override;

  void Frame() override;

  Ref<Node> button_food, obj_food_Selling, obj_food_SoldOut, obj_food_Notice;
  Ref<engine::Text> text_food_SoldOut, text_food_timeLeft;
  Ref<engine::Image> img_food_nextSale;

  Ref<Node> button_hero, obj_hero_Notice, button_furniture, obj_furniture_Notice, obj_goldLv, obj_goldLv_Notice;

  Ref<Node> button_fishing_locked, button_fishing_enabled, obj_fishing_notice, obj_fishing_hasBait, obj_fishing_noBait;
  Ref<engine::Text> text_fishing_locked_unlockInfo, text_fishing_hasBait_baitAmount, text_fishing_noBait_resetTime;

  Ref<Node> gachaBannerWrapper, button_adShop, button_adShopNotice;

  Ref<Node> obj_s2Start, obj_s3Start, obj_s4Start, obj_epilogueStart, obj_mainStory, obj_mainStory_notice;
  Ref<engine::Text> text_mainStory_floor;

  Ref<Node> obj_dungeon, obj_dungeon_locked, obj_dungeon_unlocked, obj_dungeon_unlocked_notice;
  Ref<engine::Text> text_dungeon_locked_unlockInfo;

  Ref<Node> obj_alchemy, obj_alchemy_Notice, obj_alchemy_locked, obj_alchemy_unlocked;
  Ref<Node> obj_alchemy_unlocked_melting, obj_alchemy_unlocked_notMelting;
  Ref<engine::Text> text_alchemy_locked_unlockInfo, text_alchemy_unlocked_melting_timeLeft,
      text_alchemy_unlocked_notMelting_curreny;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void DrawBanner(bool isShown);
  void DrawFood(bool isShown);
  void DrawFishing(bool isShown);
  void DrawStory();
  void DrawDungeon(bool isShown);
  void DrawAlchemy(bool isShown);
  void DrawSelling();
  void DrawMelting();

  Ref<Node> obj_gachBanner;
  std::string storedEventCode;
  std::optional<TimeSpan> checkedFoodSellTime;
  DateTime checkedSinceStartupTime;
  Countdown selling, melting, baitReset;
};

// The way to the draw, dressed for the running event; there is one template for each event's style.
class outgame_ui_view_home_gachaBanner : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_home_gachaBanner>& c);

  void OnClick_banner();
  void OnClick_Currency();

  Ref<Node> panel_isEvent, panel_noEvent, obj_notice_freeGacha, obj_eventCurrency, obj_notice_eventStore;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};
