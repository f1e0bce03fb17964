#include "App/SignIn/KervoAppleAuth.h"

#include "App/BuildHelper_Asset.h"
#include "Engine/Core/Log.h"

void KervoAppleAuth::SignIn(KervoLoginOptions loginOptions, OnUser onSuccess, OnSignInFailed onFail) {
  if (IsCurrentPlatformSupported()) return appleAuthAdapter->SignIn(loginOptions, onSuccess, onFail);
  const char* error = IsInitialized() ? "Not Supported Platform!" : "AppleAuth Not Initialized!";
  engine::LogError(error);
  CallIfGiven(onFail, error);
}

const std::string& KervoAppleAuth::ClientId() { return BuildHelper_Asset::Current().appleClientId; }
