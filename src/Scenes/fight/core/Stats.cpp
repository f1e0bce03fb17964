/*
 * Keeps an actor's coefficient entries and the total of each coefficient. A table indexed by
 * CoeffName gives every coefficient its text and the rule that combines its entries. Adding,
 * removing or clearing changes the entry list first and then computes the total of that one
 * coefficient anew, so GetStatCoeff is a plain array read. An entry is known by its coefficient,
 * effect type and id together, which lets plain entries and status effects share one list.
 */
#include "Scenes/fight/core/Stats.h"

#include <algorithm>
#include <set>
#include <string>

#include "Data/Skills/StatusEffect.h"
#include "Scenes/fight/actors/fight_actor.h"

namespace {

// How a coefficient's entries add up. Without any, the two products are 1 and the others 0.
enum class CoeffRule { CoeffMult_OnePlus, CoeffMult_OneMinus, CoeffPlus_ZeroBase, Coeff_Max, Coeff_Min };

// A row's position is its CoeffName value. The text is what Named looks for and need not match the
// enumerator: Leech_Default_Amount goes by "Leech_Default".
struct CoeffRow {
  std::string_view text;
  CoeffRule rule;
};

// In the order of CoeffName.
constexpr auto kCoeffRows = [] {
  using enum CoeffRule;
  // Two swapped rows would still compile and silently exchange the texts and rules of two
  // coefficients.
  return std::to_array<CoeffRow>({
      {"AttackSpeedBuff", Coeff_Max},
      {"MoveSpeedBuff", Coeff_Max},
      {"AttackSpeedDebuff", Coeff_Min},
      {"MoveSpeedDebuff", Coeff_Min},
      {"DamageBuff", CoeffMult_OnePlus},
      {"Defense_All", CoeffMult_OneMinus},
      {"Defense_Default", CoeffMult_OneMinus},
      {"Defense_Skill", CoeffMult_OneMinus},
      {"Leech_Default", CoeffPlus_ZeroBase},
      {"Critical", CoeffPlus_ZeroBase},
      {"BaseDefense_Overwrite", Coeff_Max},
      {"MazeIceboss_AttackSpeedDebuff", CoeffPlus_ZeroBase},
      {"MazeIceboss_MoveSpeedDebuff", CoeffPlus_ZeroBase},
      {"S2boss_AttackSpeedDebuff", CoeffPlus_ZeroBase},
      {"S2boss_MoveSpeedDebuff", CoeffPlus_ZeroBase},
      {"defaultAttackDamageBuff", CoeffPlus_ZeroBase},
      {"skillEffectivenessBuff", CoeffMult_OnePlus},
      {"Hero003_Shield_DamageBuff", Coeff_Max},
      {"Hero007_Shield_DamageBuff", Coeff_Max},
      {"Hero004_Collection_MovespeedBuff", Coeff_Max},
      {"Hero002_Entangle_Weaken", Coeff_Min},
      {"Hero006_Taunt_DamageBuff", Coeff_Max},
      {"Hero006_Taunt_DefenseBuff", Coeff_Max},
      {"S2Collection_DamageBuff", CoeffPlus_ZeroBase},
      {"S3ChocoMovespeedBuffFactor", CoeffPlus_ZeroBase},
      {"S3ChocoMovespeedDebuffFactor", CoeffPlus_ZeroBase},
      {"S3Boss000WarriorTotemAttackspeedBuff", CoeffPlus_ZeroBase},
      {"S3Boss000WarriorTotemDamageBuff", CoeffPlus_ZeroBase},
      {"S3Boss000DoctorAttackspeedBuff", CoeffPlus_ZeroBase},
      {"S3Boss000DoctorDamageBuff", CoeffPlus_ZeroBase},
      {"S3Collection_02_002_defaultAttackDamageBuff", CoeffPlus_ZeroBase},
      {"S4Collection_02_001_defaultAttackDamageBuff", CoeffPlus_ZeroBase},
      {"Epilogue_Paella_AttackSpeedDebuff", CoeffPlus_ZeroBase},
      {"Epilogue_Paella_MoveSpeedDebuff", CoeffPlus_ZeroBase},
  });
}();
// Checks the number of rows only, not their order.
static_assert(kCoeffRows.size() == fight_statinfo_coeffs::kCount);

// Coeff_Max and Coeff_Min answer 0 as well when nothing is entered, so a reader has to take 0 as
// no entry there, not as a factor.
float CoeffWithoutEntries(CoeffRule rule) {
  return rule == CoeffRule::CoeffMult_OnePlus || rule == CoeffRule::CoeffMult_OneMinus ? 1 : 0;
}

float CoeffWithEntry(CoeffRule rule, float total, float value, bool isFirst) {
  switch (rule) {
    case CoeffRule::CoeffMult_OnePlus: return total * (1 + value);
    // These are the defences: beyond 100 % a hit would heal.
    case CoeffRule::CoeffMult_OneMinus: return total * std::max(1 - value, 0.0f);
    case CoeffRule::CoeffPlus_ZeroBase: return total + value;
    case CoeffRule::Coeff_Max: return isFirst ? value : std::max(total, value);
    case CoeffRule::Coeff_Min: return isFirst ? value : std::min(total, value);
  }
  // Reached only by a value outside the enum; the total then passes unchanged.
  return total;
}

}  // namespace

std::optional<CoeffName> fight_statinfo_coeffs::Named(std::string_view text) {
  const auto row = std::ranges::find(kCoeffRows, text, &CoeffRow::text);
  if (row != kCoeffRows.end()) return static_cast<CoeffName>(row - kCoeffRows.begin());

  // Static, so a text is reported once per run and not once per actor or per effect.
  static std::set<std::string, std::less<>> reported;
  if (reported.emplace(text).second) LogError("There is no coefficient \"", text, "\"");
  return std::nullopt;
}

std::string_view fight_statinfo_coeffs::TextOf(CoeffName name) { return kCoeffRows[static_cast<size_t>(name)].text; }

// Ids start at 0 again, so an id handed out before a reset must not be used after it: it could
// remove a newer entry.
void fight_statinfo_coeffs::Reset() {
  _coeffID = 0;
  entries.clear();
  for (size_t i = 0; i < kCount; ++i) totals[i] = CoeffWithoutEntries(kCoeffRows[i].rule);
}

// Plain entries carry StatusEffectType::None and a number from one counter that all coefficients
// share. The first call answers 0, the next 1, whatever their coefficients.
int fight_statinfo_coeffs::AddCoeff(CoeffName coeffType, float coeff) {
  AddCoeff(coeffType, StatusEffectType::None, _coeffID, coeff);
  return _coeffID++;
}

// Removing first keeps the key unique, so a refreshed effect does not stack with itself. A
// DamageBuff going from 0.3 to 0.5 then gives 1.5, not 1.3 * 1.5 = 1.95.
void fight_statinfo_coeffs::AddCoeff(CoeffName coeffType, StatusEffectType effectType, int statusEffectID,
                                     float coeff) {
  RemoveCoeff(coeffType, effectType, statusEffectID);
  entries.push_back({coeffType, effectType, statusEffectID, coeff});
  CalculateCoeffTotal(coeffType);
}

void fight_statinfo_coeffs::RemoveCoeff(CoeffName coeffType, int id) {
  RemoveCoeff(coeffType, StatusEffectType::None, id);
}

// All three parts of the key must match. Without a match nothing changes, so removing the same
// entry twice does no more than removing it once.
void fight_statinfo_coeffs::RemoveCoeff(CoeffName coeffType, StatusEffectType effectType, int statusEffectID) {
  const auto matches = [&](const Entry& entry) {
    return entry.name == coeffType && entry.effectType == effectType && entry.id == statusEffectID;
  };
  if (std::erase_if(entries, matches) > 0) CalculateCoeffTotal(coeffType);
}

// Takes out entries of status effects too. When such an effect ends later, its own removal finds
// nothing.
void fight_statinfo_coeffs::ClearCoeff(CoeffName coeffType) {
  std::erase_if(entries, [coeffType](const Entry& entry) { return entry.name == coeffType; });
  CalculateCoeffTotal(coeffType);
}

// Starts from nothing each time instead of undoing one entry. A maximum or minimum does not tell
// what the next best entry was, and a product that reached 0 cannot be divided back.
void fight_statinfo_coeffs::CalculateCoeffTotal(CoeffName name) {
  const CoeffRule rule = kCoeffRows[static_cast<size_t>(name)].rule;
  float total = CoeffWithoutEntries(rule);
  bool isFirst = true;
  for (const Entry& entry : entries) {
    if (entry.name == name) total = CoeffWithEntry(rule, total, entry.value, std::exchange(isFirst, false));
  }
  totals[static_cast<size_t>(name)] = total;
}

// The coefficients belong to the actor and are only referred to, so the actor must outlive its
// stat set. Inside the parentheses statinfo_lv is the parameter, which is moved from here.
fight_stat::fight_stat(fight_actor& parent, std::unique_ptr<fight_statinfo_lv> statinfo_lv)
    : statinfo_lv(std::move(statinfo_lv)), statinfo_coeffs(parent.statinfo_coeffs), parent(parent) {}
