/*
 * Checks what chance and coins bring a player: skins from the gacha, items from collection boxes,
 * fish and stage finds, and the levels bought afterwards. A draw advances a key that is stored
 * with the player, so a test can set the key to decide the next draw, and a loaded game goes on
 * where it stopped. Payment and result are checked together, as a refusal must leave the player's
 * holdings alone.
 */
#include <map>
#include <set>

#include "PlayerTest.h"

namespace {

using Draws = PlayerTest;
using Skins = PlayerTest;
using Collections = PlayerTest;

// The key after which a stream draws exactly one half.
constexpr int64_t kBeforeHalf = 2'782'269'413;

TEST_F(Draws, ASeriesSplitByASaveEqualsOneSeries) {
  // Load starts both plays from the same new player. A stream whose key was missing from the
  // document would start over after a Reload and give other luck.
  const auto play = [this](bool withSaves) {
    Load("");
    Amount("normal_gem") = 6 * global.gacha_normal_price;
    const StageFloorPair first("1-1");
    user->stage->Set_StageReward(first);
    std::vector<std::string> luck;
    for (int round = 0; round < 6; ++round) {
      CurrencyAmount bonus;
      for (const auto& draw : user->skin->Try_NormalGacha({}, bonus)) luck.push_back(draw.skin->name);
      luck.push_back(user->collection->DoDropBox("s1", 2).ToString_Debug());
      luck.push_back(user->fishing->Set_FishReward()->fish->name);
      luck.push_back(user->stage->Set_StageSearchReward(first, 40)->currency.ToString_Debug());
      if (withSaves) Reload();
    }
    return luck;
  };
  const auto luck = play(false);
  EXPECT_EQ(play(true), luck);
  // Guards against streams that stand still, which would also make both plays equal. A round adds
  // 10 skins and 3 other finds, 78 entries in all, so more than 26 must differ.
  EXPECT_GT(std::set(luck.begin(), luck.end()).size(), luck.size() / 3);
}

TEST_F(Draws, OnTheLineASkinFallsToTheEarlierAndABoxToTheLater) {
  const auto *first = SkinRow("hero.hero_000.kingdom.000"), *second = SkinRow("hero.hero_001.kingdom.000");
  const GachaTable table{.table = {{0.5, first}, {0.25, second}}};
  UserData::Random::Element stream{kBeforeHalf};
  // A draw of exactly 0.5 still belongs to the first skin, whose share ends there; 0.6 falls into
  // the second's, which ends at 0.75. Past the sum of the shares, as at 0.9, the first skin is
  // given.
  EXPECT_EQ(user->skin->DoGacha(1, table, stream)[0].skin, first);
  EXPECT_EQ(stream.lastKey(), int64_t{1} << 31);
  EXPECT_EQ(table.Pick(0.6), second);
  EXPECT_EQ(table.Pick(0.9), first);

  // The box is emptied, then two items of different ranks are put back with half the chance each.
  // The same draw of 0.5 now goes to the later one, so skins and boxes must not share one
  // comparison.
  for (const auto* row : data::collection().Get_CollectionList("s2")) Tune(row->boxName, "");
  const auto *rare = data::collection().Get_element("collection_s2_01_000"),
             *plain = data::collection().Get_element("collection_s2_00_000");
  for (const auto* row : {rare, plain}) {
    Tune(row->boxName, "s2");
    Tune(data::collection().rankInfo.Find(row->rank)->percentage, 0.5f);
  }
  user->random->Set_CollectionBoxLastKey("s2", kBeforeHalf);
  EXPECT_TRUE(user->collection->DoDropBox("s2", 1).Contains(rare));
}

TEST_F(Draws, ABoxThatMissesDoesNotSpoilTheNextOnes) {
  log.Allow("뽑을 컬렉션이 없습니다");
  for (const auto& [rank, info] : data::collection().rankInfo) Tune(info.percentage, 0.1f);
  // With shares this small, a draw of 0.5 lies past all of them and the box comes up empty. The
  // stream has to move on all the same, or the next 30 boxes would miss too.
  user->random->Set_CollectionBoxLastKey("s1", kBeforeHalf);
  EXPECT_TRUE(user->collection->DoDropBox("s1", 1).empty());
  int hits = 0;
  for (int box = 0; box < 30; ++box) hits += !user->collection->DoDropBox("s1", 1).empty();
  EXPECT_GT(hits, 0);
}

TEST_F(Draws, TheSkinsOfARankShareItsChance) {
  std::map<int, double> chances;
  int lastRank = 0;
  for (const auto& [rate, skin] : GachaTable::Get_HeroBonusTable({}).table) {
    EXPECT_EQ(skin->category(), data_skin_element::Category::hero);
    // std::exchange hands back the previous rank while storing this one, so ranks may never fall
    // along the table.
    EXPECT_GE(skin->rank, std::exchange(lastRank, skin->rank));
    chances[skin->rank] += rate;
  }
  for (const auto& [rank, info] : data::skin().rankInfos) EXPECT_NEAR(chances[rank], info.heroBonusGachaRate, 1e-6);
  EXPECT_EQ(GachaTable::Get_FreeTable("zodiac").name, "gacha_free_zodiac");
}

TEST_F(Draws, NothingIsPaidForAnEmptyTable) {
  Amount("normal_gem") = global.gacha_normal_price;
  CurrencyAmount bonus;
  const std::string before = Holdings();
  EXPECT_TRUE(user->skin->Try_NormalGacha("unheard of", bonus).empty());
  EXPECT_TRUE(user->skin->Try_FreeGacha("unheard of", bonus).empty());
  EXPECT_EQ(Holdings(), before);

  EXPECT_EQ(user->skin->Try_NormalGacha({}, bonus).size(), 10u);
  EXPECT_EQ(bonus.second, 10 * global.event_currency_perGacha);
  EXPECT_TRUE(user->skin->Try_NormalGacha({}, bonus).empty());
  EXPECT_EQ(user->skin->Try_FreeGacha({}, bonus).size(), 1u);
  EXPECT_TRUE(user->skin->Try_FreeGacha({}, bonus).empty());
  EXPECT_EQ(Counter("custom.gacha_total"), 11);
}

TEST_F(Draws, EveryEventsPaidDrawGivesTen) {
  for (const auto& [style, event] : data::eventInfoDicionary()) {
    CurrencyAmount bonus;
    user->currency->Add(global.Get_NormalGachaPrice());
    EXPECT_EQ(user->skin->Try_NormalGacha(style, bonus).size(), 10u) << style;
  }
}

TEST_F(Draws, ACopyBeyondTheLastLevelIsPaidInCoins) {
  const auto* skin = SkinRow("hero.hero_000.kingdom.000");
  // One level short of the last, so the first copy fills it and the second is a duplicate, worth
  // currencyNum coins.
  user->skin->Get_element(skin)->lv = skin->maxLv - 1;
  const auto draws = user->skin->DoGacha(2, {.table = {{1, skin}}}, user->random->gacha_normal);
  EXPECT_TRUE(!draws[0].duplicated() && draws[1].duplicated());
  EXPECT_EQ(Amount("skin_hero"), skin->currencyNum());
}

TEST_F(Skins, LevelsAreBoughtWholeAndRaiseAttackPower) {
  auto* skin = user->skin->Get_element("hero.hero_000.kingdom.000");
  const auto* row = skin->playable();
  const float before = user->globalStat->Get_total(StatType::attackPower);
  Amount("skin_hero") = 99 * row->currencyNum();
  // A wish beyond the last level is refused whole, not cut down to what fits. Passing `true`
  // waives the price but not the range.
  EXPECT_FALSE(skin->Upgrade(row->maxLv + 1, false));
  EXPECT_FALSE(skin->Upgrade(-1, true));
  EXPECT_FALSE(user->skin->Get_element("hero.hero_007.kingdom.000")->Can_Upgrade(1));  // has not joined

  EXPECT_EQ(skin->Upgrade(2, false)->lv_after, 2);
  EXPECT_EQ(Amount("skin_hero"), 97 * row->currencyNum());
  EXPECT_EQ(Counter("custom.anyHeroSkin"), 2);
  EXPECT_FLOAT_EQ(user->globalStat->Get_total(StatType::attackPower), before + 2 * row->stat());
  EXPECT_TRUE(user->hero->Get_Status().hasNewSkin);
}

TEST_F(Skins, TheEventStoreSellsFurnitureByTheLevelAndOtherSkinsOnce) {
  EXPECT_FALSE(user->skin->Get_CanBuyAnyEventSkin("picnic"));
  Amount("normal_event") = 99'999;
  EXPECT_TRUE(user->skin->Get_CanBuyAnyEventSkin("picnic"));
  EXPECT_FALSE(user->skin->Get_CanBuyAnyEventSkin("unheard of"));
  const auto *clock = SkinRow("furniture.back.kingdom.clock"), *coat = SkinRow("hero.hero_000.kingdom.000");
  // The loop asks more often than either can be bought, so the sum spent shows the limits: the
  // clock up to its maxLv, the coat a single time.
  for (int i = 0; i < 99; ++i) {
    user->skin->BuySkin_WithEventCurrency(clock);
    user->skin->BuySkin_WithEventCurrency(coat);
  }
  EXPECT_EQ(Counter("currency_used.normal_event"), clock->maxLv * clock->currencyNum() + coat->currencyNum());
}

TEST_F(Skins, CreamAndPetSkinsAreBoughtOnce) {
  using Bought = UserData::CreamSkin::UpgradeSkinResult;
  const auto* snow = data::creamSkin().Get_element("cream.snow.000");
  EXPECT_EQ(user->creamSkin->UpgradeSkin(snow, false), Bought::NotEnoughCurrency);
  EXPECT_EQ(user->creamSkin->Get_totalStat(), 0);
  // Enough for two, so the second refusal comes from owning the skin and not from a lack of coins.
  Amount("skin_hero") = 2 * snow->currencyNum;
  EXPECT_EQ(user->creamSkin->UpgradeSkin(snow, false), Bought::None);
  EXPECT_EQ(user->creamSkin->UpgradeSkin(snow, false), Bought::AlreadyHas);
  EXPECT_EQ(Amount("skin_hero"), snow->currencyNum);
  EXPECT_EQ(user->creamSkin->Get_totalStat(), snow->statAmount);

  using Result = UserData::Pet::Element::Result;
  auto* pet = user->pet->All()[0];
  const auto* coat = &pet->myData->skinInfoList[1];
  EXPECT_EQ(pet->UpgradeSkin(pet->myData->GetDefaultSkinInfo()), Result::AlreadyHas);
  EXPECT_EQ(pet->UpgradeSkin(coat), Result::NotEnoughCurrency);
  Amount(coat->currencyName) = coat->currencyNum;
  EXPECT_EQ(pet->UpgradeSkin(coat), Result::None);
  // The currency is used up by now, so this answer shows that ownership is checked before the
  // price.
  EXPECT_EQ(pet->UpgradeSkin(coat), Result::AlreadyHas);
}

TEST_F(Collections, CopiesLevelUpAndWhatIsLeftOverIsRefunded) {
  using Error = UserData::Collection::Element::ErrorType;
  auto* item = user->collection->Get_element("collection_s4_00_000");
  // Missing copies are paid for at 25 each. The first 3 copies give level 1 and leave 2; the next
  // level needs 5, so 3 are missing and cost 75, which makes 74 too little. Of the 7 added later,
  // 4 are kept for the last level and 3 are refunded at half of 25, rounded down to 12 each, 36 in
  // all.
  Tune(item->myData->lvInfo, {{1, {.needAmount = 5}}, {2, {.needAmount = 4}}, {3, {}}});
  Tune(item->myData->needCurrencyAmount, 25);
  Tune(global.collection_refundRate, 0.5f);
  Amount("normal_collection") = 74;
  EXPECT_EQ(item->Set_Upgrade(), Error::UnknownCanNotUpgrade);

  item->Set_Add(3);
  EXPECT_EQ(std::pair(item->lv, item->ownAmount), std::pair(1, 2));
  EXPECT_THAT(user->collection->Check_NewCollection(), testing::ElementsAre(item->myData));
  EXPECT_EQ(item->Set_Upgrade(), Error::NotEnoughCurrency);
  Amount("normal_collection") = 75;
  EXPECT_EQ(item->Set_Upgrade(), Error::None);
  EXPECT_EQ(item->ownAmount + Amount("normal_collection"), 0);

  EXPECT_EQ(item->Set_Add(7).collection[item->myData], 4);
  EXPECT_EQ(Amount("normal_collection"), 3 * 12);
  EXPECT_EQ(item->Set_Upgrade(), Error::None);
  EXPECT_EQ(item->Set_Upgrade(), Error::AlreadyMaxLevel);
  EXPECT_EQ(Counter("custom.anyCollectionRewarded"), 1);
}

}  // namespace
