#pragma once

#include "Engine/Ui/RectTransform.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
}

// Dims its rectangle all round a hole. Its owner moves and sizes `img_center` and fades `color`; the four panels follow
// within the frame.
class TutorialMask : public engine::Widget {
 public:
  static constexpr int kLateOrder = LateStep::kTutorialMask;

  static void Describe(Class<TutorialMask>& c);

  // Its owner may switch it on when this frame's late hooks have begun.
  void Enabled() override { LateFrame(); }
  void LateFrame() override;

  Ref<engine::Image> img_center, img_up, img_down, img_left, img_right;
  Color color;
  Vec2 posMin{}, posMax{};  // of the hole, from the lower left corner
};
