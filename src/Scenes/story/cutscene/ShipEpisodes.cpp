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

// The base of the four episodes, holding the ship that their events drive. The methods call
// through this reference without a test, so the template has to fill it in. Each played flag
// belongs to its own component, so a fresh copy of the cutscene plays everything anew.
class ShipEpisode : public Component {
 public:
  FIELDS(Component, cevicheShipAnimator);

 protected:
  Ref<story_cutscene_s4_cevicheShipAnimator> cevicheShipAnimator;
};

class story_main_100_events : public ShipEpisode {
 public:
  FIELDS(ShipEpisode, CevicheShipPlaySwim);

 private:
  void CevicheShipPlaySwim() {
    if (FirstTime(played)) cevicheShipAnimator->PlaySwimBeforeS4_004();
  }

  bool played = false;
};

class story_main_101_events : public ShipEpisode {
 public:
  FIELDS(ShipEpisode, fxFloat, CevicheShipPlayDestroyed, PlayFloatFx, StopFloatFx);

 private:
  // The ship stays afloat here. This pose differs from that of episode 100 in its turret alone;
  // the full wreck comes with WreckEpisode.
  void CevicheShipPlayDestroyed() {
    if (FirstTime(played)) cevicheShipAnimator->PlayShipDestroyedAfterS4_004();
  }
  // Not held back by a flag, unlike the ship's events: a cut that loops starts the effect again,
  // and StopFloatFx ends it.
  void PlayFloatFx() { ActivateAndPlay(*fxFloat); }
  void StopFloatFx() { fxFloat->Stop(); }

  Ref<FxElement> fxFloat;
  bool played = false;
};

// The wreck and the awakening have a flag each, so one event does not use up the other's single
// turn.
class WreckEpisode : public ShipEpisode {
 public:
  FIELDS(ShipEpisode, CevicheShipPlayDestroyed, PlayEyesAwake);

 private:
  // Runs at most once, after the ship's own eye animations have been set. An episode with nothing
  // to add leaves it empty, as 103 does.
  virtual void OnEyesAwake() {}

  void CevicheShipPlayDestroyed() {
    if (FirstTime(shipDestroyedPlayed)) cevicheShipAnimator->PlayShipDestroyedAfterS4_005();
  }
  void PlayEyesAwake() {
    // Returning here skips the hook as well, so a looping cut repeats neither the sounds nor the
    // colour trigger of episode 102.
    if (!FirstTime(eyesAwakePlayed)) return;
    cevicheShipAnimator->PlayEyesAwake();
    OnEyesAwake();
  }

  bool shipDestroyedPlayed = false, eyesAwakePlayed = false;
};

class story_main_102_events : public WreckEpisode {
 public:
  FIELDS(WreckEpisode, storyAnimator, PlayEmission);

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
  FIELDS(WreckEpisode, bossDisappearFx, PlayBossDisappearFx);

 private:
  void PlayBossDisappearFx() { ActivateAndPlay(*bossDisappearFx); }

  Ref<FxElement> bossDisappearFx;
};

}  // namespace

REGISTER_CLASS(story_main_100_events);
REGISTER_CLASS(story_main_101_events);
REGISTER_CLASS(story_main_102_events);
REGISTER_CLASS(story_main_103_events);
