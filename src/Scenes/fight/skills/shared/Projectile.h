#pragma once

#include <vector>

#include "Engine/Core/Curve.h"
#include "Presentation/Skins/SkinParts.h"
#include "Scenes/fight/skills/kit/fight_actorcomp_control_skill.h"

// Flies straight ahead until it touches what it was aimed at, or the ground, or has flown its distance. It has every
// rule of moving, touching and bursting; other shots override single steps.
class fight_actorcomp_control_skill_shared_projectile : public fight_actorcomp_control_skill {
 public:
  static constexpr float kNoLimit = -1;

  static void Describe(Class<fight_actorcomp_control_skill_shared_projectile>& c);

  void Initialize(fight_actor* actor) override;
  void OnUpdate(float deltaTime) override;

 protected:
  struct Flight {
    float distance_moved = 0;
    Use<fight_actor_animate> target;
    Vec3 target_point{};
    TargetType targetType = TargetType::Actor;
  };

  virtual void ProjectileUpdate(float deltaTime);
  virtual void MoveProjectile(Vec2 moveAmount);
  virtual void Move(Vec2 amount);
  // True stops this frame's move.
  virtual bool CollisionCheck();
  // With none on the ground.
  virtual void OnCollideActor(fight_actor_animate* collidedActor);
  virtual void OnCollidePoint(Vec3 collidedPoint);
  virtual void ApplyPhysicsOnCollidePoint(Vec3 collidedPoint);
  virtual FxElement* PlayDeathFX();
  virtual void OnAfterCollideActor(fight_actor_animate* collidedActor) {}
  virtual void OnAfterCollidePoint(Vec3 collidedPoint) {}

  float physicsForce() const { return Stat(physicsForceField); }
  // Both test before they move, and answer whether something was touched.
  bool SplitMoveAndCheckCollision(Vec2 moveAmount);
  bool CollisionCheckAndMove(Vec2 moveAmount);
  bool CollisionCheck_SceneNode();
  bool CollisionCheck_Point();
  virtual Actors GetPotentialColliders() const;
  bool IsOnTheGround() const;
  bool Touches(const fight_actor_animate* other, bool onlyItsCenter = false) const;
  // The end's effect, drawn just in front of whom it struck, and its sound.
  void Burst(fight_actor_animate* struck);
  void PlayDeathSFX();

  SkillStatField physicsForceField = 100;
  float projectileSpeed = 1, max_move_distance = 16;
  bool splitMove = true;
  float maxMovePerIteration = 0.2f;
  bool target_teammates = false;
  bool hitTargetOnly = false;  // while that is valid
  bool playHitPublicFX = true;
  bool preciseCheck = false;
  bool dieIfGrounded = false;
  const Template* EffectDeathPrefab = nullptr;
  bool deathFxSnapGround = false, deathFxSnapPlayArea = false;
  SFXSpawnData::PlayType playType = SFXSpawnData::PlayType::Single;
  const engine::SoundClip* ExplodeSFX = nullptr;
  std::vector<const engine::SoundClip*> ExplodeSFXs;
  bool fixTargetPosition = false;  // aims at where the target stood
  bool hitOnOverlapTargetCenter = false;

  Flight flight;
};

// Is launched along a fixed vector, and after a while turns towards its target, harder and harder.
class fight_actorcomp_control_skill_shared_projectile_launchandwait
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  static void Describe(Class<fight_actorcomp_control_skill_shared_projectile_launchandwait>& c);

  void Initialize(fight_actor* actor) override;

 protected:
  enum class State { Waiting, Shooting };
  struct Homing {
    State state = State::Waiting;
    float timeCounter = 0;
    Vec2 currentVel{};
  };

  void ProjectileUpdate(float deltaTime) override;

  Vec2 launchVector{};  // not mirrored with the facing
  float launchSpeed = 0, launchWaitTime = 0.5f;
  float reachFullGuidedTime = 1;
  engine::Curve reachFullGuidedCurve;  // how much of the way to the target it turns in a sixtieth of a second

  Homing homing;

 private:
  void Steer();
};
