#pragma once

#include "Scenes/fight/actors/Characters.h"

// The two heroes with a kind of their own; all others are plain heroes.

class fight_actor_animate_character_hero_002 : public fight_actor_animate_character_hero {
 public:
  static void Describe(Class<fight_actor_animate_character_hero_002>& c);
};

class fight_actor_animate_character_hero_008 : public fight_actor_animate_character_hero {
 public:
  static constexpr int DefaultAttackCount = 9;  // the parts in which one breath deals its damage

  static void Describe(Class<fight_actor_animate_character_hero_008>& c);
};
