#pragma once

#include <string>

#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// What the markers of the later seasons share: who waits there, and how many of the difficulties are done.
struct StageGauge {
  static void Describe(Class<StageGauge>& c);

  // Of the gauge's picture; both its ends lie a little inside.
  static float FillOf(int progress, int max);

  template <class UserStage>
  void Draw(const UserStage& stage) {
    Draw(stage.Get_ClearedDifficulty(), stage.myData->maxDifficulty());
  }
  void Draw(int progress, int max);
  void Introduce(std::string_view guestCard, const std::string& name);
  // Somebody who is still to be met is a shadow.
  void Set_Stranger(bool isStranger);

  Ref<engine::Image> img_progress, img_guest;
  Ref<engine::Text> text_name;
  Ref<Node> obj_done;  // once they all are
};
