#pragma once

#include <optional>

#include "Engine/Ui/Measures.h"

namespace engine {

class RectTransform;

// A rectangle as a template says it: distances from the parent's edges and a size, as on a page. It is collected over
// all the files that extend each other, the later word winning, and then turned into anchors.
struct WrittenPlace {
  struct Axis {
    std::optional<float> low, high, size;  // low is left or bottom
    float shift = 0;                       // from the middle, when no edge is given
    bool fits = false, spoken = false;

    void SetEdge(bool isHigh, float distance);
    void SetSize(const Json& json, JsonReader& reader);
  };

  void ReadAt(const Json& json, JsonReader& reader);
  void ReadSize(const Json& json, JsonReader& reader);
  void ReadInset(const Json& json, JsonReader& reader);
  void ReadKeep(const Json& json, JsonReader& reader);
  void ReadShift(const Json& json, JsonReader& reader);
  template <int kAxis>
  void ReadLength(const Json& json, JsonReader& reader) {
    axes[kAxis].SetSize(json, reader);
  }
  template <int kAxis, bool kIsHigh>
  void ReadEdge(const Json& json, JsonReader& reader);

  void ApplyTo(RectTransform& rectangle, int axis) const;

  Axis axes[2];
  std::optional<Alignment> keep;
};

}  // namespace engine
