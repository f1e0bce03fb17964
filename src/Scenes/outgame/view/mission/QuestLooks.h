#pragma once

#include <string>
#include <string_view>

namespace engine {
struct Sprite;
}

// How the mission box and the mission view show a quest. The pictures are named in pictures/quests.json.
namespace QuestLooks {

// What is to be done, and "(Done)" behind it once it is.
std::string TaskText(std::string_view task, bool isDone);
const engine::Sprite* TaskPicture(std::string_view task);
// Who asks the favour "subQuest_<who>_<number>".
const engine::Sprite* Asker(std::string_view subQuest);

}  // namespace QuestLooks
