#pragma once

#include "Utilities/Notification/Observer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}

// The line of the mission box that says what the story asks for next.
class outgame_ui_mission_mainQuest : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_mission_mainQuest>& c);

  void OnClick();
  void LateFrame() override;

  Ref<Node> panel;  // hidden when all quests are done
  Ref<engine::Text> text_title, text_task;
  Ref<Node> img_done;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};
