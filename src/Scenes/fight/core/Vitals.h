#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Data/Skills/StatusEffectRuntime.h"
#include "Scenes/fight/core/FightTypes.h"
#include "Utilities/Time/KervoTimer.h"

class fight_skill_subaction;
struct SkillDOTRuntime;

// One hit: `{.raw_damage = 10, .playHitFx = true}`.
struct HitOption {
  class Builder;
  static Builder GetBuilder(float raw_damage);
  // With the raw damage of its action.
  static Builder GetBuilder(const fight_skill_subaction* subaction_from);

  float raw_damage = 0;
  bool canLeechLife = true;
  bool canCritical = true;    // only default attacks ever are
  bool isTrueDamage = false;  // no critical and no bonuses
  bool playHitFx = false;
  bool ignoreShield = false, ignoreDefense = false, ignoreInvincible = false, ignoreLifesave = false;
  bool isHeal = false;           // only the style of its number
  bool isDefaultAttack = false;  // OnHit takes it from the skill
  bool isTick = false;           // of a burn or a poison
  Vec2 physicsForce{};
};

// An actor with health makes these three handlers anew for each use, and steps them by fight time in this order.
// Whatever they call may come back to them and add, end or kill.

// Health, and the shields in front of it.
class HPHandler {
 public:
  static constexpr float kForEver = -1;

  // Where one hit's damage went.
  struct HealthDecrementInfo {
    float final_damage() const { return health_decrementAmount + shield_decrementAmount; }

    float orignal_damageAmount = 0;
    float shield_defense_decrementAmount = 0,
          shield_decrementAmount = 0;  // prevented at the shields, and taken by them
    float health_defense_decrementAmount = 0, health_decrementAmount = 0;  // the same for health
    float final_health_decrementAmount = 0;                                // no more than the health there was
  };
  struct HealthRestoreInfo {
    float resultHp = 0, expectedRestoreAmount = 0, overhealAmount = 0;
  };

  // Full health: the actor's stats must be there.
  explicit HPHandler(fight_actor_animate* actor);

  float hp_max() const;
  float shield_total_amount() const;
  float shielded_hp_now() const { return hp_now + shield_total_amount(); }
  // So little is left that the next heavy blow may be the last.
  bool IsNearlyDown() const { return hp_now > 0 && hp_now < 0.3f * hp_max(); }
  bool shild_exists() const { return !shield_infos.empty(); }

  // The shields that end soonest take it first.
  HealthDecrementInfo DecrementHealth(float attackerDamageAmount, const HitOption& hit = {});
  // The same sum without any change, and not limited by the health there is.
  HealthDecrementInfo PredictDamage(float attackerDamageAmount, const HitOption& hit = {});
  // Stops at the maximum only: a negative amount takes health away.
  HealthRestoreInfo RestoreHealth(float amount);

  // Both answer the new shield's id; the first takes a share of the maximum health. An absorbing shield heals by a
  // share of what it takes; `damageReductionFactor` of what reaches a shield costs it nothing.
  int IncrementShield(float hp_effectiveness, float duration, bool absorb_damage = false, float absorb_damage_rate = 0,
                      float damageReductionFactor = 0, bool playFx = true);
  int IncrementShieldByAmount(float amount, float duration, bool absorb_damage = false, float absorb_damage_rate = 0,
                              float damageReductionFactor = 0, bool playFx = true);

  template <class T, class Method>
  void AddOnShieldFinished(T* listener, Method onShieldFinished) {
    RemoveOnShieldFinished(listener, onShieldFinished);
    action_OnShieldFinished.Add(listener, onShieldFinished);
  }
  template <class T, class Method>
  void RemoveOnShieldFinished(T* listener, Method onShieldFinished) {
    action_OnShieldFinished.Remove(listener, onShieldFinished);
  }
  void OnShieldFinished(int shieldID, bool isTimeout) { action_OnShieldFinished.Invoke(actor, shieldID, isTimeout); }

  void Update(float deltaTime);

  fight_actor_animate* const actor;
  float hp_now;                                                    // may fall below 0
  Event<fight_actor_animate*, int, bool> action_OnShieldFinished;  // its id, and whether it ran out rather than broke

 private:
  struct ShieldInfoInternal {
    int shildId;
    float duration, amount;
    bool absorb_damage;
    float absorb_damage_rate, damageReductionFactor;
    KervoTimer timer;
    bool broken = false;  // it leaves when the hit is over
  };

  HealthDecrementInfo Resolve(float damage, const HitOption& hit, bool apply);
  float MeetShields(HealthDecrementInfo& info, float multiplier, bool ignore_defence, bool apply);
  ShieldInfoInternal* FindShield(int id);
  void Drain(int id, float amount, bool breaks);
  void RemoveShield(int id);

  int _shildId = 0;
  std::vector<ShieldInfoInternal> shield_infos;
};

// Burns and poisons. Each deals its damage as ordinary hits, two a second, and none merges with another.
class DOTHandler {
 public:
  static constexpr float DOT_INTERVAL = 0.5f;

  explicit DOTHandler(fight_actor_animate* parent) : parent(parent) {}

  void Assign(const SkillDOTRuntime& dotRuntime, const fight_skill_subaction* subaction_from,
              fight_actor* damageCauser);
  bool dotExists() const { return !dot_infos.empty(); }
  // What is still to come, after defence.
  float dotDamageTotal() const;
  void CureAllDots() { dot_infos.clear(); }
  void Update(float deltaTime);

 private:
  struct DOTInfoInternal {
    int totalTick() const { return static_cast<int>(duration / DOT_INTERVAL); }
    float tickRawDamage() const { return totalTick() > 0 ? totalRawDamage / totalTick() : 0; }
    float totalRawDamageLeft() const { return tickRawDamage() * (totalTick() - tickCount); }

    int dotId;
    float totalRawDamage, duration;
    int tickCount;
    KervoTimer timer;
    std::shared_ptr<fight_skill_subaction> subaction_from;
    Use<fight_actor> damageCauser;
  };

  DOTInfoInternal* FindDot(int id);
  void OnTick(DOTInfoInternal dotInfo);

  int _dotId = 0;
  fight_actor_animate* const parent;
  std::vector<DOTInfoInternal> dot_infos;
};

// Stuns, slows and buffs: which are taken, how long they last, and what they do to their actor meanwhile.
// An effect keeps its id when it is overwritten or extended, and with it its one move block and its coefficients.
class StatusEffectHandler {
 public:
  static constexpr float INFINITE_IMMUNITY = -1;
  static constexpr int kRefused = -1;

  struct EffectInfoInternal {
    StatusEffectType effectType() const { return effect_data->effectType; }
    float duration_left() const { return timer.count_left(); }
    bool finished() const { return timer.Finished(); }

    const data_statuseffect* effect_data;
    KervoTimer timer;
    int effectInfoID;
    float duration;
    int64_t addedFrame;  // in which it loses no time
  };

  explicit StatusEffectHandler(fight_actor_animate* parent) : parent(parent) {}

  // Answers the effect's id, or kRefused. Others go through the actor's AddStatusEffect, which has rules of its own.
  int addStatusEffect(fight_actor* instigator, fight_actor* effectCauser, StatusEffectType type,
                      const StatusEffectRuntime& runtimeData, bool playFX = true);
  void finishStatusEffect(StatusEffectType type, bool removeAll, bool isCured = false);
  bool finishStatusEffect(int statusEffectID, bool isCured = false);
  void removeAllStatusEffects();
  void cureAllDebuffStatusEffects();

  bool IsApplied(StatusEffectType type) const { return GetLongestAppliedEffect(type) != nullptr; }
  int GetCurrentStack(StatusEffectType type) const;
  // Good until the next change.
  const EffectInfoInternal* GetLongestAppliedEffect(StatusEffectType type) const;
  const std::vector<EffectInfoInternal>& Applied() const { return effects_applied; }

  // With `willAccumulate` the time is added to a running immunity, and one for ever stays so.
  void SetImmunity(StatusEffectType type, float duration, bool willAccumulate = true, bool removeIfAlreadyExists = true,
                   bool isCured = false);
  void RemoveImmunity(StatusEffectType type);
  bool IsImmuneTo(StatusEffectType type) const;

  void Update(float deltaTime);

  bool immuneToAllDebuffs = false;

 private:
  struct Immunity {
    StatusEffectType type;
    std::optional<KervoTimer> timer;  // none: for ever
  };

  Immunity* FindImmunity(StatusEffectType type);
  void onStatusEffectInit(const data_statuseffect& effect, int statusEffectID, fight_actor* effectCauser,
                          const StatusEffectRuntime& statusEffRuntime, bool playEffect);
  void onStatusEffectFinished(const data_statuseffect& effect, int statusEffectID);

  int _id = 0;
  fight_actor_animate* const parent;
  std::vector<EffectInfoInternal> effects_applied;  // oldest first; one that is applied again goes to the end
  std::vector<Immunity> immunityDict;
};

// The sum of the damage that an actor has taken since a skill or a phase asked for it.
struct DamageAccumulator {
  enum class AccumulateType { InvincibleIgnore, InvincibleApply };  // the second counts nothing while invincible

  explicit DamageAccumulator(AccumulateType type) : accumulateType(type) {}
  void Accumulate(float damage) { damageAccumulated += damage; }

  AccumulateType accumulateType;
  float damageAccumulated = 0;
};
