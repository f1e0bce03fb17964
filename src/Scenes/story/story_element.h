#pragma once

#include <string_view>

#include "Utilities/Vocabulary.h"

class story;
namespace engine {
class Animator;
struct SoundClip;
}  // namespace engine

// On the root of a story's own template: the place, and the director whose events reach the script through it.
class story_element : public Component {
 public:
  static void Describe(Class<story_element>& c);

  virtual void Initialize(story& scene);

  void PlaySFX(std::string_view sfx_path);
  void ShowTalkbox();
  void HideTalkbox();
  // Releases a script that stands at `wait_trigger`.
  void ExecuteNextScript();

  Ref<engine::Animator> animator;
  Ref<story> root;
};

namespace KervoStory {

class story_element_dialogue : public story_element {
 public:
  static void Describe(Class<story_element_dialogue>& c);

  void Initialize(story& scene) override;

  const engine::SoundClip* ambience = nullptr;  // of the place, until the script ends or changes it
};

}  // namespace KervoStory
