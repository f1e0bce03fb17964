#pragma once

#include <array>
#include <concepts>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Engine/Core/Curve.h"
#include "Engine/Core/Enum.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/ClassInfo.h"
#include "Engine/Describe/JsonReader.h"

// How each type stands in JSON.
//   bool, int, float, std::string   as they are; null reads as the zero value
//   int64_t, double                 written as texts (doubles with 15 digits); read from texts and numbers
//   enum class                      written as its number; read from its number or name
//   Vec2, Vec3, Vec4, Rect          [x, y, …]; one number stands for all     Color   see ParseColor, or [r, g, b, a]
//   optional, vector, array, pair   null or the value; lists. Reading replaces a list.
//   OrderedMap, map                 an object; keys are texts, numbers or enum names. Reading adds to a map.
//   a class with Describe           an object, filled in place
//   unique_ptr, shared_ptr          the same, made when empty; "$type" names a registered subclass
//   const T*                        a resource path, for a T with `static const T* Load(std::string_view)`
//   Ref<T>                          in templates: the path of a node
//   a class of your own             with `void ReadJson(const Json&, JsonReader&)` and, if it is ever saved,
//                                   `Json WriteJson() const`; or specialise JsonFormat. Templates copy it by
//                                   assignment.
namespace engine {

class Component;
template <class T>
class Class;
template <class T>
const ClassInfo& ClassOf();

// For a type that you cannot give members: `static void Read(T&, const Json&, JsonReader&)`, `static Json Write(const
// T&)`.
template <class T>
struct JsonFormat;

namespace detail {

void ReadPlain(bool& value, const Json& json, JsonReader& reader);
void ReadPlain(float& value, const Json& json, JsonReader& reader);
void ReadPlain(double& value, const Json& json, JsonReader& reader);
void ReadPlain(std::string& value, const Json& json, JsonReader& reader);
void ReadPlain(Vec2& value, const Json& json, JsonReader& reader);
void ReadPlain(Vec3& value, const Json& json, JsonReader& reader);
void ReadPlain(Vec4& value, const Json& json, JsonReader& reader);
void ReadPlain(Rect& value, const Json& json, JsonReader& reader);
void ReadPlain(Color& value, const Json& json, JsonReader& reader);
void ReadPlain(Curve& value, const Json& json, JsonReader& reader);
void ReadPlain(Gradient& value, const Json& json, JsonReader& reader);
void ReadPlain(Json& value, const Json& json, JsonReader& reader);
Json WritePlain(bool value);
Json WritePlain(float value);
Json WritePlain(double value);
Json WritePlain(const std::string& value);
Json WritePlain(Vec2 value);
Json WritePlain(Vec3 value);
Json WritePlain(Vec4 value);
Json WritePlain(const Rect& value);
Json WritePlain(const Color& value);
Json WritePlain(const Curve& value);
Json WritePlain(const Gradient& value);
Json WritePlain(const Json& value);

int64_t ReadInteger(const Json& json, JsonReader& reader, int64_t lowest, int64_t highest);
int ReadEnum(const Json& json, JsonReader& reader, std::span<const EnumEntry> entries, bool flags);
// The class that "$type" names, or `declared` without one; none, with a problem, when that cannot be made.
const ClassInfo* ClassToMake(const Json& json, JsonReader& reader, const ClassInfo& declared);
Json WriteWithType(const Described& object, const ClassInfo& declared);
// The node at that path, or its first component that `fits`.
Object* ReadReference(const Json& json, JsonReader& reader, const std::type_info& wanted, bool (*fits)(Object&));

template <class T, class... Others>
concept OneOf = (std::same_as<T, Others> || ...);
template <class T>
concept Plain = OneOf<T, bool, float, double, std::string, Vec2, Vec3, Vec4, Rect, Color, Curve, Gradient, Json>;
template <class T>
concept OwnFormat = requires(T& value, const Json& json, JsonReader& reader) { value.ReadJson(json, reader); };
template <class T>
concept GivenFormat = requires { sizeof(JsonFormat<T>); };
template <class T>
concept Record = requires(Class<T>& c) { T::Describe(c); };
template <class T>
concept Map = requires { typename T::mapped_type; };
template <class T>
concept List = requires(T& list) { list.emplace_back(); };
template <class T>
concept Tuple = requires { std::tuple_size<T>::value; };
template <class T>
concept Owner = requires { typename T::element_type; };

template <class T, template <class> class Wrapper>
inline constexpr bool kIs = false;
template <class T, template <class> class Wrapper>
inline constexpr bool kIs<Wrapper<T>, Wrapper> = true;

template <class T>
using Pointee = std::remove_cvref_t<decltype(*std::declval<T>())>;

template <class Key>
std::string KeyText(const Key& key) {
  if constexpr (std::is_enum_v<Key>) {
    if (!EnumName(key).empty()) return std::string(EnumName(key));
  }
  return Concat(key);
}

template <class T>
std::unique_ptr<T> MakeAs(const ClassInfo& info) {
  return std::unique_ptr<T>(static_cast<T*>(info.make().release()));
}

template <class T>
const ClassInfo& DynamicClass(const T& object) {
  const ClassInfo* registered = typeid(object) == typeid(T) ? nullptr : ClassInfo::Of(object);
  return registered ? *registered : ClassOf<T>();
}

template <class T>
concept Subclassed = std::derived_from<T, Described> && Record<T> && !OwnFormat<T>;

}  // namespace detail

template <class T>
void ReadJson(T& value, const Json& json, JsonReader& reader) {
  using namespace detail;
  if constexpr (Plain<T>) {
    ReadPlain(value, json, reader);
  } else if constexpr (GivenFormat<T>) {
    JsonFormat<T>::Read(value, json, reader);
  } else if constexpr (OwnFormat<T>) {
    value.ReadJson(json, reader);
  } else if constexpr (std::integral<T>) {
    constexpr auto kHighest = std::min<uint64_t>(std::numeric_limits<T>::max(), std::numeric_limits<int64_t>::max());
    value = static_cast<T>(ReadInteger(json, reader, std::numeric_limits<T>::min(), kHighest));
  } else if constexpr (std::is_enum_v<T>) {
    value = static_cast<T>(ReadEnum(json, reader, EnumEntries<T>(), kEnumIsFlags<T>));
  } else if constexpr (Record<T>) {
    if (!json.IsNull()) ClassOf<T>().Read(&value, json, reader);
  } else if constexpr (std::is_pointer_v<T>) {
    std::string path;
    ReadPlain(path, json, reader);
    value = path.empty() ? nullptr : Pointee<T>::Load(PathFrom(reader.resourcePath, path));
    if (!value && !path.empty()) reader.Problem(json, Concat("no ", TypeName(typeid(Pointee<T>)), " \"", path, "\""));
  } else if constexpr (kIs<T, Ref>) {
    const auto fits = [](Object& object) { return dynamic_cast<Pointee<T>*>(&object) != nullptr; };
    value = dynamic_cast<Pointee<T>*>(ReadReference(json, reader, typeid(Pointee<T>), fits));
  } else if constexpr (kIs<T, std::optional>) {
    if (json.IsNull()) return value.reset();
    ReadJson(value ? *value : value.emplace(), json, reader);
  } else if constexpr (Owner<T>) {
    using Thing = Pointee<T>;
    if (json.IsNull()) return;  // what the constructor made stays
    if constexpr (Subclassed<Thing>) {
      if (!value || json.Find("$type")) {
        const ClassInfo* info = ClassToMake(json, reader, ClassOf<Thing>());
        if (!info) return;
        value = MakeAs<Thing>(*info);
      }
      DynamicClass<Thing>(*value).Read(ClassInfo::Whole(const_cast<Thing&>(*value)), json, reader);
    } else {
      if (!value) value = std::make_unique<Thing>();
      ReadJson(const_cast<Thing&>(*value), json, reader);
    }
  } else if constexpr (Map<T>) {
    if (!json.IsObject() && !json.IsNull()) return reader.Problem(json, "expected an object");
    for (const auto& [name, item] : json.Members()) {
      const JsonReader::Step step(reader, name);
      if constexpr (std::same_as<typename T::key_type, std::string>) {
        ReadJson(value[name], item, reader);
      } else {
        typename T::key_type key{};
        JsonReader keyReader;
        ReadJson(key, Json(name), keyReader);
        keyReader.Ok() ? ReadJson(value[key], item, reader) : reader.Problem(item, "is no valid key");
      }
    }
  } else if constexpr (List<T>) {
    if (!json.IsArray() && !json.IsNull()) return reader.Problem(json, "expected a list");
    value.clear();
    if constexpr (requires { value.reserve(0); }) value.reserve(json.Items().size());
    for (const Json& item : json.Items()) {
      const JsonReader::Step step(reader, value.size());
      if constexpr (std::same_as<typename T::value_type, bool>) {
        bool flag = false;
        ReadPlain(flag, item, reader);
        value.push_back(flag);
      } else {
        ReadJson(value.emplace_back(), item, reader);
      }
    }
  } else {
    static_assert(Tuple<T>, "this type has no JSON form; a class needs a public Describe of its own");
    constexpr size_t kCount = std::tuple_size_v<T>;
    if (json.Items().size() != kCount) return reader.Problem(json, Concat("expected a list of ", kCount));
    const Json* item = json.Items().data();
    std::apply([&](auto&... parts) { (ReadJson(parts, *item++, reader), ...); }, value);
  }
}

template <class T>
Json WriteJson(const T& value) {
  using namespace detail;
  if constexpr (Plain<T>) {
    return WritePlain(value);
  } else if constexpr (GivenFormat<T>) {
    return JsonFormat<T>::Write(value);
  } else if constexpr (requires { value.WriteJson(); }) {
    return value.WriteJson();
  } else if constexpr (std::integral<T>) {
    return sizeof(T) == sizeof(int64_t) ? Json(std::to_string(value)) : Json(value);
  } else if constexpr (std::is_enum_v<T>) {
    return static_cast<int>(value);
  } else if constexpr (Record<T>) {
    return ClassOf<T>().Write(&value);
  } else if constexpr (OwnFormat<T> || std::is_pointer_v<T> || kIs<T, Ref>) {
    return nullptr;  // these are only ever read
  } else if constexpr (kIs<T, std::optional> || Owner<T>) {
    if (!value) return nullptr;
    if constexpr (Owner<T> && Subclassed<Pointee<T>>) {
      return WriteWithType(*value, ClassOf<Pointee<T>>());
    } else {
      return WriteJson(*value);
    }
  } else if constexpr (Map<T>) {
    Json::Object members;
    members.reserve(value.size());
    for (const auto& [key, item] : value) members.push_back({KeyText(key), WriteJson(item)});
    return members;
  } else {
    Json::Array items;
    if constexpr (List<T>) {
      items.reserve(value.size());
      for (const typename T::value_type& item : value) items.push_back(WriteJson(item));
    } else {
      std::apply([&](const auto&... parts) { (items.push_back(WriteJson(parts)), ...); }, value);
    }
    return items;
  }
}

// Reads a whole text; false when it had problems, which the reader then lists.
template <class T>
bool ReadJsonText(T& value, std::string_view text, JsonReader& reader) {
  if (const auto json = reader.Parse(text)) ReadJson(value, *json, reader);
  return reader.Ok();
}

// Copies a value out of a template: its Refs then point into the copy.
template <class T>
void CopyValue(T& to, const T& from, const CopyMap& map) {
  using namespace detail;
  if constexpr (Plain<T> || GivenFormat<T> || OwnFormat<T> || std::is_scalar_v<T> || kIs<T, std::shared_ptr> ||
                std::same_as<T, std::vector<bool>>) {
    if constexpr (std::is_copy_assignable_v<T>) to = from;
  } else if constexpr (Record<T>) {
    ClassOf<T>().Copy(&to, &from, map);
  } else if constexpr (kIs<T, Ref>) {
    to = from ? dynamic_cast<Pointee<T>*>(map.CopyOf(dynamic_cast<const Object*>(from.Get()))) : nullptr;
  } else if constexpr (kIs<T, std::optional>) {
    from ? CopyValue(to.emplace(), *from, map) : to.reset();
  } else if constexpr (Owner<T>) {
    using Thing = Pointee<T>;
    if (!from) return to.reset();
    if constexpr (Subclassed<Thing>) {
      const ClassInfo& info = DynamicClass<Thing>(*from);
      auto copy = MakeAs<Thing>(info);
      info.Copy(ClassInfo::Whole(*copy), ClassInfo::Whole(*from), map);
      to = std::move(copy);
    } else {
      auto copy = std::make_unique<Thing>();
      CopyValue<Thing>(*copy, *from, map);
      to = std::move(copy);
    }
  } else if constexpr (Map<T>) {
    to.clear();
    for (const auto& [key, item] : from) CopyValue(to[key], item, map);
  } else if constexpr (List<T>) {
    to.clear();
    if constexpr (requires { to.reserve(0); }) to.reserve(from.size());
    for (const auto& item : from) CopyValue(to.emplace_back(), item, map);
  } else {
    [&]<size_t... kIndex>(std::index_sequence<kIndex...>) {
      (CopyValue(std::get<kIndex>(to), std::get<kIndex>(from), map), ...);
    }(std::make_index_sequence<std::tuple_size_v<T>>());
  }
}

}  // namespace engine
