#pragma once

#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

// A shadow that stays on the ground while its actor jumps.
class fight_shadow_snapground : public Component {
 public:
  static constexpr int kFrameOrder = FrameStep::kShapes;

  static void Describe(Class<fight_shadow_snapground>& c);

  void Frame() override;

  float shadowOffset = 0.01f;
};
