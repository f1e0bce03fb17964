#include "Data/Tables.h"
#include "Data/data.h"
#include "Engine/Ui/Control.h"
#include "Scenes/outgame/selector/selector_data.h"
#include "outgame/Outgame.h"

namespace {

using BuyStamina = outgame_ui_selector_buyStamina_InitData;
using BuyTimeSkip = outgame_ui_selector_buyTimeSkip_InitData;
using enum outgame_ui_selector_buyStamina_PurchaseType;

class Quantities : public Outgame {
 protected:
  static engine::Slider& slider() { return *ui().selector->Shown()->GetBelow<engine::Slider>(); }
  static int& Gems() { return User::userData->currency->gem()->number; }
  static int& Tickets() { return User::userData->currency->timeSkip()->number; }

  // One dish alone, for about so long.
  static void StockFor(TimeSpan time) {
    for (auto* dish : User::userData->food->All()) dish->number = 0, dish->sellProgress = 0;
    auto& dish = *User::userData->food->All().front();
    dish.number = static_cast<int>(time.TotalSeconds() / dish.Get_secoundsToSell_one());
  }

  const data_global& global = data::global();
};

TEST_F(Quantities, EveryPurchaseChargesThePriceThatItShows) {
  UserData& user = Play();
  const int today = user.Get_current_dateIndex();
  int &stamina = user.stamina->number, &spare = user.stamina->number_additional;
  const struct {
    const char* selector;
    Value initData;
    int &paid, price, &bought;
  } offers[] = {
      {"buyStamina", BuyStamina{normal}, Gems(), global.stamina_buy_price, spare},
      {"buyStamina", BuyStamina{dailyPurchase, today}, Gems(), global.dailyPurchase_staminaAdd_needGem, spare},
      {"buyTimeSkip", BuyTimeSkip{TimeSkipElementBuyType::Gem}, Gems(), global.food_timeSkipPrice_gem, Tickets()},
      {"buyTimeSkip", BuyTimeSkip{TimeSkipElementBuyType::Stamina}, stamina, global.food_timeSkipPrice_stamina,
       Tickets()},
      {"buyTimeSkip", BuyTimeSkip{TimeSkipElementBuyType::StaminaAdd}, spare, global.food_timeSkipPrice_stamina,
       Tickets()},
      {"buyTimeSkipDailyPurchase", outgame_ui_selector_buyTimeSkipDailyPurchase_InitData{today}, Gems(),
       global.dailyPurchase_timeSkip_needGem, Tickets()},
  };
  for (const auto& offer : offers) {
    SCOPED_TRACE(&offer - offers);
    offer.paid = 4 * offer.price - 1;
    offer.bought = 0;
    ui().selector->Open(offer.selector, offer.initData);
    EXPECT_EQ(slider().GetValue(), 1);
    slider().SetValue(99);
    player.Do(
        Concat("wait 0.2\nexpect yes/price \"", 3 * offer.price, "\"\ntap yes\nuntil popup/reward\nwait 0.4\nback"));
    EXPECT_EQ(offer.paid, offer.price - 1);
    EXPECT_EQ(offer.bought, 3);
    EXPECT_EQ(Shown(*ui().selector), "");
  }
}

TEST_F(Quantities, ThePriceFollowsAMaximumThatDropsBelowTheChoice) {
  UserData& user = Play();
  const int price = global.food_timeSkipPrice_gem;
  Gems() = 5 * price;
  Tickets() = 0;
  ui().selector->Open("buyTimeSkip", BuyTimeSkip{TimeSkipElementBuyType::Gem});
  slider().SetValue(0);
  player.Do("wait 0.2\nexpect chosen \"1\"");

  slider().SetValue(5);
  user.currency->gem()->Use(3 * price);
  player.StepFrames(1);
  player.Do(Concat("expect chosen \"2\"\nexpect yes/price \"", 2 * price, "\""));

  user.currency->gem()->Use(2 * price);
  player.StepFrames(1);
  EXPECT_EQ(Shown(*ui().selector), "");
}

TEST_F(Quantities, StaminaThatNoLongerFitsIsNotPaidFor) {
  UserData& user = Play();
  Gems() = 1000;
  user.stamina->number_additional = global.stamina_add_maxValue - 2;
  ui().selector->Open("buyStamina", BuyStamina{normal});
  EXPECT_EQ(slider().MaxValue(), 2);

  slider().SetValue(2);
  user.stamina->Add_additional(1);
  player.Do("tap yes");
  EXPECT_EQ(Gems(), 1000);
  EXPECT_EQ(Shown(*ui().selector), "buyStamina");
}

TEST_F(Quantities, ADailyOfferEndsWithItsDay) {
  UserData& user = Play();
  Gems() = 1000;
  ui().selector->Open("buyStamina", BuyStamina{dailyPurchase, user.Get_current_dateIndex()});
  player.Do("clock +1d\ngone selector/buyStamina 1");
  EXPECT_EQ(Toast(), data_language::Get_element("toast", "dailyPurchase_cancel_dateIndexChanged"));

  ui().selector->Open("buyStamina", BuyStamina{normal});
  EXPECT_EQ(Shown(*ui().selector), "buyStamina");
}

TEST_F(Quantities, TheLastStepOfTheTimeSkipIsAllThatIsLeft) {
  UserData& user = Play();
  StockFor(TimeSpan::FromMinutes(70.5));
  Tickets() = 2;
  ui().selector->Open("foodTimeSkip");
  player.Do("wait 0.2\nexpect yes/price \"3\"\nexpect chosen \"1 h 10 min*\"\ntap yes");
  EXPECT_EQ(Toast(), "Not enough Egg Timers.");

  slider().SetValue(1);
  const double gold = user.bigCurrency->gold()->number;
  player.Do("wait 0.1\nexpect chosen \"30 min*\"\ntap yes\nuntil popup/reward");
  EXPECT_EQ(Tickets(), 1);
  EXPECT_GT(user.bigCurrency->gold()->number, gold);
  EXPECT_NEAR(user.food->Get_Status().timeLeft.TotalMinutes(), 40.5, 0.5);
}

TEST_F(Quantities, TheTimeSkipClosesWhenTheLastDishIsSold) {
  Play();
  StockFor(TimeSpan::FromSeconds(10));
  ui().selector->Open("foodTimeSkip");
  player.Do("until selector/foodTimeSkip\ngone selector/foodTimeSkip");
  EXPECT_EQ(Toast(), "The shelf is empty.");
}

}  // namespace
