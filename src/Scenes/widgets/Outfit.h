#pragma once

#include <string_view>

#include "Data/Rows.h"

namespace engine {
struct Rig;
class Image;
class Skeleton;
struct Sprite;
}  // namespace engine

// The player's own heroes as they are dressed now, for whatever shows one of them.
namespace Outfit {

const engine::Rig* Figure(const data_character_element_hero& hero);
// The small one of fights.
const engine::Sprite* Face(const data_character_element_hero& hero, bool weeps = false);
// The large one of cells.
const engine::Sprite* Portrait(const data_character_element_hero& hero);
// Puts a figure of that name on its stand. Whoever has just come is glad to.
void Present(engine::Skeleton& stand, std::string_view figure);

// Whoever has not been met yet is only a shadow in the outfits that wait for them.
bool IsOfStranger(const data_skin_element& skin);
void Shade(engine::Image& picture, bool isOfStranger);

}  // namespace Outfit
