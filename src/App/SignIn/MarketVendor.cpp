#include "App/SignIn/MarketVendor.h"

#include "App/SignIn/ChannelHandler.h"
#include "Engine/Core/Log.h"
#include "Engine/Play/Application.h"

using engine::LogInfo;

void ChannelMarketVendorStrategy::LogIn(OnSignedIn onSuccess, OnSignInFailed onFail) {
  LogInfo("Channel-LogIn");
  SocialAuthManager::SocialLogin(SocialType::CHANNEL, onSuccess, onFail);
}

void ChannelMarketVendorStrategy::LogOut() {
  LogInfo("Channel-LogOut");
  SocialAuthManager::SocialLogout();
}

void ChannelMarketVendorStrategy::RefreshSession(OnSignedIn onSuccess, OnSignInFailed onFail) {
  LogInfo("Channel-Refresh");
  SocialAuthManager::SocialStateRefresh(onSuccess, onFail);
}

void ChannelMarketVendorStrategy::EnterGame() {
  LogInfo("Channel-EnterGame");
  ChannelHandler::Instance->EnterGame();
}

void ChannelMarketVendorStrategy::PlayAd(std::function<void()> onEnded) {
  LogInfo("Channel-PlayAd");
  ChannelHandler::Instance->PlayAd(onEnded);
}

void ChannelMarketVendorStrategy::CallCS() {
  LogInfo("Channel-CallCS");
  ChannelHandler::Instance->CallCS();
}

void ChannelMarketVendorStrategy::Exit() {
  LogInfo("Channel-Exit");
  ChannelHandler::Instance->Exit();
}

void DevMarketVendorStrategySettable::LogIn(OnSignedIn onSuccess, OnSignInFailed onFail) {
  SocialAuthManager::SocialLogin(SocialType::ANONYMOUS, onSuccess, onFail);
}

void DevMarketVendorStrategySettable::RefreshSession(OnSignedIn onSuccess, OnSignInFailed onFail) {
  SocialAuthManager::SocialStateRefresh(onSuccess, onFail);
}

void DevMarketVendorStrategySettable::Exit() { engine::Application::Quit(); }

IMarketVendorStrategySettable& MarketVendorDelegator::PlatformStrategy() {
  if (!strategySettable) strategySettable = std::make_unique<ChannelMarketVendorStrategy>();
  return *strategySettable;
}
