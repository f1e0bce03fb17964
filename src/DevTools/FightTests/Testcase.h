#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Scenes/fight/core/FightData.h"
#include "User/Growth/GlobalStat.h"

// What a balancing table says of one fight.
struct TestcaseRow {
  int rowNum = 0;
  std::string stage, style;               // the floor style is <stage>_<style>
  std::vector<std::string> worldeffects;  // "1" at place i adds the countable world effect i
  int monster_lv = 1;
  std::string hero_0, hero_1, hero_2, hero_3;
  int goldlv_hp = 1, goldlv_damage = 1;
  int mininglv_attackSpeed = 0, mininglv_critical = 0, mininglv_hpRegen = 0, mininglv_shield = 0,
      mininglv_moveSpeed = 0, mininglv_miningHp = 0, mininglv_miningDamage = 0, mininglv_attackPower = 0;
  int hero_rank = 1;
  float hero_skinmult = 1;
  FightAutoAI::HeroAIUseSkillMode heroAIUseSkillMode{};
  FightAutoAI::AutoAITargetPriority defaultAtkTargetPriority{}, skillTargetPriority{};
};

// Such a row with its levels held to what the game has, and what came of its fight.
class Testcase : public TestcaseRow {
 public:
  using StatDictionary = UserData::GlobalStat::StatDictionary;

  explicit Testcase(const TestcaseRow& row);
  virtual ~Testcase() = default;

  // None, and an error, when its stage or floor style does not exist.
  virtual std::shared_ptr<FightData> GetFightData() const;
  StatDictionary BuildMiningLvStat() const;
  void SaveResult(float fightTime, float heroHealthPercentage, float bossHealthPercentage, float heroDPS);
  float GetHeroCombatPower() const;
  float GetEnemyCombatPower() const;

  StatDictionary statDic;  // for the combat power: by the levels as they were given
  float fightTime = 0, heroHealthPercentage = 0, bossHealthPercentage = 0, heroDPS = 0;
  float heroBattlePower = 0, enemyBattlePower = 0;
};
