#include "Scenes/fight/skills/families/Hop.h"

#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(Hop, ScriptedSkill, warnArea, moveDistance, moveTime);

Rect Hop::Leap(fight_actor_animate& jumper, float direction) {
  jumper.SetDirection(direction);
  const Vec3 landing = Ground(fight_manager::ins->ClampWorldXToPlayArea(X(&jumper) + direction * moveDistance));
  auto* legs = dynamic_cast<fight_actorComp_physics_newton*>(jumper.physics.Get());
  const bool leaps = legs && !jumper.isEntangled;
  if (leaps) legs->MoveParabolas(jumper.Position(), landing, moveTime, false);
  const float width = Stat(warnArea), x = leaps ? conduct::ReachableX(jumper, landing.x) : X(&jumper);
  return {x - width / 2, landing.y, width, 1};
}
