/*
 * Turns layer names into signed distances from the default layer and back. The list is read once,
 * on the first lookup, and serves for the rest of the run, so a stored value keeps its meaning.
 */
#include "Engine/Draw/SortingLayer.h"

#include <algorithm>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/JsonReader.h"

namespace engine {

namespace {

struct LayerList {
  LayerList() {
    const Json file = Resources::ReadJson("drawing/layers.json").value_or(Json());
    for (const Json& item : file.Items()) names.push_back(item.Text());
    // With Back, Default, Front this gives 1, so their values are -1, 0 and 1. When the name is
    // absent, the search stops at the size of the list, which is where the next line appends it.
    usual = static_cast<int>(std::ranges::find(names, "Default") - names.begin());
    if (usual == std::ssize(names)) names.emplace_back("Default");
  }

  std::optional<int8_t> ValueOf(std::string_view name) const {
    const auto found = name.empty() ? names.begin() + usual : std::ranges::find(names, name);
    if (found == names.end()) return std::nullopt;
    return static_cast<int8_t>(found - names.begin() - usual);
  }

  std::vector<std::string> names;
  int usual = 0;
};

const LayerList& Layers() {
  static const LayerList layers;
  return layers;
}

}  // namespace

SortingLayer SortingLayer::Named(std::string_view name) {
  const std::optional<int8_t> found = Layers().ValueOf(name);
  if (!found) LogWarning("No sorting layer \"", name, "\"");
  SortingLayer layer;
  layer.value = found.value_or(0);
  return layer;
}

const std::string& SortingLayer::Name() const { return Layers().names[Layers().usual + value]; }

void SortingLayer::ReadJson(const Json& json, JsonReader& reader) {
  const std::optional<int8_t> found = json.IsText() ? Layers().ValueOf(json.Text()) : std::nullopt;
  if (!found) reader.Problem(json, "is no sorting layer");
  value = found.value_or(0);
}

}  // namespace engine
