/*
 * Turns a sprite and its node's matrix into one call on the batch, chosen by mode and tiling.
 * Areas are worked out in design units about the pivot, and `UnitScale` brings them to the node's
 * units, for drawing and bounds alike.
 */
#include "Engine/Draw/SpriteRenderer.h"

#include <glm/common.hpp>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Tree/Node.h"

namespace engine {

DESCRIBE(SpriteRenderer, Renderer, sprite, mode, size, unitsPerMetre, flipX, flipY, tiling);

Rect SpriteRenderer::Area() const {
  // A size of 2 x 1 at 100 units a metre, with the pivot in the middle, runs from -100, -50 to
  // 100, 50.
  const Vec2 extent = mode == Mode::Simple ? sprite->size : size * unitsPerMetre;
  return Rect::FromCorners(-sprite->pivot * extent, (1.0f - sprite->pivot) * extent);
}

Vec2 SpriteRenderer::UnitScale() const { return Vec2(flipX ? -1 : 1, flipY ? -1 : 1) / unitsPerMetre; }

void SpriteRenderer::Submit(Batch& batch) {
  if (!sprite) return;
  const Vec2 scale = UnitScale();
  const Placement place = Placement(GetNode().WorldMatrix()).Scaled(scale.x, scale.y);
  const Ink ink = FinalPaint();
  const bool repeats = tiling != Vec4(1, 1, 0, 0);
  if (mode == Mode::Simple && !repeats) return batch.Picture(*sprite, place, ink);

  const Rect area = Area();
  const Vec2 scroll(tiling.z, tiling.w);
  if (mode == Mode::Sliced) return batch.Sliced(*sprite, place, area, ink);
  if (mode == Mode::Tiled) return batch.Tiled(*sprite, place, area, ink, sprite->size / Vec2(tiling), scroll);
  // Here the repeats share the area: 200 wide with a tiling of 4 gives pictures 50 wide. Tiled
  // divides the picture's own size instead.
  if (repeats) return batch.Tiled(*sprite, place, area, ink, area.Size() / Vec2(tiling), scroll);
  batch.Stretched(*sprite, place, area, ink);
}

Rect SpriteRenderer::LocalBounds() const {
  if (!sprite) return {};
  const Vec2 a = Area().Min() * UnitScale(), b = Area().Max() * UnitScale();
  // A flip swaps the corners, so they are sorted again.
  return Rect::FromCorners(glm::min(a, b), glm::max(a, b));
}

Rect SpriteRenderer::Bounds() const {
  const Placement place(GetNode().WorldMatrix());
  const Rect local = LocalBounds();
  // Absolute axes add up to the upright box: 2 x 1 turned by 90 degrees gives 1 x 2.
  return Rect::Around(Vec2(place.At(local.Center())),
                      glm::abs(Vec2(place.x)) * local.width + glm::abs(Vec2(place.y)) * local.height);
}

}  // namespace engine
