#pragma once

#include <functional>
#include <string>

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
  // Cells that a piece takes on the town grid.
  std::function<int(const data_skin_element_furniture&)> furnitureGridWidth;

  UserServices();
};
