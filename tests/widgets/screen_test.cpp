#include "Engine/Draw/Camera.h"
#include "Engine/Ui/Canvas.h"
#include "Utilities/Screen/ScreenManager.h"
#include "support/Interface.h"
#include "support/LogCapture.h"

using engine::PixelSize;
using engine::RectTransform;
using engine::Window;
using testing::ElementsAre;

namespace {

class Screen : public InterfaceTest {
 protected:
  Screen() { Spawn<ScreenManager>(); }
  ~Screen() override {
    ScreenManager::highResolution.reset();
    ScreenManager::device = {};
    Window::SetRenderSize({});
  }

  void Resize(PixelSize size) {
    Window::SetSize(size);
    StepFrames();
  }

  LogCapture log;
};

}  // namespace

TEST_F(Screen, LargeWindowsAreDrawnAtTheTargetSizeInTheirOwnShape) {
  const std::pair<PixelSize, PixelSize> cases[] = {{{2400, 1080}, {1600, 720}},
                                                   {{2048, 1536}, {1200, 900}},
                                                   {{1920, 1080}, {1600, 900}},
                                                   {{1280, 720}, {1280, 720}}};
  for (const auto& [window, drawn] : cases) {
    Resize(window);
    EXPECT_EQ(Window::RenderSize(), drawn) << window.width;
    EXPECT_EQ(Window::Size(), window);
  }
  ScreenManager::highResolution = true;
  Resize({2400, 1080});
  EXPECT_EQ(Window::RenderSize(), (PixelSize{2400, 1080}));
}

TEST_F(Screen, OnlyATurnToTheOtherLandscapeFires) {
  using enum ScreenManager::Orientation;
  int firings = 0;
  ScreenManager::OnScreenStateChanged.AddListener(&engine::World::Root().AddChild("listener"), [&] { ++firings; });
  for (const auto& [orientation, total] : {std::pair{Portrait, 0}, {LandscapeLeft, 0}, {LandscapeRight, 1}}) {
    ScreenManager::device.orientation = orientation;
    StepFrames(2);
    EXPECT_EQ(firings, total);
  }
}

TEST_F(Screen, WideLayoutsGoBackToTheirTemplateWhenTheWindowNarrows) {
  Show(R"("/view": {"inset": [10, 20, 30, 40], "ScreenManager_UI_ViewHorizontalFit": {}},
          "/bar": {"bottom": 50, "height": 100, "pivot": [0.5, 0], "ScreenManager_UI_BottomFight": {}})");
  Resize({1680, 720});
  EXPECT_THAT(PlaceOf("view"), ElementsAre(220, 20, 1240, 660));
  EXPECT_EQ(PlaceOf("bar")[1], 617);
  Resize({1280, 720});
  EXPECT_THAT(PlaceOf("view"), ElementsAre(10, 20, 1240, 660));
  EXPECT_EQ(PlaceOf("bar")[1], 570);
}

TEST_F(Screen, MoversMakeRoomForANotchAndAHomeIndicator) {
  Show(R"("ScreenManager_EditorSimul": {},
          "/top": {"Row": {}, "ScreenManager_UI_TopBar": {}, "/first": {"size": 10}},
          "/l": {"size": 0, "ScreenManager_UI_LeftNotchMover": {}, "ScreenManager_UI_BottomFood": {}},
          "/r": {"size": 0, "ScreenManager_UI_RightNotchMover": {}, "ScreenManager_UI_CenterPivotChecker": {}},
          "/fight": {"size": 0, "ScreenManager_UI_BottomRightFight": {"bottomRight": "."}},
          "/home": {"ScreenManager_UI_HomeBottomNotchMover": {"bottomLeft": "a", "bottomRight": "b", "bottomRightUpper": "c"},
                    "/a": {"size": 0}, "/b": {"size": 0}, "/c": {"size": 0}})");
  const auto places = [this] {
    std::string text = Concat(PlaceOf("first")[0]);
    for (const char* name : {"l", "r", "fight", "a", "b", "c"}) {
      const Vec2 place = The<RectTransform>(name).AnchoredPosition() + 0.f;
      text += Concat(" ", place.x, ",", place.y);
    }
    return text;
  };
  EXPECT_EQ(places(), "15 0,3 0,-35 -15,15 15,15 -15,15 -15,125");

  auto& phone = *canvas->Get<ScreenManager_EditorSimul>();
  phone.notchState = ScreenManager::NotchState::left;
  phone.hasHomeIndicator = true;
  StepFrames();
  EXPECT_EQ(places(), "68 68,37 -68,-18 -68,15 68,34 -68,34 -68,144");
}

TEST_F(Screen, CamerasAndScalerFollowTheShape) {
  Show(R"("CanvasScaler": {}, "UI_RatioChanger": {},
          "/lens": {"Camera": {}, "ScreenManager_Cam_Login": {}, "ScreenManager_Cam_Fishing": {}, "Camera_RatioChanger": {}})");
  const engine::Camera& camera = The<engine::Camera>("lens");
  Resize({1680, 720});
  EXPECT_NEAR(camera.orthographicSize, 4.5f * 16 / 21, 1e-4);
  EXPECT_NEAR(At("lens").LocalPosition().z, -12.46f, 1e-4);
  EXPECT_NEAR(camera.PixelRect().x, 200, 0.01);
  EXPECT_EQ(canvas->Get<RectTransform>()->Size(), Vec2(1680, 720));

  Resize({960, 720});
  EXPECT_EQ(camera.orthographicSize, 4.5f);
  EXPECT_EQ(At("lens").LocalPosition().z, -15.72f);
  EXPECT_NEAR(camera.PixelRect().height, 540, 0.01);
  EXPECT_EQ(canvas->Get<RectTransform>()->Size(), Vec2(1280, 960));
}

TEST_F(Screen, TheMaskLeavesOnlyItsHoleOpenToTaps) {
  Show(R"("/button": {"TouchArea": {}}, "/mask": {"extends": "prefabs/ui/mask", "/hole": {"at": [100, 200, 50, 60]}})");
  EXPECT_THAT(PlaceOf("up"), ElementsAre(0, 0, 1280, 200));
  EXPECT_THAT(PlaceOf("down"), ElementsAre(0, 260, 1280, 460));
  EXPECT_THAT(PlaceOf("left"), ElementsAre(0, 200, 100, 60));
  EXPECT_THAT(PlaceOf("right"), ElementsAre(150, 200, 1130, 60));
  EXPECT_EQ(engine::Input::NodeAt({120, 490}), &At("button"));
}
