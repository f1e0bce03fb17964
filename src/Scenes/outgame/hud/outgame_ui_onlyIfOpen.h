#pragma once

#include <string>

#include "Scenes/outgame/NotOpenYet.h"
#include "Utilities/Vocabulary.h"

// On a dot or badge that calls the player to a place: it is not drawn while that place is not open yet.
class outgame_ui_onlyIfOpen : public Component {
 public:
  static void Describe(Class<outgame_ui_onlyIfOpen>& c);

  void Created() override;

  NotOpenYet::Kind kind = NotOpenYet::Kind::window;
  std::string name;
};
