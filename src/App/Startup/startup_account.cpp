// The start-up from the first question to the server until play begins.

#include "App/Main.h"
#include "App/Server/APIServer.h"
#include "App/Server/EmergencyNotice.h"
#include "App/Server/Main_serverStatus.h"
#include "App/SignIn/MarketVendor.h"
#include "App/Startup/EntrySteps.h"
#include "App/Startup/startup.h"
#include "App/Startup/startup_ui.h"
#include "Engine/Platform/Device.h"
#include "User/Account/KeptSaves.h"
#include "User/Account/User.h"
#include "User/Growth/CombatPower.h"

namespace {

std::string SocialTypeName() {
  const std::optional<SocialType> type = SocialAuthManager::currentSocialType();
  return std::string(type ? engine::EnumName(*type) : "NULL");
}

}  // namespace

void startup::SocialInit_Start() {
  Log("InitializingSocialAuth");
  SocialAuthManager::SocialInit(Then(&startup::OnSocialInit_Success), WhileAlive(this, &startup::OnSocialInit_Fail));
}

void startup::OnSocialInit_Success() {
  Log("InitializingSocialAuth_success");
  Get_ServerStatus_Start();
}

void startup::OnSocialInit_Fail(std::string_view message) {
  Log("settingAppPreferences");
  warning->Show("OnSocialInit_Fail", "retry", Then(&startup::SocialInit_Start), {message});
}

void startup::Get_ServerStatus_Start() {
  Log("checkingServerStatus");
  Main::ins()->serverStatus->Get_ServerStatus(WhileAlive(this, &startup::On_Get_ServerStatus_Success),
                                              WhileAlive(this, &startup::On_Get_ServerStatus_Fail));
}

void startup::On_Get_ServerStatus_Success(APIServer::ServerStatusType status) {
  using enum APIServer::ServerStatusType;
  Log("checkingServerStatus_success");
  switch (status) {
    case NORMAL:
    case TESTING: return UserLoad();
    case SOFT_UPDATE: return warning->Show("On_Get_ServerStatus_Success.SOFT_UPDATE", "ok", Then(&startup::UserLoad));
    case HARD_UPDATE: return warning->Show("On_Get_ServerStatus_Success.HARD_UPDATE", "quit", QuitApplication);
    case MAINTENANCE: return warning->Show("On_Get_ServerStatus_Success.MAINTENANCE", "quit", QuitApplication);
  }
  // A status that this build has never heard of.
  warning->Show("On_Get_ServerStatus_Fail", "retry", Then(&startup::Get_ServerStatus_Start),
                {static_cast<int>(status)});
}

void startup::On_Get_ServerStatus_Fail(ErrorCode reason) {
  Log("checkingServerStatus_fail");
  const bool unknownVersion = reason == ErrorCode::ERROR_SERVERSTATUS_NOT_FOUND;
  WarnUnlessNotice(unknownVersion ? "On_Get_ServerStatus_NotExists" : "On_Get_ServerStatus_Fail", reason,
                   &startup::Get_ServerStatus_Start);
}

void startup::WarnUnlessNotice(std::string text_code, ErrorCode code, void (startup::*retry)()) {
  // The local server keeps its files on the same disk, and can only say that it has failed.
  if (!engine::Device::CanWriteHome()) return warning->Show("CannotWrite", "retry", Then(retry));
  CheckMaintenanceNotice([panel = warning, text_code, code, again = Then(retry)] {
    if (panel) panel->Show(text_code, "retry", again, {APIServer::NameOf(code)});
  });
}

void startup::CheckMaintenanceNotice(Step onNoticeNotFound) {
  EmergencyNotice::ins->GetEmergencyNotice(WhileAlive(this, &startup::On_MaintenanceNotice, onNoticeNotFound),
                                           [onNoticeNotFound](bool) { onNoticeNotFound(); });
}

void startup::On_MaintenanceNotice(Step onNoticeNotFound, int state, std::string_view message) {
  if (state != EmergencyNotice::STATE_MAINTENANCE) return onNoticeNotFound();
  warning->ShowRawText(message, "quit", QuitApplication);
}

void startup::UserLoad() {
  Log("loadingUserData");
  if (!User::LoadAll()) return UserLoad_Fail();
  // Without a save on this device, the player's slots are asked first: a new game would soon replace the uploaded one.
  const bool isLost =
      User::savedData().empty() && User::isLogedIn() && User::userAuth->socialType != SocialType::ANONYMOUS;
  if (!User::isLogedIn() || isLost) return Main::ins()->ChangeScene("login");
  const auto other = KeptSaves::ToOffer(KeptSaves::Cause::MadeWay, Main_serverStatus::Now());
  if (other) return OfferOtherGame(*other);
  GoOnWithGame();
}

// Once, since whichever stays behind is kept. Honey is on the one that has come further.
void startup::OfferOtherGame(const KeptSaves::Game& other) {
  const auto present = KeptSaves::Stored();
  const float power = present ? present->Power() : 0;
  const Step stay = WhileAlive(this, &startup::StayWithGame, other.text);
  const Step change = WhileAlive(this, &startup::ChangeGame, other.text);
  const bool isFurther = other.Power() > power;
  const auto shown = [](float amount) { return UserData::CombatPower::Get_CombatPower_ToString(amount); };
  warning->Show("UserLoad.MadeWay", isFurther ? "otherGame" : "playOn", isFurther ? change : stay,
                {other.When(), shown(other.Power()), shown(power)});
  warning->Offer(isFurther ? "playOn" : "otherGame", isFurther ? stay : change);
}

void startup::StayWithGame(const std::string& other) {
  KeptSaves::StopOffering({other});
  GoOnWithGame();
}

void startup::ChangeGame(const std::string& other) {
  const std::string present = User::savedData();
  if (!User::Replace_Data(other)) {
    return warning->Show("CannotWrite", "retry", WhileAlive(this, &startup::ChangeGame, other));
  }
  KeptSaves::StopOffering({other, present});
  GoOnWithGame();
}

void startup::GoOnWithGame() { SocialAuthLogin(Then(&startup::UpdateTempToken)); }

void startup::UserLoad_Fail() {
  if (User::loadProblem == UserData::Problem::newerVersion) {
    return warning->Show("UserLoad.SaveDataVersionHigher", "quit", QuitApplication);
  }
  const Step lookOnline = [] { Main::ins()->ChangeScene("login"); };  // The server may hold a save.
  const auto copy = KeptSaves::ToOffer(KeptSaves::Cause::Damaged, Main_serverStatus::Now());
  if (!copy) {
    warning->Show("UserLoad.Fail", "quit", QuitApplication);
    return warning->Offer("signIn", lookOnline);
  }
  const Step restore = WhileAlive(this, &startup::RestoreSave, copy->text);
  if (User::HasLastGoodData()) return warning->Show("UserLoad.Damaged", "restore", restore, {copy->When()});
  // One from before an absence is older than most uploads.
  warning->Show("UserLoad.Damaged", "signIn", lookOnline, {copy->When()});
  warning->Offer("restore", restore);
}

void startup::RestoreSave(const std::string& text) {
  if (User::Replace_Data(text)) return UserLoad();
  warning->Show("CannotWrite", "retry", WhileAlive(this, &startup::RestoreSave, text));
}

void startup::SocialAuthLogin(Step onSuccess) {
  Log("loginSocialAuth");
  MarketVendorDelegator::PlatformStrategy().LogIn(WhileAlive(this, &startup::SocialAuthLogin_Success, onSuccess),
                                                  WhileAlive(this, &startup::SocialAuthLogin_Fail, onSuccess));
}

void startup::SocialAuthLogin_Success(Step onSuccess, const KervoSocialAuthResult&) {
  Log("loginSocialAuth_success");
  const bool isGuest = SocialAuthManager::currentSocialType() == SocialType::ANONYMOUS;
  if (isGuest || SocialAuthManager::GetSocialUID() == User::userAuth->socialUID) return onSuccess();
  // Somebody else has signed in on this device; they stay signed in while the stored account goes.
  Main::ins()->ChangeScene("login", true);
}

void startup::SocialAuthLogin_Fail(Step onSuccess, std::string_view reason) {
  Log("loginSocialAuth_fail");
  warning->Show("SocialAuthLoginFail", "retry", WhileAlive(this, &startup::SocialAuthLogin_Retry, onSuccess), {reason});
}

void startup::SocialAuthLogin_Retry(Step onSuccess) {
  MarketVendorDelegator::PlatformStrategy().LogOut();
  SocialAuthLogin(std::move(onSuccess));
}

void startup::UpdateTempToken() {
  User::API_UpdateTempToken(Then(&startup::GetUserStatus), WhileAlive(this, &startup::UpdateTempToken_Fail));
}

void startup::UpdateTempToken_Fail(ErrorCode code) {
  switch (code) {
    case ErrorCode::ERROR_USER_RELOGIN_NEEDED:
      return warning->Show("UpdateTempToken_Fail.ERROR_USER_RELOGIN_NEEDED", "retry", Then(&startup::GetUserStatus),
                           {SocialTypeName(), APIServer::NameOf(code)});
    case ErrorCode::ERROR_USER_NOT_SIGNEDUP:
      return warning->Show("UpdateTempToken_Fail.ERROR_USER_NOT_SIGNEDUP", "ok", Then(&startup::SocialLogoutAndLogin),
                           {APIServer::NameOf(code)});
    default: return WarnUnlessNotice("UpdateTempToken_Fail.DEFAULT", code, &startup::GetUserStatus);
  }
}

void startup::GetUserStatus() {
  Log("loadingUserStatus");
  User::API_GetUserStatus(Then(&startup::GetUserStatus_Success), WhileAlive(this, &startup::GetUserStatus_Fail));
}

void startup::GetUserStatus_Success() {
  Log("loadingUserStatus_success");
  if (IsKeptOutByTesting()) return warning->Show("GetUserStatus_Success.TESTING", "quit", QuitApplication);
  if (User::userAuth->isBanned) return warning->Show("GetUserStatus_Success.isBanned", "quit", QuitApplication);
  Main::ins()->StartGame();
}

void startup::GetUserStatus_Fail(ErrorCode code) {
  Log("loadingUserStatus_fail", {APIServer::NameOf(code)});
  switch (code) {
    case ErrorCode::ERROR_USER_NOT_SIGNEDUP:
      return warning->Show("GetUserStatus_Fail.ERROR_USER_NOT_SIGNEDUP", "ok", Then(&startup::SocialLogoutAndLogin));
    case ErrorCode::ERROR_USER_RELOGIN_NEEDED:
      return warning->Show("GetUserStatus_Fail.ERROR_USER_RELOGIN_NEEDED", "retry", Then(&startup::GetUserStatus),
                           {SocialTypeName(), APIServer::NameOf(code)});
    case ErrorCode::ERROR_TEMPTOKEN_WRONG:
      return warning->Show("GetUserStatus_Fail.ERROR_TEMPTOKEN_WRONG", "ok", Then(&startup::SocialRelogin),
                           {APIServer::NameOf(code)});
    case ErrorCode::ERROR_TEMPTOKEN_EXPIRED:
      // A server that calls every new token expired would otherwise be asked for ever, without a word.
      if (++silentRenewals <= kMostSilentRenewals) return SocialAuthLogin(Then(&startup::UpdateTempToken));
      silentRenewals = 0;
      [[fallthrough]];
    default: return WarnUnlessNotice("GetUserStatus_Fail.DEFAULT", code, &startup::GetUserStatus);
  }
}

void startup::SocialRelogin() { SocialAuthLogin(Then(&startup::SocialRelogin_Success)); }

// Closes the sign-in that another device holds, so that this one may have a token again.
void startup::SocialRelogin_Success() {
  User::API_Logout(SocialAuthManager::GetLoginToken(), SocialAuthManager::GetAccessTokenSecret(),
                   SocialAuthManager::currentSocialType().value_or(SocialType::ANONYMOUS),
                   Then(&startup::UpdateTempToken), WhileAlive(this, &startup::SocialRelogin_Fail));
}

void startup::SocialRelogin_Fail(ErrorCode) {
  warning->Show("Relogin_Social_Success.ERROR", "retry", Then(&startup::SocialRelogin_Success));
}

void startup::SocialLogoutAndLogin() {
  MarketVendorDelegator::PlatformStrategy().LogOut();
  Main::ins()->ChangeScene("login");
}
