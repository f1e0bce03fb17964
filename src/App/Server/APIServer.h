#pragma once

#include <functional>
#include <string>
#include <vector>

#include "App/SignIn/SocialAuth.h"
#include "Engine/Describe/Json.h"
#include "Engine/Tree/Component.h"
#include "User/Account/ServerAnswers.h"

struct EventTableElement;

// One operation for each call to the game server. It stands on the application's root and hosts the requests.
// Each makes one request, never a second, and ends in exactly one of its callbacks; either may be absent.
// `authJson` is the account's; a call without one sends no "auth_data".
class APIServer : public engine::Component {
 public:
  using ErrorCode = ServerErrorCode;
  enum class ServerStatusType { NORMAL, SOFT_UPDATE, HARD_UPDATE, TESTING, MAINTENANCE };

  using Json = engine::Json;
  using Text = const std::string&;
  using OnReply = OnServerReply;
  using OnFail = OnServerFail;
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

// A yearly event. Its times are a month and a day, and perhaps a time of day: "03-20 06:00".
struct EventTableElement {
  static void Describe(engine::Class<EventTableElement>& c);

  std::string code, startTimeYearly, endTimeYearly;
};
