#include "Scenes/outgame/view/mission/QuestLooks.h"

#include "Data/Economy/Currency.h"
#include "Data/Economy/Fish.h"
#include "Data/Economy/Food.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Core/Enum.h"
#include "Engine/Draw/Sprite.h"
#include "User/Progress/Task.h"

namespace QuestLooks {

std::string TaskText(std::string_view task, bool isDone) {
  const std::string text = UserData::Task::Get_Language(task);
  return isDone ? engine::Concat(text, " (", data_language::Get_element("global", "completed"), ")") : text;
}

const engine::Sprite* TaskPicture(std::string_view task) {
  using enum UserData::Task::Type;
  const auto code = UserData::Task::Get_typeCode_ByFullCode(task);
  if (!code) return nullptr;
  const auto iconOf = [](const auto* row) { return row ? row->icon() : nullptr; };
  if (code->type == food) return iconOf(data::food().Get_element(code->name));
  if (code->type == fish) return iconOf(data::fish().Get_element(code->name));
  if (code->type == currency || code->type == currency_used) return iconOf(data::currency().Get_element(code->name));

  for (const std::string_view name : {task, engine::EnumName(code->type)})
    if (const auto* picture = engine::Sprite::Find(engine::Concat("task.", name))) return picture;
  return engine::Sprite::Load("task.any");
}

const engine::Sprite* Asker(std::string_view subQuest) {
  const auto* face = engine::Sprite::Find(subQuest.substr(0, subQuest.rfind('_')));
  return face ? face : engine::Sprite::Load("subQuest_anybody");
}

}  // namespace QuestLooks
