#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "Engine/Input/Pointer.h"
#include "Engine/Ui/Graphic.h"
#include "Scenes/fishing/fishing.h"

class TutorialGuide;
class TutorialStep;

// One lesson of the pier: it brings the scene's clock to a halt, lights one control after another with a line for
// each (`label/tutorial.<its node's name>.<step>`), and lets the clock run again. A tap anywhere goes on.
class fishing_ui_tutorial_base : public Component, public engine::PressListener {
 public:
  struct Step {
    std::string_view name;  // of its node
    Ref<Component> target;
  };

  static void Describe(Class<fishing_ui_tutorial_base>& c);

  void Initialize(fishing& scene, std::function<void()> onFinished, float delay);
  void OpenScene(int index);
  void OpenNext();
  void OnTutorialFinished();
  void CloseAllScene();
  void CloseTutorial() { GetNode().SetActive(false); }
  const std::vector<Ref<Node>>& scenes();
  // None before the first step and after the last.
  TutorialStep* OpenedStep() const { return step; }

  void PointerClick(const engine::PointerEvent&) override;
  void Enabled() override;
  void Frame() override;

  Ref<Node> sceneParent;
  Ref<engine::CanvasGroup> canvasGroup;
  Ref<TutorialGuide> guide;
  const Template* prefab_scene = nullptr;
  int sceneCnt = 0, currentIndex = -1;
  float delayTutorial = 0, currentDelay = 0;

 protected:
  virtual std::vector<Step> Steps(const fishing_ui& ui) const { return {}; }

 private:
  engine::Graphic& img_blockInput();
  Routine IE_Start();
  Routine IE_End();

  Ref<fishing> root;
  std::function<void()> onTutorialFinished;
  Ref<engine::Graphic> _img_blockInput;
  std::vector<Ref<Node>> _scenes;
  Ref<TutorialStep> step;
};

// The pier's three lessons: the first bite, the first catch, the trap. The catch loop says when.
class fishing_tutorial : public Component {
 public:
  static void Describe(Class<fishing_tutorial>& c);

  void Initialize(fishing& scene) { root = &scene; }
  void BeginTutorial000() { Begin(*tutorial_new_000, 0); }
  void BeginTutorial001() { Begin(*tutorial_new_001, 0); }
  void BeginTutorialTrap000() { Begin(*tutorial_trap_000, 2); }
  void OnTutorialFinish() { isPlayingTutorial = false; }

  Ref<fishing_ui_tutorial_base> tutorial_new_000, tutorial_new_001, tutorial_trap_000;
  bool isPlayingTutorial = false;
  Ref<fishing> root;

 private:
  void Begin(fishing_ui_tutorial_base& lesson, float delay);
};
