/*
 * Runs the real window loop on a fixed list of SDL events and compares everything the game noticed
 * as one string. The witness first notes the input of a frame and then pushes the next event, so
 * events arrive one at a time and in a known order. The list has to end with SDL_QUIT, which makes
 * RunInWindow return.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "Engine/Core/Log.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Application.h"
#include "support/Frames.h"

namespace engine {
namespace {

// Has the window system report one event a frame, and notes what arrives.
struct Witness : Component {
  void Frame() override {
    for (int pointer = 0; pointer < Input::kPointers; ++pointer) {
      const Vec2 at = Input::PointerPosition(pointer);
      if (Input::PointerWentDown(pointer)) heard += Concat("down", pointer, " ", at.x, ",", at.y, ";");
      if (Input::PointerWentUp(pointer)) heard += Concat("up", pointer, ";");
    }
    if (Input::BackWentDown()) heard += "back;";
    if (Input::KeyWentDown(Key::Keypad7)) heard += "7;";
    ReportNext();
  }
  void Paused(bool paused) override {
    heard += paused ? "paused;" : "resumed;";
    // No frames run during a pause, so the event that ends it must be sent from here or the loop
    // would wait forever.
    if (paused) ReportNext();
  }
  // Running past the end of the list throws instead of reading beyond it.
  void ReportNext() { SDL_PushEvent(&events.at(next++)); }

  std::vector<SDL_Event> events;
  size_t next = 0;
  std::string heard;
};

SDL_Event Mouse(Uint32 type, Uint32 device, Uint8 button = SDL_BUTTON_LEFT) {
  return {.button = {.type = type, .which = device, .button = button, .x = 100, .y = 20}};
}
// SDL gives finger positions as fractions of the window, not as pixels.
SDL_Event Finger(Uint32 type, SDL_FingerID id) {
  return {.tfinger = {.type = type, .fingerId = id, .x = 0.5f, .y = 0.25f}};
}
SDL_Event KeyDown(SDL_Keycode code) { return {.key = {.type = SDL_KEYDOWN, .keysym = {.sym = code}}}; }
SDL_Event OfWindow(Uint8 what) { return {.window = {.type = SDL_WINDOWEVENT, .event = what}}; }

TEST(WindowLoop, PassesOnWhatThePlayerDoesUntilTheWindowIsClosed) {
  ASSERT_TRUE(Window::EnsureOpen());
  Witness& witness = Spawn<Witness>();
  witness.events = {Mouse(SDL_MOUSEBUTTONDOWN, 0, SDL_BUTTON_RIGHT),
                    Mouse(SDL_MOUSEBUTTONDOWN, 0),
                    Mouse(SDL_MOUSEBUTTONUP, 0),
                    Mouse(SDL_MOUSEBUTTONDOWN, SDL_TOUCH_MOUSEID),
                    Finger(SDL_FINGERDOWN, 40),
                    Finger(SDL_FINGERDOWN, 7),
                    Finger(SDL_FINGERUP, 40),
                    Finger(SDL_FINGERUP, 7),
                    KeyDown(SDLK_AC_BACK),
                    KeyDown(SDLK_KP_7),
                    OfWindow(SDL_WINDOWEVENT_MINIMIZED),
                    OfWindow(SDL_WINDOWEVENT_RESTORED),
                    {.type = SDL_QUIT}};
  Application::RunInWindow();
  // The right button and the mouse event that SDL derives from a touch leave no trace. Heights
  // count from the bottom: 720 - 20 = 700 for the mouse, and 720 * 0.75 = 540 for the fingers.
  // Fingers 40 and 7 become pointers 0 and 1 in the order they came down.
  EXPECT_EQ(witness.heard, "down0 100,700;up0;down0 640,540;down1 640,540;up0;up1;back;7;paused;resumed;");
}

}  // namespace
}  // namespace engine
