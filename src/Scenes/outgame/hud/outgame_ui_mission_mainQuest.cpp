/*
 * Keeps the slip of the current main quest up to date. The task to listen to changes with the
 * quest, so OnChanged renews its listeners before it redraws, and hides the panel when there is no
 * quest. LateFrame then cuts the words to the slip.
 */
#include "Scenes/outgame/hud/outgame_ui_mission_mainQuest.h"

#include "Data/Progress/Quest.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/mission/QuestLooks.h"
#include "Scenes/outgame/view/view_data.h"
#include "User/Account/User.h"
#include "User/Progress/Quests.h"
#include "User/Progress/Task.h"
#include "Utilities/Layout/Extensions_Ui.h"

DESCRIBE(outgame_ui_mission_mainQuest, Observer_MultiRefresher, panel, text_title, text_task, img_done, OnClick);

void outgame_ui_mission_mainQuest::Set_refreshers() {
  const auto* quest = User::userData->mainQuest->Get_CurrentMainQuest();
  auto* task = quest ? User::userData->task->Get_element(quest->needTask) : nullptr;
  // Without a current quest there is no task to watch, and the second entry is null.
  refreshers = {&User::userData->mainQuest->OnChanged, task ? &task->OnChanged : nullptr};
}

void outgame_ui_mission_mainQuest::OnChanged() {
  // Removal has to come first, while `refreshers` still names the old task; once the list is
  // replaced, that listener could no longer be found through it.
  RemoveListenerToRefreshers();  // The next quest waits for another task.
  Set_refreshers();
  AddListenerToRefreshers();

  const auto* quest = User::userData->mainQuest->Get_CurrentMainQuest();
  panel->SetActive(quest != nullptr);
  if (!quest) return;

  const bool isDone = User::userData->mainQuest->Get_CurrentMainQuest_IsDone();
  text_title->SetText(quest->ToString_title());
  text_task->SetText(QuestLooks::TaskText(quest->needTask, isDone));
  img_done->SetActive(isDone);
  engine::RectTransform::LayOutNow();  // The slip grows with its words before they are cut to it.
}

void outgame_ui_mission_mainQuest::LateFrame() {
  LateRedraw::LateFrame();
  // Cut after the base step, so that words set by a redraw there are shortened as well.
  Extensions_Text::SetTextWithEllipsis(*text_title);
  Extensions_Text::SetTextWithEllipsis(*text_task);
}

void outgame_ui_mission_mainQuest::OnClick() {
  outgame::ins->Swap_View(outgame::ViewType::mission, outgame_ui_view_mission_Tab::mainQuest);
}
