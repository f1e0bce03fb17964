/*
 * Shows the pearl hunt in the interface: a small pearl flies to the bar for each pickup, and two
 * gauges show the pearls collected and the time left. A pickup enters through the stage, which
 * passes it to its panel; the panel adds the destination and the pickup manager places a pooled
 * pearl there, whose coroutine does the rest. The gauges do not wait for that flight, since they
 * read the count and the time straight from the spawner. The panel looks the spawner up when the
 * fight begins, and until then the gauges keep their initial values.
 */
#include "Scenes/fight/stages/epilogue/PearlChase.h"

#include <glm/geometric.hpp>

#include "Engine/Animation/Tween.h"
#include "Engine/Core/Curve.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/fight/actors/epilogue/PearlChase.h"
#include "Scenes/fight/core/FightClock.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/stages/Gauges.h"
#include "Utilities/Prefabs/PrefabPoolerComp.h"

using engine::RectTransform;

// A picked pearl on its way into the bar.
class fight_stage_ui_epilogue_sub_003_pearl : public Component {
 public:
  FIELDS(Component, disappearScaleCurve, animObject);

  void StartAnimation(Vec2 destination) { StartRoutine(PickupAnimCoroutine(destination)); }

 private:
  // Plays three phases in turn: a punch on the spot, the flight and the vanishing. The destination
  // is taken by value because the coroutine goes on after its caller has returned.
  Routine PickupAnimCoroutine(Vec2 destination) {
    constexpr float kPunchSeconds = 0.3f, kVanishSeconds = 0.3f, kNear = 2, kSharePerSecond = 8;
    auto& rectTransform = RectTransform::Of(GetNode());
    // The pearl comes from a pool and may have been shrunk by its last flight, so its scale is
    // reset before the punch.
    animObject->SetLocalScale(Vec3(1));
    engine::Tween::PunchScale(*animObject, Vec3(1.05f), kPunchSeconds, 2, 1);
    co_await WaitForSeconds_Fight(kPunchSeconds);

    // Each step covers a share of what is left, 16 percent at 0.02 seconds, so 100 units become
    // 84. That slows down near the end without quite arriving, hence the loop stops within kNear
    // units.
    for (Vec2 at = rectTransform.AnchoredPosition(); glm::distance(at, destination) > kNear; co_await NextFrame()) {
      at = engine::Lerp(at, destination, engine::Clamp01(Step() * kSharePerSecond));
      rectTransform.SetAnchoredPosition(at);
    }
    for (float time = 0; time < kVanishSeconds; time += Step()) {
      animObject->SetLocalScale(Vec3(disappearScaleCurve.Evaluate(time / kVanishSeconds)));
      co_await NextFrame();
    }
    // The node is only switched off, not destroyed, as it belongs to the pool.
    GetNode().SetActive(false);
  }

  engine::Curve disappearScaleCurve;
  Ref<Node> animObject;
};
REGISTER_CLASS(fight_stage_ui_epilogue_sub_003_pearl);

class fight_stage_ui_epilogue_sub_003_pearlpickupmanager : public Component {
 public:
  FIELDS(Component, root, pearlPickupPooler);

  // The point found on root and the destination are both used as anchored positions of the pearl,
  // so they have to be measured in the same frame.
  void OnPearlPickedUp(Vec3 pickedWorldPos, Vec2 destination) {
    const Vec3 screen = fight_manager::ins->stage->fight_camera->WorldToScreen(pickedWorldPos);
    const std::optional<Vec2> point = root->ScreenToLocal(Vec2(screen));
    // Without a point on the panel the flight is skipped before a pearl is taken from the pool.
    // The pickup count is not affected.
    if (!point) return;
    Node& pearl = pearlPickupPooler->Obtain(true);
    RectTransform::Of(pearl).SetAnchoredPosition(*point);
    pearl.Get<fight_stage_ui_epilogue_sub_003_pearl>()->StartAnimation(destination);
  }

 private:
  Ref<RectTransform> root;
  Ref<PrefabPoolerComp> pearlPickupPooler;
};
REGISTER_CLASS(fight_stage_ui_epilogue_sub_003_pearlpickupmanager);

// How many pearls are back on their string, and how long the party has for the others.
class fight_stage_ui_epilogue_sub_003 : public BossBarPanel {
 public:
  FIELDS(BossBarPanel, pearlpickupManager, pearlMoveToTarget, fillGauge, fillGauge_glow, fillGauge_lightTip,
         fillGauge_lightTip_from, fillGauge_lightTip_to);

  void Initialize(fight_stage* parent) override {
    BossBarPanel::Initialize(parent);
    ShowHealth(0);
    ShowTime(1);
  }

  void OnPearlPickedUp(Vec3 pickedWorldPos) {
    pearlpickupManager->OnPearlPickedUp(pickedWorldPos, pearlMoveToTarget->AnchoredPosition());
  }

 private:
  void OnFightBegin() override {
    BossBarPanel::OnFightBegin();
    _pearlSpawner = fight_actor_inanimate_epilogue_pearlSpawner::Get_Instance();
  }

  // Uses the boss's health bar for the pearls: 3 of 12 fill it to 0.25. The time gauge runs the
  // other way, so 15 of 60 seconds leave 0.75. An objective of 0 counts as reached, and a limit of
  // 0 as used up, which also avoids dividing by zero.
  void UpdateHPUI_Normal(float deltaTime) override {
    if (!_pearlSpawner || fight_manager::ins->fightState == fight_manager::state::before_start) return;
    const float objective = _pearlSpawner->pearlPickupCountObjective(), limit = _pearlSpawner->timeLimit();
    const auto picked = static_cast<float>(_pearlSpawner->currentPearlPickupCount);
    gauge::Ease(*fillHP, objective > 0 ? picked / objective : 1, deltaTime);
    // The eased fill is read back and passed on, so that whatever else ShowHealth draws follows
    // the same smoothed value.
    ShowHealth(fillHP->FillAmount());
    gauge::Ease(*fillGauge, limit > 0 ? 1 - _pearlSpawner->currentTimeCount / limit : 0, deltaTime);
    ShowTime(fillGauge->FillAmount());
  }

  void ShowTime(float fill) {
    fillGauge->SetFillAmount(fill);
    fillGauge_glow->SetFillAmount(fill);
    // The tip is placed by the gauge itself, so the fill must be set before this.
    gauge::PlaceLightTip(*fillGauge_lightTip, fillGauge_lightTip_from, fillGauge_lightTip_to, *fillGauge);
  }

  Ref<fight_stage_ui_epilogue_sub_003_pearlpickupmanager> pearlpickupManager;
  Ref<RectTransform> pearlMoveToTarget;
  Ref<engine::Image> fillGauge, fillGauge_glow;
  Ref<RectTransform> fillGauge_lightTip;
  float fillGauge_lightTip_from = 0, fillGauge_lightTip_to = 0;

  Use<fight_actor_inanimate_epilogue_pearlSpawner> _pearlSpawner;
};
REGISTER_CLASS(fight_stage_ui_epilogue_sub_003);

DESCRIBE(fight_stage_epilogue_sub_003, fight_stage_floor);

void fight_stage_epilogue_sub_003::OnPearlPickedUp(Vec3 pickedWorldPos) const {
  // Does nothing if the stage has no panel or one of another type.
  if (auto* panel = dynamic_cast<fight_stage_ui_epilogue_sub_003*>(ui.Get())) panel->OnPearlPickedUp(pickedWorldPos);
}
