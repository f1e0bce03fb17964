#include "Engine/Platform/Preferences.h"
#include "PlayerTest.h"
#include "User/Account/KeptSaves.h"
#include "User/Account/User.h"
#include "support/TemporaryHome.h"

namespace {

using Progress = Extension_UserData_CalculateTime;

class OfflineProgress : public PlayerTest {
 protected:
  UserData::Food::Element& Stock(int number) {
    auto& dish = *user->food->Get_element("food_000");
    dish.number = number;
    return dish;
  }
};

TEST_F(OfflineProgress, ANewPlayerStartsFull) {
  EXPECT_EQ(user->stamina->number, global.stamina_maxValue_base);
  EXPECT_EQ(user->fishing->bait, global.fishing_baitMaxValue);
  EXPECT_EQ(user->miningStage->fuel, global.miningStage_fuel_MaxValue);
  EXPECT_EQ(user->ads->Get_ads_count_remains(UserData::Ads::kSpecial), 10);
}

TEST_F(OfflineProgress, AClockThatWentBackChangesNothing) {
  Stock(5);
  user->stamina->Use(3);
  const std::string before = user->ToJson();
  EXPECT_EQ(Progress::CalculateTime(*user, now.AddMilliseconds(-1)), Progress::ErrorType::timeError);
  EXPECT_EQ(Progress::CalculateTime(*user, now + TimeSpan{9999}), Progress::ErrorType::success);
  EXPECT_EQ(user->ToJson(), before);
}

TEST_F(OfflineProgress, StaminaCarriesItsFractionAndTellsOnlyOfWholePoints) {
  auto& stamina = *user->stamina;
  const int max = stamina.Get_max();
  stamina.Use(3);
  const Firings changes(stamina.OnChanged);
  Away(0.75 * stamina.Get_needTime());
  EXPECT_EQ(changes, 0);
  Away(0.75 * stamina.Get_needTime());
  EXPECT_EQ(std::pair(stamina.number, stamina.left), std::pair(max - 2, 0.5));
  Away(10 * stamina.Get_needTime());
  EXPECT_EQ(std::pair(stamina.number, stamina.left), std::pair(max, 0.0));
  EXPECT_EQ(changes, 2);

  stamina.number = max + 9;
  Away(1);
  EXPECT_EQ(stamina.number, max);
}

TEST_F(OfflineProgress, DishesSellUntilTheStockIsGone) {
  auto& dish = Stock(5);
  dish.sellProgress = 0.4f;
  const Firings sales(dish.OnSold);
  Away(2.3 * dish.Get_secoundsToSell_one());
  EXPECT_EQ(dish.number, 3);
  EXPECT_NEAR(dish.sellProgress, 0.7, 0.001);
  EXPECT_EQ(BigAmount("normal_gold"), 2 * dish.Get_sellPrice());

  Away(3650 * kDay);
  EXPECT_EQ(std::pair(dish.number, dish.sellProgress), std::pair(0, 0.0f));
  EXPECT_EQ(BigAmount("normal_gold"), 5 * dish.Get_sellPrice());
  EXPECT_EQ(sales, 2);
  EXPECT_EQ(log.Text(), "");
}

TEST_F(OfflineProgress, AFinelyMeasuredPotTellsOfItselfOnceASecond) {
  Tune(data::global().alchemy_pot_needTime, 0.005);
  user->alchemy->potAmount = 1000;
  const Firings changes(user->alchemy->OnChanged);
  for (int frame = 0; frame < 150; ++frame) Away(1.0 / 60);
  EXPECT_EQ(changes, 2);
  EXPECT_GE(Amount("normal_alchemy"), 400);
  EXPECT_EQ(Amount("normal_alchemy") + user->alchemy->potAmount, 1000);
}

TEST_F(OfflineProgress, ManyShortCallsEqualOneLongCall) {
  event = RunningEvent{"picnic", now, now.AddDays(9)};
  Stock(5000);
  user->stamina->Use(user->stamina->number);
  user->alchemy->potAmount = user->alchemy->Get_MaxPotAmount();
  user->miningStage->fuel = 0;
  user->pet->All()[0]->reward_charged = 0;
  const std::string start = user->ToJson();
  const DateTime left = now;

  const auto after = [&](int calls) {
    now = left;
    Load(start);
    for (int i = 0; i < calls; ++i) Away(16'002.0 / calls);
    return std::vector<double>{user->stamina->number + user->stamina->left,
                               BigAmount("normal_gold"),
                               user->food->All()[0]->sellProgress,
                               Amount("normal_alchemy") + user->alchemy->potLeftTime,
                               *user->miningStage->fuel + 1.0 * *user->miningStage->fuelChargedRate,
                               *user->pet->All()[0]->reward_charged,
                               user->api->eventState.Get_Element("picnic")->box_charged};
  };
  const auto atOnce = after(1);
  EXPECT_THAT(atOnce, testing::Each(testing::Gt(0)));
  EXPECT_THAT(after(16'002), testing::Pointwise(testing::DoubleNear(0.01), atOnce));
}

TEST_F(OfflineProgress, DailyThingsComeBackOnceHoweverLongTheAbsence) {
  CurrencyAmount bonus;
  user->skin->Try_FreeGacha({}, bonus);
  user->fishing->Set_FishReward();
  user->ads->Add_ads_reward(UserData::Ads::kGem);
  user->stamina->Add_Free_Advertise();
  const auto state = [this] {
    return std::tuple(user->skin->Get_FreeGachaEnabled(), user->fishing->bait, user->ads->ads_gem_count_remains,
                      user->stamina->free_earnNum);
  };
  Away(16 * kHour - 1);
  EXPECT_EQ(state(), std::tuple(false, global.fishing_baitMaxValue - 1, 9, 1));
  EXPECT_TRUE(user->stamina->Can_Add_Free());
  Away(3 * kDay);
  EXPECT_EQ(state(), std::tuple(true, global.fishing_baitMaxValue, 10, 0));
}

TEST_F(OfflineProgress, ANewWeekAppearsOneCallLate) {
  Unlock("weeklyBossWeapon");
  Away(1);
  const auto monday = user->weeklyBossWeaponV2->Get_StageInfo();
  Away(2 * kDay);
  EXPECT_EQ(user->weeklyBossWeaponV2->Get_StageInfo(), monday);
  Away(0.001);
  EXPECT_EQ(user->weeklyBossWeaponV2->Get_StageInfo()->weekIndex, monday->weekIndex + 1);
}

TEST_F(OfflineProgress, EventBoxesStopAtThePileTheTotalAndTheEnd) {
  Tune(global.event_box_perHour, 1);
  Tune(global.event_box_maxValue, 4);
  Tune(global.event_box_MaxAmountPerCode, 6);
  auto& state = user->api->eventState;
  event = RunningEvent{"short", now.AddHours(1), now.AddHours(3.5)};
  Away(9 * kHour);
  EXPECT_NEAR(state.Get_Element("short")->box_charged, 2.5, 0.001);
  EXPECT_FALSE(state.CollectBox("short", 3));
  EXPECT_FALSE(state.CollectBox("short", -1));

  event = RunningEvent{"long", now, now.AddDays(9)};
  Away(kDay);
  EXPECT_TRUE(state.CollectBox("long", 4));
  EXPECT_EQ(Amount("normal_event"), 4 * global.event_box_currencyValue);
  Away(kDay);
  EXPECT_EQ(state.Get_Element("long")->Get_CurrentBoxNum(), 2);
}

TEST_F(OfflineProgress, WhoeverPlaysOnAheadOfTheClockIsPaidAgainWhenItHasCaughtUp) {
  User::userData = User::ReadData(user->ToJson()).data;
  User::userData->Initialize();
  const DateTime played = User::userData->Get_time_calculated();
  EXPECT_EQ(User::Data_Update(played.AddHours(-9)), Progress::ErrorType::timeError);
  User::waitsForClock = true;
  EXPECT_EQ(User::Data_Update(played.AddHours(-9)), Progress::ErrorType::success);
  EXPECT_EQ(User::userData->Get_time_calculated(), played);
  EXPECT_EQ(User::Data_Update(played.AddHours(0.5)), Progress::ErrorType::success);
  EXPECT_EQ(User::userData->Get_time_calculated(), played.AddHours(0.5));
  EXPECT_EQ(User::Data_Update(played), Progress::ErrorType::timeError);
  User::Forget(false);
}

// Four days away after each day of play, for more than a year.
TEST_F(OfflineProgress, FewSavesFromBeforeAbsencesReachFarBack) {
  const TemporaryHome home;
  User::userData = User::ReadData(user->ToJson()).data;
  for (int visit = 0; visit < 80; ++visit) {
    User::Save_Data();
    User::userData->time_calculated += 5 * 86'400'000;
    KeptSaves::KeepBeforeAbsence(User::userData->Get_time_calculated().AddDays(4));
    engine::Preferences::Flush();
  }
  EXPECT_EQ(engine::Preferences::KeptCopies(User::KEY_DATA).size(), 8u);
  for (const int days : {10, 40, 300}) {
    const DateTime setBack = User::userData->Get_time_calculated().AddDays(-days);
    const auto copy = KeptSaves::ToOffer(KeptSaves::Cause::Ahead, setBack);
    ASSERT_TRUE(copy) << days;
    EXPECT_LT((setBack - copy->data->Get_time_calculated()).TotalDays(), days) << days;
  }
  User::Forget(false);
}

TEST_F(OfflineProgress, AGameThatMakesWayIsOfferedUnlessTheOtherMerelyGoesOnWithIt) {
  const auto save = [](int minute, int fights) {
    return Concat(R"({"time_started": 1, "time_calculated": )", minute * 60'000,
                  R"(, "task": {"dic": {"stage": {"1-1": {"progress": )", fights, "}}}}}");
  };
  struct {
    int minute, fights;
    bool isOffered;
  } successors[] = {{20, 5, false}, {9, 5, false}, {7, 5, true}, {9, 4, true}, {20, 4, true}};
  for (const auto& [minute, fights, isOffered] : successors) {
    const TemporaryHome home;
    User::Set_savedData(save(10, 5));
    ASSERT_TRUE(User::Replace_Data(save(minute, fights)));
    const auto offered = KeptSaves::ToOffer(KeptSaves::Cause::MadeWay, DateTime::MaxValue);
    EXPECT_EQ(offered.has_value(), isOffered) << minute << " " << fights;
  }
  User::Forget(false);
}

}  // namespace
