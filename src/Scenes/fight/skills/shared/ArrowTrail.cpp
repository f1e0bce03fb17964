#include <glm/geometric.hpp>

#include "Engine/Draw/LineRenderer.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Its children are the chips of a trail.
class TrailChipPooler : public Component {
 public:
  FIELDS(Component);

  void Created() override {
    for (const auto& child : GetNode().Children()) chips.emplace_back(child.get());
  }

  void Initialize(float scale) {
    initialScale = Vec3(scale);
    for (Node* chip : chips) {
      chip->SetActive(false);
      chip->SetLocalScale(initialScale);
    }
  }

  // The first that rests, or else the first of all.
  Node* Obtain() const {
    for (Node* chip : chips) {
      if (!chip->IsActiveSelf()) return chip;
    }
    return chips.empty() ? nullptr : chips.front().Get();
  }

  Vec3 initialScale{1};

 private:
  std::vector<Ref<Node>> chips;
};
REGISTER_CLASS(TrailChipPooler);

// The flight line of an arrow: a streak to the target that shrinks towards it and sheds chips. It only draws.
class fight_actorcomp_control_skill_scriptedFx_arrowtrail : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, lineRenderer, trailShirinkCurve, chipShirinkCurve, pooler, minDistToPlayEffect,
         effectLength, chipBaseEmitVelocity, chipEmitOffset, chipAliveTime, chipInitialScale);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill::Initialize(actor);
    pooler->Initialize(chipInitialScale);
    from = Position();
    to = StreakEnd();
  }
  void OnEnabled() override { Run(Draw()); }

 private:
  // None when there is nothing to draw.
  std::optional<Vec3> StreakEnd() const {
    const SkillTargetInfo& targets = skill_snapshot()->runtime.targetInfo;
    if (!targets.target_positions().empty()) return targets.target_positions().front();
    const fight_actor_animate* target = target_actor_first();
    if (!target) return {};

    const CollisionInfo& body = HurtShape(target);
    if (body.CheckCollision(caster()->colliderholder->moveCollision())) return {};
    if (std::abs(body.GetNode().WorldPosition().x - X(caster())) <= minDistToPlayEffect) return {};
    return Vec3(body.Center().x < X(caster()) ? body.Right() : body.Left(), std::min(body.Center().y, from.y), from.z);
  }

  Routine Draw() {
    if (!to) co_return;
    const float length = glm::distance(from, *to);
    const Vec3 backwards = length > 1e-5f ? (from - *to) / length : Vec3(0);
    lineRenderer->points = {from, *to};
    lineRenderer->SetEnabled(true);

    for (float elapsed = 0, previous = 0; elapsed < effectLength; co_await NextFrame()) {
      elapsed += Step();
      const float fraction = engine::Clamp01(elapsed / effectLength);
      const Vec3 tail = lineRenderer->points.front() = Lerp(from, *to, trailShirinkCurve.Evaluate(fraction));
      if (std::trunc(previous / chipEmitOffset) != std::trunc(fraction / chipEmitOffset)) {
        StartRoutine(EmitChip(tail, Scattered(backwards) * chipBaseEmitVelocity * (1 - fraction)));
      }
      previous = fraction;
    }
    lineRenderer->SetEnabled(false);
    co_await WaitForSeconds_Fight(1);
  }

  static Vec3 Scattered(Vec3 direction) {
    const engine::Random::ForLooks looks;
    direction.x += engine::Random::Range(-0.8f, 0.8f);
    direction.y += engine::Random::Range(-0.8f, 0.8f);
    return direction;
  }

  Routine EmitChip(Vec3 at, Vec3 velocity) {
    Node* const chip = pooler->Obtain();
    if (!chip) co_return;
    chip->SetWorldPosition(at);
    chip->SetActive(true);
    co_await Over(chipAliveTime, [&](float fraction) {
      chip->SetWorldPosition(chip->WorldPosition() + velocity * Step());
      chip->SetLocalScale(pooler->initialScale * chipShirinkCurve.Evaluate(fraction));
    });
    chip->SetLocalScale(pooler->initialScale);
    chip->SetActive(false);
  }

  Ref<engine::LineRenderer> lineRenderer;
  Curve trailShirinkCurve, chipShirinkCurve;
  Ref<TrailChipPooler> pooler;
  float minDistToPlayEffect = 3, effectLength = 0.05f;
  float chipBaseEmitVelocity = 0.5f;
  float chipEmitOffset = 0.1f;  // of the streak's life, between two chips
  float chipAliveTime = 0.3f, chipInitialScale = 0.02f;

  Vec3 from{};
  std::optional<Vec3> to;
};
REGISTER_CLASS(fight_actorcomp_control_skill_scriptedFx_arrowtrail);
