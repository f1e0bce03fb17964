#include "Presentation/Display/FloatCurveAnimator.h"

void FloatCurveAnimator::Update(float deltaTime) {
  const float share = curveTime > 0 ? curve.Evaluate(curveTimeCount / curveTime) : 1;
  curveTimeCount += deltaTime;
  current = share >= 1 ? State::Done : State::Working;
  value = share >= 1 ? valueTo : engine::Lerp(valueFrom, valueTo, share);
  // Last, and a copy: the action may well drop or replace this animator.
  if (current != State::Done || !onFinished) return;
  const std::function<void()> action = onFinished;
  action();
}
