#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "App/Server/APIServer.h"
#include "App/Startup/WarningPanel.h"
#include "User/Account/KeptSaves.h"

class startup_ui_languageSelector;
class startup_ui_warning;

// The first scene. It turns a cold application into a signed-in player whom the server accepts, one step after the
// other as they stand here, and hands over to "login" when what is stored cannot carry the player on. Every stop on
// the way is a warning whose button repeats a step, goes on, or quits.
class startup : public Component {
 public:
  static constexpr std::string_view KEY_AGREEMENT_DONE = "KEY_AGREEMENT_DONE";

  struct Words {
    static void Describe(Class<Words>& c);
    std::string message, button;
  };

  static void Describe(Class<startup>& c);
  void Started() override;
  void LateFrame() override;

  void OnClick_Agree();
  void OnClick_Disagree();
  void OnClick_TermsOfServiceURL();
  void OnClick_privacyURL();

  Ref<engine::Text> text_console, text_userLog;
  Ref<startup_ui_warning> warning;
  Ref<startup_ui_languageSelector> languageSelector;
  Ref<Node> agreement;
  OrderedMap<std::string, Ref<Node>> logos;     // By language.
  Ref<Node> progress;                           // Shown while the game is at work, not the player.
  OrderedMap<std::string, Words> brokenTables;  // By language: all other texts are in the tables themselves.

 private:
  using Step = std::function<void()>;
  using ErrorCode = APIServer::ErrorCode;

  Routine Check_Options();
  void Check_LanguageSettings();
  void On_BrokenTables(std::string_view problem);
  void CheckFiles();
  void CheckAgreements();
  void Startup();
  void LoadAssetBundle_Start();
  void LoadAssetBundle_Fail(std::string_view message);
  void LoadAssetBundle_Success();
  void SocialInit_Start();
  void OnSocialInit_Success();
  void OnSocialInit_Fail(std::string_view message);
  void Get_ServerStatus_Start();
  void On_Get_ServerStatus_Success(APIServer::ServerStatusType status);
  void On_Get_ServerStatus_Fail(ErrorCode reason);
  void CheckMaintenanceNotice(Step onNoticeNotFound);
  void On_MaintenanceNotice(Step onNoticeNotFound, int state, std::string_view message);
  void UserLoad();
  void UserLoad_Fail();
  void RestoreSave(const std::string& text);
  void OfferOtherGame(const KeptSaves::Game& other);
  void StayWithGame(const std::string& other);
  void ChangeGame(const std::string& other);
  void GoOnWithGame();
  void SocialAuthLogin(Step onSuccess);
  void SocialAuthLogin_Success(Step onSuccess, const KervoSocialAuthResult& result);
  void SocialAuthLogin_Fail(Step onSuccess, std::string_view reason);
  void SocialAuthLogin_Retry(Step onSuccess);
  void UpdateTempToken();
  void UpdateTempToken_Fail(ErrorCode code);
  void GetUserStatus();
  void GetUserStatus_Success();
  void GetUserStatus_Fail(ErrorCode code);
  void SocialRelogin();
  void SocialRelogin_Success();
  void SocialRelogin_Fail(ErrorCode code);
  void SocialLogoutAndLogin();

  Step Then(void (startup::*step)());
  // A retry, unless an emergency notice says why there is no use in one.
  void WarnUnlessNotice(std::string text_code, ErrorCode code, void (startup::*retry)());
  void Log(std::string_view code, const WarningPanel::Arguments& args = {});
  void ClearLog();

  static constexpr int kMostSilentRenewals = 3;
  int silentRenewals = 0;
};
