// Home and the town run without some of their parts, whose references are OPTIONAL meanwhile. Once such a class is
// built its reference must be required, or a template that forgets it would pass.

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/ClassInfo.h"

namespace {

constexpr struct {
  std::string_view part, owner, field;
} kAwaitedParts[] = {
    {"town_npc", "town", "npc"},
    {"town_pet", "town", "pet"},
    {"town_eventCurrency", "town", "eventCurrency"},
    {"town_interaction_main", "town", "interaction_main"},
    {"town_cream_prefab", "town_cream", "prefab_cream"},
};

const engine::AssetCheck awaitedPartsCheck("awaited parts", [] {
  for (const auto& [part, owner, field] : kAwaitedParts) {
    if (!engine::ClassInfo::Named(part)) continue;
    const engine::FieldInfo* reference = engine::ClassInfo::Named(owner)->FindField(field);
    if (reference && !reference->optional) continue;
    engine::LogError(part, " is built: ", owner, " must describe \"", field, "\", and not as OPTIONAL");
  }
});

}  // namespace
