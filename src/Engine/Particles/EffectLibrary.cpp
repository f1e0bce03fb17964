/*
 * Turns JSON descriptions of effects into finished Effect objects and keeps them. AddFile indexes
 * descriptions by name without building anything; Get builds an effect at its first request
 * through an EffectReader and stores the result, even a null one. The reader walks the "like"
 * chain from the most basic effect to the requested one, so that later links override earlier
 * ones, then collects the layers and goes down into effects named by "use". Problems gather in one
 * JsonReader, and a single one makes the whole effect null.
 */
#include "Engine/Particles/EffectLibrary.h"

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Particles/LayerReader.h"
#include "Engine/Sound/SoundClip.h"

namespace engine {

namespace {

constexpr int kDeepest = 8;
constexpr size_t kMostLayers = 256;

// A name that is there already is overwritten, so callers go from the most general source to the
// most specific.
void TakeNames(EffectNames::Map& names, const Json& json) {
  for (const auto& [name, value] : json.Members()) names[name] = value.Text();
}

// A used effect's layer, as it lies in the effect that uses it.
void Embed(EffectLayer& layer, const EffectLayer& use, float scale) {
  layer.atTarget |= use.atTarget;
  // With a scale of 2, a use at (5, 0) and a layer at (10, 0), the layer ends up at (25, 0).
  // Nested uses are embedded from the inside out, so their scales multiply. Delays add up
  // unscaled.
  layer.at = use.at + layer.at * scale;
  layer.delay += use.delay;
  for (float& size : layer.size.values) size *= scale;
  layer.area *= scale;
  layer.around = layer.around * scale;
  layer.speed = layer.speed * scale;
  layer.gravity *= scale;
  layer.sides *= scale;
}

}  // namespace

// Puts one effect together and notes all that is wrong with it.
class EffectReader {
 public:
  using Entry = EffectLibrary::Entry;

  explicit EffectReader(const EffectLibrary& library) : library(library) {}

  std::unique_ptr<Effect> Read(std::string_view name, const Entry& entry) {
    auto effect = std::make_unique<Effect>();
    effect->name = name;
    const JsonReader::Step step(reader, name);
    EffectNames::Map colors;
    for (const Entry* link : Chain(entry)) {
      ReadHead(*effect, *link);
      // Colours of a whole file count as lent ones, so an effect's own "colors" still override
      // them in AddLayers.
      TakeNames(colors, link->file->json["colors"]);
    }
    AddLayers(effect->layers, entry, colors, 0);
    reader.LogProblems();
    return reader.Ok() ? std::move(effect) : nullptr;
  }

 private:
  const Entry* Named(const Json& name, const Entry& from) {
    const auto found = library.entries.find(name.Text());
    if (found != library.entries.end()) return &found->second;
    Problem(from, name, Concat("no effect \"", name.Text(), "\""));
    return nullptr;
  }

  void Problem(const Entry& entry, const Json& at, std::string_view message) {
    reader.source = entry.file->source;
    reader.Problem(at, message);
  }

  // The effect and those that it is like, the most basic first.
  std::vector<const Entry*> Chain(const Entry& entry) {
    std::vector<const Entry*> chain{&entry};
    // Each base goes to the front, where the next round looks for its own "like". A circle would
    // go on for ever, so it is reported when nine links are in the chain and the foremost still
    // names a base.
    while (const Json* like = chain.front()->json->Find("like")) {
      if (chain.size() > kDeepest) Problem(entry, *entry.json, "is like itself");
      const Entry* base = reader.Ok() ? Named(*like, *chain.front()) : nullptr;
      if (!base) break;
      chain.insert(chain.begin(), base);
    }
    return chain;
  }

  void ReadHead(Effect& effect, const Entry& entry) {
    reader.source = entry.file->source;
    if (!entry.json->IsObject()) reader.Problem(*entry.json, "expected an object");
    for (const auto& [name, value] : entry.json->Members()) {
      const JsonReader::Step step(reader, name);
      // ReadOneOf stores the values of the effect itself. The names after it are let through
      // because Chain, Read and AddLayers deal with them.
      const bool known = ReadOneOf(name, value, reader, "loop", effect.loop, "warm", effect.warm, "width", effect.width,
                                   "slot", effect.slot, "sound", effect.sound, "shake", effect.shake) ||
                         name == "like" || (name == "layers" && value.IsArray()) ||
                         ((name == "colors" || name == "parts") && value.IsObject());
      if (!known) reader.Problem(value, "is no field of an effect");
    }
  }

  // An effect without colours of its own takes those that are lent to it.
  void AddLayers(std::vector<EffectLayer>& layers, const Entry& entry, const EffectNames::Map& lent, int depth) {
    const std::vector<const Entry*> chain = Chain(entry);
    EffectNames names{.colors = lent};
    for (const Entry* link : chain) {
      TakeNames(names.colors, (*link->json)["colors"]);
      TakeNames(names.parts, (*link->json)["parts"]);
    }
    // The names of the whole chain are gathered before the first layer is read, so an effect can
    // recolour the layers it inherits. Layers add up instead of replacing each other, the base's
    // first.
    for (const Entry* link : chain) {
      for (const Json& json : (*link->json)["layers"].Items()) {
        // Depth stops an effect that uses itself; the number of layers stops descriptions that
        // branch too widely.
        if (depth > kDeepest || layers.size() > kMostLayers) Problem(*link, json, "uses itself, or far too much");
        if (!reader.Ok()) return;
        // Set anew for each layer, since a used effect read in the round before may have left the
        // source at another file.
        reader.source = link->file->source;
        const EffectLayer layer = ReadLayer(json, names, reader);
        if (!json.Find("use")) {
          layers.push_back(layer);
        } else if (const Entry* used = Named(json["use"], *link)) {
          // Marks where the used effect's layers begin, so that Embed leaves the earlier ones
          // alone. Colours are lent to that effect, parts are not.
          const size_t first = layers.size();
          AddLayers(layers, *used, names.colors, depth + 1);
          for (size_t i = first; i < layers.size(); ++i) Embed(layers[i], layer, json["scale"].AsNumber().value_or(1));
        }
      }
    }
  }

  const EffectLibrary& library;
  JsonReader reader;
};

void EffectLibrary::Check() {
  for (const auto& [name, entry] : entries) {
    // Get adds to `made` and leaves `entries` as it is, so this loop stays valid.
    Get(name);
    const Json& sound = (*entry.json)["sound"];
    const std::string problem = SoundClip::ProblemOfEffect(sound.Text());
    if (!problem.empty()) LogError(entry.file->source, ":", sound.Line(), ": ", name, ": ", problem);
  }
}

static const AssetCheck check("effects", [] { EffectLibrary::OfResources().Check(); });

EffectLibrary& EffectLibrary::OfResources() {
  static EffectLibrary library = [] {
    EffectLibrary all;
    for (const std::string& path : Resources::List("effects", ".json")) {
      const std::string file = path + ".json";
      if (std::optional<Json> json = Resources::ReadJson(file))
        all.AddFile(Resources::DisplayName(file), *std::move(json));
    }
    return all;
  }();
  return library;
}

void EffectLibrary::AddFile(std::string source, Json json) {
  // Entries point to the file and into its Json. A deque keeps its elements in place when more are
  // appended; a vector would move them.
  const File& file = files.emplace_back(File{std::move(source), std::move(json)});
  if (!file.json["effects"].IsObject()) LogError(file.source, ":1: expected an object \"effects\"");
  for (const auto& [name, effect] : file.json["effects"].Members()) {
    // The first description of a name stays; a later one is logged and dropped.
    if (!entries.try_emplace(name, Entry{&file, &effect}).second) {
      LogError(file.source, ":", effect.Line(), ": there is an effect \"", name, "\" already");
    }
  }
}

const Effect* EffectLibrary::Get(std::string_view name) {
  if (const auto known = made.find(name); known != made.end()) return known->second.get();
  const auto entry = entries.find(name);
  if (entry == entries.end()) LogWarning("No effect \"", name, "\"");
  std::unique_ptr<Effect> effect = entry == entries.end() ? nullptr : EffectReader(*this).Read(name, entry->second);
  // A null is stored too, so a second request neither builds nor logs again. Callers get the
  // address of the Effect, not of the map's slot, so it holds while the map grows.
  return made.emplace(name, std::move(effect)).first->second.get();
}

std::vector<std::string> EffectLibrary::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, entry] : entries) names.push_back(name);
  std::ranges::sort(names);
  return names;
}

const Effect* Effect::Load(std::string_view name) { return EffectLibrary::OfResources().Get(name); }

std::vector<std::string> Effect::Names() { return EffectLibrary::OfResources().Names(); }

}  // namespace engine
