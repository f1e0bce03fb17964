#pragma once

#include <gtest/gtest.h>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/Server/LocalServer.h"
#include "App/SignIn/MarketVendor.h"
#include "Data/data.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Tree/World.h"
#include "User/Account/User.h"
#include "Utilities/Prefabs/PrefabSwapper.h"
#include "doubles/GameTest.h"

// The application's root on a fresh installation, without a scene. "story" and "outgame" are stand-ins.
class Root : public GameTest {
 protected:
  Root() {
    if (!data::IsLoaded()) data::Load();
    engine::Resources::AddRoot(standIns);
    Template::Load("prefabs/app/main_debug")->Instantiate(engine::World::Root());
    root().options->Set_language("en");
    player.StepFrames(1);
  }
  ~Root() override { engine::Resources::RemoveRoot(standIns); }

  static Main& root() { return *Main::ins(); }

  // As if the start-up had loaded this save.
  static UserData& SignInWith(std::string_view save = "") {
    User::userAuth = std::make_unique<User::UserAuth>();
    User::userAuth->uid = "abcdefgh12345678";
    User::userData = User::ReadData(save).data;
    return *User::userData;
  }

  const std::string standIns = engine::Resources::ProjectFolder() + "/tests/fixtures/entry";
  engine::Playthrough player;
};
