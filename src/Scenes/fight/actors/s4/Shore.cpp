/*
 * Lets a dying monster leave smaller ones behind: as she dies she spawns as many as her rank's
 * count says, and tosses them to the ground by turns to her left and right.
 */
#include <cmath>

#include "Data/Characters/Character.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/MonsterMinionSpawner.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"

// Barnacle Mum. Her little ones hop out of the shell when she falls.
class fight_actor_animate_character_monster_s4_barnacleMom : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster, minionIdToSpawnOnDead, spawnCountOnDeath);

  void OnActorDying(fight_actor* death_instigator) override {
    SpawnMinionOnDead();
    fight_actor_animate_character_monster::OnActorDying(death_instigator);
  }

 private:
  void SpawnMinionOnDead() {
    constexpr float kApart = 0.2f, kUp = 1, kLeast = 0.5f, kMost = 1, kSeconds = 0.5f;
    const auto* row = fight_actorcomp_optional_monsterMinionSpawner::MonsterRow(minionIdToSpawnOnDead);
    const float count = spawnCountOnDeath.GetValue(this);
    // Without a row or a finite count nothing comes. The finite test precedes the cast, since
    // turning NaN or infinity into an int is undefined. Fractions are cut off: 2.9 gives two.
    for (int i = 0; row && std::isfinite(count) && i < static_cast<int>(count); ++i) {
      const float side = i % 2 == 0 ? -1 : 1;
      const Vec3 from = Position() + Vec3(kApart * side, kUp, 0);
      auto* minion =
          fight_manager::ins->actors->SpawnMonster(row->prefab_character_fight(), this, from, MonsterLayer::Stage);
      // One failed spawn ends the batch; those already out stay.
      if (!minion) return;
      if (auto* physics = dynamic_cast<fight_actorComp_physics_newton*>(minion->physics.Get())) {
        // With her at x = 5 the first starts at 4.8 and lands between 3.8 and 4.3.
        const Vec2 to{from.x + side * engine::Random::Range(kLeast, kMost), fight_manager::ins->ground_y()};
        physics->MoveParabolasUntilGrounded(Vec2(from), to, kSeconds, false);
      }
    }
  }

  std::string minionIdToSpawnOnDead;
  RankInfoField spawnCountOnDeath;
};
REGISTER_CLASS(fight_actor_animate_character_monster_s4_barnacleMom);
