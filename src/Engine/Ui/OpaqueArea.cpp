/*
 * Draws no picture, but tells the batch that its rectangle hides what lies behind.
 */
#include "Engine/Ui/OpaqueArea.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"

namespace engine {

DESCRIBE(OpaqueArea, Graphic);

void OpaqueArea::Draw(Batch& batch, const Placement& place, float) {
  batch.HideBehind(place, GetRectTransform().LocalRect());
}

}  // namespace engine
