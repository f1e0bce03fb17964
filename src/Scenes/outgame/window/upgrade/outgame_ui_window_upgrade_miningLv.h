#pragma once

#include "User/Growth/MiningLv.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace engine {
class Image;
class ScrollView;
class Text;
}  // namespace engine

// The page of what the mine's shards buy. It lists the tiers that are open; a low one that is full folds into one card.
class outgame_ui_window_upgrade_miningLv : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_miningLv>& c);

  PrefabPooler pooler, pooler_attackPower, pooler_unified;
  Ref<engine::ScrollView> scrollrect;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// One line's card, with a face for before its first level and one for after.
class outgame_ui_window_upgrade_miningLv_element : public Observer_MultiRefresher_PrefabElement<data_miningLv_element> {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_miningLv_element>& c);

  void OnClick();

  Ref<engine::Text> text_title;

  Ref<Node> obj_noLv, obj_noLv_outline_normal, obj_noLv_outline_tier2, obj_noLv_locked, obj_noLv_enabled;
  Ref<Node> obj_noLv_ether, obj_noLv_ether_corver, obj_noLv_ether_glow;
  Ref<engine::Image> img_noLv_icon, img_noLv_ether_fill;
  Ref<engine::Text> text_noLv_statInfo, text_noLv_unlockInfo, text_noLv_price, text_noLv_ether;
  Ref<ui_button> button_noLv_upgrade;

  Ref<Node> obj_hasLv, obj_hasLv_background_normal, obj_hasLv_background_tier2;
  Ref<Node> obj_hasLv_outline_normal, obj_hasLv_outline_tier2;
  Ref<Node> obj_hasLv_icon;  // its children are the pieces, which fill as the line grows
  Ref<Node> obj_hasLv_button_upgrade, obj_hasLv_button_isMax;
  Ref<Node> obj_hasLv_ether, obj_hasLv_ether_corver, obj_hasLv_ether_glow;
  Ref<engine::Image> img_hasLv_icon, img_hasLv_ether_fill;
  Ref<engine::Text> text_hasLv_lv, text_hasLv_statInfo, text_hasLv_statInfo_next;
  Ref<engine::Text> text_hasLv_button_price, text_hasLv_ether;
  Ref<ui_button> button_hasLv_upgrade;

  Color nextPieceColor = engine::kClear;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  using State = UserData::MiningLv::Element::CanUpgradeState;
  struct CostDisplay;

  void ShowWithoutLevel();
  void ShowLevel(int lv);
  void ShowPieces(int current);
  void ShowCost(int lv, const CostDisplay& display);

  UserData::MiningLv::Element* userMiningLv = nullptr;
  State state = State::locked;
};

// A whole tier that is full, with all that it gives.
class outgame_ui_window_upgrade_miningLv_unified_element : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_miningLv_unified_element>& c);

  void Initialize(const Value& tier) override;

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name;
  PrefabPooler statPooler;
  int myData = 0;
};

class outgame_ui_window_upgrade_miningLv_unified_stat_element : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_miningLv_unified_stat_element>& c);

  void Initialize(const Value& row) override;

  Ref<engine::Text> text_statInfo;
  const data_miningLv_element* myData = nullptr;
};
