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
  FIELDS(Component, sortingLayerComponent, alphaRenderer, color);

  void Created() override { sortingLayerComponent->Refresh(); }
  // Overwrites the renderers' own colours every frame, so a wisp can only be recoloured through
  // the shared field.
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
  FIELDS(Component, fx_mana, fx_shield, StopManaParticle, StopShieldFx, LerpTimescale, SetTimescale);

  void Frame() override {
    if (!shouldLerpTimescale) return;
    // Each step covers only part of the remaining distance, so the scale is set to the target once
    // it is within 0.001. SetTimescale also ends the lerp.
    if (std::abs(Time::Scale() - targetTimeScale) <= 0.001f) return SetTimescale(targetTimeScale);
    // Uses unscaled time, as the lerp would otherwise slow down along with the game and stand
    // still at scale 0. From 1 towards 0.2, a frame of 1/60 s covers a sixth of the way and gives
    // about 0.87.
    Time::SetScale(engine::Lerp(Time::Scale(), targetTimeScale, Time::UnscaledDelta() * 10));
  }
  // The time scale belongs to the whole game and would outlast this component. It goes back to 1,
  // not to whatever it was before.
  void Disabled() override { Time::SetScale(1); }

 private:
  void StopManaParticle() { fx_mana->Stop(); }
  void StopShieldFx() { StopWithChildren(*fx_shield); }
  // Only notes the target; Frame does the moving. A second call while the first is under way heads
  // for the new target from the present scale.
  void LerpTimescale(float timeScale) {
    shouldLerpTimescale = true;
    targetTimeScale = timeScale;
  }
  // Clears the flag so that a lerp still under way does not pull the scale off again in the next
  // Frame.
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
  // Binds the event names straight to the inherited Begin and Stop. The start event has "Loop" in
  // its name and the stop event does not, and the directors' clips must use exactly these names.
  static void Describe(Class<story_main_049_events>& c) {
    c.Base<CameraShake>();
    MEMBERS(fx_rum_fall, fx_bg_manas, StopBGManaFx, StopRumFallFx);
    c.Method("ShakeCameraLoop", &story_main_049_events::Begin);
    c.Method("StopShakeCamera", &story_main_049_events::Stop);
  }

  // Nothing lowers the force here, so the shaking lasts until StopShakeCamera. The Shake after
  // that sets the pivot straight.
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
  FIELDS(Component, PlayBakeryBgmSmall);

 private:
  void PlayBakeryBgmSmall() { Main::ins()->Sound->Play_BGM("main_064_bakery", 0.3f); }
};

// Madame stands tall, over whatever else she plays …
class story_main_078_events : public Component {
 public:
  FIELDS(Component, chili, PlayChiliAliveBlendAnimation);

 protected:
  // Plays on track 1, so the animation on the base track goes on underneath. It loops until
  // something else takes that track.
  void Blend(std::string_view animation) { chili->SetAnimation(animation, {.track = 1, .loop = true}); }

 private:
  void PlayChiliAliveBlendAnimation() { Blend("Blend_Alive"); }

  Ref<KervoAnimationHelper> chili;
};

// … or wilts.
class story_main_079_events : public story_main_078_events {
 public:
  // Builds on the other class's description, so chili and the "alive" event are available here
  // too. chili is private there, which is why this class goes through Blend.
  FIELDS(story_main_078_events, PlayChiliDeadBlendAnimation);

 private:
  void PlayChiliDeadBlendAnimation() { Blend("Blend_Dead"); }
};

// The train leaves through the roof.
class story_main_085_events : public Component {
 public:
  FIELDS(Component, parent_elem, particle_explode, FlyTrain);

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
  FIELDS(Component, targetAnimator, PlayArtifactIdle);

 private:
  void PlayArtifactIdle() { targetAnimator->SetTrigger("ArtifactIdle"); }

  Ref<engine::Animator> targetAnimator;
};

}  // namespace

// The classes above sit in an unnamed namespace, so other code cannot refer to them. Registration
// makes them available by name, and a template or director that uses a name depends on its
// spelling here.
REGISTER_CLASS(story_main_000_smell);
REGISTER_CLASS(story_main_048_events);
REGISTER_CLASS(story_main_049_events);
REGISTER_CLASS(story_main_065_events);
REGISTER_CLASS(story_main_078_events);
REGISTER_CLASS(story_main_079_events);
REGISTER_CLASS(story_main_085_events);
REGISTER_CLASS(story_main_088_events);
