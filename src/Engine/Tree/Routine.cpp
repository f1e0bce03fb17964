/*
 * Runs coroutines as chains, each made of a started routine and those it awaits. Start runs a
 * chain to its first wait; ResumeRoutines or a handle's Step then asks that wait and goes on.
 * Awaiting or ending a routine only changes `current`, and the loop in Run resumes whatever stands
 * there. Stopped chains stay in the shared list until ResumeRoutines sweeps it.
 */
#include "Engine/Tree/Routine.h"

#include <vector>

#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/Scheduler.h"

namespace engine {

// A started routine with all those that it awaits. Every step returns here before the next one is resumed, so nesting
// costs no stack, and a chain that was stopped from inside is freed only when none of its code is running.
class detail::RoutineChain final : public Object {
 public:
  // The routine must not be empty, as its promise is used at once. It has no caller, which is how
  // Run recognises the end of the chain.
  RoutineChain(Component& owner, Routine routine) : owner(owner), outermost(std::move(routine)) {
    ++owner.routineCount;
    Enter(outermost.handle);
  }

  // Never destroyed, like the world.
  static std::vector<std::unique_ptr<RoutineChain>>& All() {
    static auto* chains = new std::vector<std::unique_ptr<RoutineChain>>;
    return *chains;
  }

  static RoutineHandle Start(Component& owner, Routine routine, bool byHand) {
    RoutineHandle handle;
    // Chains are held by pointer, so their addresses stay valid when the list grows.
    handle.chain = All().emplace_back(std::make_unique<RoutineChain>(owner, std::move(routine))).get();
    handle.lifetime = handle.chain->GetLifetime();
    handle.chain->byHand = byHand;
    handle.chain->Run();
    return handle;
  }

  void Enter(Routine::Handle routine) {
    routine.promise().chain = this;
    current = routine;
  }
  void ReturnTo(Routine::Handle caller) { current = caller; }
  void WaitFor(Wait& what) {
    // Kept by pointer: the wait must live as long as the routine is suspended on it.
    wait = &what;
    waitingSince = Time::FrameNumber();
  }

  void Poll() {
    // A wait begun in frame 10 is first asked in frame 11, even if the chain was started during
    // the polling.
    if (!byHand && waitingSince != Time::FrameNumber()) Step();
  }

  void Step() {
    // A live chain that is not executing has a wait, so `wait` can be used below.
    if (IsDestroyed() || executing) return;
    const Running running(owner.GetLifetime());
    bool over = false;
    executing = true;
    try {
      over = wait->IsOver();
    } catch (...) {
      LogException("In a routine");
      Stop();
    }
    if (over) wait = nullptr;
    // Needed even if the wait is not over: it clears `executing` and frees a chain that was
    // stopped meanwhile.
    Run();
  }

  void Stop() {
    if (IsDestroyed()) return;
    EndLifetime();
    --owner.routineCount;
    // Destroying the outermost frame also destroys the awaited routines it holds. While their code
    // or their wait is executing, Run does this later.
    if (!executing) outermost = {};
  }

  bool BelongsTo(const Component& component) const { return !IsDestroyed() && &owner == &component; }

 private:
  void Run() {
    const Running running(owner.GetLifetime());
    executing = true;
    while (current && !wait && !IsDestroyed()) current.resume();
    // If A awaits B, `current` goes from A to B, back to A when B ends, and to null when A ends.
    if (!current) Finish();
    executing = false;
    if (IsDestroyed()) outermost = {};
  }

  void Finish() {
    try {
      // Rethrows what escaped the outermost routine, which has no caller to receive it, so that it
      // is logged.
      outermost.await_resume();
    } catch (...) {
      LogException("In a routine");
    }
    Stop();
  }

  Component& owner;
  Routine outermost;
  Routine::Handle current;
  Wait* wait = nullptr;
  int64_t waitingSince = 0;
  bool executing = false, byHand = false;
};

using detail::RoutineChain;

void Routine::Return::await_suspend(Handle ended) noexcept { ended.promise().chain->ReturnTo(ended.promise().caller); }

void Routine::await_suspend(Handle caller) noexcept {
  handle.promise().caller = caller;
  caller.promise().chain->Enter(handle);
}

void Routine::await_resume() const {
  if (handle && handle.promise().failure) std::rethrow_exception(handle.promise().failure);
}

void Wait::await_suspend(Routine::Handle waiting) noexcept { waiting.promise().chain->WaitFor(*this); }

bool Seconds::IsOver() {
  constexpr double kRounding = 1e-5;  // sixty float steps of 1/60 must make a second
  left -= Time::Delta();
  // Written as a negation so that a NaN ends the wait instead of lasting forever.
  return !(left > kRounding);
}

void RoutineHandle::Stop() const {
  if (IsRunning()) chain->Stop();
}

void RoutineHandle::Step() const {
  if (IsRunning()) chain->Step();
}

RoutineHandle Component::StartRoutine(Routine routine) {
  if (!routine) return {};
  // A refused routine is destroyed without having run, as it starts suspended.
  if (!node->IsActive() || ending) {
    LogWarning("A routine cannot start on the inactive ", node->Path());
    return {};
  }
  return RoutineChain::Start(*this, std::move(routine), false);
}

RoutineHandle Component::StartRoutineByHand(Routine routine) {
  return routine && !ending ? RoutineChain::Start(*this, std::move(routine), true) : RoutineHandle();
}

void Component::StopAllRoutines() {
  const auto& chains = RoutineChain::All();
  // Stopping leaves the list's order alone, so indices hold. The count ends the search early, and
  // routines stepped by hand are stopped too.
  for (size_t i = 0, end = chains.size(); i < end && routineCount > 0; ++i) {
    if (chains[i]->BelongsTo(*this)) chains[i]->Stop();
  }
}

void ResumeRoutines() {
  auto& chains = RoutineChain::All();
  // By index and with a fresh size, since a routine may start others while it runs.
  for (size_t i = 0; i < chains.size(); ++i) chains[i]->Poll();
  std::erase_if(chains, [](const auto& chain) { return chain->IsDestroyed(); });
}

}  // namespace engine
