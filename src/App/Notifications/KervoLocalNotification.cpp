/*
 * Hands each reminder call on to a single adapter, which starts as the one that does nothing.
 * UseSystem has to come before Initialize, which puts the Android adapter in place when a system
 * was named. `permitted` holds the adapter's last answer.
 */
#include "App/Notifications/KervoLocalNotification.h"

#include "App/Main.h"
#include "App/Notifications/LocalNotificationAdapter.h"

namespace KervoLocalNotification {
namespace {

NotificationSystem* system = nullptr;
std::unique_ptr<LocalNotificationAdapterBase> localNotiAdapter = std::make_unique<EditorLocalNotificationAdapter>();
bool permitted = false;

void OnInitializeDone(bool initializeSuccess) { permitted = initializeSuccess; }

}  // namespace

void UseSystem(NotificationSystem* platform) {
  system = platform;
  // The adapter before may refer to the former system and still be waiting for its permission, so
  // it goes too.
  localNotiAdapter = std::make_unique<EditorLocalNotificationAdapter>();
  permitted = false;
}

void Initialize() {
  if (system) localNotiAdapter = std::make_unique<AndroidLocalNotificationAdapter>(*system, *Main::ins());
  localNotiAdapter->Initialize(OnInitializeDone);
}

bool initialized() { return permitted; }
int SendNotification(const LocalNotification& notification) { return localNotiAdapter->SendNotification(notification); }
void CancelNotification(int id) { localNotiAdapter->CancelNotification(id); }
void CancelAllNotifications() { localNotiAdapter->CancelAllNotifications(); }
void ClearShowingNotifications() { localNotiAdapter->ClearShowingNotifications(); }

}  // namespace KervoLocalNotification
