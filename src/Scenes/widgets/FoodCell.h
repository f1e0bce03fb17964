#pragma once

#include "Data/Economy/Food.h"
#include "User/Economy/Food.h"
#include "Utilities/Notification/Observer.h"

// A list cell for one dish, redrawn late in the frame after the player's stock of it changed. It stands here because
// Utilities knows no player data. Its value must be a food row.
class Observer_MultiRefresher_PrefabElement_Example : public Observer_MultiRefresher_PrefabElement<data_food_element> {
 public:
  static void Describe(engine::Class<Observer_MultiRefresher_PrefabElement_Example>& c);

 protected:
  void Set_refreshers() override;

  user_element::Food* userFood = nullptr;
};

// The base of the food view's cells: it also hears of every sale, at once.
class Observer_MultiRefresher_PrefabElement_Food : public Observer_MultiRefresher_PrefabElement_Example {
 public:
  static void Describe(engine::Class<Observer_MultiRefresher_PrefabElement_Food>& c);

 protected:
  virtual void OnSold() = 0;

  void AddListenerToRefreshers() override;
  void RemoveListenerToRefreshers() override;

 private:
  engine::Ref<Refresher> sales;  // The player data may be gone before the cell is.
};
