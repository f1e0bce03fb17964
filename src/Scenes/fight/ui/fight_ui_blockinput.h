#pragma once

#include <limits>

#include "Engine/Core/Curve.h"
#include "Engine/Input/Pointer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class CanvasGroup;
}

// The layer that swallows touches while a tutorial plays. Its icon is only seen as it shakes its head at whoever tries.
class fight_ui_blockinput : public Component, public engine::PressListener {
 public:
  static void Describe(Class<fight_ui_blockinput>& c);

  void DoShake();

  void Created() override;
  void PointerDown(const engine::PointerEvent& event) override { DoShake(); }
  void Frame() override;
  void Disabled() override { shakeTimeCount = shakeTime * 2; }

 private:
  Vec3 initialPos();
  void FadeIcon();

  Ref<Node> blockedIcon;
  Ref<engine::CanvasGroup> looks;
  engine::Curve shakeCurve;
  float shakeTime = 0.5f, shakeAmount = 10;
  float shakeTimeCount = std::numeric_limits<float>::max();
  bool initialPosSet = false;
  Vec3 _initialPos{};
};
