/*
 * Hands out a schedule's elements as they fall due, each once a round. DueFrom finds the next one
 * that is due and unmarked, reading it sets its mark, and Rewind or Reset clears marks so that it
 * can come again.
 */
#include "Scenes/fight/control/scripted/Timeline.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"

void TimelineActionElement::Describe(Class<TimelineActionElement>& c) { MEMBERS(actionType, actionName, time); }
void Timeline::Describe(Class<Timeline>& c) { MEMBERS(elements, length); }

const TimelineActionElement& TimelinePlayer::Due::operator*() const {
  player->elementMetas[index].isPlayed = true;
  return player->timeline->elements[index];
}

TimelinePlayer::Due TimelinePlayer::DueFrom(size_t index, float currentTime) {
  const auto isDue = [&] { return !elementMetas[index].isPlayed && timeline->elements[index].time <= currentTime; };
  while (index < elementMetas.size() && !isDue()) ++index;
  return {this, currentTime, index};
}

void TimelinePlayer::Rewind(float rewindFrom, float rewindAmount) {
  // Rewinding by 5 from 12 gives 7: elements at 7 or later lose their marks, earlier ones keep
  // them.
  const float from = std::max(0.0f, std::min(rewindFrom - rewindAmount, timeline->length));
  for (size_t i = 0; i < elementMetas.size(); ++i) {
    if (timeline->elements[i].time >= from) elementMetas[i].isPlayed = false;
  }
}

void TimelinePlayer::Reset() { std::fill(elementMetas.begin(), elementMetas.end(), ElementMeta{}); }

int TimelinePlayer::IndexOfElement(const TimelineActionElement* elem) const {
  for (size_t i = 0; i < timeline->elements.size(); ++i) {
    // By address, so an equal copy gives -1.
    if (&timeline->elements[i] == elem) return static_cast<int>(i);
  }
  return -1;
}
