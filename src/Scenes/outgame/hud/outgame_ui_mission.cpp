/*
 * Fills the mission box with a stack of favours, the number of further ones and the number of
 * finished repeat quests. The box redraws all of this when the main quest, a sub quest or a repeat
 * quest changes, while each slip listens to its own quest and task and writes its own words.
 * Clicks lead to the mission view, those on favours and repeat quests to their own tab.
 */
#include "Scenes/outgame/hud/outgame_ui_mission.h"

#include "Data/Language/Language.h"
#include "Data/Progress/Quest.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/hud/outgame_ui_mission_mainQuest.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/mission/QuestLooks.h"
#include "Scenes/outgame/view/view_data.h"
#include "User/Account/User.h"
#include "User/Progress/Quests.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "Utilities/Text/Format.h"

DESCRIBE(outgame_ui_mission, Observer_MultiRefresher, mainQuest, pooler_quest, obj_favours, text_more, obj_repeatQuest,
         text_repeatQuest, obj_noItem, OnClick_mission, OnClick_repeatQuest);

void outgame_ui_mission::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.mainQuest->OnChanged, &user.subQuest->OnAnyElementChanged,
                &user.repeatQuest->OnAnyElementChanged};
}

void outgame_ui_mission::OnChanged() {
  constexpr size_t kMostFavours = 4;
  UserData& user = *User::userData;
  auto favours = user.subQuest->Get_VisibleQuestList();
  const size_t total = favours.size();
  text_more->GetNode().SetActive(total > 1);
  // Counted before the list is cut, and without the one slip that can be read: six favours make
  // four slips and "+5".
  if (total > 1) text_more->SetText(Concat("+", total - 1));
  favours.resize(std::min(total, kMostFavours));
  std::ranges::reverse(favours);  // a stack, with the first on top
  pooler_quest.ClearAndPool(favours);
  // Of those behind one sees an edge; their words would shine through the first.
  const auto slips = pooler_quest.parent->GetAllBelow<outgame_ui_mission_subQuestElement>();
  // The reversed order makes the first favour the last slip, which keeps its words. Without slips
  // the loop does not run, so back() is not called on an empty list.
  for (auto* slip : slips) slip->words->alpha = slip == slips.back() ? 1 : 0;
  obj_favours->SetActive(!favours.empty());

  const int waiting = user.repeatQuest->Get_DoneElementCount();
  obj_repeatQuest->SetActive(waiting > 0);
  text_repeatQuest->SetText(Format(data_language::Get_element("global", "mission_achievement_info"), waiting));
  // Main quest, finished repeat quests and favours all have to be absent for this to show.
  obj_noItem->SetActive(!user.mainQuest->Get_CurrentMainQuest() && waiting == 0 && favours.empty());
}

void outgame_ui_mission::OnClick_mission() { outgame::ins->Swap_View(outgame::ViewType::mission); }

void outgame_ui_mission::OnClick_repeatQuest() {
  outgame::ins->Swap_View(outgame::ViewType::mission, outgame_ui_view_mission_Tab::repeatQuest);
}

DESCRIBE(outgame_ui_mission_subQuestElement, Observer_MultiRefresher, text_title, text_task, img_done, words, OnClick);

void outgame_ui_mission_subQuestElement::Set_refreshers() {
  auto* userQuest = User::userData->subQuest->Get_element(myData());
  // OnChanged reads userTask unchecked, so this has to run before Initialize. The task is observed
  // along with the quest, so that the slip follows the progress too.
  userTask = User::userData->task->Get_element(myData()->needTask);
  refreshers = {&userQuest->OnChanged, &userTask->OnChanged};
}

void outgame_ui_mission_subQuestElement::Initialize() {
  text_title->SetText(myData()->ToString_title());
  OnChanged();
}

void outgame_ui_mission_subQuestElement::OnChanged() {
  const int need = myData()->needProgress, progress = std::min(userTask->progressInt(), need);
  const bool isDone = progress >= need;
  std::string task = QuestLooks::TaskText(myData()->needTask, isDone);
  // A progress of 2 out of 5 adds " (2/5)". A finished task, or one that needs a single step, gets
  // no count.
  if (!isDone && need > 1) task += Concat(" (", progress, "/", need, ")");
  text_task->SetText(task);
  img_done->SetActive(isDone);
}

void outgame_ui_mission_subQuestElement::LateFrame() {
  LateRedraw::LateFrame();
  // The cut follows the base step, so that it also applies to words which a redraw there has set.
  Extensions_Text::SetTextWithEllipsis(*text_title);
  Extensions_Text::SetTextWithEllipsis(*text_task);
}

void outgame_ui_mission_subQuestElement::OnClick() {
  outgame::ins->Swap_View(outgame::ViewType::mission, outgame_ui_view_mission_Tab::subQuest);
}
