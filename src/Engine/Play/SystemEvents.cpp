/*
 * Drains SDL's event queue and turns its events into calls on Input and Application.
 * PumpSystemEvents first acts on a hang-up noted by the signal handler, then matches SDL's text
 * input to the current typist, and then handles the queued events, with mouse, finger and window
 * events going through functions of their own. Positions reach Input in pixels with y up, while
 * SDL gives the mouse in points and fingers as fractions of the window, both with y down. Two
 * things outlast a call: the table of fingers that are down and the hang-up flag.
 */
#include "Engine/Play/SystemEvents.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <csignal>
#include <optional>

#include "Engine/Input/Input.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Application.h"

namespace engine {
namespace {

// Keys that KeyOf cannot compute from their code. Keypad 0 is here because SDL numbers it after 9
// and not before 1.
constexpr std::pair<SDL_Keycode, Key> kNamedKeys[] = {{SDLK_AC_BACK, Key::Escape},
                                                      {SDLK_LEFT, Key::Left},
                                                      {SDLK_RIGHT, Key::Right},
                                                      {SDLK_UP, Key::Up},
                                                      {SDLK_DOWN, Key::Down},
                                                      {SDLK_HOME, Key::Home},
                                                      {SDLK_END, Key::End},
                                                      {SDLK_PAGEUP, Key::PageUp},
                                                      {SDLK_PAGEDOWN, Key::PageDown},
                                                      {SDLK_LSHIFT, Key::Shift},
                                                      {SDLK_RSHIFT, Key::Shift},
                                                      {SDLK_LCTRL, Key::Control},
                                                      {SDLK_RCTRL, Key::Control},
                                                      {SDLK_LALT, Key::Alt},
                                                      {SDLK_RALT, Key::Alt},
                                                      {SDLK_KP_0, Key::Keypad0},
                                                      {SDLK_KP_PLUS, Key::KeypadPlus},
                                                      {SDLK_KP_MINUS, Key::KeypadMinus},
                                                      {SDLK_KP_MULTIPLY, Key::KeypadMultiply},
                                                      {SDLK_KP_DIVIDE, Key::KeypadDivide},
                                                      {SDLK_KP_PERIOD, Key::KeypadPeriod},
                                                      {SDLK_KP_ENTER, Key::KeypadEnter}};

std::optional<Key> KeyOf(SDL_Keycode code) {
  const auto after = [](Key first, int steps) { return static_cast<Key>(static_cast<int>(first) + steps); };
  // SDL's codes up to Delete are the ASCII ones, and the cast relies on Key using the same
  // numbers: 97, the letter a, becomes Key 97.
  if (code > 0 && code <= SDLK_DELETE) return static_cast<Key>(code);
  // Relies on Key listing F1 to F12 in a row, as SDL does: F3 is two steps after F1.
  if (code >= SDLK_F1 && code <= SDLK_F12) return after(Key::F1, code - SDLK_F1);
  if (code >= SDLK_KP_1 && code <= SDLK_KP_9) return after(Key::Keypad1, code - SDLK_KP_1);
  for (const auto& [named, key] : kNamedKeys) {
    if (named == code) return key;
  }
  // Handle drops the event of a key without a match.
  return std::nullopt;
}

// The system counts points from the upper left.
Vec2 ScreenPoint(int x, int y) {
  // With a window 1200 pixels high and 2 pixels to the point, y = 100 becomes 1200 - 200 = 1000.
  return {x * Window::PixelsPerPoint(), Window::Size().height - y * Window::PixelsPerPoint()};
}

// The system also reports a finger as the mouse. Those reports are dropped, so that one tap is one tap.
void HandleMouse(const SDL_Event& event) {
  // The event is a union, so its type decides whether `motion` or `button` may be read.
  if (event.type == SDL_MOUSEMOTION) {
    if (event.motion.which != SDL_TOUCH_MOUSEID) Input::MovePointer(ScreenPoint(event.motion.x, event.motion.y));
  } else if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) {
    const Vec2 point = ScreenPoint(event.button.x, event.button.y);
    event.type == SDL_MOUSEBUTTONDOWN ? Input::PressPointer(point) : Input::ReleasePointer(point);
  }
}

// A finger takes the lowest free pointer and keeps it until it is lifted.
void HandleFinger(const SDL_TouchFingerEvent& touch) {
  // The index is Input's pointer number, the content SDL's id of the finger that holds it. It is
  // static because a touch spans many events.
  static std::array<std::optional<SDL_FingerID>, Input::kPointers> fingers;
  // A new finger looks for an empty slot, a known one for its own id. With slots 0 and 2 taken, a
  // new finger becomes pointer 1.
  const auto sought = touch.type == SDL_FINGERDOWN ? std::nullopt : std::optional(touch.fingerId);
  const auto finger = std::find(fingers.begin(), fingers.end(), sought);
  // Either all pointers are taken, or this finger found none when it came down; then its moves and
  // its lifting are dropped too.
  if (finger == fingers.end()) return;

  const int pointer = static_cast<int>(finger - fingers.begin());
  // SDL's finger positions run from 0 to 1 from the upper left: y = 0.25 in a height of 1200
  // becomes 900.
  const Vec2 point{touch.x * Window::Size().width, (1 - touch.y) * Window::Size().height};
  if (touch.type == SDL_FINGERDOWN) {
    *finger = touch.fingerId;
    Input::PressPointer(point, pointer);
  } else if (touch.type == SDL_FINGERMOTION) {
    Input::MovePointer(point, pointer);
  } else {
    // The slot is free for the next finger from here on. The release comes before the leaving, so
    // that it still happens at a place.
    finger->reset();
    Input::ReleasePointer(point, pointer);
    Input::LeavePointer(pointer);
  }
}

void HandleWindow(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_CLOSE: return Application::RequestClose();
    case SDL_WINDOWEVENT_MINIMIZED: return Application::SetPaused(true);
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_RESTORED: return Application::SetPaused(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED: return Application::SetFocused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST: return Application::SetFocused(false);
    case SDL_WINDOWEVENT_LEAVE:
      // A pointer that is held down stays, so a drag may cross the window's edge and go on.
      if (!Input::PointerHeld()) Input::LeavePointer();
  }
}

void Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT: return Application::RequestClose();
    case SDL_APP_WILLENTERBACKGROUND: return Application::SetPaused(true);
    case SDL_APP_DIDENTERFOREGROUND: return Application::SetPaused(false);
    case SDL_WINDOWEVENT: return HandleWindow(event.window);
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: return HandleMouse(event);
    case SDL_MOUSEWHEEL: return Input::Scroll({event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: return HandleFinger(event.tfinger);
    case SDL_TEXTINPUT: return Input::TypeText(event.text.text);
    case SDL_TEXTEDITING: return Input::Compose(event.edit.text);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      // SDL repeats SDL_KEYDOWN while a key is held, so SetKey may hear true several times before
      // it hears false.
      if (const auto key = KeyOf(event.key.keysym.sym)) Input::SetKey(*key, event.type == SDL_KEYDOWN);
  }
}

// The signal handler does nothing but set this flag, in the one kind of type that a handler may
// portably write. The closing itself waits for PumpSystemEvents, outside the handler.
volatile std::sig_atomic_t hasHungUp = 0;

void FollowTypist() {
  const TypingListener* typist = Input::Typist();
  // Acts only when the presence of a typist and SDL's state differ, so a steady state makes no
  // further calls.
  if ((typist != nullptr) == (SDL_IsTextInputActive() == SDL_TRUE)) return;
  if (!typist) return SDL_StopTextInput();

  const Rect area = typist->TypingArea();
  const auto points = [](float pixels) { return static_cast<int>(pixels / Window::PixelsPerPoint()); };
  // SDL wants points from the upper left, so the area's upper edge gives y: a height of 1200, YMax
  // 300 and 2 pixels to the point make (1200 - 300) / 2 = 450.
  const SDL_Rect place{points(area.x), points(Window::Size().height - area.YMax()), points(area.width),
                       points(area.height)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}

}  // namespace

void ListenForHangUp() {
  // signal() returns the former handler. Where the hang-up was already ignored, as under nohup,
  // that is put back and the game runs on.
  if (std::signal(SIGHUP, [](int) { hasHungUp = 1; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
  // Once ignored, writing to a closed pipe fails with an error instead of ending the process.
  std::signal(SIGPIPE, SIG_IGN);  // Whoever read the log has gone first.
}

void PumpSystemEvents() {
  if (hasHungUp) {
    // Cleared first, so that a later hang-up asks again.
    hasHungUp = 0;
    Application::RequestClose();
  }
  // Runs before the queue is read, so a typist that changes through these events is followed at
  // the next pump.
  FollowTypist();
  for (SDL_Event event; SDL_PollEvent(&event);) Handle(event);
}

}  // namespace engine
