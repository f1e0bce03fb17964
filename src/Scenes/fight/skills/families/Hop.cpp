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
  const bool leaps = legs && !jumper.isEntangled;
  if (leaps)
    dynamic_cast<fight_actorComp_physics_newton&>(*jumper.physics)
        .MoveParabolas(jumper.Position(), landing, moveTime, false);

  EndIfCalledOff();
  const float seconds = UntilBlow(warnSeconds), untilBlow = UntilBlow(moveTime);
  // Its body stops it before a wall, a shove takes it elsewhere, and the blow may fall while it still slides.
  const auto placeOfBlow = [&](float passed) {
    const float x = X(inTheAir);
    auto way = legs ? legs->xUpdater : fight_actorComp_physics_newton::XUpdater{};
    return conduct::ReachableX(*inTheAir, way.moveFixedDistance ? x + way.calculate_s(x, untilBlow - passed) : x);
  };
  const Use<Node> red = WarnOf(Column(placeOfBlow(0), Stat(warnArea)), seconds);
  const auto warnWhereItLands = [&](float passed) {
    if (inTheAir && red && passed < untilBlow) red->SetWorldPosition(Ground(placeOfBlow(passed)));
  };
  FreezeWithCaster([&] { warnWhereItLands(0); });
  co_await Over(seconds, [&](float share) {
    // Roots that catch it in the air call its blow off: nobody could follow the red ground any more.
    if (leaps && inTheAir && inTheAir->isEntangled) return conduct::CancelSkill(*inTheAir, false);
    warnWhereItLands(share * seconds);
  });
}
