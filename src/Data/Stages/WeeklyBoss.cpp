/*
 * Works out how strong the weekly bosses are and what they pay. For the weapon bosses, a party's
 * combat power goes through LastFightPower to a maximum, from there to a monster level for each
 * floor, and from that level to a collection amount. Box amounts come from data::global by floor
 * index, or for season 3 from a list of level steps. The V2 methods add up a whole week out of the
 * V1 values of its floors.
 */
#include "Data/Stages/WeeklyBoss.h"

#include <algorithm>
#include <cmath>

#include "Data/DataSeams.h"
#include "Data/Economy/Global.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Maze/WeeklyLayout.h"
#include "Data/data.h"

using namespace data::lookups;

RECORD_KEYS(data_weeklyBossS2::RoomTypeInfo::FloorStyleInfo, floorStyleCode, bossCode)
RECORD_KEYS(data_weeklyBossS2::RoomTypeInfo, floorStyleInfos, worldEffectCount_coutable, worldEffectCount_maze)
RECORD_KEYS(data_weeklyBossS2::WorldEffectInfo, countable, maze)
RECORD_KEYS(data_weeklyBossS2, roomTypeInfoDic, worldEffectInfos)
RECORD_KEYS(data_weeklyBossS3V2::StageInfo, floorStyleCode, iconCode)
RECORD_KEYS(data_weeklyBossS3V2::RewardInfo, monsterLv, rewardAmount)
RECORD_KEYS(data_weeklyBossS3V2, stageInfoList, rewardInfoList)
RECORD_KEYS(data_weeklyBossWeapon::StageInfoElement, floorStyle, worldEffectCodes)
RECORD_KEYS(data_weeklyBossWeapon, stageDatas)

namespace {

constexpr int kShownLayout = 98;

// The stronger the party, the less the last fight of a week lies above it.
float LastFightPower(float cp) {
  // At a power of 1 the inner logarithm is 0 and the outer one minus infinity, and below 1 the
  // result is not a number, so these powers get a fixed value.
  if (cp <= 1) return 100;
  // The factor shrinks as the power grows. For 10 the outer logarithm is 0 and the result about
  // 27.6, or 2.76 times the party; for 10000 the factor is about 1.99 and the result about 19900.
  return (static_cast<float>(std::log(std::log10(double{cp}))) * -0.557f + 2.7619f) * cp;
}

int AmountOrNothing(std::initializer_list<int> amounts, int index) {
  // Indexes count from 0, so index 0 reads the amount whose name ends in 1. An index outside the
  // list on either side pays nothing instead of reading past it.
  return index >= 0 && index < std::ssize(amounts) ? amounts.begin()[index] : 0;
}

}  // namespace

float data_weeklyBossS2::Get_MaxMonster_CombatPower(float cp) { return LastFightPower(cp); }

RewardItem_FromJson data_weeklyBossS2::Get_RewardJson(float combatPowerStart) {
  // The turn is fixed, so the amount shown does not follow the layout of the current week. InTurn
  // gives a pointer to a list entry that is itself a pointer, hence the double dereference; null
  // leads to an empty reward.
  const auto* layout = InTurn(data::weeklyBossS2Layout().list(), kShownLayout);
  return layout ? (*layout)->GetRewardItemTotal(combatPowerStart) : RewardItem_FromJson();
}

int data_weeklyBossS2::Get_BossReward_BoxAmount_Old(int index) {
  const data_global& global = data::global();
  return AmountOrNothing({global.weeklyBossS2_boss_boxAmount_1, global.weeklyBossS2_boss_boxAmount_2,
                          global.weeklyBossS2_boss_boxAmount_3, global.weeklyBossS2_boss_boxAmount_4},
                         index);
}

const engine::Sprite* data_weeklyBossS2::Get_MonsterSprite(std::string_view bossCode) {
  return Icon("stageCard.s2.", bossCode);
}

int data_weeklyBossS2::Get_CrossReward_BoxAmount_Old() { return data::global().weeklyBossS2_cross_boxAmount; }
int data_weeklyBossS2::Get_Reward_CollectionAmount_Old(float monsterLv) {
  return CollectionAmountAt(monsterLv, 48.125);
}

const engine::Sprite* data_weeklyBossS3V2::StageInfo::Get_Icon() const {
  return Icon("stageCard.weeklyBossS3.", iconCode);
}

const data_weeklyBossS3V2::StageInfo* data_weeklyBossS3V2::Get_StageInfo(int currentWeeklyIndex) const {
  return InTurn(stageInfoList, currentWeeklyIndex);
}

int data_weeklyBossS3V2::Get_RewardBoxAmount(int monsterLv) const {
  // Starting from the first step means that a level below it still earns that step's boxes. An
  // empty list gives 0.
  int boxes = rewardInfoList.empty() ? 0 : rewardInfoList.front().rewardAmount;
  for (const RewardInfo& step : rewardInfoList) {
    // Stopping at the first higher step relies on rising levels. With steps 10, 20 and 30 paying
    // 1, 3 and 5, level 25 passes the first two and gets 3.
    if (step.monsterLv > monsterLv) break;
    boxes = step.rewardAmount;
  }
  return boxes;
}

RewardItem_Dynamic data_weeklyBossS3V2::Get_ClearRewardItem(int monsterLv) const {
  RewardItem_Dynamic reward;
  reward.collectionBoxList.Add("s3", Get_RewardBoxAmount(monsterLv));
  return reward;
}

// The same curve as in data_weeklyBossS2, so a change to LastFightPower moves both modes.
float data_weeklyBossWeapon::Get_MaxMonster_CombatPower(float cp) { return LastFightPower(cp); }

int data_weeklyBossWeapon::Get_FloorMonsterLv(float baseMonsterCp, int floorIndex) {
  const float rise = Get_MaxMonster_CombatPower(baseMonsterCp) - baseMonsterCp;
  // The cast avoids an integer division that would give 0 for every floor before the last.
  // Dividing by one less than the floor count puts the last floor exactly at the maximum, and a
  // higher index stays there. From a base of 10000, index 2 has the share 0.4 and a power of about
  // 13960.
  const float share = std::min(static_cast<float>(floorIndex) / (kFloors - 1), 1.0f);
  return DataSeams::Get().monsterLvFromCombatPower(baseMonsterCp + rise * share);
}

int data_weeklyBossWeapon::Get_Reward_BoxAmount_V1(int floorIndex) {
  const data_global& global = data::global();
  return AmountOrNothing({global.weeklyBossWeapon_floor1_boxAmount, global.weeklyBossWeapon_floor2_boxAmount,
                          global.weeklyBossWeapon_floor3_boxAmount, global.weeklyBossWeapon_floor4_boxAmount,
                          global.weeklyBossWeapon_floor5_boxAmount, global.weeklyBossWeapon_floor6_boxAmount},
                         floorIndex);
}

int data_weeklyBossWeapon::Get_Reward_BoxAmount_V2() {
  int boxes = 0;
  // The loop and the list in V1 must cover the same floors: an index that V1 does not know would
  // silently add 0.
  for (int floor = 0; floor < kFloors; ++floor) boxes += Get_Reward_BoxAmount_V1(floor);
  return boxes;
}

int data_weeklyBossWeapon::Get_Reward_CollectionAmount_V1(float monsterLv) {
  return CollectionAmountAt(monsterLv, 110);
}

int data_weeklyBossWeapon::Get_Reward_CollectionAmount_V2(float baseMonsterCp) {
  int amount = 0;
  // Each floor has its own level and is turned into a whole amount before the adding, so the total
  // matches the sum of what V1 gives for the floors.
  for (int floor = 0; floor < kFloors; ++floor)
    amount += Get_Reward_CollectionAmount_V1(static_cast<float>(Get_FloorMonsterLv(baseMonsterCp, floor)));
  return amount;
}

const engine::Sprite* data_weeklyBossWeapon::Get_MonsterSprite(std::string_view bossName) {
  return Icon("stageCard.weapon.", bossName);
}
