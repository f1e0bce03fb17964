#pragma once

#include <string_view>

#include "Data/Rows.h"

namespace engine {
struct Rig;
class Skeleton;
struct Sprite;
}  // namespace engine

// The player's own heroes as they are dressed now, for whatever shows one of them.
namespace Outfit {

const engine::Rig* Figure(const data_character_element_hero& hero);
// The small one of fights.
const engine::Sprite* Face(const data_character_element_hero& hero, bool weeps = false);
// Puts a figure of that name on its stand. Whoever has just come is glad to.
void Present(engine::Skeleton& stand, std::string_view figure);

}  // namespace Outfit
