#pragma once

#include <functional>

#include "Engine/Core/Enum.h"

// How a call to the server ends, for those who only wait for one. APIServer gives these their short names.
namespace engine {
class Json;
}

// Negative codes are the game's own, positive ones the server's "info"; one that is not listed is passed on as it is.
enum class ServerErrorCode {
  ERROR_SOCIAL_REFRESH_FAILED = -102,
  ERROR_SOCIALAUTH_NOT_MATCH = -101,
  ERROR_USERAUTH = -100,
  ERROR_CONNECTIONFAIL = -3,
  ERROR_NULL = -2,
  ERROR_TIMEOUT = -1,
  SUCCESS = 0,
  ERROR_ETC = 1,
  ERROR_POST_DATA_WRONG = 2,
  ERROR_DATABASE_FAILURE = 10,
  ERROR_DATA_NOT_FOUND = 11,
  ERROR_STORAGE_FAILED = 12,
  ERROR_USER_ALREADY_SIGNEDUP = 101,
  ERROR_USER_NOT_SIGNEDUP = 102,
  ERROR_USER_RELOGIN_NEEDED = 104,
  ERROR_USER_TOKEN_REFRESH_NEEDED = 105,
  ERROR_USER_BANNED = 106,
  ERROR_SOCIAL_RATELIMIT_EXCEEDED = 310,
  ERROR_SOCIAL_TYPE_WRONG = 311,
  ERROR_TEMPTOKEN_WRONG = 312,
  ERROR_TEMPTOKEN_EXPIRED = 313,
  ERROR_SERVERSTATUS_NOT_FOUND = 401,
  ERROR_COUPON_EXPIRED = 500,
  ERROR_COUPON_GROUP_ALREADY_USED = 501,
  ERROR_COUPON_GROUP_NOT_FOUND = 502,
  ERROR_COUPON_ALREADY_USED = 510,
  ERROR_COUPON_CODE_FORMAT_WRONG = 511,
  ERROR_SAVEDATA_NEED_LOAD = 700,
  ERROR_CS_ALREADY_CLOSED = 800,
};

template <>
inline constexpr engine::EnumSpan engine::kEnumSpan<ServerErrorCode>{-102, 800};

using OnServerReply = std::function<void(const engine::Json& reply)>;
using OnServerFail = std::function<void(ServerErrorCode)>;
