/*
 * Turns each request to the game's server into a path and a JSON body and sends it as a routine on
 * this component. Most calls go through Post; those that carry the player's social tokens first
 * refresh the social session and are sent only if that succeeds. Replies end in
 * OnResultReceiveSuccess, which reads the server's own code, or in OnResultReceiveFailed when none
 * arrived, and both answer through the caller's callbacks. The event table is the exception: it is
 * fetched by a plain Get and has no such code.
 */
#include "App/Server/APIServer.h"

#include "App/BuildHelper_Asset.h"
#include "App/Server/APIServer_Helper.h"
#include "App/SignIn/MarketVendor.h"
#include "Data/Url.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "User/Account/User.h"
#include "Utilities/Encoding/KervoGZipHelper.h"

using engine::Json;

namespace {

// The server gets null for what is absent, not an empty text.
Json NullIfEmpty(const std::string& text) { return text.empty() ? Json() : Json(text); }

Json::Object Credentials(const std::string& loginToken, const std::string& secret, SocialType socialType) {
  return {{"accessToken", NullIfEmpty(loginToken)},
          {"accessTokenSecret", NullIfEmpty(secret)},
          {"socialType", engine::EnumName(socialType)}};
}

// Appends the fields in order and does not look for equal names, so the parts that are joined must
// not share one.
Json::Object operator+(Json::Object first, const Json::Object& second) {
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

Json::Object Platform() { return {{"platform", BuildHelper_Asset::Current().GetPlatformName()}}; }

Json::Object Uid(const std::string& uid) { return {{"uid", uid}}; }

}  // namespace

DESCRIBE(APIServer, Component);

void EventTableElement::Describe(engine::Class<EventTableElement>& c) { MEMBERS(code, startTimeYearly, endTimeYearly); }

std::string APIServer::NameOf(ErrorCode code) {
  // A number that the enum does not know has no name and is shown as the number itself.
  const std::string_view name = engine::EnumName(code);
  return name.empty() ? engine::Concat(code) : std::string(name);
}

void APIServer::Created() {
  // The first one made stays. A later one does not take its place.
  if (!ins) ins = this;
}

void APIServer::LogOut(Text loginToken, Text accessTokenSecret, SocialType socialType, Callbacks then) {
  RefreshAndPost("/auth/logout", Credentials(loginToken, accessTokenSecret, socialType), then);
}

void APIServer::LogIn(SocialType socialType, Text loginToken, Text accessTokenSecret, Callbacks then) {
  // Runs when the refresh is done, so it holds copies and a Ref instead of a bare `this`. What is
  // neither APPLE nor CHANNEL logs in as anonymous, and its tokens are not sent.
  const auto send = [=, server = engine::Ref(this)] {
    if (socialType == SocialType::APPLE) return server->LogInApple(loginToken, then);
    if (socialType == SocialType::CHANNEL) return server->LogInChannel(loginToken, accessTokenSecret, then);
    server->LogInAnonymous(then);
  };
  RefreshSocialStateAndServerCall(send, then.fail);
}

void APIServer::LogInAnonymous(Callbacks then) {
  Post("/auth/login", Credentials("", "", SocialType::ANONYMOUS) + Platform(), {}, then);
}

void APIServer::LogInApple(Text accessToken, Callbacks then) {
  // There is no secret on this way, so accessTokenSecret goes out as null.
  Post("/auth/login", Credentials(accessToken, "", SocialType::APPLE) + Platform(), {}, then);
}

void APIServer::LogInChannel(Text accessToken, Text secret, Callbacks then) {
  Post("/auth/login", Credentials(accessToken, secret, SocialType::CHANNEL) + Platform(), {}, then);
}

void APIServer::LinkSocial(Text uid, SocialType socialType, Text loginToken, Text accessTokenSecret, Callbacks then) {
  RefreshAndPost("/auth/linkSocial", Uid(uid) + Credentials(loginToken, accessTokenSecret, socialType), then);
}

void APIServer::Withdrawal(Text uid, Text idToken, Text accessToken, Text accessTokenSecret, Text clientId,
                           SocialType socialType, Callbacks then) {
  const Json::Object before{{"uid", uid}, {"idToken", NullIfEmpty(idToken)}},
      after{{"clientId", NullIfEmpty(clientId)}};
  // Tokens that the caller does not have arrive as null, but their fields are still there.
  RefreshAndPost("/auth/withdrawal", before + Credentials(accessToken, accessTokenSecret, socialType) + after, then);
}

void APIServer::UpdateTempToken(Text uid, Text loginToken, Text accessTokenSecret, SocialType socialType,
                                Callbacks then) {
  RefreshAndPost("/user/updateTempToken", Uid(uid) + Credentials(loginToken, accessTokenSecret, socialType), then);
}

void APIServer::GetCurrentTime(Callbacks then) { Post("/etc/getCurrentTime", {}, {}, then); }

void APIServer::GetNotice(Text platform, int checkedVersion, Callbacks then) {
  Post("/notice/getNotice", {{"platform", platform}, {"checkedVersion", checkedVersion}}, {}, then);
}

void APIServer::GetServerStatus(Text platform, Text version, Callbacks then) {
  Post("/serverstatus/getServerStatus", {{"platform", platform}, {"version", version}}, {}, then);
}

void APIServer::GetUserStatus(const Json& authJson, Callbacks then) {
  Post("/user/getUserStatus", Platform(), authJson, then);
}

void APIServer::SaveUserData(const Json& authJson, Text userData, int saveSlot, int csVersion, Text clientVersion,
                             Callbacks then) {
  const std::string model = engine::Device::Model();
  // The save is zipped first, and then written as Base64, because JSON cannot carry raw bytes.
  Post("/user/saveUserData",
       {{"data", KervoGZipHelper::BytesToBase64(KervoGZipHelper::Zip(userData))},
        {"saveSlot", saveSlot},
        {"csVersion", csVersion},
        {"deviceModel", model.empty() ? "Unknown..." : model},
        {"clientVersion", NullIfEmpty(clientVersion)}},
       authJson, then);
}

void APIServer::LoadUserData(const Json& authJson, int saveSlot, Callbacks then) {
  Post("/user/loadUserData", {{"saveSlot", saveSlot}}, authJson, then);
}

void APIServer::LoadUserDataMetas(const Json& authJson, Callbacks then) {
  Post("/user/loadUserDataMetas", {}, authJson, then);
}

void APIServer::GetCSItem(const Json& authJson, int cs_idx, int replyLastIndex, Callbacks then) {
  Post("/cs/getCSItem", {{"cs_idx", cs_idx}, {"replyLastIndex", replyLastIndex}}, authJson, then);
}

void APIServer::GetCSList(const Json& authJson, int lastIndex, const std::vector<int>& updateIndexList,
                          Callbacks then) {
  // The list goes into the body as a JSON array, and an empty one as an empty array.
  Post("/cs/getCSList", {{"lastIndex", lastIndex}, {"updateIndexList", engine::WriteJson(updateIndexList)}}, authJson,
       then);
}

void APIServer::WriteNewCS(const Json& authJson, Text title, Text reply, Callbacks then) {
  Post("/cs/writeNew", {{"title", title}, {"reply", reply}, {"talker", "user"}}, authJson, then);
}

void APIServer::WriteReplyToCS(const Json& authJson, int cs_idx, Text reply, int replyLastIndex, Callbacks then) {
  Post("/cs/writeReply", {{"cs_idx", cs_idx}, {"reply", reply}, {"talker", "user"}, {"replyLastIndex", replyLastIndex}},
       authJson, then);
}

void APIServer::GetMails(const Json& authJson, Text platform, int lastIndex, Callbacks then) {
  Post("/mail/getMails", {{"platform", platform}, {"lastIndex", lastIndex}}, authJson, then);
}

void APIServer::UseCoupon(const Json& authJson, Text coupon_code, Callbacks then) {
  Post("/coupon/useCoupon", {{"coupon_code", coupon_code}}, authJson, then);
}

void APIServer::GetEventTable(std::function<void(std::vector<EventTableElement>)> onSuccess, OnFail onFail) {
  const auto read = [=](const std::string& text) {
    std::vector<EventTableElement> table;
    engine::JsonReader reader;
    // The text is the table itself. One that cannot be read as such is reported as ERROR_NULL, and
    // onSuccess is not called.
    engine::ReadJsonText(table, text, reader) ? CallIfGiven(onSuccess, table)
                                              : CallIfGiven(onFail, ErrorCode::ERROR_NULL);
  };
  StartRoutine(APIServer_Helper::Get(data_url::Get_EventTable(APIServer_Helper::hostName()), read,
                                     [onFail](bool isTimeout) { OnResultReceiveFailed(isTimeout, onFail); }));
}

// Both ways out hold their own copy of the callbacks, since the reply comes after this call has
// returned. They call static methods and so need no `this`.
void APIServer::Post(std::string path, Json::Object data, Json authJson, Callbacks then) {
  StartRoutine(APIServer_Helper::SendWithAuth(
      std::move(authJson), std::move(path), std::move(data),
      [then](const Json* reply) { OnResultReceiveSuccess(reply, then); },
      [then](bool isTimeout) { OnResultReceiveFailed(isTimeout, then.fail); }));
}

void APIServer::RefreshAndPost(std::string path, Json::Object data, Callbacks then) {
  // The path and body are fixed before the refresh begins, and `then.fail` hears of a failed
  // refresh as well as of a failed request.
  RefreshSocialStateAndServerCall([=, server = engine::Ref(this)] { server->Post(path, data, {}, then); }, then.fail);
}

void APIServer::RefreshSocialStateAndServerCall(std::function<void()> onSuccess, OnFail onFailed) {
  MarketVendorDelegator::PlatformStrategy().RefreshSession(
      [onSuccess](const KervoSocialAuthResult&) { onSuccess(); },
      [onFailed](const std::string& message) {
        CallIfGiven(onFailed, ErrorCode::ERROR_SOCIAL_REFRESH_FAILED);
        engine::LogInfo("RefreshSocialStateAndServerCall Failed: ", message);
      });
}

void APIServer::OnResultReceiveSuccess(const Json* data, const Callbacks& then) {
  const auto info = data ? (*data)["info"].AsInteger() : std::nullopt;
  // A missing reply, a reply without a whole number in `info`, and a number too large for an int
  // all end here. Without the comparison 4294967297 would shrink to 1 and pass for that code.
  // Below this line `data` is not null.
  if (!info || *info != static_cast<int>(*info)) return CallIfGiven(then.fail, ErrorCode::ERROR_NULL);

  const auto code = static_cast<ErrorCode>(*info);
  // The session is renewed on the side, with no callbacks. The request is not sent again: the
  // caller gets this code through `fail` and has to repeat it.
  if (code == ErrorCode::ERROR_USER_RELOGIN_NEEDED) {
    MarketVendorDelegator::PlatformStrategy().LogOut();
    if (User::isLogedIn()) MarketVendorDelegator::PlatformStrategy().LogIn(nullptr, nullptr);
  }
  // Only SUCCESS hands the reply on. With any other code the caller learns the code and nothing
  // else of the reply.
  code == ErrorCode::SUCCESS ? CallIfGiven(then.success, *data) : CallIfGiven(then.fail, code);
}

void APIServer::OnResultReceiveFailed(bool isTimeout, const OnFail& failCallback) {
  // These two codes come from this side and not from the server, which may even so have received
  // the request before a timeout.
  CallIfGiven(failCallback, isTimeout ? ErrorCode::ERROR_TIMEOUT : ErrorCode::ERROR_CONNECTIONFAIL);
}
