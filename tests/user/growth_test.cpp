/*
 * Checks how a player grows: heroes that join and form parties, levels bought with gold and mining
 * currencies, the weapon, and the totals and combat power that come out of it all. Several gates
 * rest on task counters, so tests call Unlock and Count to open what play would open. The power
 * formulas are static and work from the numbers handed to them, so they can be tried without
 * setting up a player for each case.
 */
#include "PlayerTest.h"
#include "Utilities/Palette/ColorPalette.h"

namespace {

using Heroes = PlayerTest;
using Levels = PlayerTest;
using Stats = PlayerTest;
using Power = UserData::CombatPower;

const data_character_element_hero* Hero(int number) { return UserData::Hero::heroList()[number]; }

TEST_F(Heroes, JoinWhenDueAndBringStamina) {
  EXPECT_FALSE(user->hero->Check_NewHeroes().reward);
  Unlock("hero.hero_002");
  Unlock("hero.hero_009");
  // Both heroes are due and join in one call, which pays for the two together. They count as
  // joined from then on, so the next call finds nobody.
  const auto joined = user->hero->Check_NewHeroes();
  EXPECT_THAT(joined.newHeroes, testing::ElementsAre(Hero(2), Hero(9)));
  EXPECT_EQ(joined.reward->stamina, 2 * global.stamina_maxValue_base);
  EXPECT_EQ(user->hero->Get_element(Hero(9))->rank, Hero(9)->rank_initialize);
  EXPECT_TRUE(user->hero->Check_NewHeroes().newHeroes.empty());
}

TEST_F(Heroes, PartiesHoldFourInTheOrderOfTheirCodes) {
  // What heroListString holds becomes the party "normal". The unknown hero keeps its place as a
  // null, and the average has to pass over it.
  Load(R"({"party":{"heroListString":["hero_001","gone"]}})");
  auto& party = *user->party;
  EXPECT_THAT(party.Get_HeroList("normal"), testing::ElementsAre(Hero(1), nullptr));
  EXPECT_FLOAT_EQ(user->combatPower->Get_HeroAverageCombatPower(party.Get_HeroList("normal")), 1);
  EXPECT_FALSE(party.Get_HeroIsFulled("s3", 4));

  party.Set_HeroList("s3", {Hero(3), Hero(1), Hero(3)});
  // Five are too many, and the whole list is refused. The party of the call before remains, sorted
  // and with the double hero counted once.
  party.Set_HeroList("s3", {Hero(0), Hero(1), Hero(2), Hero(3), Hero(4)});
  EXPECT_THAT(party.Get_HeroList("s3"), testing::ElementsAre(Hero(1), Hero(3)));
  EXPECT_TRUE(party.Get_HeroIsFulled("s3", 4));  // only two have joined

  const auto* spirit = data::character().Get_listOfType<data_character_element_spirit>()[0];
  party.Set_Spirit("s3", spirit);
  EXPECT_EQ(party.Get_Spirit("s3"), spirit);
  // Choosing the spirit that is already chosen takes it out again.
  party.Set_Spirit("s3", spirit);
  EXPECT_TRUE(party.Get_SpiritAsList("s3").empty());
}

TEST_F(Levels, GoldLevelsWaitForGoldAndTheirTask) {
  using State = UserData::GoldLv::Element::CanUpgradeState;
  auto* kitchen = user->goldLv->Get_element("food_maxValue");
  const auto& next = kitchen->myData->Get_LvInfo(2);
  BigAmount("normal_gold") = next.price;
  // The gold is there but the task is not, so this call must change nothing. Of the two calls
  // after the task, the first spends all the gold and the second finds none, which leaves level 2.
  kitchen->Upgrade();
  EXPECT_EQ(kitchen->Get_CanUpgradeState(), State::isLocked);
  Count(next.unlockTask);
  kitchen->Upgrade();
  kitchen->Upgrade();
  EXPECT_EQ(std::pair(kitchen->lv, BigAmount("normal_gold")), std::pair(2, 0.0));
  kitchen->lv = global.goldLv_max_food_maxValue;
  EXPECT_EQ(kitchen->Get_CanUpgradeState(), State::isMax);
}

TEST_F(Levels, TheSecondMiningTierOpensWhenHeroesAndFirstTierAreFullInEitherOrder) {
  using State = UserData::MiningLv::Element::CanUpgradeState;
  // Held as std::function because two lambdas never share a type, and the loop below needs both
  // orders as the same kind of pair.
  const std::function<void()> trainHeroes = [this] {
    for (auto* hero : user->hero->All()) {
      while (hero->Upgrade_rank()) continue;
    }
  };
  const std::function<void()> dig = [this] {
    for (auto* line : user->miningLv->All()) {
      while (line->myData->tier == 1 && line->Get_CanUpgradeState() == State::canUpgrade) line->Upgrade();
    }
  };
  for (const auto& [first, second] : {std::pair{trainHeroes, dig}, {dig, trainHeroes}}) {
    Load("");
    auto* deep = user->miningLv->Get_element("miningLv.attackPower");
    EXPECT_EQ(deep->Get_CanUpgradeState(), State::locked);
    Unlock("miningStage");
    BigAmount("normal_mining") = 1e12;
    EXPECT_EQ(user->miningLv->Get_element("miningLv.critical")->Get_CanUpgradeState(),
              State::noCurrency);  // also asks ether
    BigAmount("normal_ether") = 1e12;
    first();
    // Half of the work is not enough, whichever half it was. Once both are done each mark stands
    // at exactly 1, however many heroes and lines reached their last level.
    EXPECT_EQ(deep->Get_CanUpgradeState(), State::notEnoughTask);
    second();
    EXPECT_EQ(deep->Get_CanUpgradeState(), State::canUpgrade);
    for (const char* mark :
         {"anyHeroMaxLv", "allHeroMaxLv", "anyMiningT1LvMax", "allMiningT1LvMax", "miningLvT2Unlock"}) {
      EXPECT_EQ(Counter(engine::Concat("custom.", mark)), 1) << mark;
    }
    // The marks stay reached, so only a look at the levels of the first tier can close the second
    // one again.
    user->miningLv->Get_element("miningLv.critical")->lv = 0;
    EXPECT_EQ(deep->Get_CanUpgradeState(), State::tierLock);
  }
}

TEST_F(Levels, TheWeaponRisesOneFloorAtATime) {
  auto& weapon = *user->weapon;
  // Only the next level is accepted: from 0 a wish for 2 is refused, and at 1 so is another wish
  // for 1.
  EXPECT_FALSE(weapon.Set_UpgradeLv(2));
  EXPECT_FALSE(weapon.Get_WeaponLv_needCheck());
  EXPECT_TRUE(weapon.Set_UpgradeLv(1)->rewardResult);
  EXPECT_FALSE(weapon.Set_UpgradeLv(1));
  EXPECT_EQ(Counter("weapon.1"), 1);
  EXPECT_TRUE(weapon.Get_WeaponLv_needCheck() && user->hero->Get_Status().weaponNeedCheck);
  while (weapon.Set_UpgradeLv(weapon.Get_WeaponLv() + 1)) continue;
  EXPECT_EQ(weapon.Get_WeaponLv(), data::weaponStage().maxFloor + 1);
}

TEST_F(Stats, EachSourceRaisesExactlyItsTotals) {
  using enum StatType;
  const auto mine = [this](const char* line) {
    Unlock("miningStage");
    BigAmount("normal_mining") = BigAmount("normal_ether") = 1e9;
    user->miningLv->Get_element(line)->Upgrade();
  };
  const auto find = [this](const char* item) { user->collection->Get_element(item)->Set_Add(1); };
  const auto dress = [this](int number) {
    auto* pet = user->pet->All()[number];
    Unlock("pet");
    Count(pet->myData->unlockTask);
    pet->skinList.push_back(pet->myData->skinInfoList[1].name);
  };
  const std::vector ether{etherMult_exceptEtherPackage, etherMult}, shards{miningMult_exceptMiningPackage, miningMult};
  const std::vector incomes{foodPrice, ether[0], ether[1], shards[0], shards[1]};
  const std::pair<std::function<void()>, std::vector<StatType>> cases[] = {
      {[&] { user->goldLv->Get_element("hp")->lv = 2; }, {hp}},
      {[&] { user->goldLv->Get_element("food_sellSpeed")->lv = 2; }, {food_sellSpeed}},
      {[&] { user->skin->Get_element("furniture.back.kingdom.clock")->Upgrade(1, true); }, {attackPower, hp, damage}},
      {[&] { mine("miningLv.miningDamage"); }, {damage}},
      {[&] { mine("miningLv.etherMiningMult"); }, {ether[0], ether[1], shards[0], shards[1]}},
      {[&] { find("collection_s2_00_001"); }, ether},
      {[&] { find("collection_weapon_00_002"); }, shards},
      {[&] { find("collection_s3_02_005"); }, incomes},
      {[&] { find("collection_s4_02_001"); }, {hp}},
      {[&] { dress(0); }, {foodPrice, foodCurrencyMult}},
      {[&] { dress(1); }, {ether[0], ether[1], shards[0], shards[1], foodCurrencyMult}},
      {[&] { Count("dailyBossS1.lv"); }, {foodPrice, foodCurrencyMult}},
      {[&] { user->epilogueSub->All()[0]->Set_Clear(); }, {foodPrice}},
      {[&] { user->ads->stat_stamina_speed = user->ads->stat_mining = true; }, {stamina_chargeSpeed, miningMult}},
      {[&] { user->ads->stat_s2_ether_shard = true; }, ether},
  };
  // The totals of a new player are all 1. They are read once before the gain, so that a total
  // remembered from then would be caught if the gain did not refresh it. Every total is checked,
  // and a source that raises one too many fails as well. The gains reach for `user` only when
  // called, because Load replaces the player first.
  for (const auto& [gain, expected] : cases) {
    Load("");
    user->globalStat->Get_StatDic();
    gain();
    std::vector<StatType> raised;
    for (const StatType type : engine::EnumValues<StatType>()) {
      if (user->globalStat->Get_total(type) != 1) raised.push_back(type);
    }
    EXPECT_THAT(raised, testing::UnorderedElementsAreArray(expected));
  }
}

TEST_F(Stats, AHerosPowerIsTheMeanOfDamageAndHealth) {
  Tune(global.rank_statMult_perLv, 0.05f);
  UserData::GlobalStat::StatDictionary stats;
  EXPECT_FLOAT_EQ(Power::Get_HeroCombatPower_Raw(1, 1, 1, 0, stats, 1), 1);
  EXPECT_FLOAT_EQ(Power::Get_MonsterCombatPower_Raw(12),
                  Power::Get_HeroCombatPower_Raw(3, 12, 12, global.Get_monster_statMult(12) - 1, stats, 1));
  stats.amounts = {{"miningLv.attackSpeed", 1.25f},
                   {"miningLv.hpRegen", 0.5f},
                   {"miningLv.attackPower", 1},
                   {"collection_s1_00_004.global.hp", 1}};
  // The two sides come to 12 and 36, their mean is 24, and the last argument, 3, multiplies it to
  // 72.
  EXPECT_FLOAT_EQ(Power::Get_HeroCombatPower_Raw(11, 1, 1, 1, stats, 3), (12 + 36) * 3 / 2);
  EXPECT_EQ(Power::Get_CombatPower_ToString(1), "10");
  EXPECT_EQ(Power::Get_RelativeColor(1.0999f), (engine::Color{1, 1, 1, 1}));
  EXPECT_EQ(Power::Get_MonsterCombatPower_RelativeColor(2, 3), ColorPalette::GetColor("combatPower_orange"));
}

TEST_F(Stats, TheLevelSearchFindsTheNearestLevelAndAlwaysEnds) {
  const int cap = global.monster_lv_max;
  for (int lv = 1; lv < cap; ++lv) {
    // The nearer level wins: 0.4 of the way up still gives lv, 0.6 gives lv + 1. The loop stays
    // below the cap because the step needs a next level. ASSERT ends the test at the first miss
    // instead of reporting one for each level after it.
    const float own = Power::Get_MonsterCombatPower_Raw(lv), step = Power::Get_MonsterCombatPower_Raw(lv + 1) - own;
    ASSERT_EQ(Power::Get_MonsterLv_FromCombatPower(own), lv);
    ASSERT_EQ(Power::Get_MonsterLv_FromCombatPower(own + 0.4f * step), lv);
    ASSERT_EQ(Power::Get_MonsterLv_FromCombatPower(own + 0.6f * step), lv + 1);
  }
  EXPECT_EQ(log.Text(), "");
  // NaN compares false with every number, so the search cannot rely on comparisons alone to end at
  // a valid level.
  for (const float tiny : {0.0f, -INFINITY, NAN}) EXPECT_EQ(Power::Get_MonsterLv_FromCombatPower(tiny), 1);
  for (const float huge : {1e38f, INFINITY}) EXPECT_EQ(Power::Get_MonsterLv_FromCombatPower(huge), cap);
  // The limits passed in bind the answer too: no level up to 40 has this power, and 40 is
  // returned.
  EXPECT_EQ(Power::Get_MonsterLv_FromCombatPower_BinarySearch(cap, 1e38f, 3, 40), 40);
}

TEST_F(Stats, APetKeepsTheFractionOfWhatItGathered) {
  auto* pet = user->pet->All()[0];
  Tune(pet->myData->rewardName, "stamina");
  Away(1);
  EXPECT_EQ(pet->reward_charged, pet->myData->rewardMaxAmount);
  EXPECT_TRUE(user->pet->Check_NewPets().empty());
  // Only whole units are paid out: 2.7 gives 2 and keeps 0.7, which is too little for a second
  // payment. The tolerance is for float rounding.
  pet->reward_charged = 2.7f;
  EXPECT_EQ(pet->Use_RewardCharged()->rewardResult->stamina, 2);
  EXPECT_FALSE(pet->Use_RewardCharged());
  EXPECT_NEAR(*pet->reward_charged, 0.7, 1e-6);
}

}  // namespace
