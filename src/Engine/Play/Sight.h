#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/Math.h"

namespace engine {

class Node;

// What a scripted player can make out on the screen.
namespace sight {

// The visible node at the end of a path that may leave out levels: "home/food". Of several, the first in the
// tree; "cell:2" is the second. None when there is none.
Node* Find(std::string_view path);
// As Find, seen or not.
Node* FindAny(std::string_view path);
// The last visible node, which is drawn over the others, whose words fit the pattern.
Node* FindText(std::string_view pattern);

// Active, not faded away or shrunk to nothing, and with its middle on the screen.
bool IsVisible(const Node& node);
// Whether it does something when it is pressed.
bool Answers(const Node& node);
// Whether a press on its middle would reach it, and not something that lies over it.
bool IsInReach(const Node& node);

// The visible words on and below a node without their tags, one text a line.
std::string WordsOf(const Node& node);
// The visible texts that do not fit their rectangles. What a player types may be of any length, and is left out.
std::vector<Node*> CutTexts();
// One line a node: its name, classes and text, and whether it is switched off.
std::string DescribeTree(const Node& top);

Vec2 ScreenCenterOf(const Node& node);
// Design units count from the upper left of the 1280 x 720 frame, which stands in the middle of any screen.
Vec2 DesignToScreen(Vec2 point);

}  // namespace sight
}  // namespace engine
