/*
 * Turns the time left until the food is sold or the stamina is full into a reminder at a local
 * time on the device. SetNotification checks that there is a player with data, and Cook and
 * Stamina rely on that check, since they read the data directly.
 */
#include "App/Notifications/Main_LocalPush.h"

#include "App/Notifications/KervoLocalNotification.h"
#include "App/Notifications/LocalNotificationAdapter.h"
#include "User/Account/User.h"
#include "User/Economy/Food.h"
#include "User/Economy/Stamina.h"
#include "Utilities/AppServices.h"
#include "Utilities/Time/TimeText.h"

namespace {

struct Reminder {
  int id;
  std::string_view code, logName;
};

// `left` counts from the moment up to which progress has been computed, which in a fight lies a while back.
void Schedule(const Reminder& reminder, TimeSpan left) {
  if (left <= TimeSpan()) return;
  // Computed up to 12:00 with 30 minutes left, at 12:10 there are 20 to go. At 12:40 it would be
  // 10 minutes ago, and the test below drops it.
  const TimeSpan remaining = User::userData->Get_time_calculated() + left - DateTime::UtcNow();
  LogInfo("LocalPush ", reminder.logName, " : ", Extension_TimeSpan::ToString_shortFormat(remaining));
  if (remaining <= TimeSpan()) return;

  KervoLocalNotification::SendNotification({
      .id = reminder.id,
      .fireAt = DateTime::Now() + remaining,
      .title = std::string(AppServices::Text("localPush", Concat(reminder.code, ".title"))),
      .message = std::string(AppServices::Text("localPush", Concat(reminder.code, ".message"))),
      .bgColor = engine::kBlack,
      .channel = std::string(KervoLocalNotification::CHANNEL_ID),
      .group = std::string(KervoLocalNotification::ANDROID_NOTIFICATION_GROUP_ID),
  });
}

}  // namespace

void Main_LocalPush::SetNotification(bool cook, bool stamina) {
  if (!User::isLogedIn() || !User::userData || !User::userData->initialized()) return;
  if (cook) Cook();
  if (stamina) Stamina();
}

// The ids differ, so each reminder replaces its own predecessor and not the other.
void Main_LocalPush::Cook() { Schedule({0, "cook", "Food"}, User::userData->food->Get_Status().timeLeft); }
void Main_LocalPush::Stamina() { Schedule({1, "stamina", "Stamina"}, User::userData->stamina->Get_leftTime_total()); }

void Main_LocalPush::ClearNotification() {
  KervoLocalNotification::CancelAllNotifications();
  KervoLocalNotification::ClearShowingNotifications();
}
