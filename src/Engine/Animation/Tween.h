#pragma once

#include <functional>
#include <optional>

#include "Engine/Animation/Ease.h"
#include "Engine/Core/Math.h"
#include "Engine/Core/Object.h"

namespace engine {

class Node;

// A value that moves by itself, for the small motions of the interface:
//   Tween::Scale(node, 1, 0.5f).SetEase(Ease::OutElastic).OnComplete([this] { Close(); });
// It starts from whatever the value is at its first step, eases out (OutQuad) unless told otherwise, and ends with its
// target. A Tween is only a handle: dropping it changes nothing, and one whose motion has ended does nothing.
class Tween {
 public:
  enum class Loop { Restart, BackAndForth };
  static constexpr int kForever = -1;

  // Calls `apply` with the eased progress.
  static Tween Run(const Object& target, float seconds, std::function<void(float progress)> apply);

  // Any value that can be blended, through a getter and a setter that may rely on the target being alive.
  template <class T, class Get, class Set>
  static Tween To(const Object& target, Get get, Set set, T to, float seconds) {
    return Run(target, seconds, [get, set, to, from = std::optional<T>()](float progress) mutable {
      if (!from) from = get();
      set(progress == 1 ? to : LerpUnclamped(*from, to, progress));
    });
  }

  static Tween Scale(Node& node, Vec3 to, float seconds);
  static Tween Scale(Node& node, float to, float seconds) { return Scale(node, Vec3(to), seconds); }
  static Tween Move(Node& node, Vec3 toWorld, float seconds);
  static Tween MoveLocalY(Node& node, float to, float seconds);
  // Adds `strength` to the scale and swings back to rest, `vibrations` times a second. `elasticity` (0 to 1) is how
  // far it swings to the other side.
  static Tween PunchScale(Node& node, Vec3 strength, float seconds, int vibrations = 10, float elasticity = 1);

  // For a component with GetColor and SetColor.
  template <class Colored>
  static Tween Tint(Colored& target, Color to, float seconds) {
    return To(
        target, [&target] { return target.GetColor(); }, [&target](Color c) { target.SetColor(c); }, to, seconds);
  }
  template <class Colored>
  static Tween Fade(Colored& target, float toAlpha, float seconds) {
    const auto set = [&target](float alpha) { target.SetColor(target.GetColor().WithAlpha(alpha)); };
    return To(
        target, [&target] { return target.GetColor().a; }, set, toAlpha, seconds);
  }

  Tween SetEase(Ease ease) const;
  Tween SetDelay(float seconds) const;
  Tween SetLoops(int count, Loop loop = Loop::Restart) const;
  Tween IgnoreTimeScale() const;
  Tween OnComplete(std::function<void()> callback) const;

  bool IsRunning() const;
  void Stop() const;      // Leaves the value where it is; no callback.
  void Complete() const;  // Jumps to the end and calls back. An endless one just stops.

  // A node's scale and position belong to the node, a colour to its component.
  static bool IsTweening(const Object& target);
  static void StopAll(const Object& target);
  static void CompleteAll(const Object& target);

  struct Motion;

 private:
  Ref<Motion> motion;
};

}  // namespace engine
