#pragma once

#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/Math.h"

namespace engine {

struct Sprite;

inline constexpr double kForever = std::numeric_limits<double>::infinity();

// A field of birth: each particle draws its own value from it.
struct Spread {
  float At(float share) const { return low + (high - low) * share; }
  Spread operator*(float k) const { return {low * k, high * k}; }
  bool operator==(const Spread&) const = default;

  float low = 0, high = 0;
};

// A field of life: values that are read evenly from birth to death. Never empty.
template <class T>
struct OverLife {
  T At(float share) const {
    if (values.size() == 1) return values[0];
    const float at = Clamp01(share) * static_cast<float>(values.size() - 1);
    const size_t i = std::min(static_cast<size_t>(at), values.size() - 2);
    return LerpUnclamped(values[i], values[i + 1], at - static_cast<float>(i));
  }

  std::vector<T> values;
};

// One kind of particle of an effect. docs/effects.md explains every field; lengths are design units, y down.
struct EffectLayer {
  enum class Kind { Picture, Ring, Beam, Trail, FlashFigure, FlashScreen };
  enum class Ease { Linear, In, Out, Snap };
  enum class Stay { No, Grow, Fade };

  struct Part {
    const Sprite* sprite = nullptr;
    bool ownColors = false;  // no black and white drawing, but a picture that keeps its colours
    bool given = false;      // whatever the caller hands over
  };

  // It goes on until the effect is stopped.
  bool IsEndless() const { return stay != Stay::No || (rate ? lasts == kForever : every > 0); }

  Kind kind = Kind::Picture;

  double delay = 0, apart = 0, every = 0, lasts = kForever;
  int count = 1;
  std::optional<double> rate;
  double rateShift = 0;  // particles by which the stream is ahead, so that it goes on evenly when its rate changes
  bool onStop = false;
  Stay stay = Stay::No;

  Spread life{1, 1}, around, angle{0, 360}, speed, turn, spin;
  std::optional<Spread> flip;
  Vec2 at{}, area{};
  float sides = 0, edge = 0, vary = 0;
  bool atTarget = false, row = false, wide = false;

  float gravity = 0, drag = 0, home = 0;
  float speedLimit = std::numeric_limits<float>::infinity(), dampen = 1;
  Vec2 sway{};
  std::optional<Vec3> orbit;
  bool along = false;

  Ease ease = Ease::Linear;
  std::vector<Part> parts;
  OverLife<float> size{{32}}, stretch{{1}}, thick{{0.2f}}, reach{{1}};
  OverLife<Color> color{{kWhite}}, core{{kWhite}};
  float widen = 1;

  bool behind = false, glow = false;
  float flat = 1;

  bool acrossWidth = false;  // of a beam; otherwise it runs to the target
  float tile = 64, jag = 0, sag = 0, flow = 0, trailSeconds = 0;
};

// A visual effect as the files under effects/ describe it, with all that it takes from others laid in. Effects live
// for the whole run and never change; a ParticleSystem plays one.
struct Effect {
  // None, and one log line, for an unknown name or a broken description.
  static const Effect* Load(std::string_view name);
  static std::vector<std::string> Names();

  std::string name;
  std::vector<EffectLayer> layers;
  bool loop = false;
  float warm = 0;   // seconds it has already run when it appears
  float width = 0;  // as drawn, in design units; 0 when it has none
  // For the game to act on.
  std::string slot, sound;
  float shake = 0;
};

}  // namespace engine
