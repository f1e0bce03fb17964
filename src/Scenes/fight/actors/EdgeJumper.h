#pragma once

#include "Scenes/fight/actors/Characters.h"

// Hops from one edge of the floor to the other, whoever is in between. A subclass says which way it sets off.
class EdgeJumper : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<EdgeJumper>& c);

  void OnActorDying(fight_actor* death_instigator) override;
  // 1 or -1; it turns round at the edges.
  float ObtainJumpToDirection();
  bool IsTouchedLeftEdge() const;
  bool IsTouchedRightEdge() const;

 protected:
  float JumpToDirection = 1;
};
