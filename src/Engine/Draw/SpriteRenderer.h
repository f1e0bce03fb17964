#pragma once

#include "Engine/Draw/Renderer.h"
#include "Engine/Draw/Sprite.h"

namespace engine {

// A picture in the world, with its pivot on the node.
class SpriteRenderer : public Renderer {
 public:
  enum class Mode { Simple, Stretched, Sliced, Tiled };

  static void Describe(Class<SpriteRenderer>& c);
  void Submit(Batch& batch) override;

  // What it covers in the node's own space, and the box of that in the world's x and y.
  Rect LocalBounds() const;
  Rect Bounds() const;

  const Sprite* sprite = nullptr;
  Mode mode = Mode::Simple;
  Vec2 size{1, 1};  // in the node's units; not used by Simple
  float unitsPerMetre = kDesignUnitsPerMetre;
  bool flipX = false;
  bool flipY = false;
  // How often the picture repeats in x and y, then how far it is shifted, in pictures; not for Sliced.
  Vec4 tiling{1, 1, 0, 0};

 private:
  Rect Area() const;  // in design units
  Vec2 UnitScale() const;
};

}  // namespace engine
