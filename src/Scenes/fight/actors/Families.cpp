#include "Scenes/fight/actors/Families.h"

#include <glm/geometric.hpp>

#include "Data/Skills/StatusEffectRuntime.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Physics/Physics.h"
#include "Presentation/FightContext.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Shapes.h"

DESCRIBE(RagingBoss, fight_actor_animate_character_monster_boss, damageBuffInfos, buffFxStopAfter);

void RagingBoss::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  rageCount = 0;
  buffFxStopTimer = KervoTimer(buffFxStopAfter);
}

void RagingBoss::BuffSelf() {
  if (canRageMore()) ApplyRageBuff();
}

void RagingBoss::ApplyRageBuff() {
  constexpr float kForGood = 100000;
  const auto rage = StatusEffectDataFactory::CreateRageRuntime(StatusEffectAccumulateType::Overwrite, kForGood,
                                                               damageBuffInfos[rageCount++]);
  AddStatusEffect(this, this, StatusEffectType::Rage, rage, false);
  effectManager()->Play_Effect(StatusEffectType::Rage);
  buffFxStopTimer = KervoTimer(buffFxStopAfter);
}

void RagingBoss::Update_Playing() {
  fight_actor_animate_character_monster_boss::Update_Playing();
  if (buffFxStopTimer.Finished()) return effectManager()->StopStatusEffectFx(StatusEffectType::Rage);
  buffFxStopTimer.Count(FightContext::Step());
}

DESCRIBE(PhysicsBomb, fight_actor_animate_character_monster, rigidBody, OPTIONAL(timer), awakeVelocity, velocityCap);

void PhysicsBomb::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  SetImmunities();
}

void PhysicsBomb::SetImmunities() {
  MakeImmune(Immunity::Permanent, {StatusEffectType::Taunt, StatusEffectType::Stun});
}

void PhysicsBomb::OnEnabled(bool initialized) {
  fight_actor_animate_character_monster::OnEnabled(initialized);
  if (initialized) AddForceOnAwake();
}

void PhysicsBomb::OnActorDying(fight_actor* death_instigator) {
  if (!control->Is(status::Dying)) control->PlayStatus(status::Dying);
  fight_actor_animate_character_monster::OnActorDying(death_instigator);
}

void PhysicsBomb::OnEntangled() {
  fight_actor_animate_character_monster::OnEntangled();
  rigidBody->SetVelocity({0, GetVelocity().y});
}

void PhysicsBomb::AddForce(Vec2 force) {
  if (!isEntangled) rigidBody->AddForce(force);
}

void PhysicsBomb::AddTorque(float torque) {
  if (!isEntangled) rigidBody->AddTorque(torque);
}

void PhysicsBomb::SetVelocity(Vec2 velocity) {
  if (!isEntangled) rigidBody->SetVelocity(velocity);
}

void PhysicsBomb::AddExplosionForce(float explosionForce, Vec2 explosionPosition) {
  const Vec2 away = colliderholder->moveCollision()->Center() - explosionPosition;
  const float distance = glm::length(away);
  AddForce(distance > 1e-5f ? away * (explosionForce / distance) : Vec2(0));
}

Vec2 PhysicsBomb::GetVelocity() const { return rigidBody->Velocity(); }

void PhysicsBomb::Update_Playing() {
  fight_actor_animate_character_monster::Update_Playing();
  CapVelocity();
}

void PhysicsBomb::CapVelocity() {
  const Vec2 velocity = GetVelocity();
  if (const float speed = glm::length(velocity); speed > velocityCap)
    rigidBody->SetVelocity(velocity * (velocityCap / speed));
}
