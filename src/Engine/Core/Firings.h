#pragma once

#include "Engine/Core/Object.h"

namespace engine::detail {

// Strikes an object whose memory goes from every firing that is under way. A destroyed node or component needs none of
// this: it stays in memory until the frame ends.
void StrikeFromFirings(Lifetime object);

}  // namespace engine::detail
