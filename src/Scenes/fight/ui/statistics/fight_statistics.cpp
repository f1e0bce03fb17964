/*
 * Collects damage, defence and healing by hero and skill while a fight runs, and answers the sums
 * asked of it. Initialize opens an attack and a defence record for each main hero; the Assign
 * methods find the record by the character's name and drop what has none. Hero totals are not
 * stored but added up from the skill entries on each call. The health rates come from calculators,
 * the enemies' one chosen by the floor and, where it is the plain one, adjusted by monster spawns
 * and deaths. Initialize must run before anything is fed, since it empties the records and
 * replaces the calculators.
 */
#include "Scenes/fight/ui/statistics/fight_statistics.h"

#include "Data/Stages/FloorStyle.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/ui/statistics/HPRates.h"
#include "Scenes/fight/ui/statistics/fight_ui_statistics.h"

namespace {

// A null actor, or one that is no character, gives an empty name, so callers need no check of
// their own. The view points into the character data and is not a copy.
std::string_view CodeOf(const fight_actor* actor) {
  const auto* character = dynamic_cast<const ICharacterActor*>(actor);
  return character ? character->data_character()->name : std::string_view();
}

// Damage without a skill is still kept. "Unknown" does not contain "default", so it counts as
// skill damage.
std::string_view NameOrUnknown(const fight_skill* skill) {
  return skill ? skill->skillName() : std::string_view("Unknown");
}

// Allocates only for a name's first use.
template <class T>
T& EntryOf(engine::NameMap<T>& entries, std::string_view name) {
  const auto found = entries.find(name);
  // Callers add to the result with +=, so a new entry has to start from 0.
  return found != entries.end() ? found->second : entries[std::string(name)];
}

// Case matters: "hero_default_1" counts as a default attack, "hero_Default_1" does not. This
// splits the damage amounts, while the hit counts go by isDefaultAttack().
bool IsNamedDefault(const std::string& skill_name) { return skill_name.find("default") != std::string::npos; }

// None unless that monster counts towards the plain rate of the enemies.
NormalMonsterHPRateCalculator* RateThatCounts(HPRateCalculatorBase* rate, fight_actor_animate* monster) {
  const fight_manager& fight = *fight_manager::ins;
  if (fight.fightData->floorStyle && fight.fightData->floorStyle->isBoss) return nullptr;
  // The roster must already hold the monster when its spawn is reported, and still hold it when
  // its death is.
  if (!fight.actors->GetMonstersOfLayer(MonsterLayer::Stage).contains(monster)) return nullptr;
  // Weapon and boss calculators fail this cast, so spawns and deaths leave them alone.
  return dynamic_cast<NormalMonsterHPRateCalculator*>(rate);
}

std::unique_ptr<HPRateCalculatorBase> EnemyRateOf(const data_floorstyle_element* floor) {
  const FloorType type = floor ? floor->floorType : FloorType::Normal;
  // Tested first, so a weapon floor keeps this calculator even when it is marked as a boss floor.
  if (type == FloorType::Weapon) return std::make_unique<WeaponMonsterHPRateCalculator>();
  if (floor && floor->isBoss && (type == FloorType::Normal || type == FloorType::DailyBossS1)) {
    return std::make_unique<BossHPRateCalculator>();
  }
  // Also taken by boss floors of the other types, where this calculator answers 0.
  return std::make_unique<NormalMonsterHPRateCalculator>();
}

}  // namespace

float fight_statistics::FloorDamageInfo::damageTotalAmount() const {
  // Each entry falls on exactly one side: 30 under "a_default" and 70 under "a_fire" give 30, 70
  // and a total of 100.
  return defaultAttackDamageTotalAmount() + skillDamageTotalAmount();
}

float fight_statistics::FloorDamageInfo::defaultAttackDamageTotalAmount() const {
  float sum = 0;
  for (const auto& [name, amount] : skillDamagePair) sum += IsNamedDefault(name) ? amount : 0;
  return sum;
}

float fight_statistics::FloorDamageInfo::skillDamageTotalAmount() const {
  float sum = 0;
  for (const auto& [name, amount] : skillDamagePair) sum += IsNamedDefault(name) ? 0 : amount;
  return sum;
}

void fight_statistics::FloorDamageInfo::AddDamage(std::string_view skill_name, float amount) {
  EntryOf(skillDamagePair, skill_name) += amount;
}

// The pointer to member picks which of the four amounts is added up, so one loop serves them all.
float fight_statistics::FloorDefensiveInfo::Sum(float DefensiveStatisticsInfo::*amount) const {
  float sum = 0;
  for (const auto& [name, info] : skillDefensivePair) sum += info.*amount;
  return sum;
}

float fight_statistics::FloorDefensiveInfo::totalAmount() const {
  // Healing is part of the total: 10 defence, 20 shield, 30 health and 5 healed make 65.
  // totalOriginalDamage is not.
  return defenceDecrementAmount() + shieldDecrementAmount() + healthDecrementAmount() + healAmount();
}

void fight_statistics::FloorDefensiveInfo::AddDecrementInfo(std::string_view skill_name, float defence, float shield,
                                                            float health) {
  DefensiveStatisticsInfo& info = EntryOf(skillDefensivePair, skill_name);
  info.defenceDecrementAmount += defence;
  info.shieldDecrementAmount += shield;
  info.healthDecrementAmount += health;
}

void fight_statistics::FloorDefensiveInfo::AddHealInfo(std::string_view skill_name, float heal) {
  // Heals and losses share one map, so a skill that does both has a single entry.
  EntryOf(skillDefensivePair, skill_name).healAmount += heal;
}

DESCRIBE(fight_statistics, Component, ui_statistics, ToggleUI);

// The getters use the calculators without a null check, so there must be one of each from the
// start.
fight_statistics::fight_statistics()
    : heroHPRateCalc(std::make_unique<EmptyHPRateCalculator>()),
      defenceObjHPRateCalc(std::make_unique<EmptyHPRateCalculator>()),
      enemyHPRateCalc(std::make_unique<EmptyHPRateCalculator>()) {}

fight_statistics::~fight_statistics() = default;

void fight_statistics::Initialize() {
  const data_floorstyle_element* floor = fight_manager::ins->fightData->floorStyle;
  // Leaves play_time to its default, which sets the clock back to 0.
  current_playtime_info = {floor ? floor->name : ""};
  hero_attackDamage_info_dict.clear();
  hero_defense_info_dict.clear();
  // The only place where hero records are made. Later lookups use Find, so a hero who is not among
  // the main heroes now stays without one.
  for (const fight_actor_animate* hero : fight_manager::ins->actors->GetMainHeroes()) {
    hero_attackDamage_info_dict[CodeOf(hero)].instigator = CodeOf(hero);
    hero_defense_info_dict[CodeOf(hero)].instigator = CodeOf(hero);
  }
  // These read the maximum health of the heroes at this moment, so the roster must be filled.
  heroHPRateCalc = std::make_unique<MainHeroHPRateCalculator>();
  enemyHPRateCalc = EnemyRateOf(floor);
  defenceObjHPRateCalc = std::make_unique<DefenceObjectHPRateCalculator>();
  ui_statistics->Initialize();
  skill_damage_info_dict.clear();
}

void fight_statistics::Frame() {
  const fight_manager* fight = fight_manager::ins;
  // Time grows only while the fight is playing, so the damage per second leaves out any other
  // time.
  if (fight && fight->IsPlaying()) current_playtime_info.play_time += fight->fight_deltaTime();
}

void fight_statistics::ToggleUI() { ui_statistics->GetNode().SetActive(!ui_statistics->GetNode().IsActiveSelf()); }

void fight_statistics::AssignHeroAttackDamageStatistics(const fight_actor* hero, const fight_skill* damaged_skill,
                                                        float damage_amount, bool isCritical) {
  FloorDamageInfo* record = hero_attackDamage_info_dict.Find(CodeOf(hero));
  if (!record) return;
  record->AddDamage(NameOrUnknown(damaged_skill), damage_amount);
  // The damage above counts for every skill, the hits below only for default attacks.
  if (!damaged_skill || !damaged_skill->isDefaultAttack()) return;
  ++record->defaultAttackCount;
  // Adds 1 for a critical hit and 0 otherwise, so this never exceeds defaultAttackCount.
  record->defaultAttackCriticalCount += isCritical;
}

void fight_statistics::AddSkillAttackDamageStatistics(std::string_view skillID, float damage) {
  // Not tied to a hero's record, so nothing is dropped here.
  EntryOf(skill_damage_info_dict, skillID) += damage;
}

void fight_statistics::AssignHeroDefenseDamageStatistics(const fight_actor* receiver, const fight_skill* damaged_skill,
                                                         float defenceDecrementAmount, float shieldDecrementAmount,
                                                         float healthDecrementAmount) {
  FloorDefensiveInfo* record = hero_defense_info_dict.Find(CodeOf(receiver));
  if (!record) return;
  record->AddDecrementInfo(NameOrUnknown(damaged_skill), defenceDecrementAmount, shieldDecrementAmount,
                           healthDecrementAmount);
}

void fight_statistics::AddHeroOriginalDamage(const fight_actor* receiver, float originalDamage) {
  if (auto* record = hero_defense_info_dict.Find(CodeOf(receiver))) record->totalOriginalDamage += originalDamage;
}

void fight_statistics::AssignHeroHealStatistics(const fight_actor* receiver, const fight_skill* damaged_skill,
                                                float healAmount) {
  FloorDefensiveInfo* record = hero_defense_info_dict.Find(CodeOf(receiver));
  if (record) record->AddHealInfo(NameOrUnknown(damaged_skill), healAmount);
}

void fight_statistics::OnStageMonsterSpawned(fight_actor_animate* monster) {
  auto* rate = RateThatCounts(enemyHPRateCalc.get(), monster);
  if (!rate) return;
  const float health = std::max(monster->hpHandler->hp_max(), 0.f);
  // Part and whole grow alike: with 100 of 400 left, a new monster of 100 makes it 200 of 500, and
  // the rate goes from 0.25 to 0.4.
  rate->totalEnemyHPAmount += health;
  rate->enemyHPAmountLeft += health;
}

void fight_statistics::OnStageMonsterDead(fight_actor_animate* monster) {
  auto* rate = RateThatCounts(enemyHPRateCalc.get(), monster);
  // Takes off the full maximum and leaves the whole as it is: 200 of 500 less 100 is 0.2. Each
  // death must be reported once, or it is taken off again.
  if (rate) rate->enemyHPAmountLeft -= monster->hpHandler->hp_max();
}

auto fight_statistics::AttacksOf(Hero data) const -> const FloorDamageInfo& {
  // Static, so that the returned reference outlives the call; it is shared by every hero without a
  // record.
  static const FloorDamageInfo kNone;
  const FloorDamageInfo* record = hero_attackDamage_info_dict.Find(data->name);
  return record ? *record : kNone;
}

auto fight_statistics::DefenceOf(Hero data) const -> const FloorDefensiveInfo& {
  static const FloorDefensiveInfo kNone;
  const FloorDefensiveInfo* record = hero_defense_info_dict.Find(data->name);
  return record ? *record : kNone;
}

float fight_statistics::GetHeroDefaultAttackDamageAmount(Hero data) const {
  return AttacksOf(data).defaultAttackDamageTotalAmount();
}

float fight_statistics::GetHeroSkillAttackDamageAmount(Hero data) const {
  return AttacksOf(data).skillDamageTotalAmount();
}

float fight_statistics::GetHeroTotalAttackDamageAmount(Hero data) const { return AttacksOf(data).damageTotalAmount(); }

int fight_statistics::GetHeroTotalDefaultAttackCount(Hero data) const { return AttacksOf(data).defaultAttackCount; }

int fight_statistics::GetHeroTotalDefaultAttackCriticalCount(Hero data) const {
  return AttacksOf(data).defaultAttackCriticalCount;
}

float fight_statistics::GetHeroMaxTotalAttackDamageAmount() const {
  // A party that has dealt nothing gives 0, so -1 tells that there are no records.
  float most = -1;
  for (const auto& [hero, record] : hero_attackDamage_info_dict) most = std::max(most, record.damageTotalAmount());
  return most;
}

float fight_statistics::GetAllHeroTotalAttackDamageAmount() const {
  float sum = 0;
  for (const auto& [hero, record] : hero_attackDamage_info_dict) sum += record.damageTotalAmount();
  return sum;
}

float fight_statistics::GetHeroTotalAttackDPS() const {
  // ShareOf serves as a guarded division: 1200 damage in 60 seconds is 20, and before any time has
  // passed the answer is 0.
  return ShareOf(GetAllHeroTotalAttackDamageAmount(), play_time());
}

float fight_statistics::GetHeroHealthAmount(Hero data) const { return DefenceOf(data).healthDecrementAmount(); }
float fight_statistics::GetHeroShieldAmount(Hero data) const { return DefenceOf(data).shieldDecrementAmount(); }
float fight_statistics::GetHeroDefenceAmount(Hero data) const { return DefenceOf(data).defenceDecrementAmount(); }
float fight_statistics::GetHeroHealAmount(Hero data) const { return DefenceOf(data).healAmount(); }
float fight_statistics::GetHeroTotalDefenceDamageAmount(Hero data) const { return DefenceOf(data).totalAmount(); }

float fight_statistics::GetMaxTotalDefenseDamageAmount() const {
  // Starts at 0, unlike the attack maximum, so an empty party gives 0 here.
  float most = 0;
  for (const auto& [hero, record] : hero_defense_info_dict) most = std::max(most, record.totalAmount());
  return most;
}

float fight_statistics::GetTotalDefenseDamageAmount() const {
  float sum = 0;
  for (const auto& [hero, record] : hero_defense_info_dict) sum += record.totalAmount();
  return sum;
}

float fight_statistics::GetHeroHPLeftRate() const { return heroHPRateCalc->GetHPRate(); }
float fight_statistics::GetEnemyHPLeftRate() const { return enemyHPRateCalc->GetHPRate(); }
float fight_statistics::GetDefenceObjectHPLeftRate() const { return defenceObjHPRateCalc->GetHPRate(); }
