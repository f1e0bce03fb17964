#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
}

// The blurred still of the town, behind the views that cover it.
class outgame_ui_townBackground : public Component {
 public:
  static void Describe(Class<outgame_ui_townBackground>& c);

  void Enabled() override;

  Ref<engine::Image> img;

 private:
  void FollowCamera();
  void ShowStill();
};

// The game's name in the player's language, and its version, for the first arrival.
class outgame_ui_title : public Component {
 public:
  static void Describe(Class<outgame_ui_title>& c);

  void Created() override;

  Ref<Node> title_ko, title_en, title_cn;
};
