#include <map>

#include "App/Notifications/KervoLocalNotification.h"
#include "App/Notifications/LocalNotificationAdapter.h"
#include "App/Services/KervoWebview.h"
#include "App/Services/Main_TouchEffect.h"
#include "DevTools/KervoSystemTimeSample.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Platform/Device.h"
#include "Root.h"
#include "User/AllParts.h"
#include "Utilities/Time/UnixTime.h"

namespace {

struct Phone : NotificationSystem {
  void RequestPermission() override { permission = Permission::Pending; }
  Permission PermissionStatus() const override { return permission; }
  void RegisterGroup(std::string_view, std::string_view) override {}
  void RegisterChannel(const Channel&) override { ++channels; }
  void Send(const LocalNotification& sent, std::string_view, std::string_view) override {
    waiting.emplace(sent.id, sent);
  }
  void Cancel(int id) override { waiting.erase(id); }
  void CancelAllScheduled() override { waiting.clear(); }
  void RemoveAllShown() override {}

  Permission permission = Permission::NotRequested;
  int channels = 0;
  std::multimap<int, LocalNotification> waiting;
};

class Reminders : public Root {
 protected:
  Reminders() {
    KervoLocalNotification::UseSystem(&phone);
    KervoLocalNotification::Initialize();
    root().PreparePlay();
    data.time_calculated = UnixTime::GetUnixTimestampMillis(DateTime::UtcNow());
    data.stamina->number = 0;
  }
  ~Reminders() override { KervoLocalNotification::UseSystem(nullptr); }

  Phone phone;
  UserData& data = SignInWith();
};

TEST_F(Reminders, ComeWhenStaminaIsFullAndTheShelfEmptyAndGoWhenThePlayerIsBack) {
  data.food->Get_element("food_000")->hiddenStatus = HiddenStatus::confirmed;
  data.food->Get_element("food_000")->number = 500;
  const DateTime sold = DateTime::Now() + data.food->Get_Status().timeLeft;
  const DateTime full = DateTime::Now() + data.stamina->Get_leftTime_total();
  player.Do("wait 1\npause\nresume\nwait 1\npause\nresume");

  ASSERT_EQ(phone.waiting.size(), 2u) << "each replaces its last, and nothing is cleared before the permission";
  EXPECT_EQ(phone.waiting.find(0)->second.fireAt, sold);
  EXPECT_EQ(phone.waiting.find(0)->second.title, "The shelf is empty");
  EXPECT_EQ(phone.waiting.find(1)->second.fireAt, full);

  phone.permission = Phone::Permission::Allowed;
  player.Do("wait 1\npause\nresume");
  EXPECT_EQ(phone.channels, 1);
  EXPECT_TRUE(phone.waiting.empty());
}

TEST_F(Reminders, NoneForWhatIsSwitchedOffEmptyOrOver) {
  root().options->Set_alarm_stamina(false);
  player.Do("wait 1\npause");
  EXPECT_TRUE(phone.waiting.empty());

  root().options->Set_alarm_stamina(true);
  player.Do("resume\nclock +30d\nwait 1\npause");
  EXPECT_TRUE(phone.waiting.empty());
}

using Services = Root;

TEST_F(Services, EachTapIsMarkedOnceWhereItFellByAnIdleEffect) {
  const Node& effects = root().touchEffect->GetNode();
  player.Do("tap 100,100\ntap 200,100\ntap 300,100");
  EXPECT_EQ(effects.ChildCount(), 3);

  player.Do("wait 2\ntap 900,20");
  EXPECT_EQ(effects.ChildCount(), 3);
  EXPECT_TRUE(effects.Child(0).IsActive());
  const Vec3 seen = root().touchEffect->myCam()->WorldToScreen(effects.Child(0).WorldPosition());
  EXPECT_NEAR(seen.x, 900, 0.1f);
  EXPECT_NEAR(seen.y, 700, 0.1f);
}

TEST_F(Services, TheWebViewHandsPagesToTheBrowserAndReportsARefusal) {
  struct : IKervoWebviewCallback {
    void onReceivedError(std::string_view) override { heard += "error;"; }
    void onPageStarted(std::string_view) override { heard += "started;"; }
    void onPageFinished(std::string_view) override { heard += "finished;"; }
    void onShow() override { heard += "shown;"; }
    void onClose() override { heard += "closed;"; }
    std::string heard;
  } receiver;
  KervoWebview::Instance().SetCallbackInterface(&receiver);
  KervoWebview::Instance().Show("https://example.org/news");
  KervoWebview::Instance().Show("file:///news");
  EXPECT_EQ(engine::Device::LastOpenedAddress(), "https://example.org/news");
  EXPECT_EQ(receiver.heard, "shown;started;closed;error;");
}

TEST(ClockSample, RemembersThatAClockRanBack) {
  static int64_t reading;
  reading = 5000;
  const DateTime start(2026, 1, 5);
  KervoSystemTimeSample::Tracker tracker(
      "", [] { return reading; }, start);
  reading = 4990;
  EXPECT_EQ(tracker.GetEstimatedDateTime(), start.AddMilliseconds(-10));
  reading = 6000;
  EXPECT_EQ(tracker.GetEstimatedDateTime(), start.AddSeconds(1));
  EXPECT_TRUE(tracker.timeWentBackwardErrorOccured);
}

}  // namespace
