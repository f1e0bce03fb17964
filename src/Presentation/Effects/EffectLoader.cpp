/*
 * Builds template paths under one common folder and has Template load them: a single effect, a
 * character's folder or the public one.
 */
#include "Presentation/Effects/EffectLoader.h"

#include <algorithm>

#include "Data/Characters/Character.h"
#include "Engine/Assets/Template.h"

namespace {
constexpr std::string_view kFolder = "prefabs/effect/";
}

const Template* EffectLoader::GetEffectPrefab(std::string_view path) {
  return path.empty() ? nullptr : Template::Load(Concat(kFolder, path));
}

std::vector<const Template*> EffectLoader::LoadCharacterEffectPrefabs(const data_character_element& character) {
  // A copy, so that replacing the underscores leaves the character's own name alone.
  std::string folder = character.name;
  std::ranges::replace(folder, '_', '/');
  return Template::LoadFolder(Concat(kFolder, folder));
}

std::vector<const Template*> EffectLoader::LoadPublicEffectPrefabs() {
  return Template::LoadFolder(Concat(kFolder, "public"));
}
