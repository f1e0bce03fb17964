#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Scenes/fight/core/fight_stage.h"

// The panes of a hallway's windows. What they reflect keeps its place on the screen while they go by, which makes them
// look like glass.
class fight_stage_s3_013_window : public Component {
 public:
  FIELDS(Component, quads, stage, tilingMultiplier, tilingOffsetLB);

  void Created() override { LateFrame(); }
  void LateFrame() override {
    const engine::Camera* cam = stage->fight_camera;
    if (!cam) return;
    for (const auto& quad : quads) SetRendererOffsetAndTiling(*quad, *cam);
  }

 private:
  // Each pane shows its own part of one picture that covers the view.
  void SetRendererOffsetAndTiling(engine::SpriteRenderer& pane, const engine::Camera& cam) const {
    const float z = pane.GetNode().WorldPosition().z - cam.GetNode().WorldPosition().z;
    const Vec2 view(cam.ViewToWorld({1, 1, z}) - cam.ViewToWorld({tilingOffsetLB, z}));
    const Rect bounds = pane.Bounds();
    const Vec2 corner(cam.WorldToView({bounds.Min(), pane.GetNode().WorldPosition().z}));
    pane.tiling = {tilingMultiplier * bounds.Size() / view, tilingMultiplier * corner};
  }

  std::vector<Ref<engine::SpriteRenderer>> quads;
  Ref<fight_stage> stage;
  Vec2 tilingMultiplier{1, 1}, tilingOffsetLB{};
};
REGISTER_CLASS(fight_stage_s3_013_window);
