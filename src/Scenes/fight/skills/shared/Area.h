#pragma once

#include "Scenes/fight/skills/kit/fight_actorcomp_control_skill.h"

// The ticks of an area: one for each term that has passed, but none at or after its end, however long the frames are.
// The tick at the very start is the area's own business, and with a term of 0 it is the only one.
class AreaTicks {
 public:
  static constexpr float kEndless = -1;

  AreaTicks(float duration, float term) : duration(duration), term(term) {}

  bool IsOver() const { return duration >= 0 && durationCount >= duration; }
  // How many fall into this step.
  int Count(float step);

 private:
  float duration, term;
  float durationCount = 0;
  int next = 1;  // by number, since two sums of the same steps round differently and would give a tick too many
};

// A band of the field that hits everybody in it again and again, for the spawning action's damage in all. Each tick is
// a built skill that the object's own skill component casts, so its template needs one.
class fight_actorcomp_control_skill_shared_AOE : public fight_actorcomp_control_skill {
 public:
  enum class AOESFXPlayType { None, Once, Loop };

  static constexpr float kWholePlayArea = -1;

  static void Describe(Class<fight_actorcomp_control_skill_shared_AOE>& c);

  void Initialize(fight_actor* actor) override;
  void OnEnabled() override { StartAOECoroutine(); }

 protected:
  virtual float duration() const { return Stat(durationField); }
  virtual float totalDamageEff() const { return ActionShare(); }
  virtual float width() const;
  virtual void StartAOECoroutine();
  virtual void OnAOERuntimeSkillCast() {}
  virtual Node* SpawnEffect();
  virtual void TrySetEffectWidth(Node& effect, float width);
  virtual std::shared_ptr<fight_skill> CreateSkill();

  Vec2 hitbox_size() const { return {width(), PlayArea().height}; }
  // Rounded, so the ticks add up to the total only where the duration is a whole number of terms.
  int totalTickCount() const;
  float damageEffPerHit() const;
  fight_actor::Team targetTeam() const { return Skill().TargetTeam(); }
  float dotDamagePerHitEffectiveness() const { return Stat(dotDamagePerHitEffectivenessField); }
  float dotDamageDuration() const { return Stat(dotDamageDurationField); }
  bool CasterDeadOrStunnedOrFreezed() const { return CasterIs(Dead | Stunned | Frozen); }
  void CastAOERuntimeSkill();

  // What CreateSkill builds from.
  SkillRecipe TickRecipe() const;
  Hitbox TickHitbox() const;
  StatusEffectRuntime TickEffect() const;

  const Template* AOEEffectPrefab = nullptr;
  bool StopIfCasterInvalid = true;
  float delayStartSeconds = 0;
  bool warns = false;  // red ground, until the last tick
  SkillStatField durationField;
  float effect_term = 0;
  bool snap_ground = false, snap_playarea = false;
  AOESFXPlayType sfxPlayType = AOESFXPlayType::None;
  const engine::SoundClip* AOESFX = nullptr;
  float sfx_begin_offset = 0, sfx_term = 0.5f;
  bool target_teammates = false;
  bool applyPhysicsForce = false;
  float force = 0;
  HitboxPhysicsForceDirType forceDir = HitboxPhysicsForceDirType::FromHitboxCenter;
  AttackPropertyType attackPropertyType = AttackPropertyType::None;
  bool playHitSFX = true;
  SkillStatField widthField;
  std::optional<StatusEffectData> statusEffectData;
  bool applyDot = false;
  SkillStatField dotDamagePerHitEffectivenessField, dotDamageDurationField;

  std::string AOESkillName;
  std::shared_ptr<fight_skill> AOESkill;
  Use<Node> AOEEffectGO;

 private:
  bool IsOver(const AreaTicks& ticks) const;
  void StopEffect();
  void WarnUntilLastTick();
  Routine Damage();
  Routine Sound();

  RoutineHandle damage_coroutine, sfx_coroutine;
};
