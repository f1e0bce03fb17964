#pragma once

#include <string_view>

#include "Engine/Input/Pointer.h"

namespace engine {

// A letter, digit or sign is its lower-case character: Key{'a'}, Key{'1'}.
enum class Key {
  Backspace = 8,
  Tab = 9,
  Return = 13,
  Escape = 27,
  Space = 32,
  Delete = 127,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  PageUp,
  PageDown,
  Shift,
  Control,
  Alt,
  F1,
  F2,
  F3,
  F4,
  F5,
  F6,
  F7,
  F8,
  F9,
  F10,
  F11,
  F12,
  Keypad0,
  Keypad1,
  Keypad2,
  Keypad3,
  Keypad4,
  Keypad5,
  Keypad6,
  Keypad7,
  Keypad8,
  Keypad9,
  KeypadPlus,
  KeypadMinus,
  KeypadMultiply,
  KeypadDivide,
  KeypadPeriod,
  KeypadEnter,
  Count,
};

// Whoever has the keyboard: a text field while it is edited. Keys that it gets are not seen by the game.
class TypingListener {
 public:
  virtual void Typed(std::string_view text) = 0;
  // What an input method shows before the player has settled on it; empty when that is over.
  virtual void Composing(std::string_view text) = 0;
  virtual void KeyPressed(Key key) = 0;
  // A press somewhere else, or another listener, has taken the keyboard.
  virtual void TypingEnded() = 0;
  // Where on the screen, so that an input method can open beside it.
  virtual Rect TypingArea() const = 0;

 protected:
  ~TypingListener() = default;
};

// The player's hands. The main loop, a scripted play or a test reports what happens; it is queued, and reaches
// listeners and queries in that order at the start of the next frame.
class Input {
 public:
  static constexpr int kPointers = 5;

  static void MovePointer(Vec2 position, int pointerId = 0);
  static void PressPointer(Vec2 position, int pointerId = 0);
  static void ReleasePointer(Vec2 position, int pointerId = 0);
  // A finger was lifted or the mouse left the window: it is over nothing any more.
  static void LeavePointer(int pointerId = 0);
  // Ends every press without a click and lets go of every key: the window lost the focus.
  static void Cancel();
  static void Scroll(Vec2 notches);
  // Down again while held is the keyboard's repeat.
  static void SetKey(Key key, bool down);
  static void TypeText(std::string_view text);
  static void Compose(std::string_view text);

  // Of this frame.
  static Vec2 PointerPosition(int pointerId = 0);
  static bool PointerHeld(int pointerId = 0);
  static bool PointerWentDown(int pointerId = 0);
  static bool PointerWentUp(int pointerId = 0);
  static Vec2 Wheel();
  static bool KeyHeld(Key key);
  static bool KeyWentDown(Key key);
  static bool KeyWentUp(Key key);
  static bool AnyKeyWentDown();
  static bool BackWentDown() { return KeyWentDown(Key::Escape); }

  // What a press at this point would hit.
  static Node* NodeAt(Vec2 position);

  // How far a held pointer moves before it drags.
  static void SetDragThreshold(float centimetres);
  static float DragThresholdPixels();

  // `listener` is a component. The main loop keeps the system's text input on while there is one.
  static void BeginTyping(TypingListener* listener);
  static void EndTyping(TypingListener* listener);
  static TypingListener* Typist();

  // Forgets everything without telling anybody.
  static void Reset();
};

}  // namespace engine
