#pragma once

#include <functional>

namespace engine {

// Work for the graphics card that would hold up a frame. It runs on a thread of its own, in a context that shares the
// open window's textures; where the system gives no such context, it runs at once, and should the thread be refused
// that context, not at all. There is one at a time. The destructor waits for it.
class GraphicsJob {
 public:
  explicit GraphicsJob(std::function<void()> work);
  ~GraphicsJob();

  bool IsDone() const;
  // The context stays from job to job, until the window goes.
  static void CloseContext();
};

}  // namespace engine
