#pragma once

#include "App/Main.h"

// The root for developers (prefabs/app/main_debug): all services are ready at once, and no scene is shown.
class Main_Debug : public Main {
 public:
  static void Describe(Class<Main_Debug>& c);

  bool ignoreStartup = true;

 private:
  void Begin() override;
};
