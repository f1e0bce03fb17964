#pragma once

#include <string>
#include <vector>

#include "Engine/Core/Math.h"

namespace engine {

class Node;

// What the screen asks of eyes and thumbs, measured as it is drawn now. A phone shows the design, 1280 units wide, on
// 133 mm. What lies below a SmallPrint, or is covered by something else, is left out.
namespace legibility {

inline constexpr float kUnitsPerMillimetre = 1280 / 133.0f;
inline constexpr float kLeastSize = 20, kRounding = 0.4f;  // half a pixel may take so much away
inline constexpr float kLeastTarget = 7;                   // millimetres
inline constexpr float kLeastContrast = 4.5f, kLeastContrastOfLarge = 3;

struct Words {
  const Node* node;
  std::string text;
  float size;  // of the smallest letter, in design units
  bool isLarge;
  float grown;          // the share of its size that it is shown at; what pops up grows to 1
  float contrast = 21;  // to what lies behind, as 21 : 1 is black on white

  bool ArePale() const { return contrast < (isLarge ? kLeastContrastOfLarge : kLeastContrast); }
};

// A thing that answers a press, and how far round its middle a finger may land.
struct Target {
  const Node* node;
  Vec2 reach;  // millimetres
  float grown;
};

struct Sheet {
  std::vector<Words> words;
  std::vector<Target> targets;

  // Without what a moment may have done to it: all has popped up and faded in.
  Sheet Settled() const;
};

Sheet Look();
// One line for whatever is too small, too pale or too hard to hit.
std::vector<std::string> Complaints(const Sheet& seen);

}  // namespace legibility
}  // namespace engine
