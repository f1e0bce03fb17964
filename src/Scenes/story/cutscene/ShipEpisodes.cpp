// The four cutscenes with the ship. Only their templates and directors name these classes.

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/story/cutscene/story_cutscene_s4_cevicheShipAnimator.h"

namespace {

// A cut that loops sends its events again, and the ship must not start over.
bool FirstTime(bool& played) { return !std::exchange(played, true); }

void ActivateAndPlay(FxElement& effect) {
  effect.GetNode().SetActive(true);
  effect.Play();
}

class ShipEpisode : public Component {
 public:
  static void Describe(Class<ShipEpisode>& c) {
    c.Base<Component>();
    c.Field("cevicheShipAnimator", &ShipEpisode::cevicheShipAnimator);
  }

 protected:
  Ref<story_cutscene_s4_cevicheShipAnimator> cevicheShipAnimator;
};

class story_main_100_events : public ShipEpisode {
 public:
  static void Describe(Class<story_main_100_events>& c) {
    c.Base<ShipEpisode>();
    c.Method("CevicheShipPlaySwim", &story_main_100_events::CevicheShipPlaySwim);
  }

 private:
  void CevicheShipPlaySwim() {
    if (FirstTime(played)) cevicheShipAnimator->PlaySwimBeforeS4_004();
  }

  bool played = false;
};

class story_main_101_events : public ShipEpisode {
 public:
  static void Describe(Class<story_main_101_events>& c) {
    c.Base<ShipEpisode>();
    c.Field("fxFloat", &story_main_101_events::fxFloat);
    c.Method("CevicheShipPlayDestroyed", &story_main_101_events::CevicheShipPlayDestroyed);
    c.Method("PlayFloatFx", &story_main_101_events::PlayFloatFx);
    c.Method("StopFloatFx", &story_main_101_events::StopFloatFx);
  }

 private:
  void CevicheShipPlayDestroyed() {
    if (FirstTime(played)) cevicheShipAnimator->PlayShipDestroyedAfterS4_004();
  }
  void PlayFloatFx() { ActivateAndPlay(*fxFloat); }
  void StopFloatFx() { fxFloat->Stop(); }

  Ref<FxElement> fxFloat;
  bool played = false;
};

class WreckEpisode : public ShipEpisode {
 public:
  static void Describe(Class<WreckEpisode>& c) {
    c.Base<ShipEpisode>();
    c.Method("CevicheShipPlayDestroyed", &WreckEpisode::CevicheShipPlayDestroyed);
    c.Method("PlayEyesAwake", &WreckEpisode::PlayEyesAwake);
  }

 private:
  virtual void OnEyesAwake() {}

  void CevicheShipPlayDestroyed() {
    if (FirstTime(shipDestroyedPlayed)) cevicheShipAnimator->PlayShipDestroyedAfterS4_005();
  }
  void PlayEyesAwake() {
    if (!FirstTime(eyesAwakePlayed)) return;
    cevicheShipAnimator->PlayEyesAwake();
    OnEyesAwake();
  }

  bool shipDestroyedPlayed = false, eyesAwakePlayed = false;
};

class story_main_102_events : public WreckEpisode {
 public:
  static void Describe(Class<story_main_102_events>& c) {
    c.Base<WreckEpisode>();
    c.Field("storyAnimator", &story_main_102_events::storyAnimator);
    c.Method("PlayEmission", &story_main_102_events::PlayEmission);
  }

 private:
  void OnEyesAwake() override {
    Main::ins()->Sound->Play_SFX("story/main/102/main_102_boss_awake");
    Main::ins()->Sound->Play_SFX("story/main/102/main_102_boss_openeye");
    storyAnimator->SetTrigger("TransitToPurple");
  }
  void PlayEmission() {
    if (FirstTime(emissionPlayed)) cevicheShipAnimator->PlayEmission();
  }

  Ref<engine::Animator> storyAnimator;
  bool emissionPlayed = false;
};

class story_main_103_events : public WreckEpisode {
 public:
  static void Describe(Class<story_main_103_events>& c) {
    c.Base<WreckEpisode>();
    c.Field("bossDisappearFx", &story_main_103_events::bossDisappearFx);
    c.Method("PlayBossDisappearFx", &story_main_103_events::PlayBossDisappearFx);
  }

 private:
  void PlayBossDisappearFx() { ActivateAndPlay(*bossDisappearFx); }

  Ref<FxElement> bossDisappearFx;
};

}  // namespace

REGISTER_CLASS(story_main_100_events);
REGISTER_CLASS(story_main_101_events);
REGISTER_CLASS(story_main_102_events);
REGISTER_CLASS(story_main_103_events);
