#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/FightContext.h"
#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/markers/Markers.h"
#include "Scenes/fight/skills/kit/Field.h"

namespace {

// A warning says when, too: it hurries just before the blow.
constexpr float kLastSeconds = 0.5f, kLastHaste = 3;
constexpr float kStripesPerSecond = 0.8f;

}  // namespace

// Counts a warning's time. Each kind shows its sign when it is initialised, and takes it away in its own way.
class fight_actorcomp_control_skill_shared_warnbase : public fight_actorcomp_control_empty {
 public:
  FIELDS(fight_actorcomp_control_empty);

  void OnAwake() override {
    for (auto* animator : GetNode().GetAllBelow<engine::Animator>(Inactive::Include)) animators.push_back(animator);
    for (auto* sign : GetNode().GetAllBelow<engine::ParticleSystem>(Inactive::Include)) signs.push_back(sign);
  }

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_empty::Initialize(actor);
    destroy_after_count = 0;
  }

  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control_empty::OnUpdate(deltaTime);
    KeepFightTime();
    destroy_after_count += deltaTime;
    OnCounted(destroy_after() > 0 ? destroy_after_count / destroy_after() : 1, deltaTime * Haste());
    if (destroy_after_count >= destroy_after()) OnTimeout();
  }

  // Nothing that it warns of will come.
  void OnFightFinished(bool) override { OnTimeout(); }

 protected:
  virtual float destroy_after() const = 0;
  // In every frame from then on, until the warning is gone.
  virtual void OnTimeout() = 0;
  // The share of its time that is over, and the seconds that its sign has gone on, which hurries at the end.
  virtual void OnCounted(float share, float signSeconds) {}

  void Vanish() { GetNode().SetActive(false); }

 private:
  float Haste() const { return destroy_after() - destroy_after_count < kLastSeconds ? kLastHaste : 1; }

  // By themselves they would go on pulsing through a pause.
  void KeepFightTime() const {
    for (engine::Animator* animator : animators) animator->speed = FightContext::TimeScale() * Haste();
    for (engine::ParticleSystem* sign : signs) sign->simulationSpeed = FightContext::TimeScale();
  }

  std::vector<Ref<engine::Animator>> animators;
  std::vector<Ref<engine::ParticleSystem>> signs;
  float destroy_after_count = 0;
};

// A stretch of ground that is about to be struck.
class fight_actorcomp_control_skill_shared_warnarea : public fight_actorcomp_control_skill_shared_warnbase {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_warnbase, areaMarker);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_warnbase::Initialize(actor);
    actor_warnarea = dynamic_cast<fight_actor_inanimate_warnarea*>(actor);
    const Rect area = warnArea();
    GetNode().SetWorldPosition({area.Center().x, area.y, Ground(0).z});
    areaMarker->Show(area.width, true);
  }

  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control_skill_shared_warnbase::OnUpdate(deltaTime);
    if (actor_warnarea && actor_warnarea->isOver) actor_warnarea->secondsOver += deltaTime;
    if (actor_warnarea && actor_warnarea->destroyOnActorInvalid() && IsGone(actor->spawner())) OnTimeout();
  }

 private:
  float destroy_after() const override { return actor_warnarea ? actor_warnarea->destroy_after() : 0; }
  Rect warnArea() const { return actor_warnarea ? actor_warnarea->warnArea() : Rect(); }

  void OnCounted(float share, float signSeconds) override {
    areaMarker->Run(std::clamp(share, 0.0f, 1.0f), kStripesPerSecond * signSeconds);
  }
  void OnTimeout() override {
    const bool awaitsBlow = actor_warnarea && actor_warnarea->awaitsBlow;
    if (awaitsBlow && Playing() && !IsGone(actor->spawner())) return;
    if (actor_warnarea) actor_warnarea->isOver = true;
    if (!areaMarker->IsHiding()) areaMarker->Hide([this] { Vanish(); }, false);
  }

  Ref<fight_marker_area> areaMarker;
  Ref<fight_actor_inanimate_warnarea> actor_warnarea;
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_warnarea);

// Where a minion is about to appear.
class fight_actorcomp_control_skill_shared_warnminion : public fight_actorcomp_control_skill_shared_warnbase {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_warnbase, minionMarker);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_warnbase::Initialize(actor);
    actor_warnminion = dynamic_cast<fight_actor_inanimate_warnminion*>(actor);
    minionMarker->Show();
  }

 private:
  float destroy_after() const override { return actor_warnminion ? actor_warnminion->destroy_after() : 0; }

  void OnTimeout() override {
    minionMarker->Hide([this] { Vanish(); }, false);
  }

  Ref<fight_marker_minion> minionMarker;
  Ref<fight_actor_inanimate_warnminion> actor_warnminion;
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_warnminion);

// Who is about to be attacked: its health bar glows as well.
class fight_actorcomp_control_skill_shared_warntarget : public fight_actorcomp_control_skill_shared_warnbase {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_warnbase);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_warnbase::Initialize(actor);
    actor_warntarget = dynamic_cast<fight_actor_inanimate_warntarget*>(actor);
    SetGlow(true);
  }

  // Also for one that an attack takes away before its time.
  void OnDisabled() override { SetGlow(false); }

 private:
  float destroy_after() const override { return actor_warntarget ? actor_warntarget->destroy_after() : 0; }
  void OnTimeout() override { Vanish(); }

  void SetGlow(bool on) {
    const fight_actor_animate* target = actor_warntarget ? actor_warntarget->target() : nullptr;
    if (fight_actor::IsAlive(target) && target->healthbar) target->healthbar->OnWarnTargeted(on);
  }

  Ref<fight_actor_inanimate_warntarget> actor_warntarget;
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_warntarget);
