#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Engine/Input/Pointer.h"
#include "Engine/Ui/Graphic.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Widgets/ui_button.h"

// What the kit's templates add to plain controls so that they answer: a sound, the colour of their words, an entrance.

// Sounds in the frame in which the button or control on its node is pressed, unless that is switched off.
class ui_pressSound : public Component, public engine::PressListener {
 public:
  static void Describe(Class<ui_pressSound>& c);

  void PointerDown(const engine::PointerEvent& event) override;
  void PointerUp(const engine::PointerEvent& event) override;

  std::string sound = "outgame/tick";
  bool againOnRelease = false;  // a volume slider lets the player hear what was chosen

 private:
  std::string Problem() const;
};

// Colours the graphic on its node by the state of the button above it. In between, code may colour it as it likes.
class ui_buttonInk : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kButtons;

  static void Describe(Class<ui_buttonInk>& c);

  void Created() override;
  void Enabled() override { LateFrame(); }
  void LateFrame() override;

  std::optional<Color> disabled, selected;

 private:
  enum class State { Normal, Disabled, Selected };

  Ref<engine::Graphic> graphic;
  Ref<ui_button> button;
  Ref<class ui_button_selectable> selectable;
  Color normal;
  State shown = State::Normal;
};

// How its node arrives whenever it is shown. It can be touched from the first frame on, so nobody waits for it.
class ui_entrance : public engine::Widget {
 public:
  enum class Motion {
    Window,  // grows a little, and past its size
    Fade,
    Dim,    // the same for what darkens all behind a dialog. One dialog after another: it is dark already
    Slide,  // in from `from`
    Pop,    // from nothing, well past its size
  };

  static constexpr int kLateOrder = LateStep::kPulses;

  static void Describe(Class<ui_entrance>& c);

  // Once more, for a cell that is used again without having been hidden.
  void Play();

  void Created() override;
  void Enabled() override { Play(); }
  void LateFrame() override;
  void Disabled() override;

  Motion motion = Motion::Window;
  Vec2 from{-40, 0};  // y down, like the places in templates
  float delay = 0;
  float delayPerSibling = 0;  // for cells that come one after the other

 private:
  void ShowAt(float progress);

  Ref<engine::CanvasGroup> group;
  std::optional<float> time;  // below 0 while it waits; none once it has arrived
  Vec2 shifted{}, leftAt{};
  float firstAlpha = 0;
};

// On the root of a window or dialog: how it leaves. Whoever closes it just deactivates the node, and from that moment
// it is gone for code and fingers; only its picture stays to fade, while what arrived as a `Window` shrinks a little.
class ui_exit : public engine::Widget {
 public:
  static void Describe(Class<ui_exit>& c);

  // For what follows within a moment: whether a dialog has just left. Its dimness is taken over.
  static bool HasJustLeft();
  static void TakeOver();
  // Once its node is switched off: its picture goes, too.
  void Vanish();

  void Created() override;
  void Enabled() override;
  void Disabled() override;

  float toBeRead = 0;  // seconds before it fades

 private:
  void ShowAt(float progress);
  void End();

  Ref<engine::CanvasGroup> group;
  std::vector<Ref<Node>> panels;
  double shownAt = 0;
};
