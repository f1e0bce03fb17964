#pragma once

#include <vector>

#include "Scenes/fight/stages/FloorStages.h"

namespace engine {
class ParticleSystem;
}

// Clouds and rain that fly past as fast as the ship sails: as the template has them at full speed, and as `to` says
// when it stands.
class fight_stage_s4_seaparticle_controller : public Component {
 public:
  struct ParticleState {
    static void Describe(Class<ParticleState>& c);
    static ParticleState Lerp(const ParticleState& from, const ParticleState& to, float amount);

    float lifetime = 1;
    Vec2 startSpeed{};  // the least and the most, in metres a second
    float rateOverTime = 0;
  };

  static void Describe(Class<fight_stage_s4_seaparticle_controller>& c);

  void Initialize();
  void SetupParticleFromCameraSpeed(float initialCamspeed, float camSpeed, bool forced);

 private:
  struct Weather {
    static void Describe(Class<Weather>& c);

    Ref<engine::ParticleSystem> particles;
    ParticleState to, from;  // `from` is read off the particles
  };

  std::vector<Weather> weathers;
  float lastSpeedApplied = 0;
};

// The open sea. It moves as fast as the party sails, which the chase says (actors/s4/ShipChase.h).
class fight_stage_s4_005 : public fight_stage_floor {
 public:
  static void Describe(Class<fight_stage_s4_005>& c);

  void SetupBackgroundByCameraSpeed(float initialCamspeed, float camSpeed);

 private:
  void Begin() override;
  void Advance(float deltaTime) override;

  Ref<fight_stage_s4_seaparticle_controller> seaparticleController;
  float shownWave = -1;
};
