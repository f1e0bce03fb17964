/*
 * Declares the mission box and the slip for a single sub quest that its pooler hands out. The box
 * decides which slips there are and whose words can be seen; a slip writes its own title and task.
 */
#pragma once

#include "Data/Rows.h"
#include "User/Progress/Task.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_mission_mainQuest;
namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

// The order slips beside the town: the main quest, the first few favours, and how many rewards for habits wait.
class outgame_ui_mission : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_mission>& c);

  void OnClick_mission();
  void OnClick_repeatQuest();

  Ref<outgame_ui_mission_mainQuest> mainQuest;  // draws itself
  PrefabPooler pooler_quest;
  Ref<Node> obj_favours, obj_repeatQuest, obj_noItem;
  Ref<engine::Text> text_more, text_repeatQuest;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_mission_subQuestElement : public Observer_MultiRefresher_PrefabElement<data_subQuest_element> {
 public:
  static void Describe(Class<outgame_ui_mission_subQuestElement>& c);

  void OnClick();
  void LateFrame() override;

  Ref<engine::Text> text_title, text_task;
  Ref<Node> img_done;
  // The box sets its alpha from outside: 0 for slips behind the front one.
  Ref<engine::CanvasGroup> words;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;

 private:
  // Null until Set_refreshers has run; OnChanged relies on it being set.
  UserData::Task::Element* userTask = nullptr;
};
