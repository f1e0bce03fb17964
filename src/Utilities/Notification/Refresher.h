#pragma once

#include <vector>

#include "Engine/Core/Event.h"

// Says "something changed". Whoever owns a piece of state owns a Refresher and invokes it after every change, so that
// rules need not know the screens. Listeners run at once, in order; then the children fire, depth first, which is how
// one changed element also notifies the collection that holds it.
class Refresher : public engine::Object {
 public:
  Refresher() = default;
  // Listeners and children belong to one refresher: a copy starts without any, and assigning leaves them.
  Refresher(const Refresher&) : Refresher() {}
  Refresher& operator=(const Refresher&) { return *this; }

  // AddListener(this, &screen::Redraw); a listener added twice runs twice. See Event for lambdas.
  template <class... Listener>
  void AddListener(Listener... listener) {
    action.Add(std::move(listener)...);
  }
  template <class... Listener>
  void RemoveListener(Listener... listener) {
    action.Remove(listener...);
  }

  // The graph must stay free of cycles. A child that is destroyed is passed over.
  void AddChild(Refresher& child) { childRefreshers.emplace_back(&child); }

  // Listeners and children that come or go meanwhile count from the next firing on.
  void Invoke() const;

  engine::Event<> action;
  std::vector<engine::Ref<Refresher>> childRefreshers;
};

namespace GlobalRefresher {

inline Refresher DestroyCounter;      // About once a second.
inline Refresher OnDateIndexChanged;  // When a new day begins.

}  // namespace GlobalRefresher
