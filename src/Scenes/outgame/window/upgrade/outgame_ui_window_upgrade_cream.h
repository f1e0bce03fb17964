/*
 * Declares the cream skin page as three parts: the page, a card for each skin, and a panel for the
 * picked one. A click on a card climbs to the page and hands over the card's row through
 * Set_selectedSkin, while the panel takes a row through Refresh and has its own click handlers.
 * Page, panel and card each keep a bare pointer to a constant table row, null at first.
 */
#pragma once

#include "Data/Rows.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
class ui_button_selectable;
namespace engine {
class Image;
class RectTransform;
class Skeleton;
class Text;
}  // namespace engine

// The picked skin of the cream, to be bought once, worn or previewed.
class outgame_ui_window_upgrade_cream_info : public Component {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_cream_info>& c);

  void Refresh(const data_creamSkin_element* skin);
  void OnClick_upgrade();
  void OnClick_setup();
  void OnClick_preview();

  Ref<engine::Text> text_name, text_stat, text_currency, text_setup;
  Ref<engine::Image> img_skinIcon, img_styleIcon, img_currency;
  Ref<engine::Skeleton> figure;
  Ref<ui_button> button_upgrade, button_setup;
  Ref<engine::RectTransform> tutorial_buttonGroup, tutorial_statGroup;

 private:
  // The click handlers take no argument, so this is the panel's only record of a row.
  const data_creamSkin_element* myData = nullptr;
};

// The cream's wardrobe.
class outgame_ui_window_upgrade_cream : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_cream>& c);

  void Set_selectedSkin(const data_creamSkin_element* skin);

  Ref<Node> obj_enabled, obj_disabled;
  Ref<engine::Text> text_unlockInfo, text_skin_status;
  PrefabPooler pooler_skin;
  Ref<outgame_ui_window_upgrade_cream_info> skinInfo;
  Ref<engine::RectTransform> tutorial_status, tutorial_skinList;
  const data_creamSkin_element* selectedSkin = nullptr;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_window_upgrade_cream_element : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_window_upgrade_cream_element>& c);

  void Initialize(const Value& value) override;
  void OnClick() { _root().Set_selectedSkin(myData); }

  Ref<ui_button_selectable> button;
  Ref<Node> obj_equiped, obj_notice, obj_locked;
  Ref<engine::Image> img_skinIcon, img_styleIcon;

 private:
  // Looks the page up on each call and dereferences it unchecked, so a card must sit below the
  // page in the node tree before it can be clicked.
  outgame_ui_window_upgrade_cream& _root() const { return *GetNode().GetAbove<outgame_ui_window_upgrade_cream>(); }

  const data_creamSkin_element* myData = nullptr;
};
