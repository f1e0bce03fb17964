#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "Engine/Play/Switches.h"

namespace engine {

// What the engine must know of a game to run it.
struct Program {
  std::string_view title, icon;      // On the window; the icon is a BMP.
  std::string_view name;             // Of the executable and of the user's data folder.
  std::vector<SwitchInfo> switches;  // Its own, beside those of docs/playing.md.
  // Puts the game into the world. Throws PlayFailure when it cannot.
  std::function<void(const Switches&)> start;
};

// The whole of `main`: reads the switches, runs the program in a window or through a play, and gives the exit code.
int Launch(const Program& program, int argumentCount, char** arguments);

}  // namespace engine
