/*
 * Components that line nodes up with the ground. Two keep a shadow at ground height plus an offset
 * on every update, one with the height from the running fight and the other with its own groundY.
 * Box2DGroundSnapper works only when one of its two handlers is called.
 */
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Physics/Physics.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/space/fight_shadow_snapground.h"

namespace {

void PutAtHeight(Node& node, float y) {
  const Vec3 at = node.WorldPosition();
  // Skips the write when the height already fits, so a resting shadow does not touch its node
  // every frame.
  if (at.y != y) node.SetWorldPosition({at.x, y, at.z});
}

}  // namespace

DESCRIBE(fight_shadow_snapground, Component, shadowOffset);

void fight_shadow_snapground::Frame() {
  if (fight_manager::ins) return PutAtHeight(GetNode(), fight_manager::ins->ground_y() + shadowOffset);
  LogError("fight_manager is null!!");
  // Switching itself off keeps the error from being logged again each frame.
  SetEnabled(false);
}

// A shadow that stays on the ground where no fight says how high that is.
class shadow_fixpos : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;
  FIELDS(Component, groundY, shadowOffset);

  void LateFrame() override { PutAtHeight(GetNode(), groundY + shadowOffset); }

  float groundY = 0, shadowOffset = 0;
};

REGISTER_CLASS(shadow_fixpos);

// Two handlers for laying out a floor: they stand a box on the ground, and make it as wide as the camera sees.
class Box2DGroundSnapper : public Component {
 public:
  FIELDS(Component, ground, target_camera, aspect_ratio, snap_to_ground_top, set_play_area_width);

  void snap_to_ground_top() {
    const auto* own = GetNode().Get<engine::BoxCollider2D>();
    if (!own) return LogError(GetNode().Path(), " has no BoxCollider2D to stand on the ground");
    const Rect below = ground->Bounds();
    // Ground at y = 0 with a height of 2 and an own height of 1 put the node at 1.5. This counts
    // on both nodes lying at the middle of their boxes.
    const float y = ground->GetNode().WorldPosition().y + below.height / 2 + own->Bounds().height / 2;
    GetNode().SetWorldPosition({below.Center().x, y, GetNode().WorldPosition().z});
  }

  void set_play_area_width() {
    const float distance = std::abs(target_camera->GetNode().WorldPosition().z - GetNode().WorldPosition().z);
    // The height that a perspective camera sees at this distance: at 10 away and 60 degrees, about
    // 11.55. With 4:3 the scale below becomes about 15.2, after 0.2 is taken off.
    const float seenHeight = distance * std::tan(target_camera->fieldOfView * 0.5f * engine::kDegToRad) * 2;
    Vec3 scale = GetNode().LocalScale();
    scale.x = seenHeight * aspect_ratio.x / aspect_ratio.y - 0.2f;
    GetNode().SetLocalScale(scale);
  }

  Ref<engine::BoxCollider2D> ground;
  Ref<engine::Camera> target_camera;
  Vec2 aspect_ratio{4, 3};
};

REGISTER_CLASS(Box2DGroundSnapper);
