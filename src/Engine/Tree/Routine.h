#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <utility>

#include "Engine/Core/Object.h"

namespace engine {

class Wait;
namespace detail {
class RoutineChain;
}

// What a coroutine of the game returns. Nothing runs until it is given to Component::StartRoutine or awaited by another
// routine, which goes on in the frame in which this one ends and receives its exception, if any.
// Take parameters by value, and never make a capturing lambda a routine: the routine outlives both.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  struct Return {
    bool await_ready() noexcept { return false; }
    void await_suspend(Handle ended) noexcept;
    void await_resume() noexcept {}
  };

  struct promise_type {
    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    Return final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    detail::RoutineChain* chain = nullptr;
    Handle caller;
    std::exception_ptr failure;
  };

  // An empty routine ends at once.
  Routine() = default;
  Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
  Routine& operator=(Routine other) noexcept {
    std::swap(handle, other.handle);
    return *this;
  }
  ~Routine() {
    if (handle) handle.destroy();
  }
  explicit operator bool() const { return static_cast<bool>(handle); }

  bool await_ready() const noexcept { return !handle; }
  void await_suspend(Handle caller) noexcept;
  void await_resume() const;

 private:
  friend class detail::RoutineChain;
  explicit Routine(Handle handle) : handle(handle) {}

  Handle handle;
};

// Something to `co_await`. From the next frame on it is asked once a frame, between the frame and the late hooks.
class Wait {
 public:
  virtual bool IsOver() = 0;

  bool await_ready() { return false; }
  void await_suspend(Routine::Handle waiting) noexcept;
  void await_resume() const {}

 protected:
  ~Wait() = default;
};

class NextFrame final : public Wait {
 public:
  bool IsOver() override { return true; }
};

// Seconds of frame time; at least one frame.
class Seconds final : public Wait {
 public:
  explicit Seconds(float seconds) : left(seconds) {}
  bool IsOver() override;

 private:
  double left;
};

// Costs no frame when the test holds already.
template <class Test>
class Until final : public Wait {
 public:
  explicit Until(Test test) : test(std::move(test)) {}
  bool IsOver() override { return test(); }
  bool await_ready() { return test(); }

 private:
  Test test;
};

// A routine that was started. It may outlive the routine; a default one stands for none.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  bool IsRunning() const { return lifetime.IsAlive(); }
  // Ends the routine and those it awaits. Stopped from inside, the running function goes on to its next wait or its
  // end; after that only destructors run.
  void Stop() const;
  // For a routine that was started by hand: asks its wait, also in the frame in which that began, and goes on if it is
  // over.
  void Step() const;

  // Waits for a routine that runs by itself, until it has ended or was stopped.
  auto operator co_await() const {
    return Until([lifetime = lifetime] { return !lifetime.IsAlive(); });
  }

 private:
  friend class detail::RoutineChain;
  detail::RoutineChain* chain = nullptr;
  Lifetime lifetime;
};

}  // namespace engine
