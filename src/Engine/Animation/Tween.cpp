/*
 * Runs timed changes of objects from one shared list. Run adds a motion and returns a light
 * handle, whose setters adjust that motion before or while it plays. StepAll then advances the
 * motions whenever the world animates, passing eased progress to their apply functions, and
 * removes those that ended or whose target is gone. Callbacks may start and stop tweens, so
 * nothing is erased while a pass over the list is under way.
 */
#include "Engine/Animation/Tween.h"

#include <memory>
#include <vector>

#include "Engine/Core/Log.h"
#include "Engine/Core/Running.h"
#include "Engine/Core/Time.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

namespace engine {

// Ends by its lifetime, so that handles let go at once; the memory stays until no callback can be running.
struct Tween::Motion : Object {
  using Object::EndLifetime;

  // A target that has died ends its motions too, without a last apply or callback.
  bool IsRunning() const { return !IsDestroyed() && target.IsAlive(); }

  void Step(float step) {
    elapsed += step;
    if (elapsed < 0) return;
    // Without a length there is nothing to divide by, so such a motion completes on its first step
    // after the delay.
    if (seconds <= 0 || (loops != kForever && elapsed >= seconds * loops)) return Complete();
    const double rounds = elapsed / seconds;
    const float progress = static_cast<float>(rounds - std::floor(rounds));
    // Going back and forth over 2 s, an elapsed 2.5 s is round 1 at 0.25; that round runs
    // backwards, so 0.75 is eased.
    apply(Eased(ease, RunsBackwards(static_cast<int64_t>(rounds)) ? 1 - progress : progress));
  }

  void Complete() {
    // Ended before the callbacks, so that completing it again from within one does nothing.
    EndLifetime();
    if (loops == kForever) return;
    // The last round decides the final value: two rounds back and forth end at 0, where they
    // began.
    apply(RunsBackwards(loops - 1) ? 0 : 1);
    if (onComplete) onComplete();
  }

  bool RunsBackwards(int64_t round) const { return loop == Loop::BackAndForth && round % 2 == 1; }

  Lifetime target;
  std::function<void(float)> apply;
  std::function<void()> onComplete;
  float seconds = 0;
  double elapsed = 0;  // Below 0 during the delay.
  Ease ease = Ease::OutQuad;
  int loops = 1;
  Loop loop = Loop::Restart;
  bool unscaled = false;
};

namespace {

// Each motion has its own allocation, so its address holds when the list grows during a callback.
std::vector<std::unique_ptr<Tween::Motion>> motions;

// Those that `visit` starts are left for the next time.
template <class Visit>
void ForEachRunning(Visit visit) {
  // Goes by index and with the count taken beforehand, as `visit` may append and so move the
  // list's storage.
  for (size_t i = 0, count = motions.size(); i < count; ++i) {
    Tween::Motion& motion = *motions[i];
    if (!motion.IsRunning()) continue;
    const Running running(motion.target);
    try {
      visit(motion);
    } catch (...) {
      // A motion that throws is ended, and the others still get their turn.
      motion.EndLifetime();
      LogException("In a tween");
    }
  }
}

void StepAll() {
  ForEachRunning([](Tween::Motion& motion) { motion.Step(motion.unscaled ? Time::UnscaledDelta() : Time::Delta()); });
  std::erase_if(motions, [](const auto& motion) { return !motion->IsRunning(); });
}

// Half waves of falling height, from 0 and back to 0.
float Punch(float progress, int swings, float elasticity) {
  if (progress >= 1) return 0;
  const float position = progress * static_cast<float>(swings);
  // With 4 swings the heights are 1, 0.75, 0.5 and 0.25, and every second wave is negative;
  // elasticity scales only those.
  const float wave = std::sin(position * kPi) * (1 - std::floor(position) / static_cast<float>(swings));
  return wave < 0 ? wave * Clamp01(elasticity) : wave;
}

}  // namespace

Tween Tween::Run(const Object& target, float seconds, std::function<void(float)> apply) {
  // The static makes the first tween join the world's animation and later ones skip it.
  [[maybe_unused]] static const bool joined = (World::OnAnimate().Add(&StepAll), true);
  Motion& motion = *motions.emplace_back(std::make_unique<Motion>());
  motion.target = target.GetLifetime();
  motion.seconds = seconds;
  motion.apply = std::move(apply);
  Tween tween;
  tween.motion = &motion;
  return tween;
}

// The captured reference to the node is used only while the motion runs, and that ends with the
// node's lifetime.
Tween Tween::Scale(Node& node, Vec3 to, float seconds) {
  return To(
      node, [&node] { return node.LocalScale(); }, [&node](Vec3 v) { node.SetLocalScale(v); }, to, seconds);
}

Tween Tween::Move(Node& node, Vec3 toWorld, float seconds) {
  return To(
      node, [&node] { return node.WorldPosition(); }, [&node](Vec3 v) { node.SetWorldPosition(v); }, toWorld, seconds);
}

Tween Tween::MoveLocalY(Node& node, float to, float seconds) {
  // Reads x and z afresh each time, so other code may move those meanwhile.
  const auto set = [&node](float y) { node.SetLocalPosition({node.LocalPosition().x, y, node.LocalPosition().z}); };
  return To(
      node, [&node] { return node.LocalPosition().y; }, set, to, seconds);
}

Tween Tween::PunchScale(Node& node, Vec3 strength, float seconds, int vibrations, float elasticity) {
  // Vibrations count per second: 10 over 0.25 s is 2.5, rounded to 3. At least one is needed, as
  // Punch divides by the number.
  const int swings = std::max(1, static_cast<int>(std::lround(static_cast<float>(vibrations) * seconds)));
  const auto apply = [=, &node, rest = std::optional<Vec3>()](float progress) mutable {
    // The resting scale is taken at the first apply, after any delay, and the punch returns to it
    // at progress 1.
    if (!rest) rest = node.LocalScale();
    node.SetLocalScale(*rest + strength * Punch(progress, swings, elasticity));
  };
  return Run(node, seconds, apply);
}

Tween Tween::SetEase(Ease ease) const {
  if (motion) motion->ease = ease;
  return *this;
}

Tween Tween::SetDelay(float seconds) const {
  // Overwrites the elapsed time, so on a running tween this also starts it over.
  if (motion) motion->elapsed = -seconds;
  return *this;
}

Tween Tween::SetLoops(int count, Loop loop) const {
  if (!motion) return *this;
  // Any negative count means forever, and 0 counts as 1.
  motion->loops = count < 0 ? kForever : std::max(count, 1);
  motion->loop = loop;
  return *this;
}

Tween Tween::IgnoreTimeScale() const {
  if (motion) motion->unscaled = true;
  return *this;
}

Tween Tween::OnComplete(std::function<void()> callback) const {
  if (motion) motion->onComplete = std::move(callback);
  return *this;
}

bool Tween::IsRunning() const { return motion && motion->IsRunning(); }

// Leaves the value where it stands and calls no completion.
void Tween::Stop() const {
  if (motion) motion->EndLifetime();
}

void Tween::Complete() const {
  if (IsRunning()) motion->Complete();
}

bool Tween::IsTweening(const Object& target) {
  // Ended motions stay in the list until the next step, so matching the target alone is not
  // enough.
  return std::ranges::any_of(
      motions, [&](const auto& motion) { return motion->target == target.GetLifetime() && motion->IsRunning(); });
}

void Tween::StopAll(const Object& target) {
  ForEachRunning([lifetime = target.GetLifetime()](Motion& motion) {
    if (motion.target == lifetime) motion.EndLifetime();
  });
}

void Tween::CompleteAll(const Object& target) {
  // Tweens that a completion callback starts on the same target are not completed with the rest.
  ForEachRunning([lifetime = target.GetLifetime()](Motion& motion) {
    if (motion.target == lifetime) motion.Complete();
  });
}

}  // namespace engine
