#pragma once

#include <string_view>

class NotificationSystem;
struct LocalNotification;

// The front of the device's reminders. Before Initialize, and on a device without any, nothing is sent.
namespace KervoLocalNotification {

inline constexpr std::string_view ANDROID_NOTIFICATION_GROUP_ID = "default";
inline constexpr std::string_view CHANNEL_ID = "default";

// A phone's entry point names its own before the game starts, and keeps it alive.
void UseSystem(NotificationSystem* system);

void Initialize();
// The player has allowed reminders.
bool initialized();

int SendNotification(const LocalNotification& notification);
void CancelNotification(int id);
void CancelAllNotifications();
void ClearShowingNotifications();

}  // namespace KervoLocalNotification
