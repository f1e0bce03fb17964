#pragma once

#include <algorithm>
#include <cmath>

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/fight_manager.h"

// Hops from one edge of the floor to the other, whoever is in between. `Kind` is that of a monster or of a boss; the
// subclass says which way it sets off.
template <class Kind>
class EdgeJumper : public Kind {
 public:
  void OnActorDying(fight_actor* death_instigator) override {
    this->physics->SetVelocityX(0, false);
    this->physics->SetVelocityY(0, false);
    Kind::OnActorDying(death_instigator);
  }

  // 1 or -1; it turns round at the edges.
  float ObtainJumpToDirection() {
    if (IsTouchedLeftEdge()) return JumpToDirection = 1;
    if (IsTouchedRightEdge()) return JumpToDirection = -1;
    return JumpToDirection;
  }
  bool IsTouchedLeftEdge() const {
    const float edge = fight_manager::ins->play_area_rect().x;
    return this->Position().x <= edge + NearestTo(edge);
  }
  bool IsTouchedRightEdge() const {
    const float edge = fight_manager::ins->play_area_rect().XMax();
    return this->Position().x >= edge - NearestTo(edge);
  }

 protected:
  float JumpToDirection = 1;

 private:
  // A wide body stops further away, and must turn there.
  float NearestTo(float edge) const {
    constexpr float kNear = 0.5f, kThere = 0.01f;
    return std::max(kNear, std::abs(conduct::ReachableX(*this, edge) - edge) + kThere);
  }
};
