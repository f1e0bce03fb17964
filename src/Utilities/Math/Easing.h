#pragma once

#include <algorithm>

// Curves for motion that its owner steps by hand. The eased ones slow down towards 1 and stay there; none is limited
// below 0. Motion that runs by itself is an engine::Tween.
enum class EaseType { Linear, QuadraticEase, QuarticEase };

class EasingFactory {
 public:
  // Any value without a name is linear.
  static constexpr EasingFactory Create(EaseType type) { return EasingFactory(type); }

  constexpr EasingFactory() = default;

  constexpr float Get(float x) const {
    const float left = std::min(x, 1.0f) - 1;
    if (type == EaseType::QuadraticEase) return 1 - left * left;
    if (type == EaseType::QuarticEase) return 1 - (left * left) * (left * left);
    return x;
  }

 private:
  constexpr explicit EasingFactory(EaseType type) : type(type) {}

  EaseType type = EaseType::Linear;
};

inline constexpr EasingFactory LinearEase = EasingFactory::Create(EaseType::Linear);
inline constexpr EasingFactory QuadraticEase = EasingFactory::Create(EaseType::QuadraticEase);
inline constexpr EasingFactory QuarticEase = EasingFactory::Create(EaseType::QuarticEase);
