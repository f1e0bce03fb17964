/*
 * Sends reminders through the phone's NotificationSystem, once the player has been asked.
 * Initialize starts a routine on the host that waits for the answer, registers the group and
 * channel if it is yes, and then reports it.
 */
#include "App/Notifications/LocalNotificationAdapter.h"

#include "App/Notifications/KervoLocalNotification.h"

int LocalNotificationAdapterBase::ToInt(Color color) {
  const auto byte = [](float share) { return static_cast<int>(std::lround(engine::Clamp01(share) * 255)); };
  // Red 1, green 0.5 and blue 0 become 255, 128 and 0, which is 0xFF8000.
  return byte(color.r) * 65536 + byte(color.g) * 256 + byte(color.b);
}

void AndroidLocalNotificationAdapter::Initialize(std::function<void(bool)> onInitializeDone) {
  // A second call ends the earlier wait, whose callback then no longer comes.
  asking.Stop();
  asking = host->StartRoutine(AskPermission(std::move(onInitializeDone)));
}

Routine AndroidLocalNotificationAdapter::AskPermission(std::function<void(bool)> onInitializeDone) {
  using enum NotificationSystem::Permission;
  system.RequestPermission();
  while (system.PermissionStatus() == Pending) co_await NextFrame();

  const bool permitted = system.PermissionStatus() == Allowed;
  if (permitted) OnInitializePermitted();
  // Told only after the channel is registered, so whoever hears of a yes can send at once. Every
  // final status but Allowed counts as no.
  if (onInitializeDone) onInitializeDone(permitted);
}

void AndroidLocalNotificationAdapter::OnInitializePermitted() {
  // The channel names this group, so the group comes first.
  system.RegisterGroup(KervoLocalNotification::ANDROID_NOTIFICATION_GROUP_ID, "default notifications");
  system.RegisterChannel({.id = KervoLocalNotification::CHANNEL_ID,
                          .name = "Default Channel",
                          .description = "Generic notifications",
                          .group = KervoLocalNotification::ANDROID_NOTIFICATION_GROUP_ID,
                          .importance = NotificationSystem::Importance::Default,
                          .bypassesDoNotDisturb = false,
                          .showsBadge = false,
                          .lights = true,
                          .vibrates = true,
                          .privateOnLockScreen = true});
}

int AndroidLocalNotificationAdapter::SendNotification(const LocalNotification& notification) {
  system.Cancel(notification.id);
  system.Send(notification, "notify_icon_small", "notify_icon_big");
  return notification.id;
}
