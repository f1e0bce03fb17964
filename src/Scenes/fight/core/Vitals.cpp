/*
 * Keeps an actor's health, shields and damage over time. A hit is resolved against the shields
 * first, and what passes them is scaled by defence and taken from health; a prediction runs the
 * same sum with `apply` off. Damage over time holds no health of its own but sends each tick
 * through the parent's OnHit. Listeners, heals and hits may change the lists during a walk, so
 * entries are looked up again by id after such calls.
 */
#include "Scenes/fight/core/Vitals.h"

#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace {

// A walk that calls out goes by ids, since its list may change meanwhile.
using WalkedIds = engine::InlineList<int, 16>;

}  // namespace

// `actor` is declared before `hp_now`, so it is already set when hp_max() reads the stats through
// it.
HPHandler::HPHandler(fight_actor_animate* actor) : actor(actor), hp_now(hp_max()) {}

float HPHandler::hp_max() const { return actor->stat->HPMax(); }

float HPHandler::shield_total_amount() const {
  float total = 0;
  for (const ShieldInfoInternal& shield : shield_infos) total += shield.amount;
  return total;
}

HPHandler::HealthDecrementInfo HPHandler::DecrementHealth(float attackerDamageAmount, const HitOption& hit) {
  HealthDecrementInfo info = Resolve(attackerDamageAmount, hit, true);
  // Health is read after Resolve, since an absorbing shield may have healed the actor meanwhile.
  // With 30 health and 50 damage the final figure is 30, while hp_now drops to -20.
  info.final_health_decrementAmount = hp_now < 0 ? 0 : std::min(info.health_decrementAmount, hp_now);
  hp_now -= info.health_decrementAmount;
  return info;
}

HPHandler::HealthDecrementInfo HPHandler::PredictDamage(float attackerDamageAmount, const HitOption& hit) {
  return Resolve(attackerDamageAmount, hit, false);
}

HPHandler::HealthDecrementInfo HPHandler::Resolve(float damage, const HitOption& hit, bool apply) {
  // No defence turns a hit into a heal.
  const fight_stat& stat = *actor->stat;
  const float ofItsKind = hit.isDefaultAttack ? stat.Hardening() : stat.SkillDefense();
  // The stats are factors on damage, not amounts: 0.8 and 0.5 give 0.4, so 100 raw damage costs 40
  // health and 60 counts as prevented. A product above 1 makes the prevented part negative.
  const float multiplier = hit.ignoreDefense ? 1 : std::max(stat.Defense(), 0.0f) * std::max(ofItsKind, 0.0f);

  HealthDecrementInfo info{.orignal_damageAmount = damage};
  const float rest = hit.ignoreShield ? damage : MeetShields(info, multiplier, hit.ignoreDefense, apply);
  info.final_health_decrementAmount = info.health_decrementAmount = multiplier * rest;
  info.health_defense_decrementAmount = rest - info.health_decrementAmount;
  return info;
}

// Answers the raw damage that gets past them.
float HPHandler::MeetShields(HealthDecrementInfo& info, float multiplier, bool ignore_defence, bool apply) {
  // Shields without an end sort last, and equal times fall back to the lower id, which is the
  // older shield.
  std::ranges::sort(shield_infos, {}, [](const ShieldInfoInternal& shield) {
    return std::pair(shield.duration == kForEver ? INFINITY : shield.timer.count_left(), shield.shildId);
  });
  WalkedIds ids, broken;
  // A shield added by a callback during this hit is not among these ids, so it takes none of it.
  for (const ShieldInfoInternal& shield : shield_infos) ids.push_back(shield.shildId);

  float rest = info.orignal_damageAmount;
  for (const int id : ids) {
    const ShieldInfoInternal* shield = FindShield(id);
    if (!shield || shield->broken) continue;
    // The better of the two protections counts, not their product: a reduction of 0.3 gives 0.7
    // under a multiplier of 0.9, but 0.4 under one of 0.4.
    const float effectiveness = ignore_defence ? 1 : std::min(1 - shield->damageReductionFactor, multiplier);
    // Such a shield stops everything at no cost. Leaving here also keeps the division below from
    // meeting zero.
    if (effectiveness <= 0) {
      info.shield_defense_decrementAmount += std::exchange(rest, 0);
      continue;
    }
    // The raw damage this shield can stop. An amount of 20 at 0.4 stops 50, so a hit of 80 takes
    // the 20, has 30 prevented and sends 30 on. A hit of exactly 50 breaks it too.
    const float capacity = shield->amount / effectiveness;
    const bool breaks = capacity <= rest;
    const float stopped = breaks ? capacity : rest, taken = breaks ? shield->amount : rest * effectiveness;
    info.shield_decrementAmount += taken;
    info.shield_defense_decrementAmount += stopped - taken;
    rest -= stopped;
    // `shield` must not be used after this call, which may change the list.
    if (apply) Drain(id, taken, breaks);
    if (!breaks) break;
    if (apply) broken.push_back(id);
  }
  // Until now the broken shields stayed in the list, flagged so that a hit arriving from a
  // callback passes over them.
  for (const int id : broken) RemoveShield(id);
  return rest;
}

HPHandler::ShieldInfoInternal* HPHandler::FindShield(int id) {
  const auto shield = std::ranges::find(shield_infos, id, &ShieldInfoInternal::shildId);
  return shield == shield_infos.end() ? nullptr : &*shield;
}

// The id must still be in the list. Amount and flag are written before the heal and the listeners,
// which may come back here, and the reference is not used after them.
void HPHandler::Drain(int id, float amount, bool breaks) {
  ShieldInfoInternal& shield = *FindShield(id);
  shield.amount = std::max(shield.amount - amount, 0.0f);
  shield.broken = breaks;
  const float healed = shield.absorb_damage ? shield.absorb_damage_rate * amount : 0;
  if (healed > 0) actor->RestoreHealth(healed, true, true, true);
  if (breaks) OnShieldFinished(id, false);
}

void HPHandler::RemoveShield(int id) {
  std::erase_if(shield_infos, [id](const ShieldInfoInternal& shield) { return shield.shildId == id; });
  if (auto* effects = actor->effectManager()) effects->StopShieldEffect(id);
}

HPHandler::HealthRestoreInfo HPHandler::RestoreHealth(float amount) {
  const float wanted = hp_now + amount;
  // At 90 of 100 health, restoring 30 gives 100 and reports 20 as overheal.
  hp_now = std::min(wanted, hp_max());
  return {hp_now, amount, wanted - hp_now};
}

int HPHandler::IncrementShield(float hp_effectiveness, float duration, bool absorb_damage, float absorb_damage_rate,
                               float damageReductionFactor, bool playFx) {
  LogInfo(actor->GetNode().Name(), " Shield Incremented Eff: ", hp_effectiveness);
  return IncrementShieldByAmount(hp_max() * hp_effectiveness, duration, absorb_damage, absorb_damage_rate,
                                 damageReductionFactor, playFx);
}

int HPHandler::IncrementShieldByAmount(float amount, float duration, bool absorb_damage, float absorb_damage_rate,
                                       float damageReductionFactor, bool playFx) {
  LogInfo(actor->GetNode().Name(), " Shield Incremented: ", amount);
  // Ids only count up, so a late lookup of a removed shield cannot hit a newer one.
  const int id = _shildId++;
  shield_infos.push_back(
      {id, duration, amount, absorb_damage, absorb_damage_rate, damageReductionFactor, KervoTimer(duration)});
  if (auto* effects = actor->effectManager(); effects && playFx) effects->PlayShieldEffect(id);
  return id;
}

void HPHandler::Update(float deltaTime) {
  WalkedIds over;
  for (ShieldInfoInternal& shield : shield_infos) {
    shield.timer.Count(deltaTime);
    if ((shield.duration != kForEver && shield.timer.Finished()) || shield.amount == 0) over.push_back(shield.shildId);
  }
  for (const int id : over) {
    // An earlier listener may have removed it already. Unlike in a hit, the shield is gone before
    // its listeners hear of it.
    if (!FindShield(id)) continue;
    RemoveShield(id);
    OnShieldFinished(id, true);
  }
}

void DOTHandler::Assign(const SkillDOTRuntime& dotRuntime, const fight_skill_subaction* subaction_from,
                        fight_actor* damageCauser) {
  // The total is worked out from the caster once, so later changes to the caster do not alter it.
  // Shared ownership keeps the subaction there for the later ticks.
  dot_infos.push_back({.dotId = _dotId++,
                       .totalRawDamage = dotRuntime.GetTotalRawDamage(subaction_from->caster()),
                       .duration = dotRuntime.duration,
                       .tickCount = 0,
                       .timer = KervoTimer(dotRuntime.duration),
                       .subaction_from = subaction_from->Shared(),
                       .damageCauser = damageCauser});
}

float DOTHandler::dotDamageTotal() const {
  float total = 0;
  for (const DOTInfoInternal& dot : dot_infos) total += dot.totalRawDamageLeft();
  return total == 0 ? 0 : total * std::max(parent->stat->Defense(), 0.0f);
}

DOTHandler::DOTInfoInternal* DOTHandler::FindDot(int id) {
  const auto dot = std::ranges::find(dot_infos, id, &DOTInfoInternal::dotId);
  return dot == dot_infos.end() ? nullptr : &*dot;
}

void DOTHandler::Update(float deltaTime) {
  if (!fight_actor::IsAlive(parent)) return CureAllDots();
  WalkedIds ids;
  for (DOTInfoInternal& dot : dot_infos) {
    dot.timer.Count(deltaTime);
    ids.push_back(dot.dotId);
  }
  for (const int id : ids) {
    // Each round finds the entry again and checks that the parent lives, since the last tick may
    // have cured or killed.
    while (DOTInfoInternal* dot = FindDot(id)) {
      if (!fight_actor::IsAlive(parent)) return CureAllDots();
      // Ticks are paid by elapsed time, not by frame: at 1.2 seconds two are due, and a long step
      // pays both.
      if (dot->tickCount >= static_cast<int>(dot->timer.count() / DOT_INTERVAL)) break;
      // Counted before the hit, so anything that asks for the remaining damage during it no longer
      // includes this tick.
      ++dot->tickCount;
      OnTick(*dot);
    }
  }
  // Comes after the ticks, so those due in the last step are still dealt.
  std::erase_if(dot_infos, [](const DOTInfoInternal& dot) { return dot.timer.Finished(); });
}

// By value: the hit may cure it.
void DOTHandler::OnTick(DOTInfoInternal dotInfo) {
  parent->OnHit(dotInfo.subaction_from.get(), dotInfo.damageCauser,
                {.raw_damage = dotInfo.tickRawDamage(), .isTick = true});
}
