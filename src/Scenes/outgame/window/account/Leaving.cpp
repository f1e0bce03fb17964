#include "Scenes/outgame/window/account/Leaving.h"

#include <algorithm>
#include <cctype>

#include "App/Main.h"
#include "App/Server/MainController_autoSave.h"
#include "App/Server/Main_serverStatus.h"
#include "App/SignIn/KervoAppleAuth.h"
#include "App/SignIn/MarketVendor.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/KeptSaves.h"
#include "User/Account/User.h"

namespace {

using Step = std::function<void()>;

void GoToLogin() { Main::ins()->ChangeScene("login"); }

// Nothing is saved, polled or uploaded from here on, and the next start finds nobody.
void DropAccount() {
  User::initialized = false;
  User::userAuth.reset();
  User::EmptyStoredTexts();
  MarketVendorDelegator::PlatformStrategy().LogOut();
}

void RequestLogoutAPIAndChangeToLogin() {
  const auto leave = [] {
    DropAccount();
    GoToLogin();
  };
  if (!SocialAuthManager::isSocialLoggedIn()) return leave();
  User::API_Logout(SocialAuthManager::GetLoginToken(), SocialAuthManager::GetAccessTokenSecret(),
                   *SocialAuthManager::currentSocialType(), leave, [leave](APIServer::ErrorCode) { leave(); });
}

void UploadAndLogOut() {
  const auto logOut = [](const User::SaveDataMeta&) {
    KeptSaves::Keep(Main_serverStatus::Now());
    RequestLogoutAPIAndChangeToLogin();
  };
  MainController_serverAPI::Manual_SaveUserData(MainController_autoSave::AUTO_SAVE_SLOT, logOut);
}

void AskFirst(const char* question, Step onYes, Step onNo = {}, std::string_view look = "warning") {
  outgame::Ui().selector->Show_Warning(
      {.text_code = question, .action_ok = std::move(onYes), .action_cancel = std::move(onNo), .look = look});
}

// An answer may come when there is no scene left to tell it in.
void TellThen(const char* news, Step next, std::vector<FormatArgument> param = {}) {
  if (!outgame::ins) return next();
  outgame::Ui().selector->Show_Warning(
      {.text_code = news, .action_ok = std::move(next), .canCancel = false, .param = std::move(param)});
}

void SayWithdrawalCanceled() {
  if (outgame::ins) outgame::Ui().toast->Print_LanguageCode("withdrawal_canceled");
}

std::string WithoutTokens(const engine::Json& reply) {
  if (!reply.IsObject()) return reply.Items().empty() ? reply.ToString() : "[...]";
  std::string text = "{";
  for (const auto& member : reply.Members()) {
    std::string key(member.name);
    std::ranges::transform(key, key.begin(), [](unsigned char letter) { return std::tolower(letter); });
    if (key.find("token") == std::string::npos) text += Concat(" ", member.name, ": ", WithoutTokens(member.value));
  }
  return text + " }";
}

// The whole game goes, as was said, also what had been kept in case of a mishap.
void EndWithdrawal(const char* news) {
  DropAccount();
  KeptSaves::DeletePlayed();
  TellThen(news, GoToLogin);
}

void OnWithdrawn(const engine::Json& reply) {
  LogInfo("Withdrawal Success!: ", WithoutTokens(reply));
  EndWithdrawal("withdrawal_succeeded");
}

void OnWithdrawalFailed(APIServer::ErrorCode error) {
  LogInfo("Withdrawal Fail!: ", APIServer::NameOf(error));
  if (error == APIServer::ErrorCode::ERROR_USER_NOT_SIGNEDUP) return EndWithdrawal("withdrawal_alreadySucceeded");
  TellThen("withdrawal_serverFailed", SayWithdrawalCanceled, {APIServer::NameOf(error)});
}

void Withdraw(const KervoSocialAuthResult& signIn) {
  if (!User::userAuth) return;
  const SocialType type = User::userAuth->socialType;
  MainController_serverAPI::Manual_Withdrawal(signIn.idToken, signIn.accessToken, signIn.accessTokenSecret,
                                              type == SocialType::APPLE ? KervoAppleAuth::ClientId() : "", type,
                                              OnWithdrawn, OnWithdrawalFailed);
}

void SignInAndWithdraw() {
  MainController_serverAPI::Manual_SocialRelogin(Withdraw, [](const std::string& message) {
    TellThen("withdrawal_socialLoginFailed", SayWithdrawalCanceled, {message});
  });
}

}  // namespace

bool Leaving::IsGuest() { return !User::userAuth || User::userAuth->socialType == SocialType::ANONYMOUS; }

void Leaving::AskToLogOut() {
  if (!IsGuest()) return AskFirst("logout_recheck", UploadAndLogOut);
  const auto second = [] { AskFirst("logout", RequestLogoutAPIAndChangeToLogin, {}, "parting_again"); };
  AskFirst("logout_guest", second, {}, "parting");
}

void Leaving::AskToWithdraw() {
  if (IsGuest()) return;
  const auto third = [] { AskFirst("withdrawal_trySocialLogin", SignInAndWithdraw, SayWithdrawalCanceled, "parting"); };
  const auto second = [third] { AskFirst("withdrawal_recheck", third, SayWithdrawalCanceled, "parting_again"); };
  AskFirst("withdrawal_check", second, SayWithdrawalCanceled, "parting");
}
