/*
 * Fetches a notice over HTTP, one request at a time, and reports its state number and message.
 * GetEmergencyNotice guards the entry with `state`, Fetch waits for the reply or the time limit,
 * and Read takes the body apart. Both leave Working before they call back, so a callback may ask
 * again at once.
 */
#include "App/Server/EmergencyNotice.h"

#include "App/BuildHelper_Asset.h"
#include "App/Server/APIServer_Helper.h"
#include "App/Server/KervoSystemTime.h"
#include "App/SignIn/SocialAuth.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Http.h"

using engine::LogError;

DESCRIBE(EmergencyNotice, Component);

void EmergencyNotice::Created() {
  if (!ins) ins = this;
}

void EmergencyNotice::GetEmergencyNotice(OnNotice onReceiveSuccess, OnFail onReceiveFail) {
  if (state == State::Working) return CallIfGiven(onReceiveFail, false);
  state = State::Working;
  StartRoutine(Fetch(std::move(onReceiveSuccess), std::move(onReceiveFail)));
}

engine::Routine EmergencyNotice::Fetch(OnNotice onReceiveSuccess, OnFail onReceiveFail) {
  constexpr int kTimeOutSeconds = 10;
  const int64_t sendTimestamp = KervoSystemTime::GetElapsedRealtimeMillisThisFrame();
  const auto isLate = [sendTimestamp] { return APIServer_Helper::IsTimeout(sendTimestamp, kTimeOutSeconds); };
  // The HTTP layer's own limit lies beyond ours, which is passed at 11 seconds.
  auto call = engine::HttpCall::Get(BuildHelper_Asset::Current().GetEmergencyNoticeHost(), kTimeOutSeconds + 2);
  while (!call.IsDone() && !isLate()) co_await engine::NextFrame();

  // Asked again after the loop, so a reply that arrives in the frame where the limit is passed
  // still counts as late. The response is then left alone, since the call may not be done.
  const bool isTimeout = isLate();
  if (!isTimeout && call.Response().error.empty())
    co_return Read(call.Response().body, onReceiveSuccess, onReceiveFail);
  isTimeout ? LogError("Timeout!") : LogError("Get Notice Error! (err:", call.Response().error, ")");
  LogError("Emergency Notice Receive Failed... isTimeout? : ", isTimeout ? "True" : "False");
  state = State::Error;
  CallIfGiven(onReceiveFail, isTimeout);
}

void EmergencyNotice::Read(const std::string& text, const OnNotice& onReceiveSuccess, const OnFail& onReceiveFail) {
  // Set first so that the early returns leave it; a complete notice alone turns it to Success.
  state = State::Error;
  // A blank file means there is no notice: that is a successful answer and clears the old message,
  // while a failure below keeps it.
  if (text.find_first_not_of(" \t\r\n") == text.npos) {
    emergencyNoticeMessage.clear();
    return CallIfGiven(onReceiveSuccess, STATE_EMPTY, "");
  }
  const engine::Json notice = engine::Json::Parse(text).value_or(nullptr);
  const auto message = notice["message"]["kr"].AsText();
  const auto noticeState = notice["state"].AsInteger();
  if (!message || !noticeState) return CallIfGiven(onReceiveFail, false);

  emergencyNoticeMessage = *message;
  state = State::Success;
  CallIfGiven(onReceiveSuccess, static_cast<int>(*noticeState), *message);
}
