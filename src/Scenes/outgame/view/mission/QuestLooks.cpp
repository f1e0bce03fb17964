#include "Scenes/outgame/view/mission/QuestLooks.h"

#include <algorithm>
#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/Economy/Currency.h"
#include "Data/Economy/Fish.h"
#include "Data/Economy/Food.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Core/Enum.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Progress/Task.h"
#include "Utilities/Widgets/ui_button.h"

namespace QuestLooks {

std::string TaskText(std::string_view task, bool isDone) {
  const std::string text = UserData::Task::Get_Language(task);
  return isDone ? engine::Concat(text, " (", data_language::Get_element("global", "completed"), ")") : text;
}

void OpenWhenDone(ui_button& reward, std::string_view task, bool isDone) {
  reward.Set_Lock(isDone ? std::string() : Offers::First(UserData::Task::Get_Language(task)));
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
  if (!face) return engine::Sprite::Load("subQuest_anybody");
  // A hero's is another name for the hero's own picture.
  const auto isOf = [&](const auto* hero) {
    return hero->icon()->page == face->page && hero->icon()->uvLow == face->uvLow;
  };
  const auto& heroes = UserData::Hero::heroList();
  const auto hero = std::ranges::find_if(heroes, isOf);
  return hero == heroes.end() ? face : Outfit::Portrait(**hero);
}

}  // namespace QuestLooks

DESCRIBE(SlipSwing, Component, degrees);

void SlipSwing::Show(const void* quest, int level, bool isDone) {
  if (quest != shownQuest || level != shownLevel) sinceHung = 0;
  shownQuest = quest;
  shownLevel = level;
  rewardWaits = isDone;
}

void SlipSwing::Frame() {
  constexpr float kSwingsPerSecond = 0.9f, kSettlesIn = 2.5f, kWaitingShare = 0.15f;
  if (outgame::Ui().popup->HasAnyData()) return;  // the next slip is hung behind the reward of the last
  sinceHung += Time::UnscaledDelta();
  const float fresh = std::max(1 - sinceHung / kSettlesIn, 0.0f);
  const float share = std::max(fresh * fresh, rewardWaits ? kWaitingShare : 0);
  // Neighbours drift apart, or the rail would look like one board.
  const float pace = kSwingsPerSecond + 0.07f * static_cast<float>(GetNode().SiblingIndex() % 3);
  GetNode().SetLocalEuler({0, 0, degrees * share * std::sin(2 * engine::kPi * pace * sinceHung)});
}
