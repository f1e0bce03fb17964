#pragma once

#include "App/SignIn/ChannelSdk.h"
#include "App/SignIn/SocialAuth.h"
#include "Engine/Tree/Component.h"

// Stands on the application's root, drives the channel's SDK and turns its answers into the game's callbacks.
class ChannelHandler : public engine::Component, private ChannelListener {
 public:
  using OnUser = std::function<void(const ChannelUser&)>;

  static inline engine::Ref<ChannelHandler> Instance;
  static void Describe(engine::Class<ChannelHandler>& c);

  ChannelHandler() : ChannelHandler(std::make_unique<DesktopChannelSdk>()) {}
  explicit ChannelHandler(std::unique_ptr<ChannelSdk> channelSdk);

  void reInit();
  // The callbacks stay: a later sign-in that the SDK starts by itself goes to them, too.
  void RequestLoginPage(OnUser success, OnSignInFailed failed);
  void Logout() { sdk->Logout(); }
  void EnterGame();
  void CallCS() { sdk->ShowCustomerService(roleInfo); }
  // `onEnded` runs only after a whole advert. Ignored while one is playing.
  void PlayAd(std::function<void()> onEnded);
  void Exit();

 private:
  void Created() override { Instance = this; }

  void OnInitFailed(const std::string& error) override;
  void OnLoginSuccess(const ChannelUser& user) override;
  void OnAccountSwitched(const ChannelUser& user) override;
  void OnLoginFailed(const std::string& error) override;
  void OnAdSucceeded(const std::string& text) override;
  void OnAdFailed(const std::string& text) override;

  std::unique_ptr<ChannelSdk> sdk;
  ChannelRole roleInfo;
  OnUser onLoginSuccessCallback;
  OnSignInFailed onLoginFailedCallback;
  std::function<void()> onPlayAdSuccessCallback;
  bool adChecker = false;
};
