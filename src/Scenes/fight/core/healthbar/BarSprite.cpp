#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Utilities/Vocabulary.h"

// A sliced picture as large as its node's scale says, from the node to the right, whose round ends keep their shape.
class BarSprite : public engine::SpriteRenderer {
 public:
  FIELDS(engine::SpriteRenderer, margin);

  void Submit(engine::Batch& batch) override {
    const Node& node = GetNode();
    const Vec3 at = node.LocalPosition(), extent = node.LocalScale();
    if (!sprite || extent.x <= 0 || extent.y <= 0 || color.a <= 0) return;
    // A last sliver becomes a bead, which stays inside the round end of the frame.
    const Vec2 drawn(extent.x, std::clamp(extent.x, extent.y / 2, extent.y));
    const Rect area = Rect::Around({at.x + extent.x / 2, at.y}, drawn + 2 * margin);
    batch.Sliced(*sprite, node.Parent()->WorldMatrix(), area, FinalPaint(), {0, 0, 1, 1}, area.height / sprite->size.y);
  }

  float margin = 0;  // by which it reaches further on every side
};

REGISTER_CLASS(BarSprite);
