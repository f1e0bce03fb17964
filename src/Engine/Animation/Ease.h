#pragma once

namespace engine {

// "In" starts slowly, "Out" ends slowly. Back and Elastic swing past their ends.
// clang-format off
enum class Ease {
  Linear,
  InSine, OutSine, InOutSine,
  InQuad, OutQuad, InOutQuad,
  InCubic, OutCubic, InOutCubic,
  InQuart, OutQuart, InOutQuart,
  InBack, OutBack, InOutBack,
  InElastic, OutElastic, InOutElastic,
  InBounce, OutBounce, InOutBounce,
  InOutFlash,  // Lingers at both ends and flares across: a blink, when it runs back and forth.
};
// clang-format on

// Exactly 0 up to a progress of 0, and exactly 1 from 1 on.
float Eased(Ease ease, float progress);

}  // namespace engine
