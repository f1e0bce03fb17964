#pragma once

#include "Scenes/outgame/view/hero/outgame_ui_view_hero.h"

// One skill, with the numbers of the hero's rank and weapon.
class outgame_ui_view_hero_status_skill : public Component {
 public:
  static void Describe(Class<outgame_ui_view_hero_status_skill>& c);

  void Initialize(const data_skilltable_element* table);
  void OnChanged(int rank);

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name, text_type, text_cooltime, text_info;

 private:
  const data_skilltable_element* myData = nullptr;
};

// Who the hero is, how strong, and what it can do.
class outgame_ui_view_hero_status : public outgame_ui_view_hero_tab {
 public:
  static void Describe(Class<outgame_ui_view_hero_status>& c);

  Ref<Node> obj_enabled, obj_locked;
  Ref<engine::Text> text_name, text_story, text_status_damage, text_status_hp, text_status_defense;
  Ref<outgame_ui_view_hero_status_skill> skill_default, skill_active;

 protected:
  void OnChanged() override;
};

// The hero's weapon, once it has turned up. Looking at it clears its notice.
class outgame_ui_view_hero_weapon : public outgame_ui_view_hero_tab {
 public:
  static void Describe(Class<outgame_ui_view_hero_weapon>& c);

  Ref<Node> obj_enabled, obj_locked;
  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_title, text_story;
  PrefabPooler pooler;

 protected:
  void OnChanged() override;

 private:
  std::string Lock() const;
};

// What the weapon adds to one skill.
class outgame_ui_view_hero_weapon_statElement : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_view_hero_weapon_statElement>& c);

  void Initialize(const Value& value) override;

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_info;
};
