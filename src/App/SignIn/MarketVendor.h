#pragma once

#include "App/SignIn/SocialAuth.h"

// All that the game needs of the store it was installed from.
class IMarketVendorStrategySettable {
 public:
  virtual ~IMarketVendorStrategySettable() = default;

  virtual void LogIn(OnSignedIn onSuccess, OnSignInFailed onFail) = 0;
  virtual void LogOut() = 0;
  virtual void RefreshSession(OnSignedIn onSuccess, OnSignInFailed onFail) = 0;
  virtual void EnterGame() = 0;
  // `onEnded` runs only after a whole advert.
  virtual void PlayAd(std::function<void()> onEnded) = 0;
  virtual void CallCS() = 0;
  virtual void Exit() = 0;
};

class ChannelMarketVendorStrategy : public IMarketVendorStrategySettable {
 public:
  void LogIn(OnSignedIn onSuccess, OnSignInFailed onFail) override;
  void LogOut() override;
  void RefreshSession(OnSignedIn onSuccess, OnSignInFailed onFail) override;
  void EnterGame() override;
  void PlayAd(std::function<void()> onEnded) override;
  void CallCS() override;
  void Exit() override;
};

// Without any SDK: every player is a guest, and every advert counts as watched.
class DevMarketVendorStrategySettable : public IMarketVendorStrategySettable {
 public:
  void LogIn(OnSignedIn onSuccess, OnSignInFailed onFail) override;
  void LogOut() override { SocialAuthManager::SocialLogout(); }
  void RefreshSession(OnSignedIn onSuccess, OnSignInFailed onFail) override;
  void EnterGame() override {}
  void PlayAd(std::function<void()> onEnded) override { CallIfGiven(onEnded); }
  void CallCS() override {}
  void Exit() override;
};

class MarketVendorDelegator {
 public:
  // The channel's, unless another was set.
  static IMarketVendorStrategySettable& PlatformStrategy();

  static inline std::unique_ptr<IMarketVendorStrategySettable> strategySettable;
};
