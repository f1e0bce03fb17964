#pragma once

#include <string>
#include <string_view>

#include "Database.h"

// The result codes that this server gives. A handler throws one to refuse its call, which then changes nothing.
enum class Info {
  Success = 0,
  PostDataWrong = 2,
  DatabaseFailure = 10,
  DataNotFound = 11,
  StorageFailed = 12,
  AlreadySignedUp = 101,
  NotSignedUp = 102,
  ReloginNeeded = 104,
  Banned = 106,
  RateLimitExceeded = 310,
  SocialTypeWrong = 311,
  TokenWrong = 312,
  TokenExpired = 313,
  CouponExpired = 500,
  CouponGroupAlreadyUsed = 501,
  CouponNotFound = 502,
  CouponAlreadyUsed = 510,
  CouponFormatWrong = 511,
  ThreadClosed = 800,
};

// One POST as its handler sees it. The handler returns the reply's "result".
struct Call {
  // Members of the request; both refuse the call when one is missing or out of bounds.
  const std::string& Text(std::string_view name, size_t maxCharacters) const;
  int64_t Integer(std::string_view name, int64_t lowest = INT32_MIN, int64_t highest = INT32_MAX) const;
  // Whether one of the content's lists of players names the caller.
  bool IsListedIn(std::string_view list) const;

  Database& database;
  const engine::Json& content;
  int64_t now;
  engine::Json data;
  std::string uid;  // once the caller is known
};

// Sets `uid` from the account JSON, or refuses.
void Authenticate(Call& call, const engine::Json& auth);

engine::Json LogIn(Call& call);
engine::Json LogOut(Call& call);
engine::Json LinkSocial(Call& call);
engine::Json Withdraw(Call& call);
engine::Json UpdateTempToken(Call& call);
engine::Json GetUserStatus(Call& call);

engine::Json SaveUserData(Call& call);
engine::Json LoadUserData(Call& call);
engine::Json LoadUserDataMetas(Call& call);

engine::Json GetServerStatus(Call& call);
engine::Json GetCurrentTime(Call& call);
engine::Json GetNotice(Call& call);
engine::Json GetMails(Call& call);
engine::Json UseCoupon(Call& call);

engine::Json GetThreads(Call& call);
engine::Json GetThread(Call& call);
engine::Json WriteThread(Call& call);
engine::Json WriteReply(Call& call);

// The whole reply to a POST; null for a path that there is not.
engine::Json Answer(std::string_view path, Call& call, const engine::Json& auth);
