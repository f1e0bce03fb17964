/*
 * Sets the device's UTC time beside two estimates, each the UTC time at start plus the
 * milliseconds its own clock has counted since. Both trackers get the same starting time, so a gap
 * between the lines shows drift. Started must run before Frame, which dereferences both trackers.
 */
#include "DevTools/KervoSystemTimeSample.h"

#include "App/Server/KervoSystemTime.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"

KervoSystemTimeSample::Tracker::Tracker(std::string_view label, Reading clock, DateTime startedDateTime)
    : label(label),
      GetElapsedMillisTime(clock),
      startedDateTime(startedDateTime),
      startedTime(clock()),
      systemElapsedTimeBefore(startedTime) {}

DateTime KervoSystemTimeSample::Tracker::GetEstimatedDateTime() {
  const int64_t reading = GetElapsedMillisTime();
  // The newer reading replaces the older even when lower: after 500, 400, 450 only 400 trips the
  // check, but the flag stays set.
  if (reading < std::exchange(systemElapsedTimeBefore, reading)) timeWentBackwardErrorOccured = true;
  return startedDateTime.AddMilliseconds(static_cast<double>(reading - startedTime));
}

DESCRIBE(KervoSystemTimeSample, Component, text, errorMsgText);

void KervoSystemTimeSample::Started() {
  // Multiplying before the cast keeps the fraction: 1.5 s gives 1500, not 1000.
  const auto engineClock = [] { return static_cast<int64_t>(engine::Clock::Current().SecondsSinceStart() * 1000); };
  const DateTime now = DateTime::UtcNow();
  tracker_engine.emplace("Estimated Time(Engine): ", engineClock, now);
  tracker_kervo.emplace("Estimated Time(OS): ", KervoSystemTime::GetElapsedRealtimeMillisThisFrame, now);
}

void KervoSystemTimeSample::Frame() {
  text->SetText(Concat(DateTime::UtcNow().ToString(), "\n", tracker_engine->GetEstimatedDateTimeString(), "\n",
                       tracker_kervo->GetEstimatedDateTimeString()));
  errorMsgText->SetText(
      Concat("Errors:", tracker_engine->timeWentBackwardErrorOccured ? "\nError! Engine Time went backward" : "",
             tracker_kervo->timeWentBackwardErrorOccured ? "\nError! OS Time went backward." : ""));
}
