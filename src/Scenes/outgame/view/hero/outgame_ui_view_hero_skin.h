#pragma once

#include "Scenes/outgame/view/hero/outgame_ui_view_hero.h"
#include "User/Belongings/Skin.h"

class ui_button;
class ui_button_selectable;
namespace engine {
class CanvasGroup;
class RectTransform;
}  // namespace engine

// The picked skin: what it gives, and the buttons that buy, raise, wear and preview it.
class outgame_ui_view_hero_skin_info : public Component {
 public:
  static void Describe(Class<outgame_ui_view_hero_skin_info>& c);

  void Refresh(const data_skin_element_hero* skin);
  void OnClick_upgrade();
  void OnClick_setup();
  void OnClick_preview();

  PrefabInstantiator skinElement;
  Ref<engine::Text> text_name, text_story, text_stat, text_stat_perLv, text_upgrade, text_currency, text_setup;
  Ref<engine::Image> img_currency;
  Ref<ui_button> button_upgrade, button_setup;
  Ref<engine::RectTransform> tutorial_buttonGroup, tutorial_statGroup;

 private:
  using State = UserData::Skin::Element::State;

  void DrawButtons();

  const data_skin_element_hero* myData = nullptr;
  UserData::Skin::Element* userSkin = nullptr;
  UserData::Hero::Element* userHero = nullptr;
  State state = State::locked;
};

// The chosen hero's wardrobe. The figure tries on whatever is picked.
class outgame_ui_view_hero_skin : public outgame_ui_view_hero_tab {
 public:
  static void Describe(Class<outgame_ui_view_hero_skin>& c);

  void Set_selectedSkin(const data_skin_element_hero* skin);
  void Disabled() override;

  Ref<Node> obj_enabled, obj_disabled;
  PrefabPooler pooler_skin;
  Ref<engine::Text> text_skin_status;
  Ref<outgame_ui_view_hero_skin_info> skinInfo;
  Ref<engine::RectTransform> tutorial_status, tutorial_skinList;
  const data_skin_element_hero* selectedSkin = nullptr;

 protected:
  void OnChanged() override;
};

class outgame_ui_view_hero_skin_element : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_view_hero_skin_element>& c);

  void Initialize(const Value& value) override;
  void OnClick() { _root().Set_selectedSkin(playable); }

  Ref<engine::CanvasGroup> canvasGroup;
  Ref<ui_button_selectable> button;
  PrefabInstantiator skinElement;
  Ref<Node> obj_equiped, obj_notice;

 private:
  outgame_ui_view_hero_skin& _root() const { return *GetNode().GetAbove<outgame_ui_view_hero_skin>(); }

  const data_skin_element_hero* playable = nullptr;
};
