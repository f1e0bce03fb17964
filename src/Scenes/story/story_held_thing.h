#pragma once

#include <string>

#include "Utilities/Vocabulary.h"

namespace engine {
class Skeleton;
}

// A thing of the stage that somebody holds out for as long as it is there. He puts down what he carries otherwise.
class story_held_thing : public Component {
 public:
  static void Describe(Class<story_held_thing>& c);

  void LateFrame() override;
  void Disabled() override;

  std::string by;  // the code of whoever holds it
  float away = 0;  // further from his body than his hand

 private:
  void TakeIt();

  Ref<engine::Skeleton> holder;
};
