/*
 * These types turn an actor's data row, levels and running coefficients into the numbers a fight
 * reads. Each stat set derives from fight_stat, which owns one levels object and refers to the
 * actor's coefficients. Getters that depend on a coefficient multiply it in when they are called,
 * so a new buff shows at the next read without any refresh. Base numbers are kept in fields
 * instead, and the kinds that follow their level fill them again in OnLevelChanged. What only
 * attacks shares AttackOnlyStat, where everything but the attack power is a constant by default.
 */
#pragma once

#include "Scenes/fight/core/FightTypes.h"
#include "Scenes/fight/core/Stats.h"

// The kinds of levels and stat sets. An actor's InitializeStat makes one of each; a stat set that only one encounter
// has lives beside its monster.
class data_character_element;
class data_character_element_hero;
class data_character_element_monster;

// Set on whoever walks with the chocolate's flow.
inline const ActorVar<bool> s3_choco_movespeed_direction{"s3_choco_movespeed_direction"};

// Of the levels in this header only these override WeaponLv; the others answer the base's 0.
class fight_statinfo_lv_character_hero : public fight_statinfo_lv {
 public:
  explicit fight_statinfo_lv_character_hero(const data_character_element_hero* hero_data) : hero_data(hero_data) {}

  int DamageLv() const override;
  int HPLv() const override;
  int Rank() const override;
  int WeaponLv() const override;

 private:
  // Not owned, so the row must outlive this object.
  const data_character_element_hero* hero_data;
};

// The floor's level and rank, which may rise during a fight.
class fight_statinfo_lv_character_monster : public fight_statinfo_lv {
 public:
  int DamageLv() const override;
  // Health follows the damage level, so one rise moves both.
  int HPLv() const override { return DamageLv(); }
  int Rank() const override;
};
using fight_statinfo_lv_character_worldeffect = fight_statinfo_lv_character_monster;

// The party's levels, at rank 1.
class fight_statinfo_lv_character_spirit : public fight_statinfo_lv {
 public:
  int DamageLv() const override;
  int HPLv() const override;
  int Rank() const override { return 1; }
};
using fight_statinfo_lv_character_cream = fight_statinfo_lv_character_spirit;

// Levels that are fixed when the object is made. Nothing here can change them later, so a rise of
// the floor or of the party does not reach their owner.
class fight_statinfo_lv_character_object : public fight_statinfo_lv {
 public:
  fight_statinfo_lv_character_object(int DamageLv, int HPLv, int Rank)
      : _DamageLv(DamageLv), _HPLv(HPLv), _Rank(Rank) {}

  int DamageLv() const override { return _DamageLv; }
  int HPLv() const override { return _HPLv; }
  int Rank() const override { return _Rank; }

 private:
  int _DamageLv, _HPLv, _Rank;
};

// Of all that slows a hero only the worst counts, and nothing does under the cream's protection.
class fight_stat_hero : public fight_stat {
 public:
  fight_stat_hero(fight_actor_animate& hero_actor, const data_character_element_hero& hero_data);

  float AttackPower() const override;
  float HPMax() const override { return _HPMax; }
  float CriticalProbability() const override;
  float Defense() const override;
  // HardeningBase is not overridden here and stays 1, so the result is the coefficient alone.
  // Entries of 0.2 and 0.5 leave 0.8 * 0.5 = 0.4 of a default attack.
  float Hardening() const override { return HardeningBase() * Coeff(CoeffName::Defense_Default); }
  float SkillDefense() const override { return Coeff(CoeffName::Defense_Skill); }
  float MoveSpeed() const override;
  float AttackSpeed() const override;
  float AttackPowerMult() const override;
  float AttackPowerBase() const override { return _AttackPowerBase; }
  float MoveSpeedBase() const override { return _MoveSpeedBase; }
  float DefenseBase() const override;

 private:
  void SetupStat();
  float Slowed(float slow) const;

  float _AttackPowerBase = 0, _HPMax = 0, _DefenseBase = 1, _MoveSpeedBase = 0;
  bool isMelee = false;
  // Both are references, so the row and the actor must outlive the stat set.
  const data_character_element_hero& hero_data;
  fight_actor_animate& hero_actor;
};

class fight_stat_monster : public fight_stat {
 public:
  fight_stat_monster(fight_actor_animate& actor_monster, const data_character_element_monster& data_monster);

  float AttackPower() const override;
  float HPMax() const override { return _HPMax; }
  // Critical entries may still be added to a monster's coefficients, but this getter does not read
  // them.
  float CriticalProbability() const override { return 0; }
  float Defense() const override;
  float Hardening() const override { return HardeningBase() * Coeff(CoeffName::Defense_Default); }
  float SkillDefense() const override { return Coeff(CoeffName::Defense_Skill); }
  float MoveSpeed() const override;
  float AttackSpeed() const override;
  float AttackPowerMult() const override;
  float AttackPowerBase() const override { return _AttackPowerBase; }
  float MoveSpeedBase() const override { return _MoveSpeedBase; }
  float DefenseBase() const override { return _DefenseBase; }
  // It keeps its share of health when it grows, and its health when it shrinks.
  void OnLevelChanged() override;

 protected:
  // Protected, like the fields below, so that a derived stat set can build on the same numbers.
  void SetupStat();

  float _AttackPowerBase = 0, _HPMax = 0, _MoveSpeedBase = 0, _DefenseBase = 1;
  const data_character_element_monster& data_monster;
  fight_actor_animate& actor_monster;
};

// Numbers that are given, or read once from a row. Skills always hit it in full.
class fight_stat_object : public fight_stat {
 public:
  // The defaults are neutral: factors of 1 and no critical hits. Whoever fills this in needs to
  // name only what differs.
  struct Numbers {
    float HP = 1, AttackPower = 1, Defense = 1, Hardening = 1, CriticalProbability = 0, MoveSpeed = 1, AttackSpeed = 1;
  };
  using Levels = fight_statinfo_lv_character_object;

  fight_stat_object(fight_actor& actor, const Levels& levels, const Numbers& numbers);
  fight_stat_object(fight_actor& actor, const Levels& levels, const data_character_element& object_data,
                    float skinAttackPowerMult);

  // An AttackPower of 10 with one DamageBuff entry of 0.5 gives 10 * (1 + 0.5) = 15.
  // AttackPowerMult is not part of it, so whoever computes damage has to apply that one
  // separately.
  float AttackPower() const override { return base.AttackPower * Coeff(CoeffName::DamageBuff); }
  float HPMax() const override { return base.HP; }
  float CriticalProbability() const override { return base.CriticalProbability; }
  // Defence is the share that gets through: a base of 1 with a Defense_All entry of 0.25 gives
  // 0.75.
  float Defense() const override { return base.Defense * Coeff(CoeffName::Defense_All); }
  float Hardening() const override { return base.Hardening * Coeff(CoeffName::Defense_Default); }
  // Defense_Skill entries are ignored here, while heroes and monsters read them.
  float SkillDefense() const override { return 1; }
  float MoveSpeed() const override;
  float AttackSpeed() const override;
  float AttackPowerMult() const override { return skinAttackPowerMult; }
  float AttackPowerBase() const override { return base.AttackPower; }
  float MoveSpeedBase() const override { return base.MoveSpeed; }
  // Objects bring their own pace and hardening; the other stat sets of this header keep the
  // inherited 1.
  float AttackSpeedBase() const override { return base.AttackSpeed; }
  float DefenseBase() const override { return base.Defense; }
  float HardeningBase() const override { return base.Hardening; }

 private:
  // There is no OnLevelChanged here, so a change of level leaves these numbers as they were.
  Numbers base;
  float skinAttackPowerMult = 1;
};

// Of what only attacks, and can neither walk nor be hit. No coefficient moves it, so its bases are its numbers.
class AttackOnlyStat : public fight_stat {
 public:
  using fight_stat::fight_stat;

  float AttackPower() const override { return _AttackPower; }
  float HPMax() const override { return 1; }
  float CriticalProbability() const override { return 0; }
  float Defense() const override { return 1; }
  float Hardening() const override { return 1; }
  float SkillDefense() const override { return 1; }
  float MoveSpeed() const override { return 0; }
  float AttackSpeed() const override { return 1; }
  float AttackPowerMult() const override { return 1; }
  float AttackPowerBase() const override { return _AttackPower; }
  float MoveSpeedBase() const override { return 0; }
  float DefenseBase() const override { return 1; }

 protected:
  // The power is kept, not computed at each read. A derived kind therefore has to call this again
  // whenever its levels change.
  void ReadAttackPower(const data_character_element& row);

  // Stays 0, and hits for nothing, until a derived class fills it.
  float _AttackPower = 0;
};

// Keeps a reference to its row so that OnLevelChanged can read the power again under the new
// levels. The row must outlive it.
class fight_stat_spirit final : public AttackOnlyStat {
 public:
  fight_stat_spirit(fight_actor& actor, const data_character_element& data_spirit);
  void OnLevelChanged() override { ReadAttackPower(data_spirit); }

 private:
  const data_character_element& data_spirit;
};

// Works like the spirit's set, but has a multiplier of its own in place of the constant 1.
class fight_stat_worldeffect final : public AttackOnlyStat {
 public:
  fight_stat_worldeffect(fight_actor& actor, const data_character_element& data_worldeffect);
  float AttackPowerMult() const override;
  void OnLevelChanged() override { ReadAttackPower(data_worldeffect); }

 private:
  const data_character_element& data_worldeffect;
};

// As strong as the living party is on average.
class fight_stat_cream final : public AttackOnlyStat {
 public:
  // Takes no row, unlike the two sets above, since its power comes from the party.
  explicit fight_stat_cream(fight_actor& actor);
  void OnLevelChanged() override;
};
