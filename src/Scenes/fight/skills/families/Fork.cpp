#include "Scenes/fight/skills/families/Fork.h"

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(ForkAim, ScriptedSkill);

Routine ForkAim::Play() {
  StepAlways();
  EndWithSkill();
  const fight_actor* folkfall_target = target_actor_first();
  const Vec3 folkfall_targetpos_world = IsGone(folkfall_target) ? Position() : folkfall_target->Position();
  OnAimed(folkfall_targetpos_world);
  for (;; co_await NextFrame()) {
    caster()->SetBoneWorldPos(Fork(), folkfall_targetpos_world);
    // Not from within the animation's own event, which is where the first round takes place.
    if (!isStarting) caster()->animation_helper()->OnUpdate(0);
  }
}

DESCRIBE(ForkDash, fight_actorcomp_control_skill);

Rect ForkDash::Strip(float fromX, float moveDist) {
  return {std::min(fromX, fromX + moveDist), PlayArea().y, std::abs(moveDist), 10};
}

Rect ForkDash::GetSweepHitbox(Vec3 folkfall_target_pos) const {
  return Strip(X(caster()), GetMoveDist(folkfall_target_pos));
}

Routine ForkDash::Dash() {
  constexpr float kDashTime = 1.0f / 3;
  EndWithSkill();
  const auto boss = Caster<fight_actor_animate>();
  const Vec3 folkfall_target_pos = BoneToWorld(*boss, Fork());
  const float moveDist = GetMoveDist(folkfall_target_pos);
  const Rect hitbox = GetSweepHitbox(folkfall_target_pos);
  // Held by the feet, he strikes only whoever touches him, and no slash crosses the floor.
  const float seconds = boss->physics->SetVelocityXByDistance(moveDist, kDashTime, false);
  if (seconds != fight_actorComp_physics::kRefused) OnSetOff(hitbox);

  Once attackedHeroes;
  for (float counter = 0; counter < kDashTime && !CasterIs(Invalid | Frozen); co_await NextFrame()) {
    for (auto* hero : MainHeroes()) {
      const CollisionInfo& shape = HurtShape(hero);
      if (shape.CheckCollision(hitbox) && shape.CheckCollision(&HurtShape(boss)) && attackedHeroes(hero))
        Strike(hero, Side(moveDist));
    }
    counter += Step();
  }
  if (!IsGone(boss)) boss->physics->SetVelocityXByDistance(-2 * Side(moveDist), 1, false);
}
