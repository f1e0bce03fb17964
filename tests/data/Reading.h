#pragma once

#include <string_view>
#include <utility>

#include "Utilities/AppServices.h"

// While it lives, the player reads this language.
class Reading {
 public:
  explicit Reading(std::string_view language)
      : former(std::exchange(AppServices::Hooks().language, [language] { return language; })) {}
  ~Reading() { AppServices::Hooks().language = former; }

 private:
  std::function<std::string_view()> former;
};
