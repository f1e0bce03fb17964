// The attacks of the riders, and of those who rise from the tombs.

#include "Scenes/fight/skills/families/BodyCharge.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Layout/Extensions_Rect.h"

class fight_actorcomp_control_skill_monster_s3_mountedSoldier_dash_warning : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, attackAreaField, moveTimeField);

 private:
  Routine Play() override {
    const float attackArea = Stat(attackAreaField), x = X(caster());
    const fight_actor_animate* target = target_actor_first();
    const float aim = IsGone(target) ? x + caster()->direction_x() * attackArea : X(target);
    co_await Announce(Column(x + Side(aim - x) * attackArea / 2, attackArea), 2, Stat(moveTimeField));
  }

  SkillStatField attackAreaField, moveTimeField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_mountedSoldier_dash_warning);

// Whoever the horse's front passes over is hit once and carried along, however far it gets in a frame. Stunned, it
// stands, and its red ground is gone.
class fight_actorcomp_control_skill_monster_s3_mountedSoldier_dash_sweep : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, attackAreaField, moveTimeField, knuckbackDistanceField);

 private:
  Routine Play() override {
    StepAlways();
    const float moveTime = Stat(moveTimeField), knuckbackDistance = Stat(knuckbackDistanceField);
    const float way = Stat(attackAreaField) - HurtShape(caster()).Width() / 2;
    if (dynamic_cast<fight_actorComp_physics_newton*>(caster()->physics.Get()) && moveTime > 0) {
      caster()->physics->SetVelocityXByDistance(way * caster()->direction_x(), moveTime, false);
    }

    Once attackedHeroes;
    Rect prevAttackArea = AttackBox();
    for (KervoTimer timer(moveTime);;) {
      co_await NextFrame();
      if (CasterIs(Dead | Stunned | Frozen)) co_return;
      timer.Count(Step());
      const Rect swept = Extensions_Rect::MergeRect(AttackBox(), prevAttackArea);
      prevAttackArea = AttackBox();
      for (auto* hero : MainHeroes()) {
        if (!HurtShape(hero).CheckCollision(swept) || !attackedHeroes(hero)) continue;
        Hit(hero);
        KnockBack(hero, caster()->direction_x() * knuckbackDistance);
      }
      if (timer.Finished()) co_return;
    }
  }

  // The front half of the body.
  Rect AttackBox() const {
    Rect box = HurtShape(caster()).Bounds();
    box.width /= 2;
    if (caster()->direction_x() == 1) box.x += box.width;
    return box;
  }

  SkillStatField attackAreaField, moveTimeField, knuckbackDistanceField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_mountedSoldier_dash_sweep);

class fight_actorcomp_control_skill_monster_s3_spawnZombie_default_000 : public BodyCharge {
 public:
  FIELDS(BodyCharge, rangeField, attack_duration);

  void Initialize(fight_actor* actor) override {
    BodyCharge::Initialize(actor);
    const fight_actor_animate* target = target_actor_first();
    init_failed = !target;
    if (init_failed) return;
    caster()->SetDirection(Side(X(target) - X(caster())));
    Dash(Stat(rangeField), attack_duration);
  }

  void OnEnabled() override { Run(Ram(init_failed ? 0 : attack_duration)); }

 private:
  SkillStatField rangeField;
  float attack_duration = 0.5f;
  bool init_failed = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_spawnZombie_default_000);
