/*
 * Draws an image after marking its rectangle as hiding what lies behind, provided it has a sprite
 * and full alpha.
 */
#include "Engine/Ui/OpaqueImage.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"

namespace engine {

DESCRIBE(OpaqueImage, Image);

void OpaqueImage::Draw(Batch& batch, const Placement& place, float pixelsPerUnit) {
  if (GetSprite() && color.a >= 1) batch.HideBehind(place, GetRectTransform().LocalRect());
  Image::Draw(batch, place, pixelsPerUnit);
}

}  // namespace engine
