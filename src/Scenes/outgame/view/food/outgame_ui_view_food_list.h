#pragma once

#include "Scenes/outgame/view/Countdown.h"
#include "Scenes/widgets/FoodCell.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button_selectable;
namespace engine {
class CanvasGroup;
class Image;
class ParticleSystem;
class ScrollView;
}  // namespace engine

// One dish on the stall: its stock, how far the next one is sold, and a wag for every sale. A dish that is not known
// yet is a shadow with the floor that brings it.
class outgame_ui_view_food_list_element : public Observer_MultiRefresher_PrefabElement_Food {
 public:
  static void Describe(Class<outgame_ui_view_food_list_element>& c);

  void OnClick();

  void Enabled() override { animForce = 0; }
  void Frame() override;

  Ref<engine::Text> text_state, text_unlockStageFloor;
  Ref<engine::Image> img_icon, img_icon_glow, img_fill_number, img_fill_time;
  Ref<engine::CanvasGroup> picture;  // lets the board shine through a dark dish, so that an empty stall is not gloomy
  Ref<ui_button_selectable> button;
  Ref<Node> obj_hidden, obj_namePlate, obj_notice;
  Ref<engine::ParticleSystem> fx_sold;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;
  void OnSold() override;

 private:
  void Wag();

  float animForce = 0, animTime = 0;
};

// Up to four dishes, one on each board.
class outgame_ui_view_food_list_column : public Component, public IPrefabInitializable {
 public:
  using Dishes = std::vector<const data_food_element*>;

  static void Describe(Class<outgame_ui_view_food_list_column>& c);

  void Initialize(const Value& value) override;

  PrefabPooler pooler;
};

// The stall: every dish of the table, and below it what the stock will earn and how long that takes.
class outgame_ui_view_food_list : public Component {
 public:
  using Column = outgame_ui_view_food_list_column::Dishes;

  static void Describe(Class<outgame_ui_view_food_list>& c);

  // Four dishes a column; a short table gets empty columns, so that the stall is never narrower than its window.
  static std::vector<Column> Columns(const std::vector<const data_food_element*>& dishes);

  void Mark(const data_food_element* dish);
  void ScrollTo(const data_food_element* dish);

  void Enabled() override;
  void Frame() override;

  PrefabPooler pooler;
  Ref<engine::ScrollView> scroll;
  Ref<Node> selling, notSelling;
  Ref<engine::Text> text_totalTime, text_totalPrice;

 private:
  std::vector<outgame_ui_view_food_list_element*> Cells() const;

  Countdown writtenTime;
  std::optional<double> writtenPrice;
};
