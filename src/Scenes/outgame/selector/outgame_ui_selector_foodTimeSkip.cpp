/*
 * Lets the player spend time-skip tickets on the food now on sale. Enabled sets the slider to its
 * last step, Frame shortens the slider as the remaining time runs down, and OnSliderChanged writes
 * the time and the ticket count. All of them take the remaining time afresh from the food data and
 * close the dialog once nothing is selling. Confirming checks the stock and the tickets again
 * before the skip is made.
 */
#include "Scenes/outgame/selector/outgame_ui_selector_foodTimeSkip.h"

#include <cmath>

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "Utilities/AppServices.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Time/TimeText.h"

namespace {

void Refuse(std::string_view toastCode) {
  AppServices::Play_SFX("outgame/sfx_pop_neg");
  outgame::Ui().toast->Print_LanguageCode(toastCode);
}

bool Holds(int tickets) { return User::userData->currency->timeSkip()->Can_Use(tickets); }

}  // namespace

DESCRIBE(outgame_ui_selector_foodTimeSkip, Component, slider, text_time, text_useAmount, tutorial_panel,
         OnSliderChanged, OnClick_OK, OnClick_Cancel, OnClick_Buy);

std::optional<TimeSpan> outgame_ui_selector_foodTimeSkip::foodSellTime() {
  const auto status = User::userData->food->Get_Status();
  return status.isSelling ? std::optional(status.timeLeft) : std::nullopt;
}

int outgame_ui_selector_foodTimeSkip::Tickets() const { return static_cast<int>(slider->GetValue()); }

bool outgame_ui_selector_foodTimeSkip::IsAtLastStep() const { return slider->GetValue() == slider->MaxValue(); }

void outgame_ui_selector_foodTimeSkip::Enabled() {
  if (!foodSellTime()) return ForceClose();
  // A fresh countdown, so that WriteTime does not compare with a time from an earlier opening.
  written = {};
  // Run once by hand, because the slider needs its bounds before it can be put on the last step.
  Frame();
  slider->SetValue(slider->MaxValue());
  OnSliderChanged();
}

void outgame_ui_selector_foodTimeSkip::Frame() {
  const auto left = foodSellTime();
  if (!left) return ForceClose();
  // Rounded up so that the last ticket may cover a part. With 4000 seconds left and 1800 per
  // ticket, 2.2 becomes 3 steps.
  slider->SetBounds(0, static_cast<float>(std::ceil(left->TotalSeconds() / data::global().food_timeSkipAmount)));
  // Only the last step stands for the time left, which runs on; the other steps show a fixed time.
  if (IsAtLastStep()) WriteTime(*left);
}

void outgame_ui_selector_foodTimeSkip::OnSliderChanged() {
  if (Tickets() < 1) return slider->SetValue(1);  // which comes back here
  const auto left = foodSellTime();
  if (!left) return ForceClose();

  const double skippedSeconds = static_cast<double>(Tickets()) * data::global().food_timeSkipAmount;
  // In the example of 4000 seconds, 2 tickets show 3600, but 3 show the 4000 that are left and not
  // 5400.
  WriteTime(IsAtLastStep() ? *left : TimeSpan::FromSeconds(skippedSeconds));
  text_useAmount->SetText(Concat(Tickets()));
  // More tickets than are held can be chosen; the red number warns, and OnClick_OK refuses.
  text_useAmount->SetColor(Holds(Tickets()) ? engine::kWhite : ColorPalette::GetColor("text_red"));
}

void outgame_ui_selector_foodTimeSkip::WriteTime(TimeSpan time) {
  if (written.Ticked(time)) text_time->SetText(Extension_TimeSpan::ToString_longLanguage(time));
}

void outgame_ui_selector_foodTimeSkip::OnClick_OK() {
  if (!foodSellTime()) return Refuse("food_nothingToSell");
  if (!Holds(Tickets())) return Refuse("timeSkip_lack");

  // An empty result shows no reward and plays no sound, yet the dialog closes all the same.
  if (const auto earned = User::userData->food->TimeSkip(Tickets())) {
    outgame::ins->ShowReward(*earned);
    AppServices::Play_SFX("outgame/sfx_pop_pos");
  }
  On_Esc();
}

void outgame_ui_selector_foodTimeSkip::OnClick_Cancel() {
  AppServices::Play_SFX("outgame/sfx_pop_neg");
  On_Esc();
}

void outgame_ui_selector_foodTimeSkip::OnClick_Buy() {
  // If the shop does not open, the dialog stays, and the choice with it.
  if (outgame::Ui().window->Open("shop", "shop")) On_Esc();
}

void outgame_ui_selector_foodTimeSkip::ForceClose() {
  Refuse("food_nothingToSell");
  On_Esc();
}
