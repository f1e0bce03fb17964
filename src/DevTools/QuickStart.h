#pragma once

#include <optional>
#include <string>

#include "Utilities/Vocabulary.h"

// The short way in for developers and scripted plays (--start, --save): the root without its start-up scene.
// With a save it signs in for real, so the server knows the player and the next start goes the usual way.
class QuickStart : public Component {
 public:
  // `screen`, when given, is shown in place of the game's first scene. `save` is a player's data as JSON.
  static void Run(const Template* screen, std::optional<std::string> save);

  QuickStart(const Template* screen, std::string save) : screen(screen), save(std::move(save)) {}

 private:
  void SignIn();
  void LogIn();
  void Play();

  const Template* screen;
  std::string save;
};
