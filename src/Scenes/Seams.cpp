/*
 * Fills the hook tables of the lower layers with functions that reach up into the application, its
 * scenes and the user's data. Only the functions are stored here. The lambdas look up Main::ins()
 * or a scene at each call, so the filling can run before those exist, and running it again just
 * assigns the same hooks anew.
 */
#include "Scenes/Seams.h"

#include "App/BuildHelper_Asset.h"
#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/Main_UI.h"
#include "App/Main_sound.h"
#include "App/Server/MainController_serverAPI.h"
#include "App/Server/Main_serverStatus.h"
#include "App/SignIn/ChannelSdk.h"
#include "App/SignIn/MarketVendor.h"
#include "Data/DataSeams.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Scenes/fishing/fishing.h"
#include "Scenes/fishing/fishing_ui.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/town_skin.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/Task.h"
#include "User/UserServices.h"
#include "Utilities/AppServices.h"

// Each has an answer for a program without the application's root, too.
void FillSeams() {
  AppServices::HookSet& app = AppServices::Hooks();
  app.language = [] { return Main::ins() ? Main::ins()->options->language() : ""; };
  // Until the tables are loaded, the text comes from MissingText instead of a lookup.
  app.text = [](std::string_view sheet, std::string_view code) -> std::string_view {
    return data::IsLoaded() ? data_language::Get_element(sheet, code) : AppServices::MissingText(sheet, code);
  };
  app.scientificNotation = [] { return Main::ins() && Main::ins()->options->sciencific_notation(); };
  app.playSfx = [](std::string_view name) {
    // The order matters: the root is checked before its members are read. While the fader is
    // hiding, the sound is dropped and not played later.
    if (!Main::ins() || !Main::ins()->Sound || Main::ins()->ui->fader->IsHiding()) return;
    Main::ins()->Sound->Play_SFX(name);
  };
  // The scenes are asked one by one; with neither present the message is lost.
  app.say = [](std::string_view message) {
    if (outgame::ins) outgame::Ui().toast->Print(message);
    if (fishing::ins) fishing::ins->ui->toast->Print(message);
  };
  app.hush = [] {
    if (outgame::ins) outgame::Ui().toast->Hush();
  };

  DesktopChannelSdk::showSupportPage = [] {
    if (outgame::ins) outgame::Ui().window->Open("apiCsOld");
  };

  DataSeams& tables = DataSeams::Get();
  tables.monsterLvFromCombatPower = &UserData::CombatPower::Get_MonsterLv_FromCombatPower;
  tables.whatOpens = &UserData::Task::WhatOpens;
  // Without the root this is false, as in a build that is not for development.
  tables.showsTablePrices = [] { return Main::ins() && Main::ins()->buildOptions->Development_Build; };
  tables.site = [] { return BuildHelper_Asset::Current().GetSite(); };
  tables.noticeSite = [] { return BuildHelper_Asset::Current().GetNoticeSite(); };

  UserServices& rules = UserServices::Get();
  // Without the root there is no server status to ask, so the machine's own UTC clock answers.
  rules.serverNow = [] { return Main::ins() ? Main_serverStatus::Now() : DateTime::UtcNow(); };
  rules.runningEvent = [] { return Main::ins() ? MainController_serverAPI::EventStatus::Running() : nullptr; };
  rules.clientVersion = [] { return BuildHelper_Asset::Current().version(); };
  rules.socialLogOut = [] { MarketVendorDelegator::PlatformStrategy().LogOut(); };
  rules.furnitureGridWidth = &town_skin_furniture::GridWidthOf;
}
