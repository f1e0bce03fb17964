#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}

// Keeps a popup that has just opened from being closed by a hasty tap or back key, and fades in the hint that says how
// to close it. The popup asks it before it closes.
class ui_delayedESC : public Component {
 public:
  static void Describe(Class<ui_delayedESC>& c);

  // Seconds until input counts, and until the hint begins to show.
  void Set_Delay(float touch, float text);
  bool Get_isDelayTimeEnded() const { return delayTime_touch <= 0; }

  void Enabled() override { Set_Delay(0.3f, 0); }
  void Frame() override;

  Ref<engine::Text> text_info;

 private:
  float delayTime_touch = 0, delayTime_text = 0;
  Color color_current;
};
