#pragma once

#include "Data/Economy/Skin.h"
#include "Data/Economy/TownBackground.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace user_element {
class Skin;
}
namespace engine {
class Image;
class Text;
}  // namespace engine

// A cart or a piece of furniture: what it gives, what more of it costs, and the way into the street.
class outgame_ui_view_townSkin_info_skin : public Observer_MultiRefresher_PrefabElement<data_skin_element_playable> {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_info_skin>& c);

  static void ShowCell(PrefabInstantiator& cell, const data_skin_element_playable& skin);
  static bool IsFacilityInUse(const data_skin_element& skin);

  void OnClick_upgrade();
  void OnClick_setup();

  PrefabInstantiator skinElement;
  Ref<engine::Text> text_name, text_info, text_stat, text_stat_perLv, text_upgrade, text_currency, text_setup,
      text_setupAmount;
  Ref<engine::Image> img_currency;
  Ref<ui_button> button_upgrade, button_setup;
  Ref<Node> tutorial_buttons, tutorial_stats;

 protected:
  void Set_refreshers() override;
  void Initialize() override { OnChanged(); }
  void OnChanged() override;

 private:
  bool IsLocked() const;
  void DrawUpgrade();
  void DrawSetup();

  user_element::Skin* userSkin = nullptr;
};

// A background: how far the player has come towards it, or the button that takes it.
class outgame_ui_view_townSkin_info_background
    : public Observer_MultiRefresher_PrefabElement<data_townBackground_element> {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_info_background>& c);

  void OnClick_Equip();

  Ref<engine::Text> text_name, text_info, text_fillRate;
  Ref<engine::Image> img_icon, img_styleIcon, img_fill, img_fill_styleIcon;
  Ref<Node> obj_isLocked, obj_isUnlocked;
  Ref<ui_button> button_equip;

 protected:
  void Set_refreshers() override;
  void Initialize() override { OnChanged(); }
  void OnChanged() override;
};

// Shows the one panel that suits what is chosen, or a word when nothing is.
class outgame_ui_view_townSkin_info : public Component {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_info>& c);

  void Show(const DataElement_Json* element);

  Ref<outgame_ui_view_townSkin_info_skin> skin;
  Ref<outgame_ui_view_townSkin_info_background> background;
  Ref<Node> obj_nothing;
};
