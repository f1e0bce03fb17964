#include "Engine/Play/SteppedTime.h"

#include <algorithm>
#include <charconv>

#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"

namespace engine {
namespace {

std::string ClockFile() { return Device::Home() + "/clock"; }

}  // namespace

SteppedTime::SteppedTime() : replaced(Replace(this)) {
  const std::string stored = files::Read(ClockFile()).value_or("");
  clock.utcMilliseconds = kDefaultStart;
  std::from_chars(stored.data(), stored.data() + stored.size(), clock.utcMilliseconds);
  Clock::Replace(&clock);
}

SteppedTime::~SteppedTime() {
  Clock::Replace(nullptr);
  Replace(replaced);
}

void SteppedTime::RemoveFile() { files::Remove(ClockFile()); }

void SteppedTime::PassFrame() {
  ++frames;
  clock.Pass(frames * 1000 / kFramesPerSecond - (frames - 1) * 1000 / kFramesPerSecond);
}

void SteppedTime::MoveTo(int64_t utcMilliseconds) {
  clock.monotonicMilliseconds += std::max<int64_t>(utcMilliseconds - Now(), 0);
  clock.utcMilliseconds = utcMilliseconds;
  WriteFile();
}

void SteppedTime::WriteFile() const { files::Replace(ClockFile(), std::to_string(Now())); }

std::unique_ptr<HttpTransfer> SteppedTime::Start(const HttpRequest& request) {
  if (replaced) return replaced->Start(request);
  WriteFile();
  return network.Start(request);
}

}  // namespace engine
