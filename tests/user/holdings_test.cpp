#include "PlayerTest.h"

namespace {

using Currencies = PlayerTest;
using Stamina = PlayerTest;
using Rewards = PlayerTest;
using Alchemy = PlayerTest;
using Fishing = PlayerTest;

TEST_F(Currencies, StopAtTheCapButCountWhatWasOffered) {
  auto& gems = *user->currency->gem();
  Tune(gems.myData->maxValue, INT32_MAX);
  gems.number = INT32_MAX - 5;
  const Firings changes(gems.OnChanged);
  for (const int amount : {-3, 0, 1000, 1000}) gems.Add(amount);
  EXPECT_EQ(gems.number, INT32_MAX);
  EXPECT_EQ(Counter("currency.normal_gem"), 1000);
  EXPECT_EQ(changes, 1);

  auto& gold = *user->bigCurrency->gold();
  Tune(gold.myData->maxValue, 100);
  const Firings additions(gold.OnAdded);
  for (const double amount : {90.0, std::nan(""), -5.0, 100.0, 100.0}) gold.Add(amount);
  EXPECT_EQ(std::pair(gold.number, gold.totalAddNumber), std::pair(100.0, 100.0));
  EXPECT_EQ(additions, 2);
}

TEST_F(Currencies, SpendingWithoutAskingIsReportedAndLeavesNoDebt) {
  log.Allow("Spending");
  Amount("normal_gem") = 3;
  user->currency->gem()->Use(-1);
  EXPECT_EQ(Amount("normal_gem"), 3);
  user->currency->gem()->Use(5);
  user->bigCurrency->gold()->Use(1);
  user->stamina->Use(9999);
  EXPECT_EQ(Amount("normal_gem") + BigAmount("normal_gold") + user->stamina->Get_totalStamina(), 0);
  EXPECT_TRUE(log.Has("Spending 5 of normal_gem with 3 held"));
}

TEST_F(Currencies, APurchaseHappensWholeOrNotAtAll) {
  Tune(global.food_timeSkipPrice_gem, 4);
  Tune(global.food_timeSkipPrice_stamina, 4);
  Tune(global.stamina_buy_price, 4);
  Tune(global.stamina_add_maxValue, 10);
  Tune(Row("normal_timeSkip")->maxValue, INT32_MAX);
  Amount("normal_gem") = 20;
  user->stamina->number_additional = 8;
  auto& currency = *user->currency;

  const std::string before = Holdings();
  EXPECT_FALSE(currency.Buy_TimeSkip_gem(6));
  EXPECT_FALSE(currency.Buy_TimeSkip_gem(-1));
  EXPECT_FALSE(currency.Buy_TimeSkip_gem(1 << 30));  // its price is 0 in 32 bits
  EXPECT_FALSE(currency.Buy_TimeSkip_stamina(1 << 30));
  EXPECT_FALSE(currency.Buy_TimeSkip_staminaAdd(3));
  EXPECT_FALSE(user->stamina->Add_Buy(3));  // room for two
  Tune(Row("normal_timeSkip")->maxValue, 3);
  EXPECT_FALSE(currency.Buy_TimeSkip_gem(4));
  EXPECT_EQ(Holdings(), before);

  EXPECT_TRUE(user->stamina->Add_Buy(2) && currency.Buy_TimeSkip_gem(1) && currency.Buy_TimeSkip_staminaAdd(1) &&
              currency.Buy_TimeSkip_stamina(1));
  EXPECT_EQ(Amount("normal_gem"), 8);
  EXPECT_EQ(Amount("normal_timeSkip"), 3);
  EXPECT_EQ(std::pair(user->stamina->number, user->stamina->number_additional),
            std::pair(user->stamina->Get_max() - 4, 6));
}

TEST_F(Stamina, TheMaximumRoundsHalvesToEven) {
  Tune(global.stamina_package_num_mult, 1.5f);
  user->ads->stat_stamina_max = true;
  for (const auto& [base, max] : {std::pair{23, 34}, {21, 32}}) {
    Tune(global.stamina_maxValue_base, base);
    EXPECT_EQ(user->stamina->Get_max(), max);
  }
}

TEST_F(Stamina, APayingPlayerTakesTheFreePointsWithoutWaiting) {
  auto& stamina = *user->stamina;
  EXPECT_EQ(stamina.Add_Free_Advertise()->stamina, 1);
  EXPECT_FALSE(stamina.Can_Add_Free());
  EXPECT_FALSE(stamina.Add_Free_Advertise());
  user->api->usedIAP.push_back("receipt");
  EXPECT_TRUE(stamina.Can_Add_Free());
  EXPECT_EQ(stamina.Add_Free_PurchasedUser()->stamina, global.stamina_free_maxValue - 1);
  EXPECT_FALSE(stamina.Add_Free_PurchasedUser());
}

TEST_F(Rewards, EveryKindArrivesAndIsListed) {
  const auto* skin = SkinRow("hero.hero_000.kingdom.000");
  user->skin->Get_element(skin)->lv = skin->maxLv - 1;
  user->stamina->number_additional = global.stamina_add_maxValue - 2;
  RewardItem_FromJson reward;
  reward.stamina = 5;
  reward.ads_exp = 4;
  reward.ads_skip_ticket = 1;
  reward.skinList_code[skin->name] = 3;
  reward.currencyList_code["normal_gem"] = 7;
  reward.bigCurrencyList_code["normal_ether"] = 1e20;
  reward.collectionBoxList_code["s1"] = 3;
  reward.collectionList_code["collection_s4_00_000"] = 1;

  RewardResult result = *user->Set_Reward(reward);
  EXPECT_EQ(result.stamina, 2);
  EXPECT_EQ(user->ads->level_experience, 4);
  EXPECT_FALSE(user->ads->Is_ads_skip_expired());
  EXPECT_EQ(result.effects.size(), 1u);
  EXPECT_EQ(result.skin[skin], 1);
  EXPECT_EQ(result.currency[Row("skin_hero")], 2 * skin->currencyNum());
  EXPECT_EQ(Amount("skin_hero"), 2 * skin->currencyNum());
  EXPECT_EQ(Amount("normal_gem"), 7);
  EXPECT_EQ(BigAmount("normal_ether"), 1e20);
  int listed = 0, held = 0;
  for (const auto& [row, count] : result.collection) listed += count;
  for (const auto* item : user->collection->All()) held += item->lv + item->ownAmount;
  EXPECT_EQ(std::pair(listed, held), std::pair(4, 4));
}

TEST_F(Rewards, WhatMakesNoSenseIsSkippedAndTheRestGranted) {
  log.Allow("콜렉션 박스키");
  user->stamina->number_additional = 9;
  Amount("skin_town") = 9;
  RewardItem_FromJson reward;
  reward.creamSkinList_code["cream.snow.000"] = 1;
  EXPECT_FALSE(user->Set_Reward(reward));

  reward.stamina = reward.ads_exp = -5;
  reward.skinList_code = {{"nobody", 1}, {"hero.hero_000.kingdom.000", -1}};
  reward.currencyList_code = {{"nothing", 1}, {"skin_town", -5}};
  reward.bigCurrencyList_code["normal_gold"] = std::nan("");
  reward.collectionList_code["collection_s1_00_000"] = 0;
  reward.collectionBoxList_code = {{"s4", 1}, {"s1", INT32_MAX}};
  const std::string before = Holdings();
  const RewardResult result = *user->Set_Reward(reward);
  EXPECT_EQ(Holdings(), before);
  EXPECT_TRUE(!result.stamina && result.currency.empty() && result.bigCurrency.empty() && result.collection.empty());
  EXPECT_TRUE(log.Has("skin_town skipped") && log.Has("box s4 skipped"));

  reward.currencyList_code["normal_gem"] = 1;
  user->Set_Reward(reward);
  EXPECT_EQ(Amount("normal_gem"), 1);
}

TEST_F(Alchemy, MeltsOverTimeAndMakesAtOnce) {
  using Error = UserData::Alchemy::ErrorType;
  auto& alchemy = *user->alchemy;
  const auto& coins = *alchemy.Get_MeltSource(data::alchemy().melt.Find("skin_town"));
  const auto& gems = *alchemy.Get_MakingSource(data::alchemy().making.Find("normal_gem"));
  Tune(coins.alchemyData->number, 5);
  Tune(gems.alchemyData->number, 4);
  Tune(global.alchemy_pot_max, 12);
  Amount("skin_town") = 1;
  EXPECT_EQ(alchemy.Melt(coins, 3), Error::AlreadyPotFull);
  EXPECT_EQ(alchemy.Melt(coins, 2), Error::NotEnoughSource);
  EXPECT_EQ(alchemy.Melt(coins, -1), Error::NotEnoughSource);
  EXPECT_EQ(alchemy.Melt(coins, 1), Error::None);
  Away(99 * alchemy.Get_needTime());
  EXPECT_EQ(std::pair(Amount("normal_alchemy"), alchemy.potAmount), std::pair(5, 0));

  std::optional<RewardResult> made;
  EXPECT_EQ(alchemy.Making(gems, 2, made), Error::NotEnoughCurrency);
  EXPECT_EQ(alchemy.Making(gems, 1 << 30, made), Error::NotEnoughCurrency);
  EXPECT_EQ(alchemy.Making(*alchemy.Get_MakingSource(data::alchemy().making.Find("normal_collection")), 0, made),
            Error::SourceLocked);
  Amount("normal_gem") = Row("normal_gem")->maxValue;
  EXPECT_EQ(alchemy.Making(gems, 1, made), Error::SourceIsFull);
  Amount("normal_gem") = 0;
  EXPECT_EQ(alchemy.Making(gems, 1, made), Error::None);
  EXPECT_EQ(std::pair(Amount("normal_alchemy"), Amount("normal_gem")), std::pair(1, 1));
  EXPECT_EQ(Counter("alchemyMake.normal_gem"), 1);
}

TEST_F(Fishing, CatchesChargeStaminaUntilTheBaitIsGone) {
  for (const auto& [rank, info] : data::fish().rankInfos) Tune(info.rewardValue, 10);
  auto& fishing = *user->fishing;
  fishing.bait = 1;
  fishing.staminaCharge = 95;
  const auto cast = fishing.Set_FishReward();
  EXPECT_EQ(cast->staminaAdded, 1);
  EXPECT_EQ(fishing.staminaCharge, 5);
  EXPECT_TRUE(user->fishDictionary->Get_element(cast->fish)->Get_isUnlock());

  const std::string before = Holdings();
  EXPECT_FALSE(fishing.Set_FishReward());
  EXPECT_EQ(Holdings(), before);
}

TEST_F(Fishing, TheTrapIsTakenBackTodayOrEmptiedTomorrow) {
  auto& fishing = *user->fishing;
  EXPECT_FALSE(fishing.Set_InstallTrap(1));
  user->ads->stat_fishing = true;
  const int most = fishing.trapBaitMaxValue();
  fishing.bait = most + 1;
  EXPECT_FALSE(fishing.Set_InstallTrap(most + 1));
  EXPECT_TRUE(fishing.Set_InstallTrap(most));
  EXPECT_FALSE(fishing.Set_InstallTrap(1));
  EXPECT_FALSE(fishing.Set_TrapReward());
  EXPECT_TRUE(fishing.Set_UninstallTrap());
  EXPECT_EQ(fishing.bait, most + 1);

  fishing.Set_InstallTrap(7);
  Away(86'400);
  EXPECT_EQ(fishing.Get_TrapState(), UserData::Fishing::TrapState::caught);
  EXPECT_FALSE(fishing.Set_UninstallTrap());
  const auto haul = fishing.Set_TrapReward();
  int caught = 0;
  for (const auto& [fish, count] : haul->fishs) caught += count;
  EXPECT_EQ(caught, 7);
  EXPECT_EQ(Counter("custom.bait_used"), 7);
  EXPECT_FALSE(fishing.Set_TrapReward());
}

TEST_F(Fishing, TheDictionaryPaysEveryStepReached) {
  auto* page = user->fishDictionary->All()[0];
  const FishRankInfo& rank = page->myData->rankInfo();
  Tune(rank.needProgress, {4});
  Tune(rank.rewardCurrencyNum, {10, 30});
  EXPECT_FALSE(user->fishDictionary->Get_AnyElement_IsDone());
  Count("fish." + page->myData->name, 13);
  EXPECT_EQ(user->fishDictionary->Set_RewardAll().currency[Row(rank.rewardCurrency)], 70);
  EXPECT_EQ(std::pair(page->Get_currentProgress(), page->Get_currentNeedProgress()), std::pair(1, 4));
  EXPECT_TRUE(user->fishDictionary->Set_RewardAll().currency.empty());
}

}  // namespace
