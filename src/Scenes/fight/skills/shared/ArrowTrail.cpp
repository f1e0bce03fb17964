#include <glm/geometric.hpp>

#include "Engine/Draw/LineRenderer.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Its children are the chips of a trail.
class TrailChipPooler : public Component {
 public:
  struct Chip {
    Ref<Node> node;
    Vec3 velocity{};
    float age = 0;
  };

  FIELDS(Component);

  void Created() override {
    for (const auto& child : GetNode().Children()) chips.push_back({child.get()});
  }

  void Initialize(float scale) {
    initialScale = Vec3(scale);
    for (const Chip& chip : chips) chip.node->SetActive(false);
  }

  // The first that rests, or else the first of all.
  Chip* Obtain() {
    for (Chip& chip : chips) {
      if (!chip.node->IsActiveSelf()) return &chip;
    }
    return chips.empty() ? nullptr : &chips.front();
  }

  Vec3 initialScale{1};
  std::vector<Chip> chips;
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
  // The chips have no routines, since each of those would allocate.
  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control_skill::OnUpdate(deltaTime);
    for (TrailChipPooler::Chip& chip : pooler->chips) {
      if (chip.node->IsActiveSelf()) Drift(chip, deltaTime);
    }
  }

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
        EmitChip(tail, Scattered(backwards) * chipBaseEmitVelocity * (1 - fraction));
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

  void EmitChip(Vec3 at, Vec3 velocity) {
    TrailChipPooler::Chip* const chip = pooler->Obtain();
    if (!chip) return;
    chip->velocity = velocity;
    chip->age = 0;
    chip->node->SetWorldPosition(at);
    chip->node->SetActive(true);
    Drift(*chip, Step());
  }

  void Drift(TrailChipPooler::Chip& chip, float step) const {
    Node& node = *chip.node;
    if (chip.age >= chipAliveTime) return node.SetActive(false);
    node.SetWorldPosition(node.WorldPosition() + chip.velocity * step);
    node.SetLocalScale(pooler->initialScale * chipShirinkCurve.Evaluate(chip.age / chipAliveTime));
    chip.age += step;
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
