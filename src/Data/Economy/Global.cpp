/*
 * Works out what follows from the balance constants: multipliers that grow in a straight line with
 * level or rank, prices as a currency with its amount, and the curves of growth by level. The
 * multipliers and prices read the fields of data_global, while the curves use only the constants
 * fixed in data_calculationConstants. Get_RankStatMult is static and goes to the shared
 * data::global() itself; the other getters read the object they are called on.
 */
#include "Data/Economy/Global.h"

#include <cmath>

#include "Data/DataNumPairDic.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"

using namespace data::lookups;

RECORD_KEYS(data_global, monster_statMult_base, monster_statMult_perLv, rank_statMult_perLv, monster_lv_max,
            food_maxValue_base, food_sellSpeed_base, food_timeSkipAmount, food_timeSkipPrice_gem,
            food_timeSkipPrice_stamina, goldLv_max_damage, goldLv_max_hp, goldLv_max_food_sellSpeed,
            goldLv_max_food_maxValue, goldLv_max_stamina_chargeSpeed, goldLv_max_stamina_maxValue,
            stamina_maxValue_base, stamina_goldPrice, stamina_free_maxValue, stamina_buy_price, stamina_add_maxValue,
            stamina_needTime_base, stamina_free_cooltime, stamina_package_num_mult, stamina_package_speed_mult,
            gacha_normal_price, event_box_perHour, event_box_maxValue, event_box_currencyValue, event_currency_perGacha,
            event_box_MaxAmountPerCode, fishing_baitMaxValue, fishing_packageAddBaitMaxValue, fishing_trapBaitMaxValue,
            fishing_package02AddBaitMaxValue, fishing_package02AddTrapBaitMaxValue, fishing_autoSuccessRate,
            fishing_waitTime_min, fishing_waitTime_max, fishing_autoWaitTime, fishing_fightTime_min,
            fishing_fightTime_max, miningStage_maxFloor, miningStage_fuel_MaxValue, miningStage_fuel_needSeconds,
            miningStage_package_mult, miningStage_fuel_refill_needTimeSkip, miningStage_fuel_refill_dailyLimit,
            sns_share_gem_rewardAmount, pet_exp_perHour, pet_exp_max, dailyStage_maxLv, dailyStage_baseHp,
            dailyStage_rewardMultiplier, dailyStage_timeSkip_needTimeSkip, dailyPurchase_staminaAdd_needGem,
            dailyPurchase_staminaAdd_limit, dailyPurchase_timeSkip_needGem, dailyPurchase_timeSkip_limit,
            dailyPurchase_staminaAdd_discountRate, dailyPurchase_timeSkip_discountRate, alchemy_pot_max,
            alchemy_pot_needTime, dailyBossS1_maxStageLevel, dailyBossS1_tryReward_boxAmount,
            dailyBossS1_clearReward_boxAmount, dailyBossS1_clearReward_gemAmount, dailyBossS1_clearReward_heroAmount,
            dailyBossS1_clearReward_townAmount, weeklyBossWeapon_floor1_boxAmount, weeklyBossWeapon_floor2_boxAmount,
            weeklyBossWeapon_floor3_boxAmount, weeklyBossWeapon_floor4_boxAmount, weeklyBossWeapon_floor5_boxAmount,
            weeklyBossWeapon_floor6_boxAmount, weeklyBossS2_boss_boxAmount_1, weeklyBossS2_boss_boxAmount_2,
            weeklyBossS2_boss_boxAmount_3, weeklyBossS2_boss_boxAmount_4, weeklyBossS2_cross_boxAmount,
            collection_refundRate, s2_package_reward_mult, s2_package_currency_mult)

float data_global::Get_monster_statMult(int lv) const {
  // Level 1 has the base alone. With a base of 1 and 0.1 a level, level 11 gives 2.
  return monster_statMult_base + monster_statMult_perLv * static_cast<float>(lv - 1);
}

float data_global::Get_RankStatMult(int rank) {
  // There is no base term here, so rank 1 gives 0 and not 1. With 0.25 a rank, rank 3 gives 0.5.
  return data::global().rank_statMult_perLv * static_cast<float>(rank - 1);
}

CurrencyAmount data_global::Get_NormalGachaPrice() const { return {Currency("normal_gem"), gacha_normal_price}; }

CurrencyAmount data_global::Get_MiningStage_Refill_NeedCurrency() const {
  return {Currency("normal_timeSkip"), miningStage_fuel_refill_needTimeSkip};
}

CurrencyAmount data_global::Get_DailyStage_Reset_NeedCurrency() const {
  return {Currency("normal_timeSkip"), dailyStage_timeSkip_needTimeSkip};
}

CurrencyAmount data_global::Get_DailyPurchase_Stamina_NeedCurrency(int targetAmount) const {
  // Multiplied in 64 bits and only then clamped, since the product of two ints may not fit an int.
  // Three at 50 gems cost 150, and the discount rate is not taken off here.
  return {Currency("normal_gem"), ClampedAmount(int64_t{targetAmount} * dailyPurchase_staminaAdd_needGem)};
}

CurrencyAmount data_global::Get_DailyPurchase_TimeSkip_NeedCurrency(int targetAmount) const {
  // Follows the same rule as the stamina purchase: widen, multiply, clamp, and leave out the
  // discount.
  return {Currency("normal_gem"), ClampedAmount(int64_t{targetAmount} * dailyPurchase_timeSkip_needGem)};
}

float data_calculationConstants::Get_PredictedHeroCount(int lv) {
  // Level 1 gives exactly 2, since the power is 1 and the bracket is 0. The count then climbs ever
  // more slowly towards 11, with about 6.5 at level 45.
  return (1 - 1 / std::pow(staminaCalc_pow, static_cast<float>(lv - 1))) * 9 + 2;
}

float data_calculationConstants::Get_BaseAttackPower_ByLv(int lv) {
  const auto level = static_cast<float>(lv);
  // Level 0 gives exactly 1, which callers can subtract to get the gain alone. Level 10 gives 1.01
  // to the 10th, about 1.105, times 3, so about 3.31.
  return std::pow(1 + attackPower_lv_mult, level) * (level * attackPower_lv_add + 1);
}

float data_calculationConstants::Get_NeedTime_toUpgrade(int lv) {
  // Level 0 takes no time and level 1 takes 0.02 hours. At level 100 the straight part is 2 hours
  // and the compound part about 1.35, which makes about 2.7.
  return (static_cast<float>(lv) * needHourMult) * std::pow(1 + needHourPow, static_cast<float>(lv - 1));
}
