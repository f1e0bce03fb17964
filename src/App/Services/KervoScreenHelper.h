#pragma once

#include "Engine/Core/Math.h"
#include "Engine/Platform/Window.h"

// The real pixels of window and screen, whatever size the frames are drawn at.
namespace KervoScreenHelper {

// The window shares the screen with others, as it usually does on a desktop.
inline bool GetIsInMultiWindowMode() { return !engine::Window::IsFullScreen(); }

// The longer side first.
inline engine::Vec2 GetNativeDeviceSize() {
  const auto [width, height] = engine::Window::DisplaySize();
  return {std::max(width, height), std::min(width, height)};
}

inline engine::Vec2 GetNativeFullWindowSize() {
  const auto [width, height] = engine::Window::Size();
  return GetIsInMultiWindowMode() ? engine::Vec2(width, height) : GetNativeDeviceSize();
}

}  // namespace KervoScreenHelper

namespace KervoUtils {

// A density-independent pixel is 1/160 inch.
inline float DPToPx(float dp) { return dp * engine::Window::DotsPerInch() / 160; }

}  // namespace KervoUtils
