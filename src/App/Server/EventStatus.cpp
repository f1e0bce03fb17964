/*
 * Works out which yearly event is running and tells listeners when that changes. Update compares
 * the cached table with the current time, stores the result and notes the next moment at which it
 * can change; TryAutoUpdate does nothing before that moment. Reset puts the moment back to the
 * minimum, so the next try updates at once.
 */
#include "App/Server/MainController_serverAPI.h"
#include "App/Server/Main_serverStatus.h"
#include "Engine/Core/Log.h"

using engine::Concat;
using EventStatus = MainController_serverAPI::EventStatus;

void EventStatus::Reset() {
  running.reset();
  skinStyle.clear();
  nextUpdateTime = DateTime::MinValue;
}

void EventStatus::TryAutoUpdate() {
  if (nextUpdateTime <= Main_serverStatus::Now()) Update();
}

void EventStatus::Update() {
  const DateTime now = Main_serverStatus::Now();
  const std::string year = now.ToString("yyyy");
  std::optional<DateTime> nextChange;
  std::optional<RunningEvent> found;
  std::string style;
  for (const EventTableElement& event : Main_serverStatus::ins->cachedEventTableList) {
    const auto start = DateTime::Parse(year + "-" + event.startTimeYearly);
    const auto end = DateTime::Parse(year + "-" + event.endTimeYearly);
    if (!start || !end) continue;
    if (now < *start) {
      if (!nextChange || *start < *nextChange) nextChange = start;
    } else if (now < *end) {
      // On 25 March 2024 an event from "03-20 06:00" to "04-10" with the code "x" becomes
      // "24.3_x". The year in it makes next year's run a different event.
      found = {Concat(year.substr(2), ".", start->Month(), "_", event.code), *start, *end};
      style = event.code;
      nextChange = end;
      // The first running row wins, so the table's order decides between overlapping events.
      break;
    }
  }

  const bool isSame = found && running
                          ? found->code == running->code && found->start == running->start && found->end == running->end
                          : !found && !running;
  if (!isSame) {
    running = found;
    skinStyle = style;
    OnEventStatusChanged.Invoke();
  }
  // With nothing left this year, the next look is on 1 January, when the yearly dates get a new
  // year.
  nextUpdateTime = nextChange.value_or(DateTime(now.Year() + 1, 1, 1));
  PrintDebug();
}

void EventStatus::PrintDebug() {
  if (!running) return engine::LogInfo("NoEvent | ", nextUpdateTime.ToString());
  engine::LogInfo(running->code, "(", skinStyle, ") : ", running->start.ToString(), " ~ ", running->end.ToString(),
                  " | ", nextUpdateTime.ToString());
}
