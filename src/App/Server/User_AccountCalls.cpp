// Signing in and out, and the save slots.
#include "App/Server/Reply.h"
#include "App/SignIn/MarketVendor.h"
#include "Engine/Platform/Preferences.h"
#include "User/Account/ServerData.h"
#include "User/Meta.h"
#include "Utilities/Encoding/KervoGZipHelper.h"

using engine::Preferences;
using ErrorCode = APIServer::ErrorCode;

namespace {

// Without a social sign-in the session refresh fails before anything is sent, so the stand-in type goes nowhere.
SocialType CurrentSocialType() { return SocialAuthManager::currentSocialType().value_or(SocialType::ANONYMOUS); }

// What signing in and linking both answer.
User::UserAuth ReadSignIn(Reply& reply, const std::string& socialName) {
  const engine::Json& result = reply.result();
  return {.socialType = reply.Read<SocialType>(result, "socialType"),
          .tempToken = reply.Read<std::string>(result, "tempToken"),
          .socialUID = reply.ReadOptional<std::string>(result["social_uid"]),
          .socialName = socialName};
}

void LinkTo(const KervoSocialAuthResult& signIn, User::Done onSuccess,
            std::function<void(User::LinkSocialFailReason)> onFail) {
  if (!User::isLogedIn()) return;
  const auto onReply = [onSuccess, name = signIn.userName](Reply& reply) {
    User::UserAuth linked = ReadSignIn(reply, name);
    if (!reply.Accept()) return;
    User::UserAuth& account = *User::userAuth;
    account.socialType = linked.socialType;
    account.tempToken = linked.tempToken;
    account.socialUID = linked.socialUID;
    account.socialName = linked.socialName;
    User::Save_Auth();  // the server no longer knows the guest that is stored
    account.OnChanged.Invoke();
    CallIfGiven(onSuccess);
  };
  const auto refused = [onFail](ErrorCode code) {
    using enum User::LinkSocialFailReason;
    MarketVendorDelegator::PlatformStrategy().LogOut();
    CallIfGiven(onFail, code == ErrorCode::ERROR_USER_ALREADY_SIGNEDUP ? api_alreadSignedUp : api_serverFail);
  };
  APIServer::ins->LinkSocial(User::userAuth->uid, CurrentSocialType(), signIn.loginToken(), signIn.accessTokenSecret,
                             Reply::GuardedWithoutToken(onReply, refused));
}

}  // namespace

void User::API_Login(Text loginToken, Text accessTokenSecret, Text socialName, Done onSuccess, OnFail onFail) {
  if (isLogedIn() || !SocialAuthManager::isSocialLoggedIn()) return CallIfGiven(onFail, ErrorCode::ERROR_USERAUTH);
  const auto onReply = [socialName, onSuccess](Reply& reply) {
    UserAuth account = ReadSignIn(reply, socialName);
    account.uid = reply.Read<std::string>(reply.result(), "uid");
    if (!reply.Accept()) return;
    userAuth = std::make_unique<UserAuth>(account);
    userData = std::make_unique<UserData>();
    serverData = std::make_unique<ServerData>();
    CallIfGiven(onSuccess);
  };
  APIServer::ins->LogIn(CurrentSocialType(), loginToken, accessTokenSecret, Reply::Open(onReply, onFail));
}

void User::API_Logout(Text loginToken, Text accessTokenSecret, SocialType socialType, Done onSuccess, OnFail onFail) {
  if (!SocialAuthManager::isSocialLoggedIn()) return CallIfGiven(onFail, ErrorCode::ERROR_USERAUTH);
  const auto onReply = [onSuccess](const engine::Json&) { CallIfGiven(onSuccess); };
  APIServer::ins->LogOut(loginToken, accessTokenSecret, socialType, {onReply, onFail});
}

void User::API_LinkSocial(SocialType targetSocialType, Done onSuccess,
                          std::function<void(LinkSocialFailReason)> onFail) {
  if (targetSocialType == SocialType::ANONYMOUS || !isLogedIn() || userAuth->socialType != SocialType::ANONYMOUS) {
    return CallIfGiven(onFail, LinkSocialFailReason::wrongParam);
  }
  auto& strategy = MarketVendorDelegator::PlatformStrategy();
  strategy.LogOut();
  strategy.LogIn([=](const KervoSocialAuthResult& signIn) { LinkTo(signIn, onSuccess, onFail); },
                 [onFail](Text) {
                   MarketVendorDelegator::PlatformStrategy().LogOut();
                   if (isLogedIn()) CallIfGiven(onFail, LinkSocialFailReason::socialLoginFail);
                 });
}

void User::API_UpdateTempToken(Done onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  const auto onReply = [onSuccess](Reply& reply) {
    auto token = reply.Read<std::string>(reply.result(), "tempTokenRefreshed");
    if (!reply.Accept()) return;
    userAuth->RefreshTempToken(std::move(token));
    CallIfGiven(onSuccess);
  };
  APIServer::ins->UpdateTempToken(userAuth->uid, SocialAuthManager::GetLoginToken(),
                                  SocialAuthManager::GetAccessTokenSecret(), CurrentSocialType(),
                                  Reply::GuardedWithoutToken(onReply, onFail));
}

void User::API_GetUserStatus(Done onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  const auto onReply = [onSuccess](Reply& reply) {
    const bool isBanned = reply.Read<bool>(reply.result(), "isBanned");
    const bool isTester = reply.Read<bool>(reply.result(), "isTester");
    if (!reply.Accept()) return;
    userAuth->isBanned = isBanned;
    userAuth->isTester = isTester;
    CallIfGiven(onSuccess);
  };
  APIServer::ins->GetUserStatus(userAuth->GetAuthJson(), Reply::Guarded(onReply, onFail));
}

void User::API_Withdrawal(Text idToken, Text accessToken, Text accessTokenSecret, Text clientId, SocialType socialType,
                          APIServer::OnReply onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  APIServer::ins->Withdrawal(userAuth->uid, idToken, accessToken, accessTokenSecret, clientId, socialType,
                             {onSuccess, onFail});
}

void User::API_LoadUserDataMetas(std::function<void(const std::vector<SaveDataMeta>&)> onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  const auto onReply = [onSuccess](Reply& reply) {
    // A list, or an object with one member for each slot. Anything else must not pass for "no saves yet".
    std::vector<SaveDataMeta> metas;
    if (!reply.result().IsObject()) metas = reply.ReadOptional<std::vector<SaveDataMeta>>(reply.result());
    for (const auto& slot : reply.result().Members()) metas.push_back(reply.Read<SaveDataMeta>(slot.value));
    if (!reply.Accept()) return;
    serverData->savedDataMetaBox.SetSavedDataMetaList(std::move(metas));
    CallIfGiven(onSuccess, std::vector(*serverData->savedDataMetaBox.list));
  };
  APIServer::ins->LoadUserDataMetas(userAuth->GetAuthJson(), Reply::Guarded(onReply, onFail));
}

void User::API_SaveUserData(int saveSlot, std::function<void(const SaveDataMeta&)> onSuccess, OnFail onFail) {
  if (!isLogedIn() || !userData || userAuth->socialType == SocialType::ANONYMOUS) {
    return CallIfGiven(onFail, ErrorCode::ERROR_USERAUTH);
  }
  const auto onReply = [saveSlot, onSuccess](Reply& reply) {
    const auto meta = onSuccess ? reply.Read<SaveDataMeta>(reply.result()) : SaveDataMeta();
    if (!reply.Accept() || !onSuccess) return;
    serverData->savedDataMetaBox.SetSavedDataMeta(saveSlot, meta);
    onSuccess(meta);
  };
  Save_Data();
  APIServer::ins->SaveUserData(userAuth->GetAuthJson(), savedData(), saveSlot, userData->csVersion,
                               userData->meta->clientVersion.value_or(""), Reply::Guarded(onReply, onFail));
}

void User::API_LoadUserData(int saveSlot, std::function<void(Text)> onSuccess, OnFail onFail) {
  if (!Reply::RequireAccount(onFail)) return;
  const auto onReply = [onSuccess](Reply& reply) {
    if (!reply.Accept()) return;
    CallIfGiven(onSuccess,
                KervoGZipHelper::UnzipFromString(reply.result().Text(), KervoGZipHelper::kSaveLimit).value_or(""));
  };
  APIServer::ins->LoadUserData(userAuth->GetAuthJson(), saveSlot, Reply::Guarded(onReply, onFail));
}

void User::API_LoadUserDataAndSaveLocal(int saveSlot, Done onSuccess, OnFail onFail) {
  const auto store = [onSuccess, onFail](Text text) {
    if (Replace_Data(text)) return CallIfGiven(onSuccess);
    CallIfGiven(onFail, Preferences::HasRefused() ? ErrorCode::ERROR_STORAGE_FAILED : ErrorCode::ERROR_NULL);
  };
  API_LoadUserData(saveSlot, store, onFail);
}
