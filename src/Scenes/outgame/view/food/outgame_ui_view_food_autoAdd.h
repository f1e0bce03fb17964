#pragma once

#include "Data/Economy/Currency.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button_selectable;
namespace engine {
class Image;
class RectTransform;
class Slider;
class Text;
}  // namespace engine

// Cooks a planned mix of dishes in one go. The player says which ingredients may go into it, and how much stamina may
// be spent on fetching more; all but the amount is kept in the player data.
class outgame_ui_view_food_autoAdd : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_food_autoAdd>& c);

  void Show() { GetNode().SetActive(true); }
  void Hide() { GetNode().SetActive(false); }
  void OnClick_withSameTimeOnly();
  void OnClick_useStaminaAdd();
  void OnSlider();
  void OnClick_AutoAdd();

  void Enabled() override;

  Ref<ui_button_selectable> button_withSameTimeOnly, button_useStaminaAdd;
  Ref<Node> obj_useStaminaAdd, obj_stamina_locked, obj_stamina_unlocked, obj_staminaAdd;
  Ref<engine::Text> text_stamian_unlockInfo, text_stamina_useAmount, text_stamina_add_useAmount;
  Ref<engine::Slider> slider_stamina;
  PrefabPooler pooler_currency;
  Ref<engine::RectTransform> tutorial_panel, tutorial_currency, tutorial_sellSpeed, tutorial_autoAddButton;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// Whether automatic cooking may use one ingredient.
class outgame_ui_view_food_autoAdd_currency_element
    : public Observer_MultiRefresher_PrefabElement<data_currency_element_food> {
 public:
  static void Describe(Class<outgame_ui_view_food_autoAdd_currency_element>& c);

  void OnClick();

  Ref<ui_button_selectable> button;
  Ref<engine::Image> img_icon;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;
};
