#pragma once

#include <map>
#include <memory>
#include <vector>

#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/core/Vitals.h"
#include "Scenes/fight/core/markers/fight_marker_damageText.h"

namespace engine {
struct SoundClip;
}
class fight_healthbar;
class fight_skill_subaction;
enum class AttackPropertyType;

// An actor that tumbles as a rigid body. A hit's force reaches it.
class IEnginePhysicsActor {
 public:
  virtual void AddForce(Vec2 force) = 0;
  virtual void AddTorque(float torque) = 0;
  virtual void AddVelocityToRigidbody(Vec2 velocity) = 0;
  virtual void SetVelocity(Vec2 velocity) = 0;
  virtual void AddExplosionForce(float explosionForce, Vec2 explosionPosition) = 0;
  virtual Vec2 GetVelocity() const = 0;

 protected:
  ~IEnginePhysicsActor() = default;
};

// An actor with health. Every hit of the game enters through OnHit (Hits.cpp); health, damage over time and status
// effects are left to three handlers, which are new for each use.
class fight_actor_animate : public fight_actor {
 public:
  using HitOption = ::HitOption;

  struct HitResult {
    static const HitResult EMPTY;

    float rawDamage = 0;
    float attackDamage = 0;  // with critical and bonuses
    float finalDamage = 0;   // what health and shields lost
    bool isCritical = false;
  };

  class HitProcessor;  // HitProcessor.h

  // How long an immunity that is given in Initialize lasts, and whether it adds to an earlier one.
  enum class Immunity { Permanent, Long, Choco };

  using InfoType = fight_marker_damageText::InfoType;
  using HealthDecrementInfo = HPHandler::HealthDecrementInfo;
  using HealthRestoreInfo = HPHandler::HealthRestoreInfo;

  static void Describe(Class<fight_actor_animate>& c);

  fight_actor_animate();
  ~fight_actor_animate() override;

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;
  void OnFightFinished(bool playerWin) override;
  void SetDirection(float next_direction) override;
  float moveSpeed() const override { return isEntangled ? 0 : moveSpeedBase(); }
  virtual void PreloadResources() {}

  // The way that one cycle of its run covers.
  virtual float baseRunAnimMeter() const { return 1; }
  virtual int targetWeight() const;
  virtual bool isInvincible() const { return Has(StatusEffectType::Invincible); }
  bool isFreezed() const { return Has(StatusEffectType::Freeze); }
  bool Has(StatusEffectType effectType) const;
  float grounded_y() const;
  float hpNow() const;

  // `damageCauser` is what delivered it: the caster, or its projectile or area. Nothing happens unless the fight plays.
  virtual HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser, const HitOption& hitOption);
  virtual bool IsHitEffective(float attack_damage, float raw_damage) const;
  virtual void OnHitDOT(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                        const SkillDOTRuntime& dotInfo);
  // On the caster, after each of its hits.
  virtual void OnAttack(fight_actor_animate* hit_target, fight_skill_subaction* subaction_from,
                        const HitOption& hitOption, const HitResult& hitResult);
  virtual void TryLeechLifeDefault(fight_actor_animate* hit_target, fight_skill_subaction* subaction_from,
                                   const HitOption& hitOption, const HitResult& hitResult);
  virtual void PlayAttackTypeSFX(AttackPropertyType attackType, bool isDefaultAttack);
  virtual void DrawDamageText(float damage, InfoType infoType, bool isCritical, bool isHeal);
  virtual InfoType GetDamageInfoType() const;
  void AccumulateStatistics(fight_actor* instigator, fight_skill_subaction* subaction_from,
                            const HealthDecrementInfo& decrementInfo, bool isCritical);

  virtual HealthDecrementInfo DecrementHealth(float amount, const HitOption& hit);
  virtual HealthDecrementInfo DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                          const HitOption& hit);
  virtual HealthRestoreInfo RestoreHealth(float amount, bool showDamageText, bool playFx, bool assignStatistics);
  // Both answer the shield's id. The first takes a share of the maximum health.
  virtual int IncrementShield(float hp_effectiveness, float duration, bool absorb_damage, float absorb_damage_rate,
                              float damageReductionFactor, bool playFx);
  virtual int IncrementShieldByAmount(float amount, float duration, bool absorb_damage, float absorb_damage_rate,
                                      float damageReductionFactor, bool playFx);
  virtual void Suicide();

  // Answers the effect's id, or -1 when it is refused.
  virtual int AddStatusEffect(fight_actor* instigator, fight_actor* effectCauser, StatusEffectType type,
                              const StatusEffectRuntime& statusEffRuntime, bool playFX);
  void RemoveStatusEffect(StatusEffectType effectType, bool removeAll, bool isCured);
  bool RemoveStatusEffect(int statusEffectID, bool isCured);
  void RemoveEveryStatusEffects();
  void CureAllDebuffStatusEffects();
  void MakeImmune(Immunity preset, std::initializer_list<StatusEffectType> types);
  void AddOnStatusEffectFinished(auto* object, auto method) { onStatusEffectFinished.Add(object, method); }
  void RemoveOnStatusEffectFinished(auto* object, auto method) { onStatusEffectFinished.Remove(object, method); }

  // The status-effect handler calls these. A kind ignores an effect by an empty override.
  virtual void OnStatusEffectFinished(fight_actor_animate* actor, int effectId);
  virtual void OnEntangled();
  virtual void OnEntangleFinished() { isEntangled &= Has(StatusEffectType::Entangle); }
  virtual void OnTaunted(fight_actor_animate* taunter);
  virtual void OnTauntFinished() { isTaunted &= Has(StatusEffectType::Taunt); }
  virtual void OnStunned();
  virtual void OnStunFinished() { isStunned &= Has(StatusEffectType::Stun); }
  virtual void OnRaged() {}
  virtual void OnRageFinished() {}
  virtual void OnFreezed() {}
  virtual void OnFreezeFinished() {}
  virtual void BlockMoveFromStatusEffect(int statusEffectID, bool self, bool external);
  virtual void UnblockMoveFromStatusEffect(int statusEffectID);

  // The player has set the party upon it, or let it go.
  virtual void OnTapped() {}
  virtual void OnReleaseTapped() {}

  virtual int BlockMove(bool self, bool external);
  virtual bool UnblockMove(int blockInfoID);

  int BeginAccumulateDamage(DamageAccumulator::AccumulateType type);
  float GetCurrentAccumulatedDamage(int id) const;
  float EndAccumulateDamage(int id);

  std::vector<const engine::SoundClip*> deathSoundSFXs;
  bool useCustomHealthbar = false;
  const Template* healthbar_prefab = nullptr;

  bool isEntangled = false, isStunned = false, isTaunted = false;
  Ref<fight_healthbar> healthbar;
  std::unique_ptr<HPHandler> hpHandler;
  std::unique_ptr<DOTHandler> dotHandler;
  std::unique_ptr<StatusEffectHandler> status_effect_handler;
  Event<fight_actor_animate*, int> onStatusEffectFinished;  // loses its listeners when the actor dies

 protected:
  virtual std::unique_ptr<HitProcessor> LoadHitProcessor();
  virtual const Template* LoadHealthbarPrefab() const;

  void OnAwake() override;
  void OnUpdate() override;
  void UpdateSkin() override;
  void UpdateControl() override;

 private:
  void LoadHealthbar();
  void StopDrifting();

  std::unique_ptr<HitProcessor> hitProcessor;
  std::map<int, DamageAccumulator> damageTakenAccumulatorDic;
  int damageAccumulateId = 0;  // outlasts a use, so that an id that is kept too long reads nobody else's sum
  std::map<int, int> statusEffectMoveBlockPair;
};

using HitResult = fight_actor_animate::HitResult;

inline constexpr HitResult HitResult::EMPTY{};

class HitOption::Builder {
 public:
  Builder& WithRawDamage(float value) { return With(option.raw_damage, value); }
  Builder& WithCanLeechLife(bool value) { return With(option.canLeechLife, value); }
  Builder& WithCanCritical(bool value) { return With(option.canCritical, value); }
  Builder& WithIsTrueDamage(bool value) { return With(option.isTrueDamage, value); }
  Builder& WithPlayHitFx(bool value) { return With(option.playHitFx, value); }
  Builder& WithIgnoreShield(bool value) { return With(option.ignoreShield, value); }
  Builder& WithIgnoreDefense(bool value) { return With(option.ignoreDefense, value); }
  Builder& WithIgnoreInvincible(bool value) { return With(option.ignoreInvincible, value); }
  Builder& WithIgnoreLifesave(bool value) { return With(option.ignoreLifesave, value); }
  Builder& WithIsHeal(bool value) { return With(option.isHeal, value); }
  Builder& WithPhysicsForce(Vec2 value) { return With(option.physicsForce, value); }
  HitOption Build() const { return option; }

 private:
  template <class T>
  Builder& With(T& field, T value) {
    field = value;
    return *this;
  }

  HitOption option;
};
