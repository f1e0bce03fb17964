#include "Scenes/fight/skills/families/FallingMissile.h"

#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(FallingMissile, ScriptedSkill, fallWaitTimeField, fallTimeField, explodeAreaField, warnAreaStartDelay,
         OPTIONAL(explodeFxPrefab), OPTIONAL(fallSfx), OPTIONAL(explodeSfx));

Routine FallingMissile::Play() {
  constexpr float kShake = 0.5f;
  StepAlways();
  EndWhen(FightIsDone);
  const Vec3 from = Position();
  const Rect column = Column(from.x, Stat(explodeAreaField));
  const Fall fall = Times();
  const float seconds = fall.wait + fall.time;
  if (warnAreaStartDelay > 0) {
    Beside(WarnLater(column, seconds - warnAreaStartDelay));
  } else {
    Warn(column, seconds, Tie::Self);
  }
  if (fallSfx) Beside(Whistle(seconds - static_cast<float>(fallSfx->Length())));

  co_await Delay(fall.wait);
  co_await Over(fall.time, [&](float fraction) { MoveTo({from.x, Lerp(from.y, column.y, fraction), from.z}); });
  Shake(kShake);
  Fx(explodeFxPrefab, Ground(column.Center().x), {.width = column.width});
  Sfx(explodeSfx);
  Explode(column);
}

Routine FallingMissile::WarnLater(Rect column, float seconds) {
  co_await Delay(warnAreaStartDelay);
  Warn(column, seconds, Tie::Self);
}

Routine FallingMissile::Whistle(float seconds) {
  co_await Delay(seconds);
  Sfx(fallSfx);
}

void FallingMissile::Explode(Rect column) {
  for (auto* hero : HeroesIn(column)) Hit(hero);
}
