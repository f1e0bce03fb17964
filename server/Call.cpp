/*
 * Turns a request into its whole reply. Answer finds the route by the end of the path, and Run
 * takes the call through its token check, its ban check and its handler, all inside one database
 * transaction. A refusal is an Info thrown from anywhere below. It unwinds through Run, where the
 * transaction's destructor undoes what was written, and Answer then makes a reply of the bare
 * code.
 */
#include "Call.h"

#include <algorithm>

#include "Engine/Core/Log.h"
#include "Engine/Core/Utf8.h"

using engine::Json;

namespace {

// Anyone means that Run checks no token. Such a handler either needs no caller or finds the
// account itself from the request's credentials.
enum class Who { Anyone, Player, PlayerEvenIfBanned };

struct Route {
  std::string_view path;
  Who who;
  Json (*handler)(Call&);
};

// The first route that the path ends with wins. If a new path ends with another route's whole
// path, the longer one must stand first.
constexpr Route kRoutes[] = {
    {"/auth/login", Who::Anyone, LogIn},
    {"/auth/logout", Who::Anyone, LogOut},
    {"/auth/linkSocial", Who::Anyone, LinkSocial},
    {"/auth/withdrawal", Who::Anyone, Withdraw},
    {"/user/updateTempToken", Who::Anyone, UpdateTempToken},
    {"/user/getUserStatus", Who::PlayerEvenIfBanned, GetUserStatus},
    {"/user/saveUserData", Who::Player, SaveUserData},
    {"/user/loadUserData", Who::Player, LoadUserData},
    {"/user/loadUserDataMetas", Who::Player, LoadUserDataMetas},
    {"/serverstatus/getServerStatus", Who::Anyone, GetServerStatus},
    {"/etc/getCurrentTime", Who::Anyone, GetCurrentTime},
    {"/notice/getNotice", Who::Anyone, GetNotice},
    {"/mail/getMails", Who::Player, GetMails},
    {"/coupon/useCoupon", Who::Player, UseCoupon},
    {"/cs/getCSList", Who::Player, GetThreads},
    {"/cs/getCSItem", Who::Player, GetThread},
    {"/cs/writeNew", Who::Player, WriteThread},
    {"/cs/writeReply", Who::Player, WriteReply},
};

Json Refusal(Info info) { return Json::Object{{"info", static_cast<int>(info)}}; }

Json Run(const Route& route, Call& call, const Json& auth) {
  // Checked before the transaction, so that a malformed request doesn't wait for the write lock.
  if (!call.data.IsObject()) throw Info::PostDataWrong;
  // Begun before Authenticate, so that a refused call also takes back the new tokenUsed and
  // doesn't lengthen the token's life.
  Database::Transaction transaction(call.database);
  if (route.who != Who::Anyone) Authenticate(call, auth);
  // IsListedIn compares with call.uid, which Authenticate has just set.
  if (route.who == Who::Player && call.IsListedIn("banned")) throw Info::Banned;

  Json reply = Refusal(Info::Success);
  reply.Set("result", route.handler(call));
  // Read after the handler, because on the Anyone routes it is the handler that sets uid. LogOut
  // leaves it empty, and its reply has no uid.
  if (!call.uid.empty()) reply.Set("uid", call.uid);
  // The token stays the same, because calls overlap and their replies come in any order.
  if (route.who != Who::Anyone) reply.Set("tempToken", auth["tempToken"]);
  // A commit that fails throws, so the caller gets DatabaseFailure and not a success that was
  // never stored.
  transaction.Commit();
  return reply;
}

}  // namespace

const std::string& Call::Text(std::string_view name, size_t maxCharacters) const {
  const std::string& text = data[name].Text();
  // An empty text is refused like a missing one, so an optional member needs its own check first.
  // The limit is in characters, and the bytes can be more.
  if (text.empty() || engine::Utf8::Length(text) > maxCharacters) throw Info::PostDataWrong;
  return text;
}

int64_t Call::Integer(std::string_view name, int64_t lowest, int64_t highest) const {
  const auto number = data[name].AsInteger();
  // Both bounds are themselves allowed: 0 and 9 pass for a range of 0 to 9.
  if (!number || *number < lowest || *number > highest) throw Info::PostDataWrong;
  return *number;
}

// An entry of "*" names everybody: with it in "banned", each Player route refuses its caller.
// Needs uid to be set.
bool Call::IsListedIn(std::string_view list) const {
  const Json::Array& uids = content[list].Items();
  return std::any_of(uids.begin(), uids.end(),
                     [this](const Json& one) { return one.Text() == uid || one.Text() == "*"; });
}

Json Answer(std::string_view path, Call& call, const Json& auth) {
  for (const Route& route : kRoutes) {
    // Whatever stands before the route's path is ignored, so "/v1/mail/getMails" finds
    // "/mail/getMails".
    if (!path.ends_with(route.path)) continue;
    try {
      return Run(route, call, auth);
    } catch (Info refusal) {
      return Refusal(refusal);
    } catch (const Database::Failure& failure) {
      // The database's own message goes to the log, and the caller gets just the code.
      engine::LogError(route.path, ": ", failure.what());
      return Refusal(Info::DatabaseFailure);
    }
  }
  return nullptr;
}
