#include "Scenes/fight/ui/fight_ui_blockinput.h"

#include "Engine/Describe/Describe.h"

DESCRIBE(fight_ui_blockinput, Component, blockedIcon, shakeCurve, shakeTime, shakeAmount);

void fight_ui_blockinput::DoShake() {
  if (blockedIcon->IsActiveSelf()) shakeTimeCount = 0;
}

Vec3 fight_ui_blockinput::initialPos() {
  if (!std::exchange(initialPosSet, true)) _initialPos = blockedIcon->LocalPosition();
  return _initialPos;
}

void fight_ui_blockinput::Frame() {
  if (shakeTimeCount >= shakeTime) return;
  const float offset = shakeCurve.Evaluate(shakeTimeCount / shakeTime) * shakeAmount;
  shakeTimeCount += Time::Delta();
  blockedIcon->SetLocalPosition(initialPos() + Vec3(shakeTimeCount < shakeTime ? offset : 0, 0, 0));
}
