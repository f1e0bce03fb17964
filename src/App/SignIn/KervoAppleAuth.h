#pragma once

#include <cstdint>

#include "App/SignIn/SocialAuth.h"

struct TokenResponse {
  std::string userId, access_token, id_token, refresh_token;
  int64_t expires_in = 0;
};

struct AppleUser {
  std::string UserId() const { return tokenResponse ? tokenResponse->userId : ""; }

  std::string AuthCode;
  std::optional<TokenResponse> tokenResponse;
};

enum class KervoLoginOptions : uint32_t { None = 0, IncludeFullName = 1, IncludeEmail = 2, All = 3 };

// Sign in with Apple. A build for that platform sets the adapter that shows the system's sign-in; no other has one.
class KervoAppleAuth {
 public:
  using OnUser = std::function<void(const AppleUser&)>;

  class PlatformAdapter {
   public:
    virtual ~PlatformAdapter() = default;
    virtual bool IsCurrentPlatformSupported() const = 0;
    virtual void SignIn(KervoLoginOptions loginOptions, OnUser onSuccess, OnSignInFailed onFail) = 0;
  };

  static bool IsInitialized() { return appleAuthAdapter != nullptr; }
  static bool IsCurrentPlatformSupported() {
    return appleAuthAdapter && appleAuthAdapter->IsCurrentPlatformSupported();
  }
  static void SignIn(KervoLoginOptions loginOptions, OnUser onSuccess, OnSignInFailed onFail);
  static const std::string& ClientId();

  static inline std::unique_ptr<PlatformAdapter> appleAuthAdapter;
};
