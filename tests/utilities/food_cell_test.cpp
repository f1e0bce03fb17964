/*
 * Checks that a food cell reused for a second dish drops the first one's events.
 */
#include <gtest/gtest.h>

#include "Data/Tables.h"
#include "Data/data.h"
#include "Scenes/widgets/FoodCell.h"
#include "User/Account/User.h"
#include "support/Frames.h"

namespace {

struct SellingCell : Observer_MultiRefresher_PrefabElement_Food {
  void Initialize() override {}
  void OnChanged() override { ++redraws; }
  void OnSold() override { ++sold; }
  int redraws = 0, sold = 0;
};

TEST(FoodCell, HearsOfItsOwnDishOnlyAndOutlivesThePlayerData) {
  User::userData = UserData::FromJson("", "1.0.0").data;
  auto& cell = Spawn<SellingCell>();
  const auto& dishes = data::food().list();
  // Called through the interface, since the cell's own Initialize without arguments hides the
  // overload that takes a value.
  for (const int index : {0, 1}) static_cast<IPrefabInitializable&>(cell).Initialize(dishes[index]);

  for (const int index : {0, 1}) User::userData->food->Get_element(dishes[index])->OnSold.Invoke();
  EXPECT_EQ(cell.sold, 1);
  User::userData->food->Get_element(dishes[1])->OnChanged.Invoke();
  StepFrames();
  EXPECT_EQ(cell.redraws, 1);

  // The dish's events go before the cell does, so the cell must not touch them while it is
  // destroyed.
  User::userData.reset();
  cell.GetNode().Destroy();
}

}  // namespace
