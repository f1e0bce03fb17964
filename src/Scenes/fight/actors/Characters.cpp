/*
 * Ties actors to their rows in the character table and, by kind, chooses their stats, hit
 * processor, health bar and damage numbers. The row is looked up on first use and then kept.
 * Initialize runs down the chain of base classes, and each class adds its own part before or after
 * that call; the order matters where a base reads what the subclass sets. In test mode an actor
 * also initializes and registers itself.
 */
#include "Scenes/fight/actors/Characters.h"

#include <stdexcept>

#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/SkinParts.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/HitProcessor.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/GlobalStat.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/StatSets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/testmode/TestMode.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"

REGISTER_CLASS(fight_actor_animate_character);
void fight_actor_animate_character::Describe(Class<fight_actor_animate_character>& c) {
  c.Base<fight_actor_animate>();
  MEMBERS(characterCode);
  c.Validate(&fight_actor_animate_character::CheckTemplate);
}
DESCRIBE(fight_actor_animate_character_monster, fight_actor_animate_character, preloadInStage, canTap, remainCorpse);
DESCRIBE(fight_actor_animate_character_monster_boss, fight_actor_animate_character_monster);
DESCRIBE(fight_actor_animate_character_object, fight_actor_animate_character);

namespace {

const GlobalStat kBossDamageBonus{"collection_s2_02_000.global.bossDamageBonus"};

}  // namespace

// The bases leave the code to the templates that extend them.
std::string fight_actor_animate_character::CheckTemplate() const {
  // An empty result means that the template passes; a text names the problem.
  if (characterCode.empty() || data::character().Find(characterCode)) return {};
  return "the character table has no row " + characterCode;
}

// Never returns null. Once a row is found it is kept, so a later change of characterCode has no
// effect on this actor.
const data_character_element* fight_actor_animate_character::data_character() const {
  if (!_data_character) _data_character = data::character().Find(characterCode);
  if (!_data_character) throw std::logic_error(GetNode().Name() + ": no character \"" + characterCode + "\"");
  return _data_character;
}

void fight_actor_animate_character::OnStart() {
  fight_actor_animate::OnStart();
  // In test mode an actor may start without having been initialized; it then does so itself with
  // an empty value. The flag keeps one that was already initialized from going through it twice.
  if (fight_manager::ins && fight_manager::ins->isTestMode() && !initialized) Initialize({});
}

void fight_actor_animate_character::Initialize(const Value& value) {
  fight_actor_animate::Initialize(value);
  // An actor without physics has nothing to hold in place, hence the check.
  if (FixedType && physics) physics->FixX = physics->FixY = true;
  // Everything below is for the test mode alone.
  if (!fight_manager::ins->isTestMode()) return;

  fight_testmode_helper::AttatchToObject(GetNode());
  fight_manager::ins->actors->TestModeAddActor(this);
  control->PauseStatus();
  animation_helper()->setTimeScale(1);
}

// Takes a null skin, and one without effects, as nothing to load.
void fight_actor_animate_character::PreloadEffectsOf(const skin_prefab* skin) {
  if (skin && skin->skin_effects) skin->skin_effects->PreloadResources();
}

class fight_actor_animate_character_monster::MonsterHitProcessor : public HitProcessor {
 public:
  using HitProcessor::HitProcessor;

  HitResultIntemediate CalculateHitResult(fight_skill_subaction* subaction, const HitOption& hitOption) override {
    HitResultIntemediate hit = HitProcessor::CalculateHitResult(subaction, hitOption);
    // AsMonster is not checked for null: the monster class creates this processor for itself.
    const bool isBoss = parent.AsMonster()->monsterType() == MonsterType::Boss;
    // The bonus is read at each hit, so a change counts from the next one. At 0.25 a hit of 100
    // becomes 125; true damage stays as it is.
    if (isBoss && !hitOption.isTrueDamage) hit.attack_damage *= 1 + kBossDamageBonus.Get();
    return hit;
  }
};

const data_character_element_monster* fight_actor_animate_character_monster::data_monster() const {
  // A row of another kind gives null here and is reported below, while a missing row has already
  // thrown in data_character().
  if (!_data_monster) _data_monster = dynamic_cast<const data_character_element_monster*>(data_character());
  if (!_data_monster) throw std::logic_error(GetNode().Name() + " : null data!");
  return _data_monster;
}

void fight_actor_animate_character_monster::Initialize(const Value& value) {
  // Set before the base runs, so that its setup already sees the right side. It overwrites an
  // earlier team, so a monster that is to fight for the heroes has to be switched after
  // Initialize.
  team = Team::Monster;
  fight_actor_animate_character::Initialize(value);
}

std::unique_ptr<fight_stat> fight_actor_animate_character_monster::InitializeStat() {
  return std::make_unique<fight_stat_monster>(*this, *data_monster());
}

std::unique_ptr<fight_actor_animate::HitProcessor> fight_actor_animate_character_monster::LoadHitProcessor() {
  return std::make_unique<MonsterHitProcessor>(*this);
}

const Template* fight_actor_animate_character_monster::LoadHealthbarPrefab() const {
  // Small monsters, and those with a bar of their own, keep the base's choice. Of the rest,
  // whatever is not a boss gets the big bar.
  if (useCustomHealthbar || monsterType() == MonsterType::Small) return fight_actor_animate::LoadHealthbarPrefab();
  return Template::Load(monsterType() == MonsterType::Boss ? "prefabs/scenes/fight/healthbar/MonsterBossHealthbar"
                                                           : "prefabs/scenes/fight/healthbar/MonsterBigHealthbar");
}

fight_actor_animate::InfoType fight_actor_animate_character_monster::GetDamageInfoType() const {
  // A monster on the heroes' side shows its damage like an ordinary actor, whatever its type.
  if (team == Team::Hero || monsterType() == MonsterType::Small) return fight_actor_animate::GetDamageInfoType();
  return monsterType() == MonsterType::Boss ? InfoType::Damage_Monster_Boss : InfoType::Damage_Monster_Big;
}

void fight_actor_animate_character_monster::OnActorDying(fight_actor* death_instigator) {
  fight_actor_animate_character::OnActorDying(death_instigator);
  fight_manager::ins->statistics->OnStageMonsterDead(this);
}

HPHandler::HealthDecrementInfo fight_actor_animate_character_monster::DecrementHealthAndCheckDead(
    fight_actor* damage_instigator, float amount, const HitOption& hit) {
  // Only a monster that leaves a corpse goes its own way below.
  if (!remainCorpse) {
    return fight_actor_animate_character::DecrementHealthAndCheckDead(damage_instigator, amount, hit);
  }
  const HealthDecrementInfo info = DecrementHealth(amount, hit);
  // Health is lowered without the base's check for death, and the manager is told to make a corpse
  // instead. This happens at every hit that leaves no health, not just at the first.
  if (hpNow() <= 0) fight_manager::ins->MarkActorCorpse(this, damage_instigator);
  return info;
}

void fight_actor_animate_character_monster::PreloadResources() {
  fight_actor_animate_character::PreloadResources();
  PreloadEffectsOf(skinManager()->skin_prefab());
}

void fight_actor_animate_character_monster_boss::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  // Given again at each Initialize, after the base has done its setup.
  MakeImmune(Immunity::Permanent, {StatusEffectType::Taunt});
}

std::unique_ptr<fight_stat> fight_actor_animate_character_object::InitializeStat() {
  // The health is the row's value for 1, 1, 1, the same numbers that Levels gets below, so it does
  // not depend on the stage. Numbers not named here keep their defaults.
  const fight_stat_object::Numbers numbers{.HP = data_character()->Get_hp(1, 1, 1), .CriticalProbability = 1};
  return std::make_unique<fight_stat_object>(*this, fight_stat_object::Levels(1, 1, 1), numbers);
}
