#pragma once

#include <optional>

#include "Utilities/Notification/Refresher.h"
#include "Utilities/Vocabulary.h"

// Watches the window for the whole run: it fires `OnScreenStateChanged` when the size or the way round changes, and
// chooses how many pixels are drawn. It stands on the application's root.
class ScreenManager : public Component {
 public:
  enum class Orientation { LandscapeLeft, LandscapeRight, Portrait, PortraitUpsideDown };
  enum class NotchState { none, left, right };
  // What a phone reports. On the desktop it stays as it is, unless ScreenManager_EditorSimul pretends.
  struct DeviceShape {
    Orientation orientation;
    NotchState notch;
    bool hasHomeIndicator;
  };

  static constexpr float UI_IOS_NOTCH_MARGIN = 68, UI_IOS_HOMEINDICATOR_HEIGHT = 34;
  static constexpr float UI_TOP_HEIGHT = 70, UI_BOTTOMFOOD_HEIGHT = 123;
  static constexpr float target_ratio = 16.f / 9;

  static inline Refresher OnScreenStateChanged;
  static inline std::optional<bool> highResolution;
  static inline DeviceShape device{};

  static void Describe(Class<ScreenManager>& c);

  // Of the window, in native pixels.
  static Vec2 NativeSize();
  static float Aspect();
  static bool Get_isLongerThen16_9() { return Aspect() > target_ratio; }
  static bool IsLandscapeOrientation() { return device.orientation <= Orientation::LandscapeRight; }
  static bool Get_iOS_HasNotch() { return device.notch != NotchState::none; }
  static bool Get_iOS_HasLeftNotch() { return device.notch == NotchState::left; }
  static bool Get_iOS_HasRightNotch() { return device.notch == NotchState::right; }
  static bool Get_iOS_HasHomeIndicator() { return device.hasHomeIndicator; }

  float resolution_lastFrame_aspectRatio() const;
  // The window's own in high resolution, else what fits the target size. The window itself is left alone.
  void SetScreenResolution();

  void Created() override;
  void Frame() override;

  float target_width = 1600, target_height = 900;

 private:
  Vec2 resolution_lastFrame{};
  Orientation orientation_lastFrame{};
};

// For developers: shows the layout as it would be on a phone with a notch or a home indicator.
class ScreenManager_EditorSimul : public Component {
 public:
  using NotchState = ScreenManager::NotchState;

  static void Describe(Class<ScreenManager_EditorSimul>& c);

  void Frame() override;

  bool hasHomeIndicator = false;
  NotchState notchState = NotchState::none;
};
