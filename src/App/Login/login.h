#pragma once

#include <functional>
#include <string>
#include <vector>

#include "App/Server/APIServer.h"
#include "User/Account/User.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}
class login_ui_savedData;
class login_ui_warning;

// The title screen, for whenever there is no account to go on with. After two seconds it signs in by itself, first
// with the vendor and then with the server, and starts a new game or the cloud save that the player chooses.
// Its transfer value `true` keeps the vendor's sign-in.
class login : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<login>& c);
  static login* ins();

  void Created() override;
  void Initialize(const Value& value) override;
  void Frame() override;
  void LateFrame() override;
  void On_Esc() override;

  void ShowViewOnUserAgree();
  void NextToWithoutAgreement() { ShowViewOnUserAgree(); }
  void ShowAgreement();
  void ShowAgeRating();

  Ref<engine::Text> text_versionCode;
  Ref<Node> agreement;
  Ref<Node> view_working;
  Ref<Node> progress;   // Of the busy view; it rests while the player is asked something.
  Ref<Node> view_idle;  // The way in, while nothing else is going on.
  Ref<login_ui_warning> warning;
  Ref<login_ui_savedData> ui_savedData;
  Ref<engine::Text> text_log;
  Ref<Node> title_ko, title_ja, title_en, title_cn;

 private:
  using ErrorCode = APIServer::ErrorCode;
  struct Credentials {
    std::string loginToken, accessTokenSecret, userName;
  };
  static constexpr float kTitleSeconds = 2;

  static Credentials ActiveCredentials();
  void DropAccount(bool withoutSocialLogout);
  void OnSocialLoginSuccess(const KervoSocialAuthResult& result);
  void OnSocialLoginFail(std::string_view text);
  void Try_API_Login(const Credentials& credentials);
  void Retry_API_Login() { Try_API_Login(ActiveCredentials()); }
  void On_API_TryLogin_Success();
  void On_API_TryLogin_Fail(ErrorCode code);
  void On_API_TryLogin_Fail_ReloginFromSocial(ErrorCode code);
  void Relogin();
  void On_Relogin_Fail(ErrorCode code);
  void Try_API_GetUserStatus();
  void On_API_GetUserStatus_Success();
  void On_API_GetUserStatus_Fail(ErrorCode code);
  void Try_API_LoadUserDataMetas();
  void On_API_LoadUserDataMetas_Success(const std::vector<User::SaveDataMeta>& metas);
  void ChooseGame(const std::vector<User::SaveDataMeta>& slots);
  void ChooseSlot(const std::vector<User::SaveDataMeta>& slots);
  void GoOnWithGame(const std::string& text);
  void On_API_LoadUserDataMetas_Fail(ErrorCode code);
  void StartNewGame();
  void StartGame();
  void Try_API_LoadUserData(int saveSlot);
  void LoadSlot(int saveSlot);
  void On_KeepLatest_Fail(int saveSlot, ErrorCode code);
  void On_API_LoadUserData_Success();
  void On_API_LoadUserData_Fail(int saveSlot, ErrorCode code);
  void On_UserDataSelect_Cancelled();

  std::function<void()> Then(void (login::*step)());
  void Log(std::string_view text);
  void ClearLog();

  float timeSinceAwake = 0;
  bool withoutLogout = false;
  bool splashTimePassed = false;
  // Coming from the start-up, the device may hold the only copy of a game. It stays until the player has chosen
  // another.
  bool keepsStoredPlayer = false;
};
