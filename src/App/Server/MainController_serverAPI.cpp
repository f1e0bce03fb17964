/*
 * Schedules the background calls to the game server and turns their outcomes into one critical
 * status that holds further ones back. UpdateAuto starts whatever is due; the two status calls
 * share `isCriticalWorking`, so they run one after the other, while mail does not wait for them. A
 * critical status other than idle makes MayCall refuse, and the Manual_ methods are then the way
 * to repeat a failed status call. Results go through the setters, which notify listeners even when
 * the value is unchanged.
 */
#include "App/Server/MainController_serverAPI.h"

#include "App/Server/EmergencyNotice.h"
#include "App/Server/Main_serverStatus.h"
#include "Engine/Core/Log.h"

using engine::LogInfo;
using Self = MainController_serverAPI;
using ErrorCode = APIServer::ErrorCode;
using ServerStatusType = APIServer::ServerStatusType;
using enum Self::CriticalErrorStatus;

namespace {

// No time yet counts as due, so a cleared schedule asks at once.
bool IsDue(const std::optional<DateTime>& time) { return !time || *time <= Main_serverStatus::Now(); }

DateTime InMinutes(int minutes) { return Main_serverStatus::Now().AddMinutes(minutes); }

bool IsBanned() { return User::userAuth && User::userAuth->isBanned; }

bool IsShutOutOfTest(ServerStatusType status) {
  // A player without userAuth counts as no tester and is shut out.
  return status == ServerStatusType::TESTING && !(User::userAuth && User::userAuth->isTester);
}

void LogFailure(const char* call, ErrorCode code) { LogInfo(call, " Fail (Reason:", APIServer::NameOf(code), ")"); }

enum class Failure { OnlyLogged, MayBeCritical };

// A call that the player is not waiting for.
template <class... Args>
void CallQuietly(const char* name, Failure failure, auto call, Args... args) {
  // The callbacks keep `name` as a bare pointer, so it must outlive the call; the callers pass
  // literals.
  LogInfo(name, " Start");
  call(
      args..., [name] { LogInfo(name, " Success"); },
      [name, failure](ErrorCode code) {
        if (failure == Failure::MayBeCritical) Self::Check_CriticalError_OnManual(code);
        LogFailure(name, code);
      });
}

}  // namespace

void Self::Set_isManualWorking(bool value) {
  _isManualWorking = value;
  OnManualWorkingStatusChanged.Invoke();
}

void Self::Set_criticalErrorStatus(CriticalErrorStatus value) {
  _criticalErrorStatus = value;
  OnCriticalErrorStatusChanged.Invoke();
}

void Self::UpdateAuto() {
  if (!User::initialized) return;
  // When both status calls are due, this one goes first and the other waits until the answer
  // clears the shared flag.
  Auto_GetServerStatus();
  Auto_GetUserStatus();
  Auto_GetMail();
  EventStatus::TryAutoUpdate();
}

void Self::ResetAll() {
  Set_isManualWorking(false);
  isCriticalWorking = false;
  Set_criticalErrorStatus(idle);
  nextAutoTime_getServerStatus = nextAutoTime_getUserStatus = nextAutoTime_getMail = nextAutoTime_getCsList = {};
  EventStatus::Reset();
}

bool Self::Check_CriticalError_OnManual(ErrorCode code) {
  switch (code) {
    case ErrorCode::ERROR_USER_RELOGIN_NEEDED:
    case ErrorCode::ERROR_USER_TOKEN_REFRESH_NEEDED:
    case ErrorCode::ERROR_TEMPTOKEN_WRONG:
    case ErrorCode::ERROR_TEMPTOKEN_EXPIRED: Set_criticalErrorStatus(tokenError); return true;
    case ErrorCode::ERROR_USER_BANNED: Set_criticalErrorStatus(banned); return true;
    default: return false;
  }
}

bool Self::MayCall() { return User::initialized && criticalErrorStatus() == idle; }

void Self::Auto_GetServerStatus() {
  if (!isCriticalWorking && MayCall() && IsDue(nextAutoTime_getServerStatus)) GetServerStatus(false);
}

void Self::Auto_GetUserStatus() {
  if (!isCriticalWorking && MayCall() && IsDue(nextAutoTime_getUserStatus)) GetUserStatus(false);
}

void Self::Manual_GetServerStatus() {
  if (isCriticalWorking || isManualWorking()) return;
  // A retry is allowed just for the failure that it can cure. Its success sets the status anew,
  // and idle lets the automatic calls resume.
  if (criticalErrorStatus() == connectionFail_getServerStatuts) GetServerStatus(true);
}

void Self::Manual_GetUserStatus() {
  if (isCriticalWorking || isManualWorking()) return;
  if (criticalErrorStatus() == connectionFail_getUserStatus) GetUserStatus(true);
}

void Self::BeginStatusCall(bool isManual) {
  if (isManual) Set_isManualWorking(true);
  isCriticalWorking = true;
}

void Self::EndStatusCall(bool isManual) {
  // Cleared before listeners hear of the manual flag, so one of them may start the next call.
  isCriticalWorking = false;
  if (isManual) Set_isManualWorking(false);
}

void Self::GetServerStatus(bool isManual) {
  BeginStatusCall(isManual);
  nextAutoTime_getServerStatus = InMinutes(10);
  LogInfo("GetServerStatus Start");
  Main_serverStatus::ins->Get_ServerStatus(
      [isManual](ServerStatusType status) {
        // The order ranks the reasons: during maintenance a banned player gets maintenance, and
        // the ban shows once the status is normal again. SOFT_UPDATE has no branch of its own, so
        // it ends in idle unless the player is banned.
        Set_criticalErrorStatus(status == ServerStatusType::HARD_UPDATE   ? hardUpdate
                                : status == ServerStatusType::MAINTENANCE ? maintenance
                                : IsShutOutOfTest(status)                 ? notTester
                                : IsBanned()                              ? banned
                                                                          : idle);
        EventStatus::Update();
        LogInfo("GetServerStatus Success");
        EndStatusCall(isManual);
      },
      [isManual](ErrorCode code) {
        Set_criticalErrorStatus(connectionFail_getServerStatuts);
        LogFailure("GetServerStatus", code);
        EndStatusCall(isManual);
      });
}

void Self::GetUserStatus(bool isManual) {
  BeginStatusCall(isManual);
  nextAutoTime_getUserStatus = InMinutes(20);
  LogInfo("GetUserStatus Start");
  User::API_GetUserStatus(
      [isManual] {
        const bool isShutOut = IsShutOutOfTest(Main_serverStatus::ins->serverStatus);
        Set_criticalErrorStatus(IsBanned() ? banned : isShutOut ? notTester : idle);
        LogInfo("GetUserStatus Success");
        EndStatusCall(isManual);
      },
      [isManual](ErrorCode code) {
        // Asking again with a refused token would not help, so it does not become the connection
        // failure that Manual_GetUserStatus retries.
        const bool isToken = code == ErrorCode::ERROR_TEMPTOKEN_WRONG || code == ErrorCode::ERROR_TEMPTOKEN_EXPIRED;
        Set_criticalErrorStatus(isToken ? tokenError : connectionFail_getUserStatus);
        LogFailure("GetUserStatus", code);
        EndStatusCall(isManual);
      });
}

void Self::Manual_GetMaintenanceNotice(std::function<void(Text)> onNoticeFound, Done onNoticeNotFound) {
  if (isCriticalWorking || isManualWorking()) return;
  BeginStatusCall(true);
  const auto onAnswer = [=](int noticeState, Text message) {
    // The flags are freed before the callbacks run, so these may start another manual call.
    EndStatusCall(true);
    if (noticeState != EmergencyNotice::STATE_MAINTENANCE) return CallIfGiven(onNoticeNotFound);
    Set_criticalErrorStatus(maintenance_scheduled);
    CallIfGiven(onNoticeFound, message);
  };
  // A failed fetch is passed on as an empty notice and so ends in onNoticeNotFound too. It can
  // fail before this line returns, which is why BeginStatusCall has to come first.
  EmergencyNotice::ins->GetEmergencyNotice(onAnswer, [onAnswer](bool) { onAnswer(EmergencyNotice::STATE_EMPTY, ""); });
}

void Self::Auto_GetMail() {
  if (!MayCall() || !IsDue(nextAutoTime_getMail)) return;
  nextAutoTime_getMail = InMinutes(30);
  CallQuietly("Auto_GetMail", Failure::OnlyLogged, User::API_GetMails);
}

void Self::Auto_GetNotice() {
  // The flag is set on asking, so this runs once even if the call fails, and ResetAll leaves it
  // alone. Unlike its neighbours it does not wait for MayCall.
  if (!std::exchange(autoNoticeRecieved, true)) CallQuietly("Auto_GetNotice", Failure::OnlyLogged, User::API_GetNotice);
}

void Self::Auto_GetCsList() {
  if (!MayCall() || !IsDue(nextAutoTime_getCsList)) return;
  nextAutoTime_getCsList = InMinutes(20);
  CallQuietly("Auto_GetCsList", Failure::MayBeCritical, User::API_GetCsList);
}

void Self::Auto_GetCsItem(int idx) {
  if (MayCall()) CallQuietly("Auto_GetCsItem", Failure::MayBeCritical, User::API_GetCsItem, idx);
}
