#include "Scenes/fight/skills/families/Hop.h"

#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(Hop, ScriptedSkill, warnArea, moveDistance, moveTime);

Routine Hop::Leap(fight_actor_animate& jumper, float direction, float warnSeconds) {
  const Use<fight_actor_animate> inTheAir = &jumper;
  jumper.SetDirection(direction);
  const Vec3 landing = Ground(fight_manager::ins->ClampWorldXToPlayArea(X(&jumper) + direction * moveDistance));
  const auto* legs = dynamic_cast<fight_actorComp_physics_newton*>(jumper.physics.Get());
  if (legs && !jumper.isEntangled)
    dynamic_cast<fight_actorComp_physics_newton&>(*jumper.physics)
        .MoveParabolas(jumper.Position(), landing, moveTime, false);

  // Its body stops it before a wall, and a shove takes it elsewhere.
  const auto destination = [&] {
    const float x = X(inTheAir), to = legs && legs->xUpdater.moveFixedDistance ? legs->xUpdater.target_position_x : x;
    return conduct::ReachableX(*inTheAir, to);
  };
  const float seconds = EndIfCalledOff() ? UntilAction(warnSeconds) : warnSeconds;
  const Use<Node> red = WarnOf(Column(destination(), Stat(warnArea)), seconds);
  co_await Over(seconds, [&](float) {
    if (inTheAir && red) red->SetWorldPosition(Ground(destination()));
  });
}
