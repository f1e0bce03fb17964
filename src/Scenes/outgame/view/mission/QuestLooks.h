#pragma once

#include <string>
#include <string_view>

#include "Utilities/Vocabulary.h"

class ui_button;
namespace engine {
struct Sprite;
}

// How the mission box and the mission view show a quest. The pictures are named in pictures/quests.json.
namespace QuestLooks {

// What is to be done, and "(Done)" behind it once it is.
std::string TaskText(std::string_view task, bool isDone);
void OpenWhenDone(ui_button& reward, std::string_view task, bool isDone);
const engine::Sprite* TaskPicture(std::string_view task);
// Who asks the favour "subQuest_<who>_<number>".
const engine::Sprite* Asker(std::string_view subQuest);

}  // namespace QuestLooks

// Lets a slip swing from its clip: widely when it has just been hung, and a little for as long as its reward waits.
class SlipSwing : public Component {
 public:
  static void Describe(Class<SlipSwing>& c);

  // Slips are filled anew at every change; only another quest or level counts as newly hung.
  void Show(const void* quest, int level, bool isDone);

  void Enabled() override { sinceHung = 0; }
  void Frame() override;

 private:
  float degrees = 3.5f;
  const void* shownQuest = nullptr;
  int shownLevel = 0;
  bool rewardWaits = false;
  float sinceHung = 0;
};
