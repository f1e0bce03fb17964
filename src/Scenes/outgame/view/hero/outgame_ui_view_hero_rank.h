#pragma once

#include <optional>

#include "Scenes/outgame/view/hero/outgame_ui_view_hero.h"

class ui_button;
namespace engine {
class CanvasGroup;
class RectTransform;
}  // namespace engine

// The hero's rank, the price of the next, and what the ranks bring.
class outgame_ui_view_hero_rank : public outgame_ui_view_hero_tab {
 public:
  static void Describe(Class<outgame_ui_view_hero_rank>& c);

  void OnClick_Upgrade();
  void Frame() override;

  Ref<Node> obj_enable, obj_locked, obj_upgrade_price, obj_upgrade_error;
  Ref<engine::Text> text_rank, text_rankStat, text_upgrade_price, text_upgrade_error;
  Ref<ui_button> button_upgrade;
  PrefabPooler pooler;
  Ref<engine::RectTransform> tutorial_top, tutorial_scrollRect;

 protected:
  void OnChanged() override;

 private:
  void DrawPrice();

  std::optional<BigCurrencyAmount> price;
  std::optional<bool> shownAsAffordable;
};

// What one rank brings; faint until the hero has reached it.
class outgame_ui_view_hero_rank_element : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_view_hero_rank_element>& c);

  void Initialize(const Value& value) override;

  Ref<engine::Text> text_rank, text_info;
  float text_rank_outline = 3;  // its width
};
