/*
 * Holds a guided shot with its own steering, and an ice pillar that strikes. The shot replaces
 * just the `Steer` step of its family. The pillar sizes its collider and ring from one `radius` in
 * `Initialize`, then strikes when enabled and fades the ring.
 */
#include "Engine/Draw/SpriteRenderer.h"
#include "Scenes/fight/skills/families/GuidedShot.h"
#include "Scenes/fight/skills/kit/Kit.h"

// It loses speed in a tight turn.
class fight_actorcomp_control_skill_monster_008_default_projectile : public GuidedShot {
 public:
  FIELDS(GuidedShot);

 private:
  Vec2 Steer(Vec2 toTarget, float strength) const override {
    const Vec2 halfway = Direction(Direction(guidance.currentVel) + toTarget);
    // The mix is not brought back to full length. Flying right at 10 with the target straight
    // above and a strength of 0.5, it gives (5, 0) + (3.5, 3.5), a speed of about 9.2.
    return (1 - strength) * guidance.currentVel + strength * halfway * projectileSpeed;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_008_default_projectile);

// The ice pillar strikes everybody around it once, and its ring fades.
class fight_actorcomp_control_skill_monster_008_minionTotem_default : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, attack_range_collider, attack_range_renderer, radius);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill::Initialize(actor);
    MoveTo({Position().x, PlayArea().y, Position().z});
    attack_range_collider->SetRadius(radius);
    attack_range_renderer->GetNode().SetLocalScale(Vec3(2 * radius));
  }

  void OnEnabled() override { Run(Strike()); }

 private:
  KervoCircle taunt_range_collider_circle() const { return attack_range_collider->circle(); }

  Routine Strike() {
    constexpr float kFadeSeconds = 0.5f;
    // Before the first wait, so whoever steps in during the fade is not struck.
    ApplyAttack();
    for (float counter = 0; counter <= kFadeSeconds; co_await NextFrame()) {
      // Opacity falls from 1 to 0, and is 0.5 after a quarter of a second.
      attack_range_renderer->color = {1, 0, 0, 1 - counter / kFadeSeconds};
      counter += Step();
    }
  }

  void ApplyAttack() {
    for (auto* hero : MainHeroesAlive()) {
      if (HurtShape(hero).CheckCollision(taunt_range_collider_circle())) Hit(hero);
    }
  }

  Ref<CircleCollisionInfo> attack_range_collider;
  Ref<engine::SpriteRenderer> attack_range_renderer;
  float radius = 0;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_008_minionTotem_default);
