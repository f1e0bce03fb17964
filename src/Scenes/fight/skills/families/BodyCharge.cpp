#include "Scenes/fight/skills/families/BodyCharge.h"

#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(BodyCharge, fight_actorcomp_control_skill);

bool BodyCharge::isEntangled() const {
  const auto body = Caster<fight_actor_animate>();
  return body && body->isEntangled;
}

void BodyCharge::Dash(float distance, float seconds) {
  if (!isEntangled()) caster()->physics->SetVelocityXByDistance(distance * caster()->direction_x(), seconds, false);
}

Routine BodyCharge::Ram(float seconds) {
  Once attackedHeroes;
  for (float time = 0; time < seconds && !CasterIs(Invalid | Frozen); co_await NextFrame()) {
    if (isEntangled()) caster()->physics->SetVelocityX(0, true);
    for (auto* hero : Touching(MainHeroes(), HurtShape(caster()))) {
      if (!IsGone(hero) && attackedHeroes(hero)) OnRammed(hero);
    }
    time += Step();
  }
}
