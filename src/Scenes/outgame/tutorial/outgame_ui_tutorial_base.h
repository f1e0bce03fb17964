#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "Engine/Input/Pointer.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/tutorial/TutorialStep.h"
#include "Scenes/outgame/view/view_data.h"

class TutorialGuide;
class data_tutorial_element;
class ui_global_tab;
namespace engine {
class CanvasGroup;
class Graphic;
}  // namespace engine

// Plays the scenes that a subclass lists in `Script`. Each lights one real control, says one line and waits for a tap,
// which lands here and not on the control: the scene's handler does what the control would have done.
// Nobody is ever held: a handler that cannot act ends the tutorial.
class outgame_ui_tutorial_base : public Component, public IPrefabInitializable, public engine::PressListener {
 public:
  static constexpr float NEED_DELAY = 0.5f;

  // How a handler has fared.
  enum class Then { next, stay, close };

  struct Scene {
    std::string_view name;  // of its node
    TutorialTarget target = {};
    std::function<Then()> handler = {};  // without one, a tap anywhere goes on
    bool letsTapsThrough = false;        // to the screens below; the tutorial must then go on by itself
  };

  static void Describe(Class<outgame_ui_tutorial_base>& c);

  // The tutorial's row, which counts as shown from now on.
  void Initialize(const Value& value) override;
  void OpenScene(int index);
  void OpenNext();
  void CloseTutorial();
  void CloseAllScene();

  const std::vector<Ref<Node>>& scenes();
  // Both are none before the first scene opens.
  const Scene* OpenedScene() const;
  TutorialStep* OpenedStep() const;

  void PointerClick(const engine::PointerEvent& event) override;
  void Enabled() override;
  void Frame() override;

  Ref<Node> sceneParent;
  Ref<engine::CanvasGroup> canvasGroup;
  Ref<engine::Graphic> _img_blockInput;  // left out: the one on its own node
  Ref<TutorialGuide> guide;
  const Template* prefab_scene = nullptr;

  int sceneCnt = 0, currentIndex = -1;
  const data_tutorial_element* tutorial = nullptr;
  float currentDelay = 0;

 protected:
  virtual std::vector<Scene> Script() { return {}; }

  // The first that is shown, or none.
  template <class Screen>
  static Screen* Shown() {
    return outgame::Ui().GetNode().GetBelow<Screen>();
  }

  // Targets: a whole screen, one of its members, or the node or component that `part(screen)` picks.
  template <class Screen>
  static TutorialTarget Lit() {
    return Lit<Screen>([](Screen& screen) { return &screen; });
  }
  template <class Screen, class Member>
  static TutorialTarget Lit(Ref<Member> Screen::*member) {
    return Lit<Screen>([member](Screen& screen) { return (screen.*member).Get(); });
  }
  template <class Screen, std::invocable<Screen&> Part>
  static TutorialTarget Lit(Part part) {
    return {[part]() -> Node* {
      Screen* screen = Shown<Screen>();
      return screen ? NodeOf(part(*screen)) : nullptr;
    }};
  }
  template <class Screen>
  static TutorialTarget LitTab(Ref<ui_global_tab> Screen::*tab, int button) {
    return Lit<Screen>([tab, button](Screen& screen) { return ButtonOf(*(screen.*tab), button); });
  }
  template <class Screen>
  static TutorialTarget LitPages(Ref<ui_global_tab> Screen::*tab) {
    return Lit<Screen>([tab](Screen& screen) { return PagesOf(*(screen.*tab)); });
  }

  // What most handlers do.
  static Then NextIf(bool hasActed) { return hasActed ? Then::next : Then::close; }
  static Then OpenView(outgame::ViewType view, const Value& value = {});
  static Then OpenSeason(outgame_ui_view_mainStory_Season season, Value innerInitData = {});
  static Then OpenWindow(std::string_view name, const Value& value = {});
  // On the first tab bar that the layer shows.
  static Then OpenPage(const outgame_ui_layer& layer, std::string_view page, bool playSfx);
  template <class Screen, std::invocable<Screen&> Action>
  static Then On(Action action) {
    Screen* screen = Shown<Screen>();
    if (screen) std::invoke(action, *screen);
    return NextIf(screen != nullptr);
  }

 private:
  static Node* NodeOf(Node* node) { return node; }
  static Node* NodeOf(const Component* component) { return component ? &component->GetNode() : nullptr; }
  static Node* ButtonOf(ui_global_tab& tab, int button);
  static Node* PagesOf(ui_global_tab& tab);

  engine::Graphic& img_blockInput();
  Routine IE_Start();
  bool IsOffTarget(Vec2 screenPoint) const;
  void Act(const Scene& scene);

  std::vector<Scene> script;
  std::vector<Ref<Node>> _scenes;
  Ref<TutorialStep> step;
  int misses = 0;
};
