// The game's side alone, against answers that the test makes up.
#include "server/Client.h"
#include "App/BuildHelper_Asset.h"
#include "App/SignIn/SocialAuth.h"
#include "Engine/Platform/Preferences.h"
#include "User/Account/KeptSaves.h"
#include "User/Meta.h"
#include "Utilities/Time/UnixTime.h"
#include "support/FakeHttp.h"

namespace {

using engine::Concat;
using engine::HttpResponse;

class FakeServer : public Client {
 protected:
  FakeServer() {
    BuildHelper_Asset::Current().serverType = BuildHelper_Asset::ServerType::Remote_Stage;
    MarketVendorDelegator::PlatformStrategy().LogIn(nullptr, nullptr);
    User::userAuth = std::make_unique<User::UserAuth>(User::UserAuth{SocialType::CHANNEL, "old", "me"});
    User::Load_Data();
  }
  ~FakeServer() override { BuildHelper_Asset::Current().serverType = BuildHelper_Asset::ServerType::Local; }

  static std::string Mine(std::string_view result) {
    return Concat(R"({"info":0,"uid":"me","tempToken":"new","result":)", result, "}");
  }
  static std::string Status(int state, DateTime time) {
    return Concat(R"({"info":0,"result":{"version":"1.0.0","status":)", state,
                  ",\"time\":", UnixTime::GetUnixTimestampMillis(time), "}}");
  }
  void HearTime(DateTime time, std::string events = "[]") {
    http.Once("/getServerStatus", Status(0, time));
    http.Once("/getEventInfo", std::move(events));
    status.Get_ServerStatus(nullptr, nullptr);
    StepFrames(2);
  }
  void Pass(int64_t milliseconds) {
    clock.Pass(milliseconds);
    StepFrames();
  }
  void Poll(int frames = 1) {
    for (int i = 0; i < frames; ++i) {
      Controller::UpdateAuto();
      StepFrames();
    }
  }

  FakeHttp http;
  const DateTime noon{2026, 5, 1, 12};
};

TEST_F(FakeServer, EveryAnswerEndsInOneCallbackAndOnlyASoundOneChangesTheAccount) {
  for (const char* expected : {"Timeout!", "WebAPI Send Err", "Received Empty", "PARSE FAIL", "the server's reply"})
    log.Allow(expected);
  const auto body = [](std::string text) { return HttpResponse::Answered(200, std::move(text)); };
  const std::string sound = Mine(R"({"isBanned":false,"isTester":true})");
  const std::tuple<int, HttpResponse, const char*> cases[] = {
      {20'900, body(sound), "ok;"},
      {21'000, body(sound), "ERROR_TIMEOUT;"},
      {20'000, HttpResponse::Failed("timed out"), "ERROR_CONNECTIONFAIL;"},
      {0, HttpResponse::Answered(503, sound), "ERROR_CONNECTIONFAIL;"},
      {0, body(""), "ERROR_CONNECTIONFAIL;"},
      {0, body("<html>"), "ERROR_NULL;"},
      {0, body("{}"), "ERROR_NULL;"},
      {0, body(R"({"info":313})"), "ERROR_TEMPTOKEN_EXPIRED;"},
      {0, body(Mine(R"({"isTester":true})")), "ERROR_NULL;"},
      {0, body(R"({"info":0,"uid":"you","tempToken":"new","result":{"isBanned":false,"isTester":true}})"),
       "ERROR_NULL;"}};
  for (const auto& [delay, response, expected] : cases) {
    *User::userAuth = {SocialType::CHANNEL, "old", "me"};
    User::API_GetUserStatus(Succeed(), Fail());
    Pass(delay);
    http.Answer("/user/getUserStatus", response);
    StepFrames(2);
    const bool accepted = outcome == "ok;";
    EXPECT_EQ(TakeOutcome(), expected) << response.body;
    EXPECT_EQ(User::userAuth->tempToken, accepted ? "new" : "old");
    EXPECT_EQ(User::userAuth->isTester, accepted);
  }
  EXPECT_TRUE(log.Has("isBanned: it is missing"));
  EXPECT_EQ(http.LastField("/getUserStatus", "auth_data"), R"({"tempToken":"old","uid":"me","socialType":"CHANNEL"})");
}

TEST_F(FakeServer, AnAnswerForAnAccountThatHasLeftIsDropped) {
  User::API_GetMails(Succeed(), Fail());
  User::Local_LogOut(true);
  User::API_GetMails(Succeed(), Fail());
  http.Answer("/getMails", Mine("null"));
  StepFrames(2);
  EXPECT_EQ(outcome, "ERROR_USERAUTH;");
  EXPECT_EQ(http.Requests().size(), 1);
}

TEST_F(FakeServer, BeingToldToSignInAgainRenewsTheChannelSession) {
  http.Once("", R"({"info":104})");
  log.Clear();
  User::API_GetUserStatus(Succeed(), Fail());
  StepFrames();
  EXPECT_EQ(outcome, "ERROR_USER_RELOGIN_NEEDED;");
  EXPECT_TRUE(log.Has("Channel-LogOut\nChannel-LogIn"));
  EXPECT_TRUE(SocialAuthManager::isSocialLoggedIn());
}

TEST_F(FakeServer, NothingIsSentWhenTheChannelSessionCannotBeRefreshed) {
  log.Allow("Social Adapter null");
  SocialAuthManager::SocialLogout();
  User::API_UpdateTempToken(Succeed(), Fail());
  EXPECT_EQ(outcome, "ERROR_SOCIAL_REFRESH_FAILED;");
  EXPECT_TRUE(http.Requests().empty());
}

TEST_F(FakeServer, TheServersClockJumpsOnlyBeyondTwoMinutesAndIgnoresTheDevices) {
  EXPECT_EQ(status.currentTime_estimated(), DateTime::MinValue);
  Pass(100'000);
  HearTime(noon);
  Pass(60'000);
  clock.utcMilliseconds -= 86'400'000;
  EXPECT_EQ(status.currentTime_estimated(), noon.AddMinutes(1));
  Pass(-30'000);
  EXPECT_EQ(status.currentTime_estimated(), noon.AddMinutes(1));
  HearTime(noon.AddMinutes(3));
  EXPECT_EQ(status.currentTime_estimated(), noon.AddMinutes(1));
  HearTime(noon.AddMinutes(3).AddMilliseconds(1));
  EXPECT_EQ(status.currentTime_estimated(), noon.AddMinutes(3).AddMilliseconds(1));

  http.Once("/getServerStatus", R"({"info":0,"result":{"version":"1.0.0","status":0,"time":1767600000000000}})");
  status.Get_ServerStatus(Succeed(), Fail());
  StepFrames(4);
  EXPECT_TRUE(TakeOutcome().ends_with("ERROR_NULL;"));
  EXPECT_EQ(status.currentTime_estimated(), noon.AddMinutes(3).AddMilliseconds(1));
}

TEST_F(FakeServer, AnEventRunsInsideItsWindowAndIsAnnouncedOnce) {
  using Events = Controller::EventStatus;
  HearTime(noon, R"([{"code":"picnic","startTimeYearly":"05-01 13:00","endTimeYearly":"05-02"},
                     {"code":"unheard of","startTimeYearly":"01-01","endTimeYearly":"12-31"},
                     {"code":"zodiac","startTimeYearly":"04-20","endTimeYearly":"01-05"}])");
  engine::Subscriptions subscriptions;
  subscriptions.Add(Events::OnEventStatusChanged.action, this,
                    [this] { outcome += Concat("[", Events::currentEventCode(), "]"); });
  for (int hour = 0; hour < 13; ++hour) {
    Events::TryAutoUpdate();
    if (hour == 2) Events::Update();
    Pass(3'600'000);
  }
  EXPECT_EQ(outcome, "[26.5_picnic][]");
  EXPECT_EQ(Events::nextUpdateTime, DateTime(2027, 1, 1));
}

TEST_F(FakeServer, PollingStopsAtACriticalErrorAndGoesOnAfterTheRetry) {
  log.Allow("WebAPI Send Err");
  HearTime(noon);
  StartPlaying();
  Poll(3);
  EXPECT_EQ(http.Count("/getMails"), 1);
  EXPECT_EQ(http.Count("/getUserStatus"), 0) << "it waits for the server's status";

  http.Answer("/getServerStatus", HttpResponse::Failed("no network"));
  StepFrames();
  Pass(3'600'000);
  Poll(3);
  Controller::Manual_GetMail();
  EXPECT_EQ(Controller::criticalErrorStatus(), Critical::connectionFail_getServerStatuts);
  EXPECT_EQ(http.Count("/getMails"), 1);

  http.Once("/notice.json", " \n");
  http.Once("/getServerStatus", Status(0, noon.AddHours(1)));
  http.Once("/getEventInfo", "no table");
  Controller::Manual_GetMaintenanceNotice(nullptr, Controller::Manual_GetServerStatus);
  Poll(5);
  EXPECT_EQ(Controller::criticalErrorStatus(), Critical::idle);
  EXPECT_FALSE(Controller::isManualWorking());
  EXPECT_EQ(http.Count("/getUserStatus"), 1);
  EXPECT_EQ(http.Count("/getMails"), 2);
}

TEST_F(FakeServer, EachStatusLeadsToItsCriticalError) {
  const std::tuple<int, std::string, Critical> cases[] = {
      {1, Mine(R"({"isBanned":false,"isTester":false})"), Critical::idle},
      {2, "", Critical::hardUpdate},
      {3, "", Critical::notTester},
      {4, "", Critical::maintenance},
      {0, R"({"info":312})", Critical::tokenError},
      {0, R"({"info":104})", Critical::connectionFail_getUserStatus},
      {0, Mine(R"({"isBanned":true,"isTester":false})"), Critical::banned}};
  StartPlaying();
  http.Always("/getEventInfo", "[]");
  for (const auto& [state, userStatus, expected] : cases) {
    Controller::ResetAll();
    http.Always("/getServerStatus", Status(state, noon));
    http.Always("/getUserStatus", userStatus);
    Poll(5);
    EXPECT_EQ(Controller::criticalErrorStatus(), expected) << state << userStatus;
  }
}

TEST_F(FakeServer, ManualCallsRunOneAtATimeAndEndAlsoWithoutAScreen) {
  StartPlaying();
  Controller::Manual_GetMail();
  Controller::Manual_GetCsList();
  EXPECT_EQ(http.Requests().size(), 1);
  http.Answer("", R"({"info":1})");
  StepFrames();
  Controller::Manual_GetCsList();
  http.Answer("/getCSList", R"({"info":106})");
  StepFrames();
  EXPECT_FALSE(Controller::isManualWorking());
  EXPECT_EQ(Controller::criticalErrorStatus(), Critical::banned);
}

TEST_F(FakeServer, OverlappingFetchesBringEachMailOnce) {
  http.Always("",
              Mine(R"({"lastIndex":7,"mails":[{"idx":7,"info":"{\"ko\":\"빵\"}","expirationTime":1,"reward":"{}"}]})"));
  User::API_GetMails(Succeed(), Fail());
  User::API_GetMails(Succeed(), Fail());
  StepFrames();
  EXPECT_EQ(outcome, "ok;ok;");
  ASSERT_EQ(User::serverData->mail.list.size(), 1);
  EXPECT_EQ(User::serverData->mail.list[0].GetLocalizedInfo("ko"), "빵");
}

TEST_F(FakeServer, TheEmergencyNoticeAlwaysAnswers) {
  for (const char* expected : {"Emergency Notice Receive Failed", "Timeout!"}) log.Allow(expected);
  const std::tuple<int, const char*, const char*> cases[] = {
      {10'900, R"({"state":1,"message":{"kr":"soon"}})", "1 soon"},
      {11'000, R"({"state":1,"message":{"kr":"soon"}})", "late"},
      {0, R"({"state":1})", "failed"},
      {0, " \n", "-1 "}};
  for (const auto& [delay, text, expected] : cases) {
    EmergencyNotice::ins->GetEmergencyNotice([&](int state, auto message) { outcome = Concat(state, " ", message); },
                                             [&](bool isTimeout) { outcome = isTimeout ? "late" : "failed"; });
    http.Answer("/stage/notice.json", text);
    Pass(delay);
    EXPECT_EQ(TakeOutcome(), expected);
  }
}

TEST_F(FakeServer, UploadsWaitHalfAnHourAndLocalSavesTenMinutes) {
  HearTime(noon);
  StartPlaying();
  std::string saves;
  for (int minute = 0; minute <= 30; minute += 5) {
    User::Set_savedData("");
    const int uploads = http.Count("/saveUserData");
    MainController_autoSave::TrySave_LocalAndSever();
    MainController_autoSave::UpdateAuto();
    saves += http.Count("/saveUserData") > uploads ? 'U' : User::savedData().empty() ? '-' : 'L';
    Pass(300'000);
  }
  EXPECT_EQ(saves, "U-L-L-U");
}

TEST_F(FakeServer, AGuestsProgressIsSavedOnTheDeviceInstead) {
  User::userAuth->socialType = SocialType::ANONYMOUS;
  StartPlaying();
  MainController_autoSave::TrySave_LocalAndSever();
  EXPECT_TRUE(http.Requests().empty());
  EXPECT_EQ(User::savedData(), User::userData->ToJson());
}

TEST_F(FakeServer, ADamagedSaveIsReportedAndTheLastGoodOneComesBack) {
  for (const char* expected : {"USER_AUTH_LIVE", "does not load"}) log.Allow(expected);
  StartPlaying();
  User::userData->meta->nickname = "Crumb";
  User::SaveAll();
  for (const std::string& damaged : {User::savedData().substr(0, 100), std::string()}) {
    engine::Preferences::SetString(User::KEY_DATA, damaged);
    engine::Preferences::SetString(User::KEY_Auth, "{");
    EXPECT_FALSE(User::LoadAll());
    EXPECT_TRUE(User::isLogedIn());
    const auto good = KeptSaves::ToOffer(KeptSaves::Cause::Damaged, Main_serverStatus::Now());
    ASSERT_TRUE(good && User::Replace_Data(good->text));
    EXPECT_EQ(User::userData->meta->nickname, "Crumb");
  }
  User::Local_LogOut();
  EXPECT_TRUE(User::LoadAll());
  EXPECT_FALSE(User::isLogedIn() || User::userData->meta->nickname);
}

TEST_F(FakeServer, ASlotOfANewerGameCannotBeLoaded) {
  const Version own = BuildHelper_Asset::Current().version();
  EXPECT_TRUE(User::SaveDataMeta{.clientVersion = own.ToString()}.CanLoad());
  EXPECT_FALSE(User::SaveDataMeta{.clientVersion = Concat(own.numbers[0], ".", own.numbers[1] + 10)}.CanLoad());
}

// An SDK whose adverts end when the test says so.
struct SlowSdk : DesktopChannelSdk {
  void CallFunctionWithCallback(int, const std::string&) override { ++advertsBegun; }
  ChannelListener& Listener() { return *listener; }
  int advertsBegun = 0;
};

TEST_F(FakeServer, OnlyAWholeAdvertIsRewardedAndOneRunsAtATime) {
  auto owned = std::make_unique<SlowSdk>();
  SlowSdk& sdk = *owned;
  Spawn<ChannelHandler>(std::move(owned));
  const auto play = [this](const char* name) {
    MarketVendorDelegator::PlatformStrategy().PlayAd([=, this] { outcome += name; });
  };
  play("broken off");
  sdk.Listener().OnAdFailed("");
  play("whole");
  play("meanwhile");
  sdk.Listener().OnAdSucceeded("");
  EXPECT_EQ(outcome, "whole");
  EXPECT_EQ(sdk.advertsBegun, 2);
}

}  // namespace
