/*
 * Reads one layer of an effect from JSON into an EffectLayer. Each member goes first to ReadPlain,
 * which stores values directly, and then to ReadWord, which handles those that choose among words
 * or set several fields. Colours and parts follow after that loop because they have defaults that
 * must pass through the effect's names, and Fault checks the finished layer last. Problems are
 * noted in the shared JsonReader and reading goes on with a usable value.
 */
#include "Engine/Particles/LayerReader.h"

#include <span>

#include "Engine/Core/ColorText.h"
#include "Engine/Draw/Sprite.h"

namespace engine {

namespace {

// One value stands for a list of one.
std::span<const Json> Listed(const Json& json) {
  // An empty list also comes out as one item, the list itself, so the result has at least one
  // element. It is a view: the Json must outlive it.
  return json.Items().empty() ? std::span(&json, 1) : std::span(json.Items());
}

}  // namespace

// This and the next specialization must stand before ReadPlain, whose calls to ReadOneOf need
// them.
template <>
struct JsonFormat<Spread> {
  static void Read(Spread& spread, const Json& json, JsonReader& reader) {
    Vec2 ends{};
    ReadJson(ends, json, reader);
    spread = {ends.x, ends.y};
  }
};

template <>
struct JsonFormat<OverLife<float>> {
  static void Read(OverLife<float>& field, const Json& json, JsonReader& reader) {
    // Drops the default value. Listed gives at least one item, which keeps OverLife from being
    // empty.
    field.values.clear();
    for (const Json& item : Listed(json)) ReadJson(field.values.emplace_back(), item, reader);
  }
};

namespace {

constexpr int kMostAtOnce = 2000;
// In seconds, as is `every`.
constexpr double kShortestRepeat = 0.01;

class LayerReader {
 public:
  LayerReader(const EffectNames& names, JsonReader& reader) : names(names), reader(reader) {}

  EffectLayer Read(const Json& json) {
    if (!json.IsObject()) reader.Problem(json, "a layer is an object");
    for (const auto& [name, value] : json.Members()) {
      const JsonReader::Step step(reader, name);
      if (!ReadPlain(name, value) && !ReadWord(name, value)) reader.Problem(value, "is no field of a layer");
    }
    // A layer that uses another effect serves Embed just for its place and delay, so it needs no
    // colours or parts and is not checked by Fault.
    if (json.Find("use")) return layer;

    layer.color = ReadColors(json, "color", "main");
    layer.core = ReadColors(json, "core", "light");
    // Kept in a variable because Listed returns a view of it.
    const Json usualPart("dot");
    for (const Json& part : Listed(json.Find("part") ? json["part"] : usualPart)) layer.parts.push_back(ReadPart(part));
    // Runs after everything is read, since some rules compare several fields.
    if (const char* fault = Fault()) reader.Problem(json, fault);
    return layer;
  }

 private:
  bool ReadPlain(std::string_view name, const Json& value) {
    const auto oneOf = [&](auto&&... pairs) { return ReadOneOf(name, value, reader, pairs...); };
    EffectLayer& l = layer;
    return oneOf("delay", l.delay, "count", l.count, "apart", l.apart, "every", l.every, "rate", l.rate, "for",
                 l.lasts) ||
           oneOf("life", l.life, "area", l.area, "around", l.around, "sides", l.sides, "row", l.row, "edge", l.edge) ||
           oneOf("angle", l.angle, "speed", l.speed, "turn", l.turn, "spin", l.spin, "flip", l.flip, "vary", l.vary) ||
           oneOf("gravity", l.gravity, "drag", l.drag, "sway", l.sway, "orbit", l.orbit, "home", l.home) ||
           oneOf("along", l.along, "size", l.size, "stretch", l.stretch, "thick", l.thick, "reach", l.reach) ||
           oneOf("behind", l.behind, "flat", l.flat, "glow", l.glow, "wide", l.wide) ||
           oneOf("tile", l.tile, "jag", l.jag, "sag", l.sag, "flow", l.flow);
  }

  bool ReadWord(std::string_view name, const Json& value) {
    using Kind = EffectLayer::Kind;
    if (name == "at") {
      // "target" leaves `at` at its default; anything else is read as a position.
      layer.atTarget = value.Text() == "target";
      if (!layer.atTarget) ReadJson(layer.at, value, reader);
    } else if (name == "ease") {
      // The words stand in the order of the enum, because their index is cast to it. The same goes
      // for "stay".
      layer.ease = static_cast<EffectLayer::Ease>(Choice(value, {"linear", "in", "out", "snap"}));
    } else if (name == "stay") {
      // Stay::No comes first in the enum but has no word, hence the 1: "fade" is index 1 and
      // becomes 2, Stay::Fade.
      layer.stay = static_cast<EffectLayer::Stay>(1 + Choice(value, {"grow", "fade"}));
    } else if (name == "on") {
      layer.onStop = Choice(value, {"start", "stop"}) == 1;
    } else if (name == "ring") {
      // False leaves the kind alone. "ring", "beam", "trail" and "flash" set the same field, so
      // the one read last decides.
      if (value.AsBool() == true) layer.kind = Kind::Ring;
    } else if (name == "beam") {
      layer.kind = Kind::Beam;
      layer.acrossWidth = Choice(value, {"target", "width"}) == 1;
    } else if (name == "trail") {
      layer.kind = Kind::Trail;
      ReadJson(layer.trailSeconds, value, reader);
    } else if (name == "flash") {
      layer.kind = Choice(value, {"figure", "screen"}) == 1 ? Kind::FlashScreen : Kind::FlashFigure;
    } else {
      // Accepted but not read here: Read takes the colours and parts, EffectReader takes "use" and
      // "scale".
      return name == "color" || name == "core" || name == "part" || name == "use" || name == "scale";
    }
    return true;
  }

  // Returns the index of the word. After a problem it returns 0, so that callers can still cast
  // the result.
  int Choice(const Json& value, std::initializer_list<std::string_view> words) {
    const auto found = std::ranges::find(words, value.Text());
    if (found != words.end()) return static_cast<int>(found - words.begin());
    std::string message = "expected one of:";
    for (const std::string_view word : words) message += Concat(" ", word);
    reader.Problem(value, message);
    return 0;
  }

  // Looks up once and does not follow a chain of names. An unknown name stands for itself, so a
  // colour or part can also be written directly. The result may point into the map or into `name`.
  static std::string_view Meant(const EffectNames::Map& map, std::string_view name) {
    const auto found = map.find(name);
    return found == map.end() ? name : found->second;
  }

  // "main 40" is the effect's main colour, 40 % opaque.
  OverLife<Color> ReadColors(const Json& json, std::string_view field, const char* usual) {
    const Json fallback(usual);
    OverLife<Color> colors;
    for (const Json& item : Listed(json.Find(field) ? json[field] : fallback)) {
      const std::string& text = item.Text();
      const size_t gap = text.find(' ');
      const std::string_view name = Meant(names.colors, std::string_view(text).substr(0, gap));
      const std::optional<Color> color = ParseColor(name);
      // "main 40" splits at the space into the name "main" and 40, which gives an alpha of 0.4.
      // Without a space it is 100.
      const std::optional<double> percent = gap == text.npos ? 100 : Json(text.substr(gap + 1)).AsNumber();
      // Shows the whole text when the colour was found and the percentage is at fault, otherwise
      // the name as looked up.
      if (!color || !percent) reader.Problem(json, Concat("no colour \"", color ? text : name, "\""));
      // Something is added even after a problem, so the list does not end up empty.
      colors.values.push_back(color.value_or(kWhite).WithAlpha(static_cast<float>(percent.value_or(0) / 100)));
    }
    return colors;
  }

  EffectLayer::Part ReadPart(const Json& json) {
    const std::string_view name = Meant(names.parts, json.Text());
    if (name == "given") return {.ownColors = true, .given = true};
    // A slash marks a full sprite name with its own colours. "dot" has none and becomes
    // "effect/dot", a drawing to be coloured.
    const bool ownColors = name.find('/') != name.npos;
    const Sprite* sprite = Sprite::Find(Concat(ownColors ? "" : "effect/", name));
    if (!sprite) reader.Problem(json, Concat("no part \"", name, "\""));
    return {sprite, ownColors};
  }

  // Returns the first broken rule, or null. The numbers in the texts must match the constants
  // above.
  const char* Fault() const {
    if (!(layer.life.low > 0 && layer.life.high >= layer.life.low)) return "life must be above 0, the shorter first";
    if (layer.count < 1 || layer.count > kMostAtOnce) return "count must be from 1 to 2000";
    if (layer.delay < 0 || layer.apart < 0 || layer.lasts < 0 || layer.rate.value_or(0) < 0)
      return "a time is negative";
    // Zero means no repetition and passes; a negative value is caught here as well.
    if (layer.every != 0 && layer.every < kShortestRepeat) return "every is too short; use rate";
    // Beam divides by the tile and advances by it.
    if (layer.tile < 1) return "tile must be at least 1";
    if (std::ranges::min(layer.stretch.values) <= 0) return "stretch must be above 0";
    // A rate without "for" is endless, because `lasts` is infinite by default.
    if (layer.onStop && layer.IsEndless()) return "what comes at the stop must end by itself";
    if (layer.stay != EffectLayer::Stay::No && (layer.rate || layer.every > 0)) return "what stays comes only once";
    return nullptr;
  }

  const EffectNames& names;
  JsonReader& reader;
  EffectLayer layer;
};

}  // namespace

EffectLayer ReadLayer(const Json& json, const EffectNames& names, JsonReader& reader) {
  // A new reader for each layer, so that no field carries over from the one before.
  return LayerReader(names, reader).Read(json);
}

}  // namespace engine
