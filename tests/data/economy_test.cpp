#include <gmock/gmock.h>

#include "Data/Progress/RewardFixTables.h"
#include "Utilities/Encoding/KervoFileEnigma.h"
#include "data/EditedFiles.h"
#include "data/Reading.h"
#include "support/LogCapture.h"

namespace {

using testing::ElementsAre;
using testing::Pair;

// Worked out apart from the game, step by step in 32-bit floats.
TEST(GoldLevels, FollowTheirFormulasToTheLastFloat) {
  const EditedTables tables;
  tables->global.stamina_goldPrice = 600;
  const struct {
    const char* kind;
    int lv;
    double price;
    const char* task;
  } cases[] = {
      {"damage", 1, 0, ""},
      {"damage", 2, 14, ""},
      {"damage", 50, 124404, ""},
      {"hp", 900, 707215232, ""},
      {"food_maxValue", 1, 0, "stage.5-3"},
      {"food_sellSpeed", 44, 112666, "dailyBossS1.2"},
      {"stamina_maxValue", 11, 110355, "stage.10-5"},
  };
  for (const auto& [kind, lv, price, task] : cases) {
    const auto& info = data::goldLv().Find(kind)->Get_LvInfo(lv);
    EXPECT_EQ(info.price, price) << kind << lv;
    EXPECT_EQ(info.unlockTask, task) << kind << lv;
    EXPECT_EQ(info.unlockProgress, *task ? 1 : 0);
  }
  EXPECT_EQ(data::goldLv().Find("hp")->Get_LvInfo(50).stat, 16.58615493774414f);
  EXPECT_EQ(data::goldLv().Find("food_maxValue")->Get_LvInfo(3).stat, 2);
}

TEST(GoldLevels, EndAtTheirCapAndAreNeverFree) {
  const EditedTables tables;
  tables->global.goldLv_max_hp = 5;
  tables->global.goldLv_max_stamina_maxValue = 20;
  EXPECT_TRUE(data::goldLv().Find("hp")->Get_LvInfo(5).upgradable);
  EXPECT_FALSE(data::goldLv().Find("hp")->Get_LvInfo(6).upgradable);
  EXPECT_TRUE(data::goldLv().Find("stamina_maxValue")->Get_LvInfo(11).upgradable);
  EXPECT_FALSE(data::goldLv().Find("stamina_maxValue")->Get_LvInfo(12).upgradable);
  EXPECT_EQ(data_goldLv_element::GetGoldLvMax("luck"), 1);
}

TEST(Food, IsWorthItsIngredients) {
  const EditedFiles files({{"text/dataJson/currency.more", R"({"list": [
      {"$type": "data_currency_element_food", "name": "egg", "price": 3, "maxValue": 9},
      {"$type": "data_currency_element_food", "name": "ham", "price": 5, "maxValue": 9}]})"}});
  const EditedTables tables;
  tables->global.stamina_goldPrice = 44;
  tables->global.stamina_needTime_base = 600;
  tables->global.stamina_package_speed_mult = 1.5f;

  const auto dish = FromText<data_food_element>(R"({"need_currencyCode": {"egg": 2, "normal_gem": 0, "ham": 1}})");
  EXPECT_EQ(dish.Get_needCurrencyDic().ToString_Debug(), "egg : 2\nham : 1\n");
  EXPECT_EQ(dish.Get_sellPrice_base(), 11);
  EXPECT_EQ(dish.Get_foodAmount_withOneStamina_base(), 4);
  EXPECT_EQ(dish.Get_sellPerSecound_base(), 300);
  EXPECT_EQ(data_food_element().Get_foodAmount_withOneStamina_base(), 0);
  EXPECT_GT(FromText<data_food_element>(R"({"need_currencyCode": {"ham": 2000000000}})").Get_sellPrice_base(),
            2000000000);
}

TEST(RewardLadders, AddUpTheirStepsAndMayRepeatTheLast) {
  RewardLadder ladder{.needProgress = {10, 20, 30}, .rewardCurrency = "normal_gem", .rewardCurrencyNum = {1, 2}};
  EXPECT_EQ(ladder.Get_totalNeedProgress(2), 60);
  EXPECT_EQ(ladder.Get_remainingProgress(1, 25), 5);
  EXPECT_EQ(ladder.Get_remainingProgress(1, 40), 0);
  EXPECT_EQ(ladder.Get_reward(0)->Get_CurruncyValue("normal_gem"), 1);
  for (const int outside : {-1, 3})
    EXPECT_FALSE(ladder.Get_remainingProgress(outside, 0) || ladder.Get_reward(outside));

  ladder.isRepeatable = true;
  EXPECT_EQ(ladder.Get_totalNeedProgress(5), 150);
  EXPECT_EQ(ladder.Get_reward(5)->Get_CurruncyValue("normal_gem"), 2);
}

TEST(Fish, ShareTheChanceOfTheirRank) {
  const EditedFiles files({{"text/dataJson/fish", R"({"list": [{"name": "a", "rank": 2}, {"name": "b", "rank": 1},
      {"name": "c", "rank": 2}, {"name": "d", "rank": 2}], "rankInfos": {
      "1": {"rate": 0.7, "needProgress": [1], "rewardCurrencyNum": [1]},
      "2": {"rate": 0.3, "needProgress": [1], "rewardCurrencyNum": [1]}}})"}});
  const EditedTables tables;
  EXPECT_EQ(data::fish().Find("c")->rate(), double{0.3f / 3});
}

TEST(MiningLevels, AreGroupedByTierAndEndWithoutAPrice) {
  const EditedFiles files({{"text/dataJson/miningLv", R"({"list": [
      {"name": "a", "tier": 3, "lvInfo": [{"price": 25}, {"price": 30, "ether": 7}, {"stat": 0.5}]},
      {"name": "b", "tier": 1, "lvInfo": [{}]}, {"name": "c", "tier": 3, "lvInfo": [{}]}]})"}});
  const EditedTables tables;
  EXPECT_THAT(data::miningLv().tierList(), ElementsAre(1, 3));
  EXPECT_THAT(Names(*data::miningLv().tierDic().Find(3)), ElementsAre("a", "c"));
  const auto& stat = *data::miningLv().Find("a");
  EXPECT_EQ(stat.Get_UpgradePrice(0), BigCurrencyAmount(data::bigcurrency().Find("normal_mining"), 25));
  EXPECT_EQ(stat.Get_UpgradeEther(1), BigCurrencyAmount(data::bigcurrency().Find("normal_ether"), 7));
  EXPECT_FALSE(stat.Get_UpgradeEther(0) || stat.Get_UpgradePrice(2) || stat.Get_Stat(3));
}

TEST(Collections, PutTheirOptionsIntoWords) {
  const EditedFiles files(
      {{"text/language/collection_statInfo.more", R"({"spoon.0": {"en": "{@wait:0.#} s, {@gain:0%}"}})"}});
  const EditedTables tables;
  const Reading english("en");
  const auto spoon = FromText<data_collection_element>(R"({"name": "spoon", "lvInfo": {
      "1": {"statInfo": {"0": {"gain": 0.1, "wait": -2}, "1": {"late": 0}}, "cpIncreaseTarget": "all", "cpIncreaseAmount": 1},
      "2": {"statInfo": {"0": {"gain": 0.145, "wait": -2}, "1": {"late": 3}}, "cpIncreaseTarget": "hero_001", "cpIncreaseAmount": 2}}})");
  EXPECT_EQ(spoon.Get_StatInfo(0, 1, false), "2 s, 10%");
  EXPECT_EQ(spoon.Get_StatInfo(0, 0, true), "2 s, 10%");
  EXPECT_EQ(spoon.Get_StatInfo(0, 1, true), "2 s, 10% <color=green>(+5%)</color>");
  EXPECT_EQ(spoon.Get_StatInfo(0, 2, true, "[{0}]"), "[2] s, [15%]");
  EXPECT_EQ(spoon.Get_StatInfo(0, 3, true), "");
  EXPECT_EQ(spoon.Get_StatName(0, 1), "wait");
  EXPECT_EQ(spoon.Get_OptionUnlockedLv(1), 2);
  EXPECT_EQ(spoon.Get_OptionUnlockedLv(2), -1);
  EXPECT_EQ(spoon.Get_IncreaseCombatPower(1, "hero_000"), 1);
  EXPECT_EQ(spoon.Get_IncreaseCombatPower(2, "hero_000"), 0);
  EXPECT_EQ(spoon.Get_IncreaseCombatPower(2, "hero_001"), 2);
  EXPECT_EQ(spoon.Get_ValueString("up {0:0%} or {1}"), "{0:0%}");
}

TEST(Alchemy, OffersOnlyRecipesWithANumber) {
  const auto alchemy = FromText<data_alchemy_container>(R"({"melt": {"z": {"name": "z", "number": 2},
      "off": {"name": "off", "number": 0}, "a": {"name": "a", "number": 1}}})");
  EXPECT_THAT(Names(alchemy.Get_MeltList()), ElementsAre("z", "a"));
}

TEST(Skins, TakePriceAndBonusFromTheirRank) {
  const EditedTables tables;
  tables->skin.rankInfos[9] = FromText<data_skin_container::SkinRankInfo>(R"({"currency": 50, "stat": 0.25})");
  const auto costume = FromText<data_skin_element_hero>(R"({"rank": 9, "maxLv": 3})");
  EXPECT_EQ(costume.Get_totalNeedPrice(3), CurrencyAmount(data::currency().Find("skin_hero"), 150));
  EXPECT_EQ(costume.Get_stat(3), 0.75f);
  EXPECT_EQ(costume.ToString_LvInfo(0) + "|" + costume.ToString_LvInfo(3), "|Lv.3");
  const auto bench = FromText<data_skin_element_furniture>(R"({"rank": 9, "maxLv": 10})");
  EXPECT_EQ(bench.Get_BasePrice(), CurrencyAmount(data::currency().Find("skin_town"), 50));
  EXPECT_EQ(bench.ToString_LvInfo(0), "0/10");
}

TEST(Skins, AreFoundByWearerAndStyle) {
  const auto kFacility = data_skin_element::Category::facility;
  EXPECT_THAT(Names(data::skin().Get_SkinList(kFacility, "cook", "wood")),
              ElementsAre("facility.cook.wood.000", "facility.cook.wood.001"));
  EXPECT_GT(data::skin().Get_SkinList(kFacility, "cook", "").size(), 1u);
  const auto* hero = data::character().Get_element<data_character_element_hero>("hero_002");
  EXPECT_EQ(data_skin_element_hero::Get_Default(hero)->prefabPath(),
            "prefabs/skins/hero/hero_002/hero.hero_002.default.000");
}

TEST(Addresses, LeadToTheNoticesOfTheLanguage) {
  for (const auto& [language, path] : {std::pair("ko", "/ko/"), {"zh", "/cn/"}, {"zh-CN", "/cn/"}, {"fr", "/en/"}}) {
    EXPECT_THAT(data_url::Get_Notice(language), testing::EndsWith(path));
  }
}

TEST(RewardFixTables, SumRangesOfLevels) {
  const auto ranks = FromText<RewardFixTable_V330_HeroRank>(
      R"({"dict": {"1": {"rewardAmount": 1}, "2": {"rewardAmount": 10}, "3": {"rewardAmount": 100}}})");
  EXPECT_EQ(ranks.GetTotalRewardAmount(3, 2), 110);
  const auto prices = FromText<RewardFixTable_V350_Mining>(R"({"dict": {"1": {"price": 1}, "2": {"price": 10}}})");
  EXPECT_EQ(prices.GetTotalPriceRewardAmount(2), 1);

  RewardFixTable_V330_s3Reward season;
  const auto header = std::make_shared<KervoCSV::Header>("stageName,difficulty,rewardType,rewardName,rewardAmount");
  for (const char* line : {"s,1,currency,gem,10", "s,2,currency,gem,10", "s,2,collection,spoon,1",
                           "s,3,currency,gem,10", "t,1,currency,gem,10"}) {
    season.dict[line].Set({header, std::string_view(line)});
  }
  RewardItem_FromJson reward;
  reward.currencyList_code["gem"] = 1;
  season.GetTotalReward("s", 2, reward);
  EXPECT_THAT(reward.currencyList_code, ElementsAre(Pair("gem", 21)));
  EXPECT_THAT(reward.collectionList_code, ElementsAre(Pair("spoon", 1)));
}

TEST(RewardFixTables, AreReadFromAScrambledFile) {
  const engine::files::TemporaryFolder folder;
  engine::files::Replace(folder.Path() + "/text/V290_s1Reward_fixTable.bytes",
                         KervoFileEnigma::EncryptDecrypt(R"({"dict": {"0": {"2": {"monsterLv": 7}}}})"));
  engine::Resources::AddRoot(folder.Path());
  LogCapture log;
  EXPECT_EQ(S1RewardFixTable::GetTable().GetMonsterLv("0", 2), 7);
  engine::Resources::RemoveRoot(folder.Path());
  EXPECT_THROW(S1RewardFixTable::GetTable().GetMonsterLv("0", 3), std::out_of_range);
  EXPECT_TRUE(log.Has("Key not found: 0/3"));
  S1RewardFixTable::Unload();
  EXPECT_THROW(S1RewardFixTable::GetTable(), data::LoadError);
}

}  // namespace
