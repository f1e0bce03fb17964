#pragma once

#include "App/Server/APIServer.h"
#include "User/Account/User.h"

// Where the answers to the player's own calls are shown. The scene outside of fights is one; an answer that arrives
// when it is gone has its effect all the same.
class IServerAnswerDisplay {
 public:
  // A text of the sheet "toast", with `argument` for its {0}.
  virtual void ShowToast(std::string_view code, std::string_view argument) = 0;
  virtual void ShowAdsLevel(int levelBefore, int experienceBefore, int experienceGained) = 0;
  virtual void ShowReward(const RewardResult& result) = 0;

 protected:
  ~IServerAnswerDisplay() = default;
};

// Every server call during play: those that are due by the server's clock, and those that a window asks for, one at a
// time. It keeps the critical error, which the critical-error panel shows and which stops all further calls.
class MainController_serverAPI {
 public:
  enum class CriticalErrorStatus {
    idle,
    connectionFail_getServerStatuts,
    connectionFail_getUserStatus,
    notTester,
    hardUpdate,
    maintenance,
    banned,
    tokenError,
    timeError,
    maintenance_scheduled = 10,
  };
  class EventStatus;
  using Done = std::function<void()>;
  using Text = const std::string&;

  // Every write fires the refresher, changed or not.
  static bool isManualWorking() { return _isManualWorking; }
  static void Set_isManualWorking(bool value);
  static inline Refresher OnManualWorkingStatusChanged;
  static CriticalErrorStatus criticalErrorStatus() { return _criticalErrorStatus; }
  static void Set_criticalErrorStatus(CriticalErrorStatus value);
  static inline Refresher OnCriticalErrorStatusChanged;

  static inline engine::Ref<IServerAnswerDisplay> display;

  // Every frame, by the scenes outside of fights.
  static void UpdateAuto();
  static void ResetAll();
  static void ResetServerReloadTimer() { nextAutoTime_getServerStatus.reset(); }
  static bool Check_CriticalError_OnManual(APIServer::ErrorCode code);

  // The critical-error panel's retries.
  static void Manual_GetServerStatus();
  static void Manual_GetUserStatus();
  static void Manual_GetMaintenanceNotice(std::function<void(Text message)> onNoticeFound, Done onNoticeNotFound);

  // These do nothing at all before play begins, during a critical error, or while another is under way.
  static void Manual_GetMail();
  static void Manual_GetCsList();
  static void Manual_GetCsItem(int idx);
  static void Manual_WriteNewCS(Text title, Text reply, Done onSuccess);
  static void Manual_WriteReplyToCS(int targetCsIdx, Text reply, Done onSuccess);
  static void Manual_UseCoupon(Text couponCode, Done OnSuccess);
  static void Manual_LinkSocial(SocialType targetSocialType, Done onSuccess);
  static void Manual_SaveUserData(int saveSlot, std::function<void(const User::SaveDataMeta&)> onSuccess);
  static void Manual_LoadUserData(int saveSlot, std::function<void(Text data)> onSuccess);
  static void Manual_Withdrawal(Text idToken, Text accessToken, Text accessTokenSecret, Text clientId,
                                SocialType socialType, APIServer::OnReply onSuccess, APIServer::OnFail onFail);
  static void Manual_SocialRelogin(OnSignedIn onSuccess, OnSignInFailed onFailed);

  // Not on the schedule.
  static void Auto_GetNotice();
  static void Auto_GetCsList();
  static void Auto_GetCsItem(int idx);

 private:
  static void Auto_GetServerStatus();
  static void Auto_GetUserStatus();
  static void Auto_GetMail();
  static void GetServerStatus(bool isManual);
  static void GetUserStatus(bool isManual);
  static void BeginStatusCall(bool isManual);
  static void EndStatusCall(bool isManual);
  static bool MayCall();
  static bool BeginManual();

  static inline bool isCriticalWorking = false, _isManualWorking = false, autoNoticeRecieved = false;
  static inline CriticalErrorStatus _criticalErrorStatus = CriticalErrorStatus::idle;
  // None: due now.
  static inline std::optional<DateTime> nextAutoTime_getServerStatus, nextAutoTime_getUserStatus;
  static inline std::optional<DateTime> nextAutoTime_getMail, nextAutoTime_getCsList;
};

// Which of the server's yearly events is on.
class MainController_serverAPI::EventStatus {
 public:
  static bool isEventOn() { return running.has_value(); }
  // "26.3_picnic": the year, the month of its start, and its style. Empty while none is on, like the style.
  static std::string_view currentEventCode() { return running ? std::string_view(running->code) : ""; }
  static std::string_view currentEventSkinStyle() { return skinStyle; }
  static std::optional<DateTime> currentEventStartTime() {
    return running ? std::optional(running->start) : std::nullopt;
  }
  static std::optional<DateTime> currentEventEndTime() { return running ? std::optional(running->end) : std::nullopt; }
  // For UserServices::runningEvent.
  static const RunningEvent* Running() { return running ? &*running : nullptr; }

  static void Reset();
  static void TryAutoUpdate();
  static void Update();
  static void PrintDebug();

  static inline DateTime nextUpdateTime;
  static inline Refresher OnEventStatusChanged;

 private:
  static inline std::optional<RunningEvent> running;
  static inline std::string skinStyle;
};
