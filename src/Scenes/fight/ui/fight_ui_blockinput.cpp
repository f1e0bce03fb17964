/*
 * Fades an icon in and shakes it sideways after a press, then fades it out. shakeTimeCount drives
 * both: DoShake sets it to zero, Frame counts it up, and from shakeTime on the icon rests.
 */
#include "Scenes/fight/ui/fight_ui_blockinput.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"

DESCRIBE(fight_ui_blockinput, Component, blockedIcon, shakeCurve, shakeTime, shakeAmount);

void fight_ui_blockinput::Created() { looks = blockedIcon->Get<engine::CanvasGroup>(); }

void fight_ui_blockinput::DoShake() {
  if (blockedIcon->IsActiveSelf()) shakeTimeCount = 0;
}

Vec3 fight_ui_blockinput::initialPos() {
  // Read on the first shake, before any offset is applied, so later shakes start from the same
  // place.
  if (!std::exchange(initialPosSet, true)) _initialPos = blockedIcon->LocalPosition();
  return _initialPos;
}

void fight_ui_blockinput::FadeIcon() {
  constexpr float kSeconds = 0.2f;
  const float step = Time::Delta() / kSeconds;
  // Fades in within 0.1 seconds and out within 0.2.
  looks->alpha = engine::Clamp01(looks->alpha + (shakeTimeCount < shakeTime ? 2 * step : -step));
}

void fight_ui_blockinput::Frame() {
  FadeIcon();
  if (shakeTimeCount >= shakeTime) return;
  const float offset = shakeCurve.Evaluate(shakeTimeCount / shakeTime) * shakeAmount;
  shakeTimeCount += Time::Delta();
  // The step that ends the shake sets the offset to 0, or the icon would stay askew.
  blockedIcon->SetLocalPosition(initialPos() + Vec3(shakeTimeCount < shakeTime ? offset : 0, 0, 0));
}
