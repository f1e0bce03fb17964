#include <set>

#include "PlayerTest.h"

namespace {

using Mine = PlayerTest;
using Maze = PlayerTest;
using Bosses = PlayerTest;
using Seasons = PlayerTest;
using DailyStage = PlayerTest;

class Stages : public PlayerTest {
 protected:
  Stages() { Tune(data::stage().bonusTable, {}); }
  int PerRun(int floor) const { return row->Get_reward_main_currency(floor, 1).second; }

  const data_stage_element* row = data::stage().Get_element("000");
};

TEST_F(Stages, AFirstWinPaysExtraAndAReplayPaysTheBestFloor) {
  log.Allow("No floor 1-100");
  auto* stage = user->stage->Get_element(row);
  user->stage->Set_StageReward({row, 0});
  user->stage->Set_StageReward({row, 1});
  EXPECT_EQ(Amount("skin_town"), 20);
  EXPECT_EQ(stage->Get_latestFloor(), 2);

  EXPECT_EQ(user->stage->Set_StageReward({row, 0}).currency.ToString_Debug(),
            engine::Concat("ingredient_000 : ", PerRun(1), "\n"));
  EXPECT_EQ(Amount("ingredient_000"), PerRun(0) + 2 * PerRun(1));
  EXPECT_EQ(Counter("stage.1-1"), 2);
  EXPECT_TRUE(user->stage->Set_StageReward({row, 99}).currency.empty());
  EXPECT_EQ(stage->floor_cleared, 1);

  stage->floor_cleared = 99;  // saved when the stage was longer
  EXPECT_EQ(stage->Get_latestFloor(), row->totalFloorsCount() - 1);
  EXPECT_EQ(stage->Get_rewardPerRun()->second, PerRun(row->totalFloorsCount() - 1));
}

TEST_F(Stages, SearchesRepeatAClearedFloorUpToTheCap) {
  EXPECT_FALSE(user->stage->Set_StageSearchReward({row, 0}, 1));
  EXPECT_EQ(user->stage->Get_canSearchCount({row, 0}), 0);
  user->stage->Get_element(row)->floor_cleared = 1;
  EXPECT_FALSE(user->stage->Set_StageSearchReward({row, 2}, 1));
  EXPECT_FALSE(user->stage->Set_StageSearchReward({row, 0}, -1));
  EXPECT_EQ(user->stage->Get_StageSearchReward({row, 0}, 0)->Get_CurruncyValue("ingredient_000"), 0);

  Tune(data::stage().bonusTable, {{"normal_gem", 1}});
  user->stage->Set_StageSearchReward({row, 0}, 3);
  EXPECT_EQ(std::pair(Amount("ingredient_000"), Amount("normal_gem")), std::pair(3 * PerRun(1), 3));
  Tune(row->rewardCurrency()->maxValue, 5 * PerRun(1) + 1);
  EXPECT_EQ(user->stage->Get_canSearchCount({row, 0}), 3);
}

TEST_F(Stages, TheFinaleCountsOnceAndOnlyWhenOpen) {
  auto* finale = user->oneTimeStage->Get_element("s1");
  finale->Set_StageClear();
  EXPECT_FALSE(finale->cleared);
  Count(finale->myData->unlockTask);
  finale->Set_StageClear();
  finale->Set_StageClear();
  EXPECT_EQ(Counter("oneTimeStage.s1"), 1);
}

TEST_F(DailyStage, PaysEachImprovementOnceAndAgainAfterAReset) {
  using State = UserData::DailyStage::ResetState;
  auto& daily = *user->dailyStage;
  const double atTwelve = data::dailyStage().Get_RewardAmount(12, false, 1);
  Amount("normal_timeSkip") = 9 * global.dailyStage_timeSkip_needTimeSkip;
  EXPECT_EQ(daily.Get_ResetState(Today()), State::notRewardedYet);
  EXPECT_TRUE(daily.Set_Reward(5, Today()) && daily.Set_Reward(12.7f, Today()));
  EXPECT_FALSE(daily.Set_Reward(12.9f, Today()) || daily.Set_Reward(40, Today() - 1) || daily.Set_Reward(NAN, Today()));
  EXPECT_EQ(BigAmount("normal_ether"), atTwelve);
  EXPECT_EQ(daily.Get_ClearedLvPercentage(Today()), 12.9f);
  EXPECT_EQ(daily.Get_LastShownLv(), 13);

  for (int i = 0; i < 2; ++i) {
    daily.Reset_ClearedInfo(Today());
    daily.Set_Reward(12, Today());
  }
  EXPECT_EQ(BigAmount("normal_ether"), 2 * atTwelve);
  EXPECT_EQ(Amount("normal_timeSkip"), 8 * global.dailyStage_timeSkip_needTimeSkip);
  EXPECT_FALSE(daily.Set_Reward(0.5f, Today() + 1));
  EXPECT_EQ(Counter("dailyStage.totalRewardedDates"), 2);
  Load(R"({"dailyStage": {"clearedReward": 5}})");
  EXPECT_EQ(user->dailyStage->Get_LastShownLv(), 1);
}

TEST_F(Mine, ASearchWithoutAClearedFloorCostsNothing) {
  Amount("normal_timeSkip") = 99;
  const std::string before = Holdings();
  EXPECT_FALSE(user->miningStage->Set_SearchSuccess(true, Today()));
  EXPECT_FALSE(user->miningStage->Set_SearchSuccess(false, Today()));
  EXPECT_FALSE(user->miningStage->Set_FightSuccess(global.miningStage_maxFloor + 1, true, Today()));
  EXPECT_EQ(Holdings(), before);
}

TEST_F(Mine, AttemptsCostFuelThenTicketsUpToADailyLimit) {
  Tune(global.miningStage_fuel_refill_dailyLimit, 2);
  auto& mine = *user->miningStage;
  mine.fuel = 2;
  Amount("normal_timeSkip") = 99;
  const int64_t look = user->random->mining_floorStyle.lastKey();
  EXPECT_TRUE(mine.Set_FightSuccess(4, true, Today()) && mine.Set_FightSuccess(0, true, Today()));
  EXPECT_FALSE(mine.Set_SearchSuccess(true, Today()));
  EXPECT_TRUE(mine.Set_SearchSuccess(false, Today()) && mine.Set_SearchSuccess(false, Today()));
  EXPECT_FALSE(mine.Set_SearchSuccess(false, Today()));
  EXPECT_EQ(BigAmount("normal_mining"), 11 + 3 * 21);
  EXPECT_EQ(mine.Get_latestFloor(), 5);
  EXPECT_NE(user->random->mining_floorStyle.lastKey(), look);

  EXPECT_TRUE(mine.Set_SearchSuccess(false, Today() + 1));
  EXPECT_EQ(mine.Get_RefillCount(Today() + 1), 1);
  EXPECT_EQ(std::pair(Counter("miningStage.success"), Counter("miningStage.search")),
            (std::pair<int64_t, int64_t>(5, 3)));
}

TEST_F(Maze, RoomsOpenAlongTheRouteAndPayOnce) {
  log.Allow("Wrong room UID");
  auto& maze = *user->mazeStage;
  const auto& floors = data::mazeDungeon().list();
  const std::string start = floors[0]->GetPreorderWalk()[0]->data->name;
  EXPECT_FALSE(maze.Set_FightRoomCleared(floors[0]->GetPreorderWalk()[1]->data->name));
  EXPECT_FALSE(maze.Set_FightRoomCleared(floors[1]->GetPreorderWalk()[0]->data->name));
  EXPECT_FALSE(maze.Set_FightRoomCleared("no room"));
  std::optional<RewardResult> reward;
  EXPECT_FALSE(maze.Set_MissionClear(data::mazeMission().list()[0], reward));

  for (const auto* floor : floors) {
    for (const auto* node : floor->GetPreorderWalk()) {
      const auto result = maze.Set_FightRoomCleared(node->data->name);
      ASSERT_TRUE(result) << node->data->name;
      EXPECT_EQ(result->effects.size(), node->data->IsRoomType(MazeRoomType::Stage_Defence) ? 3u : 0u);
    }
    EXPECT_EQ(maze.Get_Cleared_Percentage(floor->name), 1);
    EXPECT_EQ(Counter("maze." + floor->name), 1);
  }
  EXPECT_FALSE(maze.Set_FightRoomCleared(start));
  EXPECT_FALSE(maze.Set_FightRoomCleared(std::string(start).insert(2, "0")));
  EXPECT_EQ(maze.Get_LatestFloor(), data::mazeDungeon().GetMaxFloor());
  EXPECT_EQ(Counter("spirit." + maze.unlockedSpirit.value()), 1);
  EXPECT_TRUE(maze.Set_MissionClear(data::mazeMission().list()[0], reward));
  EXPECT_FALSE(maze.Set_MissionClear(data::mazeMission().list()[0], reward));

  Reload();
  EXPECT_FLOAT_EQ(user->globalStat->Get_total(StatType::foodPrice),
                  1 + Counter("mazeStatus.defence") * data::mazeData_RewardStat().GetRewardStat_Sellprice());
}

TEST_F(Maze, ThePackageAddsASecondHelpingToAChest) {
  const std::string uid = MazeRewardRoomTable::GetTable().GetRewardRoomUIDs()[0];
  const auto* chest = data::mazeDungeon().GetRoom(uid);
  user->mazeStage->lastClearedFloor = data::mazeDungeon().GetMaxFloor();
  user->mazeStage->roomClearDic[chest->GetParentDungeon()->GetParentRoom(chest->pos())->name] = true;
  user->ads->stat_s2_chest = true;
  Tune(global.s2_package_reward_mult, 2);
  EXPECT_FALSE(user->mazeStage->Get_BoostPackageRewardReceived(uid));
  user->mazeStage->Set_FightRoomCleared(uid);
  EXPECT_EQ(BigAmount("normal_gold"), 3 * MazeRewardRoomTable::GetTable().GetGoldAmount(uid));
  EXPECT_TRUE(user->mazeStage->Get_BoostPackageRewardReceived(uid));
}

TEST_F(Bosses, TheDailyBossPaysForTryingOnceADay) {
  auto& boss = *user->dailyBossS1;
  EXPECT_FALSE(boss.Set_Clear(1, Today()));
  EXPECT_TRUE(boss.Set_Clear(0, Today()) && boss.Set_Clear(1, Today()));
  EXPECT_FALSE(boss.Set_Clear(1, Today()) || boss.Set_Defeat(2, Today()));
  EXPECT_EQ(Amount("normal_collection"), 30);
  EXPECT_EQ(Amount("normal_gem"), 2 * global.dailyBossS1_clearReward_gemAmount);
  EXPECT_TRUE(boss.Set_Defeat(2, Today() + 1));
  EXPECT_EQ(Amount("normal_collection"), 60);
  EXPECT_EQ(Counter("dailyBossS1.2"), 1);
}

TEST_F(Bosses, WeeklyBossesPayOnceAWeek) {
  const auto wins = [this] {
    return std::array{user->weeklyBossWeaponV2->Set_FloorCleared(user->weeklyBossWeaponV2->Get_StageInfo()).has_value(),
                      user->weeklyBossS2V2->Set_Cleared(user->weeklyBossS2V2->Get_StageInfo()).has_value(),
                      user->weeklyBossS3V2->Set_Cleared(user->Get_current_weekIndex_forSat()).has_value()};
  };
  const auto nextVisit = [this](int days) {
    Reload();
    Away(days * 86'400);
    Away(1);
  };
  EXPECT_EQ(wins(), (std::array{false, false, false}));
  for (const char* content : {"weeklyBossWeapon", "weeklyBossS2", "weeklyBossS3"}) Unlock(content);
  user->meta->lastWeekIndex_WeeklyS2Cleared_BeforeV3_12_0 = user->Get_current_weekIndex_forSat();
  nextVisit(0);
  EXPECT_EQ(wins(), (std::array{true, false, true}));
  nextVisit(1);
  EXPECT_EQ(wins(), (std::array{false, false, false}));
  nextVisit(1);  // Wednesday
  EXPECT_EQ(wins(), (std::array{true, false, false}));
  nextVisit(3);  // Saturday
  EXPECT_EQ(wins(), (std::array{false, true, true}));
}

TEST_F(Bosses, AFightThatOutlastsItsWeekIsStillPaid) {
  Unlock("weeklyBossWeapon");
  Away(1);
  auto& boss = *user->weeklyBossWeaponV2;
  const auto entered = boss.Get_StageInfo();
  Away(7 * 86'400);
  Away(1);
  EXPECT_NE(boss.Get_StageInfo()->floorInfo->bossName, entered->floorInfo->bossName);
  EXPECT_FALSE(boss.Set_FloorCleared(entered)->collection.empty());
  EXPECT_FALSE(boss.Get_StageInfo()->Get_IsAllCleared());
}

TEST_F(Bosses, TheOldLadderIsClimbedInOrderAndPaysWhatItsSuccessorPaysAtOnce) {
  for (const char* line : {"damage", "hp"}) user->goldLv->Get_element(line)->lv = 500;
  Unlock("weeklyBossWeapon");
  Away(1);
  EXPECT_FALSE(user->weeklyBossWeapon->stageInfo) << "time must leave it alone";
  user->weeklyBossWeapon->Try_Set_Update_WeekIndex();
  EXPECT_FALSE(user->weeklyBossWeapon->Set_FloorCleared(1));

  std::set<std::string> bosses;
  int lastLv = 0;
  for (int floor = 0; floor < data_weeklyBossWeapon::kFloors; ++floor) {
    const auto info = user->weeklyBossWeapon->stageInfo->floorInfoList.at(floor);
    EXPECT_TRUE(bosses.insert(info.bossName.value()).second);
    EXPECT_GT(info.monsterLv, std::exchange(lastLv, info.monsterLv));
    EXPECT_FALSE(user->weeklyBossWeapon->Set_FloorCleared(floor).value().collection.empty());
    Reload();
    user->weeklyBossWeapon->Try_Set_Update_WeekIndex();
    EXPECT_FALSE(user->weeklyBossWeapon->Set_FloorCleared(floor));
  }
  EXPECT_FALSE(user->weeklyBossWeapon->Set_FloorCleared(data_weeklyBossWeapon::kFloors));
  EXPECT_EQ(Amount("normal_collection"),
            user->weeklyBossWeaponV2->Get_RewardItem()->Get_CurruncyValue("normal_collection"));

  Away(2 * 86'400);  // Wednesday
  user->weeklyBossWeapon->Try_Set_Update_WeekIndex();
  EXPECT_TRUE(user->weeklyBossWeapon->Set_FloorCleared(0));
}

TEST_F(Bosses, TheOldBoardOpensAlongItsRouteAndPaysEachRoomOnce) {
  for (const char* line : {"damage", "hp"}) user->goldLv->Get_element(line)->lv = 500;
  const float power = user->combatPower->Get_HeroAverageCombatPower();
  Unlock("weeklyBossS2");
  user->weeklyBossS2->Try_Set_Update_WeekIndex();
  Reload();

  auto& boss = *user->weeklyBossS2;
  const auto* layout = boss.Get_Layout();
  EXPECT_FALSE(boss.Set_RoomCleared(layout->GetRoom(layout->endPoint)->uid()));
  for (const auto* node : layout->GetPreorderWalk()) {
    const std::string& uid = node->data->uid();
    EXPECT_NE(boss.stageInfo->roomInfoDic[uid].floorStyleCode.value_or(""), "") << uid;
    EXPECT_TRUE(boss.Set_RoomCleared(uid)) << uid;
    boss.Try_Set_Update_WeekIndex();
    EXPECT_FALSE(boss.Set_RoomCleared(uid) || boss.Set_RoomCleared("0" + uid)) << uid;
  }
  EXPECT_EQ(Amount("normal_collection"), layout->GetRewardItemTotal(power).Get_CurruncyValue("normal_collection"));

  Away(5 * 86'400);  // Saturday
  boss.Try_Set_Update_WeekIndex();
  EXPECT_NE(boss.Get_Layout(), layout);
}

TEST_F(Seasons, AHigherDifficultyPaysTheOnesItSkipped) {
  auto* stage = user->s4Challenge->All()[0];
  const auto prize = [&](int difficulty) { return stage->myData->difficultyInfos.Find(difficulty)->rewardAmount; };
  EXPECT_TRUE(stage->Set_Clear(1));
  EXPECT_EQ(stage->Set_Clear(3)->currency.begin()->second, prize(2) + prize(3));
  EXPECT_FALSE(stage->Set_Clear(2));
  EXPECT_EQ(stage->Get_ClearedDifficulty(), 3);
}

TEST_F(Seasons, TheClearThatCompletesSeasonFourMarksIt) {
  for (auto* stage : user->s4->All()) {
    EXPECT_EQ(Counter("s4Status._allCleared"), 0);
    EXPECT_FALSE(stage->Set_Clear(stage->myData->maxDifficulty())->collection.empty());
  }
  EXPECT_EQ(Counter("s4Status._allCleared"), 1);
  EXPECT_EQ(log.Text(), "");
}

TEST_F(Seasons, ASkippedSideStageCountsForItsBonusButIsNeverPaid) {
  const auto *easy = data::epilogueSub().Get_element("stage_001", 1),
             *hard = data::epilogueSub().Get_element("stage_001", 2);
  EXPECT_TRUE(user->epilogueSub->Get_element(hard)->Set_Clear());
  EXPECT_FLOAT_EQ(user->epilogueSub->Get_RewardStatAmountTotal(easy->rewardStatType()),
                  easy->rewardStatAmount + hard->rewardStatAmount);
  EXPECT_FALSE(user->epilogueSub->Get_element(easy)->Set_Clear());
  EXPECT_EQ(BigAmount("normal_gold"), hard->rewardGold);
}

}  // namespace
