#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "User/Account/SocialType.h"

// What a sign-in gives the game server to recognise the player by.
struct KervoSocialAuthResult {
  enum class LoginTokenType { None, IdToken, AccessToken };

  std::string loginToken() const;

  LoginTokenType loginTokenType = LoginTokenType::None;
  std::string idToken, accessToken, accessTokenSecret, userName;
};

// Every callback of a sign-in or a server call may be absent.
template <class... Params, class... Args>
void CallIfGiven(std::function<void(Params...)> callback, Args&&... args) {
  if (callback) callback(std::forward<Args>(args)...);
}

using OnSignedIn = std::function<void(const KervoSocialAuthResult&)>;
using OnSignInFailed = std::function<void(const std::string& error)>;

// One way of signing in. Shared, because a callback may sign out while the adapter is still answering.
class SocialAuthAdapterBase : public std::enable_shared_from_this<SocialAuthAdapterBase> {
 public:
  virtual ~SocialAuthAdapterBase() = default;

  virtual SocialType socialType() const = 0;
  virtual bool isLoggedIn() const = 0;
  virtual void Init(std::function<void()> OnInitSuccess, OnSignInFailed OnInitFailed) = 0;
  virtual void TryLogin(OnSignedIn onLoginSuccess, OnSignInFailed onLoginFail) = 0;
  virtual void RefreshSocialState(OnSignedIn onRefreshSuccess, OnSignInFailed onRefreshFail) = 0;
  virtual void Logout() = 0;

  virtual std::string GetLoginToken() const { return {}; }
  virtual std::string GetIdToken() const { return {}; }
  virtual std::string GetAccessToken() const { return {}; }
  virtual std::string GetAccessTokenSecret() const { return {}; }
  virtual std::string GetSocialUID() const { return {}; }
  virtual std::string GetSocialUserName() const { return {}; }
};

// Holds the one active adapter. Signing in and out is left to the market vendor's strategy; others only read.
class SocialAuthManager {
 public:
  // Logs an error where there is none.
  static std::optional<SocialType> currentSocialType();
  static bool isSocialLoggedIn();

  static void SocialInit(std::function<void()> OnInitSuccess, OnSignInFailed OnInitFail);
  static void SocialLogin(SocialType socialType, OnSignedIn OnLoginSuccess, OnSignInFailed OnLoginFail);
  static void SocialLogout();
  static void SocialStateRefresh(OnSignedIn OnRefreshSuccess, OnSignInFailed OnRefreshFail);

  static std::string GetSocialUID();
  static std::string GetSocialUserName();
  static std::string GetLoginToken();
  static std::string GetAccessTokenSecret();

  static std::shared_ptr<SocialAuthAdapterBase> GetSocialAdapter(SocialType socialType);

 private:
  static void InitializeSocialAdapterAndLogin(SocialType socialType);
  static void OnInitializeSuccess();
  static void OnInitializeFail(const std::string& errMsg);

  static inline std::shared_ptr<SocialAuthAdapterBase> socialAdapter;
  static inline OnSignedIn _OnLoginSuccess;
  static inline OnSignInFailed _OnLoginFail;
};
