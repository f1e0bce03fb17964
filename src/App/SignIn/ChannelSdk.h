#pragma once

#include <string>

struct ChannelUser {
  std::string uid, userName, token;
};

// What the game tells the channel about who is playing.
struct ChannelRole {
  std::string serverId, serverName, gameRoleId, gameRoleName, partyRoleId, partyRoleName;
};

// Hears from the SDK, on the main thread.
class ChannelListener {
 public:
  virtual void OnInitFailed(const std::string& error) = 0;
  virtual void OnLoginSuccess(const ChannelUser& user) = 0;
  virtual void OnAccountSwitched(const ChannelUser& user) = 0;
  virtual void OnLoginFailed(const std::string& error) = 0;
  virtual void OnAdSucceeded(const std::string& text) = 0;
  virtual void OnAdFailed(const std::string& text) = 0;

 protected:
  ~ChannelListener() = default;
};

// What the game asks of a channel operator's SDK.
class ChannelSdk {
 public:
  static constexpr int kRealNameRegistration = 105;
  static constexpr int kRewardedAdvert = 7001;

  virtual ~ChannelSdk() = default;
  void SetListener(ChannelListener* value) { listener = value; }

  virtual void Initialize() = 0;
  virtual int ParentChannelType() const = 0;
  virtual void ShowLoginPage() = 0;
  virtual void Logout() = 0;
  virtual void CallFunction(int type) = 0;
  virtual void CallFunctionWithCallback(int type, const std::string& data) = 0;
  virtual void EnterGame(const ChannelRole& role) = 0;
  virtual void ShowCustomerService(const ChannelRole& role) = 0;
  virtual void Exit() = 0;
  virtual void ExitGame() = 0;

 protected:
  ChannelListener* listener = nullptr;
};

// A desktop has no channel. Here the installation is the account: it gets a user id and a token once and signs in
// with them ever after. There is no advert to show, so each counts as watched, and nobody to report to.
class DesktopChannelSdk : public ChannelSdk {
 public:
  static ChannelUser InstallationUser();
  // In place of an operator's support page: the game's own.
  static inline void (*showSupportPage)() = nullptr;

  void Initialize() override {}
  int ParentChannelType() const override { return 0; }
  void ShowLoginPage() override;
  void Logout() override {}
  void CallFunction(int type) override {}
  void CallFunctionWithCallback(int type, const std::string& data) override;
  void EnterGame(const ChannelRole& role) override {}
  void ShowCustomerService(const ChannelRole& role) override {
    if (showSupportPage) showSupportPage();
  }
  void Exit() override {}
  void ExitGame() override;
};
