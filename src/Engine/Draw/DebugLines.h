#pragma once

#include <string_view>

#include "Engine/Core/Math.h"

// Outlines in the world for developers, over everything but the interface. While they are switched off, as they are
// at first, every call returns at once. A line shows in the frame it was drawn in, and for `seconds` more.
namespace engine::DebugLines {

inline constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kYellow{1, 0.92156863f, 0.015686275f, 1};

bool IsOn();
void SetOn(bool on);

void Line(Vec3 from, Vec3 to, const Color& color, float seconds = 0);
void Arrow(Vec3 from, Vec3 to, const Color& color, float seconds = 0);
void Box(const Rect& rect, float z, const Color& color, float seconds = 0);
void Circle(Vec2 center, float radius, float z, const Color& color, float seconds = 0);
// A picture by its name, at its own size, for this frame.
void Icon(Vec3 at, std::string_view sprite);

}  // namespace engine::DebugLines
