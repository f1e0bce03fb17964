#pragma once

#include "Scenes/outgame/outgame_ui_layer.h"

class data_tutorial_element;

// The layer of the tutorials. It is asked on arrival and whenever one ends, so that those that are due together play
// one after another, in the order of their table.
class outgame_ui_tutorial : public outgame_ui_dueLayer {
 public:
  static constexpr float TUTORIAL_MASK_MARGIN = 20;
  static inline const Vec2 TUTORIAL_MASK_MARGIN_VECTOR2{TUTORIAL_MASK_MARGIN};

  static void Describe(Class<outgame_ui_tutorial>& c);

  void SearchAndPlay() override;
  bool isSearchAndPlaying() const override { return isPlaying; }
  void Play(const data_tutorial_element* tutorial);
  void CloseTutorialAndFindNextTutorial();

 private:
  bool isPlaying = false;
};
