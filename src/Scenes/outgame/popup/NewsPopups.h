/*
 * Declares one popup class for each kind of news, plus the line element that the weapon popup
 * pools. Each popup names its InitData type through outgame_ui_popup_showOf and overrides Draw,
 * which fills the public widgets from it. Those widgets are all listed by name in the DESCRIBE
 * line of their class in NewsPopups.cpp.
 */
#pragma once

#include "Scenes/outgame/popup/outgame_ui_popup_show.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Utilities/Prefabs/PrefabPooler.h"

// The popups that greet the player with what has become new. Those whose news would otherwise come again at the next
// start mark it as told.

// What a new tool adds to one skill; a line of outgame_ui_popup_newWeapon.
class outgame_ui_popup_newWeapon_statElement : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_popup_newWeapon_statElement>& c);

  void Initialize(const Value& value) override;

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_info;
};

// Price and selling time are those of the player's own record of the dish.
class outgame_ui_popup_newFood : public outgame_ui_popup_showOf<outgame_ui_popup_newFood_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_newFood>& c);

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name, text_price, text_time;
  // Active only while one portion sells in under 60 seconds.
  Ref<Node> obj_seconds;

 private:
  void Draw(const InitData& initData) override;
};

// Damage and hp are worked out by HeroStrength at the player's current rank.
class outgame_ui_popup_newHero : public outgame_ui_popup_showOf<outgame_ui_popup_newHero_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_newHero>& c);

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name, text_damage, text_hp;
  Ref<engine::Skeleton> figure;

 private:
  void Draw(const InitData& initData) override;
};

// Finds its hero by name and draws nothing if that name is not a hero's.
class outgame_ui_popup_newWeapon : public outgame_ui_popup_showOf<outgame_ui_popup_newWeapon_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_newWeapon>& c);

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name;
  // Holds one outgame_ui_popup_newWeapon_statElement for each entry of the hero's weapon info.
  PrefabPooler pooler;

 private:
  void Draw(const InitData& initData) override;
};

// Shows the pet in its default skin.
class outgame_ui_popup_petFound : public outgame_ui_popup_showOf<outgame_ui_popup_petFound_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_petFound>& c);

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name;
  Ref<engine::Skeleton> figure;

 private:
  void Draw(const InitData& initData) override;
};

// Still draws for an unknown name, with no icon and no text.
class outgame_ui_popup_spiritUnlocked : public outgame_ui_popup_showOf<outgame_ui_popup_spiritUnlocked_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_spiritUnlocked>& c);

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name;

 private:
  void Draw(const InitData& initData) override;
};

class outgame_ui_popup_weaponStageCleared
    : public outgame_ui_popup_showOf<outgame_ui_popup_weaponStageCleared_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_weaponStageCleared>& c);

  // Takes the whole formatted message about the floor, not just a name.
  Ref<engine::Text> text_name;

 private:
  void Draw(const InitData& initData) override;
};
