/*
 * Works out which share of health is left to the heroes, the defence objects and the enemies. Each
 * working calculator divides a current amount by a whole through ShareOf. The whole is taken when
 * the calculator is built, so its actors must stand by then; only the boss's is read anew on each
 * call.
 */
#include "Scenes/fight/ui/statistics/HPRates.h"

#include "Data/Stages/FloorStyle.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"

namespace {

float HealthOf(const Actors& actors) {
  float sum = 0;
  for (const fight_actor_animate* actor : actors) sum += actor->hpNow();
  return sum;
}

// Of every monster that the floor's waves list.
float DesignedEnemyHP() {
  // Uses the fight's monster level, rank and multiplier, so the sum is known before anything
  // spawns. Two entries of a monster with 100 health add 200; an entry without monster data adds
  // nothing.
  const FightData& fight = *fight_manager::ins->fightData;
  if (!fight.floorStyle) return 0;
  float sum = 0;
  for (const data_wave_element& wave : fight.floorStyle->waves) {
    for (const data_fightpattern_element& pattern : wave.patterns) {
      for (const data_fightspawninfo_element& spawn : pattern.spawn_infos) {
        const data_character_element_monster* monster = spawn.monster_data();
        if (monster) sum += monster->Get_hp(fight.monsterLv, fight.monsterRank(), fight.monsterAttackPowerMult());
      }
    }
  }
  return sum;
}

}  // namespace

float HPRateCalculatorBase::GetHeroLayerTotalHPNow(HeroLayer layer) {
  return HealthOf(fight_manager::ins->actors->GetHeroesOfLayer(layer));
}

float HPRateCalculatorBase::GetHeroLayerTotalHPMax(HeroLayer layer) {
  float sum = 0;
  for (const auto* hero : fight_manager::ins->actors->GetHeroesOfLayer(layer)) sum += hero->hpHandler->hp_max();
  return sum;
}

float HPRateCalculatorBase::GetMonsterLayerTotalHPNow(MonsterLayer layer) {
  return HealthOf(fight_manager::ins->actors->GetMonstersOfLayer(layer));
}

float MainHeroHPRateCalculator::GetHPRate() const {
  // The whole stays as it was at the start: of heroes with 100 and 300, 100 health left gives
  // 0.25.
  return ShareOf(GetHeroLayerTotalHPNow(HeroLayer::Main), totalHeroHPMax);
}

float DefenceObjectHPRateCalculator::GetHPRate() const {
  return ShareOf(GetHeroLayerTotalHPNow(HeroLayer::DefenceObject), totalDefenceObjHPMax);
}

// The second member copies the first, which works because totalEnemyHPAmount is declared before
// enemyHPAmountLeft.
NormalMonsterHPRateCalculator::NormalMonsterHPRateCalculator()
    : totalEnemyHPAmount(DesignedEnemyHP()), enemyHPAmountLeft(totalEnemyHPAmount) {}

float NormalMonsterHPRateCalculator::GetHPRate() const {
  const data_floorstyle_element* floor = fight_manager::ins->fightData->floorStyle;
  // Boss floors answer 0, and fight_statistics does not count their monsters here either.
  return floor && floor->isBoss ? 0 : ShareOf(enemyHPAmountLeft, totalEnemyHPAmount);
}

WeaponMonsterHPRateCalculator::WeaponMonsterHPRateCalculator() : totalEnemyHPAmount(DesignedEnemyHP()) {}

float WeaponMonsterHPRateCalculator::GetHPRate() const {
  // The part covers the monsters now in the layer, the whole all that the waves list.
  return ShareOf(GetMonsterLayerTotalHPNow(MonsterLayer::Stage), totalEnemyHPAmount);
}

float BossHPRateCalculator::GetHPRate() const {
  const auto* boss = fight_manager::ins->actors->Get_firstBoss();
  // Without a boss in the roster the answer is 0.
  return boss ? ShareOf(boss->hpNow(), boss->hpHandler->hp_max()) : 0;
}

float EmptyHPRateCalculator::GetHPRate() const {
  LogError("Using Empty Calculator. Something is wrong!");
  return 0;
}
