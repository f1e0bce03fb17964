/*
 * Gives an actor its health, shields, damage over time and status effects, mostly by passing calls
 * to three handlers and keeping the actor's own flags, physics and effects in step. The health bar
 * and the hit processor are made on awakening and kept, while Initialize replaces the handlers, so
 * it must run before health or effects are changed. Each frame the base update runs first, then
 * the handlers receive the fight's time step. Damage that brings health to zero is reported to the
 * fight manager, whose marking of the actor leads back to OnActorDying for the cleanup.
 */
#include "Scenes/fight/actors/fight_actor_animate.h"

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/HitProcessor.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/warnings/Signs.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"
#include "Utilities/Collections/Extensions.h"

DESCRIBE(fight_actor_animate, fight_actor, deathSoundSFXs, useCustomHealthbar, OPTIONAL(healthbar_prefab));

// Both are defined here, where HitProcessor is a complete type; the header only declares it, and
// the unique_ptr that holds it could not be destroyed there.
fight_actor_animate::fight_actor_animate() = default;
fight_actor_animate::~fight_actor_animate() = default;

void fight_actor_animate::OnAwake() {
  fight_actor::OnAwake();
  LoadHealthbar();
  hitProcessor = LoadHitProcessor();
}

// With no fight manager there is no bar, and healthbar stays null; that is why its users test it
// first.
void fight_actor_animate::LoadHealthbar() {
  const Template* prefab = fight_manager::ins ? LoadHealthbarPrefab() : nullptr;
  if (!prefab) return;
  // The bar hangs on the marker slot if the skin has one, otherwise on the actor's own node.
  Node* marker = GetSlot(SlotType::Slot_Marker);
  // Asleep first, so that it is created although the actor still lies in its pool.
  Node& bar = prefab->Instantiate(marker ? *marker : GetNode(), Template::Start::Asleep);
  bar.SetActive(true);
  healthbar = bar.Get<fight_healthbar>();
}

// An assigned prefab counts only while useCustomHealthbar is set. With the flag set but no prefab,
// it warns and falls back to the small monster bar.
const Template* fight_actor_animate::LoadHealthbarPrefab() const {
  if (useCustomHealthbar && healthbar_prefab) return healthbar_prefab;
  if (useCustomHealthbar) LogWarning("Custom Healthbar Not Found!");
  return Template::Load("prefabs/scenes/fight/healthbar/MonsterSmallHealthbar");
}

// The handlers are rebuilt for each use, so health, running effects and immunities from an earlier
// use do not carry over. The bar comes last, since it is handed this actor and should find the new
// handlers in place.
void fight_actor_animate::Initialize(const Value& value) {
  fight_actor::Initialize(value);
  damageTakenAccumulatorDic.clear();
  statusEffectMoveBlockPair.clear();
  hpHandler = std::make_unique<HPHandler>(this);
  dotHandler = std::make_unique<DOTHandler>(this);
  status_effect_handler = std::make_unique<StatusEffectHandler>(this);
  isEntangled = isStunned = isTaunted = false;
  if (healthbar) healthbar->Initialize(this);
}

void fight_actor_animate::OnUpdate() {
  fight_actor::OnUpdate();
  // Tested after the base update, so that a change made during that update is seen before the
  // handlers are touched.
  if (!fight_manager::ins || !initialized) return;
  const float step = fight_manager::ins->fight_deltaTime();
  // The handlers get their time even while the actor is frozen: a freeze holds back only the skin,
  // the control and turning.
  hpHandler->Update(step);
  dotHandler->Update(step);
  if (healthbar) healthbar->ManualUpdate();
  status_effect_handler->Update(step);
}

void fight_actor_animate::UpdateSkin() {
  if (!isFreezed()) fight_actor::UpdateSkin();
}

void fight_actor_animate::UpdateControl() {
  if (!isFreezed()) fight_actor::UpdateControl();
}

// A turn asked for during a freeze is dropped, not remembered for later.
void fight_actor_animate::SetDirection(float next_direction) {
  if (!isFreezed()) fight_actor::SetDirection(next_direction);
}

void fight_actor_animate::OnFightFinished(bool playerWin) {
  fight_actor::OnFightFinished(playerWin);
  if (auto* skin = skinManager()) {
    skin->StopSkinEffectsOnDead();
    skin->StopSkinEffectsOnStunned();
  }
  StopDrifting();
}

// The base call sets isDead first, so a heal triggered by the later steps is refused. The status
// effects are removed before the listeners are cleared at the end, which lets those listeners
// still hear of effects that end through death.
void fight_actor_animate::OnActorDying(fight_actor* death_instigator) {
  fight_actor::OnActorDying(death_instigator);
  fight_utils::UnMark_SkillTarget_Character(this);
  if (const auto& orders = fight_manager::ins->input->heroActionInfoHolder) orders->WrapupTappedCharacter(this);
  Signs::Get().OnActorDying(*this);
  RemoveEveryStatusEffects();
  if (auto* skin = skinManager()) {
    skin->StopSkinEffectsOnDead();
    skin->effectManager().StopAndClearAllEffects();
  }
  if (!deathSoundSFXs.empty()) {
    const engine::Random::ForLooks looks;
    Main::ins()->Sound->Play_SFX(Extensions_IList::SelectRandom(deathSoundSFXs));
  }
  if (skill) skill->OnActorDead();
  StopDrifting();
  onStatusEffectFinished.Clear();
}

void fight_actor_animate::StopDrifting() {
  if (!physics) return;
  physics->SetAdditionalVelocityX(0);
  physics->SetAdditionalVelocityY(0);
}

// A cross-cast, because ICharacterActor is not a base of this class: only kinds that stand for a
// row of the character table have a weight, and the others answer 0.
int fight_actor_animate::targetWeight() const {
  const auto* character = dynamic_cast<const ICharacterActor*>(this);
  return character ? character->data_character()->targetWeight : 0;
}

float fight_actor_animate::grounded_y() const {
  return fight_manager::ins && fight_manager::ins->stage ? fight_manager::ins->ground_y() : 0;
}

float fight_actor_animate::hpNow() const { return hpHandler ? hpHandler->hp_now : 0; }

// In test mode nothing is lost and an empty record comes back, so health stays as it was.
HPHandler::HealthDecrementInfo fight_actor_animate::DecrementHealth(float amount, const HitOption& hit) {
  if (fight_manager::ins->isTestMode()) return {};
  return hpHandler->DecrementHealth(amount, hit);
}

// Death is judged by the health left afterwards, not by the returned record, so an override of
// DecrementHealth is respected.
HPHandler::HealthDecrementInfo fight_actor_animate::DecrementHealthAndCheckDead(fight_actor* damage_instigator,
                                                                                float amount, const HitOption& hit) {
  const HealthDecrementInfo info = DecrementHealth(amount, hit);
  if (hpNow() <= 0) fight_manager::ins->MarkActorDying(this, damage_instigator);
  return info;
}

// The dead are not healed. The statistics count what was gained, and only for heroes, while the
// text shows what was asked for: from 90 health with a resultHp of 100, a heal of 30 counts as 10
// but is drawn as 30.
HPHandler::HealthRestoreInfo fight_actor_animate::RestoreHealth(float amount, bool showDamageText, bool playFx,
                                                                bool assignStatistics) {
  if (isDead) return {};
  if (playFx && effectManager()) effectManager()->PlayHealEffect();
  const float before = hpNow();
  const HealthRestoreInfo info = hpHandler->RestoreHealth(amount);
  if (assignStatistics && AsHero()) {
    fight_manager::ins->statistics->AssignHeroHealStatistics(this, nullptr, info.resultHp - before);
  }
  if (showDamageText) DrawDamageText(amount, GetDamageInfoType(), false, true);
  return info;
}

int fight_actor_animate::IncrementShield(float hp_effectiveness, float duration, bool absorb_damage,
                                         float absorb_damage_rate, float damageReductionFactor, bool playFx) {
  return hpHandler->IncrementShield(hp_effectiveness, duration, absorb_damage, absorb_damage_rate,
                                    damageReductionFactor, playFx);
}

int fight_actor_animate::IncrementShieldByAmount(float amount, float duration, bool absorb_damage,
                                                 float absorb_damage_rate, float damageReductionFactor, bool playFx) {
  return hpHandler->IncrementShieldByAmount(amount, duration, absorb_damage, absorb_damage_rate, damageReductionFactor,
                                            playFx);
}

// Takes the same path as other damage, with the actor as its own instigator, so the manager hears
// of the death as usual. Test mode therefore holds this back too.
void fight_actor_animate::Suicide() {
  DecrementHealthAndCheckDead(this, hpHandler->shielded_hp_now(),
                              {.ignoreShield = true, .ignoreDefense = true, .ignoreLifesave = true});
}

// False before the first Initialize, when there is no handler yet; moveSpeed and the freeze checks
// rely on such answers.
bool fight_actor_animate::Has(StatusEffectType effectType) const {
  return status_effect_handler && status_effect_handler->IsApplied(effectType);
}

// Refusals that need no handler come first: no type, no valid target, or a stun on an invincible
// actor. Other effects on an invincible actor are passed on to the handler.
int fight_actor_animate::AddStatusEffect(fight_actor* instigator, fight_actor* effectCauser, StatusEffectType type,
                                         const StatusEffectRuntime& statusEffRuntime, bool playFX) {
  if (type == StatusEffectType::None || !status_effect_handler || IsInvalid(this)) return StatusEffectHandler::kRefused;
  if (type == StatusEffectType::Stun && isInvincible()) return StatusEffectHandler::kRefused;
  return status_effect_handler->addStatusEffect(instigator, effectCauser, type, statusEffRuntime, playFX);
}

void fight_actor_animate::RemoveStatusEffect(StatusEffectType effectType, bool removeAll, bool isCured) {
  if (effectType != StatusEffectType::None) status_effect_handler->finishStatusEffect(effectType, removeAll, isCured);
}

bool fight_actor_animate::RemoveStatusEffect(int statusEffectID, bool isCured) {
  return status_effect_handler->finishStatusEffect(statusEffectID, isCured);
}

void fight_actor_animate::RemoveEveryStatusEffects() { status_effect_handler->removeAllStatusEffects(); }
void fight_actor_animate::CureAllDebuffStatusEffects() { status_effect_handler->cureAllDebuffStatusEffects(); }

// Call it after this class's Initialize, which replaces the handler that keeps the immunities;
// they have to be given again for each use.
void fight_actor_animate::MakeImmune(Immunity preset, std::initializer_list<StatusEffectType> types) {
  // Only Permanent uses the handler's infinite value. The other two are large finite durations,
  // and Long, at 999999, is shorter than Choco, at 9999999.
  const float duration = preset == Immunity::Permanent ? StatusEffectHandler::INFINITE_IMMUNITY
                         : preset == Immunity::Long    ? 999999.0f
                                                       : 9999999.0f;
  for (const StatusEffectType type : types) {
    status_effect_handler->SetImmunity(type, duration, preset != Immunity::Long, true, false);
  }
}

// Listeners are given this actor; the `actor` argument is not used.
void fight_actor_animate::OnStatusEffectFinished(fight_actor_animate* actor, int effectId) {
  onStatusEffectFinished.Invoke(this, effectId);
}

// The flag makes moveSpeed answer 0. Only the sideways additional velocity is stopped; the
// vertical part is left as it is.
void fight_actor_animate::OnEntangled() {
  isEntangled = true;
  if (physics) physics->SetAdditionalVelocityX(0);
}

void fight_actor_animate::OnTaunted(fight_actor_animate* taunter) {
  isTaunted = true;
  control->SetOpponentManually(taunter, true, true);
}

void fight_actor_animate::OnStunned() {
  if (skinManager()) skinManager()->StopSkinEffectsOnStunned();
  isStunned = true;
}

// Without physics it answers kNoBlock, and UnblockMove then answers false, so callers can pair the
// two without asking whether physics exists.
int fight_actor_animate::BlockMove(bool self, bool external) {
  return physics ? physics->BlockMove(self, external) : fight_actorComp_physics::kNoBlock;
}

bool fight_actor_animate::UnblockMove(int blockInfoID) { return physics && physics->UnblockMove(blockInfoID); }

// Holds at most one block per effect id. The test comes before BlockMove because a second block
// for the same id would have no entry to release it by.
void fight_actor_animate::BlockMoveFromStatusEffect(int statusEffectID, bool self, bool external) {
  if (!physics || statusEffectMoveBlockPair.contains(statusEffectID)) return;
  statusEffectMoveBlockPair.emplace(statusEffectID, physics->BlockMove(self, external));
}

void fight_actor_animate::UnblockMoveFromStatusEffect(int statusEffectID) {
  // extract removes the entry as it reads it, so a repeated or unknown id does nothing. Entries
  // are made only when physics exists, hence no null test here.
  if (const auto block = statusEffectMoveBlockPair.extract(statusEffectID)) physics->UnblockMove(block.mapped());
}

// Answers the id under which the sum was opened, then moves on: the first call gives 0, the next
// 1. Sums may run side by side, each until EndAccumulateDamage or the next Initialize.
int fight_actor_animate::BeginAccumulateDamage(DamageAccumulator::AccumulateType type) {
  damageTakenAccumulatorDic.emplace(damageAccumulateId, DamageAccumulator(type));
  return damageAccumulateId++;
}

float fight_actor_animate::GetCurrentAccumulatedDamage(int id) const {
  const auto open = damageTakenAccumulatorDic.find(id);
  if (open != damageTakenAccumulatorDic.end()) return open->second.damageAccumulated;
  LogWarning("DamageAccumulator of id ", id, " not found!");
  return 0;
}

// The sum is read before its entry is erased. An unknown id logs a warning and gives 0, and the
// erase then finds nothing to remove.
float fight_actor_animate::EndAccumulateDamage(int id) {
  const float sum = GetCurrentAccumulatedDamage(id);
  damageTakenAccumulatorDic.erase(id);
  return sum;
}
