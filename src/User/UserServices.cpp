#include "User/UserServices.h"

UserServices& UserServices::Get() {
  static UserServices services;
  return services;
}

UserServices::UserServices()
    : serverNow(&DateTime::UtcNow),
      runningEvent([]() -> const RunningEvent* { return nullptr; }),
      clientVersion([] { return Version(); }),
      socialLogOut([] {}),
      furnitureGridWidth([](const data_skin_element_furniture&) { return 1; }) {}
