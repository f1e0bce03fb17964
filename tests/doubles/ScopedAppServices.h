#pragma once

#include <utility>

#include "Utilities/AppServices.h"

// Starts with no hooks, lets a test set its own, and puts the former ones back.
class ScopedAppServices {
 public:
  ScopedAppServices() : former(std::exchange(AppServices::Hooks(), {})) {}
  ~ScopedAppServices() { AppServices::Hooks() = former; }

 private:
  AppServices::HookSet former;
};
