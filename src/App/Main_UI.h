#pragma once

#include "Utilities/Vocabulary.h"

class Main_SaveWatch;
namespace engine {
class Image;
}

// The cover over every scene while one gives way to the next. As long as it is up it also takes all taps.
class Main_UI_Fader : public Component {
 public:
  static void Describe(Class<Main_UI_Fader>& c);
  void Created() override;

  // From clear to covered in a second. A cover that is up already goes on from where it is, so it never flickers.
  Routine IE_FadeOut();
  // Stays covered until the scene's pictures are loaded.
  Routine IE_FadeIn();
  // The window shows only the cover's colour while they are loaded, over as many frames as that takes.
  void LoadScenePictures() const;
  // More than half of everything. What opens behind it makes no sound, either.
  bool IsHiding() const;

  Ref<engine::Image> img_fader;
};

// What the root draws over all scenes.
class Main_UI : public Component {
 public:
  static void Describe(Class<Main_UI>& c);

  Ref<Main_UI_Fader> fader;
  Ref<Main_SaveWatch> saveWatch;
};
