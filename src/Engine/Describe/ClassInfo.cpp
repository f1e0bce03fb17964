/*
 * Keeps the table of registered classes and uses their descriptions to read objects from JSON,
 * write them and copy them field by field. RegisterClass stores only a function for each class,
 * and a look-up calls it to get the description. Fields, events, methods and hooks are found by
 * byte offsets from the start of the whole object; Inherit takes over those of a base with the
 * offsets shifted. Read passes each JSON member through ReadMember to the field's setter or
 * TypeOps, and FinishReading then runs the hooks and the validators.
 */
#include "Engine/Describe/ClassInfo.h"

#include <cxxabi.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <typeindex>
#include <unordered_map>

#include "Engine/Core/Log.h"
#include "Engine/Describe/JsonReader.h"
#include "Engine/Describe/RegisteredClasses.h"

namespace engine {
namespace {

// Holds functions, not descriptions: a class is described when it is first needed, not when the program starts.
struct Registry {
  using Describer = const ClassInfo& (*)();
  // The keys do not own their text, so a registered name must outlive the registry.
  std::unordered_map<std::string_view, Describer> byName;
  std::unordered_map<std::type_index, Describer> byType;
};

// Made at the first call, so a class may register itself while static objects are still being set
// up.
Registry& Classes() {
  static Registry registry;
  return registry;
}

template <class Map, class Key>
const ClassInfo* Look(const Map& map, const Key& key) {
  const auto found = map.find(key);
  return found == map.end() ? nullptr : &found->second();
}

template <class Items, class Test>
auto* First(const Items& items, Test test) {
  const auto found = std::find_if(items.begin(), items.end(), test);
  return found == items.end() ? nullptr : &*found;
}

template <class Items>
void AppendShifted(Items& to, const Items& from, std::ptrdiff_t offset) {
  // Shifts the copy, not the base's own entry: a field at 8 in a base that lies 16 bytes into the
  // class ends up at 24.
  for (const auto& item : from) to.emplace_back(item).offset += offset;
}

void CheckRange(const FieldInfo& field, const Json& value, JsonReader& reader) {
  const auto [lowest, highest] = *field.range;
  const auto number = value.AsNumber();
  // What is no number is left to the field's own reader. A NaN fails both comparisons and is
  // reported.
  if (!number || (*number >= lowest && *number <= highest)) return;
  reader.Problem(value, Concat("must lie between ", lowest, " and ", highest));
}

// What is written must read again, or one wrong number would cost the whole document.
Json WithinRange(std::string_view className, const FieldInfo& field, Json value) {
  const auto [lowest, highest] = *field.range;
  const auto number = value.AsNumber();
  if (!number || (*number >= lowest && *number <= highest)) return value;

  // A NaN would pass through clamp unchanged, so it counts as 0 first: with bounds 1 and 10 it is
  // written as 1.
  const double nearest = std::clamp(std::isnan(*number) ? 0 : *number, lowest, highest);
  LogError(className, ".", field.name, " is ", *number, ", out of its range; written as ", nearest);
  // The cast to int64_t is defined only below 2^63; larger or broken numbers stay doubles.
  const bool isWhole = std::abs(nearest) < 0x1p63 && std::trunc(nearest) == nearest;
  const Json kept = isWhole ? Json(static_cast<int64_t>(nearest)) : Json(nearest);
  // A number that came as text goes out as text again.
  return value.IsText() ? Json(*kept.AsText()) : kept;
}

Json PlainNumber(const Json& text) {
  // Whole numbers are tried first, because a double is exact only up to 2^53: 9007199254740993
  // would lose its last digit.
  if (const auto whole = text.AsInteger()) return *whole;
  if (const auto number = text.AsNumber()) return *number;
  return text;
}

}  // namespace

FieldInfo& FieldInfo::Alias(std::string_view other) {
  alias = other;
  return *this;
}

FieldInfo& FieldInfo::AsNumber() {
  asNumber = true;
  return *this;
}

FieldInfo& FieldInfo::Range(double lowest, double highest) {
  range = {lowest, highest};
  return *this;
}

FieldInfo& FieldInfo::Optional() {
  optional = true;
  return *this;
}

FieldInfo& FieldInfo::Required() {
  required = true;
  return *this;
}

bool detail::RegisterClass(std::string_view name, const std::type_info& type, const ClassInfo& (*describe)()) {
  // The first class keeps the name; a second one can still be found by its type.
  if (!Classes().byName.emplace(name, describe).second) LogError("Two classes are registered as ", name);
  Classes().byType.emplace(type, describe);
  return true;
}

std::vector<const ClassInfo*> RegisteredClasses() {
  std::vector<const ClassInfo*> all;
  for (const auto& [name, describe] : Classes().byName) all.push_back(&describe());
  // The hash map has no fixed order; sorting by name gives the same list each time.
  std::sort(all.begin(), all.end(), [](const ClassInfo* a, const ClassInfo* b) { return a->name < b->name; });
  return all;
}

std::string TypeName(const std::type_info& type) {
  const std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                     std::free);
  std::string_view name = plain ? plain.get() : type.name();
  // Stripped one after the other, so "engine::(anonymous namespace)::Door" becomes "Door". Only
  // leading prefixes go; those inside template arguments stay.
  for (const std::string_view prefix : {"engine::", "(anonymous namespace)::"}) {
    if (name.starts_with(prefix)) name.remove_prefix(prefix.size());
  }
  return std::string(name);
}

const ClassInfo* ClassInfo::Named(std::string_view name) { return Look(Classes().byName, name); }

// Looks for the object's exact run-time class. An unregistered class gives none, even if its base
// is registered.
const ClassInfo* ClassInfo::Of(const Described& object) { return Look(Classes().byType, typeid(object)); }

const FieldInfo* ClassInfo::FindField(std::string_view fieldName) const {
  // A field without an alias has an empty one, which an empty name would match.
  if (fieldName.empty()) return nullptr;
  return First(fields, [&](const FieldInfo& field) { return field.name == fieldName || field.alias == fieldName; });
}

const EventInfo* ClassInfo::FindEvent(std::string_view eventName) const {
  return First(events, [&](const EventInfo& event) { return event.name == eventName; });
}

const MethodInfo* ClassInfo::FindMethod(std::string_view methodName, std::optional<size_t> parameterCount) const {
  return First(methods, [&](const MethodInfo& method) {
    return method.name == methodName && (!parameterCount || method.parameters.size() == *parameterCount);
  });
}

bool ClassInfo::HasForgottenField(const void* object) const {
  return First(fields, [object](const FieldInfo& field) { return field.IsForgotten(object); });
}

void ClassInfo::Read(void* object, const Json& json, JsonReader& reader) const {
  if (!json.IsObject()) return reader.Problem(json, "expected an object");
  for (const auto& [member, value] : json.Members()) ReadMember(object, member, value, reader);
  for (const FieldInfo& field : fields) {
    // A member written as null counts as missing. Only Read makes this check; whoever calls
    // ReadMember and FinishReading directly goes without it.
    if (field.required && json[field.name].IsNull() && json[field.alias].IsNull()) {
      reader.Problem(json, Concat("\"", field.name, "\" is missing"));
    }
  }
  FinishReading(object, json, reader);
}

void ClassInfo::ReadMember(void* object, std::string_view member, const Json& value, JsonReader& reader) const {
  const FieldInfo* field = FindField(member);
  if (!field) {
    // Names with a leading $, such as "$type", are no fields and pass without a complaint.
    if (reader.unknown == JsonReader::Unknown::Ignore || member.starts_with('$')) return;
    return reader.Problem(value, Concat(name, " has no field \"", member, "\""));
  }
  const JsonReader::Step step(reader, member);
  if (field->range) CheckRange(*field, value, reader);
  if (!field->ops) return field->setter(field->In(object), value, reader);
  field->ops->read(field->In(object), value, reader);
}

void ClassInfo::FinishReading(void* object, const Json& json, JsonReader& reader) const {
  // The hooks go first, so the validators judge the object as the hooks leave it. Call this once,
  // after the last member.
  RunAfterRead(object);
  if (!reader.validates) return;
  for (const auto& [offset, validate] : validators) {
    const std::string problem = validate(static_cast<char*>(object) + offset);
    if (!problem.empty()) reader.Problem(json, problem);
  }
}

Json ClassInfo::Write(const void* object) const {
  Json::Object members;
  members.reserve(fields.size());
  for (const FieldInfo& field : fields) {
    // A field with a setter can be read but not written or copied.
    if (!field.ops) continue;
    Json value = field.ops->write(field.In(object));
    if (field.range) value = WithinRange(name, field, std::move(value));
    // The range was applied before this, while the value still had the form that its type writes.
    members.push_back({std::string(field.name), field.asNumber ? PlainNumber(value) : std::move(value)});
  }
  return members;
}

void ClassInfo::Copy(void* to, const void* from, const CopyMap& map) const {
  for (const FieldInfo& field : fields) {
    if (field.ops) field.ops->copy(field.In(to), field.In(from), map);
  }
  // The copy gets the same hooks as an object that was read, but no validation.
  RunAfterRead(to);
}

void ClassInfo::RunAfterRead(void* object) const {
  for (const auto& [offset, call] : afterRead) call(static_cast<char*>(object) + offset);
}

void ClassInfo::Inherit(const ClassInfo& from, std::ptrdiff_t offset) {
  // Only the first base counts for IsA; further ones just add their members. The lists are copied
  // as they stand, so the base must be fully described by now.
  if (!base) base = &from;
  AppendShifted(fields, from.fields, offset);
  AppendShifted(events, from.events, offset);
  AppendShifted(methods, from.methods, offset);
  AppendShifted(afterRead, from.afterRead, offset);
  AppendShifted(validators, from.validators, offset);
}

FieldInfo& ClassInfo::AddField(std::string_view fieldName, std::ptrdiff_t offset, const TypeOps* ops) {
  // The reference holds only until another field is added, since the vector may move; set Alias,
  // Range and the like at once.
  return fields.emplace_back(FieldInfo{.name = fieldName, .offset = offset, .ops = ops});
}

void ClassInfo::AddMethod(MethodInfo method) {
  // Own methods go before the inherited ones, in the order they were added, so FindMethod meets a
  // class's own method before one of the same name in its base.
  methods.insert(methods.begin() + static_cast<std::ptrdiff_t>(ownMethodCount++), std::move(method));
}

}  // namespace engine
