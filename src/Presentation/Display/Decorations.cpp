// Small components that dress particular objects and stages. Only templates and clips name them.
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Ui/Image.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

using engine::ParticleSystem;

// Keeps a pooled object from drawing a line from where it last was.
class ClearTrailRendererOnEnable : public Component {
 public:
  FIELDS(Component);

  void Created() override { trailRenderer = GetNode().Get<engine::TrailRenderer>(); }
  void Started() override { Clear(); }
  void Enabled() override { Clear(); }
  void Disabled() override { Clear(); }

 private:
  void Clear() {
    if (trailRenderer) trailRenderer->Clear();
  }

  Ref<engine::TrailRenderer> trailRenderer;
};
REGISTER_CLASS(ClearTrailRendererOnEnable);

// Marks a developer's aid in a template: the object never shows.
class Debug_Destroier : public Component {
 public:
  FIELDS(Component);
  void Enabled() override { GetNode().Destroy(); }
};
REGISTER_CLASS(Debug_Destroier);

// Melts everything below it.
class s3JellyShaderTest : public Component {
 public:
  FIELDS(Component, disolveIntensity, disolveMapCenter);

  void Started() override {
    for (auto* renderer : GetNode().GetAllBelow<engine::Renderer>(Inactive::Include)) _renderers.push_back(renderer);
  }

  void Frame() override {
    for (engine::Renderer* renderer : _renderers) {
      if (!renderer) continue;
      renderer->dissolve = engine::Clamp01(disolveIntensity);
      renderer->dissolveShift = disolveMapCenter.x + disolveMapCenter.y;
    }
  }

 private:
  float disolveIntensity = 0;
  engine::Vec4 disolveMapCenter{};
  std::vector<Ref<engine::Renderer>> _renderers;
};
REGISTER_CLASS(s3JellyShaderTest);

// What the clips of a defended stage object call: a glow on its health bar, and its shield.
class s3_018_animator : public Component {
 public:
  FIELDS(Component, img_HpGlow, particle_A_shield, particle_A_shield_hit, Play_Hit_UI_HP, Play_Hit_A_shield_hit,
         Play_A_shield, Stop_A_shield);

  void Play_Hit_UI_HP() { img_HpGlow->SetAlpha(1); }
  void Play_Hit_A_shield_hit() { particle_A_shield_hit->Play(); }
  void Play_A_shield() { particle_A_shield->Play(); }
  void Stop_A_shield() { particle_A_shield->Stop(); }

  void Frame() override {
    const float alpha = img_HpGlow->GetColor().a;
    if (alpha >= 0) img_HpGlow->SetAlpha(engine::Lerp(alpha, 0.0f, Time::Delta() * 10));
  }

 private:
  Ref<engine::Image> img_HpGlow;
  Ref<ParticleSystem> particle_A_shield, particle_A_shield_hit;
};
REGISTER_CLASS(s3_018_animator);

// A big wheel. Its speed is degrees a frame.
class stage_s3_001_building_09 : public Component {
 public:
  FIELDS(Component, wheel, wheelSpeed);

  void Started() override { Frame(); }
  void Frame() override { wheel->SetLocalEuler(wheel->LocalEuler() + wheelSpeed); }

 private:
  Ref<Node> wheel;
  Vec3 wheelSpeed{};
};
REGISTER_CLASS(stage_s3_001_building_09);

// A car of that wheel, on a spoke of it, which stays upright.
class stage_s3_001_building_09_unit : public Component {
 public:
  static constexpr int kFrameOrder = FrameStep::kCounterTurn;
  FIELDS(Component);

  void Frame() override {
    const Node* spoke = GetNode().Parent();
    if (spoke && spoke->Parent()) GetNode().SetLocalEuler(-spoke->Parent()->LocalEuler() - spoke->LocalEuler());
  }
};
REGISTER_CLASS(stage_s3_001_building_09_unit);
