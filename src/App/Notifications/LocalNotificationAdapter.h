#pragma once

#include <functional>
#include <string>

#include "Utilities/Time/DateTime.h"
#include "Utilities/Vocabulary.h"

struct LocalNotification {
  int id = 0;
  DateTime fireAt;  // The device's local time.
  std::string title, message;
  Color bgColor;
  std::string channel, group;
};

// One platform's way to remind the player while the game is closed.
class LocalNotificationAdapterBase {
 public:
  virtual ~LocalNotificationAdapterBase() = default;
  virtual void Initialize(std::function<void(bool)> onInitializeDone) = 0;
  // Replaces the one of the same id. Returns the id, or -1 where nothing is ever shown.
  virtual int SendNotification(const LocalNotification& notification) = 0;
  virtual void CancelNotification(int id) = 0;
  virtual void CancelAllNotifications() = 0;
  virtual void ClearShowingNotifications() = 0;

  // 0xRRGGBB.
  static int ToInt(Color color);
};

// For platforms that cannot wake a closed game, the desktop among them.
class EditorLocalNotificationAdapter : public LocalNotificationAdapterBase {
 public:
  void Initialize(std::function<void(bool)>) override {}
  int SendNotification(const LocalNotification&) override { return -1; }
  void CancelNotification(int) override {}
  void CancelAllNotifications() override {}
  void ClearShowingNotifications() override {}
};
using iOSLocalNotificationAdapter = EditorLocalNotificationAdapter;

// What a phone's own code provides, where reminders need a permission and a channel.
class NotificationSystem {
 public:
  enum class Permission { NotRequested, Allowed, Denied, DeniedForGood, Pending, Blocked };
  enum class Importance { None = 0, Low = 2, Default = 3, High = 4 };
  struct Channel {
    std::string_view id, name, description, group;
    Importance importance;
    bool bypassesDoNotDisturb, showsBadge, lights, vibrates, privateOnLockScreen;
  };

  virtual void RequestPermission() = 0;
  virtual Permission PermissionStatus() const = 0;
  virtual void RegisterGroup(std::string_view id, std::string_view name) = 0;
  virtual void RegisterChannel(const Channel& channel) = 0;
  virtual void Send(const LocalNotification& notification, std::string_view smallIcon, std::string_view largeIcon) = 0;
  virtual void Cancel(int id) = 0;
  virtual void CancelAllScheduled() = 0;
  virtual void RemoveAllShown() = 0;

 protected:
  ~NotificationSystem() = default;
};

class AndroidLocalNotificationAdapter : public LocalNotificationAdapterBase {
 public:
  // The wait for the permission runs on `host`.
  AndroidLocalNotificationAdapter(NotificationSystem& system, Component& host) : system(system), host(&host) {}
  ~AndroidLocalNotificationAdapter() override { asking.Stop(); }

  void Initialize(std::function<void(bool)> onInitializeDone) override;
  int SendNotification(const LocalNotification& notification) override;
  void CancelNotification(int id) override { system.Cancel(id); }
  void CancelAllNotifications() override { system.CancelAllScheduled(); }
  void ClearShowingNotifications() override { system.RemoveAllShown(); }

 private:
  Routine AskPermission(std::function<void(bool)> onInitializeDone);
  void OnInitializePermitted();

  NotificationSystem& system;
  Ref<Component> host;
  RoutineHandle asking;
};
