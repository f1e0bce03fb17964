#pragma once

#include "Data/Kinds.h"

// How much of one side's health is left, from 1 to 0. A side that never had any has 0.
class HPRateCalculatorBase {
 public:
  static float GetHeroLayerTotalHPNow(HeroLayer layer);
  static float GetHeroLayerTotalHPMax(HeroLayer layer);
  static float GetMonsterLayerTotalHPNow(MonsterLayer layer);

  virtual ~HPRateCalculatorBase() = default;
  virtual float GetHPRate() const = 0;
};

struct MainHeroHPRateCalculator final : HPRateCalculatorBase {
  float GetHPRate() const override;
  float totalHeroHPMax = GetHeroLayerTotalHPMax(HeroLayer::Main);
};

struct DefenceObjectHPRateCalculator final : HPRateCalculatorBase {
  float GetHPRate() const override;
  float totalDefenceObjHPMax = GetHeroLayerTotalHPMax(HeroLayer::DefenceObject);
};

// Counts whole monsters, also those still to come: only a death moves it.
struct NormalMonsterHPRateCalculator final : HPRateCalculatorBase {
  NormalMonsterHPRateCalculator();
  float GetHPRate() const override;
  float totalEnemyHPAmount, enemyHPAmountLeft;
};

struct WeaponMonsterHPRateCalculator final : HPRateCalculatorBase {
  WeaponMonsterHPRateCalculator();
  float GetHPRate() const override;
  float totalEnemyHPAmount;
};

struct BossHPRateCalculator final : HPRateCalculatorBase {
  float GetHPRate() const override;
};

// Stands in until the statistics are initialised.
struct EmptyHPRateCalculator final : HPRateCalculatorBase {
  float GetHPRate() const override;
};

// 0 where there is no whole.
inline float ShareOf(float part, float whole) { return whole > 0 ? part / whole : 0; }
