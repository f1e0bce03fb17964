#pragma once

#include <optional>
#include <string>

#include "Scenes/outgame/GrowthObserver.h"
#include "Scenes/widgets/OnTheWay.h"
#include "Utilities/Time/DateTime.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}

// The bar of counters along the upper edge, with the ways to the shop, the menu and the camera.
class outgame_ui_top : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_top>& c);

  void OnClick_AdShop(std::string tabName);
  void OnClick_menu();
  void OnClick_ScreenShot();

  Ref<Node> obj_notice_gem, obj_notice_stamina;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// The shortcuts to what comes from the server: notices, post and the cloud save.
class outgame_ui_top_api : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_top_api>& c);

  void OnClick_notice();
  void OnClick_mail();
  void OnClick_userData();

  void Frame() override;

  Ref<Node> obj_notice_mail, obj_notice_userData;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  std::optional<DateTime> nearMailExpTime;
};

// The gold, which runs up from nothing when the player arrives, and after that to each new amount.
class outgame_ui_top_gold : public Observer, public OnTheWay::Goal {
 public:
  static void Describe(Class<outgame_ui_top_gold>& c);

  Refresher* refresher() override;
  Refresher* Counted() override { return refresher(); }
  Node* Picture() override { return icon; }
  double Counts() const override { return gold; }
  void LateFrame() override;

  Ref<engine::Text> text_number;
  Ref<Node> icon;  // bumps when gold comes in

 protected:
  void OnChanged() override;

 private:
  std::optional<double> now;
  double gold = 0;
};

// The heroes' average combat power.
class outgame_ui_combatPower : public GrowthObserver {
 public:
  static void Describe(Class<outgame_ui_combatPower>& c);

  void OnClick();

  Ref<engine::Text> text_combatPower;

 protected:
  void OnChanged() override;
};
