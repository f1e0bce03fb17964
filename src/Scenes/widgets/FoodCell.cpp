/*
 * Connects a cell with the player's entry for its dish. Set_refreshers looks the entry up and
 * names its OnChanged as the one thing to watch; the food cell adds OnSold beside it, for which
 * userFood has to be filled by then.
 */
#include "Scenes/widgets/FoodCell.h"

#include "Engine/Describe/Describe.h"
#include "User/Account/User.h"

void Observer_MultiRefresher_PrefabElement_Example::Describe(
    engine::Class<Observer_MultiRefresher_PrefabElement_Example>& c) {
  c.Base<Observer_MultiRefresher>();
}

void Observer_MultiRefresher_PrefabElement_Example::Set_refreshers() {
  userFood = myData() ? User::userData->food->Get_element(myData()) : nullptr;
  refreshers = {userFood ? &userFood->OnChanged : nullptr};
}

void Observer_MultiRefresher_PrefabElement_Food::Describe(
    engine::Class<Observer_MultiRefresher_PrefabElement_Food>& c) {
  c.Base<Observer_MultiRefresher_PrefabElement_Example>();
}

void Observer_MultiRefresher_PrefabElement_Food::AddListenerToRefreshers() {
  Observer_MultiRefresher_PrefabElement_Example::AddListenerToRefreshers();
  sales = userFood ? &userFood->OnSold : nullptr;
  if (sales) sales->AddListener(this, &Observer_MultiRefresher_PrefabElement_Food::OnSold);
}

void Observer_MultiRefresher_PrefabElement_Food::RemoveListenerToRefreshers() {
  Observer_MultiRefresher_PrefabElement_Example::RemoveListenerToRefreshers();
  // Taken from sales and not from userFood, which could point to another entry by now.
  if (sales) sales->RemoveListener(this, &Observer_MultiRefresher_PrefabElement_Food::OnSold);
}
