#pragma once

#include <vector>

#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class CanvasGroup;
}

// The credit roll (prefabs/scenes/credit): one page after another, and then home. Each child of `parent` is a page,
// named for the seconds that it stays; all of them are scaled to last `totalSeconds`, fades included.
class credit : public Component, public IOn_Esc {
 public:
  struct Element {
    Ref<Node> obj;
    float time = 0;
  };

  static void Describe(Class<credit>& c);

  void On_Exit();
  void On_Esc() override { On_Exit(); }

  void Enabled() override;

  Ref<Node> parent;
  Ref<engine::CanvasGroup> canvasGroup;
  float startDelay = 0, endDelay = 0, fadeTime = 1, totalSeconds = 60;
  std::vector<Element> list;
  float totalLength = 0;

 private:
  void ReadPages();
  Routine Roll();
  Routine Fade(float to, float speed);

  RoutineHandle cor;
};
