/*
 * Plays the fishing lessons one step at a time while the scene's clock stands still. Begin gives a
 * lesson its scene and callback and then activates its node; Enabled starts IE_Start, which halts
 * the clock and opens step 0. Taps go through PointerClick to OpenNext, and after the last step
 * IE_End lets the clock run, reports back and switches the node off. The lessons at the end of the
 * file differ in the controls that their Steps name.
 */
#include "Scenes/fishing/fishing_tutorial.h"

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fishing/fishing_ui.h"
#include "Scenes/fishing/fishing_ui_window.h"
#include "Scenes/outgame/tutorial/TutorialGuide.h"
#include "Scenes/outgame/tutorial/TutorialStep.h"
#include "Utilities/AppServices.h"

namespace {

// The fade speed is alpha per second, so a step is fully visible after 1 / 4 = 0.25 s, well before
// the 0.5 s in which taps are ignored have passed.
constexpr float kHaltSeconds = 1, kResumeSeconds = 0.2f, kStepFadeSpeed = 4, kLeastStepSeconds = 0.5f;

}  // namespace

DESCRIBE(fishing_tutorial, Component, tutorial_new_000, tutorial_new_001, tutorial_trap_000);

void fishing_tutorial::Begin(fishing_ui_tutorial_base& lesson, float delay) {
  root->ui->window->CloseAll();
  isPlayingTutorial = true;
  // This must come before the node is activated: Enabled closes all steps, which builds them from
  // root->ui.
  lesson.Initialize(
      *root, [this] { OnTutorialFinish(); }, delay);
  lesson.GetNode().SetActive(true);
}

DESCRIBE(fishing_ui_tutorial_base, Component, sceneParent, canvasGroup, guide, prefab_scene, OpenNext,
         OnTutorialFinished);

void fishing_ui_tutorial_base::Initialize(fishing& scene, std::function<void()> onFinished, float delay) {
  root = &scene;
  onTutorialFinished = std::move(onFinished);
  delayTutorial = delay;
}

engine::Graphic& fishing_ui_tutorial_base::img_blockInput() {
  if (!_img_blockInput) _img_blockInput = GetNode().Get<engine::Graphic>();
  return *_img_blockInput;
}

// Builds the step nodes on first use and keeps them, so a lesson that is played again reuses the
// same nodes. The order of Steps is the order of play, and OpenScene's index counts along it.
const std::vector<Ref<Node>>& fishing_ui_tutorial_base::scenes() {
  if (!_scenes.empty()) return _scenes;
  for (const auto& [name, target] : Steps(*root->ui)) {
    Node& node = prefab_scene->Instantiate(*sceneParent);
    node.SetName(std::string(name));
    node.Get<TutorialStep>()->target.find = [lit = target] { return &lit->GetNode(); };
    _scenes.push_back(&node);
  }
  sceneCnt = static_cast<int>(_scenes.size());
  return _scenes;
}

void fishing_ui_tutorial_base::Enabled() {
  StopAllRoutines();
  CloseAllScene();
  StartRoutine(IE_Start());
}

Routine fishing_ui_tutorial_base::IE_Start() {
  // The graphic stays enabled through the delay and the halt, and is released once step 0 is open.
  img_blockInput().SetEnabled(true);
  if (delayTutorial > 0) co_await Seconds(delayTutorial);
  co_await root->time->LerpTimescaleCoroutine(0, kHaltSeconds);
  OpenScene(0);
  img_blockInput().SetEnabled(false);
}

Routine fishing_ui_tutorial_base::IE_End() {
  // This also clears step, so further taps do nothing while the clock picks up speed.
  CloseAllScene();
  co_await root->time->LerpTimescaleCoroutine(1, kResumeSeconds);
  // The callback clears isPlayingTutorial, so the flag stays set until the clock's routine is
  // through.
  if (onTutorialFinished) onTutorialFinished();
  CloseTutorial();
}

// Runs on the engine's Time::Delta, since the scene's own deltaTime is multiplied by a timeScale
// of 0 during a lesson and neither the fade nor the delay would move.
void fishing_ui_tutorial_base::Frame() {
  if (!step) return;
  canvasGroup->alpha = std::min(canvasGroup->alpha + kStepFadeSpeed * Time::Delta(), 1.0f);
  if (currentDelay > 0) currentDelay -= Time::Delta();
}

// Closing first resets the alpha to 0, so each step fades in anew. An index outside the built
// steps throws at the lookup.
void fishing_ui_tutorial_base::OpenScene(int index) {
  CloseAllScene();
  currentIndex = index;
  currentDelay = kLeastStepSeconds;
  step = _scenes.at(index)->Get<TutorialStep>();
  step->GetNode().SetActive(true);
  guide->Say(AppServices::Text("label", Concat("tutorial.", GetNode().Name(), ".", index)));
}

void fishing_ui_tutorial_base::OpenNext() {
  if (currentDelay > 0) return;
  // With two steps, index 0 gives 1 < 2 and opens step 1; index 1 gives 2 < 2, which is false, and
  // ends the lesson.
  currentIndex + 1 < sceneCnt ? OpenScene(currentIndex + 1) : OnTutorialFinished();
}

void fishing_ui_tutorial_base::OnTutorialFinished() {
  // Stops an opening that is still under way, which would otherwise halt the clock again or open
  // step 0 during the ending.
  StopAllRoutines();
  StartRoutine(IE_End());
}

void fishing_ui_tutorial_base::CloseAllScene() {
  for (Node* scene : scenes()) scene->SetActive(false);
  step = nullptr;
  canvasGroup->alpha = 0;
}

void fishing_ui_tutorial_base::PointerClick(const engine::PointerEvent&) {
  // OpenNext tests the delay as well, but the test is needed here so that an ignored tap makes no
  // sound.
  if (!step || currentDelay > 0) return;
  AppServices::Play_SFX("outgame/sfx_wood_low");
  OpenNext();
}

// The guide of the tutorials at home, following the lesson on its own node.
class fishing_ui_tutorial_guide : public TutorialGuide {
 public:
  FIELDS(TutorialGuide, lesson);

  Ref<fishing_ui_tutorial_base> lesson;

 protected:
  Cue CurrentCue() const override { return {.step = lesson->OpenedStep(), .waitsForTap = lesson->currentDelay <= 0}; }
};
REGISTER_CLASS(fishing_ui_tutorial_guide);

class fishing_ui_tutorial_new_000 : public fishing_ui_tutorial_base {
 public:
  FIELDS(fishing_ui_tutorial_base);

 private:
  std::vector<Step> Steps(const fishing_ui& ui) const override {
    // Both steps light the same control; the line changes because its key ends in the step's
    // index.
    return {
        {"fishing_ui_tutorial_new_000_000", ui.obj_tutorial_fishCaught.Get()},
        {"fishing_ui_tutorial_new_000_001", ui.obj_tutorial_fishCaught.Get()},
    };
  }
};
REGISTER_CLASS(fishing_ui_tutorial_new_000);

class fishing_ui_tutorial_new_001 : public fishing_ui_tutorial_base {
 public:
  FIELDS(fishing_ui_tutorial_base);

 private:
  std::vector<Step> Steps(const fishing_ui& ui) const override {
    return {
        {"fishing_ui_tutorial_new_001_000", ui.staminaCharge.Get()},
        {"fishing_ui_tutorial_new_001_001", ui.obj_tutorial_dictionary.Get()},
    };
  }
};
REGISTER_CLASS(fishing_ui_tutorial_new_001);

class fishing_ui_tutorial_trap_000 : public fishing_ui_tutorial_base {
 public:
  FIELDS(fishing_ui_tutorial_base);

 private:
  std::vector<Step> Steps(const fishing_ui& ui) const override {
    return {
        {"fishing_ui_tutorial_trap_000_000", ui.button_trap.Get()},
        {"fishing_ui_tutorial_trap_000_001", ui.obj_tutorial_baitInfo.Get()},
        {"fishing_ui_tutorial_trap_000_002", ui.button_trap.Get()},
    };
  }
};
REGISTER_CLASS(fishing_ui_tutorial_trap_000);
