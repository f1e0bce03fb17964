#include "App/Login/login.h"

#include <algorithm>

#include "App/BuildHelper_Asset.h"
#include "App/Login/login_ui.h"
#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/Main_sound.h"
#include "App/Server/APIServer.h"
#include "App/Server/MainController_autoSave.h"
#include "App/Server/Main_serverStatus.h"
#include "App/SignIn/MarketVendor.h"
#include "App/Startup/EntrySteps.h"
#include "Data/Url.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "User/Account/KeptSaves.h"
#include "User/Account/ServerData.h"

namespace {

Ref<login> shownScene;

std::string VersionLine(const BuildHelper_Asset& build) {
  const bool isRelease = build.serverType == BuildHelper_Asset::ServerType::Remote_Production;
  return build.versionFullStringWithBundleCode() + (isRelease ? "" : Concat(" (", build.GetServerHost(), ")"));
}

// Whether `other` holds a later game than `slot`.
bool HoldsLaterGame(int other, int slot) {
  const auto& slots = User::serverData->savedDataMetaBox.list;
  const auto find = [&](int wanted) { return std::ranges::find(*slots, wanted, &User::SaveDataMeta::saveSlot); };
  if (!slots || find(slot) == slots->end() || find(other) == slots->end()) return false;
  return find(other)->CanLoad() && find(other)->savedTime > find(slot)->savedTime;
}

}  // namespace

DESCRIBE(login, Component, text_versionCode, agreement, view_working, progress, view_idle, warning, ui_savedData,
         text_log, title_ko, title_ja, title_en, title_cn, NextToWithoutAgreement, ShowAgreement, ShowAgeRating);

login* login::ins() { return shownScene; }

void login::Created() {
  shownScene = this;
  keepsStoredPlayer = !User::initialized;
  Main& root = *Main::ins();
  root.Sound->Play_BGM("title");

  const std::string_view language = root.options->language();
  title_ko->SetActive(language == "ko");
  title_en->SetActive(language == "en");
  title_cn->SetActive(language != "ko" && language != "en");
  title_ja->SetActive(false);
  text_versionCode->SetText(VersionLine(*root.buildOptions));

  ui_savedData->GetNode().SetActive(false);
  agreement->SetActive(false);
  view_working->SetActive(false);
  warning->GetNode().SetActive(true);
  ClearLog();
}

void login::Initialize(const Value& value) { withoutLogout = value.As<bool>().value_or(false); }

void login::Frame() {
  timeSinceAwake += Time::Delta();
  if (timeSinceAwake > kTitleSeconds && !splashTimePassed) ShowViewOnUserAgree();
}

void login::LateFrame() {
  const bool isAsking =
      agreement->IsActiveSelf() || warning->panel->IsActiveSelf() || ui_savedData->GetNode().IsActiveSelf();
  progress->SetActive(!isAsking);
  view_idle->SetActive(splashTimePassed && !view_working->IsActiveSelf() && !isAsking);
}

void login::On_Esc() {
  if (ui_savedData->GetNode().IsActiveSelf()) ui_savedData->On_Esc();
}

void login::ShowAgreement() {
  if (timeSinceAwake > kTitleSeconds) agreement->SetActive(true);
}

void login::ShowAgeRating() { OpenPage(data_url::Get_AgeRating); }

void login::ShowViewOnUserAgree() {
  splashTimePassed = true;
  DropAccount(withoutLogout);
  agreement->SetActive(false);
  Log("소셜 로그인 시도중");
  view_working->SetActive(true);
  MarketVendorDelegator::PlatformStrategy().LogIn(WhileAlive(this, &login::OnSocialLoginSuccess),
                                                  WhileAlive(this, &login::OnSocialLoginFail));
}

void login::DropAccount(bool withoutSocialLogout) {
  keepsStoredPlayer ? User::Forget(withoutSocialLogout) : User::Local_LogOut(withoutSocialLogout);
}

void login::OnSocialLoginSuccess(const KervoSocialAuthResult& result) {
  Log("소셜 로그인 성공");
  Try_API_Login({result.loginToken(), result.accessTokenSecret, result.userName});
}

void login::OnSocialLoginFail(std::string_view text) {
  Log("소셜 로그인 실패");
  view_working->SetActive(false);
  warning->Show("OnSocialLoginFail", "ok", nullptr, {text});
}

login::Credentials login::ActiveCredentials() {
  return {SocialAuthManager::GetLoginToken(), SocialAuthManager::GetAccessTokenSecret(),
          SocialAuthManager::GetSocialUserName()};
}

void login::Try_API_Login(const Credentials& credentials) {
  Log("서버 로그인 시도중");
  User::API_Login(credentials.loginToken, credentials.accessTokenSecret, credentials.userName,
                  Then(&login::On_API_TryLogin_Success), WhileAlive(this, &login::On_API_TryLogin_Fail));
}

void login::On_API_TryLogin_Success() {
  Log("서버 로그인 성공");
  Try_API_GetUserStatus();
}

void login::On_API_TryLogin_Fail(ErrorCode code) {
  Log("서버 로그인 실패");
  if (code == ErrorCode::ERROR_TEMPTOKEN_WRONG) {
    return warning->Show("On_API_TryLogin_Fail.ERROR_TEMPTOKEN_WRONG", "ok", Then(&login::Relogin));
  }
  const bool isRefused =
      code == ErrorCode::ERROR_USER_RELOGIN_NEEDED || code == ErrorCode::ERROR_USER_TOKEN_REFRESH_NEEDED;
  if (isRefused || !SocialAuthManager::isSocialLoggedIn()) return On_API_TryLogin_Fail_ReloginFromSocial(code);
  warning->Show("On_API_TryLogin_Fail_ReloginFromAPI", "retry", Then(&login::Retry_API_Login),
                {APIServer::NameOf(code)});
}

void login::On_API_TryLogin_Fail_ReloginFromSocial(ErrorCode code) {
  DropAccount(false);
  view_working->SetActive(false);
  warning->Show("API_TryLogin_Fail_ReloginFromSocial", "ok", nullptr, {APIServer::NameOf(code)});
}

// Closes the sign-in that another device holds, then tries again.
void login::Relogin() {
  const Credentials credentials = ActiveCredentials();
  User::API_Logout(credentials.loginToken, credentials.accessTokenSecret,
                   SocialAuthManager::currentSocialType().value_or(SocialType::ANONYMOUS),
                   WhileAlive(this, &login::Try_API_Login, credentials), WhileAlive(this, &login::On_Relogin_Fail));
}

void login::On_Relogin_Fail(ErrorCode code) {
  if (code != ErrorCode::ERROR_USER_RELOGIN_NEEDED)
    return warning->Show("Relogin_Fail", "retry", Then(&login::Relogin), {APIServer::NameOf(code)});
  Log("재로그인 실패");
  view_working->SetActive(false);
  warning->Show("On_Relogin_Fail_And_SocialRelogin", "ok", nullptr, {APIServer::NameOf(code)});
}

void login::Try_API_GetUserStatus() {
  Log("유저 정보 불러오는 중");
  User::API_GetUserStatus(Then(&login::On_API_GetUserStatus_Success),
                          WhileAlive(this, &login::On_API_GetUserStatus_Fail));
}

void login::On_API_GetUserStatus_Success() {
  Log("유저 정보 불러오기 성공");
  if (IsKeptOutByTesting()) return warning->Show("On_API_GetUserStatus_Success.TESTING", "ok", QuitApplication);
  if (User::userAuth->isBanned) return warning->Show("On_API_GetUserStatus_Success.isBanned", "ok", QuitApplication);
  Try_API_LoadUserDataMetas();
}

void login::On_API_GetUserStatus_Fail(ErrorCode code) {
  Log("유저 정보 불러오기 실패");
  warning->Show("On_API_GetUserStatus_Fail", "retry", Then(&login::Try_API_GetUserStatus), {APIServer::NameOf(code)});
}

void login::Try_API_LoadUserDataMetas() {
  if (User::userAuth->socialType == SocialType::ANONYMOUS) return ChooseGame({});
  Log("유저 게임 데이터 정보 불러오는 중");
  User::API_LoadUserDataMetas(WhileAlive(this, &login::On_API_LoadUserDataMetas_Success),
                              WhileAlive(this, &login::On_API_LoadUserDataMetas_Fail));
}

void login::On_API_LoadUserDataMetas_Success(const std::vector<User::SaveDataMeta>& metas) { ChooseGame(metas); }

// For an account that the server has lost, the game on this device is the only one and goes on without a question: any
// other answer would cost it. Else honey is on whichever is newer. An older copy is only of use where there are no
// slots.
void login::ChooseGame(const std::vector<User::SaveDataMeta>& slots) {
  if (!keepsStoredPlayer) return ChooseSlot(slots);
  const std::optional<std::string> lastUid = User::Try_GetSavedAuth_UID();
  std::optional<KeptSaves::Game> game = KeptSaves::Stored();
  const bool isCopy = !game;
  if (isCopy && (lastUid || slots.empty())) {
    game = KeptSaves::ToOffer(KeptSaves::Cause::Damaged, Main_serverStatus::Now());
  }
  const bool isOlder = game && std::ranges::any_of(slots, [&](const User::SaveDataMeta& slot) {
                         constexpr int64_t kUploadMillis = 120'000;
                         return slot.CanLoad() && slot.savedTime > game->data->time_calculated + kUploadMillis;
                       });
  if (!game || (isCopy && isOlder)) return ChooseSlot(slots);
  if (slots.empty() && lastUid == User::userAuth->uid) return GoOnWithGame(game->text);

  const auto goOn = WhileAlive(this, &login::GoOnWithGame, game->text);
  const auto choose = WhileAlive(this, &login::ChooseSlot, slots);
  if (isOlder) {
    warning->Show("StoredGame", "signIn", choose, {game->When()});
    return warning->Offer("playOn", goOn);
  }
  warning->Show("StoredGame", "playOn", goOn, {game->When()});
  warning->Offer(slots.empty() ? "newGame" : "signIn", choose);
}

void login::GoOnWithGame(const std::string& text) {
  if (User::savedData() == text ? User::Load_Data() : User::Replace_Data(text)) return StartGame();
  warning->Show("CannotWrite", "retry", WhileAlive(this, &login::GoOnWithGame, text));
}

void login::ChooseSlot(const std::vector<User::SaveDataMeta>& slots) {
  if (slots.empty()) return StartNewGame();
  Log("세이브데이터 선택창 보여주기");
  ui_savedData->Show(slots, WhileAlive(this, &login::Try_API_LoadUserData), Then(&login::On_UserDataSelect_Cancelled));
}

void login::On_API_LoadUserDataMetas_Fail(ErrorCode code) {
  Log("유저 게임 데이터 정보 불러오기 실패");
  warning->Show("On_API_LoadUserData_Fail", "retry", Then(&login::Try_API_LoadUserDataMetas),
                {APIServer::NameOf(code)});
}

void login::StartNewGame() {
  Log("새로운 데이터로 게임을 시작합니다");
  if (!User::Replace_WithNewData()) return warning->Show("CannotWrite", "retry", Then(&login::StartNewGame));
  StartGame();
}

// An upload stores only the player's data. Found without its account after a crash, that would be given up here.
// Not earlier, though: an account that is stored without a game starts a new one, whatever its slots hold.
void login::StartGame() {
  User::Save_Auth();
  Main::ins()->StartGame();
}

// The chosen game soon uploads itself to the automatic slot. A later one there may exist nowhere else, so it is brought
// to this device first, where it makes way for the chosen one and is offered at the next start.
void login::Try_API_LoadUserData(int saveSlot) {
  Log("유저 게임 데이터 불러오는 중");
  constexpr int kAutomatic = MainController_autoSave::AUTO_SAVE_SLOT;
  if (!HoldsLaterGame(kAutomatic, saveSlot)) return LoadSlot(saveSlot);
  User::API_LoadUserDataAndSaveLocal(kAutomatic, WhileAlive(this, &login::LoadSlot, saveSlot),
                                     WhileAlive(this, &login::On_KeepLatest_Fail, saveSlot));
}

void login::On_KeepLatest_Fail(int saveSlot, ErrorCode code) {
  // One that does not read is no loss.
  code == ErrorCode::ERROR_NULL ? LoadSlot(saveSlot) : On_API_LoadUserData_Fail(saveSlot, code);
}

void login::LoadSlot(int saveSlot) {
  User::API_LoadUserDataAndSaveLocal(saveSlot, Then(&login::On_API_LoadUserData_Success),
                                     WhileAlive(this, &login::On_API_LoadUserData_Fail, saveSlot));
}

void login::On_API_LoadUserData_Success() {
  Log("유저 게임 데이터 불러오기 성공");
  StartGame();
}

void login::On_API_LoadUserData_Fail(int saveSlot, ErrorCode code) {
  Log(Concat("유저 게임 데이터 불러오기 실패, Slot:", saveSlot));
  // A slot that arrived but does not read will not get better by asking again; another one may do.
  if (code == ErrorCode::ERROR_NULL)
    return warning->Show("On_API_LoadUserData_Damaged", "ok", Then(&login::Try_API_LoadUserDataMetas));
  warning->Show("On_API_LoadUserData_Fail", "retry", WhileAlive(this, &login::Try_API_LoadUserData, saveSlot),
                {APIServer::NameOf(code)});
}

void login::On_UserDataSelect_Cancelled() {
  Log("세이브데이터 선택창 꺼짐");
  DropAccount(false);
  view_working->SetActive(false);
}

std::function<void()> login::Then(void (login::*step)()) { return WhileAlive(this, step); }
void login::Log(std::string_view text) { AppendLine(*text_log, text); }
void login::ClearLog() { text_log->SetText(""); }
