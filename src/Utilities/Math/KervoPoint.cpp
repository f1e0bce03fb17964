/*
 * Gives grid cells a readable form and describes both coordinates to the engine.
 */
#include "Utilities/Math/KervoPoint.h"

#include "Engine/Describe/Describe.h"

std::string KervoPoint::ToString() const { return engine::Concat("(", x, ",", y, ")"); }

void KervoPoint::Describe(engine::Class<KervoPoint>& c) { MEMBERS(x, y); }
