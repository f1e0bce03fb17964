#pragma once

#include "App/Server/APIServer.h"
#include "Engine/Describe/Describe.h"
#include "User/Account/User.h"

// A server's reply as the calls of User read it. A handler reads all that it needs first, and changes things only
// when Accept agrees, so that a reply which is wrong anywhere changes nothing.
class Reply {
 public:
  using Handler = std::function<void(Reply&)>;

  // For a call made without an account.
  static APIServer::Callbacks Open(Handler handler, APIServer::OnFail onFail);
  // For a call of the signed-in account: the reply must carry its uid, and brings its next token. Reply and failure
  // are dropped when that account is no longer the signed-in one.
  static APIServer::Callbacks Guarded(Handler handler, APIServer::OnFail onFail);
  // The same where the new token stands in the result.
  static APIServer::Callbacks GuardedWithoutToken(Handler handler, APIServer::OnFail onFail);

  // False, after calling `onFail` with ERROR_USERAUTH, when nobody is signed in.
  static bool RequireAccount(const APIServer::OnFail& onFail);

  const engine::Json& result() const { return whole["result"]; }
  bool HasResult() const { return !result().Members().empty() || !result().Items().empty(); }

  // Something that must be there.
  template <class T>
  T Read(const engine::Json& json) {
    if (json.IsNull()) reader.Problem(json, "it is missing");
    return ReadOptional<T>(json);
  }
  // A member, which the log then names.
  template <class T>
  T Read(const engine::Json& json, std::string_view member) {
    const engine::JsonReader::Step step(reader, member);
    return Read<T>(json[member]);
  }
  template <class T>
  T ReadOptional(const engine::Json& json) {
    T value{};
    engine::ReadJson(value, json, reader);
    return value;
  }
  // A reward travels as a text that holds JSON.
  RewardItem_FromJson ReadReward(const engine::Json& json, std::string_view member);

  // True when all that was read is sound; the token is then taken over. Otherwise the call has failed with ERROR_NULL.
  bool Accept();

 private:
  Reply(const engine::Json& whole, const APIServer::OnFail& onFail) : whole(whole), onFail(onFail) {}

  const engine::Json& whole;
  const APIServer::OnFail& onFail;
  engine::JsonReader reader{"the server's reply"};
  std::optional<std::string> tempToken;
};
