#pragma once

#include <optional>
#include <string>

#include "Utilities/Time/DateTime.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}

// Shows the device's time beside what two other clocks make of it, to see them drift and whether one ever ran back.
class KervoSystemTimeSample : public Component {
 public:
  class Tracker {
   public:
    using Reading = int64_t (*)();  // Milliseconds.
    Tracker(std::string_view label, Reading clock, DateTime startedDateTime);

    DateTime GetEstimatedDateTime();
    std::string GetEstimatedDateTimeString() { return Concat(label, GetEstimatedDateTime().ToString()); }

    bool timeWentBackwardErrorOccured = false;

   private:
    std::string_view label;
    Reading GetElapsedMillisTime;
    DateTime startedDateTime;
    int64_t startedTime, systemElapsedTimeBefore;
  };

  static void Describe(Class<KervoSystemTimeSample>& c);
  void Started() override;
  void Frame() override;

  Ref<engine::Text> text, errorMsgText;

 private:
  std::optional<Tracker> tracker_engine, tracker_kervo;
};
