#pragma once

#include <functional>

#include "Engine/Core/Curve.h"

// A number that moves from one value to another along a curve, by the steps that its owner gives it. It is done when
// the curve reaches 1, so one that never does never finishes.
class FloatCurveAnimator {
 public:
  enum class State { Wait, Working, Done };

  FloatCurveAnimator(engine::Curve curve, float curveTime, float valueFrom, float valueTo)
      : curve(std::move(curve)), curveTime(curveTime), valueFrom(valueFrom), valueTo(valueTo), value(valueFrom) {}

  // Reads the curve first and moves on afterwards. Every step that finds it done calls the action.
  void Update(float deltaTime);
  void SetOnFinished(std::function<void()> action) { onFinished = std::move(action); }

  float currentValue() const { return value; }
  State state() const { return current; }

 private:
  engine::Curve curve;
  float curveTime, valueFrom, valueTo;
  float value;
  float curveTimeCount = 0;
  State current = State::Wait;
  std::function<void()> onFinished;
};
