/*
 * Checks the kitchen view: the amount slider, the price in ingredients, cooking and its
 * cancellation, the shelf and the automatic planner. Open puts the kitchen into a known state,
 * with no dishes and a chosen amount of wheat, and the tests then act through scripted taps or
 * directly on the widgets. Expected prices follow from the open dish costing two wheat.
 */
#include "Data/Tables.h"
#include "Data/data.h"
#include "Engine/Ui/Control.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food_add.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food_autoAdd.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food_list.h"
#include "Utilities/Widgets/ui_button_selectable.h"
#include "outgame/Outgame.h"

namespace {

class Kitchen : public Outgame {
 protected:
  // With an empty stall and so much of the first ingredient; the open dish takes two of it.
  UserData& Open(int wheat, std::string_view save = "day30") {
    UserData& user = Play(save);
    // The progress is cleared too, so that a dish added later starts its sale from the beginning.
    for (auto* dish : user.food->All()) dish->number = 0, dish->sellProgress = 0;
    for (const auto* row : data::currency().Get_listOfType<data_currency_element_food>()) {
      user.currency->Get_element(row)->number = 0;
    }
    Wheat().number = wheat;
    // The row passed along selects the dish, so the view does not fall back on one chosen earlier.
    outgame::ins->Swap_View(outgame::ViewType::food, Dish().myData);
    player.Do("wait 0.3");
    return user;
  }

  static UserData::Currency::Element& Wheat() { return *User::userData->currency->Get_element("ingredient_000"); }
  static UserData::Food::Element& Dish() { return *User::userData->food->Get_element("food_001"); }
  static outgame_ui_view_food& view() { return *ui().view->Shown()->Get<outgame_ui_view_food>(); }
  static outgame_ui_view_food_add& panel() { return *view().food_add; }
};

TEST(Stall, HasFourDishesAColumnAndFillsItsWindow) {
  for (const auto& [dishes, columns] : {std::pair{4, 5u}, {6, 6u}, {8, 5u}, {20, 5u}, {21, 6u}}) {
    const auto& table = data::food().list();
    const auto built = outgame_ui_view_food_list::Columns({table.begin(), table.begin() + dishes});
    EXPECT_EQ(built.size(), columns) << dishes;
    // The last dish must close its column, with nothing after it. With 6 dishes index 5 / 4 = 1,
    // so the second column ends in table[5]; with 21 it is index 20 / 4 = 5, the sixth.
    EXPECT_EQ(built[(dishes - 1) / 4].back(), table[dishes - 1]) << dishes;
  }
}

TEST_F(Kitchen, NothingIsPaidUntilTheCookingIsDone) {
  Open(20);
  panel().slider_add->SetValue(3);
  // Three portions take 3 * 2 = 6 of the 20. Going back after one second cancels the work, so the
  // wheat is untouched.
  player.Do("expect takes/first \"20 / 6\"\ntap dish/cook\nwait 1\nback");
  EXPECT_EQ(Wheat().number, 20);

  player.Do("tap dish/cook\nuntil popup/cookResult\nuntil \"+3\"");
  // Only the finished run is paid, 20 - 6 = 14, and the slider returns to one portion.
  EXPECT_EQ(Wheat().number, 14);
  EXPECT_EQ(panel().slider_add->GetValue(), 1);
}

TEST_F(Kitchen, MaxCooksAllThatTheIngredientsAllowAndThenSaysWhatIsMissing) {
  Open(21);
  // Skipping leaves out the working screen, so the results can be read directly after the call.
  Main::ins()->options->Set_ui_skip(true);
  panel().OnClick_Add_Max();
  // 21 / 2 gives 10 dishes and leaves 1 wheat, too little for another.
  EXPECT_EQ(Dish().number, 10);
  EXPECT_EQ(Wheat().number, 1);

  player.Do("wait 0.4\nback\nexpect dish/cannot \"Not enough ingredients\"\nabsent dish/slider");
  EXPECT_FALSE(panel().button_add->interactable);
  // The call must check the ingredients itself: it neither takes the last wheat nor queues a
  // popup.
  panel().OnClick_Add_Max();  // as a tutorial would, past the button
  EXPECT_EQ(Wheat().number, 1);
  EXPECT_FALSE(ui().popup->HasAnyData());
}

TEST_F(Kitchen, AFullShelfShowsTheRecipeForOne) {
  Open(20);
  // Seven portions would take 14; once the shelf is full the panel shows one portion and its price
  // of 2.
  panel().slider_add->SetValue(7);
  Dish().number = Dish().Get_maxValue();
  Dish().OnChanged.Invoke();
  player.StepFrames(1);
  player.Do("expect dish/cannot \"The shelf is full\"\nexpect amount/number \"1\"\nexpect takes/first \"20 / 2\"");
}

TEST_F(Kitchen, TheAmountStaysBetweenOneAndWhatCanBeCooked) {
  Open(20);
  panel().slider_add->SetValue(0);
  player.Do("expect amount/number \"1\"");

  panel().slider_add->SetValue(10);
  // 20 - 12 leaves 8, enough for 4 portions, so the slider comes down from 10 by itself.
  Wheat().Use(12);
  player.StepFrames(1);
  player.Do("expect amount/number \"4\"\nexpect takes/first \"8 / 8\"");
}

TEST_F(Kitchen, ComesBackToTheLastDishAndTakesTheIngredientBarAlong) {
  Open(0);
  // Cells count from one here, so the third is food_002. Coming back by way of home must select it
  // again.
  player.Do("tap shelf/cell:3\nback\nabsent bottom\ntap home/food\nuntil bottom");
  EXPECT_EQ(view().selected->name, "food_002");

  // An unknown name opens the first dish, not the remembered one.
  outgame::ins->Swap_View(outgame::ViewType::food, "no dish");
  EXPECT_EQ(view().selected->name, "food_000");
}

TEST_F(Kitchen, ASoldDishWagsAndComesToRest) {
  Open(0);
  // Counted from zero, so this is the cell of food_001, the dish that Dish() returns.
  const Node& cell = view().food_list->GetNode().GetAllBelow<outgame_ui_view_food_list_element>()[1]->GetNode();
  Dish().number = 1;
  // The loop ends at the first frame in which the cell is tilted, and by then the dish must
  // already be sold.
  EXPECT_TRUE(player.StepUntil([&] { return cell.LocalAngle() != 0; }));
  EXPECT_EQ(Dish().number, 0);
  player.Do("wait 1.1\nuntil not_selling 0.1");
  EXPECT_EQ(cell.LocalAngle(), 0);
}

TEST_F(Kitchen, ThePlannerSpendsSpareStaminaOnlyWhenAllowed) {
  UserData& user = Open(0);
  user.stamina->number = 10;
  user.stamina->number_additional = 5;
  user.food->autoAddState.useStaminaAdd = false;
  player.Do("tap auto_button\ntap auto/go");
  EXPECT_EQ(Toast(), data_language::Get_element("toast", "food_cannotAdd"));
  EXPECT_EQ(Shown(*ui().selector), "");

  engine::Slider& stamina = *view().autoAdd->slider_stamina;
  player.Do("tap use_spare\nwait 0.1");
  // 99 is cut to what there is, 10 normal and 5 spare; without the spare share its line
  // disappears.
  stamina.SetValue(99);
  player.Do("expect spent/normal \"10\"\nexpect spent/spare \"5\"\ntap use_spare\nwait 0.1\nabsent spent/spare");

  // The reward comes first, and closing it reveals the cooking result.
  player.Do("tap auto/go\nuntil popup/reward\nwait 0.4\nback\nuntil popup/cookResult 0.1\nabsent auto/go");
  EXPECT_LT(user.stamina->number, 10);
  // The spare stamina was switched off before the start, so the cost falls on the normal 10 alone.
  EXPECT_EQ(user.stamina->number_additional, 5);
}

TEST_F(Kitchen, TheBackKeyClosesThePlannerBeforeTheView) {
  Open(0);
  player.Do("tap auto_button\nuntil auto/go\nback\nabsent auto/go");
  EXPECT_EQ(Shown(*ui().view), "food");
}

}  // namespace
