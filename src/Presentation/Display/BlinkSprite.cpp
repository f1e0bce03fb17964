/*
 * Blinks a sprite by switching its alpha between 1 and 0 on a counter. Outside the Playing phase
 * of a fight the counter stands still and the sprite keeps the state it had.
 */
#include "Presentation/Display/BlinkSprite.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Presentation/FightContext.h"

DESCRIBE(BlinkSprite, Component, _blinkTerm, _blinkStayTime);

BlinkSprite& BlinkSprite::AttatchAndWork(Node& attatchTo, float blinkTerm) {
  BlinkSprite* present = attatchTo.Get<BlinkSprite>();
  BlinkSprite& blinker = present ? *present : attatchTo.Add<BlinkSprite>();
  blinker.Initialize(blinkTerm);
  return blinker;
}

void BlinkSprite::Initialize(float blinkTerm) {
  _blinkTerm = blinkTerm;
  _blinkTermCounter = 0;
  Show(true);
}

void BlinkSprite::Created() { _spriteRenderer = GetNode().Get<engine::SpriteRenderer>(); }

void BlinkSprite::Frame() {
  const FightContext* fight = FightContext::Current();
  if (fight && fight->phase() != FightContext::Phase::Playing) return;

  // With a term of 1 and a stay time of 0.1, the sprite is hidden from 0.9 until 1. Subtracting
  // the term keeps the overshoot, so the period doesn't drift.
  if (_blinkTermCounter >= _blinkTerm) {
    _blinkTermCounter -= _blinkTerm;
    Show(true);
  } else if (_blinkTermCounter >= _blinkTerm - _blinkStayTime) {
    Show(false);
  }
  _blinkTermCounter += FightContext::Step();
}

void BlinkSprite::Disabled() {
  // Without this, a sprite disabled in its hidden part would keep alpha 0.
  Show(true);
  Destroy();
}

void BlinkSprite::Show(bool shown) {
  if (_spriteRenderer) _spriteRenderer->color.a = shown ? 1 : 0;
}
