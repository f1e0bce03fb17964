/*
 * Writes the time left until a reset into a label, and does so only when Ticked finds that the
 * whole second has changed.
 */
#include "Scenes/outgame/view/Countdown.h"

#include "Data/Language/Language.h"
#include "Engine/Ui/Text.h"
#include "User/Account/User.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Time/TimeText.h"

void Countdown::WriteResetTime(engine::Text& label, DateTime reset) {
  const TimeSpan left = reset - User::userData->Get_time_calculated();
  if (!Ticked(left)) return;
  label.SetText(
      Format(data_language::Get_element("global", "resetAfterTime"), Extension_TimeSpan::ToString_ShortLanguage(left)));
}
