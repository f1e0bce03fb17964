#include "Utilities/Screen/ScreenManager.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Window.h"

using engine::Window;

DESCRIBE(ScreenManager, Component, target_width, target_height);

Vec2 ScreenManager::NativeSize() { return {Window::Size().width, Window::Size().height}; }

float ScreenManager::Aspect() { return Window::Aspect(); }

float ScreenManager::resolution_lastFrame_aspectRatio() const {
  if (resolution_lastFrame.y != 0) return resolution_lastFrame.x / resolution_lastFrame.y;
  LogWarning("Last Frame Resolution's height is zero. Seems like not yet initialized!");
  return 0;
}

void ScreenManager::Created() {
  OnScreenStateChanged.AddListener(this, &ScreenManager::SetScreenResolution);
  resolution_lastFrame = NativeSize();
  orientation_lastFrame = device.orientation;
}

void ScreenManager::Frame() {
  if (const Vec2 size = NativeSize(); size != resolution_lastFrame) {
    OnScreenStateChanged.Invoke();
    resolution_lastFrame = size;
    LogInfo("Screen resolution changed!(", size.x, ", ", size.y, ")");
  }
  if (IsLandscapeOrientation() && device.orientation != orientation_lastFrame) {
    OnScreenStateChanged.Invoke();
    orientation_lastFrame = device.orientation;
    LogInfo("Screen orientation changed! : ", engine::EnumName(orientation_lastFrame));
  }
}

void ScreenManager::SetScreenResolution() {
  const Vec2 size = NativeSize();
  const bool high = highResolution.value_or(false);
  LogInfo("Device Resolution(From Native) : ", size.x, " * ", size.y);
  LogInfo("Engine Screen Resolution : ", Window::RenderSize().width, " * ", Window::RenderSize().height);
  LogInfo("Engine Screen SafeArea : ", size.x, " * ", size.y);
  LogInfo("SetScreenResolution : ", high ? "High" : "Low");

  if (high || (size.x <= target_width && size.y <= target_height)) return Window::SetRenderSize({});
  const Vec2 reduced = Aspect() < target_ratio ? Vec2(size.x * target_height / size.y, target_height)
                                               : Vec2(target_width, size.y * target_width / size.x);
  Window::SetRenderSize({static_cast<int>(reduced.x), static_cast<int>(reduced.y)});
}

DESCRIBE(ScreenManager_EditorSimul, Component, hasHomeIndicator, notchState);

void ScreenManager_EditorSimul::Frame() {
  auto& device = ScreenManager::device;
  if (std::exchange(device.hasHomeIndicator, hasHomeIndicator) != hasHomeIndicator)
    ScreenManager::OnScreenStateChanged.Invoke();
  if (std::exchange(device.notch, notchState) != notchState) ScreenManager::OnScreenStateChanged.Invoke();
}
