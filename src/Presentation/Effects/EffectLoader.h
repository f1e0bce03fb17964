#pragma once

#include <string_view>
#include <vector>

#include "Utilities/Vocabulary.h"

class data_character_element;

// The templates under prefabs/effect/; docs/effects.md says which effect lies where.
namespace EffectLoader {

// None for the empty path.
const Template* GetEffectPrefab(std::string_view path);
// Each underscore of the character's name is a folder: hero_001 has prefabs/effect/hero/001.
std::vector<const Template*> LoadCharacterEffectPrefabs(const data_character_element& character);
std::vector<const Template*> LoadPublicEffectPrefabs();

}  // namespace EffectLoader
