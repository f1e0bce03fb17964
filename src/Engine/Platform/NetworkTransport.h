#pragma once

#include <memory>

#include "Engine/Platform/Http.h"

namespace engine {

// Requests over the real network: http(s) only, certificates checked, several in flight.
class NetworkTransport : public HttpTransport {
 public:
  enum class Pace {
    RealTime,
    // For scripted plays, whose frames run faster than any server: the frame waits for the answer, and then holds it
    // back for as many seconds of the game's clock as its header "X-Answer-After" says, or until the time-out.
    GameTime,
  };

  explicit NetworkTransport(Pace pace = Pace::RealTime);
  ~NetworkTransport() override;

  std::unique_ptr<HttpTransfer> Start(const HttpRequest& request) override;

 private:
  class Connections;
  class Transfer;

  Pace pace;
  std::shared_ptr<Connections> connections;
};

}  // namespace engine
