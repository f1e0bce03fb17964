#include "App/Server/Reply.h"

using ErrorCode = APIServer::ErrorCode;

APIServer::Callbacks Reply::Open(Handler handler, APIServer::OnFail onFail) {
  const auto onReply = [handler, onFail](const engine::Json& whole) {
    Reply reply(whole, onFail);
    handler(reply);
  };
  return {onReply, onFail};
}

APIServer::Callbacks Reply::GuardedWithoutToken(Handler handler, APIServer::OnFail onFail) {
  const std::string uid = User::userAuth->uid;
  const auto isStillSignedIn = [uid] { return User::userAuth && User::userAuth->uid == uid; };
  return Open(
      [=](Reply& reply) {
        if (!isStillSignedIn()) return;
        if (reply.whole["uid"].AsText() != uid) reply.reader.Problem(reply.whole, "it is meant for another account");
        handler(reply);
      },
      [=](ErrorCode code) {
        if (isStillSignedIn()) CallIfGiven(onFail, code);
      });
}

APIServer::Callbacks Reply::Guarded(Handler handler, APIServer::OnFail onFail) {
  return GuardedWithoutToken(
      [handler](Reply& reply) {
        reply.tempToken = reply.Read<std::string>(reply.whole, "tempToken");
        handler(reply);
      },
      onFail);
}

bool Reply::RequireAccount(const APIServer::OnFail& onFail) {
  if (User::isLogedIn()) return true;
  CallIfGiven(onFail, ErrorCode::ERROR_USERAUTH);
  return false;
}

RewardItem_FromJson Reply::ReadReward(const engine::Json& json, std::string_view member) {
  RewardItem_FromJson reward;
  engine::ReadJsonText(reward, Read<std::string>(json, member), reader);
  return reward;
}

bool Reply::Accept() {
  if (!reader.Ok()) {
    reader.LogProblems();
    CallIfGiven(onFail, ErrorCode::ERROR_NULL);
    return false;
  }
  if (tempToken) User::userAuth->RefreshTempToken(*tempToken);
  return true;
}
