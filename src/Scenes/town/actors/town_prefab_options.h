#pragma once

#include <vector>

#include "Engine/Core/Curve.h"
#include "Utilities/Widgets/ui_button.h"

class town;
class town_actor_prefab;

namespace engine {
class Canvas;
}

// An actor with a ring of option buttons.
class IOptionedTownActor {
 public:
  virtual town_actor_prefab& GetActorSelf() = 0;
  virtual void ShowOptions() = 0;
  virtual void HideOptions() = 0;
  virtual void SetOptionItemIsVisible(int optionIndex, bool isVisible) = 0;
  virtual void SetOptionInteractible(int optionIndex, bool isInteractible) = 0;

 protected:
  ~IOptionedTownActor() = default;
};

// One button of the ring. It flies out from the middle, and back from wherever it has got to.
class town_prefab_options_button : public ui_button {
 public:
  enum class State { Showing, Shown, Hiding, Hidden };

  static void Describe(Class<town_prefab_options_button>& c);

  void Initialize(const Event<int>& onClickOptionItem, int index);
  void Show();
  void Hide();
  bool IsShowingOrShown() const { return state == State::Showing || state == State::Shown; }

  void Enabled() override { ui_button::LateFrame(); }
  void LateFrame() override;

  bool useCustomAnimationCurve = false;
  engine::Curve _scaleAnimCurve = DefaultScaleCurve(), _moveAnimCurve = DefaultMoveCurve();
  bool isVisible = true;  // whether the ring shows it
  float animTime = 0.3f;
  State state = State::Hidden;

 private:
  static const engine::Curve& DefaultScaleCurve();
  static const engine::Curve& DefaultMoveCurve();
  // True at the end of its way.
  bool DoAnimation();
  void OnClickOption();

  Vec2 moveTo{};
  float animTimeCounter = 0;
  const Event<int>* onClickOptionItemEvent = nullptr;
  int optionIndex = 0;
};

// The ring of buttons that a tap on an actor opens and closes. The buttons' order in the template gives their indexes.
class town_prefab_options : public Component, public engine::PressListener {
 public:
  static void Describe(Class<town_prefab_options>& c);

  void Initialize(town& townRoot);
  void ShowOptions();
  void HideOptions();
  // From the next ShowOptions on.
  void SetOptionItemIsVisible(int optionIndex, bool isVisible);
  void SetOptionInteractible(int optionIndex, bool isInteractible);
  void ShowOptionItem(int optionIndex, bool withAnim);
  void HideOptionItem(int optionIndex, bool withAnim);

  void PointerClick(const engine::PointerEvent& event) override;

  Ref<engine::Canvas> optionsCanvas;
  bool isShowing = false;
  Event<int> onClickOptionItem;
  Event<> onOptionsShow, onOptionsHide;
  std::vector<Ref<town_prefab_options_button>> buttons;

 protected:
  virtual void OnModeChanged();

 private:
  void OnBackgroundChanged();

  Ref<town> root;
};
