/*
 * Declares a monster actor that holds a constraint pointer, null until something sets it, beside
 * the name "bomb_target", and that can report a world position for its bomb.
 */
#pragma once

#include <string>

#include "Scenes/fight/actors/Characters.h"

namespace engine {
struct Constraint;
}

// The crab that carries a lemon to boss 002.
class fight_actor_animate_character_monster_002_bossCrab : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_002_bossCrab>& c);

  void Initialize(const Value& value) override;
  Vec3 bombWorldPos() const;

  engine::Constraint* bombIKTarget = nullptr;

 private:
  std::string BombIKTargetName = "bomb_target";
};
