/*
 * Checks how food is planned, cooked and sold, on a kitchen small enough to work out in the head.
 * The fixture swaps the game's dishes for two of its own, and each test sets stock, ingredients
 * and stamina by hand. AutoAddCalc makes a plan, AutoAdd carries one out, and Add_Dic cooks a
 * given number of one dish. A shelf worth 400 gold sells in 400 seconds, so a toast lasts 10
 * seconds and a tart 40.
 */
#include "PlayerTest.h"

namespace {

// A kitchen of two dishes, each of which sells a full shelf in 400 seconds:
//   toast  1 wheat (10 a run)    worth 10, a shelf of 40    100 gold a run
//   tart   2 berries (8 a run)   worth 40, a shelf of 10    160 gold a run
class Cooking : public PlayerTest {
 protected:
  Cooking() {
    UseTables([this](data::Tables& tables) {
      auto& values = tables.global;
      values.stamina_goldPrice = values.stamina_needTime_base = 400;
      values.stamina_maxValue_base = values.food_sellSpeed_base = 3;
      values.stamina_package_num_mult = values.stamina_package_speed_mult = values.food_maxValue_base = 1;
      tables.stage.bonusTable.clear();
      tables.food = {};
      AddDish(tables, "food_000", "ingredient_000", 1, 10, 10);
      AddDish(tables, "food_001", "ingredient_001", 2, 20, 8);
    });
    // The dishes are looked up only after UseTables, which starts the player anew; earlier
    // pointers would belong to the player before. Both stages count as cleared, so stamina can
    // fetch wheat and berries.
    for (auto* dish : user->food->All()) dish->hiddenStatus = HiddenStatus::confirmed;
    for (const char* stage : {"000", "001"}) user->stage->Get_element(stage)->floor_cleared = 0;
    toast = user->food->All()[0];
    tart = user->food->All()[1];
  }

  // The worth of a dish comes from its ingredient: two berries at 20 make a tart of 40. With the
  // first key floor's monster at level 1, the reward per level is also what one run brings.
  void AddDish(data::Tables& tables, const char* name, const char* code, int amount, int price, int perRun) {
    auto dish = std::make_unique<data_food_element>();
    dish->name = name;
    dish->need_currencyCode[code] = amount;
    tables.food.Add(std::move(dish));
    const auto* ingredient = tables.currency.Get_element<data_currency_element_food>(code);
    const auto* stage = tables.stage.Get_element(ingredient->stageCode);
    Tune(ingredient->price, price);
    Tune(stage->rewardPerLv, perRun);
    Tune(stage->keyFloorInfos[0].monsterLv, 1);
  }

  UserData::Food::Element *toast, *tart;
};

TEST_F(Cooking, ThePlannerFillsEvenlyThenByProfit) {
  const struct {
    const char* what;
    int toasts, tarts, wheat, berries, stamina;
    bool sameTimeOnly;
    std::array<int, 3> toastsTartsRuns;
  } cases[] = {
      {"a full pantry fills both shelves", 0, 0, 99, 99, 0, false, {40, 10, 0}},
      {"so does enough stamina", 0, 0, 0, 0, 99, false, {40, 10, 7}},
      {"the scarcer ingredient sets the time", 0, 0, 99, 4, 0, true, {8, 2, 0}},
      {"and what is left is cooked afterwards", 0, 0, 25, 4, 0, false, {25, 2, 0}},
      {"two runs: 100 seconds of each, then the spare berries", 0, 0, 0, 0, 2, false, {10, 4, 2}},
      {"one run cannot serve both, and goes to the better dish", 0, 0, 0, 0, 1, false, {0, 4, 1}},
      {"or to none", 0, 0, 0, 0, 1, true, {0, 0, 0}},
      {"stock counts", 30, 5, 99, 99, 0, false, {10, 5, 0}},
      {"a shelf that is over its limit gets nothing", 50, 0, 99, 99, 0, false, {0, 10, 0}},
      {"nothing from nothing", 0, 0, 0, 1, 0, false, {0, 0, 0}},
  };
  // Two runs bring 10 wheat and 8 berries. The wheat makes toast for 100 seconds, tarts for the
  // same time come to 2, and the 4 berries left make 2 more, hence {10, 4, 2}.
  for (const auto& c : cases) {
    toast->number = c.toasts;
    tart->number = c.tarts;
    Amount("ingredient_000") = c.wheat;
    Amount("ingredient_001") = c.berries;
    user->stamina->number_additional = 99;
    user->food->autoAddState.withSameTimeOnly = c.sameTimeOnly;

    const auto planned = user->food->AutoAddCalc(c.stamina);
    auto plan = planned.value_or(UserData::Food::AutoAddCalcResult());
    EXPECT_EQ((std::array{plan.foodToAdd[toast->myData], plan.foodToAdd[tart->myData], plan.needStamina}),
              c.toastsTartsRuns)
        << c.what;
    EXPECT_EQ(planned.has_value(), c.toastsTartsRuns != (std::array{0, 0, 0})) << c.what;
    EXPECT_EQ(Amount("ingredient_000"), c.wheat) << c.what;
  }
}

TEST_F(Cooking, CarryingOutThePlanLeavesWhatItPromised) {
  user->stamina->number_additional = 6;
  auto plan = *user->food->AutoAddCalc(99);
  // Full shelves take 40 wheat and 20 berries, so 4 runs of 10 and 3 runs of 8. The regular 3
  // stamina go first, then 4 of the additional 6. Of 24 berries gathered, 20 are cooked and 4
  // stay.
  const auto result = user->food->AutoAdd(99);
  EXPECT_EQ(std::pair(toast->number, tart->number), std::pair(40, 10));
  EXPECT_EQ(std::pair(result.staminaUseResult->stamina, result.staminaUseResult->stamina_add), std::pair(3, 4));
  EXPECT_EQ(Amount("ingredient_001"), 4);
  EXPECT_EQ(plan.currency[Row("ingredient_001")], 4);
  EXPECT_EQ(Counter("custom.explore"), 7);
  EXPECT_EQ(Counter("food.food_001"), 10);
  EXPECT_FALSE(user->food->AutoAdd(99).foodResult);
  EXPECT_EQ(Counter("custom.foodAutoAdd"), 1);
  EXPECT_EQ(log.Text(), "");
}

TEST_F(Cooking, ThePlannerLeavesOutWhatItMayNotOrCannotGather) {
  Amount("ingredient_001") = 6;
  user->stage->Get_element("001")->floor_cleared.reset();
  // Berries cannot be fetched without a cleared stage, so all 3 runs go for wheat, and the tarts
  // get by on the 6 berries in stock.
  auto plan = *user->food->AutoAddCalc(3);
  EXPECT_EQ(std::pair(plan.foodToAdd[toast->myData], plan.foodToAdd[tart->myData]), std::pair(30, 3));

  user->food->autoAddState.Set_currencyState(Row("ingredient_001"), false);
  EXPECT_FALSE(user->food->AutoAddCalc(3)->foodToAdd.Contains(tart->myData));
}

TEST_F(Cooking, ByHandItIsBoundByRoomAndIngredients) {
  tart->number = 4;
  Amount("ingredient_001") = 7;
  EXPECT_EQ(tart->Get_canAddAmount(), 3);
  Amount("ingredient_001") = 70;
  EXPECT_EQ(tart->Get_canAddAmount(), 6);
  EXPECT_FALSE(tart->Can_Add(-1));

  user->food->Add_Dic(tart->myData, 2);
  toast->number = 9;
  const auto status = user->food->Get_Status();
  EXPECT_EQ(Amount("ingredient_001"), 66);
  // The dishes sell side by side, so the longest one sets the time: 6 tarts take 240 seconds, 9
  // toasts only 90. The price is the sum, 240 + 90.
  EXPECT_EQ(status.timeLeft.TotalSeconds(), 240);
  EXPECT_EQ(status.totalPrice, 330);
  EXPECT_TRUE(status.canCook && status.isSelling && !status.hasNew);
}

TEST_F(Cooking, ATicketSellsAheadWithoutMovingTheClock) {
  Tune(data::global().food_timeSkipAmount, 100);
  toast->number = 40;
  Amount("normal_timeSkip") = 2;
  EXPECT_FALSE(user->food->TimeSkip(3));
  EXPECT_FALSE(user->food->TimeSkip(-1));
  // A ticket is pinned at 100 seconds and toast earns 1 gold a second, so two tickets bring 200.
  EXPECT_EQ(user->food->TimeSkip(2)->bigCurrency.begin()->second, 200);
  EXPECT_EQ(BigAmount("normal_gold"), 200);
  EXPECT_EQ(Amount("normal_timeSkip"), 0);
  EXPECT_EQ(user->Get_time_calculated(), now);
}

}  // namespace
