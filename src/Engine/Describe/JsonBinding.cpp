/*
 * Moves plain values, enums, class tags and node references between Json and the engine's types.
 * The readers convert what they can and hand the rest to reader.Problem; number and vector readers
 * work on the value already there, so what is not given or does not convert stays. The writers
 * give vectors and colours as lists, which are read back by position.
 */
#include "Engine/Describe/JsonBinding.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "Engine/Core/ColorText.h"
#include "Engine/Tree/Node.h"

namespace engine::detail {
namespace {

// There are three outcomes: a converted value is stored, null resets to the type's default without
// a problem, and anything else is reported and leaves `value` as it was.
template <class T>
void Take(T& value, std::optional<T> converted, const Json& json, JsonReader& reader, const char* expected) {
  if (converted) {
    value = std::move(*converted);
  } else if (json.IsNull()) {
    value = {};
  } else {
    reader.Problem(json, Concat("expected ", expected));
  }
}

// From [1, 2], from {"x": 1, "y": 2} or from one number for all. A list needs the first `needed` parts.
void ReadParts(std::initializer_list<std::pair<const char*, float*>> parts, size_t needed, const Json& json,
               JsonReader& reader) {
  const size_t count = json.Items().size();
  if (json.IsText() || json.IsBool() || (json.IsArray() && (count < needed || count > parts.size()))) {
    return reader.Problem(json, Concat("expected a list of ", parts.size(), " numbers"));
  }
  for (const Json::Member& member : json.Members()) {
    const bool known = std::any_of(parts.begin(), parts.end(), [&](auto& part) { return member.name == part.first; });
    if (known || reader.unknown == JsonReader::Unknown::Ignore) continue;
    reader.Problem(member.value, Concat("no part \"", member.name, "\""));
  }
  size_t index = 0;
  for (const auto& [name, part] : parts) {
    // An object gives parts by name; a single number, or null, is read into every part. A part not
    // given keeps its value: a Vec3 of (7, 7, 7) read from [1, 2] becomes (1, 2, 7).
    const Json* given = json.IsObject() ? json.Find(name) : !json.IsArray() ? &json : nullptr;
    if (index < count) given = &json.Items()[index++];
    if (given) ReadPlain(*part, *given, reader);
  }
}

template <class Key>
void CheckOrder(const std::vector<Key>& keys, const Json& json, JsonReader& reader) {
  const auto earlier = [](const Key& a, const Key& b) { return a.time < b.time; };
  if (!std::is_sorted(keys.begin(), keys.end(), earlier)) reader.Problem(json, "the keys must be in order of time");
}

}  // namespace

void ReadPlain(bool& value, const Json& json, JsonReader& reader) {
  Take(value, json.AsBool(), json, reader, "true or false");
}

void ReadPlain(float& value, const Json& json, JsonReader& reader) {
  double wide = value;
  Take(wide, json.AsNumber(), json, reader, "a number");
  // 1e39 is finite as a double but infinite as a float, so it is refused and the old value stays.
  // A value that is already infinite passes.
  if (std::isfinite(wide) && std::isinf(static_cast<float>(wide)))
    return reader.Problem(json, "the number is too large");
  value = static_cast<float>(wide);
}

void ReadPlain(double& value, const Json& json, JsonReader& reader) {
  if (json.Text().find(',') == std::string::npos) return Take(value, json.AsNumber(), json, reader, "a number");
  // A comma, as in "1,5", does not go to reader.Problem: the text is logged, cut to 40 characters,
  // and the value becomes 0.
  LogWarning("Double Error: ", std::string_view(json.Text()).substr(0, 40));
  value = 0;
}

void ReadPlain(std::string& value, const Json& json, JsonReader& reader) {
  Take(value, json.AsText(), json, reader, "a text");
}

void ReadPlain(Vec2& v, const Json& json, JsonReader& reader) {
  ReadParts({{"x", &v.x}, {"y", &v.y}}, 2, json, reader);
}

void ReadPlain(Vec3& v, const Json& json, JsonReader& reader) {
  ReadParts({{"x", &v.x}, {"y", &v.y}, {"z", &v.z}}, 2, json, reader);
}

void ReadPlain(Vec4& v, const Json& json, JsonReader& reader) {
  ReadParts({{"x", &v.x}, {"y", &v.y}, {"z", &v.z}, {"w", &v.w}}, 4, json, reader);
}

void ReadPlain(Rect& r, const Json& json, JsonReader& reader) {
  ReadParts({{"x", &r.x}, {"y", &r.y}, {"width", &r.width}, {"height", &r.height}}, 4, json, reader);
}

void ReadPlain(Color& c, const Json& json, JsonReader& reader) {
  // Three numbers leave alpha alone, but a single number sets all four parts, alpha included.
  if (!json.IsText()) return ReadParts({{"r", &c.r}, {"g", &c.g}, {"b", &c.b}, {"a", &c.a}}, 3, json, reader);
  const auto color = ParseColor(json.Text());
  if (!color) return reader.Problem(json, Concat("no colour \"", json.Text(), "\""));
  c = *color;
}

void ReadPlain(Curve& curve, const Json& json, JsonReader& reader) {
  if (json.IsNumber()) return void(curve = Curve::Constant(static_cast<float>(*json.AsNumber())));
  std::vector<std::vector<float>> rows;
  ReadJson(rows, json, reader);
  // From here the old keys are gone; if a row is refused, the rows before it stay.
  curve.keys.clear();
  for (const auto& row : rows) {
    if (row.size() != 2 && row.size() != 4)
      return reader.Problem(json, "a key is [time, value] or [time, value, in, out]");
    curve.keys.push_back(row.size() == 4 ? Curve::Key{row[0], row[1], row[2], row[3]} : Curve::Key{row[0], row[1]});
  }
  // A key without slopes of its own gets that of the straight line to its neighbour: [0, 0] and
  // [2, 4] give (4 - 0) / (2 - 0) = 2 on the two facing sides. Slopes that a row spells out stay.
  // The first key's inSlope and the last one's outSlope are not touched.
  for (size_t i = 1; i < rows.size(); ++i) {
    Curve::Key &from = curve.keys[i - 1], &to = curve.keys[i];
    // Keys at the same time would divide by zero, so they get 0.
    const float slope = to.time > from.time ? (to.value - from.value) / (to.time - from.time) : 0;
    if (rows[i - 1].size() == 2) from.outSlope = slope;
    if (rows[i].size() == 2) to.inSlope = slope;
  }
  CheckOrder(curve.keys, json, reader);
}

void ReadPlain(Gradient& gradient, const Json& json, JsonReader& reader) {
  gradient.keys.clear();
  if (json.IsText()) return ReadPlain(gradient.keys.emplace_back().color, json, reader);
  std::vector<std::pair<float, Color>> rows;
  ReadJson(rows, json, reader);
  for (const auto& [time, color] : rows) gradient.keys.push_back({time, color});
  CheckOrder(gradient.keys, json, reader);
}

void ReadPlain(Json& value, const Json& json, JsonReader&) { value = json; }

Json WritePlain(bool value) { return value; }
Json WritePlain(float value) { return value; }
Json WritePlain(const std::string& value) { return value; }
// The order must be that of the names in ReadPlain.
Json WritePlain(Vec2 v) { return Json::Array{v.x, v.y}; }
Json WritePlain(Vec3 v) { return Json::Array{v.x, v.y, v.z}; }
Json WritePlain(Vec4 v) { return Json::Array{v.x, v.y, v.z, v.w}; }
Json WritePlain(const Rect& r) { return Json::Array{r.x, r.y, r.width, r.height}; }
Json WritePlain(const Color& c) { return Json::Array{c.r, c.g, c.b, c.a}; }
Json WritePlain(const Json& value) { return value; }

// What "%.15G" gives in the C locale.
Json WritePlain(double value) {
  if (!std::isfinite(value)) return *Json(value).AsText();
  char digits[32];
  // The result is a text, which ReadPlain turns back through AsNumber. With 15 digits, 0.1 + 0.2
  // gives "0.3", and 1e20 gives "1E+20".
  std::string text(digits, std::to_chars(digits, digits + sizeof digits, value, std::chars_format::general, 15).ptr);
  std::replace(text.begin(), text.end(), 'e', 'E');
  return text;
}

Json WritePlain(const Curve& curve) {
  Json::Array keys;
  // All four numbers are written, so reading does not derive the slopes anew.
  for (const auto& key : curve.keys) keys.push_back(Json::Array{key.time, key.value, key.inSlope, key.outSlope});
  return keys;
}

Json WritePlain(const Gradient& gradient) {
  Json::Array keys;
  for (const auto& key : gradient.keys) keys.push_back(Json::Array{key.time, WritePlain(key.color)});
  return keys;
}

// Both bounds are inclusive. The result is 0 for null, for a value that does not convert and for
// one out of range.
int64_t ReadInteger(const Json& json, JsonReader& reader, int64_t lowest, int64_t highest) {
  int64_t value = 0;
  Take(value, json.AsInteger(), json, reader, "a whole number");
  if (value >= lowest && value <= highest) return value;
  reader.Problem(json, "the number is out of range");
  return 0;
}

int ReadEnum(const Json& json, JsonReader& reader, std::span<const EnumEntry> entries, bool flags) {
  if (flags && json.IsArray()) {
    int all = 0;
    for (const Json& item : json.Items()) all |= ReadEnum(item, reader, entries, flags);
    return all;
  }
  // The text "3" counts as the number 3, not as a name.
  const bool byName = json.IsText() && !json.AsInteger();
  using Limits = std::numeric_limits<int>;
  const int number = byName ? 0 : static_cast<int>(ReadInteger(json, reader, Limits::min(), Limits::max()));
  // Flags 1 and 4 combine to 5, which needs no entry of its own, so numbers pass unchecked for
  // flags.
  if (!byName && (flags || reader.unknown == JsonReader::Unknown::Ignore)) return number;

  std::string names;
  for (const EnumEntry& entry : entries) {
    if (byName ? entry.name == json.Text() : entry.value == number) return entry.value;
  }
  for (const EnumEntry& entry : entries) names += Concat(names.empty() ? "" : ", ", entry.name);
  reader.Problem(json, Concat("expected one of ", names));
  return 0;
}

const ClassInfo* ClassToMake(const Json& json, JsonReader& reader, const ClassInfo& declared) {
  const Json* tag = json.Find("$type");
  // Without a tag the declared class is meant, and its own name needs no lookup. `make` is not set
  // for a class that cannot be default constructed, so such a class needs a tag that names a
  // derived one.
  const ClassInfo* info = !tag || tag->Text() == declared.name ? &declared : ClassInfo::Named(tag->Text());
  if (info && info->make && info->IsA(declared)) return info;
  reader.Problem(json, tag ? Concat("\"", tag->Text(), "\" is no kind of ", declared.name) : "\"$type\" is missing");
  return nullptr;
}

Json WriteWithType(const Described& object, const ClassInfo& declared) {
  const ClassInfo* actual = ClassInfo::Of(object);
  // No tag is written here, which ClassToMake reads as the declared class.
  if (!actual || actual == &declared) return declared.Write(ClassInfo::Whole(object));
  // The members are copied at once, because Members refers into a temporary that ends with this
  // statement.
  Json::Object members = actual->Write(ClassInfo::Whole(object)).Members();
  members.insert(members.begin(), {"$type", actual->name});
  return members;
}

Object* ReadReference(const Json& json, JsonReader& reader, const std::type_info& wanted, bool (*fits)(Object&)) {
  if (json.IsNull()) return nullptr;
  const std::string& path = json.Text();
  // Tries the scope, then each parent in turn, so the nearest match wins. A path that starts with
  // '.' is tried from the scope only. A value that is no text has an empty path and goes straight
  // to the problem.
  for (const Node* from = reader.scope; from && !path.empty(); from = path[0] == '.' ? nullptr : from->Parent()) {
    Node* node = from->Find(path);
    if (!node) continue;
    if (fits(*node)) return node;
    // The node itself came first, now its components in order. If none fits, the search goes on
    // from the parent.
    for (const auto& component : node->Components()) {
      if (fits(*component)) return component.get();
    }
  }
  reader.Problem(json, Concat("no ", TypeName(wanted), " at \"", path, "\""));
  return nullptr;
}

}  // namespace engine::detail
