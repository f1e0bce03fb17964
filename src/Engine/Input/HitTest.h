#pragma once

#include "Engine/Core/Math.h"
#include "Engine/Tree/Component.h"

namespace engine {

class Camera;

struct Hit {
  Node* node = nullptr;
  Camera* camera = nullptr;
};

// The interface first; then the nearest TouchBox of the topmost camera that sees one there.
Hit HitAt(Vec2 screenPoint);
// The interface lies above the input in the layers, so it enters itself.
void SetInterfaceHitTest(Hit (*test)(Vec2 screenPoint));

// Lets a thing in the world be touched: a box in its node's space that cameras on the node's layer cast rays at.
class TouchBox : public Component {
 public:
  struct Bounds {
    Vec3 low, high;
  };

  static void Describe(Class<TouchBox>& c);

  // The upright box round it in the world.
  Bounds WorldBounds() const;

  void Enabled() override;
  void Disabled() override;

  Vec3 center{0};
  Vec3 size{1, 1, 0};
};

}  // namespace engine
