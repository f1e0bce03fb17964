/*
 * Describes the jellies' fields, and turns a jelly the way its spawner faces once the base has set
 * it up; without a spawner it keeps its direction.
 */
#include "Scenes/fight/actors/s3/Jellies.h"

#include "Engine/Describe/Describe.h"

DESCRIBE(JellyObject, fight_actor_inanimate_character_object);
DESCRIBE(fight_actor_inanimate_s3_jellyBear, JellyObject, recoveryDelayField);
DESCRIBE(fight_actor_inanimate_s3_jellyBomb, JellyObject, chargeTimeField, detectAreaField);

void JellyObject::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  if (spawner()) SetDirection(spawner()->direction_x());
}
