/*
 * Lets one automatic skill be cast only while IsWashing is false, and starts a bubble's timed
 * flight to the spot its spawner chose.
 */
#include "Scenes/fight/actors/s3/Washer.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"

// Its jets would strike the only place that the fire spares.
CAST_CONDITION(OfVariable(IsWashing, false), "monster_s3_boss004_auto_001");

DESCRIBE(fight_actor_inanimate_s3_004bubble, fight_actor_inanimate_character_object, reachTargetTime);

void fight_actor_inanimate_s3_004bubble::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  // Without this spawn data or a mover of the right kind the bubble is set up but not launched.
  const auto* blown = dynamic_cast<const InitData*>(init_data.get());
  auto* mover = dynamic_cast<fight_actorComp_physics_newton*>(physics.Get());
  if (blown && mover) mover->MoveParabolas(Position(), blown->targetPos, reachTargetTime, false);
}
