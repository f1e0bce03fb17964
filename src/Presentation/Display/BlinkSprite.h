#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class SpriteRenderer;
}

// Hides its object's sprite for a moment in every period. It shows the sprite and leaves when it is disabled.
class BlinkSprite : public Component {
 public:
  static void Describe(Class<BlinkSprite>& c);
  // Uses the object's blinker, or adds one.
  static BlinkSprite& AttatchAndWork(Node& attatchTo, float blinkTerm);

  void Initialize(float blinkTerm);

  void Created() override;
  void Frame() override;
  void Disabled() override;

  float _blinkTerm = 0;
  float _blinkStayTime = 0.1f;  // the hidden part

 private:
  void Show(bool shown);

  float _blinkTermCounter = 0;
  Ref<engine::SpriteRenderer> _spriteRenderer;
};
