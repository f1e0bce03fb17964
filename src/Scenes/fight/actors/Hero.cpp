#include <algorithm>
#include <stdexcept>

#include "Data/Economy/Skin.h"
#include "Data/Skills/SkillTable.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/HitProcessor.h"
#include "Scenes/fight/core/FightEvents.h"
#include "Scenes/fight/core/GlobalStat.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/StatSets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/warnings/Signs.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"

DESCRIBE(fight_actor_animate_character_hero, fight_actor_animate_character);

namespace {

using HeroActor = fight_actor_animate_character_hero;

const GlobalStat kDefaultAttackBonus{"collection_s1_02_000.global.all_defaultAttackBuffAmount"};
const GlobalStat kSkillDamageBonus{"collection_epilogue_02_006.global.additionalSkillDamageEffectiveness"};
const GlobalStat kRageRateWhenStruck{"collection_s3_02_002.global.onDefaultAttackedRageRate"};
const GlobalStat kRageDurationWhenStruck{"collection_s3_02_002.global.onDefaultAttackedRageDuration"};
const GlobalStat kBossAttackReduction{"collection_s3_02_001.global.bossDefaultAttackDecreaseRate"};
const GlobalStat kDamageReduction{"collection_epilogue_02_007.global.damageReductionRate"};
const GlobalStat kLifeSaveHPRate{"collection_weapon_02_000.global.lifeSaveHPRate"};
const GlobalStat kLifeSaveShieldAmount{"collection_weapon_02_000.global.lifeSaveShieldAmount"};
const GlobalStat kLifeSaveShieldDuration{"collection_weapon_02_000.global.lifeSaveShieldDuration"};
const GlobalStat kHealBonus{"collection_s3_02_004.global.healEffectivenessBuffRate"};
const GlobalStat kOverhealToShield{"collection_s3_02_004.global.convertOverhealToShieldRate"};
const GlobalStat kDamageBuffOnKilled{"collection_s2_02_000.global.heroDamageBuffOnKilled"};
const GlobalStat kMiningShield{"miningLv.shield"};
const GlobalStat kMiningHpRegen{"miningLv.hpRegen"};

constexpr float kLastingShieldSeconds = 99999, kLastingBuffSeconds = 9999999, kMiningHealTerm = 10;

// Nobody is saved from these.
constexpr std::string_view kCrushers[] = {"monster_s3_005hammerA", "monster_s3_005hammerB", "monster_s3_005hammerC",
                                          "object_s3_trainA",      "object_s3_trainB",      "object_s3_trainC",
                                          "object_s3_trainD"};

bool IsCrusher(const fight_actor* killer) {
  const auto* character = dynamic_cast<const ICharacterActor*>(killer);
  const data_character_element* row = character ? character->data_character() : nullptr;
  return row && std::ranges::count(kCrushers, row->name) > 0;
}

}  // namespace

class HeroActor::HeroHitProcessor : public HitProcessor {
 public:
  using HitProcessor::HitProcessor;

  HitResultIntemediate CalculateHitResult(fight_skill_subaction* subaction, const HitOption& hitOption) override {
    HitResultIntemediate hit = HitProcessor::CalculateHitResult(subaction, hitOption);
    if (hitOption.isTrueDamage) return hit;
    if (IsBossDefaultAttack(subaction)) hit.attack_damage *= 1 - kBossAttackReduction.Get();
    hit.attack_damage *= 1 - std::max(kDamageReduction.Get(), 0.0f);
    return hit;
  }
};

const data_character_element_hero* HeroActor::data_hero() const {
  return dynamic_cast<const data_character_element_hero*>(data_character());
}

const IPrefabSkinDataElement* HeroActor::EquippedSkin() const {
  return User::userData->hero->Get_element(data_hero())->Get_skin_equiped()->myData;
}

void HeroActor::Initialize(const Value& value) {
  team = Team::Hero;
  CastActiveSkill = false;
  Character::Initialize(value);
  miningEffects = MiningEffects(*this);
  miningEffects.ApplyInitialShield();
  if (const float bonus = kSkillDamageBonus.Get(); bonus > 0) AddStatCoeff(CoeffName::SkillEffectivenessBuff, bonus);
}

std::unique_ptr<fight_stat> HeroActor::InitializeStat() {
  if (!data_hero()) throw std::logic_error(characterCode + " is no hero");
  return std::make_unique<fight_stat_hero>(*this, *data_hero());
}

std::unique_ptr<fight_actor_animate::HitProcessor> HeroActor::LoadHitProcessor() {
  return std::make_unique<HeroHitProcessor>(*this);
}

const Template* HeroActor::LoadHealthbarPrefab() const {
  return Template::Load("prefabs/scenes/fight/healthbar/HeroHealthbar");
}

void HeroActor::PreloadResources() {
  Character::PreloadResources();
  if (const Template* skin = EquippedSkin()->prefab()) PreloadEffectsOf(skin->Get<skin_prefab>());
}

void HeroActor::Update_Playing() {
  Character::Update_Playing();
  miningEffects.ManualUpdate(fight_manager::ins->fight_deltaTime());
}

float HeroActor::CalculateRawDamage(float damageEffectiveness, bool isDefaultAttack) const {
  const float damage = Character::CalculateRawDamage(damageEffectiveness, isDefaultAttack);
  return isDefaultAttack ? damage * (1 + kDefaultAttackBonus.Get()) : damage;
}

bool HeroActor::IsBossDefaultAttack(fight_skill_subaction* subaction) {
  const data_skill_element* root = subaction->skill()->root_skill;
  if (!root || IsInvalid(subaction->caster())) return false;
  const auto* monster = subaction->caster()->AsMonster();
  if (!monster || monster->monsterType() != MonsterType::Boss) return false;
  return root->parent->skill_type == SkillType::Default ||
         root->parent->name == "monster_epilogue_giantTurtle_auto_010";
}

HitResult HeroActor::OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                           const HitOption& hitOption) {
  if (const float rate = kRageRateWhenStruck.Get(); rate > 0 && IsBossDefaultAttack(subaction_from)) {
    const auto rage = StatusEffectDataFactory::CreateS3Collection_02_002_Buff_Runtime(
        StatusEffectAccumulateType::OverwriteIfLonger, kRageDurationWhenStruck.Get(), rate);
    AddStatusEffect(this, this, rage.effType, rage, false);
  }
  const auto keptAlive = subaction_from->Shared();
  const fight_manager& fight = *fight_manager::ins;
  if (!hitOption.isTick && fight.IsPlaying())
    fight.eventHandler->heroStruck.Invoke(*this, *subaction_from, damageCauser);
  const bool stood = !isDead;
  const HitResult result = Character::OnHit(subaction_from, damageCauser, hitOption);
  if (stood && isDead) fight.smartGuide->OnHeroDied(characterCode, Signs::BlowOf(*keptAlive->skill()));
  return result;
}

void HeroActor::OnHitDOT(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                         const SkillDOTRuntime& dotInfo) {
  if (!Has(StatusEffectType::Cream_Protect_Buff)) Character::OnHitDOT(subaction_from, damageCauser, dotInfo);
}

HPHandler::HealthDecrementInfo HeroActor::DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                                      const HitOption& hit) {
  const HealthDecrementInfo info = DecrementHealth(amount, hit);
  if (hpNow() > 0) return info;
  if (hit.ignoreLifesave || !TrySaveLife(damage_instigator))
    fight_manager::ins->MarkActorDying(this, damage_instigator);
  return info;
}

bool HeroActor::collectionActivated() { return fight_manager::ins->globalVar->Get(LifeSaverActivated) > 0; }

// A late hit on one who has already fallen must not use it up.
bool HeroActor::TrySaveLife(const fight_actor* killer) {
  if (isDead || kLifeSaveHPRate.Get() <= 0 || collectionActivated() || IsCrusher(killer)) return false;
  hpHandler->RestoreHealth(kLifeSaveHPRate.Get() * hpHandler->hp_max() - hpNow());
  IncrementShield(kLifeSaveShieldAmount.Get(), kLifeSaveShieldDuration.Get(), false, 0, 0, true);
  fight_manager::ins->globalVar->Set(LifeSaverActivated, 1);
  return true;
}

HPHandler::HealthRestoreInfo HeroActor::RestoreHealth(float amount, bool showDamageText, bool playFx,
                                                      bool assignStatistics) {
  const HealthRestoreInfo info =
      Character::RestoreHealth(amount * (1 + kHealBonus.Get()), showDamageText, playFx, assignStatistics);
  const float rate = kOverhealToShield.Get(), shield = info.overhealAmount * rate;
  if (rate > 0 && shield > 0) {
    LogInfo("Overheal amount: ", info.overhealAmount, ", shield incremented: ", shield);
    IncrementShieldByAmount(shield, kLastingShieldSeconds, false, 0, 0, false);
  }
  return info;
}

void HeroActor::FitHealth(float fitAmount) {
  if (!isDead) hpHandler->RestoreHealth(fitAmount);
}

void HeroActor::OnActorDying(fight_actor* death_instigator) {
  Character::OnActorDying(death_instigator);
  fight_manager::ins->input->ui_activeskills->UnLockSkillButtonOf(characterCode);
  DropSkillOrder();
  ApplyS2GlobalCollectionBuff();
}

void HeroActor::ApplyS2GlobalCollectionBuff() {
  const float rate = kDamageBuffOnKilled.Get();
  if (rate <= 0) return;
  const auto buff = StatusEffectDataFactory::CreateS2CollectionGlobalBuffRuntime(StatusEffectAccumulateType::Duplicate,
                                                                                 kLastingBuffSeconds, rate);
  for (fight_actor_animate* survivor : fight_manager::ins->actors->GetMainHeroesAlive()) {
    survivor->AddStatusEffect(this, this, buff.effType, buff, true);
  }
}

void HeroActor::OnStunned() {
  Character::OnStunned();
  DropSkillOrder();
}

void HeroActor::DropSkillOrder() {
  CastActiveSkill = false;
  CancelInputSkillMode();
}

void HeroActor::CancelInputSkillMode() {
  fight_manager_input& input = *fight_manager::ins->input;
  if (input.activeSkillCaster.Get() == this) input.OnDragCancelled({});
}

HeroActor::MiningEffects::MiningEffects(fight_actor_animate& parent)
    : parent(&parent), restoreAmount(kMiningHpRegen.Get() * parent.hpHandler->hp_max()), timer(kMiningHealTerm) {}

void HeroActor::MiningEffects::ApplyInitialShield() {
  const float share = kMiningShield.Get();
  if (share > 0) parent->IncrementShield(share, kLastingShieldSeconds, false, 0, 0, false);
}

void HeroActor::MiningEffects::ManualUpdate(float deltaTime) {
  if (fight_manager::ins->isTestMode() || parent->isDead) return;
  timer.Count(deltaTime);
  if (!timer.Finished()) return;
  if (restoreAmount > 0) parent->RestoreHealth(restoreAmount, true, true, true);
  timer.Restart();
}
