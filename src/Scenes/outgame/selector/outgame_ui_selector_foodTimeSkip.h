#pragma once

#include <optional>

#include "Scenes/outgame/view/Countdown.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class RectTransform;
class Slider;
}  // namespace engine

// Asks how many tickets to spend on selling ahead. It opens at the last step, which stands for all the time that is
// left; that step comes closer as dishes sell, and the selector closes when there are none.
class outgame_ui_selector_foodTimeSkip : public Component, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_selector_foodTimeSkip>& c);

  void OnSliderChanged();
  void OnClick_OK();
  void OnClick_Cancel();
  void OnClick_Buy();
  void On_Esc() override { GetNode().SetActive(false); }
  void ForceClose();

  void Enabled() override;
  void Frame() override;

  Ref<engine::Slider> slider;
  Ref<engine::Text> text_time, text_useAmount;
  Ref<engine::RectTransform> tutorial_panel;

 private:
  // None while nothing is in stock.
  static std::optional<TimeSpan> foodSellTime();
  int Tickets() const;
  bool IsAtLastStep() const;
  void WriteTime(TimeSpan time);

  Countdown written;
};
