#pragma once

#include <bit>

#include "Engine/Core/Event.h"
#include "Engine/Describe/JsonBinding.h"
#include "Engine/Tree/Component.h"

// A class that appears in a file lists its fields, events and methods once, by their names in the class. Its header
// declares `static void Describe(Class<ui_button>& c);`, and only its .cpp includes this file:
//   DESCRIBE(ui_button, Component, interactable, OPTIONAL(obj_disabled), OnClick, Press);
// A class without a header says the same inside itself, and is registered below:
//   FIELDS(Component, speed, target);
// A Describe that has more to say (a range, an alias, a setter) is written out, with REGISTER_CLASS above it:
//   c.Base<Component>();
//   MEMBERS(interactable, OnClick);
//   c.Field("speed", &ui_button::speed).Range(0, 10);
// OPTIONAL marks a reference that a template may leave unset.
#define DESCRIBE(Type, BaseType, ...)             \
  void Type::Describe(::engine::Class<Type>& c) { \
    c.Base<BaseType>();                           \
    MEMBERS(__VA_ARGS__);                         \
  }                                               \
  REGISTER_CLASS(Type)
#define FIELDS(BaseType, ...)                      \
  template <class Self>                            \
  static void Describe(::engine::Class<Self>& c) { \
    c.template Base<BaseType>();                   \
    MEMBERS(__VA_ARGS__);                          \
  }                                                \
  static_assert(true)
#define MEMBERS(...) ENGINE_EACH(ENGINE_MEMBER, __VA_ARGS__)
#define OPTIONAL(member) (member)

// REGISTER_CLASS lets files name the class; a record that is only ever a member needs none.
#define REGISTER_CLASS(...)                                                 \
  [[maybe_unused]] static const bool ENGINE_JOIN(registered, __COUNTER__) = \
      ::engine::detail::RegisterClass(#__VA_ARGS__, typeid(__VA_ARGS__), &::engine::ClassOf<__VA_ARGS__>)
#define ENGINE_JOIN(a, b) ENGINE_JOIN_NOW(a, b)
#define ENGINE_JOIN_NOW(a, b) a##b

// `member` or `(member)`: only the second makes the probe a call, whose commas push another macro into second place.
#define ENGINE_MEMBER(member) ENGINE_SECOND(ENGINE_PROBE member, ENGINE_PLAIN_MEMBER, )(member)
#define ENGINE_PROBE(member) , ENGINE_MARKED_MEMBER
#define ENGINE_SECOND(...) ENGINE_SECOND_NOW(__VA_ARGS__)
#define ENGINE_SECOND_NOW(first, second, ...) second
#define ENGINE_MARKED_MEMBER(marked) ENGINE_OPTIONAL_MEMBER marked
#define ENGINE_PLAIN_MEMBER(member) c.Member(#member, &ENGINE_DESCRIBED::member);
#define ENGINE_OPTIONAL_MEMBER(member) c.Field(#member, &ENGINE_DESCRIBED::member).Optional();
#define ENGINE_DESCRIBED std::remove_reference_t<decltype(c)>::Type

// The preprocessor has no loop: each scan of the text takes one item off the list, and there are over 100 scans.
#define ENGINE_EACH(macro, ...) __VA_OPT__(ENGINE_SCAN(ENGINE_FIRST(macro, __VA_ARGS__)))
#define ENGINE_FIRST(macro, item, ...) macro(item) __VA_OPT__(ENGINE_NEXT ENGINE_LATER(macro, __VA_ARGS__))
#define ENGINE_NEXT() ENGINE_FIRST
#define ENGINE_LATER ()
#define ENGINE_SCAN(...) ENGINE_SCAN25(ENGINE_SCAN25(ENGINE_SCAN25(ENGINE_SCAN25(__VA_ARGS__))))
#define ENGINE_SCAN25(...) ENGINE_SCAN5(ENGINE_SCAN5(ENGINE_SCAN5(ENGINE_SCAN5(ENGINE_SCAN5(__VA_ARGS__)))))
#define ENGINE_SCAN5(...) ENGINE_SCAN1(ENGINE_SCAN1(ENGINE_SCAN1(ENGINE_SCAN1(ENGINE_SCAN1(__VA_ARGS__)))))
#define ENGINE_SCAN1(...) __VA_ARGS__

namespace engine {

class Template;

namespace detail {

template <class T>
bool IsUnset(const void* value) {
  if constexpr (kIs<T, Ref> || std::same_as<T, const Template*>) {
    return !*static_cast<const T*>(value);
  } else if constexpr (Record<T> && !OwnFormat<T>) {
    return ClassOf<T>().HasForgottenField(value);
  }
  return false;
}

template <class T>
inline constexpr TypeOps kTypeOps{
    typeid(T),
    [](void* value, const Json& json, JsonReader& reader) { ReadJson(*static_cast<T*>(value), json, reader); },
    [](const void* value) { return WriteJson(*static_cast<const T*>(value)); },
    [](void* to, const void* from, const CopyMap& map) {
      CopyValue(*static_cast<T*>(to), *static_cast<const T*>(from), map);
    },
    [](const void* value) {
      if constexpr (std::is_scalar_v<T> || std::same_as<T, std::string> || kIs<T, Ref>) {
        return Value(*static_cast<const T*>(value));
      }
      return Value();
    },
    IsUnset<T>};

// What a parameter is kept in while its method is called.
template <class P>
using Stored =
    std::conditional_t<std::same_as<std::remove_cvref_t<P>, std::string_view>, std::string, std::remove_cvref_t<P>>;

template <class P>
P Argument(std::span<const Value> arguments, size_t index) {
  if (index >= arguments.size()) return P{};
  const Value& value = arguments[index];
  if constexpr (std::same_as<P, Value>) {
    return value;
  } else if constexpr (std::is_enum_v<P>) {
    if (const auto name = value.As<std::string>()) return ParseEnum<P>(*name).value_or(P{});
    return value.As<P>().value_or(static_cast<P>(value.As<int>().value_or(0)));
  } else if constexpr (std::is_arithmetic_v<P> || std::same_as<P, std::string>) {
    return value.As<P>().value_or(P{});
  } else if constexpr (!std::is_pointer_v<P>) {
    return value.Is<P>() ? *value.As<P>() : P{};
  } else if constexpr (std::is_const_v<std::remove_pointer_t<P>>) {
    return value.As<Pointee<P>>();
  } else {
    return value.AsMutable<Pointee<P>>();
  }
}

}  // namespace detail

// What Describe writes into. Names must be literals, or live as long as the program.
template <class T>
class Class {
 public:
  using Type = T;

  // First, and for each described base. The base's fields, events and methods are then this class's, too.
  template <class B>
  void Base() {
    static_assert(std::is_base_of_v<B, T>);
    constexpr uintptr_t kAnywhere = 4096;
    const auto offset = reinterpret_cast<uintptr_t>(static_cast<B*>(reinterpret_cast<T*>(kAnywhere))) - kAnywhere;
    info.Inherit(ClassOf<B>(), static_cast<std::ptrdiff_t>(offset));
  }

  // A method, an event or a field, whichever it is.
  template <class M, class Owner>
  void Member(std::string_view name, M Owner::*member) {
    if constexpr (std::is_function_v<M>) {
      Method(name, member);
    } else if constexpr (std::is_base_of_v<detail::EventBase, M>) {
      Event(name, member);
    } else {
      Field(name, member);
    }
  }

  template <class M, class Owner>
  FieldInfo& Field(std::string_view name, M Owner::*member) {
    return info.AddField(name, OffsetOf<M>(member), &detail::kTypeOps<M>);
  }

  // A shorthand that files may use: it is read and handed to the method. Templates copy fields only, so the method
  // must leave its result in described fields.
  template <class P, class Owner>
  FieldInfo& Setter(std::string_view name, void (Owner::*method)(P)) {
    FieldInfo& field = info.AddField(name, 0, nullptr);
    field.setter = [method](void* object, const Json& json, JsonReader& reader) {
      detail::Stored<P> value{};
      ReadJson(value, json, reader);
      (static_cast<T*>(object)->*method)(std::move(value));
    };
    return field;
  }
  // The same for a method that reads the JSON itself.
  template <class Owner>
  FieldInfo& Setter(std::string_view name, void (Owner::*method)(const Json&, JsonReader&)) {
    FieldInfo& field = info.AddField(name, 0, nullptr);
    field.setter = [method](void* object, const Json& json, JsonReader& reader) {
      (static_cast<T*>(object)->*method)(json, reader);
    };
    return field;
  }

  // An Event, or a class derived from one.
  template <class E, class Owner>
  void Event(std::string_view name, E Owner::*member) {
    AddEvent<E>(name, OffsetOf<E>(member), static_cast<E*>(nullptr));
  }

  // Several may share a name. A method that returns a Routine takes its parameters by value.
  template <class R, class Owner, class... Params>
  void Method(std::string_view name, R (Owner::*method)(Params...)) {
    AddMethod<R, Params...>(name, method);
  }
  template <class R, class Owner, class... Params>
  void Method(std::string_view name, R (Owner::*method)(Params...) const) {
    AddMethod<R, Params...>(name, method);
  }

  // Runs after the fields were read or copied from a template, to derive what is not stored.
  void AfterRead(void (T::*method)()) {
    info.afterRead.push_back({0, [method](void* object) { (static_cast<T*>(object)->*method)(); }});
  }
  // Asked after reading (for templates: by the asset check). Any text but the empty one is a problem of the file.
  void Validate(std::string (T::*method)() const) {
    info.validators.push_back({0, [method](void* object) { return (static_cast<T*>(object)->*method)(); }});
  }

 private:
  friend const ClassInfo& ClassOf<T>();

  Class() {
    info.name = TypeName(typeid(T));
    info.isComponent = std::derived_from<T, Component>;
    if constexpr (std::derived_from<T, Described> && std::is_default_constructible_v<T>) {
      info.make = []() -> std::unique_ptr<Described> {
        if constexpr (std::derived_from<T, Component>) {
          return Component::Make<T>();
        } else {
          return std::make_unique<T>();
        }
      };
    }
    T::Describe(*this);
  }

  template <class M>
  static std::ptrdiff_t OffsetOf(M T::*member) {
    return std::bit_cast<std::ptrdiff_t>(member);
  }

  template <class E, class... Args>
  void AddEvent(std::string_view name, std::ptrdiff_t offset, engine::Event<Args...>*) {
    const auto subscribe = [](void* event, Object& owner, EventInfo::Handler handler) {
      engine::Event<Args...>& plain = *static_cast<E*>(event);
      plain.Add(&owner, [handler = std::move(handler)](Args... args) {
        handler(std::array<Value, sizeof...(Args)>{Value(args)...});
      });
    };
    info.events.push_back({name, offset, sizeof...(Args), subscribe});
  }

  template <class R, class... Params, class Pointer>
  void AddMethod(std::string_view name, Pointer method) {
    using enum MethodInfo::Returns;
    constexpr auto kReturns = std::is_void_v<R> ? Nothing : std::same_as<R, engine::Routine> ? Routine : Value;
    const auto call = [method](void* object, std::span<const engine::Value> arguments) -> MethodInfo::Result {
      const auto invoke = [&]<size_t... kIndex>(std::index_sequence<kIndex...>) -> R {
        return (static_cast<T*>(object)->*method)(detail::Argument<detail::Stored<Params>>(arguments, kIndex)...);
      };
      constexpr std::index_sequence_for<Params...> kAll;
      if constexpr (kReturns == Nothing) {
        invoke(kAll);
        return {};
      } else if constexpr (kReturns == Routine) {
        return {.routine = invoke(kAll)};
      } else {
        return {.value = invoke(kAll)};
      }
    };
    info.AddMethod({name, {&typeid(detail::Stored<Params>)...}, kReturns, &typeid(R), 0, call});
  }

  ClassInfo info;
};

template <class T>
const ClassInfo& ClassOf() {
  static const Class<T> description;
  return description.info;
}

}  // namespace engine
