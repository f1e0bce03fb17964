/*
 * Carries a refresher's firing to a redraw: Watch subscribes a handler that sets `changed`, and
 * LateFrame later calls OnChanged and clears the mark. The plain observer remembers the one
 * refresher it subscribed to; the multiple ones walk their list both to subscribe and to
 * unsubscribe.
 */
#include "Utilities/Notification/Observer.h"

#include "Engine/Describe/Describe.h"

void LateRedraw::LateFrame() {
  if (!changed) return;
  OnChanged();
  // Cleared last, which also wipes a mark set during OnChanged. Cleared first, a redraw that fires
  // its own refresher would come back every frame.
  changed = false;
}

void LateRedraw::Watch(Refresher* refresher) {
  if (refresher) refresher->AddListener(this, &LateRedraw::OnAnyRefresherChanged);
}

void LateRedraw::Unwatch(Refresher* refresher) {
  if (refresher) refresher->RemoveListener(this, &LateRedraw::OnAnyRefresherChanged);
}

void Observer::Describe(engine::Class<Observer>& c) { c.Base<Component>(); }

void Observer::Enabled() {
  watched = refresher();
  Watch(watched);
  OnChanged();
}

// The one it subscribed to, since by now `refresher` may answer another, or read data that is gone.
void Observer::Disabled() { Unwatch(std::exchange(watched, nullptr)); }

// Named with its class, so that a subclass's Disabled is not run from here. After an earlier
// Disabled `watched` is null, and this does nothing.
void Observer::Destroyed() { Observer::Disabled(); }

void Observer_MultiRefresher::Describe(engine::Class<Observer_MultiRefresher>& c) { c.Base<Component>(); }

void Observer_MultiRefresher::Update_Refresers(std::vector<engine::Ref<Refresher>> refresher) {
  // Must come before the list is replaced, since it finds the listeners to remove by walking the
  // old one.
  RemoveListenerToRefreshers();
  refreshers = std::move(refresher);
  AddListenerToRefreshers();
}

void Observer_MultiRefresher::Enabled() {
  Set_refreshers();
  AddListenerToRefreshers();
  OnChanged();
}

void Observer_MultiRefresher::RemoveListenerToRefreshers() {
  for (Refresher* refresher : refreshers) Unwatch(refresher);
}

void Observer_MultiRefresher::AddListenerToRefreshers() {
  for (Refresher* refresher : refreshers) Watch(refresher);
}

void Observer_MultiRefresher_NeedInitialize::Describe(engine::Class<Observer_MultiRefresher_NeedInitialize>& c) {
  c.Base<Observer_MultiRefresher>();
}

void Observer_MultiRefresher_NeedInitialize::Initialize() {
  // Lets Initialize be called again while listening: without this, a refresher that stays in the
  // list would run the listener twice.
  RemoveListenerToRefreshers();
  Set_refreshers();
  AddListenerToRefreshers();
}
