#pragma once

#include "Data/Economy/Currency.h"
#include "Scenes/widgets/OnTheWay.h"
#include "User/Economy/Currency.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button_selectable;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The ingredients that the player holds, one cell each.
class outgame_ui_currencyList_food : public Observer {
 public:
  static void Describe(Class<outgame_ui_currencyList_food>& c);

  // None selects no cell.
  void Set_Selected(const data_currency_element* selectedTarget);
  Refresher* refresher() override;

  PrefabPooler pooler;

 protected:
  void OnChanged() override;
};

// One ingredient. A tap leads to the stage that yields it.
class outgame_ui_currencyList_food_element : public Observer_MultiRefresher_PrefabElement<data_currency_element>,
                                             public OnTheWay::Goal {
 public:
  static void Describe(Class<outgame_ui_currencyList_food_element>& c);

  void OnClick();
  Refresher* Counted() override { return userCurrency ? &userCurrency->OnChanged : nullptr; }
  Node* Picture() override;
  double Counts() const override { return amount; }

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_num, text_unlockStageFloor;
  bool withMaxValue = false;
  Ref<ui_button_selectable> button;
  Ref<Node> obj_notice;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  UserData::Currency::Element* userCurrency = nullptr;
  int amount = 0;
};

// The bar along the lower edge. It is hidden at first; the screens that deal in ingredients show its node, and hide it
// when they go.
class outgame_ui_bottom : public Component {
 public:
  static void Describe(Class<outgame_ui_bottom>& c);

  Ref<outgame_ui_currencyList_food> food;
};
