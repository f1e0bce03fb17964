/*
 * Runs the scenes of one tutorial. `Enabled` starts `IE_Start`, which opens the first scene once
 * the screens are ready; from there a tap goes through `PointerClick` to `Act`, and the handler's
 * answer decides between the next scene, staying and closing. `currentIndex`, `step` and
 * `currentDelay` describe the open scene, and TutorialGuide reads them to draw it. `scenes()` has
 * to run before `script` or `_scenes` is indexed, which `CloseAllScene` sees to.
 */
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Scenes/outgame/tutorial/TutorialGuide.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial.h"
#include "User/Account/User.h"
#include "User/Progress/Tutorial.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button_selectable.h"
#include "Utilities/Widgets/ui_global_tab.h"

namespace {

constexpr float kSceneFadeSpeed = 4;
// The next tap counts wherever it falls: the lit control may be out of a finger's reach.
constexpr int kMostMisses = 2;

}  // namespace

DESCRIBE(outgame_ui_tutorial_base, Component, sceneParent, canvasGroup, OPTIONAL(_img_blockInput), guide, prefab_scene);

void outgame_ui_tutorial_base::Enabled() {
  // Stopped first, or a tutorial switched on again could have two starts waiting at once.
  StopAllRoutines();
  CloseAllScene();
  StartRoutine(IE_Start());
}

void outgame_ui_tutorial_base::Initialize(const Value& value) {
  tutorial = value.As<data_tutorial_element>();
  if (tutorial) User::userData->tutorial->Get_element(tutorial)->Set_Clear();
}

engine::Graphic& outgame_ui_tutorial_base::img_blockInput() {
  if (!_img_blockInput) _img_blockInput = GetNode().Get<engine::Graphic>();
  return *_img_blockInput;
}

Routine outgame_ui_tutorial_base::IE_Start() {
  // Blocks input for the whole wait, since no scene is open yet to take the taps.
  img_blockInput().SetEnabled(true);
  co_await NextFrame();
  while (outgame::Ui().isPlaying) co_await NextFrame();
  outgame::ins->ResetView();
  OpenScene(0);
  img_blockInput().SetEnabled(false);
  // An empty script leaves `OpenScene(0)` without effect and would otherwise wait for a tap that
  // no scene can take.
  if (sceneCnt == 0) CloseTutorial();
}

void outgame_ui_tutorial_base::Frame() {
  if (currentIndex < 0) return;
  // A scene fades in within a quarter of a second, while its delay holds taps off for half a
  // second.
  canvasGroup->alpha = std::min(canvasGroup->alpha + kSceneFadeSpeed * Time::Delta(), 1.0f);
  if (currentDelay > 0) currentDelay -= Time::Delta();
}

const std::vector<Ref<Node>>& outgame_ui_tutorial_base::scenes() {
  if (!_scenes.empty()) return _scenes;
  // Filled together with `_scenes` and then left alone, so pointers from `OpenedScene` and the
  // scene passed to `Act` outlast a change of scene.
  script = Script();
  for (const Scene& scene : script) {
    Node& node = prefab_scene->Instantiate(*sceneParent);
    node.SetName(std::string(scene.name));
    // `prefab_scene` must carry both a TutorialStep and a TouchArea.
    node.Get<TutorialStep>()->target = scene.target;
    node.Get<engine::TouchArea>()->takesTouches = !scene.letsTapsThrough;
    _scenes.push_back(&node);
  }
  sceneCnt = static_cast<int>(_scenes.size());
  return _scenes;
}

const outgame_ui_tutorial_base::Scene* outgame_ui_tutorial_base::OpenedScene() const {
  return currentIndex < 0 ? nullptr : &script[currentIndex];
}

TutorialStep* outgame_ui_tutorial_base::OpenedStep() const { return step; }

void outgame_ui_tutorial_base::OpenScene(int index) {
  CloseAllScene();
  if (index < 0 || index >= sceneCnt) return;
  currentIndex = index;
  currentDelay = NEED_DELAY;
  misses = 0;
  step = _scenes[index]->Get<TutorialStep>();
  _scenes[index]->SetActive(true);
  // The line is looked up by position, not by scene name: the third scene reads the label that
  // ends in ".2". Adding or moving a scene therefore shifts the labels after it.
  guide->Say(AppServices::Text("label", Concat("tutorial.", GetNode().Name(), ".", index)));
}

void outgame_ui_tutorial_base::OpenNext() {
  // A call during the delay is dropped, not put off; whoever has to get past it clears
  // `currentDelay` first.
  if (currentDelay > 0) return;
  currentIndex + 1 < sceneCnt ? OpenScene(currentIndex + 1) : CloseTutorial();
}

void outgame_ui_tutorial_base::CloseTutorial() {
  GetNode().GetAbove<outgame_ui_tutorial>()->CloseTutorialAndFindNextTutorial();
}

void outgame_ui_tutorial_base::CloseAllScene() {
  for (Node* scene : scenes()) scene->SetActive(false);
  // -1 stands for "no scene open"; `Frame` and `OpenedScene` test for it.
  currentIndex = -1;
  step = nullptr;
  canvasGroup->alpha = 0;
}

void outgame_ui_tutorial_base::PointerClick(const engine::PointerEvent& event) {
  const Scene* scene = OpenedScene();
  if (!scene || currentDelay > 0) return;
  // Misses count only where a handler waits for its control. The first two make the guide insist,
  // and the third acts as if it had hit.
  if (scene->handler && IsOffTarget(event.position) && misses++ < kMostMisses) return guide->Insist();
  AppServices::Play_SFX("outgame/sfx_wood_low");
  Act(*scene);
}

bool outgame_ui_tutorial_base::IsOffTarget(Vec2 screenPoint) const {
  // While the target has not been found, no tap is off it, so the player can still go on.
  return step->targetRect() && !step->tutorialMaskCenter->ContainsScreenPoint(screenPoint);
}

void outgame_ui_tutorial_base::Act(const Scene& scene) {
  try {
    const Then then = scene.handler ? scene.handler() : Then::next;
    // The handler has taken over and moves the tutorial on itself.
    if (then == Then::stay) return;
    if (then == Then::next) return OpenNext();
  } catch (const std::exception& error) {
    // A handler that throws is logged and then falls through to closing, so the player is not left
    // in a stuck scene.
    LogError(scene.name, ": ", error.what());
  }
  CloseTutorial();
}

auto outgame_ui_tutorial_base::OpenView(outgame::ViewType view, const Value& value) -> Then {
  outgame::ins->Swap_View(view, value);
  // Judged by the view that is current afterwards, so a refused swap closes the tutorial.
  return NextIf(outgame::ins->currentView == view);
}

auto outgame_ui_tutorial_base::OpenSeason(outgame_ui_view_mainStory_Season season, Value innerInitData) -> Then {
  return OpenView(outgame::ViewType::mainStory, outgame_ui_view_mainStory_InitData{season, std::move(innerInitData)});
}

auto outgame_ui_tutorial_base::OpenWindow(std::string_view name, const Value& value) -> Then {
  return NextIf(outgame::Ui().window->Open(name, value));
}

auto outgame_ui_tutorial_base::OpenPage(const outgame_ui_layer& layer, std::string_view page, bool playSfx) -> Then {
  auto* tab = layer.GetNode().GetBelow<ui_global_tab>();
  if (tab) tab->Open_Page(page, playSfx);
  // Tells whether a tab bar was found, not whether the page opened.
  return NextIf(tab != nullptr);
}

Node* outgame_ui_tutorial_base::ButtonOf(ui_global_tab& tab, int button) {
  // A missing button gives null, which `targetRect` takes as "not there yet" and asks again.
  return button < std::ssize(tab.tab_buttons()) ? &tab.tab_buttons()[button]->GetNode() : nullptr;
}

Node* outgame_ui_tutorial_base::PagesOf(ui_global_tab& tab) { return tab.parent_page; }
