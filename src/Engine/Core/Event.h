#pragma once

#include <array>
#include <bit>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "Engine/Core/Object.h"

namespace engine {

namespace detail {

struct Listener {
  void (*call)() = nullptr;  // really void (*)(const Listener&, Args...)
  const void* owner = nullptr;
  void* target = nullptr;  // the owner, as the class that `call` expects
  std::array<uintptr_t, 2> method{};
  Lifetime lifetime;              // set when the object is an Object
  std::shared_ptr<void> closure;  // set when the listener is a lambda

  bool IsGone() const { return lifetime.IsSet() && !lifetime.IsAlive(); }
  bool SameAs(const Listener& o) const { return owner == o.owner && method == o.method && closure == o.closure; }
};

using Listeners = std::vector<Listener>;

// All of an Event that does not depend on its arguments.
class EventBase {
 public:
  EventBase() = default;
  // Listeners belong to one event: a copy starts without any, and assigning leaves them as they are.
  EventBase(const EventBase&) {}
  EventBase& operator=(const EventBase&) { return *this; }

  // Every listener that was added with this object, lambdas too.
  template <class T>
  void RemoveAll(T* object) {
    DropAll(Identity(object));
  }
  void Clear();
  size_t ListenerCount() const;

 protected:
  // One address for an object, through whichever base it is seen.
  template <class T>
  static const void* Identity(T* object) {
    if constexpr (std::is_polymorphic_v<T>) return dynamic_cast<const void*>(object);
    return object;
  }

  void Append(Listener listener);
  void DropLast(const Listener& listener);
  void DropAll(const void* object);
  bool Has(const Listener& listener) const;
  void Dispatch(void (*callOne)(const Listener&, void* arguments), void* arguments) const;

  std::shared_ptr<Listeners> listeners;  // made by the first listener
};

}  // namespace detail

// Tells listeners, in the order they came. A listener is known by its object and method; the method takes the event's
// arguments or none. A firing walks a snapshot: whoever was there at its start is called, and it allocates nothing.
// A listener whose object is a destroyed node or component is dropped by itself.
template <class... Args>
class Event : public detail::EventBase {
 public:
  // `method` is a member function of the object, or a lambda that the object owns (see RemoveAll).
  template <class T, class Method>
  void Add(T* object, Method method) {
    Append(Make(object, std::move(method)));
  }
  // A free function, or a lambda that stays as long as the event.
  template <class Function>
  void Add(Function function) {
    Append(Make<void>(nullptr, std::move(function)));
  }
  // Keeps its place when it is there already.
  template <class T, class Method>
  void AddOnce(T* object, Method method) {
    if (!Contains(object, method)) Add(object, method);
  }
  // The last equal one.
  template <class T, class Method>
  void Remove(T* object, Method method) {
    static_assert(std::is_member_function_pointer_v<Method>, "a lambda leaves through RemoveAll or Subscriptions");
    DropLast(Make(object, method));
  }
  void Remove(void (*function)(Args...)) { DropLast(Make<void>(nullptr, function)); }
  template <class T, class Method>
  bool Contains(T* object, Method method) const {
    static_assert(std::is_member_function_pointer_v<Method>, "lambdas cannot be compared");
    return Has(Make(object, method));
  }

  void Invoke(Args... args) const {
    if (!listeners || listeners->empty()) return;
    auto callOne = [&](const Listener& listener) { reinterpret_cast<Call>(listener.call)(listener, args...); };
    Dispatch([](const Listener& listener, void* call) { (*static_cast<decltype(callOne)*>(call))(listener); },
             &callOne);
  }

 private:
  friend class Subscriptions;
  using Listener = detail::Listener;
  using Call = void (*)(const Listener&, Args...);

  template <class Method, class T>
  static void CallWithOrWithout(Method method, T* object, Args&... args) {
    if constexpr (std::is_invocable_v<Method, T*, Args&...>) {
      (object->*method)(args...);
    } else {
      (object->*method)();
    }
  }

  template <class T, class Method>
  static Listener Make(T* object, Method method) {
    Listener listener;
    listener.owner = Identity(object);
    if constexpr (std::is_base_of_v<Object, T>) listener.lifetime = object->GetLifetime();

    Call call;
    if constexpr (std::is_member_function_pointer_v<Method>) {
      listener.target = const_cast<std::remove_const_t<T>*>(object);
      listener.method = std::bit_cast<decltype(listener.method)>(method);
      call = [](const Listener& self, Args... args) {
        CallWithOrWithout(std::bit_cast<Method>(self.method), static_cast<T*>(self.target), args...);
      };
    } else if constexpr (std::is_pointer_v<Method>) {
      listener.method[0] = reinterpret_cast<uintptr_t>(method);
      call = [](const Listener& self, Args... args) { reinterpret_cast<Method>(self.method[0])(args...); };
    } else {
      listener.closure = std::make_shared<Method>(std::move(method));
      call = [](const Listener& self, Args... args) {
        CallWithOrWithout(&Method::operator(), static_cast<Method*>(self.closure.get()), args...);
      };
    }
    listener.call = reinterpret_cast<void (*)()>(call);
    return listener;
  }
};

// Subscriptions that end together: a component keeps one, fills it when enabled and clears it when disabled.
// Either side may be destroyed first.
class Subscriptions {
 public:
  Subscriptions() = default;
  Subscriptions(const Subscriptions&) = delete;
  Subscriptions& operator=(const Subscriptions&) = delete;
  ~Subscriptions() { Clear(); }

  template <class... Args, class T, class Method>
  void Add(Event<Args...>& event, T* object, Method method) {
    event.Add(object, std::move(method));
    entries.emplace_back(event.listeners, event.listeners->back());
  }
  void Clear();
  bool IsEmpty() const { return entries.empty(); }

 private:
  std::vector<std::pair<std::weak_ptr<detail::Listeners>, detail::Listener>> entries;
};

}  // namespace engine
