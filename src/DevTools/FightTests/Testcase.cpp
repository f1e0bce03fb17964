/*
 * Turns one row of a balancing table into a playable fight and keeps the outcome beside it. The
 * constructor works out the combat-power stats from the mining levels as given and clamps the ones
 * that reach the fight, so the two can differ. GetFightData then builds the fight on the clamped
 * levels, and SaveResult stores its figures along with both combat powers.
 */
#include "DevTools/FightTests/Testcase.h"

#include <algorithm>

#include "Data/Economy/GoldLv.h"
#include "Data/Economy/MiningLv.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Scenes/fight/core/SubOptions.h"
#include "User/Growth/CombatPower.h"
#include "Utilities/Text/Format.h"

namespace {

// Ties a mining line's code to its column through a pointer to member, so that one loop can read
// and clamp them all. The two flags are independent: moveSpeed reaches the fight but not the
// combat power, attackPower the reverse. A column without an entry here has no effect on either.
constexpr struct {
  std::string_view code;
  int TestcaseRow::*level;
  bool countsForPower = true, isLimited = true;  // only a limited one reaches the fight
} kTestedMiningLevels[] = {
    {"miningLv.attackSpeed", &TestcaseRow::mininglv_attackSpeed},
    {"miningLv.critical", &TestcaseRow::mininglv_critical},
    {"miningLv.hpRegen", &TestcaseRow::mininglv_hpRegen},
    {"miningLv.shield", &TestcaseRow::mininglv_shield},
    {"miningLv.moveSpeed", &TestcaseRow::mininglv_moveSpeed, false},
    {"miningLv.miningHp", &TestcaseRow::mininglv_miningHp},
    {"miningLv.miningDamage", &TestcaseRow::mininglv_miningDamage},
    {"miningLv.attackPower", &TestcaseRow::mininglv_attackPower, true, false},
};

}  // namespace

Testcase::Testcase(const TestcaseRow& row) : TestcaseRow(row) {
  // Gold levels are clamped before anything reads them, so fight and combat power see the same
  // value. They start at 1, mining levels at 0.
  goldlv_hp = std::clamp(goldlv_hp, 1, data_goldLv_element::GetGoldLvMax("hp"));
  goldlv_damage = std::clamp(goldlv_damage, 1, data_goldLv_element::GetGoldLvMax("damage"));

  DataNumPairDic<data_miningLv_element> givenLevels;
  for (const auto& mining : kTestedMiningLevels) {
    const data_miningLv_element* line = data::miningLv().Find(mining.code);
    int& level = this->*mining.level;
    // Must come before the clamp below, because the combat power goes by the level as given. With
    // a maximum of 50, a given 80 counts as 80 for the power and as 50 in the fight.
    if (line && mining.countsForPower) givenLevels[line] = level;
    if (mining.isLimited)
      level = std::clamp(level, 0, line ? data_miningLv_element::Debug_GetMiningLvMax(mining.code) : 1);
  }
  statDic = UserData::GlobalStat::Create_CustomStatDic(givenLevels, {});
}

std::shared_ptr<FightData> Testcase::GetFightData() const {
  // The two columns are joined into one id: "010" and "002" look up "010_002". The stage itself is
  // looked up only to make sure that it exists.
  const data_floorstyle_element* floor = data::floorstyle().Find(stage + "_" + style);
  if (!floor || !data::stage().Find(stage)) {
    engine::LogError("Test case ", rowNum, ": there is no floor ", stage, "_", style);
    return nullptr;
  }

  const StatDictionary stats = BuildMiningLvStat();
  FightData::Given given{.floorStyle = floor,
                         .heroCombatPower = GetHeroCombatPower(),
                         .monsterLv = monster_lv,
                         .heroDamageLv = goldlv_damage,
                         .heroHPLv = goldlv_hp,
                         .statDic = &stats,
                         .returnSceneInfo = {"outgame"},
                         .subOptions = std::make_shared<FightData::SubOptions_Debug>(),
                         .autoFightOptions = FightData::AutoFightOptions{heroAIUseSkillMode, defaultAtkTargetPriority,
                                                                         skillTargetPriority}};
  for (int i = 0; i < std::ssize(worldeffects); ++i) {
    const auto* row =
        worldeffects[i] == "1" ? data::character().Find(Format("worldeffect_countable_{0:000}", i)) : nullptr;
    // A place that is not "1", an unknown id and a row of another type all end as null here and
    // are skipped.
    if (const auto* effect = dynamic_cast<const data_character_element_worldeffect*>(row))
      given.worldEffects.push_back(effect);
  }
  for (const std::string& name : {hero_0, hero_1, hero_2, hero_3}) {
    const auto* hero = dynamic_cast<const data_character_element_hero*>(data::character().Find(name));
    // All heroes of a case share one rank and one skin multiplier. An unknown name leaves the
    // party smaller, and an empty party is only warned about.
    if (hero) given.heroes.push_back({hero, hero_rank, hero_skinmult});
  }
  if (given.heroes.empty()) engine::LogWarning("Heros list is EMPTY!");
  return std::make_shared<FightData>(std::move(given));
}

// A line that the table has no column for stands at level 0.
Testcase::StatDictionary Testcase::BuildMiningLvStat() const {
  StatDictionary stats;
  for (const data_miningLv_element* line : data::miningLv().list()) {
    int level = 0;
    for (const auto& mining : kTestedMiningLevels) {
      // attackPower is not limited, so it stays at level 0 here although the row has a column for
      // it.
      if (mining.isLimited && mining.code == line->statCode) level = this->*mining.level;
    }
    const std::optional<float> stat = line->Get_Stat(level);
    // A level without a stat is stored as 0, so each line of the data has an entry.
    stats.amounts[line->statCode] = stat.value_or(0);
    engine::LogInfo("MiningStat [", line->statCode, "] : lv ", level, ", stat ", stat ? engine::Concat(*stat) : "");
  }
  return stats;
}

void Testcase::SaveResult(float seconds, float heroHealth, float bossHealth, float damagePerSecond) {
  fightTime = seconds;
  heroHealthPercentage = heroHealth;
  bossHealthPercentage = bossHealth;
  heroDPS = damagePerSecond;
  // Both powers are worked out anew from the row, not taken from the fight.
  heroBattlePower = GetHeroCombatPower();
  enemyBattlePower = GetEnemyCombatPower();
}

float Testcase::GetHeroCombatPower() const {
  // The table holds a multiplier, the formula wants the bonus alone: 1.5 becomes 0.5, and 1 means
  // none.
  return UserData::CombatPower::Get_HeroCombatPower_Raw(hero_rank, goldlv_damage, goldlv_hp, hero_skinmult - 1, statDic,
                                                        1);
}

float Testcase::GetEnemyCombatPower() const { return UserData::CombatPower::Get_MonsterCombatPower_Raw(monster_lv); }
