#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/Server/LocalServer.h"
#include "App/SignIn/MarketVendor.h"
#include "DevTools/QuickStart.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Platform/Files.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/AllParts.h"
#include "doubles/GameTest.h"

// The real scene with a signed-in player and the local server.
class Outgame : public GameTest {
 protected:
  // One of tests/fixtures/saves; the scene is not shown yet.
  UserData& SignIn(std::string_view save = "day3") {
    const auto file = Concat(engine::Resources::ProjectFolder(), "/tests/fixtures/saves/", save, ".json");
    QuickStart::Run(blank.get(), engine::files::Read(file));
    Main::ins()->options->Set_language("en");
    EXPECT_TRUE(player.StepUntil([] { return User::initialized; }));
    return *User::userData;
  }

  // Comes into the scene anew, as after a fight.
  void Enter(const Value& transferData = {}) {
    if (Node* scene = Main::ins()->sceneSwapper->enabledObject()) scene->Destroy();
    Main::ins()->sceneSwapper->SwapTo("outgame", transferData);
  }

  // At home, with nothing left to be told.
  UserData& Play(std::string_view save = "day3") {
    UserData& user = SignIn(save);
    Enter();
    player.Do("wait 0.3");
    while (ui().popup->HasAnyData()) ui().popup->Next();
    player.StepFrames(4);
    return user;
  }

  static outgame_ui& ui() { return outgame::Ui(); }
  static std::string Shown(const outgame_ui_layer& layer) { return layer.Shown() ? layer.Shown()->Name() : ""; }
  // Tests compare it with a look-up of their own, which would agree on a missing text, too.
  static std::string Toast() {
    const std::string& text = ui().toast->text_message->GetText();
    EXPECT_FALSE(text.starts_with("!!")) << text;
    return text;
  }

  engine::Playthrough player;
  std::unique_ptr<Template> blank = Template::FromText("blank", "{}");
};
