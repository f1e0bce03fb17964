#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

namespace engine {
struct SoundClip;
}

// Lets the events of a clip play sounds, by their place in a list.
class Animation_SFXPlayer : public Component {
 public:
  static void Describe(Class<Animation_SFXPlayer>& c);
  void PlaySFX(int index);

  std::vector<const engine::SoundClip*> clipList;
};
