/*
 * Holds the balance numbers in two forms. The fields of data_global start at 0 and are listed by
 * name for loading, and rules read them through the shared data::global(). The numbers of
 * data_calculationConstants are fixed at compile time, and its curves need nothing but a level.
 * Gold level prices draw on both, so a change in either moves them.
 */
#pragma once

#include "Data/Rows.h"

// The balance constants that rules read by name. Times are seconds.
class data_global {
 public:
  static void Describe(engine::Class<data_global>& c);

  float Get_monster_statMult(int lv) const;
  // Needs no instance because it reads data::global() itself.
  static float Get_RankStatMult(int rank);

  // The price getters pair an amount from the fields below with the currency it is paid in.
  CurrencyAmount Get_NormalGachaPrice() const;
  CurrencyAmount Get_MiningStage_Refill_NeedCurrency() const;
  CurrencyAmount Get_DailyStage_Reset_NeedCurrency() const;
  // The price grows in proportion to targetAmount, and is clamped when it would outgrow an int.
  CurrencyAmount Get_DailyPurchase_Stamina_NeedCurrency(int targetAmount) const;
  CurrencyAmount Get_DailyPurchase_TimeSkip_NeedCurrency(int targetAmount) const;

  float monster_statMult_base = 0, monster_statMult_perLv = 0, rank_statMult_perLv = 0;
  int monster_lv_max = 0;

  float food_maxValue_base = 0, food_sellSpeed_base = 0;
  int food_timeSkipAmount = 0, food_timeSkipPrice_gem = 0, food_timeSkipPrice_stamina = 0;

  // The highest level of each kind that can be bought with gold. The gold level code reaches these
  // six through pointers to int members, so their type must stay int.
  int goldLv_max_damage = 0, goldLv_max_hp = 0, goldLv_max_food_sellSpeed = 0, goldLv_max_food_maxValue = 0;
  int goldLv_max_stamina_chargeSpeed = 0, goldLv_max_stamina_maxValue = 0;

  // stamina_goldPrice is the gold worth of one stamina. Raising it makes gold levels dearer and
  // lets one stamina pay for more dishes.
  int stamina_maxValue_base = 0, stamina_goldPrice = 0, stamina_free_maxValue = 0, stamina_buy_price = 0;
  int stamina_add_maxValue = 0;
  double stamina_needTime_base = 0, stamina_free_cooltime = 0;
  // stamina_package_speed_mult divides the base time when the pace of a dish is worked out, so it
  // must be given a value above 0.
  float stamina_package_num_mult = 0, stamina_package_speed_mult = 0;

  int gacha_normal_price = 0;
  float event_box_perHour = 0;
  int event_box_maxValue = 0, event_box_currencyValue = 0, event_currency_perGacha = 0, event_box_MaxAmountPerCode = 0;

  int fishing_baitMaxValue = 0, fishing_packageAddBaitMaxValue = 0, fishing_trapBaitMaxValue = 0;
  int fishing_package02AddBaitMaxValue = 0, fishing_package02AddTrapBaitMaxValue = 0;
  float fishing_autoSuccessRate = 0, fishing_waitTime_min = 0, fishing_waitTime_max = 0, fishing_autoWaitTime = 0;
  float fishing_fightTime_min = 0, fishing_fightTime_max = 0;

  int miningStage_maxFloor = 0, miningStage_fuel_MaxValue = 0, miningStage_fuel_needSeconds = 0;
  // The refill is paid in normal_timeSkip, as is the reset of the daily stage.
  int miningStage_package_mult = 0, miningStage_fuel_refill_needTimeSkip = 0, miningStage_fuel_refill_dailyLimit = 0;

  int sns_share_gem_rewardAmount = 0;
  float pet_exp_perHour = 0, pet_exp_max = 0;

  int dailyStage_maxLv = 0, dailyStage_baseHp = 0, dailyStage_rewardMultiplier = 0,
      dailyStage_timeSkip_needTimeSkip = 0;

  // Both needGem fields are the price of a single unit, in normal_gem.
  int dailyPurchase_staminaAdd_needGem = 0, dailyPurchase_staminaAdd_limit = 0;
  int dailyPurchase_timeSkip_needGem = 0, dailyPurchase_timeSkip_limit = 0;
  // The price getters leave these rates out, so whoever shows or charges a discounted price has to
  // apply them.
  float dailyPurchase_staminaAdd_discountRate = 0, dailyPurchase_timeSkip_discountRate = 0;

  int alchemy_pot_max = 0;
  double alchemy_pot_needTime = 0;

  int dailyBossS1_maxStageLevel = 0, dailyBossS1_tryReward_boxAmount = 0, dailyBossS1_clearReward_boxAmount = 0;
  int dailyBossS1_clearReward_gemAmount = 0, dailyBossS1_clearReward_heroAmount = 0;
  int dailyBossS1_clearReward_townAmount = 0;

  int weeklyBossWeapon_floor1_boxAmount = 0, weeklyBossWeapon_floor2_boxAmount = 0,
      weeklyBossWeapon_floor3_boxAmount = 0;
  int weeklyBossWeapon_floor4_boxAmount = 0, weeklyBossWeapon_floor5_boxAmount = 0,
      weeklyBossWeapon_floor6_boxAmount = 0;
  int weeklyBossS2_boss_boxAmount_1 = 0, weeklyBossS2_boss_boxAmount_2 = 0, weeklyBossS2_boss_boxAmount_3 = 0;
  int weeklyBossS2_boss_boxAmount_4 = 0, weeklyBossS2_cross_boxAmount = 0;

  float collection_refundRate = 0, s2_package_reward_mult = 0, s2_package_currency_mult = 0;
};

// The growth curves behind prices, rewards and monster health. Every step is a 32-bit float, in the order written.
struct data_calculationConstants {
  // This part of attack power grows in a straight line and the next one compounds; the curve
  // multiplies the two.
  static constexpr float attackPower_lv_add = 0.2f;
  static constexpr float attackPower_lv_mult = 0.01f;
  // Must stay above 1: the curve divides by its powers, and only growing powers make the hero
  // count level off.
  static constexpr float staminaCalc_pow = 1.016f;
  static constexpr float needHourPow = 0.003f;
  // Hours for each level before compounding, so level 1 takes 72 seconds.
  static constexpr float needHourMult = 0.02f;

  // This curve starts from level 1, while attack power starts from 1 at level 0.
  static float Get_PredictedHeroCount(int lv);
  static float Get_BaseAttackPower_ByLv(int lv);
  static float Get_NeedTime_toUpgrade(int lv);  // hours
};
