#pragma once

#include <gtest/gtest.h>

#include "App/Server/EmergencyNotice.h"
#include "App/Server/MainController_autoSave.h"
#include "App/Server/MainController_serverAPI.h"
#include "App/Server/Main_serverStatus.h"
#include "App/SignIn/ChannelHandler.h"
#include "App/SignIn/MarketVendor.h"
#include "Data/data.h"
#include "Engine/Core/Time.h"
#include "User/Account/ServerData.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/TemporaryHome.h"

using ErrorCode = APIServer::ErrorCode;
using Controller = MainController_serverAPI;
using Critical = Controller::CriticalErrorStatus;

// The game's side of the server in a home of its own, without the scenes. `outcome` collects how calls end.
class Client : public testing::Test {
 protected:
  Client() {
    [[maybe_unused]] static const bool loaded = (data::Load(), true);
    engine::Clock::Replace(&clock);
    Spawn<APIServer>();
    Spawn<EmergencyNotice>();
    Spawn<ChannelHandler>();
  }
  ~Client() override {
    User::Forget(false);
    MarketVendorDelegator::strategySettable.reset();
    Controller::ResetAll();
    MainController_autoSave::nextLocalSaveTime = MainController_autoSave::nextServerSaveTime = {};
  }

  auto Succeed() {
    return [this](auto&&...) { outcome += "ok;"; };
  }
  auto Fail() {
    return [this](auto reason) { outcome += engine::Concat(engine::EnumName(reason), ";"); };
  }
  std::string TakeOutcome() { return std::exchange(outcome, ""); }

  void StartPlaying() {
    User::userData->Initialize();
    User::initialized = true;
  }

  TemporaryHome home;
  LogCapture log;
  engine::ManualClock clock;
  Main_serverStatus status;
  std::string outcome;
};
