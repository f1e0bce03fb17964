/*
 * Changes the target of a running count and describes both kinds of timer as text.
 */
#include "Utilities/Time/KervoTimer.h"

#include "Utilities/Text/Format.h"

void KervoTimer::SetTimeToCount(float time_to_count, bool refresh) {
  target = time_to_count;
  if (!refresh || current != state::Running || counted < target) return;
  finished = true;
  // Drops the overshoot. ObscuredKervoTimer sets its own target again after each Count to get this
  // cut.
  counted = target;
}

std::string KervoTimer::ToString() const {
  return Format("{0} / time(clamped) : {1}, time(unclamped): {2}, Finished : {3}", current, count(), counted, finished);
}

std::string ObscuredKervoTimer::ToString() const {
  return Format("{0} / time : {1}, Finished : {2}", timer_state(), count(), Finished());
}
