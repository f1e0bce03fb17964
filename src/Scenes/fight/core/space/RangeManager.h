#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

// Stretches of ground, such as those that burn. What is added over others merges with them; what only touches does
// not. None is ever empty.
class RangeManager {
 public:
  RangeManager(float minXClamp, float maxXClamp, float groundY, float height)
      : minXClamp(minXClamp), maxXClamp(maxXClamp), groundY(groundY), height(height) {}

  // The ends may come in either order.
  void AddRange(float from, float to);
  void RemoveRange(float rangeXMin, float rangeXMax);
  void Clear() { _rects.clear(); }

  const std::vector<Rect>& rects() const { return _rects; }  // in no order
  void FindOverlapAreaInfoIdxs(const Rect& r, std::vector<int>& listToFill) const;
  void DebugRenderRange(float z) const;

 private:
  Rect Stretch(float low, float high) const { return {low, groundY, high - low, height}; }

  std::vector<Rect> _rects;
  float minXClamp, maxXClamp, groundY, height;
  std::vector<int> met;
};
