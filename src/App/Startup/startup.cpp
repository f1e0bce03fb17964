// The start-up on the device alone: tables, options, language, terms and bundles. startup_account.cpp goes on.

#include "App/Startup/startup.h"

#include <future>

#include "App/BuildHelper_Asset.h"
#include "App/Main.h"
#include "App/Main_AssetBundle.h"
#include "App/Main_Options.h"
#include "App/Notifications/KervoLocalNotification.h"
#include "App/Notifications/Main_LocalPush.h"
#include "App/SignIn/ChannelHandler.h"
#include "App/Startup/EntrySteps.h"
#include "App/Startup/startup_ui.h"
#include "Data/Language/Language.h"
#include "Data/Loading/TableLoader.h"
#include "Data/Tables.h"
#include "Data/Url.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Preferences.h"
#include "Engine/Play/Application.h"
#include "Engine/Ui/Text.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"
#include "Utilities/Screen/ScreenManager.h"

using engine::Preferences;

namespace {

engine::LogLevel LowestLevelOf(BuildHelper_Asset::LogType filter) {
  if (filter == BuildHelper_Asset::LogType::Log) return engine::LogLevel::Info;
  return filter == BuildHelper_Asset::LogType::Warning ? engine::LogLevel::Warning : engine::LogLevel::Error;
}

}  // namespace

void startup::Words::Describe(Class<Words>& c) {
  c.Field("message", &Words::message).Required();
  c.Field("button", &Words::button).Required();
}

DESCRIBE(startup, Component, text_console, text_userLog, warning, languageSelector, agreement, logos, progress,
         brokenTables, OnClick_Agree, OnClick_Disagree, OnClick_TermsOfServiceURL, OnClick_privacyURL);

void startup::Started() {
  engine::SetLogFilter(LowestLevelOf(Main::ins()->buildOptions->filterLogType));
  KervoLocalNotification::Initialize();
  ClearLog();
  languageSelector->Hide();
  agreement->SetActive(false);
  StartRoutine(Check_Options());
}

void startup::LateFrame() {
  const bool waitsForPlayer = agreement->IsActiveSelf() || warning->panel->IsActiveSelf();
  progress->SetActive(!waitsForPlayer && !text_userLog->GetText().empty());
}

Routine startup::Check_Options() {
  // Reading the tables would hold up several frames. It touches nothing that is shared, so it goes on beside them.
  auto tables = std::async(std::launch::async, [] { return data::ReadTables(); });
  co_await Seconds(0.1f);
  while (engine::Application::IsInRealTime() && tables.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
    co_await NextFrame();
  }
  std::string problem;
  try {
    data::Install(tables.get());
  } catch (const data::LoadError& error) {
    problem = error.what();
  }

  Main_Options& options = *Main::ins()->options;
  options.LoadOptions();
  engine::Device::KeepScreenAwake(true);
  ScreenManager::highResolution = options.graphic_highResolution();
  options.onLanguageChanged.Invoke();
  Check_LanguageSettings();
  logos[std::string(options.language())]->SetActive(true);
  if (!problem.empty()) {
    On_BrokenTables(problem);
  } else if (!engine::Device::ClaimHome()) {
    // Of two games on one home, the last to close would overwrite the other's save.
    warning->Show("AlreadyRunning", "quit", QuitApplication);
  } else {
    CheckFiles();
  }
}

// A save that is there and cannot be read must not pass for none: a new game would take its place.
void startup::CheckFiles() {
  const std::optional<std::string> refused = engine::Device::UnreadableFile();
  if (!refused) return CheckAgreements();
  LogError("Cannot read ", *refused);
  warning->Show("CannotRead", "retry", Then(&startup::CheckFiles), {*refused});
  warning->Offer("quit", QuitApplication);
}

void startup::Check_LanguageSettings() {
  Main_Options& options = *Main::ins()->options;
  if (!data_language::Get_isRightLanguageCode(options.language()))
    options.Set_language(data_language::Get_SystemLanguage());
}

// Nobody is signed in yet, so quitting writes nothing: the player's save stays as it is.
void startup::On_BrokenTables(std::string_view problem) {
  LogError(problem);
  const Words& words = brokenTables[std::string(Main::ins()->options->language())];
  warning->ShowWords(words.message, words.button, QuitApplication);
}

void startup::CheckAgreements() {
  if (Preferences::GetInt(KEY_AGREEMENT_DONE) != 1) return agreement->SetActive(true);
  ChannelHandler::Instance->reInit();
  Startup();
}

void startup::OnClick_Agree() {
  agreement->SetActive(false);
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  Preferences::SetInt(KEY_AGREEMENT_DONE, 1);
  CheckAgreements();
}

void startup::OnClick_Disagree() {
  agreement->SetActive(false);
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  QuitApplication();
}

void startup::OnClick_TermsOfServiceURL() { OpenPage(data_url::Get_TermsOfService); }
void startup::OnClick_privacyURL() { OpenPage(data_url::Get_PrivacyPolicy); }

void startup::Startup() {
  Log("initializingApp");
  for (const char* retiredKey : {"user_auth", "user_data", "user_serverData"}) Preferences::Delete(retiredKey);
  ScreenManager::OnScreenStateChanged.Invoke();
  Main::ins()->localPush->ClearNotification();
  Log("initializingSocialSystem");
  User::Load_Auth();
  LoadAssetBundle_Start();
}

void startup::LoadAssetBundle_Start() {
  LogInfo("Initializing Asset Bundles...");
  Log("initializingAssetBundles");
  Main::ins()->assetBundle->LoadAssetBundles(Then(&startup::LoadAssetBundle_Success),
                                             WhileAlive(this, &startup::LoadAssetBundle_Fail));
}

void startup::LoadAssetBundle_Success() {
  LogInfo("Asset Bundle Load Success!");
  SocialInit_Start();
}

// The game can be played without music and pets' pictures.
void startup::LoadAssetBundle_Fail(std::string_view message) {
  LogError("Asset Bundle Load failed...: ", message);
  SocialInit_Start();
}

startup::Step startup::Then(void (startup::*step)()) { return WhileAlive(this, step); }

void startup::Log(std::string_view code, const WarningPanel::Arguments& args) {
  const std::string line = FormatList(AppServices::Text("startup_log", code), args);
  AppendLine(*text_console, line);
  text_userLog->SetText(line);
}

void startup::ClearLog() {
  text_console->SetText("");
  text_userLog->SetText("");
}
