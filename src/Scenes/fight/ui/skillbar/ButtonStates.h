#pragma once

#include "Utilities/Vocabulary.h"

class fight_ui_draggablebutton;

// The child of a skill button that shows while it is in one state.
class fight_ui_draggablebutton_state : public Component {
 public:
  static void Describe(Class<fight_ui_draggablebutton_state>& c);

  void Initialize(fight_ui_draggablebutton* button) { parent = button; }
  virtual void OnUpdate(float deltaTime) {}

 protected:
  fight_ui_draggablebutton* parent = nullptr;
};
