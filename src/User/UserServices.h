#pragma once

#include <functional>
#include <string>

#include "Utilities/Text/Version.h"
#include "Utilities/Time/DateTime.h"

class data_skin_element_furniture;

struct RunningEvent {
  std::string code;
  DateTime start, end;
};

// All that the player's rules need from the application above them. The application fills it in at start; tests and
// simulations put their own answers in. The rules never draw, save or talk to a server: their callers do.
struct UserServices {
  static UserServices& Get();

  // The server-estimated clock. Until it is set: the device's.
  std::function<DateTime()> serverNow;
  // None while no event is on. Asked every frame, so the answer points to something that stays.
  std::function<const RunningEvent*()> runningEvent;
  // Of this build. A save of a newer one doesn't load.
  std::function<Version()> clientVersion;
  // Signs out of whatever the player has signed in with.
  std::function<void()> socialLogOut;
  // Cells that a piece takes on the town grid.
  std::function<int(const data_skin_element_furniture&)> furnitureGridWidth;

  UserServices();
};
