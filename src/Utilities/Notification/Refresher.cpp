#include "Utilities/Notification/Refresher.h"

void Refresher::Invoke() const {
  // A listener may end the owner of this refresher, as a log-out ends the player data.
  const engine::Lifetime lifetime = GetLifetime();
  action.Invoke();
  if (!lifetime.IsAlive()) return;
  for (size_t i = 0, count = childRefreshers.size(); i < count && lifetime.IsAlive(); ++i) {
    if (const Refresher* child = childRefreshers[i]) child->Invoke();
  }
}
