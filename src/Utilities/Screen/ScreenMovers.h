#pragma once

#include <optional>

#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class RectTransform;
}

// Moves its node for the shape of the screen: when it is enabled, and late in a frame in which that shape changed.
// Places are anchored positions, so the node's pivot should be the corner that it keeps to.
class ScreenMover : public Observer {
 public:
  static void Describe(Class<ScreenMover>& c);

  Refresher* refresher() override;

 protected:
  engine::RectTransform& Own() const;
};

// Keeps the row on its node clear of the screen's sides.
class ScreenManager_UI_TopBar : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_UI_TopBar>& c);
  void OnChanged() override;
};

class ScreenManager_UI_LeftNotchMover : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_UI_LeftNotchMover>& c);
  void OnChanged() override;
};

class ScreenManager_UI_RightNotchMover : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_UI_RightNotchMover>& c);
  void OnChanged() override;
};

class ScreenManager_UI_BottomFood : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_UI_BottomFood>& c);
  void OnChanged() override;
};

// Stands where its template says unless the screen is wide.
class ScreenManager_UI_BottomFight : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_UI_BottomFight>& c);
  void OnChanged() override;

 private:
  std::optional<float> writtenY;
};

class ScreenManager_UI_BottomRightFight : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_UI_BottomRightFight>& c);
  void OnChanged() override;

  Ref<engine::RectTransform> bottomRight;
};

class ScreenManager_UI_HomeBottomNotchMover : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_UI_HomeBottomNotchMover>& c);
  void OnChanged() override;

  Ref<engine::RectTransform> bottomLeft;
  Ref<engine::RectTransform> bottomRight;
  Ref<engine::RectTransform> bottomRightUpper;
};

// Keeps a view from spreading over the whole of a wide screen.
class ScreenManager_UI_ViewHorizontalFit : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_UI_ViewHorizontalFit>& c);
  void OnChanged() override;

  float spacing_left = 220;
  float spacing_right = 220;

 private:
  std::optional<Vec2> writtenEdges;
};

// On a wide screen it shows the same width, and less height.
class ScreenManager_Cam_Login : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_Cam_Login>& c);
  void OnChanged() override;

  float defaultCamSize = 4.5f;
};

// Stands at `pos_min` at 16:9, and moves on to `pos_max` at 21:9.
class ScreenManager_Cam_Fishing : public ScreenMover {
 public:
  static void Describe(Class<ScreenManager_Cam_Fishing>& c);
  void OnChanged() override;

  Vec3 pos_min{0, 3.49f, -15.72f};
  Vec3 pos_max{0, 3.36f, -12.46f};
};

// Follows the screen's shape inside the firing, because the movers that come later reckon with its result.
class RatioChanger : public Component {
 public:
  void Enabled() override;
  void Disabled() override;

 protected:
  virtual void Apply() = 0;
};

// Keeps its camera's picture at 16:9, with bars where the screen is wider or higher.
class Camera_RatioChanger : public RatioChanger {
 public:
  static void Describe(Class<Camera_RatioChanger>& c);
  void Apply() override;
};

// Makes the scaler on its node match the height of a wide screen and the width of any other.
class UI_RatioChanger : public RatioChanger {
 public:
  static void Describe(Class<UI_RatioChanger>& c);
  void Apply() override;
};

// Centres its node between the top bar and, while that is shown, the bottom bar of the town.
class ScreenManager_UI_CenterPivotChecker : public Component {
 public:
  static inline Ref<Node> bottomBar;  // the town's interface enters it

  static void Describe(Class<ScreenManager_UI_CenterPivotChecker>& c);
  void LateFrame() override;
};
