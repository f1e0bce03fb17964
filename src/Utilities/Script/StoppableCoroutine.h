#pragma once

#include "Engine/Tree/Component.h"

// A routine that takes its first step in the next frame, never inside the call that starts it. Stop ends it together
// with all that it awaits. This is only a handle; a default one stands for none.
class StoppableCoroutine {
 public:
  StoppableCoroutine() = default;
  StoppableCoroutine(engine::Component& host, engine::Routine routine)
      : wrapper(host.StartRoutine(FromNextFrame(std::move(routine)))) {}

  bool IsRunning() const { return wrapper.IsRunning(); }
  void Stop() const { wrapper.Stop(); }

  // `co_await StartNested(inner)` is `co_await inner`: the engine's routines nest by themselves.
  static engine::Routine StartNested(engine::Routine newCoroutine) { return newCoroutine; }

 private:
  static engine::Routine FromNextFrame(engine::Routine routine) {
    co_await engine::NextFrame();
    co_await routine;
  }

  engine::RoutineHandle wrapper;
};

namespace HostBehaviourExtension {

inline StoppableCoroutine StartStoppableCoroutine(engine::Component& host, engine::Routine routine) {
  return {host, std::move(routine)};
}

}  // namespace HostBehaviourExtension
