/*
 * Applies the extras that a skill's part puts on a target: a knockback, a status effect or a
 * shield. The knockback works straight from its data, while the other two resolve their numbers
 * per caster rank into snapshots. For those two, TakeSnapshot has to run before ApplyDecoration,
 * which reads the last taken snapshot without checking for null. Their constructors only prepare
 * the snapshot of the current rank and don't take it.
 */
#include "Scenes/fight/skills/casting/Decorations.h"

#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Mover.h"

float fight_skill_subaction_decoration_knuckback::GetKnuckbackDirection(const fight_actor_animate& target) const {
  // Zero counts as positive, so a target standing exactly on the caster is still pushed, to the
  // right.
  const auto sign = [](float value) { return value >= 0 ? 1.0f : -1.0f; };
  switch (knuckback.directionType) {
    // With the caster at 5 and the target at 3 the difference is -2, so the result is -1 and the
    // target moves further left.
    case KnuckbackDirectionType::OppositeFromCaster: return sign(target.Position().x - caster()->Position().x);
    case KnuckbackDirectionType::TowardsCaster: return sign(caster()->Position().x - target.Position().x);
    case KnuckbackDirectionType::Absolute: return sign(knuckback.xAmount);
  }
  // For the remaining direction types the target's own facing decides.
  return target.direction_x();
}

void fight_skill_subaction_decoration_knuckback::ApplyDecoration(fight_actor_animate* target) {
  fight_actorComp_physics* physics = target->physics;
  if (!physics) return;
  const bool isAbsolute = knuckback.directionType == KnuckbackDirectionType::Absolute;
  // An absolute amount already carries its sign. Multiplying it by the direction would lose that:
  // -4 would become -1 * -4 = 4.
  const float xAmount = isAbsolute ? knuckback.xAmount : GetKnuckbackDirection(*target) * knuckback.xAmount;

  if (knuckback.moveType == KnuckbackMoveType::Velocity) {
    if (knuckback.moveX) physics->SetVelocityX(xAmount, true);
    if (knuckback.moveY) physics->SetVelocityY(knuckback.yAmount, true);
  } else if (knuckback.moveType == KnuckbackMoveType::Distance) {
    if (knuckback.moveX) {
      // Each axis blocks movement for as long as its distance takes to cover, before its velocity
      // is set.
      physics->BlockMove(true, false, knuckback.xMoveTime);
      physics->SetVelocityXByDistance(xAmount, knuckback.xMoveTime, true);
    }
    if (knuckback.moveY) {
      physics->BlockMove(true, false, knuckback.yMoveTime);
      physics->SetVelocityYByDistance(knuckback.yAmount, knuckback.yMoveTime, true);
    }
  }
}

fight_skill_subaction_decoration_statuseffect::snapshot::snapshot(
    const fight_skill_subaction_decoration_statuseffect* parent, int rank)
    : snapshot_base(rank) {
  const std::optional<StatusEffectData>& effect = parent->data_statuseffect->statusEffectData;
  // Without an effect in the data the runtime keeps its default values.
  if (effect)
    statusEffectRuntime = effect->GetRuntime(parent->parent_subaction->skill()->GetSnapshot(rank)->skillStat());
}

fight_skill_subaction_decoration_statuseffect::fight_skill_subaction_decoration_statuseffect(
    fight_skill_subaction* subaction, const Data* data)
    : fight_skill_subaction_decoration(subaction),
      data_statuseffect(data),
      snapshotResolver(SnapshotResolverBase<snapshot>::From(this)) {
  // Runs in the body, when the fields that the snapshot reads through its parent are already set.
  // The skill must be able to give its own snapshot for this rank by now.
  snapshotResolver.GetOrCreateSnapshot(caster()->rank());
}

void fight_skill_subaction_decoration_statuseffect::ApplyDecoration(fight_actor_animate* target) {
  const StatusEffectRuntime& effect = snapshotResolver.GetLastTakenSnapshot()->statusEffectRuntime;
  // An effect that doesn't last is not added at all.
  if (effect.duration > 0) target->AddStatusEffect(caster(), caster(), effect.effType, effect, true);
}

fight_skill_subaction_decoration_shield::snapshot::snapshot(const fight_skill_subaction_decoration_shield* parent,
                                                            int rank)
    : snapshot_base(rank) {
  const Data& shield = *parent->data_shield;
  const SkillStat& stat = parent->parent_subaction->skill()->GetSnapshot(rank)->skillStat();
  shield_duration = shield.shield_duration.GetValue(stat);
  hp_effectiveness = shield.hp_effectiveness.GetValue(stat);
  moreShield = shield.moreShield.GetValue(stat);
  // The one value here that is the same at every rank.
  absorb_damage = shield.absorb_damage;
  absorb_damage_rate = shield.absorb_damage_rate.GetValue(stat);
  damage_reduction_factor = shield.damage_reduction_factor.GetValue(stat);
}

fight_skill_subaction_decoration_shield::fight_skill_subaction_decoration_shield(fight_skill_subaction* subaction,
                                                                                 const Data* data)
    : fight_skill_subaction_decoration(subaction),
      data_shield(data),
      snapshotResolver(SnapshotResolverBase<snapshot>::From(this)) {
  snapshotResolver.GetOrCreateSnapshot(caster()->rank());
}

void fight_skill_subaction_decoration_shield::ApplyDecoration(fight_actor_animate* target) {
  const snapshot& shield = *snapshotResolver.GetLastTakenSnapshot();
  // Read at the moment of applying, so unlike the snapshot's numbers it follows changes to the
  // caster after the cast.
  const float buff = caster()->GetStatCoeff(CoeffName::SkillEffectivenessBuff);  // 1 without any
  // A share of 0.2 with 0.5 on top and a buff of 1.2 gives 0.2 * 1.5 * 1.2 = 0.36.
  target->hpHandler->IncrementShield(shield.hp_effectiveness * (1 + shield.moreShield) * buff, shield.shield_duration,
                                     shield.absorb_damage, shield.absorb_damage_rate, shield.damage_reduction_factor,
                                     true);
}
