/*
 * Pulls a camera toward a goal in every frame: the place where it stood at creation, plus the
 * pointer's travel since the press while a drag lasts.
 */
#include "Engine/Describe/Describe.h"
#include "Engine/Input/Input.h"
#include "Engine/Play/Application.h"
#include "Utilities/Vocabulary.h"

// Dragging the mouse swings a camera around this node; let go, it swings back.
class TestTouchCamMove : public Component {
 public:
  FIELDS(Component, cam, turnSpeed);

  void Created() override {
    engine::Application::SetTargetFrameRate(60);
    posOrigin = cam->WorldPosition();
  }

  void Frame() override {
    using engine::Input;
    if (Input::PointerWentDown()) {
      mouseOrigin = Input::PointerPosition();
      isRotating = true;
    }
    isRotating = isRotating && Input::PointerHeld();
    const Vec2 moved = isRotating ? (Input::PointerPosition() - mouseOrigin) * turnSpeed : Vec2(0);
    // Covers a share of the remaining way, 5/60 or about 8% in a frame at 60 fps; the clamp keeps
    // a frame longer than 0.2 s from overshooting the goal.
    const Vec3 at = engine::Lerp(cam->WorldPosition(), posOrigin + Vec3(moved, 0), engine::Clamp01(5 * Time::Delta()));
    cam->SetWorldPosition(at);
    cam->SetWorldRotation(engine::LookRotation(GetNode().WorldPosition() - at));
  }

 private:
  Ref<Node> cam;
  Vec3 posOrigin{};
  Vec2 mouseOrigin{};
  bool isRotating = false;
  float turnSpeed = 4;  // world units for each pixel
};
REGISTER_CLASS(TestTouchCamMove);
