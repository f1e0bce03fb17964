// The camera, the play area, and the ways between field, screen and canvas.

#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Platform/Window.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/fight/core/fight_stage.h"
#include "arena/Arena.h"

namespace {

using Field = Arena;

// A field unit is 73 pixels in a view at least 1280 wide. The windows 1280 and 960 wide both show
// about 17.53 units, and the one 1680 wide shows about 23.01.
TEST_F(Field, EveryShapeOfWindowShowsTheWholePlayArea) {
  fight_manager& fight = Start("000_001 heroes=hero_000");
  for (const engine::PixelSize size : {engine::PixelSize{1280, 720}, {960, 720}, {1680, 720}}) {
    SCOPED_TRACE(size.width);
    engine::Window::SetSize(size);
    RunFrames(2);
    const Rect seen = fight.stage->GetWorldCameraRect();
    EXPECT_NEAR(seen.width, std::max(size.width, 1280) / 73.0f, 0.01f);

    const Vec2 corner = fight.ScreenToFightWorldPos({0, 0}, false);
    EXPECT_NEAR(distance(corner, seen.Min()), 0, 0.01f);
    // With the flag set, the same screen corner is clamped to the play area.
    EXPECT_EQ(Vec2(fight.ScreenToFightWorldPos({0, 0}, true)), fight.play_area_rect().Min());
  }
}

TEST_F(Field, AnInterfaceRectangleCanBeLaidOverTheField) {
  fight_manager& fight = Start();
  RunFrames(1);
  engine::RectTransform& hole = engine::RectTransform::Of(fight.Fight_UI_Parent->GetNode().AddChild("hole"));
  hole.SetAnchors({1, 0}, {1, 0});
  // An uneven pivot and anchors in a corner show that the result does not depend on how the
  // rectangle is fastened.
  hole.SetPivot({0.25f, 1});
  fight_manager::SetRTToWorldRect(hole, {-2, 0, 4, 1});
  RunFrames(1);
  const Rect onScreen = *hole.ScreenRect();
  // Field x 0 is at pixel 640, so -2 lands on 494, and 4 units by 1 become 292 by 73 pixels.
  EXPECT_NEAR(distance(onScreen.Min(), Vec2(640 - 2 * 73, 720 - 548)), 0, 0.5f);
  EXPECT_NEAR(distance(onScreen.Size(), Vec2(4 * 73, 73)), 0, 0.5f);
}

TEST_F(Field, ClampsFollowAPlayAreaThatHasMoved) {
  fight_manager& fight = Start();
  fight.stage->SetPlayAreaRect({2, 1, 4, 3});
  EXPECT_EQ(fight.play_area_rect(), (Rect{2, 1, 4, 3}));
  EXPECT_EQ(fight.initial_play_area_rect.x, -10);
  // The area spans 2 to 6 and 1 to 4. The point is clamped in x and y while its depth stays 5.
  EXPECT_EQ(fight.ClampWorldPosToPlayArea({0, 9, 5}), Vec3(2, 4, 5));
  EXPECT_EQ(fight.SnapRectInsidePlayArea({5, 0, 2, 1}), (Rect{4, 1, 2, 1}));
  // A rectangle 9 wide cannot fit into 4. It is laid against the right edge, 6 - 9 = -3, and
  // sticks out on the left.
  EXPECT_EQ(fight.SnapRectInsidePlayArea({0, 2, 9, 1}), (Rect{-3, 2, 9, 1}));
}

TEST_F(Field, AShakeHoldsInAPauseAndEndsWhereTheCameraWas) {
  fight_manager& fight = Start();
  const Node& camera = fight.stage->fight_camera->GetNode();
  const engine::Quat still = camera.LocalRotation();
  fight.ShakeCamera(1);
  RunFrames(3);
  const engine::Quat tilted = camera.LocalRotation();
  EXPECT_NE(tilted, still);

  fight.OnClick_Pause();
  RunFor(2);
  // The tilt is frozen exactly as it was, and after the resume the shake ends at the original
  // rotation without any remainder.
  EXPECT_EQ(camera.LocalRotation(), tilted);
  fight.OnClick_Resume();
  RunFor(1);
  EXPECT_EQ(camera.LocalRotation(), still);
}

TEST_F(Field, TheSceneryFillsTheScreenEvenInAQuake) {
  engine::Window::SetSize({420, 180});
  fight_manager& fight = Start();
  for (int i = 0; i < 3; ++i) {
    fight.ShakeCamera(3);
    RunFrames(1);
    const engine::Picture picture = engine::CaptureScreen();
    // A tilted camera would uncover the corners first, so these four pixels stand for the whole
    // screen.
    for (const int x : {0, 419}) {
      for (const int y : {0, 179}) EXPECT_GT(picture.At(x, y).g, 0.2f) << "at " << x << ", " << y;
    }
  }
}

}  // namespace
