#pragma once

#include <bit>

#include "Engine/Core/Event.h"
#include "Engine/Describe/JsonBinding.h"
#include "Engine/Tree/Component.h"

// A class that appears in a file names its fields, events and methods once. Its header declares
//   static void Describe(engine::Class<ui_button>& c);
// (Class is declared by Component.h, or by hand), and only its .cpp includes this file:
//   REGISTER_CLASS(ui_button);
//   void ui_button::Describe(engine::Class<ui_button>& c) {
//     c.Base<Component>();
//     c.Field("interactable", &ui_button::interactable);
//     c.Event("OnClick", &ui_button::OnClick);
//     c.Method("Press", &ui_button::Press);
//   }
// REGISTER_CLASS lets files name the class; a record that is only ever a member needs none.
#define REGISTER_CLASS(...)                                                 \
  [[maybe_unused]] static const bool ENGINE_JOIN(registered, __COUNTER__) = \
      ::engine::detail::RegisterClass(#__VA_ARGS__, typeid(__VA_ARGS__), &::engine::ClassOf<__VA_ARGS__>)
#define ENGINE_JOIN(a, b) ENGINE_JOIN_NOW(a, b)
#define ENGINE_JOIN_NOW(a, b) a##b

namespace engine {

namespace detail {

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
    }};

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
  // First, and for each described base. The base's fields, events and methods are then this class's, too.
  template <class B>
  void Base() {
    static_assert(std::is_base_of_v<B, T>);
    constexpr uintptr_t kAnywhere = 4096;
    const auto offset = reinterpret_cast<uintptr_t>(static_cast<B*>(reinterpret_cast<T*>(kAnywhere))) - kAnywhere;
    info.Inherit(ClassOf<B>(), static_cast<std::ptrdiff_t>(offset));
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
