/*
 * Takes one blow from the skill that deals it to everything it changes. OnHit has the target's
 * processor work out the damage, feeds the accumulators, applies invincibility and undying, and
 * passes an effective hit on to looks, sound, health, numbers and statistics. The attacker hears
 * of the result last, which is where life leech comes in. Damage over time takes another way,
 * through the target's dotHandler. The processor keeps what must last between hits: the latest
 * numbers, amounts too small to show, and when an effect was last shown.
 */
#include <cmath>
#include <limits>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Data/Skills/SkillTable.h"
#include "Engine/Core/Random.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/CrowdStagger.h"
#include "Scenes/fight/actors/HitProcessor.h"
#include "Scenes/fight/actors/HitRecoil.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/GlobalStat.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/core/markers/FreeRoom.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"
#include "Utilities/AppServices.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

const GlobalStat kDamageToTheHindered{"collection_s3_02_000.global.increaseDamageAmount"};

// None and Beam give an empty view, which PlayAttackTypeSFX takes as silence.
std::string_view SoundOfHit(AttackPropertyType type) {
  switch (type) {
    using enum AttackPropertyType;
    case Melee:
    case Range: return "fight/public/common_hit_melee";
    case Slash: return "fight/public/common_hit_slash";
    case Fire: return "fight/public/common_hit_elements_fire";
    case Ice: return "fight/public/common_hit_elements_ice";
    case Water: return "fight/public/common_hit_elements_water";
    case Poison: return "fight/public/common_hit_elements_poison";
    case Lightening: return "fight/public/common_hit_elements_lightening";
    case Punch: return "fight/public/common_hit_body";
    case DOT: return "fight/public/common_hit_elements_dot";
    case Bite: return "fight/public/common_hit_bite";
    case None:
    case Beam: break;
  }
  return {};
}

// The hero itself, or the one whose minion it is.
const fight_actor* HeroBehind(fight_actor& instigator) {
  if (instigator.AsHero()) return &instigator;
  return instigator.spawner() ? instigator.spawner()->AsHero() : nullptr;
}

// Above the health bar; a monster's on both sides of the sign that the party is set upon it.
Vec3 PlaceOfNumbers(const fight_actor_animate& actor) {
  constexpr float kAboveBar = 0.8f;
  const Vec3 body = actor.GetSlot(SlotType::Slot_Body)->WorldPosition();
  // With no visible bar there is nothing to stay above, so the number starts at the body, without
  // a shift to the side.
  if (!actor.healthbar || !actor.healthbar->GetNode().IsActive()) return body;
  const float above = actor.healthbar->GetNode().WorldPosition().y + kAboveBar;
  const bool isBoss = actor.GetDamageInfoType() == fight_actor_animate::InfoType::Damage_Monster_Boss;
  // The party's numbers stay centred over the bar, a monster's start 0.7 to one side and a boss's
  // 1.2.
  const float aside = actor.team == fight_actor::Team::Hero ? 0 : isBoss ? 1.2f : 0.7f;
  const float side = engine::Random::Range(0, 2) == 0 ? -1.0f : 1.0f;
  return {body.x + side * aside, above, body.z};
}

// Two numbers side by side would read as one. Further blows may make it longer, and a large one rises faster.
Rect WithGap(const Rect& number) { return Rect::Around(number.Center(), number.Size() + Vec2(0.6f, 0.5f)); }

}  // namespace

HitOption::Builder HitOption::GetBuilder(float raw_damage) { return Builder().WithRawDamage(raw_damage); }

HitOption::Builder HitOption::GetBuilder(const fight_skill_subaction* subaction_from) {
  return GetBuilder(subaction_from->parent_action->raw_damage());
}

// The steps depend on their order: the accumulators need the damage before invincibility and
// undying lower it, and IsHitEffective needs it afterwards. Physics force and the attacker's
// OnAttack follow even when the hit was not effective; the result then carries a final damage of
// 0.
HitResult fight_actor_animate::OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                                     const HitOption& hitOption) {
  if (!fight_manager::ins->IsPlaying()) return HitResult::EMPTY;
  const auto keptAlive = subaction_from->Shared();  // a death may end the object that owns the skill

  auto hit = hitProcessor->CalculateHitResult(subaction_from, hitOption);
  hitProcessor->AccumulateDamage(hit.attack_damage);
  // An option that ignores invincibility skips this step only; undying on the next line still
  // applies to it.
  hit.attack_damage = HitProcessor::ApplyInvincible(hit.attack_damage, !hitOption.ignoreInvincible && isInvincible());
  hit.attack_damage = hitProcessor->ApplyUndying(hit.attack_damage);

  const HitResult result = IsHitEffective(hit.attack_damage, hitOption.raw_damage)
                               ? hitProcessor->ProcessEffectiveHit(subaction_from, damageCauser, hit, hitOption)
                               : HitResult{hit.raw_damage, hit.attack_damage, 0, hit.isCritical};

  if (hitOption.physicsForce != Vec2(0)) {
    if (auto* body = dynamic_cast<IEnginePhysicsActor*>(this)) body->AddForce(hitOption.physicsForce);
  }
  // The cast gives null for a caster that is gone or is no animate actor, and then nobody is told.
  if (auto* attacker = dynamic_cast<fight_actor_animate*>(subaction_from->caster())) {
    attacker->OnAttack(this, subaction_from, hitOption, result);
  }
  return result;
}

// A hit on the undying still shows its 0; one on the invincible shows nothing.
bool fight_actor_animate::IsHitEffective(float attack_damage, float raw_damage) const {
  if (attack_damage > 0) return true;
  // The tolerance is a few of the smallest denormals, so in effect only 0 itself passes and a
  // negative amount does not. A raw 50 on the undying arrives as 0 and counts; a raw 0 never does.
  const bool isZero = std::abs(attack_damage) < 8 * std::numeric_limits<float>::denorm_min();
  return isZero && !isInvincible() && raw_damage > 0;
}

// Only hands the effect over to the handler and deals no damage itself. Outside play it is
// dropped.
void fight_actor_animate::OnHitDOT(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                                   const SkillDOTRuntime& dotInfo) {
  if (fight_manager::ins->IsPlaying()) dotHandler->Assign(dotInfo, subaction_from, damageCauser);
}

// Runs on the attacker, called from the target's OnHit once health has already changed.
void fight_actor_animate::OnAttack(fight_actor_animate* hit_target, fight_skill_subaction* subaction_from,
                                   const HitOption& hitOption, const HitResult& hitResult) {
  TryLeechLifeDefault(hit_target, subaction_from, hitOption, hitResult);
}

// Heals by a share of the final damage, not of the raw one: a coefficient of 0.2 and a final 50
// restore 10. A hit that was not effective has a final damage of 0 and restores nothing.
void fight_actor_animate::TryLeechLifeDefault(fight_actor_animate* hit_target, fight_skill_subaction* subaction_from,
                                              const HitOption& hitOption, const HitResult& hitResult) {
  if (!subaction_from->skill()->isDefaultAttack() || !hitOption.canLeechLife) return;
  // The attacker itself may be dead by the time its hit lands, and must not be healed then.
  if (isDead || !Has(StatusEffectType::Leech_Default)) return;
  const float amount = GetStatCoeff(CoeffName::Leech_Default_Amount) * hitResult.finalDamage;
  if (amount > 0) RestoreHealth(amount, true, true, true);
}

void fight_actor_animate::PlayAttackTypeSFX(AttackPropertyType attackType, bool isDefaultAttack) {
  if (const std::string_view sound = SoundOfHit(attackType); !sound.empty()) AppServices::Play_SFX(sound);
}

fight_actor_animate::InfoType fight_actor_animate::GetDamageInfoType() const {
  return team == Team::Hero ? InfoType::Damage_Hero : InfoType::Damage_Monster_Small;
}

// Tries the cheapest way first: the amount joins the latest number of its kind, or is held back as
// too small, and only then is a new number taken from the pool.
void fight_actor_animate::DrawDamageText(float damage, InfoType infoType, bool isCritical, bool isHeal) {
  if (!Main::ins()->options->fight_text()) return;
  // Index into both latestNumbers and tooSmallToShow. Healing goes before critical, so a critical
  // heal counts as a heal.
  const size_t kind = isHeal ? 2 : isCritical ? 1 : 0;
  // Empties the store while adding it, so that a held amount is counted once, whether it joins a
  // number, starts one or is stored again below.
  damage += std::exchange(hitProcessor->tooSmallToShow[kind], 0);
  Use<fight_marker_damageText>& latest = hitProcessor->latestNumbers[kind];
  if (latest && latest->Add(damage)) return;
  // Ticks add up until they are worth a number. A monster's are few, and the player's own.
  constexpr float kWorthShowing = 0.025f;
  // With 1000 maximum health the limit is 25: ticks of 10 are held at 10 and 20, and the third
  // shows 30. An amount of 0 is let through, so the 0 of an undying hero still appears.
  if (team == Team::Hero && damage > 0 && damage < kWorthShowing * hpHandler->hp_max()) {
    hitProcessor->tooSmallToShow[kind] = damage;
    return;
  }

  const fight_manager& fight = *fight_manager::ins;
  const engine::Random::ForLooks looks;
  // Worked out before the new number is obtained; otherwise that number could be among the active
  // ones to avoid and would have to make way for itself.
  const FreeRoom room = HitProcessor::RoomForNumbers();
  Node& text = fight.prefabVarietyPooler->Obtain(fight.DamageTextPrefab, PlaceOfNumbers(*this), damage, true);
  latest = text.Get<fight_marker_damageText>();
  latest->BeginAnimation(damage, infoType, isCritical, isHeal);
  // The path is read only after BeginAnimation has been given the amount and kind. The move then
  // shifts the number to where the whole path and its gap find room.
  latest->MoveBy(room.WayFor(WithGap(latest->Path())));
}

// Off the health bars, the party's faces, the target's sign and other numbers, and below the upper row of the screen.
FreeRoom fight_actor_animate::HitProcessor::RoomForNumbers() {
  constexpr float kUpperRow = 0.95f, kSnore = 0.9f;
  const fight_manager& fight = *fight_manager::ins;
  Rect seen = fight.stage->GetWorldCameraRect();
  seen.height -= kUpperRow;
  FreeRoom room(seen);
  for (fight_actor_animate* actor : fight.actors->GetAllAnimatesAlive()) {
    // A sleeping boss has its place kept clear even while its health bar is inactive, and higher
    // up, for the snore.
    const bool sleeps = conduct::IsBoss(*actor) && actor->control->Is(status::Sleep);
    if (actor->healthbar && (sleeps || actor->healthbar->GetNode().IsActive())) {
      Rect bar = actor->healthbar->healthbarTargetYRect();
      if (sleeps) bar.height += kSnore;
      room.KeepClear(bar);
    }
    if (actor->AsHero()) room.KeepClear(CrowdStagger::FaceOf(*actor));
  }
  const auto& pools = fight.prefabVarietyPooler->prefabPoolerDictionary();
  // The pool may not exist yet when the first number of a fight is placed, hence the lookup by
  // find.
  if (const auto numbers = pools.find(fight.DamageTextPrefab); numbers != pools.end()) {
    for (const Node* number : numbers->second->childs()) {
      // Inactive children are spent numbers waiting in the pool, and they take up no room.
      if (number->IsActive()) room.KeepClear(number->Get<fight_marker_damageText>()->Path());
    }
  }
  // While a skill is being aimed, numbers must not cover the area the player aims in.
  if (fight.input->CurrentMode == fight_manager_input::Mode::Skill) {
    room.KeepClear(fight.input->ui_activeskills->AimArea());
  }
  const auto& orders = fight.input->heroActionInfoHolder;  // the test stage takes none
  if (const fight_actor_animate* target = orders ? orders->tappedTarget() : nullptr) {
    room.KeepClear(Rect::Around(fight.input->SignAbove(*target), {0.7f, 0.7f}));
  }
  return room;
}

// One hit can be booked several times: as attack for the hero behind it, as defence for the hero
// struck, and under the root skill. Test mode and hits without a subaction are left out.
void fight_actor_animate::AccumulateStatistics(fight_actor* instigator, fight_skill_subaction* subaction_from,
                                               const HealthDecrementInfo& decrementInfo, bool isCritical) {
  if (fight_manager::ins->isTestMode() || !subaction_from) return;
  fight_statistics& statistics = *fight_manager::ins->statistics;
  const fight_skill* used = subaction_from->skill();
  const float lost = decrementInfo.final_health_decrementAmount;

  // A minion's damage goes to the hero that spawned it. A monster's hit finds no hero here and is
  // booked only on the side of the one it struck.
  if (const fight_actor* hero = instigator ? HeroBehind(*instigator) : nullptr) {
    statistics.AssignHeroAttackDamageStatistics(hero, used, lost, isCritical);
  }
  if (instigator && AsHero()) {
    // What defence held back from health and from the shield is added up; what the shield itself
    // lost is passed separately.
    const float prevented = decrementInfo.health_defense_decrementAmount + decrementInfo.shield_defense_decrementAmount;
    statistics.AssignHeroDefenseDamageStatistics(this, used, prevented, decrementInfo.shield_decrementAmount, lost);
    statistics.AddHeroOriginalDamage(this, decrementInfo.orignal_damageAmount);
  }
  // A skill with a root is also booked under the name of the root's parent, so damage from derived
  // skills gathers in one place.
  if (used->root_skill) statistics.AddSkillAttackDamageStatistics(used->root_skill->parent->name, lost);
}

std::unique_ptr<fight_actor_animate::HitProcessor> fight_actor_animate::LoadHitProcessor() {
  return std::make_unique<HitProcessor>(*this);
}

fight_actor_animate::HitProcessor::HitProcessor(fight_actor_animate& parent)
    : parent(parent),
      character(dynamic_cast<const ICharacterActor*>(&parent)),
      recoil(parent.GetNode().Get<HitRecoil>()) {}

// Each step multiplies the one before. A raw 100 that is critical becomes 200, a skill bonus of
// 0.2 makes it 240, and a further 0.1 against a hindered target makes it 264. The raw amount is
// returned unchanged beside it.
auto fight_actor_animate::HitProcessor::CalculateHitResult(fight_skill_subaction* subaction, const HitOption& hitOption)
    -> HitResultIntemediate {
  const float raw = hitOption.raw_damage;
  // True damage skips criticals and every bonus here, but OnHit still applies invincibility and
  // undying to it.
  if (hitOption.isTrueDamage) return {raw, raw, false};

  const fight_actor* caster = subaction->caster();
  // Only default attacks can be critical, and the caster may be gone by the time the hit lands.
  // RollCritical is then not called, so no random number is drawn.
  const bool mayBeCritical = hitOption.canCritical && subaction->skill()->isDefaultAttack() && caster && caster->stat;
  const bool isCritical = mayBeCritical && RollCritical(caster->stat->CriticalProbability());

  float damage = isCritical ? ApplyCritical(raw) : raw;
  damage = ApplySkillDamageBonus(damage, subaction->skill());
  damage = ApplySkillSubactionDamageBonus(damage, subaction);
  return {raw, ApplyCCDamageBonus(damage), isCritical};
}

// A chance of 0 or less fails without a draw. At 0.25 a draw of 0.8 leaves 0.2 and is critical,
// while 0.7 leaves 0.3 and is not.
bool fight_actor_animate::HitProcessor::RollCritical(float criticalProbability) {
  return criticalProbability > 0 && 1 - engine::Random::Unit() <= criticalProbability;
}

// Uses the bonus from the skill's last snapshot; without a snapshot, or with its bonus switched
// off, the damage passes unchanged.
float fight_actor_animate::HitProcessor::ApplySkillDamageBonus(float damageBefore, fight_skill* skill) const {
  const auto* taken = skill->GetLastTakenSnapshot();
  if (!taken || !taken->data.applyDamageBonus) return damageBefore;
  return WithBonus(damageBefore, taken->data.damageBonus, skill->caster);
}

// Like the skill's bonus and applied on top of it, but here the bonus itself may be missing from
// the snapshot and is tested before it is dereferenced.
float fight_actor_animate::HitProcessor::ApplySkillSubactionDamageBonus(float damageBefore,
                                                                        fight_skill_subaction* skill_subaction) const {
  const auto* taken = skill_subaction->GetLastTakenSnapshot();
  if (!taken || !taken->applyDamageBonus || !taken->damageBonus) return damageBefore;
  return WithBonus(damageBefore, *taken->damageBonus, skill_subaction->caster());
}

float fight_actor_animate::HitProcessor::WithBonus(float damage, const SkillDamageBonusRuntime& bonus,
                                                   const fight_actor* caster) const {
  return bonus.ShouldApplyDamageBonus(caster, &parent) ? damage * (1 + bonus.damageBonusRate) : damage;
}

// Applies once, however many hindrances there are: with a bonus of 0.1, a target both stunned and
// slowed takes 110 instead of 100. A bonus of 0 or less changes nothing.
float fight_actor_animate::HitProcessor::ApplyCCDamageBonus(float attack_damage) const {
  const float bonus = kDamageToTheHindered.Get();
  if (bonus <= 0) return attack_damage;
  const bool isHindered = parent.actor_variables.Get(hero_009_active_000_pulled) ||
                          parent.GetStatCoeff(CoeffName::MoveSpeedDebuff) != 0 || parent.isEntangled ||
                          parent.isStunned || parent.isTaunted;
  return isHindered ? attack_damage * (1 + bonus) : attack_damage;
}

// Gives 0 rather than cancelling the hit, so IsHitEffective can still let it through to its looks,
// sound and number. An actor that is no character keeps the damage.
float fight_actor_animate::HitProcessor::ApplyUndying(float damageBefore) const {
  return character && character->data_character()->undying ? 0 : damageBefore;
}

// Each accumulator decides for itself: those of type InvincibleApply receive 0 while the actor is
// invincible, the others the full amount. That is why OnHit calls this before it lowers the
// damage.
void fight_actor_animate::HitProcessor::AccumulateDamage(float damage) {
  for (auto& [id, accumulator] : parent.damageTakenAccumulatorDic) {
    const bool heedsInvincibility = accumulator.accumulateType == DamageAccumulator::AccumulateType::InvincibleApply;
    accumulator.Accumulate(ApplyInvincible(damage, heedsInvincibility && parent.isInvincible()));
  }
}

// Looks and sound come first, then the loss of health. The number and the statistics must follow
// it, as they show what DecrementHealthAndCheckDead reports and not the damage that went in.
HitResult fight_actor_animate::HitProcessor::ProcessEffectiveHit(fight_skill_subaction* subaction_from,
                                                                 fight_actor* damageCauser,
                                                                 const HitResultIntemediate& hitResultIntermediate,
                                                                 const HitOption& hitOption) {
  const data_skillaction_element& action = *subaction_from->parent_action->skillaction_data;
  const bool isDefaultAttack = subaction_from->skill()->isDefaultAttack();
  const float damage = hitResultIntermediate.attack_damage;
  const bool isCritical = hitResultIntermediate.isCritical;

  // Holds back glow, recoil and effect only; sound, damage and number go on for each hit.
  if (!IsStillShown(action.attackPropertyType)) {
    PlayOnHitGlow();
    if (hitOption.playHitFx) PlayOnHitFx(damageCauser, action.attackPropertyType);
  }
  // The critical sound replaces that of the attack type, so the two don't play together.
  if (action.playHitSFX && isCritical) {
    AppServices::Play_SFX("fight/common/critical");
  } else if (action.playHitSFX) {
    PlayOnHitSfx(action.attackPropertyType, isDefaultAttack);
  }

  fight_actor* instigator = subaction_from->instigator();
  // A copy, because the caller's option is const and goes on to OnAttack as it was.
  HitOption hit = hitOption;
  hit.isDefaultAttack = isDefaultAttack;
  const HealthDecrementInfo info = parent.DecrementHealthAndCheckDead(instigator, damage, hit);
  parent.DrawDamageText(info.final_damage(), parent.GetDamageInfoType(), isCritical, hitOption.isHeal);
  parent.AccumulateStatistics(instigator, subaction_from, info, isCritical);
  if (hitOption.isTrueDamage) LogInfo("True Damage before: ", damage, ", final amount: ", info.final_damage());
  return {hitOption.raw_damage, damage, info.final_damage(), isCritical};
}

// Answering false also starts the time anew, so steady fire shows again and again: of hits at 0,
// 0.5 and 0.8 seconds, the first and third show. A change of type shows at once, and anyone but a
// hero gets every effect.
bool fight_actor_animate::HitProcessor::IsStillShown(AttackPropertyType type) {
  constexpr float kSeconds = 0.75f;
  const float now = fight_manager::ins->time->time;
  // The initial shownAt of -1 lets the first hit through even at time 0, whatever its type.
  if (parent.AsHero() && type == shownType && now - shownAt < kSeconds) return true;
  shownType = type;
  shownAt = now;
  return false;
}

void fight_actor_animate::HitProcessor::PlayOnHitGlow() {
  const KervoSkinManager_Fight* skin = parent.skinManager();
  if (skin && skin->skin_prefab()) skin->skin_prefab()->glow.Fight_OnHit(skin->hitFlash);
  if (parent.healthbar) parent.healthbar->OnHit();
}

// ProcessEffectiveHit passes the damage causer as instigator, so the recoil leads away from what
// struck and not from whoever used the skill. Either may be missing.
void fight_actor_animate::HitProcessor::PlayOnHitFx(const fight_actor* instigator, AttackPropertyType type) {
  if (recoil) recoil->Play(instigator);
  const engine::Random::ForLooks looks;
  if (auto* effects = parent.effectManager()) {
    effects->PlayAttackTypeEffect(instigator ? &instigator->GetNode() : nullptr, type);
  }
}
