#include "App/SignIn/ChannelHandler.h"

#include "App/BuildHelper_Asset.h"
#include "Engine/Describe/Describe.h"

using engine::LogError;
using engine::LogInfo;

DESCRIBE(ChannelHandler, Component);

ChannelHandler::ChannelHandler(std::unique_ptr<ChannelSdk> channelSdk) : sdk(std::move(channelSdk)) {
  sdk->SetListener(this);
}

void ChannelHandler::reInit() {
  LogInfo("Initialising the channel SDK");
  roleInfo = {.serverId = "0", .serverName = "0", .partyRoleId = "0"};
  sdk->SetListener(this);
  sdk->Initialize();
  LogInfo("getParentChannel: ", sdk->ParentChannelType());
}

void ChannelHandler::RequestLoginPage(OnUser success, OnSignInFailed failed) {
  onLoginSuccessCallback = std::move(success);
  onLoginFailedCallback = std::move(failed);
  sdk->ShowLoginPage();
}

void ChannelHandler::EnterGame() {
  sdk->CallFunction(ChannelSdk::kRealNameRegistration);
  sdk->EnterGame(roleInfo);
}

void ChannelHandler::PlayAd(std::function<void()> onEnded) {
  if (std::exchange(adChecker, true)) return;
  onPlayAdSuccessCallback = std::move(onEnded);
  sdk->CallFunctionWithCallback(ChannelSdk::kRewardedAdvert, BuildHelper_Asset::Current().advertPlacement);
}

void ChannelHandler::Exit() {
  sdk->Exit();
  sdk->ExitGame();
}

void ChannelHandler::OnInitFailed(const std::string& error) { LogError("The channel SDK did not start: ", error); }

void ChannelHandler::OnLoginSuccess(const ChannelUser& user) {
  LogInfo("Signed in to the channel as ", user.userName);
  CallIfGiven(onLoginSuccessCallback, user);
}

void ChannelHandler::OnAccountSwitched(const ChannelUser& user) {
  LogInfo("The channel's account is now ", user.userName);
}

void ChannelHandler::OnLoginFailed(const std::string& error) {
  LogError("Signing in to the channel failed: ", error);
  CallIfGiven(onLoginFailedCallback, error);
}

void ChannelHandler::OnAdSucceeded(const std::string& text) {
  adChecker = false;
  LogInfo("Ad Succeed ", text);
  CallIfGiven(onPlayAdSuccessCallback);
}

void ChannelHandler::OnAdFailed(const std::string& text) {
  adChecker = false;
  LogInfo("Ad Failed: ", text);
}
