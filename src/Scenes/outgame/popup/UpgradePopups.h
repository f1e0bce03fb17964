/*
 * Declares one popup class for each kind of upgrade, each bound to its InitData through
 * outgame_ui_popup_showOf and filled by its Draw. The labels for the current worth and for the
 * gain are separate, so that a gain can be hidden or worded by itself. The pet skin popup alone
 * keeps something from one Draw to the next.
 */
#pragma once

#include "Scenes/outgame/popup/outgame_ui_popup_show.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"

// The popups that confirm an upgrade: the thing, what it is worth now, and the gain in brackets. They change nothing;
// whoever adds one has already paid and upgraded.

class outgame_ui_popup_goldUpgrade : public outgame_ui_popup_showOf<outgame_ui_popup_goldUpgrade_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_goldUpgrade>& c);

  Ref<engine::Image> img_icon;
  // text_stat_increased is hidden at level 1, where there is no gain to tell.
  Ref<engine::Text> text_name, text_lv, text_stat, text_stat_increased;

 private:
  void Draw(const InitData& initData) override;
};

// The picture of attack power is put together piece by piece, the children of obj_piece_icon_tier2.
class outgame_ui_popup_miningLvUpgrade : public outgame_ui_popup_showOf<outgame_ui_popup_miningLvUpgrade_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_miningLvUpgrade>& c);

  Ref<engine::Image> img_icon;
  // Active only for the line "miningLv.attackPower", and img_icon is hidden then.
  Ref<Node> obj_icon_attackPower, obj_piece_icon_tier2;
  Ref<engine::Text> text_name, text_lv, text_stat, text_stat_increased;
  // Opacity of the piece in the making, from 0 for unseen to 1 for solid.
  float nextPieceAlpha = 0.15f;

 private:
  void Draw(const InitData& initData) override;
};

// Shows damage and hp at the new rank, each with its difference from the old one.
class outgame_ui_popup_heroRankUpgrade : public outgame_ui_popup_showOf<outgame_ui_popup_heroRankUpgrade_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_heroRankUpgrade>& c);

  // img_middleHr is shown only when text_info has notes for the new rank.
  Ref<engine::Image> img_icon, img_middleHr;
  Ref<engine::Text> text_rank, text_dmg, text_dmg_diff, text_hp, text_hp_diff, text_info;

 private:
  void Draw(const InitData& initData) override;
};

class outgame_ui_popup_skinUpgrade : public outgame_ui_popup_showOf<outgame_ui_popup_skinUpgrade_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_skinUpgrade>& c);

  // Builds the ui_skinElement that pictures the skin at its new level.
  PrefabInstantiator skinElement;
  // text_setupAmount is hidden unless the skin is furniture.
  Ref<engine::Text> text_stat, text_stat_diff, text_setupAmount, text_name, text_title;

 private:
  void Draw(const InitData& initData) override;
};

// Needs no level before or after, because the gain is fixed by the skin.
class outgame_ui_popup_creamSkinUpgrade : public outgame_ui_popup_showOf<outgame_ui_popup_creamSkinUpgrade_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_creamSkinUpgrade>& c);

  Ref<engine::Image> img_skinIcon, img_styleIcon;
  Ref<engine::Text> text_stat, text_stat_diff;

 private:
  void Draw(const InitData& initData) override;
};

// The stat shown depends on the pet: food price or ether mining.
class outgame_ui_popup_petSkinUpgrade : public outgame_ui_popup_showOf<outgame_ui_popup_petSkinUpgrade_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_petSkinUpgrade>& c);

  // Parent of the icon, which is a prefab here and not a sprite.
  Ref<Node> trans_icon;
  Ref<engine::Image> img_styleIcon;
  Ref<engine::Text> text_stat, text_stat_diff;

 private:
  void Draw(const InitData& initData) override;

  // The icon made by an earlier Draw, kept so that the next one can destroy it.
  Ref<Node> _icon;
};
