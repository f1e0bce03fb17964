#include "Engine/Platform/Preferences.h"
#include "Outgame.h"
#include "User/Account/ServerData.h"

namespace {

class Account : public Outgame {
 protected:
  void OpenAccountPage() {
    ui().window->Open("menu", "account");
    player.Do("wait 0.4");
  }
  void Answer(std::string_view line) {
    log.Allow("WebAPI Send Err");
    player.Do(Concat("write answers \"", line, "\""));
  }
  void Confirm(int times) {
    while (times-- > 0) player.Do("wait 0.4\nhold selector/*/yes 1.6");
  }
  static bool IsLeaving() { return Main::ins()->isSceneChanging(); }
};

}  // namespace

TEST_F(Account, SigningOutWaitsUntilTheGameIsOnTheServer) {
  Play();
  OpenAccountPage();
  Answer("/saveUserData once http 503");
  player.Do("tap doors/logout");
  Confirm(1);
  player.Do("until \"Not saved.*\"");
  EXPECT_TRUE(User::userAuth);
  EXPECT_FALSE(IsLeaving());

  player.Do("tap doors/logout");
  Confirm(1);
  EXPECT_TRUE(player.StepUntil(IsLeaving));
  EXPECT_FALSE(User::userAuth);
  EXPECT_EQ(User::savedData(), "");
  player.Do("until chooser/slot0/load");
}

TEST_F(Account, DeletingItTakesThreeAnswersAndEndsItAtOnce) {
  Play();
  OpenAccountPage();
  for (const int agreed : {0, 1, 2}) {
    player.Do("gone toast/line\ntap account/withdrawal");
    Confirm(agreed);
    player.Do("wait 0.4\ntap selector/*/no\nuntil \"Cancelled.*\" 1");
  }

  const std::string another = R"({"time_started": 1})";
  for (const std::string& game : {another, User::userData->ToJson()}) {
    User::Set_savedData(game);
    engine::Preferences::KeepCopy(User::KEY_DATA, "left");
    engine::Preferences::KeepCopy(User::KEY_DATA, "away");
  }
  Answer("/withdrawal once http 503");
  player.Do("tap account/withdrawal");
  Confirm(3);
  player.Do("until \"It could not be deleted.*\"");
  Confirm(1);
  EXPECT_TRUE(User::userAuth);

  player.Do("tap account/withdrawal");
  Confirm(3);
  player.Do("until \"Your account is deleted.*\"");
  EXPECT_FALSE(User::userAuth);
  const auto kept = engine::Preferences::KeptCopies(User::KEY_DATA);
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(kept[0].value, another);
  player.Do("wait 5");
  Confirm(1);
  EXPECT_TRUE(IsLeaving());
}

TEST_F(Account, AGuestIsAskedTwiceAndLinkingUploadsTheGame) {
  MarketVendorDelegator::strategySettable = std::make_unique<DevMarketVendorStrategySettable>();
  Play();
  MarketVendorDelegator::strategySettable.reset();
  OpenAccountPage();
  player.Do("absent account/withdrawal\ntap doors/logout\nuntil \"This account is not linked.*\"");
  Confirm(1);
  player.Do("until \"Really sign out*\"\nwait 0.4\ntap selector/*/no\ntap doors/support");
  Confirm(1);
  player.Do("wait 0.4\ntap apiLinkSocial/go\ngone apiLinkSocial\nwait 1\ntap shortcuts/cloud\nuntil slot0/full");
}

TEST_F(Account, ALetterLeavesTheMomentThatItExpires) {
  Play();
  auto& mail = User::serverData->mail;
  mail.list = {{.index = 7, .info = "soon gone", .expTimeRaw = User::userData->time_calculated + 3000}};
  ui().window->Open("apiMail");
  player.Do("until \"soon gone\" 1\ngone \"soon gone\" 5\ntap buttons/old\nuntil old/none 1");
}

TEST_F(Account, WhatTheServerWroteIsShownLetterForLetter) {
  Play();
  const std::string words = "<size=90>Hi</size>";
  User::ServerData& server = *User::serverData;
  server.notice.message = words;
  server.mail.list = {{.index = 7, .info = words, .expTimeRaw = 4102444800000}};
  server.savedDataMetaBox.SetSavedDataMetaList({{.deviceModel = words, .clientVersion = "1.0.0"}});
  auto& ticket = server.cs.list.emplace_back();
  ticket.title = words;
  ticket.replies.push_back({.message = words});

  for (const auto& [window, places] :
       {std::pair("apiNotice", 1), {"apiMail", 1}, {"apiUserData", 1}, {"apiCsOld", 3}}) {
    ui().window->Open(window);
    player.Do(places == 3 ? "wait 0.4\ntap content/ticket" : "wait 0.1");
    int found = 0;
    for (engine::Text* text : ui().window->Shown()->GetAllBelow<engine::Text>()) {
      if (!text->GetText().ends_with(words)) continue;
      ++found;
      EXPECT_THAT(text->PlainText(), testing::EndsWith(words)) << window;
    }
    EXPECT_EQ(found, places) << window;
  }
}
