#include "Scenes/widgets/FoodCell.h"

#include "Engine/Describe/Describe.h"
#include "User/Account/User.h"

using DishCell = Observer_MultiRefresher_PrefabElement_Example;
using SellingDishCell = Observer_MultiRefresher_PrefabElement_Food;

void DishCell::Describe(engine::Class<DishCell>& c) { c.Base<Observer_MultiRefresher>(); }

void DishCell::Set_refreshers() {
  userFood = myData() ? User::userData->food->Get_element(myData()) : nullptr;
  refreshers = {userFood ? &userFood->OnChanged : nullptr};
}

void SellingDishCell::Describe(engine::Class<SellingDishCell>& c) { c.Base<DishCell>(); }

void SellingDishCell::AddListenerToRefreshers() {
  DishCell::AddListenerToRefreshers();
  sales = userFood ? &userFood->OnSold : nullptr;
  if (sales) sales->AddListener(this, &SellingDishCell::OnSold);
}

void SellingDishCell::RemoveListenerToRefreshers() {
  DishCell::RemoveListenerToRefreshers();
  if (sales) sales->RemoveListener(this, &SellingDishCell::OnSold);
}
