// The ways into the game that need a vendor of their own or a transfer value. tests/plays has those of the server.

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

#include "App/Login/loaddata.h"
#include "App/Server/APIServer.h"
#include "App/Startup/startup.h"
#include "App/Startup/startup_ui.h"
#include "Data/Url.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Preferences.h"
#include "Engine/Play/Application.h"
#include "Root.h"
#include "User/Account/KeptSaves.h"
#include "User/Economy/Currency.h"
#include "User/Meta.h"

using engine::Preferences;

namespace {

struct MoodyVendor : ChannelMarketVendorStrategy {
  void LogIn(OnSignedIn onSuccess, OnSignInFailed onFail) override {
    calls += "in;";
    refusals-- > 0 ? onFail("No ticket") : ChannelMarketVendorStrategy::LogIn(onSuccess, onFail);
  }
  void LogOut() override {
    calls += "out;";
    ChannelMarketVendorStrategy::LogOut();
  }

  int refusals = 0;
  std::string calls;
};

class Entry : public Root {
 protected:
  Entry() {
    Preferences::SetInt(startup::KEY_AGREEMENT_DONE, 1);
    MarketVendorDelegator::strategySettable = std::make_unique<MoodyVendor>();
  }

  static MoodyVendor& Vendor() { return static_cast<MoodyVendor&>(MarketVendorDelegator::PlatformStrategy()); }
  void Start() { root().sceneSwapper->SwapTo("startup"); }
  void PlayOnceAndLeave() {
    Start();
    player.Do("until story\nwait 2");
    User::SaveAll();
    User::Forget(false);
  }
  void Change(std::string scene, Value value, std::string_view commands) {
    root().ChangeScene(std::move(scene), std::move(value));
    player.Do(commands);
  }
};

TEST_F(Entry, AVendorThatRefusesIsAskedAgainFromTheTitleAndAtStartUp) {
  Vendor().refusals = 1;
  Start();
  player.Do("until \"*No ticket\"\ntap \"OK\"\ntap idle/start\nuntil story\nwait 2");
  User::SaveAll();
  const std::string uid = User::userAuth->uid;
  User::Forget(false);

  Vendor().refusals = 1;
  Vendor().calls.clear();
  Start();
  player.Do("until \"*No ticket\"\ntap uid\ntap \"Try again\"\nuntil story");
  EXPECT_EQ(Vendor().calls, "in;out;in;");
  EXPECT_EQ(engine::Device::Clipboard(), uid);
}

TEST_F(Entry, SomebodyElseOnTheDeviceGetsTheirOwnAccountAndStaysSignedIn) {
  PlayOnceAndLeave();
  const std::string firstUid = User::Try_GetSavedAuth_UID().value();
  Preferences::Delete("CHANNEL_ACCOUNT");
  Vendor().calls.clear();
  Start();
  player.Do("until login\ntap \"New game\"\nuntil story");
  EXPECT_EQ(Vendor().calls, "in;in;");
  EXPECT_NE(User::userAuth->uid, firstUid);
}

TEST_F(Entry, AGuestIsAskedForNoSlotsAndComesBackAsTheSamePlayer) {
  MarketVendorDelegator::strategySettable = std::make_unique<DevMarketVendorStrategySettable>();
  player.Do("write answers \"/loadUserDataMetas info 10\"");
  PlayOnceAndLeave();
  const std::string uid = User::Try_GetSavedAuth_UID().value();
  Start();
  player.Do("until story");
  EXPECT_EQ(User::userAuth->uid, uid);
}

TEST_F(Entry, ASlotThatFailsIsRetriedAndOneThatDoesNotReadLeadsBackToTheChoice) {
  Start();
  player.Do("until story");
  const char* saves[] = {R"({"story": {"viewe)", R"({"story": {"viewedList": ["main_000"]}})"};
  for (const int slot : {0, 1}) {
    APIServer::ins->SaveUserData(User::userAuth->GetAuthJson(), saves[slot], slot + 1, 0, "1.0.0", {});
    player.StepFrames(2);
  }

  Change("login", {}, R"(write answers "/loadUserData once info 12"
                         tap slot1/load
                         tap "Try again"
                         until "That save could not be read*"
                         stored preferences/USER_DATA_LIVE ""
                         tap "OK"
                         tap slot2/load
                         until outgame)");
  EXPECT_EQ(User::savedData(), saves[1]);
}

TEST_F(Entry, AnEarlierSlotLeavesTheLatestGameToBeOffered) {
  Start();
  player.Do("until story");
  const char* saves[] = {R"({"time_started": 1, "time_calculated": 900000000})",
                         R"({"time_started": 1, "time_calculated": 5000, "story": {"viewedList": ["main_000"]}})"};
  for (const int slot : {1, 0}) {
    player.Do("wait 1");
    APIServer::ins->SaveUserData(User::userAuth->GetAuthJson(), saves[slot], slot, 0, "1.0.0", {});
    player.StepFrames(2);
  }

  Change("login", {}, "tap slot1/load\nuntil outgame");
  EXPECT_EQ(User::savedData(), saves[1]);
  const auto offered = KeptSaves::ToOffer(KeptSaves::Cause::MadeWay, DateTime::MaxValue);
  ASSERT_TRUE(offered);
  EXPECT_EQ(offered->text, saves[0]);
}

TEST_F(Entry, SigningOutFromPlayEmptiesTheDeviceAtOnce) {
  SignInWith();
  root().PreparePlay();
  User::SaveAll();
  Vendor().refusals = 1;
  Change("login", {}, "until \"*No ticket\"");
  EXPECT_EQ(User::savedData(), "");
}

TEST_F(Entry, ADownloadReplacesTheGameOnlyWhenItReads) {
  const auto saveOf = [](const char* name) { return Concat(R"({"meta": {"nickname": ")", name, R"("}})"); };
  SignInWith(saveOf("old"));
  root().PreparePlay();
  User::SaveAll();

  Change("loaddata", {}, "until \"That save is empty.\"\ntap \"OK\"\nuntil outgame");
  Change("loaddata", loaddata::InitializeData{"{\"meta\""}, "until \"That save could not*\"\ntap \"OK\"\nuntil story");
  EXPECT_EQ(User::userData->meta->nickname, "old");
  EXPECT_NE(User::savedData().find("old"), std::string::npos);

  Change("loaddata", loaddata::InitializeData{saveOf("new")}, "until loaddata\nuntil story");
  EXPECT_EQ(User::userData->meta->nickname, "new");
  EXPECT_TRUE(User::userData->initialized());
  EXPECT_EQ(User::savedData(), saveOf("new"));
}

TEST_F(Entry, ANewLanguageOpensTheTownAnew) {
  Change("languageChanger", "ko", "until outgame");
  EXPECT_EQ(root().options->language(), "ko");
}

TEST_F(Entry, TheTermsOpenTheirPagesAndTheSelectorAsksInThePickedLanguage) {
  Preferences::Delete(startup::KEY_AGREEMENT_DONE);
  Start();
  player.Do("tap agreement/privacy");
  EXPECT_EQ(engine::Device::LastOpenedAddress(), data_url::Get_PrivacyPolicy("en"));

  bool finished = false;
  root().GetNode().GetBelow<startup>()->languageSelector->Show([&] { finished = true; });
  player.Do(R"(tap "한국어"
               tap "취소"
               tap "简体中文"
               until "用简体中文继续吗？")");
  EXPECT_EQ(root().options->language(), "en");
  player.Do("tap \"确定\"\nuntil \"同意并开始\"\nabsent shade");
  EXPECT_TRUE(finished);
}

class Mishaps : public Entry {
 protected:
  Mishaps() {
    Start();
    player.Do("until story\nwait 2");
  }

  static std::string InHome(std::string_view name) { return Concat(engine::Device::Home(), "/", name); }
  static void Earn(int gems) { User::userData->currency->Add({data::currency().Get_element("normal_gem"), gems}); }
  static bool HasEarned(int gems, const std::string& file = InHome("preferences/USER_DATA_LIVE")) {
    Preferences::Flush();
    const auto saved = User::ReadData(engine::files::Read(file).value_or("")).data;
    saved->Initialize();
    return saved->currency->Can_Use({data::currency().Get_element("normal_gem"), gems});
  }
  static void Leave() {
    User::SaveAll();
    Preferences::Flush();
    User::Forget(false);
    LocalServer::Kill();
  }
  // Files are written beside their place first, so a folder there refuses them as a full disk would.
  void Refuse(std::string_view name) {
    log.Allow("Cannot write");
    engine::files::MakeFolder(InHome(name) + ".new");
  }
  static void Accept(std::string_view name) { engine::files::Remove(InHome(name) + ".new"); }
};

TEST_F(Mishaps, ALostOrDamagedServerDatabaseCostsNoGame) {
  Earn(7000);
  for (const bool isDamaged : {false, true}) {
    Leave();
    engine::files::Remove(InHome("server"));
    if (isDamaged) engine::files::Replace(InHome("server/game.sqlite"), std::string(4096, '?'));
    Start();
    player.Do("until \"*Your game on this device simply goes on*\"\ntap \"OK\"\nuntil login\nuntil story\nwait 2");
    User::SaveAll();
    EXPECT_TRUE(HasEarned(7000));
  }
  EXPECT_TRUE(engine::files::Exists(InHome("server/game.sqlite.damaged-1")));
}

TEST_F(Mishaps, AGameThatMakesWayForAnotherIsOfferedAtTheNextStart) {
  Earn(7000);
  Leave();
  Preferences::Delete("CHANNEL_ACCOUNT");  // Somebody else, as far as the server knows.
  Start();
  player.Do("until login\nuntil \"Go on with the game on this device?*\"\ntap \"New game\"\nuntil story\nwait 2");
  EXPECT_FALSE(HasEarned(7000));

  Leave();
  Start();
  player.Do("until \"You have another game here*\"");
  Refuse("preferences/USER_DATA_LIVE");
  player.Do("tap \"Take that one\"");
  ASSERT_TRUE(player.StepUntil([] { return User::initialized; }));
  EXPECT_TRUE(HasEarned(7000, InHome("preferences/USER_DATA_LIVE.kept-left-1")));  // It is nowhere else yet.
  Accept("preferences/USER_DATA_LIVE");
  User::SaveAll();
  EXPECT_TRUE(HasEarned(7000));
}

// As after a start by root. A link to itself is refused to everybody, root included.
TEST_F(Mishaps, ASaveThatCannotBeReadIsNoMissingOne) {
  Earn(7000);
  Leave();
  const std::string save = InHome("preferences/USER_DATA_LIVE"), hidden = InHome("hidden");
  std::filesystem::rename(save, hidden);
  std::filesystem::create_symlink(save, save);
  log.Allow("Cannot read " + save);
  Start();
  player.Do("until \"A file of your game cannot be read*\"");
  std::filesystem::rename(hidden, save);
  player.Do("tap \"Try again\"");
  ASSERT_TRUE(player.StepUntil([] { return User::initialized; }));
  User::SaveAll();
  EXPECT_TRUE(HasEarned(7000));
}

TEST_F(Mishaps, ASecondGameOnOneHomeSaysSoAndEndsWithoutSaving) {
  Leave();
  engine::Device::SetHome(std::string(engine::Device::Home()));
  const int firstGame = open(InHome("").c_str(), O_RDONLY);
  ASSERT_EQ(flock(firstGame, LOCK_EX | LOCK_NB), 0);
  Start();
  player.Do("until \"The game is running already*\"\ntap \"Quit\"\nended");
  EXPECT_FALSE(User::userData);
  close(firstGame);
}

TEST_F(Mishaps, ARefusedSaveIsToldOnceAndWrittenWhenThereIsRoom) {
  Earn(7000);
  Refuse("preferences/USER_DATA_LIVE");
  User::SaveAll();
  player.Do("until \"*could not be saved*\"\ntap \"OK\"\nwait 11\nabsent saveWatch/dialog");
  EXPECT_FALSE(HasEarned(7000));
  Accept("preferences/USER_DATA_LIVE");
  player.Do("wait 11");
  EXPECT_TRUE(HasEarned(7000));
}

TEST_F(Mishaps, TheGameDoesNotCloseOverARefusedSaveWithoutAWord) {
  Earn(7000);
  Refuse("preferences/USER_DATA_LIVE");
  engine::Application::RequestClose();
  player.Do("until \"*quit without saving*\"\ntap \"Try again\"\nuntil \"*quit without saving*\"");
  Accept("preferences/USER_DATA_LIVE");
  player.Do("tap \"Try again\"\nended");
  EXPECT_TRUE(HasEarned(7000));
}

TEST_F(Mishaps, AFullDiskAtTheStartIsCalledByItsName) {
  Earn(7000);
  Leave();
  Refuse("probe");
  player.Do("write answers \"/updateTempToken once info 10\"");
  Start();
  player.Do("until \"The disk is full*\"");
  Accept("probe");
  player.Do("tap \"Try again\"");
  ASSERT_TRUE(player.StepUntil([] { return User::initialized; }));
  EXPECT_TRUE(HasEarned(7000));
}

}  // namespace
