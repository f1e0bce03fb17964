#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Utilities/Vocabulary.h"

enum class TimelineActionType : uint32_t {
  CastSkill,  // one of the actor's own skills
  Manual,     // something that the control knows by that name
};

struct TimelineActionElement {
  static void Describe(Class<TimelineActionElement>& c);

  TimelineActionType actionType = TimelineActionType::CastSkill;
  std::string actionName;
  float time = 0;  // from the start of a loop
};

// A boss's schedule, from its template or built by its control.
struct Timeline {
  static void Describe(Class<Timeline>& c);

  std::vector<TimelineActionElement> elements;  // in any order
  float length = 0;
};

// Remembers which elements of a timeline have been played in this loop. It has no clock: its owner says what time it
// is, and when that has come round. The timeline must outlive it and keep its elements.
class TimelinePlayer {
 public:
  // The due elements in list order. Each counts as played once it is read, so those that are left stay due.
  struct Due {
    struct End {};

    Due begin() const { return *this; }
    End end() const { return {}; }
    bool operator==(End) const { return index >= player->elementMetas.size(); }
    const TimelineActionElement& operator*() const;
    Due& operator++() { return *this = player->DueFrom(index + 1, currentTime); }

    TimelinePlayer* player;
    float currentTime;
    size_t index;
  };

  explicit TimelinePlayer(const Timeline& timeline) : timeline(&timeline), elementMetas(timeline.elements.size()) {}

  float GetTimelineLength() const { return timeline->length; }
  Due GetElementsToPlay(float currentTime) { return DueFrom(0, currentTime); }
  // Everything from `rewindFrom - rewindAmount` on is due again when its time comes.
  void Rewind(float rewindFrom, float rewindAmount);
  void Reset();
  void OnLooped() { Reset(); }
  // -1 for one that is not of this timeline.
  int IndexOfElement(const TimelineActionElement* elem) const;

 private:
  struct ElementMeta {
    bool isPlayed = false;
  };

  Due DueFrom(size_t index, float currentTime);

  const Timeline* timeline;
  std::vector<ElementMeta> elementMetas;
};
