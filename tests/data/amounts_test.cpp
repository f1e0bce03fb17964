/*
 * Checks the arithmetic and comparisons of keyed amounts, then how rewards are read, saved and
 * added up. The amounts are built in place, while the rewards mostly come from JSON and look their
 * codes up in the loaded tables. A missing key, a key with 0 and an absent amount differ, and
 * several cases turn on that.
 */
#include <gmock/gmock.h>

#include "data/EditedFiles.h"
#include "support/LogCapture.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using Purse = DataNumPairDic<std::string>;

constexpr int kMost = std::numeric_limits<int>::max();

TEST(Amounts, AddAndSubtractKeyByKeyInTheOrderTheKeysCame) {
  const Purse gold{{"gold", 10}};
  EXPECT_THAT((gold + Purse{{"gem", 2}, {"gold", 5}}), ElementsAre(Pair("gold", 15), Pair("gem", 2)));
  // A key that the left side lacks counts as 0, so 0 - 2 leaves -2.
  EXPECT_THAT((gold - Purse{{"gem", 2}}), ElementsAre(Pair("gold", 10), Pair("gem", -2)));
  EXPECT_THAT(gold * 4, ElementsAre(Pair("gold", 40)));
  // Lack is what is still short of the cost: 15 - 10 = 5 and 2 - 0 = 2. Keys that are covered drop
  // out.
  EXPECT_THAT(gold.Lack({{"gold", 15}, {"gem", 2}}), ElementsAre(Pair("gold", 5), Pair("gem", 2)));
  EXPECT_THAT(gold.Lack({{"gold", 5}}), IsEmpty());
  // The smaller of 10 and 15 is kept, and wood, of which there is none, is left out.
  EXPECT_THAT(gold.Crop({{"gold", 15}, {"wood", 3}}), ElementsAre(Pair("gold", 10)));
}

TEST(Amounts, NeverWrapAround) {
  const Purse rich{{"gold", kMost - 1}};
  EXPECT_THAT(rich + rich, ElementsAre(Pair("gold", kMost)));
  EXPECT_THAT(rich * 3, ElementsAre(Pair("gold", kMost)));
  EXPECT_EQ(data::global().Get_DailyPurchase_TimeSkip_NeedCurrency(kMost).second, kMost);
}

TEST(Amounts, ComparisonsLookOnlyAtTheRightSidesKeys) {
  const Purse none, ten{{"gold", 10}}, tenAndGem{{"gold", 10}, {"gem", 1}}, nine{{"gold", 9}}, zero{{"gold", 0}};
  EXPECT_TRUE(ten >= none);
  // Having no gold entry does not meet even a demand for 0, whereas the empty demand above is met.
  EXPECT_FALSE(none >= zero);
  EXPECT_TRUE(none < ten);
  EXPECT_TRUE(tenAndGem > nine);
  EXPECT_FALSE(ten > ten);
  EXPECT_FALSE(ten < ten);
  EXPECT_TRUE(ten <= ten);
  EXPECT_FALSE(ten <= nine);
  EXPECT_FALSE(ten.Contains(tenAndGem));
}

TEST(Amounts, TheScarcestKeySaysHowOftenACostCanBePaid) {
  const Purse stock{{"gold", 10}, {"gem", 2}};
  EXPECT_EQ(stock.Quotient({{"gold", 3}}), 3);
  EXPECT_EQ(stock.Quotient({{"gold", 3}, {"gem", 1}}), 2);
  // A price of 0 makes the whole quotient 0 for int amounts; the big amounts below pass over such
  // a key and give 10 / 4 = 2.5.
  EXPECT_EQ(stock.Quotient({{"gold", 3}, {"gem", 0}}), 0);
  EXPECT_EQ(stock.Quotient({{"gold", 3}, {"wood", 1}}), 0);
  EXPECT_EQ(stock.Quotient({}), 0);
  const DataBigNumPairDic<std::string> big{{"coin", 10.0}, {"salt", 0.5}};
  EXPECT_EQ(big.Quotient({{"coin", 4.0}, {"salt", 0.0}}), 2.5);
}

TEST(Rewards, ResolveTheirCodesAndLeaveOutWhatCannotBeOwned) {
  const auto reward = FromText<RewardItem_FromJson>(R"({"currencyList_code": {"normal_gem": 5, "pebble": 1},
      "bigCurrencyList_code": {"normal_gold": "1.5E+20"}, "collectionList_code": null,
      "skinList_code": {"enemy.monster_000_small.lime": 1, "hero.hero_000.default.000": 2}})");
  // The codes are looked up when a list is asked for, so a capture that starts after the parsing
  // still sees the unknown pebble.
  LogCapture log;
  EXPECT_EQ(reward.Get_CurrencyList().ToString_Debug("got"), "[got]\nnormal_gem : 5\n");
  EXPECT_TRUE(log.Has("Element Not found key: pebble"));
  EXPECT_EQ(reward.Get_SkinList().ToString_Debug(), "hero.hero_000.default.000 : 2\n");
  EXPECT_EQ(reward.Get_BigCurruncyValue("normal_gold"), 1.5e20);
  EXPECT_EQ(reward.Get_CurruncyValue("skin_hero"), std::nullopt);
}

TEST(Rewards, AreSavedWithAllNineMembers) {
  // What the text does not name is written as null for single numbers and as {} for lists, and big
  // amounts are written as strings.
  EXPECT_EQ(AsText(FromText<RewardItem_FromJson>(R"({"stamina": 3, "bigCurrencyList_code": {"normal_gold": 2.5}})")),
            R"({"stamina":3,"ads_exp":null,"ads_skip_ticket":null,"skinList_code":{},"currencyList_code":{},)"
            R"("collectionList_code":{},"bigCurrencyList_code":{"normal_gold":"2.5"},"collectionBoxList_code":{},)"
            R"("creamSkinList_code":{}})");
}

TEST(Rewards, CreamSkinsAloneAreEmptyButAnAmountOfZeroIsNot) {
  EXPECT_TRUE(FromText<RewardItem_FromJson>(R"({"creamSkinList_code": {"cream.default.000": 1}})").isEmpty());
  EXPECT_FALSE(FromText<RewardItem_FromJson>(R"({"stamina": 0})").isEmpty());
  EXPECT_FALSE(FromText<RewardItem_FromJson>(R"({"collectionBoxList_code": {"s2": 1}})").isEmpty());
}

TEST(Rewards, ResultsSumUp) {
  const auto* gem = data::currency().Find("normal_gem");
  const RewardResult first{.effects = {"a"}, .currency = {{gem, 2}}};
  const RewardResult second{.effects = {"b"}, .stamina = 4, .currency = {{gem, 3}}};
  const RewardResult total = *RewardResult::Sum({first, std::nullopt, second});
  EXPECT_THAT(total.effects, ElementsAre("a", "b"));
  EXPECT_EQ(total.stamina, 4);
  EXPECT_EQ(total.adsExperience, std::nullopt);
  EXPECT_THAT(total.currency, ElementsAre(Pair(gem, 5)));
  // Nothing to add gives no result at all; an absent result among others is merely passed over.
  EXPECT_FALSE(RewardResult::Sum({}));
}

}  // namespace
