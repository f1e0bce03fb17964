/*
 * Works out the fight numbers of heroes, monsters, objects, spirits, world effects and cream. Base
 * values come from data rows by level and rank when a set is built. Heroes, monsters and objects
 * apply their coefficients on reading, so a buff counts at once, while the attack-only sets store
 * a finished attack power that stays until it is worked out again. Defence is kept as the share of
 * damage let through, so a smaller number protects better. The fight_manager and its fight data
 * must exist before a set is built.
 */
#include "Scenes/fight/core/StatSets.h"

#include <algorithm>

#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/GlobalStat.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"

namespace {

// These are looked up where they are used. The boss reduction is the one read during setup, so a
// change to it waits for the next SetupStat.
const GlobalStat kHpBonusDamageBuffRate{"collection_s3_02_003.global.hpBonusDamageBuffRate"};
const GlobalStat kHpBonusThreshold{"collection_s3_02_003.global.hpBonusThreshold"};
const GlobalStat kMeleeMovespeedBuff{"collection_epilogue_02_007.global.meleeMovespeedBuff"};
const GlobalStat kBossHpReductionRate{"collection_s3_02_001.global.bossHpReductionRate"};
const GlobalStat kMiningCritical{"miningLv.critical"};
const GlobalStat kMiningMoveSpeed{"miningLv.moveSpeed"};
const GlobalStat kMiningAttackSpeed{"miningLv.attackSpeed"};

const FightData& StatsFightData() { return *fight_manager::ins->fightData; }
bool StatsAreForTestMode() { return fight_manager::ins->isTestMode(); }

// A defence above 100 % stops all damage, and heals nothing.
float DamageLetThrough(float factor) { return std::max(factor, 0.0f); }

}  // namespace

// Test mode pins heroes to level 1, rank 1, weapon level 0 and a skin multiplier of 1, so their
// numbers do not depend on the levels in the fight data.
int fight_statinfo_lv_character_hero::DamageLv() const {
  return StatsAreForTestMode() ? 1 : StatsFightData().heroDamageLv;
}
int fight_statinfo_lv_character_hero::HPLv() const { return StatsAreForTestMode() ? 1 : StatsFightData().heroHPLv; }
// Looked up for this hero's own row, whereas the levels are shared by all heroes.
int fight_statinfo_lv_character_hero::Rank() const {
  return StatsAreForTestMode() ? 1 : StatsFightData().hero_rank(hero_data);
}
int fight_statinfo_lv_character_hero::WeaponLv() const {
  return StatsAreForTestMode() ? 0 : StatsFightData().heroWeaponLv;
}

int fight_statinfo_lv_character_monster::DamageLv() const { return StatsFightData().monsterLv; }
int fight_statinfo_lv_character_monster::Rank() const { return StatsFightData().monsterRank(); }

// Spirits grow with the heroes' levels, and unlike heroes they read them in test mode too.
int fight_statinfo_lv_character_spirit::DamageLv() const { return StatsFightData().heroDamageLv; }
int fight_statinfo_lv_character_spirit::HPLv() const { return StatsFightData().heroHPLv; }

fight_stat_hero::fight_stat_hero(fight_actor_animate& hero_actor, const data_character_element_hero& hero_data)
    : fight_stat(hero_actor, std::make_unique<fight_statinfo_lv_character_hero>(&hero_data)),
      hero_data(hero_data),
      hero_actor(hero_actor) {
  SetupStat();
}

void fight_stat_hero::SetupStat() {
  const int rank = statinfo_lv->Rank();
  // The qualified name fixes the call to this class, so it gives the same answer from the
  // constructor as later.
  const float mult = fight_stat_hero::AttackPowerMult();
  const IStatDictionary* statDic = StatsFightData().statDic.get();
  _AttackPowerBase = hero_data.Get_damage(statinfo_lv->DamageLv(), rank, mult, statDic);
  _MoveSpeedBase = hero_data.Get_moveSpeed_rank(rank);
  _HPMax = hero_data.Get_hp(statinfo_lv->HPLv(), rank, mult, statDic);
  // A defence of 0.3 is stored as 0.7, the share of damage that gets through.
  _DefenseBase = 1 - hero_data.Get_defense(rank);
  isMelee = hero_data.IsMeleeHero();
}

float fight_stat_hero::AttackPowerMult() const {
  return StatsAreForTestMode() ? 1 : StatsFightData().hero_skinAttackPowerMult(&hero_data);
}

float fight_stat_hero::AttackPower() const {
  using enum CoeffName;
  // DamageBuff is a plain factor, neutral at 1; the others are additions, neutral at 0. Base 100
  // with DamageBuff 1.2 and one shield buff of 0.5 gives 180.
  const float power = AttackPowerBase() * Coeff(DamageBuff) * (1 + Coeff(Hero003_Shield_DamageBuff)) *
                      (1 + Coeff(Hero007_Shield_DamageBuff)) * (1 + Coeff(Hero006_Taunt_DamageBuff)) *
                      (1 + Coeff(S2Collection_DamageBuff));
  // Applies only while the hero's share of health is at or above the threshold. A rate of 0.1
  // turns 180 into 198.
  const float whileHealthy = kHpBonusDamageBuffRate.Get();
  if (whileHealthy > 0 && hero_actor.hpNow() / HPMax() >= kHpBonusThreshold.Get()) return (1 + whileHealthy) * power;
  return power;
}

// The smaller share wins, so the overwrite can only strengthen a defence. A base of 0.7 less a
// taunt buff of 0.2 gives 0.5; an overwrite of 0.6 lets through 0.4 and is taken instead.
float fight_stat_hero::DefenseBase() const {
  return std::min(_DefenseBase - Coeff(CoeffName::Hero006_Taunt_DefenseBuff),
                  1 - Coeff(CoeffName::Defense_Base_Overwrite));
}

float fight_stat_hero::Defense() const { return DamageLetThrough(DefenseBase()) * Coeff(CoeffName::Defense_All); }

// The two chances add up, and the sum is held between 0 and 1: 0.7 and 0.5 make 1.
float fight_stat_hero::CriticalProbability() const {
  return std::clamp(kMiningCritical.Get() + Coeff(CoeffName::Critical), 0.0f, 1.0f);
}

// Slows are negative: -0.3 leaves a factor of 0.7. The cream buff cancels the slow alone; boosts
// are multiplied in by the callers.
float fight_stat_hero::Slowed(float slow) const {
  return hero_actor.Has(StatusEffectType::Cream_Protect_Buff) ? 1 : 1 + slow;
}

float fight_stat_hero::MoveSpeed() const {
  using enum CoeffName;
  const bool withTheFlow = parent.actor_variables.Get(s3_choco_movespeed_direction);
  // Slows do not stack; the lowest value, which is the strongest slow, counts alone: -0.2 and -0.5
  // leave half the speed. While the direction variable is set, the choco slow drops out and its
  // boost applies instead.
  const float slow =
      std::min({Coeff(MoveSpeedDebuff), Coeff(MazeIcebossMoveSpeedDebuff), Coeff(S2bossMoveSpeedDebuff),
                withTheFlow ? 0 : Coeff(S3ChocoMovespeedDebuffFactor), Coeff(Epilogue_Paella_MoveSpeedDebuff)});
  float boost = (1 + Coeff(MoveSpeedBuff)) * (withTheFlow ? 1 + Coeff(S3ChocoMovespeedBuffFactor) : 1);
  if (isMelee) boost *= 1 + std::max(kMeleeMovespeedBuff.Get(), 0.0f);
  return boost * (Slowed(slow) * MoveSpeedBase()) * (1 + Coeff(Hero004_Collection_MovespeedBuff)) *
         (1 + kMiningMoveSpeed.Get());
}

float fight_stat_hero::AttackSpeed() const {
  using enum CoeffName;
  // As with movement, only the strongest slow counts.
  const float slow = std::min({Coeff(AttackSpeedDebuff), Coeff(MazeIcebossAttackSpeedDebuff),
                               Coeff(S2bossAttackSpeedDebuff), Coeff(Epilogue_Paella_AttackSpeedDebuff)});
  return (1 + Coeff(AttackSpeedBuff)) * Slowed(slow) * AttackSpeedBase() * (1 + kMiningAttackSpeed.Get());
}

fight_stat_monster::fight_stat_monster(fight_actor_animate& actor_monster,
                                       const data_character_element_monster& data_monster)
    : fight_stat(actor_monster, std::make_unique<fight_statinfo_lv_character_monster>()),
      data_monster(data_monster),
      actor_monster(actor_monster) {
  SetupStat();
}

void fight_stat_monster::SetupStat() {
  const int rank = statinfo_lv->Rank();
  const float mult = fight_stat_monster::AttackPowerMult();
  _AttackPowerBase = data_monster.Get_damage(statinfo_lv->DamageLv(), rank, mult);
  _HPMax = data_monster.Get_hp(statinfo_lv->HPLv(), rank, mult);
  // Bosses alone lose this share: 1000 health at a rate of 0.1 becomes 900.
  if (data_monster.monsterType == MonsterType::Boss) _HPMax *= 1 - kBossHpReductionRate.Get();
  _DefenseBase = 1 - data_monster.Get_defense(rank);
  _MoveSpeedBase = data_monster.Get_moveSpeed_rank(rank);
}

// Keeps the share of health across a level change, so the ratio is taken before SetupStat replaces
// _HPMax. At 50 of 100 with a new maximum of 200, the monster gains 50 and stands at 100. A
// negative gain is dropped, so this never takes health away.
void fight_stat_monster::OnLevelChanged() {
  HPHandler& health = *actor_monster.hpHandler;
  const float ratio = health.hp_now / health.hp_max();
  SetupStat();
  const float gain = ratio * _HPMax - health.hp_now;
  if (gain > 0) health.RestoreHealth(gain);
}

float fight_stat_monster::AttackPowerMult() const { return StatsFightData().monsterAttackPowerMult(); }

float fight_stat_monster::AttackPower() const {
  using enum CoeffName;
  return (1 + Coeff(S3Boss000DoctorDamageBuff)) *
         ((1 + Coeff(S3Boss000WarriorTotemDamageBuff)) * (AttackPowerBase() * Coeff(DamageBuff)));
}

// Both factors are floored at 0 on their own, since two negative ones would multiply into a
// positive. A weaken value of -0.25 raises the damage taken by a quarter.
float fight_stat_monster::Defense() const {
  return DamageLetThrough(DefenseBase()) * Coeff(CoeffName::Defense_All) *
         DamageLetThrough(1 - Coeff(CoeffName::Hero002_Entangle_Weaken));
}

float fight_stat_monster::MoveSpeed() const {
  using enum CoeffName;
  const bool withTheFlow = parent.actor_variables.Get(s3_choco_movespeed_direction);
  const float boost = (1 + Coeff(MoveSpeedBuff)) * (withTheFlow ? 1 + Coeff(S3ChocoMovespeedBuffFactor) : 1);
  // Only the stronger of the two slows counts. No status effect is asked about here, so the cream
  // buff does not shield monsters.
  const float slow = std::min(Coeff(MoveSpeedDebuff), withTheFlow ? 0 : Coeff(S3ChocoMovespeedDebuffFactor));
  return MoveSpeedBase() * (boost * (1 + slow));
}

float fight_stat_monster::AttackSpeed() const {
  using enum CoeffName;
  // Here slow and boosts all multiply: -0.5 and +0.5 give 0.75, not 1.
  return (1 + Coeff(AttackSpeedDebuff)) * (1 + Coeff(AttackSpeedBuff)) *
         (1 + Coeff(S3Boss000WarriorTotemAttackspeedBuff)) * (1 + Coeff(S3Boss000DoctorAttackspeedBuff)) *
         AttackSpeedBase();
}

fight_stat_object::fight_stat_object(fight_actor& actor, const Levels& levels, const Numbers& numbers)
    : fight_stat(actor, std::make_unique<Levels>(levels)), base(numbers) {
  // The numbers are a copy, so the floor is applied once here and the caller's values stay as they
  // were.
  base.Defense = DamageLetThrough(base.Defense);
}

// Reads the row through `levels`, because the set's own level info does not exist until the other
// constructor has run. Fields of Numbers not named here, such as AttackSpeed, keep their defaults.
fight_stat_object::fight_stat_object(fight_actor& actor, const Levels& levels,
                                     const data_character_element& object_data, float skinAttackPowerMult)
    : fight_stat_object(actor, levels,
                        {.HP = object_data.Get_hp(levels.HPLv(), levels.Rank(), skinAttackPowerMult),
                         .AttackPower = object_data.Get_damage(levels.DamageLv(), levels.Rank(), skinAttackPowerMult),
                         .Defense = 1 - object_data.Get_defense(levels.Rank()),
                         .MoveSpeed = object_data.Get_moveSpeed_rank(levels.Rank())}) {
  // A constructor that delegates cannot initialize members in its list, so this is assigned
  // afterwards.
  this->skinAttackPowerMult = skinAttackPowerMult;
}

float fight_stat_object::MoveSpeed() const {
  return (1 + Coeff(CoeffName::MoveSpeedDebuff)) * (1 + Coeff(CoeffName::MoveSpeedBuff)) * base.MoveSpeed;
}

float fight_stat_object::AttackSpeed() const {
  return (1 + Coeff(CoeffName::AttackSpeedDebuff)) * (1 + Coeff(CoeffName::AttackSpeedBuff)) * base.AttackSpeed;
}

// The DamageBuff of this moment is multiplied into the stored value; a later change to it shows
// only when this runs again.
void AttackOnlyStat::ReadAttackPower(const data_character_element& row) {
  _AttackPower =
      row.Get_damage(statinfo_lv->DamageLv(), statinfo_lv->Rank(), AttackPowerMult()) * Coeff(CoeffName::DamageBuff);
}

fight_stat_spirit::fight_stat_spirit(fight_actor& actor, const data_character_element& data_spirit)
    : AttackOnlyStat(actor, std::make_unique<fight_statinfo_lv_character_spirit>()), data_spirit(data_spirit) {
  // By now the level info and the data row are in place. Called from a constructor, this cannot
  // reach an override in a derived class.
  OnLevelChanged();
}

fight_stat_worldeffect::fight_stat_worldeffect(fight_actor& actor, const data_character_element& data_worldeffect)
    : AttackOnlyStat(actor, std::make_unique<fight_statinfo_lv_character_worldeffect>()),
      data_worldeffect(data_worldeffect) {
  OnLevelChanged();
}

// World effects scale with the monsters' multiplier.
float fight_stat_worldeffect::AttackPowerMult() const { return StatsFightData().monsterAttackPowerMult(); }

fight_stat_cream::fight_stat_cream(fight_actor& actor)
    : AttackOnlyStat(actor, std::make_unique<fight_statinfo_lv_character_cream>()) {
  OnLevelChanged();
}

// Takes the mean of the living main heroes' attack power, their current buffs included: 100 and
// 200 give 150. It is a snapshot, so a hero who dies or gains a buff later changes nothing until
// the next call. With nobody alive the result is 0, which avoids dividing by zero.
void fight_stat_cream::OnLevelChanged() {
  const Actors party = fight_manager::ins->actors->GetMainHeroesAlive();
  float sum = 0;
  for (const fight_actor_animate* hero : party) sum += hero->stat->AttackPower();
  _AttackPower = party.empty() ? 0 : sum / static_cast<float>(party.size());
  LogInfo("Hero Avg AttackPower: ", _AttackPower);
}
