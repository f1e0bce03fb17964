#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <span>
#include <vector>

#include "Engine/Animation/Keys.h"
#include "Engine/Core/NameMap.h"
#include "Engine/Describe/JsonReader.h"

// What the readers of clips, animators and rigs share.
namespace engine {

// Seconds. Loops are played cycle by cycle, so none may be next to nothing.
inline constexpr float kShortestAnimation = 0.001f;

// The values of a key as the file has them: [time, value..., ease].
using WrittenKey = Keyframe<std::span<const Json>>;

// Empty, with a problem, unless there are keys and they stand in order between 0 and `length`.
std::vector<WrittenKey> ReadKeys(const Json& track, float length, JsonReader& reader);
// Up to four numbers; a problem unless there are `count`.
Vec4 ReadNumbers(std::span<const Json> values, size_t count, const Json& at, JsonReader& reader);
float ReadNumber(const Json& json, float absent, JsonReader& reader);
// A problem for each member that is not listed, and for anything but an object or nothing.
void AllowOnly(const Json& object, std::initializer_list<std::string_view> members, JsonReader& reader);
// `base` with the members of `own` in place of its own; those that are listed as `merged` are joined one level deeper.
Json TakenOver(Json base, const Json& own, std::initializer_list<std::string_view> merged);

// False, with log lines, when the file is missing or `read` found problems.
bool ReadAssetFile(std::string_view path, const std::function<void(const Json&, JsonReader&)>& read);

// Reads the file at the first call for that name and keeps the outcome, so a broken one is reported once.
template <class T>
const T* LoadOnce(NameMap<std::unique_ptr<T>>& loaded, std::string_view name, std::string_view path) {
  if (const auto known = loaded.find(name); known != loaded.end()) return known->second.get();
  auto thing = std::make_unique<T>();
  thing->name = name.substr(name.rfind('/') + 1);
  if (!ReadAssetFile(path, [&](const Json& json, JsonReader& reader) { thing->ReadJson(json, reader); })) thing.reset();
  return loaded.emplace(name, std::move(thing)).first->second.get();
}

}  // namespace engine
