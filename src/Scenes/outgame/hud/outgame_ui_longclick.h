#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
}

// The ring that fills under a finger which rests on the town.
class outgame_ui_longclick : public Component {
 public:
  static void Describe(Class<outgame_ui_longclick>& c);

  void Show();
  void Hide();
  void SetProgress(float percentage);
  void UpdatePos(Vec3 screenPos);

  void Created() override { Hide(); }

  Ref<engine::Image> img;

 private:
  Routine FadeIn();

  RoutineHandle fade;
};
