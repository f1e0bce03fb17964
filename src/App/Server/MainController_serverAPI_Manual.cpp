// The calls that windows ask for, and how each answer is shown.
#include "App/Server/MainController_serverAPI.h"
#include "App/SignIn/MarketVendor.h"
#include "Engine/Core/Log.h"
#include "User/Shop/Ads.h"

using engine::Concat;
using Self = MainController_serverAPI;
using ErrorCode = APIServer::ErrorCode;

namespace {

void EndManual() { Self::Set_isManualWorking(false); }

// A callback that ends the manual call before it does what the caller asked for.
template <class... Args>
std::function<void(Args...)> EndThen(std::function<void(Args...)> callback) {
  return [callback](Args... args) {
    EndManual();
    CallIfGiven(callback, args...);
  };
}

void Toast(std::string_view code, std::string_view argument = {}) {
  if (Self::display) Self::display->ShowToast(code, argument);
}

APIServer::OnFail FailWithToast(const char* code) {
  return [code](ErrorCode error) {
    EndManual();
    if (!Self::Check_CriticalError_OnManual(error)) Toast(code, APIServer::NameOf(error));
  };
}

void FailSupportCall(ErrorCode error) {
  EndManual();
  if (Self::Check_CriticalError_OnManual(error)) return;
  Toast("support_failed", APIServer::NameOf(error));
}

template <class Reason>
std::function<void(Reason)> FailWithReason(const char* prefix) {
  return [prefix](Reason reason) {
    Toast(Concat(prefix, engine::EnumName(reason)));
    EndManual();
  };
}

bool IsGuest() { return !User::userAuth || User::userAuth->socialType == SocialType::ANONYMOUS; }

}  // namespace

bool Self::BeginManual() {
  if (!MayCall() || isManualWorking()) return false;
  Set_isManualWorking(true);
  return true;
}

void Self::Manual_GetMail() {
  if (BeginManual())
    User::API_GetMails(EndThen(Done([] { Toast("api_getMail_success"); })), FailWithToast("api_getMail_fail"));
}

void Self::Manual_GetCsList() {
  if (BeginManual()) User::API_GetCsList(EndManual, FailSupportCall);
}

void Self::Manual_GetCsItem(int idx) {
  if (BeginManual()) User::API_GetCsItem(idx, EndManual, FailSupportCall);
}

void Self::Manual_WriteNewCS(Text title, Text reply, Done onSuccess) {
  const auto written = [onSuccess] {
    EndManual();
    Toast("support_sent");
    CallIfGiven(onSuccess);
  };
  if (BeginManual()) User::API_WriteNewCS(title, reply, written, FailSupportCall);
}

void Self::Manual_WriteReplyToCS(int targetCsIdx, Text reply, Done onSuccess) {
  if (BeginManual()) User::API_WriteReplyToCS(targetCsIdx, reply, EndThen(onSuccess), FailSupportCall);
}

void Self::Manual_UseCoupon(Text couponCode, Done OnSuccess) {
  if (!BeginManual()) return;
  const UserData::Ads& ads = *User::userData->ads;
  const auto granted = [OnSuccess, before = ads.Get_ads_level(),
                        total = ads.level_experience](const RewardResult& result) {
    if (display && result.adsExperience.value_or(0) > 0) {
      display->ShowAdsLevel(before.level, before.experience, User::userData->ads->level_experience - total);
    }
    if (display) display->ShowReward(result);
    CallIfGiven(OnSuccess);
    EndManual();
  };
  User::API_UseCoupon(couponCode, granted, FailWithReason<User::UseCouponFailReason>("UseCouponFailReason."));
}

void Self::Manual_LinkSocial(SocialType targetSocialType, Done onSuccess) {
  if (!BeginManual()) return;
  const auto linked = [onSuccess] {
    CallIfGiven(onSuccess);
    EndManual();
  };
  User::API_LinkSocial(targetSocialType, linked, FailWithReason<User::LinkSocialFailReason>("LinkSocialFailReason."));
}

void Self::Manual_SaveUserData(int saveSlot, std::function<void(const User::SaveDataMeta&)> onSuccess) {
  if (IsGuest() || !BeginManual()) return;
  const auto saved = [onSuccess](const User::SaveDataMeta& meta) {
    CallIfGiven(onSuccess, meta);
    Toast("api_saveUserData_success");
    EndManual();
  };
  User::API_SaveUserData(saveSlot, saved, FailWithToast("api_saverUserData_fail"));
}

void Self::Manual_LoadUserData(int saveSlot, std::function<void(Text)> onSuccess) {
  if (IsGuest() || !BeginManual()) return;
  const auto loaded = [onSuccess](Text data) {
    Toast("api_loadUserData_success");
    EndThen(onSuccess)(data);
  };
  User::API_LoadUserData(saveSlot, loaded, FailWithToast("api_loadUserData_fail"));
}

void Self::Manual_Withdrawal(Text idToken, Text accessToken, Text accessTokenSecret, Text clientId,
                             SocialType socialType, APIServer::OnReply onSuccess, APIServer::OnFail onFail) {
  if (!BeginManual()) return;
  User::API_Withdrawal(idToken, accessToken, accessTokenSecret, clientId, socialType, EndThen(onSuccess),
                       EndThen(onFail));
}

void Self::Manual_SocialRelogin(OnSignedIn onSuccess, OnSignInFailed onFailed) {
  if (!BeginManual()) return;
  if (IsGuest()) return EndThen(onFailed)("Anonymous user cannot perform social login.");
  auto& strategy = MarketVendorDelegator::PlatformStrategy();
  if (SocialAuthManager::isSocialLoggedIn()) return strategy.RefreshSession(EndThen(onSuccess), EndThen(onFailed));
  strategy.LogIn(EndThen(onSuccess), EndThen(onFailed));
}
