#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>

namespace engine {

// The base of whatever must be recognised by its class at run time: components, table rows, the pieces of a skill.
// A Value can carry it, and a file can name its class with "$type".
class Described {
 public:
  virtual ~Described() = default;

 protected:
  Described() = default;
  Described(const Described&) = default;
  Described(Described&&) = default;
  Described& operator=(const Described&) = default;
  Described& operator=(Described&&) = default;
};

// Tells whether an Object still lives, without touching it. A default one belongs to nothing and is never alive.
class Lifetime {
 public:
  bool IsAlive() const { return generations[slot] == generation; }
  bool IsSet() const { return slot != 0; }
  bool operator==(const Lifetime&) const = default;

 private:
  friend class Object;
  static uint32_t* generations;  // by slot; a slot's number goes up when its object ends

  uint32_t slot = 0, generation = 1;
};

// Something that a Ref can point to, and whose listeners leave their events by themselves when it ends.
class Object : public Described {
 public:
  Object();
  ~Object() override;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  Lifetime GetLifetime() const { return lifetime; }
  bool IsDestroyed() const { return !lifetime.IsAlive(); }

 protected:
  // From here on every Ref reads as none, though the memory is still there.
  void EndLifetime();

 private:
  Lifetime lifetime;
};

// A member that points to a node or component and reads as none once that is destroyed. T may be an interface that
// the component implements, and need only be declared where the Ref is not assigned.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : pointer(target) {
    if (!target) return;
    if constexpr (std::is_base_of_v<Object, T>) {
      lifetime = target->GetLifetime();
    } else if (const auto* object = dynamic_cast<const Object*>(target)) {
      lifetime = object->GetLifetime();
    }
  }
  template <class Derived>
    requires std::is_convertible_v<Derived*, T*>
  Ref(const Ref<Derived>& other) : Ref(static_cast<T*>(other.Get())) {}

  T* Get() const { return lifetime.IsAlive() ? pointer : nullptr; }
  operator T*() const { return Get(); }
  // Throws where there is nothing, which ends the running hook with a log line instead of the game.
  T* operator->() const { return &**this; }
  T& operator*() const;

 private:
  T* pointer = nullptr;
  Lifetime lifetime;
};

namespace detail {
[[noreturn]] void ThrowMissingObject();
}

template <class T>
T& Ref<T>::operator*() const {
  if (!lifetime.IsAlive()) detail::ThrowMissingObject();
  return *pointer;
}

}  // namespace engine
