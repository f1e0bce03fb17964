#pragma once

#include "Scenes/outgame/view/Countdown.h"
#include "User/Economy/Food.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

class ui_button;
namespace engine {
class Image;
class Slider;
}  // namespace engine

// One ingredient of a recipe: what the player holds, and what the chosen amount takes.
class outgame_ui_view_food_recipe_element : public Component {
 public:
  static void Describe(Class<outgame_ui_view_food_recipe_element>& c);

  void Draw(CurrencyAmount needCurrency, int mult);

  Ref<engine::Text> text_number;
  Ref<engine::Image> img_icon;
};

// What so many of a dish will earn, how long they sell, and what goes into them.
class outgame_ui_view_food_recipe : public Component {
 public:
  static void Describe(Class<outgame_ui_view_food_recipe>& c);

  void Draw(const data_food_element* dataFood, int value);

  Ref<engine::Text> text_needs_sellPrice, text_needs_sellTime;
  Ref<Node> obj_seconds;

 private:
  std::vector<Ref<outgame_ui_view_food_recipe_element>> _need_elements;
};

// The open dish: its stock, a slider for how many to cook, and the doors to automatic cooking and the time skip.
class outgame_ui_view_food_add : public Observer_MultiRefresher_PrefabElement<data_food_element> {
 public:
  static void Describe(Class<outgame_ui_view_food_add>& c);

  void On_SliderValueChanged();
  void OnClick_Add();
  void OnClick_Add_Max();
  void OnClick_TimeSkip();
  // Nothing is paid before the cooking has been waited for, or skipped.
  void Add(const data_food_element* targetFood, int addNum);

  void Frame() override;

  Ref<engine::Image> img_icon, img_sellTime, fill_number, fill_number_add, fill_sellRate;
  Ref<engine::Text> text_name, text_info, text_number, text_number_Selltime, text_needs, text_cannodAdd;
  Ref<outgame_ui_view_food_recipe> recipe;
  Ref<Node> obj_cannotAdd;
  Ref<engine::Slider> slider_add;
  Ref<ui_button> button_add, button_add_max, button_timeSkip, button_autoAdd;
  Ref<engine::Text> text_timeSKip_unlockStageFloor, text_autoAdd_unlockStageFloor;
  Event<> OnOpened;  // for the dish's entrance

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  UserData::Food::Element* userFood = nullptr;
  Countdown writtenTime;
};
