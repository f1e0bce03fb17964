/*
 * Pins down the numbers and orders that stages, daily and weekly bosses, the mining stage and the
 * epilogue's side streets work out from their tables. Mostly a test builds a table from a few
 * lines of JSON and compares the answer to one question. Where a formula reads the global table or
 * turns power into a level, the test first changes EditedTables or DataSeams, and the latter is
 * put back by hand. Many of the inputs sit on an edge: a half to round, a limit, a wrap-around or
 * an empty list.
 */
#include <gmock/gmock.h>

#include "Data/DataSeams.h"
#include "data/EditedFiles.h"
#include "support/LogCapture.h"

namespace {

using testing::ElementsAre;

TEST(Stages, RewardsRoundHalvesToTheEvenNumber) {
  const auto stage = FromText<data_stage_element>(R"({"rewardCurrencyCode": "ingredient_000", "rewardPerLv": 7,
      "keyFloorInfos": [{"monsterLv": 5}, {"monsterLv": 2000000000, "isBoss": true}, {"isBoss": true}]})");
  // Seven per level at level 5 is 35; times 1.5 that is 52.5 and goes down to 52, times 1.7 it is
  // 59.5 and goes up to 60.
  EXPECT_EQ(stage.Get_reward_main_currency(0, 1.5f).second, 52);
  EXPECT_EQ(stage.Get_reward_main_currency(0, 1.7f).second, 60);
  EXPECT_EQ(stage.Get_RewardInfo(0, 1).Get_TotalReward(false).ToString_Debug(), "ingredient_000 : 35\n");
  EXPECT_EQ(stage.Get_RewardInfo(0, 1).Get_TotalReward(true).ToString_Debug(), "ingredient_000 : 35\nskin_town : 10\n");
  // Seven times two billion does not fit an int, and the amount stops at the largest int instead
  // of wrapping.
  EXPECT_EQ(stage.Get_RewardInfo(1, 1).Get_TotalReward(true).ToString_Debug(),
            "ingredient_000 : 2147483647\nskin_hero : 20\n");
  for (const int floor : {0, 1, 2}) EXPECT_EQ(data_stage_container::Get_IsFirstBossFloor({&stage, floor}), floor == 1);
}

TEST(Stages, TheBonusIsDrawnInFileOrder) {
  const auto table = FromText<data_stage_container>(R"({"bonusTable": {"skin_town": 0.05, "normal_gem": 0.1}})");
  // Sorted by name, normal_gem would come first and take 0.03. The edge 0.05 still belongs to
  // skin_town, and 0.5 lies beyond both shares.
  EXPECT_THAT(Names(std::vector{table.Get_RandomBonus(0.03), table.Get_RandomBonus(0.05f), table.Get_RandomBonus(0.07),
                                table.Get_RandomBonus(0.5)}),
              ElementsAre("skin_town", "skin_town", "normal_gem", "none"));
}

TEST(Stages, AFloorCodeReadsBackAsItIsWritten) {
  // The written code counts from 1: stage 009 becomes 10 and its floor 4 becomes 5.
  EXPECT_EQ(StageFloorPair("10-5"), StageFloorPair("009", 4));
  EXPECT_EQ(StageFloorPair("10-5").ToString_info(), "10-5");
  for (const char* broken : {"", "3", "3-x", "x-1"})
    EXPECT_EQ(StageFloorPair(broken).ToString_info(), "Error") << broken;
}

TEST(Stages, AWrongWorldEffectIsReportedOnceAndLeftOut) {
  const auto floor = FromText<FloorInfo>(R"({"countableWorldEffects": ["hero_000", "worldeffect_countable_001"]})");
  LogCapture log;
  // The first call reports the wrong name and the result is kept, so the second adds no line to
  // the log.
  floor.worldEffectList();
  EXPECT_THAT(Names(floor.worldEffectList()), ElementsAre("worldeffect_countable_001"));
  EXPECT_EQ(log.Text(), "Worldeff character [hero_000] not exists!\n");
}

TEST(Stages, RecommendTheAnswersToTroublesAndThenToTheBoss) {
  const auto advice = FromText<data_recommendHeroInfo>(R"({"bossCounterInfo": {"monster_002_boss": ["hero_003"]},
      "worldeffectCounterInfo": {"worldeffect_countable_000": ["hero_001"], "worldeffect_countable_001": ["hero_001"]}})");
  const auto stage = FromText<data_stage_element>(R"({"name": "002", "keyFloorInfos": [{},
      {"isBoss": true, "countableWorldEffects": ["worldeffect_countable_000", "worldeffect_countable_001"]}]})");
  EXPECT_TRUE(advice.GetRecommendedHeros_ByStageFloor({&stage, 0}).empty());
  // hero_001 answers both troubles and is listed twice, as duplicates stay. The boss's hero comes
  // last, found through the stage's name 002.
  EXPECT_THAT(Names(advice.GetRecommendedHeros_ByStageFloor({&stage, 1})),
              ElementsAre("hero_001", "hero_001", "hero_003"));
}

TEST(FloorStyles, NameWhatAFightMustLoad) {
  auto style = FromText<data_floorstyle_element>(R"({"characterAssetLoadType": "AnalyzeWave", "waves": [
      {"patterns": [{"spawn_infos": [{"monster_dataCode": "b"}, {"monster_dataCode": "a"}]}]},
      {"patterns": [{"spawn_infos": [{"monster_dataCode": "b"}]}]}]})");
  // b turns up in two waves and is named once, in the place where it first appeared.
  EXPECT_THAT(style.GetCharactersToPreload(), ElementsAre("b", "a"));
  for (const auto& [name, stage] : {std::pair("dailyBossS1_boss01", "boss01"), {"s1_05", "s1"}}) {
    style.name = name;
    EXPECT_EQ(style.GetResourceLoadTargetStageIndex(), stage);
  }
  const auto* loaded = data::floorstyle().Get_element("000_001");
  // A wave points back at its floor style, so the pointer has to be that of the element in the
  // table, not of one it was moved or copied from.
  EXPECT_EQ(loaded->waves.at(0).parent_floorstyle, loaded);
}

// Worked out apart from the game, step by step in 32-bit floats.
TEST(DailyStage, FollowsItsFormulasToTheLastFloat) {
  const EditedTables tables;
  tables->global = FromText<data_global>(R"({"dailyStage_rewardMultiplier": 10, "dailyStage_baseHp": 3500,
      "monster_statMult_base": 1, "monster_statMult_perLv": 0.005})");
  // Around the last target neighbouring 32-bit floats lie 64 apart, so the same formula with its
  // steps in another order can miss the expected value.
  const data_dailyStage::LvInfo cases[] = {
      {1, 20, 2450}, {6, 162, 5543}, {20, 869, 20447}, {120, 11567, 972662}, {500, 54984, 1051613504}};
  for (const auto& [lv, reward, targetHP] : cases) {
    EXPECT_EQ(data::dailyStage().Get_LvInfo(lv).reward, reward) << lv;
    EXPECT_EQ(data::dailyStage().Get_LvInfo(lv).targetHP, targetHP) << lv;
  }
  // Level 20 pays 869; doubled by the flag and times 1.25 that is 2172.5, which becomes 2172.
  EXPECT_EQ(data::dailyStage().Get_RewardAmount(20, true, 1.25f), 2172);
  EXPECT_EQ(data::dailyStage().Get_RewardAmount(0, true, 2), 0);
}

TEST(DailyBoss, TheDayTurnsTheBossesAndSeedsTheirTroubles) {
  const auto table =
      FromText<data_dailyBossS1>(R"({"stageInfoElementDic": {"z": {"worldEffects": ["0", "1", "2", "3", "4"]},
      "a": {"worldEffects": ["0", "1", "2", "3", "4"]}, "m": {"worldEffects": ["0"]}}})");
  const auto line = [&](int day) {
    std::string text;
    for (const auto& stage : table.Get_StageInfoList(day)) text += stage.bossName + stage.worldEffectCode;
    return text;
  };
  // The bosses keep the order of the file. Divided by five effects, the draws leave 3 and 2; m has
  // a single effect, so 0.
  EXPECT_EQ(line(0), "z3a2m0");  // the seed 0 draws 1013904223, then 1196435762
  // Day 4 modulo three bosses is 1, so the list starts at a and wraps round to z.
  EXPECT_THAT(line(4), testing::MatchesRegex("a.m0z."));
  EXPECT_EQ(table.Get_StageInfo(4, 0)->bossName, "a");
}

TEST(Rotations, RepeatAndAnEmptyOneGivesNothing) {
  // Day 7 modulo 3 is 1, the second entry. The empty lists below need their answer before such a
  // division, as modulo 0 is undefined.
  EXPECT_EQ(FromText<data_dailyReward>(R"({"gemReward": [1, 2, 3]})").GetRewardItem(7).Get_CurruncyValue("normal_gem"),
            2);
  EXPECT_TRUE(data_dailyReward().GetRewardItem(7).isEmpty());
  EXPECT_TRUE(data_dailyStage().Get_WorldEffects(7).empty());
  EXPECT_TRUE(data_miningStage().Get_RandomWorldEffects(7).empty());
  EXPECT_FALSE(data_dailyBossS1().Get_StageInfo(1, 7));
  EXPECT_EQ(data_weeklyBossS3V2().Get_StageInfo(7), nullptr);
  EXPECT_EQ(data_weeklyBossS2Layout_container().Get_LayoutIndex_byWeekIndex(7), 0);
}

TEST(MiningStage, FloorsFollowFromTheirNumber) {
  const EditedTables tables;
  const int cases[][4] = {{0, 11, 45, 10}, {1, 13, 50, 20}, {2, 16, 55, 30},   {3, 18, 60, 40},
                          {4, 21, 70, 50}, {5, 23, 80, 60}, {10, 36, 130, 110}};
  for (const auto& [floor, reward, monsterLv, meter] : cases) {
    const auto info = data_miningStage::Get_FloorInfo(floor);
    EXPECT_EQ(std::tuple(info.rewardAmount, info.monsterLv, info.meter), std::tuple(reward, monsterLv, meter));
    EXPECT_EQ(info.HasStory(), floor == 0);
    EXPECT_EQ(info.Get_worldEffectList().size(), floor == 0 ? 3u : 0u);
  }
  tables->global.miningStage_package_mult = 2;
  // Thirteen times 1.5 is 19.5 and loses its fraction. With the package it is 39, not twice 19, so
  // the cut comes after both factors.
  EXPECT_EQ(data_miningStage::Get_FloorInfo(1).Get_RewardAmount(false, 1.5f), 19);
  EXPECT_EQ(data_miningStage::Get_FloorInfo(1).Get_RewardAmount(true, 1.5f), 39);
}

TEST(WeeklyBosses, TheLastFightLiesLessAboveAStrongerParty) {
  EXPECT_FLOAT_EQ(data_weeklyBossS2::Get_MaxMonster_CombatPower(10), 27.619f);
  EXPECT_NEAR(data_weeklyBossWeapon::Get_MaxMonster_CombatPower(1e6f), 1763890, 1);
  // A party of 0 leaves nothing to multiply, so these powers meet a fixed 100.
  for (const float tiny : {0.0f, 0.5f, 1.0f}) EXPECT_EQ(data_weeklyBossWeapon::Get_MaxMonster_CombatPower(tiny), 100);
}

TEST(WeeklyBosses, PayCollectionAboveLevel200) {
  for (const auto& [lv, cellar, weapon, daily] :
       {std::array{150, 0, 0, 0}, {201, 0, 0, 0}, {400, 12, 28, 14}, {1000, 34, 77, 38}}) {
    EXPECT_EQ(data_weeklyBossS2::Get_Reward_CollectionAmount_Old(lv), cellar) << lv;
    EXPECT_EQ(data_weeklyBossWeapon::Get_Reward_CollectionAmount_V1(lv), weapon) << lv;
    EXPECT_EQ(data_dailyBossS1::Get_clearReward_collectionAmount(lv), daily) << lv;
  }

  std::vector<float> powers;
  const DataSeams former = DataSeams::Get();
  // Notes the power asked for and answers level 400, which pays 28 in the list above. The six
  // fights are spread evenly from 0 to 100.
  DataSeams::Get().monsterLvFromCombatPower = [&](float power) { return powers.push_back(power), 400; };
  EXPECT_EQ(data_weeklyBossWeapon::Get_Reward_CollectionAmount_V2(0), 6 * 28);
  EXPECT_THAT(powers, testing::Pointwise(testing::FloatEq(), {0, 20, 40, 60, 80, 100}));
  // The function refers to powers, so it must be replaced before that list goes out of scope.
  DataSeams::Get() = former;
}

TEST(WeeklyBosses, BoxesComeInSteps) {
  const auto table = FromText<data_weeklyBossS3V2>(R"({"rewardInfoList": [{"monsterLv": 1, "rewardAmount": 3},
      {"monsterLv": 100, "rewardAmount": 5}, {"monsterLv": 200, "rewardAmount": 8}]})");
  // The highest row whose level is reached counts, so 150 gets the 5 of level 100. Below the first
  // row that row's amount is paid anyway.
  for (const auto& [lv, boxes] : {std::pair(0, 3), {150, 5}, {200, 8}}) {
    EXPECT_THAT(table.Get_ClearRewardItem(lv).collectionBoxList, ElementsAre(testing::Pair("s3", boxes)));
  }
  EXPECT_EQ(data_weeklyBossWeapon::Get_Reward_BoxAmount_V1(6) + data_weeklyBossS2::Get_BossReward_BoxAmount_Old(4), 0);
}

TEST(Epilogue, SideStreetsOpenOneAnother) {
  data_epilogueSub_container table;
  for (
      const char* row :
      {R"({"name": "b.1", "stageId": "b", "difficulty": 1, "rewardEther": 5})",
       R"({"name": "b.2", "stageId": "b", "difficulty": 2, "unlockTask": "epilogueSubStatus.b", "unlockProgress": 1})",
       R"({"name": "a.1", "stageId": "a", "difficulty": 1, "unlockTask": "epilogueSubStatus.b", "unlockProgress": 2})"}) {
    table.Add(std::make_unique<data_epilogueSub_element>(FromText<data_epilogueSub_element>(row)));
  }
  // Clearing difficulty 2 of b meets the unlockProgress of a.1. b.2 asked for 1, which an earlier
  // clear had met, so it is not named.
  EXPECT_THAT(Names(table.Get_StagesUnlockedAfterClear(table.Get_element("b", 2))), ElementsAre("a.1"));
  EXPECT_THAT(table.GetAllStageIds(), ElementsAre("a", "b"));
  EXPECT_EQ(table.GetMaxDifficultyOfStageId("b"), 2);
  EXPECT_EQ(table.Find("b.1")->GetRewardItem().bigCurrencyList.ToString_Debug(),
            "normal_gold : 0\nnormal_ether : 5\nnormal_mining : 0\n");
}

}  // namespace
