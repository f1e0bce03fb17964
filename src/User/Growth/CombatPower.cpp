/*
 * Rates heroes and monsters on one scale of power and turns a power back into a monster level. The
 * hero side gathers the player's current stats and passes them to a raw formula that needs no
 * player. The monster side depends on the level alone, so a level can be found by search:
 * Get_MonsterLv_FromCombatPower_BinarySearch brackets the target and NearestLevel closes in. Both
 * sides read the gold level table through GoldStat, which throws when a row is missing.
 */
#include "User/Growth/CombatPower.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Hero.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/BigNumToString.h"

using CombatPower = UserData::CombatPower;
using StatType = UserData::GlobalStat::StatType;

namespace {

float GoldStat(std::string_view line, int lv) {
  const auto* row = data::goldLv().Get_element(line);
  if (row) return row->Get_LvInfo(lv).stat;
  engine::LogError("Null err for lv ", lv);
  throw std::runtime_error(engine::Concat("the gold level table has no row ", line));
}

// The shared answer for a target that is not a number, a cap below 1, or a target weaker than
// level 1.
int SmallestLevel() {
  engine::LogWarning("Too small targetCp value! Returning Min lv cap(1).");
  return 1;
}

// Between two levels whose powers enclose the target.
int NearestLevel(int cap, float target, int low, int high) {
  for (;;) {
    const int mid = (low + high) / 2;
    const float atMid = CombatPower::Get_MonsterCombatPower_Raw(mid);
    if (atMid == target) return mid;

    // At level 1 and at the cap, the missing neighbour is replaced by the edge level itself.
    const int up = std::clamp(mid + 1, 1, cap), down = std::clamp(mid - 1, 1, cap);
    const float atUp = CombatPower::Get_MonsterCombatPower_Raw(up),
                atDown = CombatPower::Get_MonsterCombatPower_Raw(down);
    if (atUp >= target && atDown < target) {
      const float toUp = std::abs(atUp - target), toDown = std::abs(target - atDown);
      const float least = std::min({toUp, std::abs(target - atMid), toDown});
      // With powers 10, 20 and 30, a target of 24 picks the middle, 4 away. For 25 the middle and
      // upper levels tie and the upper wins; a tie with the lower one goes to the lower.
      return least == toDown ? down : least == toUp ? up : mid;
    }

    // The bound moves to the middle itself, not past it, so the target stays enclosed. A bound
    // that is already there would never move again, so the search ends.
    int& bound = atMid >= target ? high : low;
    if (bound == mid) return atMid >= target ? low : high;  // the bounds did not enclose it after all
    bound = mid;
  }
}

}  // namespace

// Averages a damage and a health product. Stats enter as 1 plus their value, so a stat of zero
// changes nothing: with all at zero and a collection multiplier of 1 the power is 1. An
// attackSpeed of 0.5 then raises damage to 1.4, and the power to 1.2. attackPower scales both
// products.
float CombatPower::Get_HeroCombatPower_Raw(int rank, int goldLv_damage, int goldLv_hp, float skinStat,
                                           const GlobalStat::StatDictionary& statDic, float collectionCombatPowerMult) {
  const auto stat = [&statDic](std::string_view code) { return statDic.Get_statAmount(code); };
  const float rankMult = data::global().Get_RankStatMult(rank) + 1;
  const float attack = stat("miningLv.attackPower") + 1;

  const float damage = (GoldStat("damage", goldLv_damage) + 1) * (skinStat + 1) * rankMult *
                       (0.8f * stat("miningLv.attackSpeed") + 1) * (0.8f * stat("miningLv.critical") + 1) *
                       (stat("miningLv.miningDamage") + 1) * attack;
  const float health = (GoldStat("hp", goldLv_hp) + 1) * (skinStat + 1) * rankMult *
                       (0.8f * (5 * stat("miningLv.hpRegen") + stat("miningLv.shield")) + 1) *
                       (stat("miningLv.miningHp") + 1) * attack * (statDic.Get_collection_total(StatType::hp) + 1);
  return ((statDic.Get_collection_total(StatType::damage) + 1) * damage + health) * collectionCombatPowerMult * 0.5f;
}

float CombatPower::Get_HeroCombatPower(const data_character_element_hero* hero) const {
  const auto& stats = root->globalStat->Get_StatDic();
  return Get_HeroCombatPower_Raw(root->hero->Get_element(hero)->rank, root->goldLv->Get_element("damage")->lv,
                                 root->goldLv->Get_element("hp")->lv, root->globalStat->Get_skinStat_total(), stats,
                                 root->collection->Get_IncreaseCombatPower(hero));
}

float CombatPower::Get_HeroAverageCombatPower() const {
  std::vector<const data_character_element_hero*> heroes;
  for (const auto* hero : root->hero->Get_unlockedHeroList()) heroes.push_back(hero->myData);
  return Get_HeroAverageCombatPower(heroes);
}

float CombatPower::Get_HeroAverageCombatPower(std::span<const data_character_element_hero* const> heroes) const {
  float sum = 0, count = 0;
  for (const auto* hero : heroes) {
    // Empty slots are left out of the count too, so they do not lower the average.
    if (!hero) continue;
    sum += Get_HeroCombatPower(hero);
    ++count;
  }
  // Without heroes the average is 0 instead of a division by zero.
  return count > 0 ? sum / count : 0;
}

float CombatPower::Get_MonsterCombatPower_Raw(int lv) {
  const auto& global = data::global();
  // The integer division moves the rank up every five levels: level 4 has rank 1, level 5 rank 2
  // and level 12 rank 3.
  return (global.Get_RankStatMult(lv / 5 + 1) + 1) * global.Get_monster_statMult(lv) * (GoldStat("damage", lv) + 1);
}

int CombatPower::Get_MonsterLv_FromCombatPower(float combatPower) {
  // The -1 means that no upper level is known, which selects the doubling search.
  return Get_MonsterLv_FromCombatPower_BinarySearch(data::global().monster_lv_max, combatPower, 1, -1);
}

int CombatPower::Get_MonsterLv_FromCombatPower_BinarySearch(int levelCap, float targetCP, int lvMin, int lvMax) {
  // A NaN compares false with everything, so without this test the doubling below would run on to
  // the cap and return it.
  if (std::isnan(targetCP) || levelCap < 1) return SmallestLevel();
  int low = std::clamp(lvMin, 1, levelCap);
  if (lvMax > -1) return NearestLevel(levelCap, targetCP, low, std::clamp(lvMax, low, levelCap));

  // Doubles the level until its power passes the target, then searches the last step. A target
  // between levels 5 and 6 tries 1, 2, 4 and 8, and goes on between 4 and 8. The cap is tested
  // last, once its power is known to be too small.
  for (;; low = std::min(low * 2, levelCap)) {
    const float power = Get_MonsterCombatPower_Raw(low);
    if (power == targetCP) return low;
    if (power > targetCP) return low == 1 ? SmallestLevel() : NearestLevel(levelCap, targetCP, low / 2, low);
    if (low == levelCap) {
      engine::LogWarning("Too large targetCp value! Returning Max lv cap(", levelCap, ").");
      return levelCap;
    }
  }
}

engine::Color CombatPower::Get_MonsterCombatPower_RelativeColor(float heroCombatPower, float monsterCombatPower) {
  // The rate is the monster's power over the hero's, so above 1 the monster is the stronger.
  return Get_RelativeColor(monsterCombatPower / heroCombatPower);
}

engine::Color CombatPower::Get_RelativeColor(float combatPower_relativeRate) {
  // Each limit belongs to the next band: a rate of exactly 1.4f is already orange.
  if (combatPower_relativeRate < 1.1f) return {1, 1, 1, 1};
  if (combatPower_relativeRate < 1.4f) return ColorPalette::GetColor("combatPower_yellow");
  if (combatPower_relativeRate < 1.7f) return ColorPalette::GetColor("combatPower_orange");
  if (combatPower_relativeRate < 2.0f) return ColorPalette::GetColor("combatPower_red");
  return ColorPalette::GetColor("combatPower_purple");
}

std::string CombatPower::Get_CombatPower_ToString(float combatPower) {
  // The factor of 10 applies to the text alone; comparisons and level searches work on the
  // unscaled power.
  return BigNumToString::ToString_BigNum(combatPower * 10);
}
