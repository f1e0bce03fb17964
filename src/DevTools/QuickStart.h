#pragma once

#include <functional>
#include <optional>
#include <string>

#include "Utilities/Vocabulary.h"

// The short way in for developers and scripted plays (--start, --save, --fight): the root without its start-up scene.
// With a save it signs in for real, so the server knows the player and the next start goes the usual way.
class QuickStart : public Component {
 public:
  // `screen`, when given, is shown in place of the game's first scene. `save` is a player's data as JSON.
  static void Run(const Template* screen, std::optional<std::string> save, std::string prompt = {});
  // The same for a fight, which leads home to that player's town. Throws std::invalid_argument for a wrong line.
  static void RunFight(std::string_view setupLine, std::string save);
  // Only the root and a new player who is never saved: no server, and no scene yet.
  static void RunWithoutAccount();
  // What may interrupt a player who came in this way, also after a restart: nothing, "all", or the one tutorial or
  // promotion panel of that name. Such a tutorial is made due.
  static void Prompt(std::string_view name);

  QuickStart(std::function<void()> showScreen, std::string save, std::string prompt = {})
      : showScreen(std::move(showScreen)), save(std::move(save)), prompt(std::move(prompt)) {}

 private:
  void SignIn();
  void LogIn();
  void Play();

  std::function<void()> showScreen;  // none: the game's first scene
  std::string save, prompt;
};
