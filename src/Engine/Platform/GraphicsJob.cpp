#include "Engine/Platform/GraphicsJob.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <future>

namespace engine {
namespace {

SDL_Window* window = nullptr;  // Never shown: a context needs a surface, and a surface serves one thread.
SDL_GLContext context = nullptr;
std::future<void> running;

void OpenContext() {
  SDL_Window* const ownWindow = SDL_GL_GetCurrentWindow();
  const SDL_GLContext ownContext = SDL_GL_GetCurrentContext();
  window = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
  if (window) context = SDL_GL_CreateContext(window);
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
  SDL_GL_MakeCurrent(ownWindow, ownContext);
}

}  // namespace

GraphicsJob::GraphicsJob(std::function<void()> work) {
  if (!window) OpenContext();
  if (!context) {
    work();
    return;
  }
  running = std::async(std::launch::async, [work = std::move(work)] {
    if (SDL_GL_MakeCurrent(window, context) == 0) {
      work();
      glBindTexture(GL_TEXTURE_2D_ARRAY, 0);  // What is bound here would outlive its deletion.
      glFinish();                             // Only then may another context rely on what was made.
      SDL_GL_MakeCurrent(window, nullptr);
    }
    SDL_TLSCleanup();
  });
}

GraphicsJob::~GraphicsJob() {
  if (running.valid()) running.get();
}

bool GraphicsJob::IsDone() const {
  return !running.valid() || running.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void GraphicsJob::CloseContext() {
  if (running.valid()) running.wait();
  if (context) SDL_GL_DeleteContext(context);
  if (window) SDL_DestroyWindow(window);
  context = nullptr;
  window = nullptr;
}

}  // namespace engine
