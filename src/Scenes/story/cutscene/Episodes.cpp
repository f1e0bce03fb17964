// What single cutscenes need beyond the common cues. Only their templates and directors name these classes.

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Scenes/story/cutscene/CameraShake.h"
#include "Scenes/story/cutscene/story_element_cutscene.h"

using engine::ParticleSystem;

namespace {

void StopWithChildren(const ParticleSystem& system) {
  for (ParticleSystem* each : system.GetNode().GetAllBelow<ParticleSystem>()) each->Stop();
}

// The smell of the opening: one keyed colour for all its wisps.
class story_main_000_smell : public Component {
 public:
  static void Describe(Class<story_main_000_smell>& c) {
    c.Base<Component>();
    c.Field("sortingLayerComponent", &story_main_000_smell::sortingLayerComponent);
    c.Field("alphaRenderer", &story_main_000_smell::alphaRenderer);
    c.Field("color", &story_main_000_smell::color);
  }

  void Created() override { sortingLayerComponent->Refresh(); }
  void LateFrame() override {
    for (engine::Renderer* renderer : alphaRenderer) renderer->color = color;
  }

 private:
  Ref<SortingLayerComponent> sortingLayerComponent;
  std::vector<Ref<engine::Renderer>> alphaRenderer;
  Color color;
};

// The falling jars, in slow motion. However the story is left, the game gets its own pace back.
class story_main_048_events : public Component {
 public:
  static void Describe(Class<story_main_048_events>& c) {
    c.Base<Component>();
    c.Field("fx_mana", &story_main_048_events::fx_mana);
    c.Field("fx_shield", &story_main_048_events::fx_shield);
    c.Method("StopManaParticle", &story_main_048_events::StopManaParticle);
    c.Method("StopShieldFx", &story_main_048_events::StopShieldFx);
    c.Method("LerpTimescale", &story_main_048_events::LerpTimescale);
    c.Method("SetTimescale", &story_main_048_events::SetTimescale);
  }

  void Frame() override {
    if (!shouldLerpTimescale) return;
    if (std::abs(Time::Scale() - targetTimeScale) <= 0.001f) return SetTimescale(targetTimeScale);
    Time::SetScale(engine::Lerp(Time::Scale(), targetTimeScale, Time::UnscaledDelta() * 10));
  }
  void Disabled() override { Time::SetScale(1); }

 private:
  void StopManaParticle() { fx_mana->Stop(); }
  void StopShieldFx() { StopWithChildren(*fx_shield); }
  void LerpTimescale(float timeScale) {
    shouldLerpTimescale = true;
    targetTimeScale = timeScale;
  }
  void SetTimescale(float timeScale) {
    shouldLerpTimescale = false;
    Time::SetScale(timeScale);
  }

  Ref<ParticleSystem> fx_mana, fx_shield;
  bool shouldLerpTimescale = false;
  float targetTimeScale = 1;
};

// The night the rum fell.
class story_main_049_events : public CameraShake {
 public:
  static void Describe(Class<story_main_049_events>& c) {
    c.Base<CameraShake>();
    c.Field("fx_rum_fall", &story_main_049_events::fx_rum_fall);
    c.Field("fx_bg_manas", &story_main_049_events::fx_bg_manas);
    c.Method("StopBGManaFx", &story_main_049_events::StopBGManaFx);
    c.Method("StopRumFallFx", &story_main_049_events::StopRumFallFx);
    c.Method("ShakeCameraLoop", &story_main_049_events::Begin);
    c.Method("StopShakeCamera", &story_main_049_events::Stop);
  }

  void Frame() override { Shake(); }

 private:
  void StopBGManaFx() {
    for (ParticleSystem* lights : fx_bg_manas) lights->Stop();
  }
  void StopRumFallFx() { StopWithChildren(*fx_rum_fall); }

  Ref<ParticleSystem> fx_rum_fall;
  std::vector<Ref<ParticleSystem>> fx_bg_manas;
};

// The bakery's tune, from far away.
class story_main_065_events : public Component {
 public:
  static void Describe(Class<story_main_065_events>& c) {
    c.Base<Component>();
    c.Method("PlayBakeryBgmSmall", &story_main_065_events::PlayBakeryBgmSmall);
  }

 private:
  void PlayBakeryBgmSmall() { Main::ins()->Sound->Play_BGM("main_064_bakery", 0.3f); }
};

// Madame stands tall, over whatever else she plays …
class story_main_078_events : public Component {
 public:
  static void Describe(Class<story_main_078_events>& c) {
    c.Base<Component>();
    c.Field("chili", &story_main_078_events::chili);
    c.Method("PlayChiliAliveBlendAnimation", &story_main_078_events::PlayChiliAliveBlendAnimation);
  }

 protected:
  void Blend(std::string_view animation) { chili->SetAnimation(animation, true, 1, 1.f); }

 private:
  void PlayChiliAliveBlendAnimation() { Blend("Blend_Alive"); }

  Ref<KervoAnimationHelper> chili;
};

// … or wilts.
class story_main_079_events : public story_main_078_events {
 public:
  static void Describe(Class<story_main_079_events>& c) {
    c.Base<story_main_078_events>();
    c.Method("PlayChiliDeadBlendAnimation", &story_main_079_events::PlayChiliDeadBlendAnimation);
  }

 private:
  void PlayChiliDeadBlendAnimation() { Blend("Blend_Dead"); }
};

// The train leaves through the roof.
class story_main_085_events : public Component {
 public:
  static void Describe(Class<story_main_085_events>& c) {
    c.Base<Component>();
    c.Field("parent_elem", &story_main_085_events::parent_elem);
    c.Field("particle_explode", &story_main_085_events::particle_explode);
    c.Method("FlyTrain", &story_main_085_events::FlyTrain);
  }

 private:
  void FlyTrain() {
    parent_elem->PlayNextCut();
    particle_explode->Play();
  }

  Ref<story_element_cutscene> parent_elem;
  Ref<ParticleSystem> particle_explode;
};

// The small brown bottle in the last carriage.
class story_main_088_events : public Component {
 public:
  static void Describe(Class<story_main_088_events>& c) {
    c.Base<Component>();
    c.Field("targetAnimator", &story_main_088_events::targetAnimator);
    c.Method("PlayArtifactIdle", &story_main_088_events::PlayArtifactIdle);
  }

 private:
  void PlayArtifactIdle() { targetAnimator->SetTrigger("ArtifactIdle"); }

  Ref<engine::Animator> targetAnimator;
};

}  // namespace

REGISTER_CLASS(story_main_000_smell);
REGISTER_CLASS(story_main_048_events);
REGISTER_CLASS(story_main_049_events);
REGISTER_CLASS(story_main_065_events);
REGISTER_CLASS(story_main_078_events);
REGISTER_CLASS(story_main_079_events);
REGISTER_CLASS(story_main_085_events);
REGISTER_CLASS(story_main_088_events);
