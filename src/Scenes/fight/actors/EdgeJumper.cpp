#include "Scenes/fight/actors/EdgeJumper.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/kit/Field.h"

namespace {

constexpr float kJumperEdge = 0.5f;

}  // namespace

DESCRIBE(EdgeJumper, fight_actor_animate_character_monster);

void EdgeJumper::OnActorDying(fight_actor* death_instigator) {
  physics->SetVelocityX(0, false);
  physics->SetVelocityY(0, false);
  fight_actor_animate_character_monster::OnActorDying(death_instigator);
}

bool EdgeJumper::IsTouchedLeftEdge() const { return Position().x <= PlayArea().x + kJumperEdge; }
bool EdgeJumper::IsTouchedRightEdge() const { return Position().x >= PlayArea().XMax() - kJumperEdge; }

float EdgeJumper::ObtainJumpToDirection() {
  if (IsTouchedLeftEdge()) return JumpToDirection = 1;
  if (IsTouchedRightEdge()) return JumpToDirection = -1;
  return JumpToDirection;
}
