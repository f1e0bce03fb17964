#pragma once

#include <vector>

#include "Scenes/fight/actors/Characters.h"

// What monsters of several encounters have in common.

namespace engine {
class Rigidbody2D;
}
class fight_actorcomp_optional_timer;

// A boss that gets angrier step by step. Each step replaces the one before, and lasts for the rest of the fight.
class RagingBoss : public fight_actor_animate_character_monster_boss {
 public:
  static void Describe(Class<RagingBoss>& c);

  void Initialize(const Value& value) override;
  bool canRageMore() const { return rageCount < std::ssize(damageBuffInfos); }
  // Nothing at the top of the ladder.
  void BuffSelf();

  std::vector<float> damageBuffInfos;
  int rageCount = 0;

 protected:
  void Update_Playing() override;

 private:
  void ApplyRageBuff();

  float buffFxStopAfter = 0.75f;
  KervoTimer buffFxStopTimer;
};

// A monster that is thrown into the fight and tumbles as a rigid body, pushed about by hits. Its template extends
// bases/bomb.
class PhysicsBomb : public fight_actor_animate_character_monster, public IEnginePhysicsActor {
 public:
  static void Describe(Class<PhysicsBomb>& c);

  void Initialize(const Value& value) override;
  void SetDirection(float) override {}
  void OnActorDying(fight_actor* death_instigator) override;
  void OnEntangled() override;
  void OnTaunted(fight_actor_animate*) override {}

  // None of these moves one that is entangled.
  void AddForce(Vec2 force) override;
  void AddTorque(float torque) override;
  void AddVelocityToRigidbody(Vec2 velocity) override { SetVelocity(GetVelocity() + velocity); }
  void SetVelocity(Vec2 velocity) override;
  void AddExplosionForce(float explosionForce, Vec2 explosionPosition) override;
  Vec2 GetVelocity() const override;
  // Its launch, each time that it comes out of the pool.
  virtual void AddForceOnAwake() { AddVelocityToRigidbody(awakeVelocity); }

  Ref<engine::Rigidbody2D> rigidBody;
  Ref<fight_actorcomp_optional_timer> timer;
  Vec2 awakeVelocity{-20, -20};
  float velocityCap = 20;

 protected:
  virtual void SetImmunities();
  virtual void CapVelocity();

  void OnEnabled(bool initialized) override;
  void Update_Playing() override;
};
