#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "Engine/Core/Value.h"
#include "Engine/Tree/Routine.h"

// What a class's Describe leaves behind, for those who work with classes by name: JSON, templates, clips, scripts.
// Every `void* object` here is the address of the whole object; ClassInfo::Whole gives it.
namespace engine {

class Json;
class JsonReader;

// Gives, while a template is copied, the copy of each of its nodes and components.
class CopyMap {
 public:
  virtual Object* CopyOf(const Object* original) const = 0;

 protected:
  ~CopyMap() = default;
};

// One set for each type that some field has.
struct TypeOps {
  const std::type_info& type;
  void (*read)(void* value, const Json& json, JsonReader& reader);
  Json (*write)(const void* value);
  void (*copy)(void* to, const void* from, const CopyMap& map);
  Value (*get)(const void* value);     // bools, numbers, texts, enums, Refs and const pointers; else none
  bool (*isUnset)(const void* value);  // a Ref or a template that is none, or a record (a pooler) that holds one
};

struct FieldInfo {
  // A further name under which a file may hold it.
  FieldInfo& Alias(std::string_view other);
  // A 64-bit integer or a double that is written as a JSON number, against the number rule.
  FieldInfo& AsNumber();
  // A number outside these bounds, or one that is no number, is a problem of the file.
  FieldInfo& Range(double lowest, double highest);
  FieldInfo& Required();
  // A reference that a template may leave unset. Any other that it forgets is a finding of the asset check.
  FieldInfo& Optional();

  bool IsForgotten(const void* object) const { return ops && !optional && ops->isUnset(In(object)); }

  void* In(void* object) const { return static_cast<char*>(object) + offset; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
  // None unless the field is of exactly that type.
  template <class T>
  T* As(void* object) const {
    return ops && ops->type == typeid(T) ? static_cast<T*>(In(object)) : nullptr;
  }

  std::string_view name, alias;
  std::ptrdiff_t offset = 0;
  const TypeOps* ops = nullptr;                                 // none for a setter
  std::function<void(void*, const Json&, JsonReader&)> setter;  // receives In(object)
  std::optional<std::pair<double, double>> range;
  bool asNumber = false, required = false, optional = false;
};

struct MethodInfo {
  enum class Returns { Nothing, Value, Routine };
  struct Result {
    Value value;
    Routine routine;  // not started yet
  };

  // A missing or unfitting argument is the parameter's zero. An enum may be given by its name or number.
  Result Call(void* object, std::span<const Value> arguments = {}) const {
    return call(static_cast<char*>(object) + offset, arguments);
  }

  std::string_view name;
  std::vector<const std::type_info*> parameters;  // without const and &
  Returns returns = Returns::Nothing;
  const std::type_info* resultType = &typeid(void);
  std::ptrdiff_t offset = 0;
  std::function<Result(void*, std::span<const Value>)> call;
};

struct EventInfo {
  using Handler = std::function<void(std::span<const Value>)>;
  void Subscribe(void* object, Object& owner, Handler handler) const {
    subscribe(static_cast<char*>(object) + offset, owner, std::move(handler));
  }

  std::string_view name;
  std::ptrdiff_t offset = 0;
  size_t argumentCount = 0;
  void (*subscribe)(void* event, Object& owner, Handler handler) = nullptr;
};

class ClassInfo {
 public:
  // Only classes with a REGISTER_CLASS are found; a file can make no others.
  static const ClassInfo* Named(std::string_view name);
  static const ClassInfo* Of(const Described& object);
  static void* Whole(Described& object) { return dynamic_cast<void*>(&object); }
  static const void* Whole(const Described& object) { return dynamic_cast<const void*>(&object); }

  const FieldInfo* FindField(std::string_view fieldName) const;
  const EventInfo* FindEvent(std::string_view eventName) const;
  // The first of that name and, if one is given, that number of parameters.
  const MethodInfo* FindMethod(std::string_view methodName, std::optional<size_t> parameterCount = {}) const;
  bool HasForgottenField(const void* object) const;
  bool IsA(const ClassInfo& other) const { return this == &other || (base && base->IsA(other)); }

  // Fills the object in place; what the JSON lacks keeps its value.
  void Read(void* object, const Json& json, JsonReader& reader) const;
  // The two halves of Read, for an object that is put together from several JSON objects.
  void ReadMember(void* object, std::string_view member, const Json& value, JsonReader& reader) const;
  void FinishReading(void* object, const Json& json, JsonReader& reader) const;
  Json Write(const void* object) const;
  void Copy(void* to, const void* from, const CopyMap& map) const;

  std::string name;
  const ClassInfo* base = nullptr;
  std::vector<FieldInfo> fields;  // those of the base first
  std::vector<EventInfo> events;
  std::vector<MethodInfo> methods;                 // those of the base last
  std::unique_ptr<Described> (*make)() = nullptr;  // none for an abstract class and for a plain record
  bool isComponent = false;

 private:
  template <class T>
  friend class Class;
  template <class Result>
  struct Step {
    std::ptrdiff_t offset;
    std::function<Result(void*)> call;
  };

  void Inherit(const ClassInfo& from, std::ptrdiff_t offset);
  FieldInfo& AddField(std::string_view fieldName, std::ptrdiff_t offset, const TypeOps* ops);
  void AddMethod(MethodInfo method);
  void RunAfterRead(void* object) const;

  std::vector<Step<void>> afterRead;
  std::vector<Step<std::string>> validators;
  size_t ownMethodCount = 0;
};

// The class's name as it is written in code, without the engine's namespace.
std::string TypeName(const std::type_info& type);

namespace detail {
bool RegisterClass(std::string_view name, const std::type_info& type, const ClassInfo& (*describe)());
}

}  // namespace engine
