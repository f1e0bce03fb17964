/*
 * Turns parsed JSON into keys and numbers and lays one object over another. Mistakes go to the
 * JsonReader while reading goes on with a fallback value, so one run can report several;
 * ReadAssetFile logs them at the end and returns whether there were none.
 */
#include "Engine/Animation/KeyReading.h"

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Enum.h"
#include "Engine/Core/Log.h"

namespace engine {

// The keys' values are views into `track`, which must outlive them. A bad key ends the loop early,
// and the count below then turns the whole track down with one problem.
std::vector<WrittenKey> ReadKeys(const Json& track, float length, JsonReader& reader) {
  std::vector<WrittenKey> keys;
  for (const Json& key : track.Items()) {
    const std::span<const Json> items = key.Items();
    if (items.size() < 2 || !items[0].IsNumber()) break;
    WrittenKey read{ReadNumber(items[0], 0, reader), items.subspan(1)};
    if (read.time < 0 || read.time > length || (!keys.empty() && read.time <= keys.back().time)) break;
    // A lone value is never taken for an ease: [0.5, "hold"] keeps "hold" as its value, while
    // [0.5, 3, "hold"] holds 3.
    if (const auto ease = ParseEnum<KeyEase>(items.back().Text()); ease && read.value.size() > 1) {
      read.ease = *ease;
      read.value = read.value.first(read.value.size() - 1);
    }
    keys.push_back(read);
  }
  if (!keys.empty() && keys.size() == track.Items().size()) return keys;
  reader.Problem(track, "keys are [time, value, ease], in order of time and within the length");
  return {};
}

Vec4 ReadNumbers(std::span<const Json> values, size_t count, const Json& at, JsonReader& reader) {
  Vec4 numbers{0};
  if (values.size() != count) {
    reader.Problem(at,
                   Concat("expected ", count, " numbers, and no other ease than smooth, linear, in, out, back, hold"));
    return numbers;
  }
  for (size_t i = 0; i < count; ++i) numbers[static_cast<int>(i)] = ReadNumber(values[i], 0, reader);
  return numbers;
}

float ReadNumber(const Json& json, float absent, JsonReader& reader) {
  if (json.IsNull()) return absent;
  if (json.IsNumber() && std::abs(*json.AsNumber()) < 1e9) return static_cast<float>(*json.AsNumber());
  reader.Problem(json, "expected a number");
  return absent;
}

void AllowOnly(const Json& object, std::initializer_list<std::string_view> members, JsonReader& reader) {
  if (!object.IsObject() && !object.IsNull()) return reader.Problem(object, "expected an object");
  for (const auto& [name, value] : object.Members()) {
    if (std::find(members.begin(), members.end(), name) != members.end()) continue;
    reader.Problem(value, Concat("unknown member \"", name, "\""));
  }
}

// Joined members get no list of their own, so below that level they are replaced whole: a bone
// given again with only "y" loses the "x" it had in `base`, while bones that `own` leaves out
// stay.
Json TakenOver(Json base, const Json& own, std::initializer_list<std::string_view> merged) {
  for (const auto& [name, value] : own.Members()) {
    const bool joined = std::find(merged.begin(), merged.end(), name) != merged.end() && base.Find(name);
    base.Set(name, joined ? TakenOver(base[name], value, {}) : value);
  }
  return base;
}

bool ReadAssetFile(std::string_view path, const std::function<void(const Json&, JsonReader&)>& read) {
  const auto json = Resources::ReadJson(path);
  if (!json) return false;
  JsonReader reader(Resources::DisplayName(path), JsonReader::Unknown::Refuse);
  read(*json, reader);
  reader.LogProblems();
  return reader.Ok();
}

}  // namespace engine
