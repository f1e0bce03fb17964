#pragma once

#include <cstdint>
#include <memory>

#include "Engine/Core/Time.h"
#include "Engine/Platform/NetworkTransport.h"

namespace engine {

// The time of a run without a screen. While this lives, the device's clocks move with the frames and not with the
// wall, and requests wait for their answers. The local server reads the same time from the file "clock" in the home
// folder, in milliseconds since 1970, which is brought up to date before every request.
class SteppedTime : private HttpTransport {
 public:
  static constexpr int kFramesPerSecond = 60;
  static constexpr int64_t kDefaultStart = 1'767'600'000'000;  // 2026-01-05T08:00:00Z

  // Goes on from the home folder's file, where there is one.
  SteppedTime();
  ~SteppedTime() override;

  // For a run in a window: the local server goes back to the wall's time.
  static void RemoveFile();

  void PassFrame();
  // A later moment is time that passed. An earlier one is a clock set back, which the monotonic clock doesn't follow.
  void MoveTo(int64_t utcMilliseconds);
  int64_t Now() const { return clock.utcMilliseconds; }
  void WriteFile() const;

 private:
  std::unique_ptr<HttpTransfer> Start(const HttpRequest& request) override;

  ManualClock clock;
  int64_t frames = 0;
  NetworkTransport network{NetworkTransport::Pace::GameTime};
  HttpTransport* replaced;
};

}  // namespace engine
