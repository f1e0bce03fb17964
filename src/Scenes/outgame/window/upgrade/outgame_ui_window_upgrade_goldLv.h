#pragma once

#include "User/Growth/GoldLv.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The page of what gold buys: one card for each line of the table.
class outgame_ui_window_upgrade_goldLv : public Component {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_goldLv>& c);

  void Enabled() override;

  PrefabPooler pooler;
};

// One such card. Gold changes with every dish sold, so it does not redraw for that; only its button follows.
class outgame_ui_window_upgrade_goldLv_element : public Observer_MultiRefresher_PrefabElement<data_goldLv_element> {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_goldLv_element>& c);

  void OnClick_Upgrade();

  void Frame() override { UpdateButton(); }

  Ref<engine::Text> text_title, text_lv, text_stat_now, text_stat_next, text_warn, text_needprice;
  Ref<engine::Image> img_icon;
  Ref<ui_button> button_upgrade;
  Ref<Node> obj_needPrice;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  using State = UserData::GoldLv::Element::CanUpgradeState;

  void UpdateButton();

  UserData::GoldLv::Element* userGoldLv = nullptr;
  State canUpgradeState = State::isLocked;
  const double* gold = nullptr;
  double nextPrice = 0;
  std::optional<bool> shownPayable;
};
