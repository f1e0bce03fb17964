#include <numeric>
#include <random>

#include "App/SignIn/ChannelSdk.h"
#include "Engine/Core/Random.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Preferences.h"
#include "Engine/Play/Application.h"

namespace {

constexpr std::string_view kAccountKey = "CHANNEL_ACCOUNT", kSumKey = "CHANNEL_ACCOUNT_SUM";
constexpr size_t kUidLength = 16, kTokenLength = 40;

std::string Draw(size_t length, auto&& bits) {
  constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyz234567";
  std::string text;
  while (text.size() < length) text += kLetters[bits() % kLetters.size()];
  return text;
}

int Sum(const std::string& account) { return std::accumulate(account.begin(), account.end(), 0); }

// With one letter changed on the disk, the server would refuse it for ever.
bool IsWhole(const std::string& account) {
  return account.size() == kUidLength + kTokenLength &&
         engine::Preferences::GetInt(kSumKey, Sum(account)) == Sum(account);
}

}  // namespace

ChannelUser DesktopChannelSdk::InstallationUser() {
  std::string account = engine::Preferences::GetString(kAccountKey);
  // Somebody new would lose the game on this device, and every slot on the server with it.
  if (!IsWhole(account) && engine::Preferences::RestoreLastGood(kAccountKey)) {
    account = engine::Preferences::GetString(kAccountKey);
  }
  if (account.size() != kUidLength + kTokenLength) {
    // The id comes from the general source, so that a seeded play meets the same player; the token must not.
    account = Draw(kUidLength, engine::Random::Bits) + Draw(kTokenLength, std::random_device());
    engine::Preferences::SetString(kAccountKey, account);
  }
  engine::Preferences::KeepAsGood(kAccountKey);
  engine::Preferences::SetInt(kSumKey, Sum(account));
  return {account.substr(0, kUidLength), engine::Device::Model(), account.substr(kUidLength)};
}

void DesktopChannelSdk::ShowLoginPage() { listener->OnLoginSuccess(InstallationUser()); }

void DesktopChannelSdk::CallFunctionWithCallback(int type, const std::string& data) {
  if (type == kRewardedAdvert) listener->OnAdSucceeded(data);
}

void DesktopChannelSdk::ExitGame() { engine::Application::Quit(); }
