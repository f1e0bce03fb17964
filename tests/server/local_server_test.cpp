// The game's side and the real local server together, over HTTP.
#include <gmock/gmock.h>

#include <thread>

#include "App/Server/APIServer.h"
#include "App/Server/LocalServer.h"
#include "Data/Url.h"
#include "Engine/Core/Random.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Http.h"
#include "Engine/Platform/Preferences.h"
#include "User/Meta.h"
#include "User/Shop/API.h"
#include "server/Client.h"

namespace {

class RealServer : public Client {
 protected:
  ~RealServer() override { LocalServer::Kill(); }

  static void Write(const char* name, std::string_view text) {
    engine::files::Replace(engine::Device::Home() + "/" + name, text);
  }

  // Until the call has ended; the HTTP layer's own time-out bounds it.
  std::string Await() {
    while (outcome.empty()) {
      StepFrames();
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return TakeOutcome();
  }

  std::string SignIn() {
    User::Forget(false);
    MarketVendorDelegator::PlatformStrategy().LogIn(
        [this](const KervoSocialAuthResult& result) {
          User::API_Login(result.loginToken(), result.accessTokenSecret, result.userName, Succeed(), Fail());
        },
        nullptr);
    return Await();
  }
  void BecomeSomeoneElse() {
    engine::Preferences::Delete("CHANNEL_ACCOUNT");
    ASSERT_EQ(SignIn(), "ok;");
  }

  template <class... Args>
  std::string Call(auto call, Args... args) {
    call(args..., Succeed(), Fail());
    return Await();
  }
};

// Too random to pack into less than the few kilobytes that small forms have.
std::string LongName() {
  std::string name;
  while (name.size() < 200'000) name += static_cast<char>(engine::Random::Range('a', 'z'));
  return name;
}

TEST_F(RealServer, AnUploadComesBackToItsOwnerAndToNobodyElse) {
  ASSERT_EQ(SignIn(), "ok;");
  const std::string name = LongName(), uid = User::userAuth->uid;
  User::userData->meta->nickname = name;
  EXPECT_EQ(Call(User::API_SaveUserData, 2), "ok;");

  ASSERT_EQ(SignIn(), "ok;");
  EXPECT_EQ(User::userAuth->uid, uid);
  EXPECT_EQ(Call(User::API_LoadUserDataMetas), "ok;");
  EXPECT_TRUE(User::serverData->savedDataMetaBox.GetSavedDataMeta(2));
  EXPECT_EQ(Call(User::API_LoadUserDataAndSaveLocal, 2), "ok;");
  EXPECT_TRUE(User::userData->meta->nickname == name);

  BecomeSomeoneElse();
  EXPECT_EQ(Call(User::API_LoadUserData, 2), "ERROR_DATA_NOT_FOUND;");
  User::userAuth->uid = uid;
  EXPECT_EQ(Call(User::API_LoadUserData, 2), "ERROR_TEMPTOKEN_WRONG;");
  EXPECT_EQ(Call(User::API_UpdateTempToken), "ERROR_USER_RELOGIN_NEEDED;");
  User::userAuth->uid = "' OR 1=1 --";
  EXPECT_EQ(Call(User::API_LoadUserData, 2), "ERROR_USER_NOT_SIGNEDUP;");
}

TEST_F(RealServer, KilledInAnUploadItKeepsTheOldSaveOrTheNewOne) {
  log.Allow("WebAPI Send Err");
  ASSERT_EQ(SignIn(), "ok;");
  const std::string filler = LongName();
  std::string kept = "0" + filler;
  User::userData->meta->nickname = kept;
  ASSERT_EQ(Call(User::API_SaveUserData, 0), "ok;");

  for (int round = 1; round < 10; ++round) {
    const std::string sent = std::to_string(round) + filler;
    User::userData->meta->nickname = sent;
    User::API_SaveUserData(0, Succeed(), Fail());
    for (int frame = 0; frame < round * round; ++frame) {
      StepFrames();
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    LocalServer::Kill();
    const bool confirmed = Await() == "ok;";

    ASSERT_EQ(Call(User::API_LoadUserDataAndSaveLocal, 0), "ok;");
    const std::string loaded = *User::userData->meta->nickname;
    EXPECT_TRUE(loaded == sent || (loaded == kept && !confirmed)) << round;
    kept = loaded;
  }
}

TEST_F(RealServer, ASlotThatIsNoPlayerDataLeavesTheLocalSaveAlone) {
  ASSERT_EQ(SignIn(), "ok;");
  User::Save_Data();
  const std::string local = User::savedData();
  APIServer::ins->SaveUserData(User::userAuth->GetAuthJson(), "{\"cut", 1, 0, "1.0.0", {Succeed(), Fail()});
  ASSERT_EQ(Await(), "ok;");
  EXPECT_EQ(Call(User::API_LoadUserDataAndSaveLocal, 1), "ERROR_NULL;");
  EXPECT_EQ(User::savedData(), local);
}

TEST_F(RealServer, ATokenLapsesIsRenewedAndIsNeverStoredAsItIs) {
  Write("clock", "1000");
  ASSERT_EQ(SignIn(), "ok;");
  Write("clock", "700000000");
  EXPECT_EQ(Call(User::API_GetUserStatus), "ERROR_TEMPTOKEN_EXPIRED;");
  EXPECT_EQ(Call(User::API_UpdateTempToken), "ok;");
  EXPECT_EQ(Call(User::API_GetUserStatus), "ok;");

  const std::string folder = engine::Device::Home() + "/server/";
  std::string stored = log.Text();
  for (const std::string& name : engine::files::List(folder)) stored += *engine::files::Read(folder + name);
  EXPECT_NE(stored.find(User::userAuth->uid), stored.npos);
  EXPECT_EQ(stored.find(User::userAuth->tempToken), stored.npos);
  EXPECT_EQ(stored.find(SocialAuthManager::GetAccessTokenSecret()), stored.npos);
}

TEST_F(RealServer, AGuestLinksOnceAndCanThenWithdraw) {
  for (const char* expected : {"ok;", "api_alreadSignedUp;"}) {
    MarketVendorDelegator::strategySettable = std::make_unique<DevMarketVendorStrategySettable>();
    ASSERT_EQ(SignIn(), "ok;");
    MarketVendorDelegator::strategySettable.reset();
    EXPECT_EQ(Call(User::API_LinkSocial, SocialType::CHANNEL), expected);
  }
  ASSERT_EQ(SignIn(), "ok;");
  const auto withdraw = [&](std::string secret) {
    return Call(User::API_Withdrawal, "", SocialAuthManager::GetLoginToken(), secret, "", SocialType::CHANNEL);
  };
  EXPECT_EQ(withdraw("guessed"), "ERROR_USER_RELOGIN_NEEDED;");
  EXPECT_EQ(withdraw(SocialAuthManager::GetAccessTokenSecret()), "ok;");
  EXPECT_EQ(Call(User::API_GetUserStatus), "ERROR_USER_NOT_SIGNEDUP;");
}

TEST_F(RealServer, ACouponPaysOnceAndIsSavedAtOnce) {
  for (const char* expected : {"the server's reply", "PARSE FAIL"}) log.Allow(expected);
  Write("server/content.json", R"({"coupons": {
    "AAAAAAAAAAAAAAAA": {"group": "a", "single": true, "reward": {"currencyList_code": {"normal_gem": 5}}},
    "BBBBBBBBBBBBBBBB": {"group": "a", "reward": {}},
    "CCCCCCCCCCCCCCCC": {"group": "c", "expirationTime": 1, "reward": {}}}})");
  ASSERT_EQ(SignIn(), "ok;");
  StartPlaying();
  // The server redeems it, and its answer is spoilt on the way.
  Write("answers", R"(/useCoupon once patch {"reward": "{"})");
  EXPECT_EQ(Call(User::API_UseCoupon, std::string(16, 'a')), "serverError;");
  const std::pair<std::string, const char*> cases[] = {{std::string(16, 'a'), "ok;"},
                                                       {std::string(16, 'a'), "youAlreadyUsed;"},
                                                       {std::string(16, 'A'), "youAlreadyUsed;"},
                                                       {std::string(16, 'B'), "couponGroupAlreadyUsed;"},
                                                       {std::string(16, 'C'), "couponExpired;"},
                                                       {std::string(16, 'D'), "wrongCoupon;"},
                                                       {"short", "wrongCoupon;"}};
  for (const auto& [code, expected] : cases) EXPECT_EQ(Call(User::API_UseCoupon, code), expected) << code;
  EXPECT_EQ(User::ReadData(User::savedData()).data->api->usedCoupons.size(), 1);

  BecomeSomeoneElse();
  EXPECT_EQ(Call(User::API_UseCoupon, std::string(16, 'A')), "couponAlreadyUsedByOthers;");
}

TEST_F(RealServer, MailsNoticeAndSupportThreadsReachTheCacheAndSurviveARestart) {
  ASSERT_EQ(SignIn(), "ok;");
  EXPECT_EQ(Call(User::API_WriteNewCS, "My bread", "It is flat."), "ok;");
  const int idx = User::serverData->cs.list.at(0).idx;
  EXPECT_EQ(Call(User::API_WriteReplyToCS, idx, "Still & 100% flat."), "ok;");

  ASSERT_EQ(SignIn(), "ok;");
  EXPECT_EQ(Call(User::API_GetCsList), "ok;");
  EXPECT_TRUE(User::serverData->cs.Get_HasNew());
  EXPECT_EQ(Call(User::API_GetCsItem, idx) + Call(User::API_GetMails) + Call(User::API_GetNotice), "ok;ok;ok;");
  User::Save_ServerData();
  User::Load_ServerData();
  User::ServerData& cache = *User::serverData;
  EXPECT_FALSE(cache.cs.Get_HasNew());
  EXPECT_EQ(cache.cs.list.at(0).replies.at(1).message, "Still & 100% flat.");
  EXPECT_FALSE(cache.mail.Get_newMails().at(0)->rewardItem.isEmpty());
  EXPECT_TRUE(cache.notice.message);

  BecomeSomeoneElse();
  EXPECT_EQ(Call(User::API_GetCsItem, idx), "ERROR_DATA_NOT_FOUND;");
}

// Everything that a button opens in the browser, complete in every language.
TEST_F(RealServer, EachWebPageOfTheGameCanBeReadInFourLanguages) {
  const auto read = [](const std::string& address) {
    engine::HttpCall call = engine::HttpCall::Get(address, 10);
    while (!call.IsDone()) {
      StepFrames();
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return call.Response().body;
  };
  const std::string pages[] = {data_url::Get_TermsOfService("en"),
                               data_url::Get_PrivacyPolicy("en"),
                               data_url::Get_AgeRating("en"),
                               data_url::Get_StorePage(),
                               data_url::Get_ShareA(),
                               data_url::Get_ShareB("Pull up a chair!")};
  for (const std::string& page : pages) {
    for (const char* language : {"ko", "en", "zh", "zh-CN"}) {
      const std::string html =
          read(engine::Concat(page, page.find('?') < page.size() ? "&" : "?", "language=", language));
      EXPECT_THAT(html, testing::HasSubstr(engine::Concat("<html lang=\"", language, "\">"))) << page;
      EXPECT_THAT(html, testing::ContainsRegex("<h1>.+</h1>")) << page;
      for (const char* gap : {"<h2></h2>", "<p></p>"}) EXPECT_THAT(html, Not(testing::HasSubstr(gap))) << page;
    }
  }
  EXPECT_THAT(read(data_url::Get_PrivacyPolicy("en")), testing::HasSubstr(engine::Device::Home()));
  // A party ends as its last day begins.
  EXPECT_THAT(read(data_url::Get_Notice("en") + "page_event.html"), testing::HasSubstr("1 December – 28 December"));
  EXPECT_THAT(read(data_url::Get_Notice("ko")), testing::HasSubstr("12월 1일 – 12월 28일"));
}

TEST_F(RealServer, CannedAnswersAreUsedInOrderAndThenTheRealOnes) {
  for (const char* expected : {"WebAPI Send Err", "PARSE FAIL"}) log.Allow(expected);
  ASSERT_EQ(SignIn(), "ok;");
  Write("answers",
        "# a bad day\n/getUserStatus 2x info 313\n* once drop ; * once http 503\n"
        "* once body ? # nonsense\n* once patch {\"isBanned\": true}\n");
  std::string outcomes;
  for (int i = 0; i < 6; ++i) outcomes += Call(User::API_GetUserStatus);
  EXPECT_EQ(outcomes,
            "ERROR_TEMPTOKEN_EXPIRED;ERROR_TEMPTOKEN_EXPIRED;ERROR_CONNECTIONFAIL;ERROR_CONNECTIONFAIL;ERROR_NULL;ok;");
  EXPECT_TRUE(User::userAuth->isBanned);
  EXPECT_EQ(Call(User::API_GetUserStatus), "ok;");
  EXPECT_FALSE(User::userAuth->isBanned);
}

}  // namespace
