#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

class fight_actor;
enum class StatusEffectType;

// The buffs and debuffs on one actor. Each coefficient combines its entries by a rule of its own (Stats.cpp has the
// table); totals are kept, so reading one costs nothing.
class fight_statinfo_coeffs {
 public:
  enum class CoeffName : uint8_t {
    AttackSpeedBuff,
    MoveSpeedBuff,
    AttackSpeedDebuff,
    MoveSpeedDebuff,
    DamageBuff,
    Defense_All,
    Defense_Default,
    Defense_Skill,
    Leech_Default_Amount,
    Critical,
    Defense_Base_Overwrite,
    MazeIcebossAttackSpeedDebuff,
    MazeIcebossMoveSpeedDebuff,
    S2bossAttackSpeedDebuff,
    S2bossMoveSpeedDebuff,
    DefaultAttackDamageBuff,
    SkillEffectivenessBuff,
    Hero003_Shield_DamageBuff,
    Hero007_Shield_DamageBuff,
    Hero004_Collection_MovespeedBuff,
    Hero002_Entangle_Weaken,
    Hero006_Taunt_DamageBuff,
    Hero006_Taunt_DefenseBuff,
    S2Collection_DamageBuff,
    S3ChocoMovespeedBuffFactor,
    S3ChocoMovespeedDebuffFactor,
    S3Boss000WarriorTotemAttackspeedBuff,
    S3Boss000WarriorTotemDamageBuff,
    S3Boss000DoctorAttackspeedBuff,
    S3Boss000DoctorDamageBuff,
    S3Collection_02_002_defaultAttackDamageBuff,
    S4Collection_02_001_defaultAttackDamageBuff,
    Epilogue_Paella_AttackSpeedDebuff,
    Epilogue_Paella_MoveSpeedDebuff,
  };
  static constexpr size_t kCount = static_cast<size_t>(CoeffName::Epilogue_Paella_MoveSpeedDebuff) + 1;

  // By the text that tables use. An unknown one is none, and an error the first time.
  static std::optional<CoeffName> Named(std::string_view text);
  static std::string_view TextOf(CoeffName name);

  fight_statinfo_coeffs() { Reset(); }

  void Reset();
  // Answers the id to remove it by.
  int AddCoeff(CoeffName coeffType, float coeff);
  // The same effect again replaces its value.
  void AddCoeff(CoeffName coeffType, StatusEffectType effectType, int statusEffectID, float coeff);
  void RemoveCoeff(CoeffName coeffType, int id);
  void RemoveCoeff(CoeffName coeffType, StatusEffectType effectType, int statusEffectID);
  void ClearCoeff(CoeffName coeffType);
  float GetStatCoeff(CoeffName type) const { return totals[static_cast<size_t>(type)]; }

 private:
  struct Entry {
    CoeffName name;
    StatusEffectType effectType;  // None for a plain entry
    int id;
    float value;
  };

  void CalculateCoeffTotal(CoeffName name);

  int _coeffID = 0;
  std::vector<Entry> entries;
  std::array<float, kCount> totals;
};
using CoeffName = fight_statinfo_coeffs::CoeffName;

// The levels that an actor's numbers are computed from. The kinds are in StatSets.h.
class fight_statinfo_lv {
 public:
  virtual ~fight_statinfo_lv() = default;

  virtual int DamageLv() const = 0;
  virtual int HPLv() const = 0;
  virtual int Rank() const = 0;
  virtual int WeaponLv() const { return 0; }
};

// An actor's numbers for one life, from its row, its levels and its coefficients. The kinds are in StatSets.h.
// The three defences multiply the damage that is taken: 1 lets all of it through.
class fight_stat {
 public:
  fight_stat(fight_actor& parent, std::unique_ptr<fight_statinfo_lv> statinfo_lv);
  virtual ~fight_stat() = default;

  virtual float AttackPower() const = 0;
  virtual float HPMax() const = 0;
  virtual float CriticalProbability() const = 0;
  virtual float Defense() const = 0;       // against every hit
  virtual float Hardening() const = 0;     // against default attacks
  virtual float SkillDefense() const = 0;  // against all other hits
  virtual float MoveSpeed() const = 0;
  virtual float AttackSpeed() const = 0;  // 1 is the usual pace
  virtual float AttackPowerMult() const = 0;

  // Before the coefficients.
  virtual float AttackPowerBase() const = 0;
  virtual float MoveSpeedBase() const = 0;
  virtual float AttackSpeedBase() const { return 1; }
  virtual float DefenseBase() const = 0;
  virtual float HardeningBase() const { return 1; }

  virtual void OnLevelChanged() {}

  const std::unique_ptr<fight_statinfo_lv> statinfo_lv;
  const fight_statinfo_coeffs& statinfo_coeffs;
  fight_actor& parent;

 protected:
  float Coeff(CoeffName name) const { return statinfo_coeffs.GetStatCoeff(name); }
};
