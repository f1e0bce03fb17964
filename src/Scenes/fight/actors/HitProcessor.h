#pragma once

#include <array>

#include "Scenes/fight/actors/fight_actor_animate.h"

class FreeRoom;
class HitRecoil;
struct SkillDamageBonusRuntime;

// Set on a monster while hero_009 drags it, which counts as crowd control.
inline const ActorVar<bool> hero_009_active_000_pulled{"hero_009_active_000_pulled"};

// Works out what a hit on its actor is worth, and carries it out. A kind with rules of its own overrides
// CalculateHitResult and answers its processor from LoadHitProcessor.
class fight_actor_animate::HitProcessor {
 public:
  struct HitResultIntemediate {
    float raw_damage = 0, attack_damage = 0;
    bool isCritical = false;
  };

  explicit HitProcessor(fight_actor_animate& parent);
  virtual ~HitProcessor() = default;

  virtual HitResultIntemediate CalculateHitResult(fight_skill_subaction* subaction, const HitOption& hitOption);
  HitResult ProcessEffectiveHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                                const HitResultIntemediate& hitResultIntermediate, const HitOption& hitOption);

  static bool RollCritical(float criticalProbability);
  static float ApplyCritical(float damageBefore) { return damageBefore + damageBefore; }
  float ApplySkillDamageBonus(float damageBefore, fight_skill* skill) const;
  float ApplySkillSubactionDamageBonus(float damageBefore, fight_skill_subaction* skill_subaction) const;
  float ApplyCCDamageBonus(float attack_damage) const;
  static float ApplyInvincible(float damageBefore, bool isInvincible) { return isInvincible ? 0 : damageBefore; }
  float ApplyUndying(float damageBefore) const;
  void AccumulateDamage(float damage);

  void PlayOnHitGlow();
  void PlayOnHitFx(const fight_actor* instigator, AttackPropertyType type);
  void PlayOnHitSfx(AttackPropertyType type, bool isDefaultAttack) { parent.PlayAttackTypeSFX(type, isDefaultAttack); }

  // The numbers that jumped out of its actor last: damage, critical damage, healing.
  std::array<Use<fight_marker_damageText>, 3> latestNumbers;
  std::array<float, 3> tooSmallToShow{};
  static FreeRoom RoomForNumbers();

 protected:
  fight_actor_animate& parent;

 private:
  // A cook who stands in fire or hail is struck again and again; in between, the face must show.
  bool IsStillShown(AttackPropertyType type);
  float WithBonus(float damage, const SkillDamageBonusRuntime& bonus, const fight_actor* caster) const;

  const ICharacterActor* const character;  // none for an actor without a row
  const Ref<HitRecoil> recoil;             // may be none
  AttackPropertyType shownType{};
  float shownAt = -1;
};
