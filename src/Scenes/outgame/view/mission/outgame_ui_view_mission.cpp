#include "Scenes/outgame/view/mission/outgame_ui_view_mission.h"

#include "Data/Progress/Quest.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/mission/QuestLooks.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Progress/Quests.h"
#include "User/Progress/Tutorial.h"
#include "User/Stages/Stage.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Widgets/ui_button.h"
#include "Utilities/Widgets/ui_global_tab.h"

DESCRIBE(outgame_ui_view_mission, Observer_MultiRefresher, tab, obj_notice_mainQuest, obj_notice_subQuest,
         obj_notice_repeatQuest, OnClick_Story, On_Esc);

void outgame_ui_view_mission::Initialize(const Value& value) {
  if (value.Is<Tab>()) return tab->Open_Page(engine::EnumName(*value.As<Tab>()), false);
  if (const auto name = value.As<std::string>()) tab->Open_Page(*name, false);
}

void outgame_ui_view_mission::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.mainQuest->OnChanged, &user.subQuest->OnAnyElementChanged, &user.repeatQuest->OnAnyElementChanged,
                &user.tutorial->OnAnyElementChanged};
}

void outgame_ui_view_mission::OnChanged() {
  UserData& user = *User::userData;
  obj_notice_mainQuest->SetActive(user.mainQuest->Get_CurrentMainQuest_IsDone());
  obj_notice_subQuest->SetActive(user.subQuest->Get_AnyElement_IsDone());
  obj_notice_repeatQuest->SetActive(user.repeatQuest->Get_AnyElement_IsDone());
}

void outgame_ui_view_mission::OnClick_Story() { outgame::Ui().window->Open("story"); }

void outgame_ui_view_mission::On_Esc() { outgame::ins->Swap_View(outgame::ViewType::home); }

DESCRIBE(outgame_ui_view_mission_mainQuest, Observer_MultiRefresher, obj_hasQuest, obj_noQuest, obj_done, text_title,
         text_info, text_needStageFloor, img_task, rewardPool, button_clear, swing, OnClick_Clear);

void outgame_ui_view_mission_mainQuest::Set_refreshers() {
  refreshers = {&User::userData->stage->OnAnyElementChanged, &User::userData->mainQuest->OnChanged};
}

void outgame_ui_view_mission_mainQuest::OnChanged() {
  currentQuest = User::userData->mainQuest->Get_CurrentMainQuest();
  obj_hasQuest->SetActive(currentQuest != nullptr);
  obj_noQuest->SetActive(!currentQuest);
  if (!currentQuest) return;

  const bool isDone = User::userData->mainQuest->Get_CurrentMainQuest_IsDone();
  text_title->SetText(currentQuest->ToString_title());
  text_info->SetText(currentQuest->ToString_info());
  text_needStageFloor->SetText(QuestLooks::TaskText(currentQuest->needTask, isDone));
  text_needStageFloor->SetColor(ColorPalette::GetColor(isDone ? "text_paper_120" : "text_paper"));
  img_task->SetSprite(QuestLooks::TaskPicture(currentQuest->needTask));
  obj_done->SetActive(isDone);
  rewardPool.ClearAndPool(ui_rewardElement::Get_uiInitDataList(currentQuest->rewardItem));
  QuestLooks::OpenWhenDone(*button_clear, currentQuest->needTask, isDone);
  swing->Show(currentQuest, 0, isDone);
}

void outgame_ui_view_mission_mainQuest::OnClick_Clear() {
  if (!currentQuest) return;
  if (const auto reward = User::userData->mainQuest->Set_Clear(currentQuest)) outgame::ins->ShowReward(*reward);
}

void QuestRail::Describe(Class<QuestRail>& c) {
  c.Base<Observer>();
  MEMBERS(pooler, pooler_low, obj_hasQuest, obj_twoRails, obj_noQuest);
}

bool QuestRail::IsHigh() const {
  constexpr float kTwoRails = 760;
  return engine::RectTransform::On(GetNode())->Size().y >= kTwoRails;
}

bool QuestRail::NeedsTwoRails(size_t slips) const {
  constexpr size_t kSideBySide = 4;
  return slips > kSideBySide && IsHigh();
}

// Three or fewer fill a high screen by being as large as the main order.
void QuestRail::GrowSlips(size_t slips) {
  constexpr size_t kFew = 3;
  const float scale = slips <= kFew && IsHigh() ? 1.36f : 1;
  obj_hasQuest->SetLocalScale({scale, scale, 1});
}

DESCRIBE(outgame_ui_view_mission_subQuest, QuestRail);

Refresher* outgame_ui_view_mission_subQuest::refresher() { return &User::userData->subQuest->OnAnyElementChanged; }
void outgame_ui_view_mission_subQuest::OnChanged() { Hang(User::userData->subQuest->Get_VisibleQuestList()); }

DESCRIBE(outgame_ui_view_mission_repeatQuest, QuestRail);

Refresher* outgame_ui_view_mission_repeatQuest::refresher() {
  return &User::userData->repeatQuest->OnAnyElementChanged;
}
void outgame_ui_view_mission_repeatQuest::OnChanged() { Hang(User::userData->repeatQuest->Get_VisibleQuestList()); }
