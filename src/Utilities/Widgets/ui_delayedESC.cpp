/*
 * Counts down two delays each frame: one holds back closing, the other a hint that fades in once
 * it has run out.
 */
#include "Utilities/Widgets/ui_delayedESC.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"

DESCRIBE(ui_delayedESC, Component, text_info);

void ui_delayedESC::Set_Delay(float touch, float text) {
  delayTime_touch = touch;
  delayTime_text = text;
  if (!text_info) return;
  color_current = text_info->GetColor().WithAlpha(0);
  text_info->GetNode().SetActive(true);
  text_info->SetColor(color_current);
}

void ui_delayedESC::Frame() {
  constexpr float kHintAlpha = 0.5f;
  if (delayTime_touch > 0) delayTime_touch -= Time::Delta();
  if (delayTime_text > 0) {
    delayTime_text -= Time::Delta();
  } else if (text_info) {
    // Alpha grows by one per second, so a hint starting at 0 settles after half a second.
    color_current.a = std::min(color_current.a + Time::Delta(), kHintAlpha);
    text_info->SetColor(color_current);
  }
}
