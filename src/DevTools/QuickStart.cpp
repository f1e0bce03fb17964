/*
 * Brings a developer straight to a screen, a fight or a bare player. Each way loads the data first
 * and then makes the debug root, through which Main is reached. With a save, a component on that
 * root goes through SignIn, LogIn and Play, each started by the success of the one before. A
 * failure on the way is logged and ends the chain there.
 */
#include "DevTools/QuickStart.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/Server/APIServer.h"
#include "App/Server/Main_serverStatus.h"
#include "App/SignIn/ChannelHandler.h"
#include "App/SignIn/MarketVendor.h"
#include "App/Startup/startup.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "DevTools/FightSetup.h"
#include "Engine/Assets/Template.h"
#include "Engine/Platform/Preferences.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Canvas.h"
#include "Scenes/outgame/outgame_ui_layer.h"
#include "User/Account/User.h"
#include "User/Progress/Task.h"
#include "User/Progress/Tutorial.h"
#include "Utilities/Prefabs/PrefabSwapper.h"

namespace {

void GiveUp(APIServer::ErrorCode code) { LogError("Quick start: the server says ", APIServer::NameOf(code)); }

Node& MakeDebugRoot() {
  Node& root = Template::Load("prefabs/app/main_debug")->Instantiate(engine::World::Root());
  Main_Options& options = *Main::ins()->options;
  // A language that was already chosen is kept. Only an empty one is filled from the system.
  if (options.language().empty()) options.Set_language(data_language::Get_SystemLanguage());
  return root;
}

void Show(const Template& screen) {
  PrefabSwapper* place = Main::ins()->sceneSwapper;
  // A part of an interface, such as a window, brings no canvas.
  if (screen.Get<engine::RectTransform>() && !screen.Get<engine::Canvas>()) {
    // The new canvas gets a swapper of its own inside the scene's place, and the screen is then
    // put into that one.
    place = &Template::Load("prefabs/ui/canvas")->Instantiate(place->GetNode()).Add<PrefabSwapper>();
  }
  place->SwapTo(&screen);
}

}  // namespace

void QuickStart::Run(const Template* screen, std::optional<std::string> save, std::string prompt) {
  data::Load();
  Node& root = MakeDebugRoot();
  const std::function<void()> show = [screen] { Show(*screen); };
  if (!save) return show();
  // Without a screen the function stays empty, which Play takes as the sign to start the game
  // itself.
  root.Add<QuickStart>(screen ? show : nullptr, std::move(*save), std::move(prompt)).SignIn();
}

void QuickStart::RunFight(std::string_view setupLine, std::string save) {
  data::Load();
  // The line is parsed while the lambda is made, so a wrong one throws before any root exists. The
  // fight data is built only when the fight is shown, after the sign-in.
  const auto show = [setup = FightSetup::Parse(setupLine)] {
    Main::ins()->sceneSwapper->SwapTo("fight", setup.GetFightData());
  };
  MakeDebugRoot().Add<QuickStart>(show, std::move(save)).SignIn();
}

void QuickStart::RunWithoutAccount() {
  if (!data::IsLoaded()) data::Load();
  MakeDebugRoot();
  User::userData = std::make_unique<UserData>();
  User::userData->Initialize();
}

void QuickStart::Prompt(std::string_view name) {
  if (name == "all") return engine::Preferences::Delete(outgame_ui_dueLayer::KEY_ONLY_PROMPT);
  engine::Preferences::SetString(outgame_ui_dueLayer::KEY_ONLY_PROMPT, name.empty() ? "none" : name);

  for (const auto* row : data::tutorial().list()) {
    if (row->name != name) continue;
    if (!row->unlockTask.empty()) {
      int64_t& progress = User::userData->task->Get_element(row->unlockTask)->progress;
      // Progress is only ever raised. With 5 needed, 2 becomes 5 and 7 stays 7.
      progress = std::max<int64_t>(progress, row->unlockProgress);
    }
    auto& tutorial = *User::userData->tutorial->Get_element(row);
    tutorial.shown = false;
    // Comes after the progress and the shown mark are changed, so the status is worked out from
    // both.
    tutorial.Update_Status();
  }
}

void QuickStart::SignIn() {
  engine::Preferences::SetInt(startup::KEY_AGREEMENT_DONE, 1);
  ChannelHandler::Instance->reInit();
  Main::ins()->serverStatus->Get_ServerStatus([this](auto) { LogIn(); }, GiveUp);
}

void QuickStart::LogIn() {
  MarketVendorDelegator::PlatformStrategy().LogIn(
      [this](const KervoSocialAuthResult& as) {
        User::API_Login(
            as.loginToken(), as.accessTokenSecret, as.userName, [this] { Play(); }, GiveUp);
      },
      [](const std::string& error) { LogError("Quick start: ", error); });
}

void QuickStart::Play() {
  if (!User::Replace_Data(save)) return LogError("Quick start: the save does not load");
  User::userData->Initialize();  // a tutorial has no status before its player's parts are joined
  Prompt(prompt);
  User::Save_Auth();
  // PreparePlay runs only on the way to a given screen; otherwise StartGame takes over.
  if (!showScreen) return Main::ins()->StartGame();
  Main::ins()->PreparePlay();
  showScreen();
}
