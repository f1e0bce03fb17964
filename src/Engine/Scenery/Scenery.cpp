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
  while (const Sprite* tile = Sprite::Find(Concat(layer.picture, "@", layer.tiles.size()))) {
    layer.tiles.push_back(tile);
    const Rect box = tile->DrawnAboutPivot();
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

const AssetCheck check("scenery", [] {
  Daylight::At(0);
  for (const std::string& path : Resources::List(kFolder, ".json")) Scenery::Load(path.substr(kFolder.size() + 1));
});

}  // namespace

void Scenery::Row::Describe(Class<Row>& c) {
  c.Field("y", &Row::y);
  c.Field("color", &Row::color);
}

void Scenery::Layer::Describe(Class<Layer>& c) {
  c.Field("name", &Layer::name);
  c.Field("picture", &Layer::picture);
  c.Field("rows", &Layer::rows);
  c.Field("at", &Layer::at);
  c.Field("scale", &Layer::scale);
  c.Field("turn", &Layer::turn);
  c.Field("flip", &Layer::flip);
  c.Field("every", &Layer::every);
  c.Field("depth", &Layer::depth);
  c.Field("drift", &Layer::drift);
  c.Field("spin", &Layer::spin);
  c.Field("wave", &Layer::wave);
  c.Field("alpha", &Layer::alpha);
  c.Field("shows", &Layer::shows);
  c.Field("grade", &Layer::grade);
  c.Field("haze", &Layer::haze);
  c.Field("look", &Layer::look);
  c.Field("front", &Layer::front);
}

void Scenery::Spot::Describe(Class<Spot>& c) {
  c.Field("name", &Spot::name);
  c.Field("effect", &Spot::effect);
  c.Field("at", &Spot::at);
  c.Field("depth", &Spot::depth);
}

void Scenery::Describe(Class<Scenery>& c) {
  c.Field("layers", &Scenery::layers);
  c.Field("spots", &Scenery::spots);
  c.Field("horizon", &Scenery::horizon);
  c.Field("sky", &Scenery::sky);
  c.Field("ground", &Scenery::ground);
  c.Field("figure", &Scenery::figure);
}

const Scenery* Scenery::Load(std::string_view name) {
  static NameMap<std::optional<Scenery>> loaded;
  auto known = loaded.find(name);
  if (known == loaded.end()) known = loaded.emplace(name, Read(name)).first;
  return known->second ? &*known->second : nullptr;
}

std::array<Color, 3> Scenery::SkyIn(const Daylight& light) const {
  if (!sky) return light.sky;
  const float share = kNightInOwnSky * light.OpacityOf(Shows::lamps);
  std::array<Color, 3> colors;
  for (size_t i = 0; i < colors.size(); ++i) colors[i] = Lerp((*sky)[i], light.sky[i], share);
  return colors;
}

}  // namespace engine
