/*
 * Reads a clip's JSON into tracks and calls, and checks what can be known without a scene, such as
 * whether a keyed class and field exist. ReadJson settles the length first, because keys, events
 * and glides are measured against it; then it reads the tracks and the calls and sorts the calls
 * by time. A track or call found faulty is reported and left out while the rest is still read.
 * Which nodes a clip really meets is left to ClipBindings.
 */
#include "Engine/Animation/Clip.h"

#include "Engine/Animation/KeyReading.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Describe/JsonBinding.h"

namespace engine {
namespace {

using enum Clip::Kind;

// "path:rest" or just "rest".
std::pair<std::string_view, std::string_view> SplitPath(std::string_view text) {
  // Only the first colon splits: "arm/hand:position.x" gives "arm/hand" and "position.x". Without
  // one the path is empty, which means the player's own node. Both results are views into the
  // given text.
  const size_t colon = text.find(':');
  if (colon == text.npos) return {{}, text};
  return {text.substr(0, colon), text.substr(colon + 1)};
}

// Takes ".x" or ".a" off the end, and gives that number's place.
std::optional<int> TakeAxis(std::string_view& target) {
  if (target.size() < 3 || target[target.size() - 2] != '.') return {};
  const size_t place = std::string_view("xyzwrgba").find(target.back());
  if (place == target.npos) return {};
  target.remove_suffix(2);
  // The letters xyzw and rgba share the places 0 to 3: y stands at 1, and a at 7, which gives 7 %
  // 4 = 3.
  return static_cast<int>(place % 4);
}

// The types are compared exactly, and one that is not listed becomes Other, which switches instead
// of gliding. ClipBindings copies Floats as raw memory, so a type listed under it must consist of
// just that many floats in a row.
std::pair<Clip::Kind, int> KindOf(const std::type_info& type) {
  if (type == typeid(bool)) return {Bool, 1};
  if (type == typeid(int)) return {Int, 1};
  if (type == typeid(float)) return {Floats, 1};
  if (type == typeid(Vec2)) return {Floats, 2};
  if (type == typeid(Vec3)) return {Floats, 3};
  if (type == typeid(Vec4) || type == typeid(Color) || type == typeid(Rect)) return {Floats, 4};
  return {Other, 1};
}

// Path and axis are already off the target here. A name without a dot belongs to the node itself
// and leaves the owner null; otherwise the first dot parts the class from its field.
void ReadTarget(Clip::Track& track, std::string_view target, const Json& at, JsonReader& reader) {
  const size_t dot = target.find('.');
  if (dot == target.npos) {
    static constexpr std::pair<std::string_view, Clip::Kind> kOfNodes[] = {
        {"position", Position}, {"offset", Offset}, {"rotation", Rotation}, {"scale", Scale}, {"active", Active}};
    for (const auto& [name, kind] : kOfNodes) {
      if (name != target) continue;
      track.kind = kind;
      track.size = kind == Active ? 1 : 3;
      return;
    }
    return reader.Problem(at, "a node has position, offset, rotation, scale, active");
  }
  track.owner = ClassInfo::Named(target.substr(0, dot));
  track.field = target.substr(dot + 1);
  const FieldInfo* field = track.owner ? track.owner->FindField(track.field) : nullptr;
  if (!field || !field->ops) return reader.Problem(at, "no such class and field");
  std::tie(track.kind, track.size) = KindOf(field->ops->type);
}

// One number stands for a whole scale and for a turn about z; fewer numbers than the field has leave the rest alone.
void ChooseNumbers(Clip::Track& track, std::optional<int> axis, std::span<const Json> example) {
  // The first key alone decides for the whole track. A named axis keys just that number, a lone 90
  // for a rotation keys only z, a lone 2 for a scale keys all three, and [1, 2] for a position
  // keys x and y and leaves z alone.
  const bool single = example.size() == 1;
  track.first = axis.value_or(single && track.kind == Rotation ? 2 : 0);
  track.count = axis || (single && track.kind == Rotation) ? 1 : single ? track.size : static_cast<int>(example.size());
}

Keyframe<Vec4> ReadNumberKey(const Clip::Track& track, const WrittenKey& key, const Json& at, JsonReader& reader) {
  const Json& first = key.value[0];
  if (track.kind == Bool || track.kind == Active) {
    if (!first.AsBool()) reader.Problem(first, "expected true or false");
    // True is 1 and false is 0. The ease is always hold, whatever the key says, so that no values
    // between the two arise.
    return {key.time, Vec4(first.AsBool().value_or(false)), KeyEase::hold};
  }
  // A text counts as a color only where all four numbers are keyed.
  if (key.value.size() == 1 && first.IsText() && track.count == 4) {
    Color color;
    ReadJson(color, first, reader);
    return {key.time, {color.r, color.g, color.b, color.a}, key.ease};
  }
  // The number is spread over all four places, so a track that keys three of them finds it in
  // each: a scale of 2 gives 2, 2, 2.
  if (key.value.size() == 1) return {key.time, Vec4(ReadNumber(first, 0, reader)), key.ease};
  return {key.time, ReadNumbers(key.value, track.count, at, reader), key.ease};
}

// A class without a maker gives no spare object, and then the values go in untried. What is read
// into the spare is thrown away; the track keeps the JSON, which ClipBindings reads again at each
// switch.
void ReadSwitches(Clip::Track& track, std::span<const WrittenKey> keys, JsonReader& reader) {
  // Tried on a spare object, so that a wrong picture or name is found now and not in the middle of a scene.
  const auto spare = track.owner->make ? track.owner->make() : nullptr;
  const FieldInfo& field = *track.owner->FindField(track.field);
  for (const WrittenKey& key : keys) {
    if (spare) field.ops->read(field.In(ClassInfo::Whole(*spare)), key.value[0], reader);
    track.switches.push_back({key.time, key.value[0]});
  }
}

void ReadTrack(Clip& clip, std::string_view name, const Json& json, JsonReader& reader) {
  auto [path, target] = SplitPath(name);
  const std::optional<int> axis = TakeAxis(target);
  Clip::Track track{std::string(path)};
  // The reader gathers problems for the whole file, so only a rise in their number shows that this
  // track is at fault. The keys are read even after a bad target, so that both get reported.
  const size_t problems = reader.Problems().size();
  ReadTarget(track, target, json, reader);
  const std::vector<WrittenKey> keys = ReadKeys(json, clip.length, reader);
  if (reader.Problems().size() > problems) return;

  if (track.kind == Other) {
    ReadSwitches(track, keys, reader);
  } else {
    ChooseNumbers(track, axis, keys[0].value);
    // Catches an axis that the field lacks: "position.w" has first 3 and count 1, and 4 is more
    // than 3.
    if (track.first + track.count > track.size) return reader.Problem(json, "keys more numbers than there are");
    std::vector<Keyframe<Vec4>> numbers;
    for (const WrittenKey& key : keys) numbers.push_back(ReadNumberKey(track, key, json, reader));
    track.numbers = Glide<Vec4>(numbers, clip.length, clip.loops);
  }
  clip.tracks.push_back(std::move(track));
}

void ReadCall(Clip& clip, const Json& json, JsonReader& reader) {
  const std::span<const Json> items = json.Items();
  const float time = items.empty() ? -1 : ReadNumber(items[0], -1, reader);
  if (items.size() < 2 || !items[1].IsText() || time < 0 || time > clip.length) {
    return reader.Problem(json, "an event is [time, method, arguments], within the length");
  }
  const auto [path, method] = SplitPath(items[1].Text());
  Clip::Call call{time, std::string(path), std::string(method)};
  for (const Json& item : items.subspan(2)) {
    // Integer is asked before number, so that 3 stays an integer and only something like 3.5 takes
    // the next branch. What is neither a bool nor a number is passed as text.
    call.arguments.push_back(item.IsBool()      ? Value(*item.AsBool())
                             : item.IsInteger() ? Value(*item.AsInteger())
                             : item.IsNumber()  ? Value(*item.AsNumber())
                                                : Value(item.Text()));
  }
  clip.calls.push_back(std::move(call));
}

// A clip that names no length ends with its last key or event.
float LastMoment(const Json& json) {
  // Starting here gives a clip without keys or events a length, too.
  double last = kShortestAnimation;
  const auto reach = [&last](const Json& list) {
    for (const Json& key : list.Items()) {
      if (!key.Items().empty()) last = std::max(last, key.Items()[0].AsNumber().value_or(0));
    }
  };
  for (const auto& [name, keys] : json["keys"].Members()) reach(keys);
  reach(json["events"]);
  // The cap keeps a huge time within the range of a float.
  return static_cast<float>(std::min(last, 1e9));
}

const AssetCheck checkClips("clips", [] {
  for (const std::string& path : Resources::List("", ".clip")) Clip::Load(path);
});

}  // namespace

void Clip::ReadJson(const Json& json, JsonReader& reader) {
  AllowOnly(json, {"length", "loop", "keys", "events"}, reader);
  // With keys up to 0.5 and an event at 0.8, a clip that names no length gets 0.8, unless
  // kShortestAnimation is longer.
  length = std::max(kShortestAnimation, ReadNumber(json["length"], LastMoment(json), reader));
  loops = json["loop"].AsBool().value_or(false);
  for (const auto& [target, keys] : json["keys"].Members()) {
    const JsonReader::Step step(reader, target);
    ReadTrack(*this, target, keys, reader);
  }
  for (const Json& event : json["events"].Items()) ReadCall(*this, event, reader);
  // Stable, so that calls at the same time are made in the order in which they are written.
  std::stable_sort(calls.begin(), calls.end(), [](const Call& a, const Call& b) { return a.time < b.time; });
}

const Clip* Clip::Load(std::string_view path) {
  // ClipBindings knows a clip by its address, so players must be handed the stored object and not
  // a copy.
  static NameMap<std::unique_ptr<Clip>> loaded;
  return LoadOnce(loaded, path, Concat(path, ".clip"));
}

}  // namespace engine
