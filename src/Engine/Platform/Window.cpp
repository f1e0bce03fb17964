#include "Engine/Platform/Window.h"

#include <SDL.h>
#include <dlfcn.h>

#include <algorithm>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/GraphicsJob.h"

namespace engine {

namespace {

constexpr float kUsualDotsPerInch = 96;

struct State {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  bool offscreen = false;
  int contextNumber = 0;
  PixelSize size{1280, 720};
  PixelSize renderSize;
};
State state;

bool IsOnScreen() { return state.window && !state.offscreen; }

bool GiveUp(const char* step) {
  LogError("Cannot ", step, ": ", SDL_GetError());
  Window::Close();
  return false;
}

void AskForGles3() {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  for (const auto channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) SDL_GL_SetAttribute(channel, 8);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

void ShowIcon(const std::string& path) {
  const auto file = Resources::Locate(path);
  SDL_Surface* icon = file ? SDL_LoadBMP(file->c_str()) : nullptr;
  if (!icon) return;
  SDL_SetWindowIcon(state.window, icon);
  SDL_FreeSurface(icon);
}

}  // namespace

bool Window::Open(const Options& options) {
  Close();
  state.offscreen = options.offscreen;
  state.size = options.size;
  if (options.offscreen) {
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    // Nobody reads the events of such a run, so an interrupt must stay an interrupt.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  }
  // Closing is heard from the window itself: while a GraphicsJob runs, it is not the last one.
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return GiveUp("reach a display");
  // Without a display SDL falls back on this driver, and the game would run on where nobody sees it.
  if (!options.offscreen && !SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
      SDL_strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0) {
    SDL_SetError("there is none; --play runs without one");
    return GiveUp("reach a display");
  }

  AskForGles3();
  // Held for the rest of the run: graphics drivers leak when they are unloaded, and take long to load again.
  if (state.contextNumber == 0 && SDL_GL_LoadLibrary(nullptr) != 0) return GiveUp("load OpenGL ES");
  const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  state.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  options.size.width, options.size.height, flags);
  if (!state.window) return GiveUp("open a window");
  if (!options.offscreen) ShowIcon(options.icon);
  state.context = SDL_GL_CreateContext(state.window);
  if (!state.context) return GiveUp("start OpenGL ES 3");

  SDL_GL_SetSwapInterval(options.verticalSync && !options.offscreen);
  ++state.contextNumber;
  return true;
}

bool Window::EnsureOpen() { return IsOpen() || Open({.size = state.size, .offscreen = true}); }

void Window::Close() {
  GraphicsJob::CloseContext();
  if (state.context) SDL_GL_DeleteContext(state.context);
  if (state.window) SDL_DestroyWindow(state.window);
  state.context = nullptr;
  state.window = nullptr;
}

bool Window::IsOpen() { return state.context != nullptr; }

// Of the systems that SDL draws to, only the X library ends a program by itself. It is there when SDL uses it.
void Window::WhenDisplayGoes(void (*handler)()) {
  using ErrorHandler = int (*)(void* display);
  static void (*whenDisplayGoes)() = nullptr;
  whenDisplayGoes = handler;
  void* const library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
  if (!library) return;
  if (void* const symbol = dlsym(library, "XSetIOErrorHandler")) {
    reinterpret_cast<ErrorHandler (*)(ErrorHandler)>(symbol)([](void*) {
      whenDisplayGoes();
      return 0;
    });
  }
  dlclose(library);  // SDL holds it, too.
}

int Window::ContextNumber() { return IsOpen() ? state.contextNumber : 0; }

PixelSize Window::Size() {
  if (IsOnScreen()) SDL_GL_GetDrawableSize(state.window, &state.size.width, &state.size.height);
  return {std::max(state.size.width, 1), std::max(state.size.height, 1)};
}

void Window::SetSize(PixelSize size) {
  if (IsOnScreen()) {
    const float scale = PixelsPerPoint();
    SDL_SetWindowSize(state.window, static_cast<int>(size.width / scale), static_cast<int>(size.height / scale));
  }
  state.size = size;
}

float Window::Aspect() {
  const PixelSize size = Size();
  return static_cast<float>(size.width) / static_cast<float>(size.height);
}

float Window::PixelsPerPoint() {
  if (!IsOnScreen()) return 1;
  int points = 1;
  SDL_GetWindowSize(state.window, &points, nullptr);
  return static_cast<float>(Size().width) / static_cast<float>(std::max(points, 1));
}

float Window::DotsPerInch() {
  float dots = 0;
  if (IsOnScreen()) SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(state.window), nullptr, &dots, nullptr);
  return dots > 0 ? dots : kUsualDotsPerInch;
}

PixelSize Window::RenderSize() {
  return state.renderSize.width > 0 && state.renderSize.height > 0 ? state.renderSize : Size();
}

void Window::SetRenderSize(PixelSize size) { state.renderSize = size; }

void Window::SetFullScreen(bool fullScreen) {
  if (IsOnScreen()) SDL_SetWindowFullscreen(state.window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool Window::IsFullScreen() { return IsOnScreen() && (SDL_GetWindowFlags(state.window) & SDL_WINDOW_FULLSCREEN); }

PixelSize Window::DisplaySize() {
  SDL_DisplayMode mode;
  if (!IsOnScreen() || SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(state.window), &mode) != 0) return Size();
  return {static_cast<int>(mode.w * PixelsPerPoint()), static_cast<int>(mode.h * PixelsPerPoint())};
}

void Window::Present() {
  if (IsOpen()) SDL_GL_SwapWindow(state.window);
}

}  // namespace engine
