#pragma once

#include <string>

#include "Engine/Core/Curve.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class ParticleSystem;
}

// Keeps one particle system on the fight's clock, and lets it start clean on each use.
class ParticleUpdater : public Component {
 public:
  static void Describe(Class<ParticleUpdater>& c);
  // The system's own, added if it has none.
  static ParticleUpdater& Of(engine::ParticleSystem& system);

  ParticleUpdater() = default;
  explicit ParticleUpdater(engine::ParticleSystem& system);

  engine::ParticleSystem* ps() const { return system; }
  void UpdateManually();

  void Created() override;
  void Enabled() override;

 private:
  Ref<engine::ParticleSystem> system;
};

// For an effect that needs more than a turn or a mirror to face the other way.
class FxFlipper : public Component {
 public:
  virtual void SetDirection(float direction_x) = 0;
};

// Tints a particle system's colour over life with a colour that other code eases.
class FxSetColorOverLifetime : public Component {
 public:
  static void Describe(Class<FxSetColorOverLifetime>& c);

  void SetColor();
  void Frame() override { SetColor(); }

  Ref<engine::ParticleSystem> ps;
  engine::Gradient targetGradient{{{0, engine::kWhite}}};
  Color color;
  float alphaMultiplier = 1;
};

class PlaySFX_OnEnable : public Component {
 public:
  static void Describe(Class<PlaySFX_OnEnable>& c);
  void Enabled() override;

  std::string clip;  // below sound/sfx/

 private:
  std::string Problem() const;
};

// The developers' previews of collisions and patterns are drawn far from every scene.
namespace PreviewRenderGlobalVariables {
inline constexpr Vec3 rendering_offset{-100000, -100000, 0};
}
