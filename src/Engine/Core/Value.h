#pragma once

#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <variant>

#include "Engine/Core/Object.h"

namespace engine {

// Any one thing, for `Initialize(value)` and friends: none, a bool, a number, a text, an enum that keeps its type, a
// pointer to a row or an object, a shared object, or a record (copied once, then shared by the Value's copies).
// The receiver asks for what it expects; anything else reads as none.
class Value {
 public:
  Value() = default;
  Value(std::nullptr_t) {}
  Value(const char* text) : content(std::string(text)) {}
  template <class T>
  Value(T* pointer) {
    if (pointer) content = Box(pointer, nullptr);
  }
  template <class T>
  Value(const Ref<T>& object) : Value(object.Get()) {}
  template <class T>
  Value(std::shared_ptr<T> shared) {
    if (shared) content = Box(shared.get(), shared);
  }
  template <class T>
    requires(!std::same_as<T, Value> && !std::is_pointer_v<T>)
  Value(T thing) {
    if constexpr (std::same_as<T, bool>) {
      content = thing;
    } else if constexpr (std::is_enum_v<T>) {
      content = Enum{&typeid(T), static_cast<int>(thing)};
    } else if constexpr (std::integral<T>) {
      content = static_cast<int64_t>(thing);
    } else if constexpr (std::floating_point<T>) {
      content = static_cast<double>(thing);
    } else if constexpr (std::same_as<T, std::string> || std::same_as<T, std::string_view>) {
      content = std::string(std::move(thing));
    } else {
      *this = Value(std::make_shared<T>(std::move(thing)));
    }
  }

  // Also true once the node or component that it pointed to is destroyed.
  bool IsNone() const { return content.index() == 0 || (std::holds_alternative<Boxed>(content) && !LiveBox()); }

  // An optional for bools, numbers (a whole one also reads as a float), enums and std::string; for a class a const
  // pointer, found through any base if the thing is Described, else by its exact type.
  template <class T>
  auto As() const {
    if constexpr (std::is_class_v<T> && !std::same_as<T, std::string>) {
      return static_cast<const T*>(Unbox<std::remove_const_t<T>>());
    } else if constexpr (std::is_enum_v<T>) {
      const auto* held = std::get_if<Enum>(&content);
      return held && *held->type == typeid(T) ? std::optional(static_cast<T>(held->value)) : std::nullopt;
    } else if constexpr (std::same_as<T, bool> || std::same_as<T, std::string>) {
      return Converted<T, T>();
    } else if constexpr (std::integral<T>) {
      return Converted<T, int64_t>();
    } else {
      return std::holds_alternative<double>(content) ? Converted<T, double>() : Converted<T, int64_t>();
    }
  }

  // For a thing that was not given as const.
  template <class T>
  T* AsMutable() const {
    const Boxed* box = LiveBox();
    return box && box->writable ? Unbox<T>() : nullptr;
  }

  // For a shared object or a record: keeps it alive beyond the Value.
  template <class T>
  std::shared_ptr<T> AsShared() const {
    T* thing = Unbox<std::remove_const_t<T>>();
    if (!thing || !LiveBox()->owner || !(std::is_const_v<T> || LiveBox()->writable)) return nullptr;
    return {LiveBox()->owner, thing};
  }

  template <class T>
  bool Is() const {
    return static_cast<bool>(As<T>());
  }

  // Objects and records are equal when they are the same one.
  bool operator==(const Value&) const = default;

 private:
  struct Enum {
    const std::type_info* type;
    int value;
    bool operator==(const Enum& o) const { return *type == *o.type && value == o.value; }
  };
  struct Boxed {
    const std::type_info* type;
    const void* pointer;
    const Described* described;
    std::shared_ptr<const void> owner;
    Lifetime lifetime;
    bool writable;
    bool operator==(const Boxed& o) const { return described ? described == o.described : pointer == o.pointer; }
  };

  template <class T>
  static Boxed Box(T* pointer, std::shared_ptr<const void> owner) {
    Boxed box{&typeid(T), pointer, nullptr, std::move(owner), {}, !std::is_const_v<T>};
    if constexpr (std::is_polymorphic_v<T>) {
      box.described = dynamic_cast<const Described*>(pointer);
      if (const auto* object = dynamic_cast<const Object*>(pointer)) box.lifetime = object->GetLifetime();
    }
    return box;
  }

  const Boxed* LiveBox() const {
    const auto* box = std::get_if<Boxed>(&content);
    return box && (!box->lifetime.IsSet() || box->lifetime.IsAlive()) ? box : nullptr;
  }

  template <class T>
  T* Unbox() const {
    const Boxed* box = LiveBox();
    if (!box) return nullptr;
    if (*box->type == typeid(T)) return const_cast<T*>(static_cast<const T*>(box->pointer));
    return const_cast<T*>(dynamic_cast<const T*>(box->described));
  }

  template <class T, class Held>
  std::optional<T> Converted() const {
    const auto* held = std::get_if<Held>(&content);
    return held ? std::optional<T>(static_cast<T>(*held)) : std::nullopt;
  }

  std::variant<std::monostate, bool, int64_t, double, std::string, Enum, Boxed> content;
};

}  // namespace engine
