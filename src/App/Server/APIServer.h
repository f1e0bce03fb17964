#pragma once

#include <functional>
#include <string>
#include <vector>

#include "App/SignIn/SocialAuth.h"
#include "Engine/Core/Enum.h"
#include "Engine/Describe/Json.h"
#include "Engine/Tree/Component.h"

struct EventTableElement;

// One operation for each call to the game server. It stands on the application's root and hosts the requests.
// Each makes one request, never a second, and ends in exactly one of its callbacks; either may be absent.
// `authJson` is the account's; a call without one sends no "auth_data".
class APIServer : public engine::Component {
 public:
  // Negative codes are the game's own, positive ones the server's "info"; one that is not listed is passed on as it is.
  enum class ErrorCode {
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
  enum class ServerStatusType { NORMAL, SOFT_UPDATE, HARD_UPDATE, TESTING, MAINTENANCE };

  using Json = engine::Json;
  using Text = const std::string&;
  using OnReply = std::function<void(const Json& reply)>;
  using OnFail = std::function<void(ErrorCode)>;
  struct Callbacks {
    OnReply success;
    OnFail fail;
  };

  static inline engine::Ref<APIServer> ins;
  static void Describe(engine::Class<APIServer>& c);
  // The member's name, or the number where it has none.
  static std::string NameOf(ErrorCode code);

  // These refresh the channel's session first.
  void LogOut(Text loginToken, Text accessTokenSecret, SocialType socialType, Callbacks then);
  void LogIn(SocialType socialType, Text loginToken, Text accessTokenSecret, Callbacks then);
  void LinkSocial(Text uid, SocialType socialType, Text loginToken, Text accessTokenSecret, Callbacks then);
  void Withdrawal(Text uid, Text idToken, Text accessToken, Text accessTokenSecret, Text clientId,
                  SocialType socialType, Callbacks then);
  void UpdateTempToken(Text uid, Text loginToken, Text accessTokenSecret, SocialType socialType, Callbacks then);

  void LogInAnonymous(Callbacks then);
  void LogInApple(Text accessToken, Callbacks then);
  void LogInChannel(Text accessToken, Text secret, Callbacks then);
  void GetCurrentTime(Callbacks then);
  void GetNotice(Text platform, int checkedVersion, Callbacks then);
  void GetServerStatus(Text platform, Text version, Callbacks then);
  void GetEventTable(std::function<void(std::vector<EventTableElement>)> onSuccess, OnFail onFail);

  void GetUserStatus(const Json& authJson, Callbacks then);
  void SaveUserData(const Json& authJson, Text userData, int saveSlot, int csVersion, Text clientVersion,
                    Callbacks then);
  void LoadUserData(const Json& authJson, int saveSlot, Callbacks then);
  void LoadUserDataMetas(const Json& authJson, Callbacks then);
  void GetCSItem(const Json& authJson, int cs_idx, int replyLastIndex, Callbacks then);
  void GetCSList(const Json& authJson, int lastIndex, const std::vector<int>& updateIndexList, Callbacks then);
  void WriteNewCS(const Json& authJson, Text title, Text reply, Callbacks then);
  void WriteReplyToCS(const Json& authJson, int cs_idx, Text reply, int replyLastIndex, Callbacks then);
  void GetMails(const Json& authJson, Text platform, int lastIndex, Callbacks then);
  void UseCoupon(const Json& authJson, Text coupon_code, Callbacks then);

 private:
  void Created() override;

  void Post(std::string path, Json::Object data, Json authJson, Callbacks then);
  void RefreshAndPost(std::string path, Json::Object data, Callbacks then);
  static void RefreshSocialStateAndServerCall(std::function<void()> onSuccess, OnFail onFailed);
  static void OnResultReceiveSuccess(const Json* data, const Callbacks& then);
  static void OnResultReceiveFailed(bool isTimeout, const OnFail& failCallback);
};

template <>
inline constexpr engine::EnumSpan engine::kEnumSpan<APIServer::ErrorCode>{-102, 800};

// A yearly event. Its times are a month and a day, and perhaps a time of day: "03-20 06:00".
struct EventTableElement {
  static void Describe(engine::Class<EventTableElement>& c);

  std::string code, startTimeYearly, endTimeYearly;
};
