#include "App/SignIn/SocialAuth.h"

#include "App/SignIn/ChannelHandler.h"
#include "App/SignIn/KervoAppleAuth.h"
#include "Engine/Core/Log.h"
#include "Utilities/AppServices.h"

using engine::LogError;
using engine::LogInfo;
using engine::LogWarning;

namespace {

using TokenType = KervoSocialAuthResult::LoginTokenType;

class AnonymousSocialAuthAdapter final : public SocialAuthAdapterBase {
 public:
  SocialType socialType() const override { return SocialType::ANONYMOUS; }
  bool isLoggedIn() const override { return true; }
  void Init(std::function<void()> onSuccess, OnSignInFailed) override { CallIfGiven(onSuccess); }
  void TryLogin(OnSignedIn onSuccess, OnSignInFailed) override { CallIfGiven(onSuccess, KervoSocialAuthResult{}); }
  void RefreshSocialState(OnSignedIn onSuccess, OnSignInFailed onFail) override { TryLogin(onSuccess, onFail); }
  void Logout() override {}
};

class AppleSocialAuthAdapter final : public SocialAuthAdapterBase {
 public:
  SocialType socialType() const override { return SocialType::APPLE; }
  bool isLoggedIn() const override { return user.has_value(); }

  void Init(std::function<void()> onSuccess, OnSignInFailed onFail) override {
    if (KervoAppleAuth::IsCurrentPlatformSupported() && KervoAppleAuth::IsInitialized()) return CallIfGiven(onSuccess);
    CallIfGiven(onFail, "Current platform is not supported!");
  }
  void TryLogin(OnSignedIn onSuccess, OnSignInFailed onFail) override {
    const auto keep = [this, alive = shared_from_this(), onSuccess](const AppleUser& signedIn) {
      user = signedIn;
      CallIfGiven(onSuccess, Result());
    };
    KervoAppleAuth::SignIn(KervoLoginOptions::All, keep, onFail);
  }
  void RefreshSocialState(OnSignedIn onSuccess, OnSignInFailed onFail) override {
    user ? CallIfGiven(onSuccess, Result()) : CallIfGiven(onFail, "User not logged in!");
  }
  void Logout() override { user.reset(); }

  std::string GetLoginToken() const override { return GetIdToken(); }
  std::string GetIdToken() const override { return Tokens().id_token; }
  std::string GetAccessToken() const override { return Tokens().access_token; }
  std::string GetSocialUID() const override { return user ? user->UserId() : ""; }

 private:
  TokenResponse Tokens() const { return user.value_or(AppleUser{}).tokenResponse.value_or(TokenResponse{}); }
  KervoSocialAuthResult Result() const { return {TokenType::IdToken, GetIdToken(), GetAccessToken()}; }

  std::optional<AppleUser> user;
};

class ChannelSocialAuthAdapter final : public SocialAuthAdapterBase {
 public:
  SocialType socialType() const override { return SocialType::CHANNEL; }
  bool isLoggedIn() const override { return userInfo.has_value(); }

  void Init(std::function<void()> onSuccess, OnSignInFailed) override {
    if (std::exchange(initialized, true)) LogInfo("Channel Already Initialized...");
    CallIfGiven(onSuccess);
  }
  void TryLogin(OnSignedIn onSuccess, OnSignInFailed onFail) override {
    if (!initialized) return CallIfGiven(onFail, "Not Initialized!!");
    userInfo.reset();
    OpenLoginPage(false, onSuccess, onFail);
  }
  void RefreshSocialState(OnSignedIn onSuccess, OnSignInFailed onFail) override {
    if (!initialized) return CallIfGiven(onFail, "Not Initialized!!");
    userInfo ? CallIfGiven(onSuccess, Result()) : OpenLoginPage(true, onSuccess, onFail);
  }
  void Logout() override {
    if (!initialized) return LogWarning("channel not initialized! do nothing...");
    userInfo.reset();
    if (ChannelHandler::Instance) ChannelHandler::Instance->Logout();
  }

  std::string GetLoginToken() const override { return GetSocialUID(); }
  std::string GetIdToken() const override { return GetAccessTokenSecret(); }
  std::string GetAccessTokenSecret() const override { return userInfo ? userInfo->token : ""; }
  std::string GetSocialUID() const override { return userInfo ? userInfo->uid : ""; }
  std::string GetSocialUserName() const override {
    if (!userInfo) LogError("Channel not logged in...");
    return userInfo ? userInfo->userName : "";
  }

 private:
  void OpenLoginPage(bool entersGame, OnSignedIn onSuccess, OnSignInFailed onFail) {
    if (!ChannelHandler::Instance) return CallIfGiven(onFail, "Not Initialized!!");
    const auto keep = [this, alive = shared_from_this(), entersGame, onSuccess](const ChannelUser& signedIn) {
      if (entersGame) ChannelHandler::Instance->EnterGame();
      userInfo = signedIn;
      CallIfGiven(onSuccess, Result());
    };
    ChannelHandler::Instance->RequestLoginPage(keep, onFail);
  }
  KervoSocialAuthResult Result() const {
    return {TokenType::AccessToken, "", userInfo->uid, userInfo->token, userInfo->userName};
  }

  std::optional<ChannelUser> userInfo;
  bool initialized = false;
};

}  // namespace

std::string KervoSocialAuthResult::loginToken() const {
  return loginTokenType == TokenType::IdToken ? idToken : loginTokenType == TokenType::AccessToken ? accessToken : "";
}

std::optional<SocialType> SocialAuthManager::currentSocialType() {
  if (socialAdapter) return socialAdapter->socialType();
  LogError("Social Adapter null!! Please Social login First!");
  return {};
}

bool SocialAuthManager::isSocialLoggedIn() { return socialAdapter && socialAdapter->isLoggedIn(); }

void SocialAuthManager::SocialInit(std::function<void()> OnInitSuccess, OnSignInFailed) { CallIfGiven(OnInitSuccess); }

void SocialAuthManager::SocialLogin(SocialType socialType, OnSignedIn OnLoginSuccess, OnSignInFailed OnLoginFail) {
  if (socialAdapter && socialAdapter->socialType() != socialType) {
    LogWarning("다른 소셜 계정으로 로그인이 되어있습니다. 강제 로그아웃합니다.");
    SocialLogout();
  }
  _OnLoginSuccess = std::move(OnLoginSuccess);
  _OnLoginFail = std::move(OnLoginFail);
  InitializeSocialAdapterAndLogin(socialType);
}

void SocialAuthManager::InitializeSocialAdapterAndLogin(SocialType socialType) {
  const auto adapter = socialAdapter = GetSocialAdapter(socialType);
  adapter ? adapter->Init(OnInitializeSuccess, OnInitializeFail) : OnInitializeFail("Unknown social type");
}

void SocialAuthManager::OnInitializeSuccess() {
  if (const auto adapter = socialAdapter) adapter->TryLogin(_OnLoginSuccess, _OnLoginFail);
}

void SocialAuthManager::OnInitializeFail(const std::string& errMsg) { CallIfGiven(_OnLoginFail, errMsg); }

void SocialAuthManager::SocialLogout() {
  if (const auto adapter = std::exchange(socialAdapter, nullptr)) adapter->Logout();
}

void SocialAuthManager::SocialStateRefresh(OnSignedIn OnRefreshSuccess, OnSignInFailed OnRefreshFail) {
  if (const auto adapter = socialAdapter) return adapter->RefreshSocialState(OnRefreshSuccess, OnRefreshFail);
  const std::string text(AppServices::Text("global", "social_notLogin"));
  LogWarning(text);
  CallIfGiven(OnRefreshFail, text);
}

std::string SocialAuthManager::GetSocialUID() { return socialAdapter ? socialAdapter->GetSocialUID() : ""; }
std::string SocialAuthManager::GetSocialUserName() { return socialAdapter ? socialAdapter->GetSocialUserName() : ""; }
std::string SocialAuthManager::GetLoginToken() { return socialAdapter ? socialAdapter->GetLoginToken() : ""; }
std::string SocialAuthManager::GetAccessTokenSecret() {
  return socialAdapter ? socialAdapter->GetAccessTokenSecret() : "";
}

std::shared_ptr<SocialAuthAdapterBase> SocialAuthManager::GetSocialAdapter(SocialType socialType) {
  switch (socialType) {
    case SocialType::ANONYMOUS: return std::make_shared<AnonymousSocialAuthAdapter>();
    case SocialType::APPLE: return std::make_shared<AppleSocialAuthAdapter>();
    case SocialType::CHANNEL: return std::make_shared<ChannelSocialAuthAdapter>();
  }
  return nullptr;
}
