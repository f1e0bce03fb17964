#pragma once

#include <functional>
#include <string>

#include "Engine/Tree/Component.h"

// A small file that lies apart from the game server, so that a stopped service can still tell the player why.
// It stands on the application's root.
class EmergencyNotice : public engine::Component {
 public:
  enum class State { Idle, Working, Success, Error };
  static constexpr int STATE_EMPTY = -1, STATE_NORMAL = 0, STATE_MAINTENANCE = 1;

  using OnNotice = std::function<void(int noticeState, const std::string& message)>;
  using OnFail = std::function<void(bool isTimeout)>;

  static inline engine::Ref<EmergencyNotice> ins;
  static void Describe(engine::Class<EmergencyNotice>& c);

  // Exactly one callback. Asked while a fetch is under way, it fails at once and leaves that fetch alone.
  void GetEmergencyNotice(OnNotice onReceiveSuccess, OnFail onReceiveFail);

  State state = State::Idle;
  std::string emergencyNoticeMessage;

 private:
  void Created() override;
  engine::Routine Fetch(OnNotice onReceiveSuccess, OnFail onReceiveFail);
  void Read(const std::string& text, const OnNotice& onReceiveSuccess, const OnFail& onReceiveFail);
};
