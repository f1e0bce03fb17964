/*
 * Shows the mine's fuel each time it is called: bar and pips are set at once, the text only when
 * the countdown's second changes. Until both fuel values are known, it draws as empty.
 */
#include "Scenes/outgame/view/FuelGauge.h"

#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "User/Account/User.h"
#include "User/Stages/MiningStage.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Time/TimeText.h"

void DrawFuelGauge(engine::Image& fill, std::span<const engine::Ref<engine::Node>> pips, engine::Text& needTime,
                   Countdown& countdown) {
  const UserData::MiningStage& mine = *User::userData->miningStage;
  const bool isKnown = mine.fuel && mine.fuelChargedRate;
  const int fuel = isKnown ? *mine.fuel : 0, most = data::global().miningStage_fuel_MaxValue;
  const float rate = isKnown ? *mine.fuelChargedRate : 0;
  // With 3 fuel, a rate of 0.5 and a maximum of 10, the bar stands at 0.35.
  fill.SetFillAmount((rate + fuel) / most);
  for (int i = 0; i < std::ssize(pips); ++i) pips[i]->SetActive(i < fuel);

  const bool isFull = fuel >= most;
  // A full gauge gives a constant -1 second, so its words are written just once.
  const TimeSpan left = TimeSpan::FromSeconds(isFull ? -1 : (1 - rate) * data::global().miningStage_fuel_needSeconds);
  if (!countdown.Ticked(left)) return;
  const std::string& words = data_language::Get_element("global", isFull ? "isMaxAmount" : "remainingTime");
  needTime.SetText(isFull ? words : Format(words, Extension_TimeSpan::ToString_ShortLanguage(left)));
}
