// Who a caller is: signing in, tokens, linking, leaving.
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <array>

#include "Call.h"

using engine::Json;

namespace {

constexpr int64_t kTokenLifeMilliseconds = 7 * 24 * 3600 * 1000LL;
constexpr size_t kUidLength = 16, kMaxCredential = 4096;
constexpr std::string_view kGuest = "ANONYMOUS";

using Bytes = std::array<unsigned char, SHA256_DIGEST_LENGTH>;

// Five bits of each byte.
std::string Letters(const Bytes& bytes) {
  std::string text;
  for (const unsigned char byte : bytes) text += "0123456789abcdefghijklmnopqrstuv"[byte % 32];
  return text;
}

// Tokens and secrets are long random texts, so a plain hash is all that they need.
std::string Hash(std::string_view text) {
  Bytes digest;
  SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest.data());
  return Letters(digest);
}

std::string RandomText() {
  Bytes bytes;
  if (RAND_bytes(bytes.data(), bytes.size()) != 1) throw Info::StorageFailed;
  return Letters(bytes);
}

struct Credentials {
  explicit Credentials(const Call& call) : socialType(call.Text("socialType", 16)) {
    if (IsGuest()) return;
    if (socialType != "CHANNEL") throw Info::SocialTypeWrong;  // there is nobody here to vouch for any other
    socialUid = call.Text("accessToken", kMaxCredential);
    secretHash = Hash(call.Text("accessTokenSecret", kMaxCredential));
  }
  bool IsGuest() const { return socialType == kGuest; }

  // The account that they belong to, or null.
  Json FindUser(Call& call) const {
    const Json user =
        call.database.Row("SELECT * FROM users WHERE socialType = ? AND social_uid = ?", {socialType, socialUid});
    if (!user.IsNull() && user["secretHash"].Text() != secretHash.Text()) throw Info::ReloginNeeded;
    return user;
  }

  std::string socialType;
  Json socialUid, secretHash;
};

Json UserNamedInRequest(Call& call) {
  const Json user = call.database.Row("SELECT * FROM users WHERE uid = ?", {call.Text("uid", 64)});
  if (user.IsNull()) throw Info::NotSignedUp;
  return user;
}

// For the calls that carry a user id and the credentials that must go with it.
void Identify(Call& call) {
  const Credentials credentials(call);
  const Json user = UserNamedInRequest(call);
  if (user["socialType"].Text() != credentials.socialType) throw Info::SocialTypeWrong;
  if (!credentials.IsGuest() && credentials.FindUser(call)["uid"].Text() != user["uid"].Text())
    throw Info::ReloginNeeded;
  call.uid = user["uid"].Text();
}

// The earlier one, perhaps another device's, stops working.
std::string IssueToken(Call& call) {
  std::string token = RandomText();
  call.database.Rows("UPDATE users SET tokenHash = ?, tokenUsed = ? WHERE uid = ?", {Hash(token), call.now, call.uid});
  return token;
}

Json SignedIn(Call& call) {
  Json result = call.database.Row("SELECT uid, socialType, social_uid FROM users WHERE uid = ?", {call.uid});
  return result.Set("tempToken", IssueToken(call));
}

}  // namespace

void Authenticate(Call& call, const Json& auth) {
  const Json user = call.database.Row("SELECT * FROM users WHERE uid = ?", {auth["uid"].Text()});
  if (user.IsNull()) throw Info::NotSignedUp;
  if (user["tokenHash"].Text() != Hash(auth["tempToken"].Text())) throw Info::TokenWrong;
  if (call.now - user["tokenUsed"].AsInteger().value_or(0) > kTokenLifeMilliseconds) throw Info::TokenExpired;
  call.uid = user["uid"].Text();
  call.database.Rows("UPDATE users SET tokenUsed = ? WHERE uid = ?", {call.now, call.uid});
}

Json LogIn(Call& call) {
  const Credentials credentials(call);
  call.uid = credentials.FindUser(call)["uid"].Text();
  if (call.uid.empty()) {
    // The game seeds draws with the user id, so a channel account gets the same one in every seeded play.
    call.uid = (credentials.IsGuest() ? RandomText() : Hash(credentials.socialUid.Text())).substr(0, kUidLength);
    call.database.Rows("INSERT INTO users (uid, socialType, social_uid, secretHash) VALUES (?, ?, ?, ?)",
                       {call.uid, credentials.socialType, credentials.socialUid, credentials.secretHash});
  }
  return SignedIn(call);
}

Json LogOut(Call& call) {
  call.database.Rows("UPDATE users SET tokenHash = NULL WHERE uid = ?", {Credentials(call).FindUser(call)["uid"]});
  return nullptr;
}

Json LinkSocial(Call& call) {
  const Credentials credentials(call);
  const Json user = UserNamedInRequest(call);
  if (credentials.IsGuest() || user["socialType"].Text() != kGuest) throw Info::SocialTypeWrong;
  if (!credentials.FindUser(call).IsNull()) throw Info::AlreadySignedUp;
  call.uid = user["uid"].Text();
  call.database.Rows("UPDATE users SET socialType = ?, social_uid = ?, secretHash = ? WHERE uid = ?",
                     {credentials.socialType, credentials.socialUid, credentials.secretHash, call.uid});
  return SignedIn(call);
}

Json Withdraw(Call& call) {
  Identify(call);
  call.database.Rows("DELETE FROM users WHERE uid = ?", {call.uid});
  call.database.Rows("UPDATE coupons SET uid = NULL WHERE uid = ?", {call.uid});  // a single code stays used
  return nullptr;
}

Json UpdateTempToken(Call& call) {
  Identify(call);
  return Json::Object{{"tempTokenRefreshed", IssueToken(call)}};
}

Json GetUserStatus(Call& call) {
  return Json::Object{{"isBanned", call.IsListedIn("banned")}, {"isTester", call.IsListedIn("testers")}};
}
