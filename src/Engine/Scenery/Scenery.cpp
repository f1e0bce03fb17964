/*
 * Reads scenery from JSON files and keeps it for the run. Load calls Read once for a name; Read
 * fills the structs by way of their Describe methods and then looks up the sprites of the layers.
 * SkyIn blends a place's own sky with that of the hour.
 */
#include "Engine/Scenery/Scenery.h"

#include <cmath>

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/NameMap.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Particles/Effect.h"

namespace engine {
namespace {

constexpr std::string_view kFolder = "scenery";
// How far a sky of its own gives way to that of the night.
constexpr float kNightInOwnSky = 0.8f;

void FindTiles(Scenery::Layer& layer) {
  // Tiles are numbered from 0 without a gap, as "picture@0", "picture@1"; the first number missing
  // ends the search.
  while (const Sprite* tile = Sprite::Find(Concat(layer.picture, "@", layer.tiles.size()))) {
    layer.tiles.push_back(tile);
    const Rect box = tile->DrawnAboutPivot();
    // The distance from the pivot to the farthest possible corner, which holds at any turn: a box
    // from -10 to 30 across and -40 to 5 up gives hypot(30, 40) = 50.
    const float farthest = std::hypot(std::max(-box.x, box.XMax()), std::max(-box.y, box.YMax()));
    layer.reach = std::max(layer.reach, farthest * layer.scale);
  }
}

std::optional<Scenery> Read(std::string_view name) {
  const std::string path = Concat(kFolder, "/", name, ".json");
  const std::optional<Json> json = Resources::ReadJson(path);
  if (!json) return std::nullopt;

  Scenery scenery;
  JsonReader reader(Resources::DisplayName(path), JsonReader::Unknown::Refuse);
  ReadJson(scenery, *json, reader);
  for (Scenery::Layer& layer : scenery.layers) {
    FindTiles(layer);
    if (layer.tiles.empty() && layer.rows.empty()) reader.Problem(*json, Concat("no picture \"", layer.picture, "\""));
  }
  reader.LogProblems();
  return reader.Ok() ? std::optional(std::move(scenery)) : std::nullopt;
}

// At(0) is called just to have the daylight file read and its problems logged. The substr cuts off
// "scenery/", which Load adds itself.
const AssetCheck check("scenery", [] {
  Daylight::At(0);
  for (const std::string& path : Resources::List(kFolder, ".json")) Scenery::Load(path.substr(kFolder.size() + 1));
});

}  // namespace

void Scenery::Row::Describe(Class<Row>& c) { MEMBERS(y, color); }

// `tiles` and `reach` are not listed, because FindTiles works them out after reading.
void Scenery::Layer::Describe(Class<Layer>& c) {
  MEMBERS(name, picture, rows, at, scale, turn, flip, every, depth, drift, spin, wave, alpha, shows, grade, haze, look,
          front);
}

void Scenery::Spot::Describe(Class<Spot>& c) { MEMBERS(name, effect, at, depth); }

void Scenery::Describe(Class<Scenery>& c) { MEMBERS(layers, spots, horizon, sky, ground, figure, footing); }

const Scenery* Scenery::Load(std::string_view name) {
  // Failures are kept as well, so a broken file is read and logged once. Callers hold pointers
  // into this map, so its entries must stay where they are.
  static NameMap<std::optional<Scenery>> loaded;
  auto known = loaded.find(name);
  if (known == loaded.end()) known = loaded.emplace(name, Read(name)).first;
  return known->second ? &*known->second : nullptr;
}

std::array<Color, 3> Scenery::SkyIn(const Daylight& light) const {
  if (!sky) return light.sky;
  // With the lamps at 0.5, the hour's sky has a share of 0.4; at full lamps a fifth of the place's
  // own sky remains.
  const float share = kNightInOwnSky * light.OpacityOf(Shows::lamps);
  std::array<Color, 3> colors;
  for (size_t i = 0; i < colors.size(); ++i) colors[i] = Lerp((*sky)[i], light.sky[i], share);
  return colors;
}

}  // namespace engine
