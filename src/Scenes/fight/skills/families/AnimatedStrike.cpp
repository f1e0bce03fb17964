#include "Scenes/fight/skills/families/AnimatedStrike.h"

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(AnimatedStrike, ScriptedSkill, areaField, delayField, warnDurationField);

std::optional<Vec3> AnimatedStrike::SpawnCenter() const {
  const fight_actor* target = target_actor_first();
  return target ? std::optional(target->Position()) : std::nullopt;
}

void AnimatedStrike::Strike(Rect column) {
  for (auto* hero : HeroesIn(column)) Hit(hero);
}

Routine AnimatedStrike::Play() {
  const std::optional<Vec3> spawnCenter = SpawnCenter();
  if (!spawnCenter) co_return End();

  KervoAnimationHelper* figure = actor->animation_helper();
  const bool isAnimated = figure && figure->IsAnimationExists("All");
  if (isAnimated) {
    OnAnimationEnd(*actor, [this] { End(); });
    Listen(figure->TriggerEvent("PerformAction"), [] {});  // "All" has that cue; here the delay decides
    figure->SetAnimation("All", {.canTransitSelf = true});
  }
  const Rect column = Column(spawnCenter->x, StrikeWidth());
  Announce(column);
  co_await Delay(Stat(delayField));
  Strike(column);
  if (isAnimated) co_await Forever();
}
