#include "Engine/Platform/GraphicsJob.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <future>

namespace engine {

struct GraphicsJob::State {
  SDL_Window* window = nullptr;  // Never shown: a context needs a surface, and a surface serves one thread.
  SDL_GLContext context = nullptr;
  std::future<void> running;
};

GraphicsJob::GraphicsJob(std::function<void()> work) : state(std::make_unique<State>()) {
  SDL_Window* const ownWindow = SDL_GL_GetCurrentWindow();
  const SDL_GLContext ownContext = SDL_GL_GetCurrentContext();

  state->window = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
  if (state->window) state->context = SDL_GL_CreateContext(state->window);
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
  SDL_GL_MakeCurrent(ownWindow, ownContext);
  if (!state->context) {
    work();
    return;
  }

  state->running = std::async(std::launch::async, [window = state->window, context = state->context, work] {
    if (SDL_GL_MakeCurrent(window, context) == 0) {
      work();
      glFinish();  // Only then may another context rely on what was made.
      SDL_GL_MakeCurrent(window, nullptr);
    }
    SDL_TLSCleanup();
  });
}

GraphicsJob::~GraphicsJob() {
  if (state->running.valid()) state->running.wait();
  if (state->context) SDL_GL_DeleteContext(state->context);
  if (state->window) SDL_DestroyWindow(state->window);
}

bool GraphicsJob::IsDone() const {
  return !state->running.valid() || state->running.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}  // namespace engine
