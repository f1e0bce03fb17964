/*
 * Works out the daily fight's rewards and damage targets, the gem calendar, and the day's line-up
 * of season bosses. Rewards and targets follow from the level and the global balance values, and
 * are kept in a cache by level after the first request. What changes by day is picked from tables
 * by a day number, and the boss draw is seeded with that number, so the same day and tables give
 * the same result.
 */
#include "Data/Stages/Daily.h"

#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/Economy/Global.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Utilities/Math/DRandom.h"

using namespace data::lookups;

RECORD_KEYS(data_dailyStage::RankUpgradeInfo, price)
RECORD_KEYS(data_dailyStage, worldEffectTable, rankUpgradeInfo)
RECORD_KEYS(data_dailyReward, gemReward)
RECORD_KEYS(data_dailyBossS1::StageInfoDataElement, floorStyle, worldEffects)
RECORD_KEYS(data_dailyBossS1, stageInfoElementDic)

namespace {

double DailyReward(int lv) {
  // Widening lv first keeps an integer product from overflowing 32 bits. The cast to float comes
  // before the hero count is multiplied in, so its rounding is part of the result; moving it can
  // shift the ceil below by one.
  const auto perHero = static_cast<float>(int64_t{lv} * data::global().dailyStage_rewardMultiplier);
  return std::ceil(data_calculationConstants::Get_PredictedHeroCount(lv) * perHero);
}

float DailyTargetHP(int lv) {
  const data_global& global = data::global();
  // Each bound belongs to the higher step: level 19 takes 0.7, level 20 takes 0.8, level 70 takes
  // 0.9 and level 120 takes 1.
  const float rate = lv < 20 ? 0.7f : lv < 70 ? 0.8f : lv < 120 ? 0.9f : 1.0f;
  const float baseHP = rate * static_cast<float>(global.dailyStage_baseHp);
  // The division is between integers on purpose, so the factor climbs by 0.05 every five levels: 1
  // for levels 1 to 5, 1.05 for 6 to 10, 1.1 from 11.
  const float rankMult = static_cast<float>((lv - 1) / 5) * 0.05f + 1;
  // Attack power is taken from one level below, so level 1 asks for level 0, while the monster
  // multiplier uses lv itself.
  const float base = data_calculationConstants::Get_BaseAttackPower_ByLv(lv - 1);
  // The brackets fix the order of the float products. Regrouping them can change the last bits,
  // and with them the rounded target.
  return std::ceil(rankMult * ((base * baseHP) * global.Get_monster_statMult(lv)));
}

}  // namespace

const data_dailyStage::LvInfo& data_dailyStage::Get_LvInfo(int lv) const {
  // One lookup both finds and reserves the entry. The map keeps its elements in place when it
  // grows, so references returned earlier stay valid. An entry is not worked out again, so later
  // changes to the global values do not reach it.
  const auto [entry, isNew] = lvInfoCache.try_emplace(lv);
  if (isNew) entry->second = {lv, DailyReward(lv), DailyTargetHP(lv)};
  return entry->second;
}

double data_dailyStage::Get_RewardAmount(int lv, bool hasEtherPackage, float mult) const {
  // Level 0 pays nothing and stays out of the cache.
  if (lv == 0) return 0;
  // Rounding down comes last, after the package and mult. A reward of 7 with mult 1.5 pays 10, and
  // with the package 21, not 20.
  return std::floor(Get_LvInfo(lv).reward * (hasEtherPackage ? 2 : 1) * mult);
}

WorldEffectList data_dailyStage::Get_WorldEffects(int dateIndex) const {
  // The row may be null, and then the day has no world effects.
  const Codes* ofDay = InTurn(worldEffectTable, dateIndex);
  return ofDay ? data::character().Get_WorldEffects(*ofDay) : WorldEffectList();
}

const std::string& data_dailyStage::Get_unlockTask() const {
  return data::unlockInfo().ConditionOf("dailyStage").unlockTask;
}

int data_dailyStage::Get_unlockProgress() const { return data::unlockInfo().ConditionOf("dailyStage").unlockProgress; }

// Takes its turn from the same number and table size as GetRewardItem, so a marked day and the
// gems paid should agree.
int data_dailyReward::GetRewardingDateIndex(int Dday) const { return TurnOf(Dday, gemReward.size()); }

RewardItem_Dynamic data_dailyReward::GetRewardItem(int Dday) const {
  RewardItem_Dynamic reward;
  // Without a row for the day the reward is returned empty.
  if (const int* gems = InTurn(gemReward, Dday)) reward.AddCurrency("normal_gem", *gems);
  return reward;
}

const engine::Sprite* data_dailyBossS1::StageInfo::Get_StageCard() const { return Icon("stageCard.s1.", bossName); }

int data_dailyBossS1::Get_maxStageLevel() { return data::global().dailyBossS1_maxStageLevel; }
int data_dailyBossS1::Get_tryReward_boxAmount() { return data::global().dailyBossS1_tryReward_boxAmount; }
int data_dailyBossS1::Get_clearReward_boxAmount() { return data::global().dailyBossS1_clearReward_boxAmount; }
int data_dailyBossS1::Get_clearReward_gemAmount() { return data::global().dailyBossS1_clearReward_gemAmount; }
int data_dailyBossS1::Get_clearReward_heroAmount() { return data::global().dailyBossS1_clearReward_heroAmount; }
int data_dailyBossS1::Get_clearReward_townAmount() { return data::global().dailyBossS1_clearReward_townAmount; }

int data_dailyBossS1::Get_clearReward_collectionAmount(int monsterLv) {
  return CollectionAmountAt(static_cast<float>(monsterLv), 55);
}

std::vector<data_dailyBossS1::StageInfo> data_dailyBossS1::Get_StageInfoList(int currentDateIndex) const {
  std::vector<StageInfo> stages;
  // One generator serves the whole list, so the draws depend on their order: an extra draw, or
  // another order of bosses, changes the effects of those that follow.
  DRandom random(currentDateIndex);
  // The day sets which boss opens the list; the rest follow in dictionary order. With bosses A, B
  // and C and a start at 1, the list is B, C, A.
  auto boss = std::next(stageInfoElementDic.begin(), TurnOf(currentDateIndex, stageInfoElementDic.size()));
  while (stages.size() < stageInfoElementDic.size()) {
    const auto& [bossName, info] = *boss;
    // A boss with no effect to draw gets an empty code and still takes its place in the list.
    const std::string* effect = ItemAt(info.worldEffects, random.Next(0, static_cast<int>(info.worldEffects.size())));
    stages.push_back({bossName, info.floorStyle, effect ? *effect : ""});
    // Going back to the start lets the loop give each boss once, wherever it began.
    if (++boss == stageInfoElementDic.end()) boss = stageInfoElementDic.begin();
  }
  return stages;
}

std::optional<data_dailyBossS1::StageInfo> data_dailyBossS1::Get_StageInfo(int stageLv, int currentDateIndex) const {
  const std::vector<StageInfo> stages = Get_StageInfoList(currentDateIndex);
  if (stages.empty()) return {};
  // The empty list was ruled out above, so the pointer is used untested. It points into the local
  // list, hence the copy.
  return *InTurn(stages, stageLv);
}
