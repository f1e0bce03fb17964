/*
 * Reads a leaping dough's first direction from its spawn data and, at its death, spawns its pieces
 * before the base class handles the dying.
 */
#include "Scenes/fight/actors/s3/Dough.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Pieces.h"

DESCRIBE(fight_actor_animate_character_monster_s3_dough, fight_actor_animate_character_monster, spawnMinionOnDead,
         minionIdToSpawnOnDead, minionSpawnCount, minionSpawnLayer);

void fight_actor_animate_character_monster_s3_dough::Initialize(const Value& value) {
  EdgeJumper::Initialize(value);
  const auto* record = dynamic_cast<const DoughInitData*>(init_data.get());
  // Whoever comes without DoughInitData starts towards 1.
  JumpToDirection = record ? record->jumpDirection : 1;
  MakeImmune(Immunity::Permanent, {StatusEffectType::Slow});
}

void fight_actor_animate_character_monster_s3_dough::OnActorDying(fight_actor* death_instigator) {
  // No instigator counts as an ordinary killer, since the cast of null gives null: the dough still
  // splits.
  if (spawnMinionOnDead && !dynamic_cast<DoughHandler*>(death_instigator)) SpawnMinionOnDead();
  EdgeJumper::OnActorDying(death_instigator);
}

void fight_actor_animate_character_monster_s3_dough::SpawnMinionOnDead() {
  SpawnPieces<DoughInitData>(*this, minionIdToSpawnOnDead, minionSpawnCount, minionSpawnLayer);
}
