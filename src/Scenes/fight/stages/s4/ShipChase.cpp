/*
 * Turns the speed of the ship into what is seen of the sea, and shows the chase on a panel. The
 * stage is handed the speed at the start and the current one, and makes of them a share that
 * drives both the waves of the background and the particles in the air. Begin must come before the
 * first speed, because it reads the full-speed state from the particles. The panel takes nothing
 * from the stage: it asks the stage control for the monster's health and the time of the phase.
 */
#include "Scenes/fight/stages/s4/ShipChase.h"

#include <cmath>

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/actors/s4/ShipChase.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/Gauges.h"

using SeaParticles = fight_stage_s4_seaparticle_controller;

namespace {

// At or below this the starting speed is no use as a divisor.
constexpr float kStandsStill = 0.001f;

// Of full speed.
float ShareOfSpeed(float initialCamspeed, float camSpeed, float whenUnknown) {
  // A speed of 4 with 8 at the start gives 0.5. Without a usable starting speed each caller names
  // its own answer: the particles take 0, as if the ship stood, and the background takes 1, as if
  // at full speed.
  return initialCamspeed <= kStandsStill ? whenUnknown : camSpeed / initialCamspeed;
}

}  // namespace

void SeaParticles::ParticleState::Describe(Class<ParticleState>& c) { MEMBERS(lifetime, startSpeed, rateOverTime); }

void SeaParticles::Weather::Describe(Class<Weather>& c) { MEMBERS(particles, to); }

DESCRIBE(fight_stage_s4_seaparticle_controller, Component, weathers);

SeaParticles::ParticleState SeaParticles::ParticleState::Lerp(const ParticleState& from, const ParticleState& to,
                                                              float amount) {
  // Speed and rate may run past the ends. At 12 with 8 at the start the amount is 1 - 1.5 = -0.5,
  // and a start speed of 10 that falls to 2 at rest becomes 14. The lifetime goes through the
  // plain Lerp instead.
  return {.lifetime = engine::Lerp(from.lifetime, to.lifetime, amount),
          .startSpeed = engine::LerpUnclamped(from.startSpeed, to.startSpeed, amount),
          .rateOverTime = engine::LerpUnclamped(from.rateOverTime, to.rateOverTime, amount)};
}

// Must run while the particles still have their template values, since
// SetupParticleFromCameraSpeed writes to the same settings that are read here.
void SeaParticles::Initialize() {
  for (Weather& weather : weathers) {
    const engine::ParticleSystem& particles = *weather.particles;
    const engine::Spread speed = particles.StartSpeed();
    // Of the lifetime just the upper end is kept, and both ends are later set from it; the start
    // speed keeps its two ends as x and y.
    weather.from = {particles.StartLifetime().high, {speed.low, speed.high}, particles.Rate()};
  }
}

// What is in the air changes its speed with the rest.
void SeaParticles::SetupParticleFromCameraSpeed(float initialCamspeed, float camSpeed, bool forced) {
  // Spares the particles when the speed has not changed; forced passes over this check.
  if (!forced && camSpeed == lastSpeedApplied) return;
  lastSpeedApplied = camSpeed;
  // 0 at full speed, which gives `from`, and 1 at rest, which gives `to`.
  const float amount = 1 - ShareOfSpeed(initialCamspeed, camSpeed, 0);
  for (const Weather& weather : weathers) {
    const ParticleState state = ParticleState::Lerp(weather.from, weather.to, amount);
    weather.particles->SetRate(state.rateOverTime);
    weather.particles->SetStartSpeed({state.startSpeed.x, state.startSpeed.y});
    weather.particles->SetStartLifetime({state.lifetime, state.lifetime});
  }
}

DESCRIBE(fight_stage_s4_005, fight_stage_floor, seaparticleController);

void fight_stage_s4_005::Begin() {
  // No share of speeds that are zero or more equals -1, so the first call after this sends its
  // wave to the animator.
  shownWave = -1;
  seaparticleController->Initialize();
}

void fight_stage_s4_005::Advance(float deltaTime) {
  if (bgAnimator) bgAnimator->Advance(deltaTime);
}

void fight_stage_s4_005::SetupBackgroundByCameraSpeed(float initialCamspeed, float camSpeed) {
  const float wave = ShareOfSpeed(initialCamspeed, camSpeed, 1);
  if (bgAnimator && wave != shownWave) bgAnimator->SetNumber("Wave", wave);
  shownWave = wave;
  seaparticleController->SetupParticleFromCameraSpeed(initialCamspeed, camSpeed, false);
}

// The health of the phase's monster, and how long the ship stays within reach.
class fight_stage_ui_s4_005 : public BossBarPanel {
 public:
  FIELDS(BossBarPanel, fillGauge, fillGauge_glow, fillGauge_lightTip, fillGauge_lightTip_from, fillGauge_lightTip_to,
         timerObject);

  void Initialize(fight_stage* parent) override {
    BossBarPanel::Initialize(parent);
    timerObject->SetActive(true);
    ShowHealth(1);
    ShowTime(1);
  }

  void ManualUpdate(float deltaTime) override {
    // Set before the base's update, which then works with this update's value. Without a monster,
    // or before the control is known, the health bar is to vanish.
    healthbarTargetAlpha = stageController && stageController->currentPhaseMonsterExists() ? 1 : 0;
    BossBarPanel::ManualUpdate(deltaTime);
    if (!stageController) return;
    // The last phase has no time to show, so the timer is hidden and its gauge left alone.
    if (stageController->currentPhase == stageController->kLastPhase) return timerObject->SetActive(false);
    // The rate is the time gone by, the gauge the time left: 0.25 gone eases towards 0.75.
    // ShowTime then gives the eased value to the glow and the tip as well.
    gauge::Ease(*fillGauge, 1 - stageController->currentPhaseTimeRate(), deltaTime);
    ShowTime(fillGauge->FillAmount());
  }

 private:
  void OnFightBegin() override {
    BossBarPanel::OnFightBegin();
    stageController = fight_actor_inanimate_s4_005stagecontrol::Get_Instance();
  }

  // It is full again when the next one comes; until it has faded, it stays as the last one left it.
  void UpdateHPUI_Normal(float deltaTime) override {
    if (!stageController) return;
    // A living monster's health is eased; without one the value is set at once, so that the refill
    // is done while the bar cannot be seen.
    if (stageController->currentPhaseMonsterExists()) {
      gauge::Ease(*fillHP, stageController->GetCurrentPhaseMonsterHpRate(), deltaTime);
      ShowHealth(fillHP->FillAmount());
    } else {
      ShowHealth(healthbarCanvasGroup->alpha > 0 ? stageController->GetCurrentPhaseMonsterHpRate() : 1);
    }
  }

  void ShowTime(float fill) {
    fillGauge->SetFillAmount(fill);
    fillGauge_glow->SetFillAmount(fill);
    gauge::PlaceLightTip(*fillGauge_lightTip, fillGauge_lightTip_from, fillGauge_lightTip_to, *fillGauge);
  }

  Ref<engine::Image> fillGauge, fillGauge_glow;
  Ref<engine::RectTransform> fillGauge_lightTip;
  float fillGauge_lightTip_from = 0, fillGauge_lightTip_to = 0;
  Ref<Node> timerObject;

  Use<fight_actor_inanimate_s4_005stagecontrol> stageController;
};
REGISTER_CLASS(fight_stage_ui_s4_005);
