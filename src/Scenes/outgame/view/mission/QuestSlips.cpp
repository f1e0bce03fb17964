// The slips on the rails of favours and habits. Their page fills them anew whenever a quest changes.

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Data/Progress/Quest.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/mission/QuestLooks.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Progress/Quests.h"
#include "User/Progress/Task.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Widgets/ui_button.h"

class QuestSlip : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, text_title, text_task, text_progress, img_task, img_progress, img_isDone, rewardPool, swing);

  Ref<engine::Text> text_title, text_task, text_progress;
  Ref<engine::Image> img_task, img_progress;
  Ref<Node> img_isDone;
  PrefabPooler rewardPool;
  Ref<SlipSwing> swing;

 protected:
  static int ProgressOf(std::string_view task) { return User::userData->task->Get_element(task)->progressInt(); }

  void DrawProgress(std::string_view task, int progress, int need, bool isDone) {
    img_task->SetSprite(QuestLooks::TaskPicture(task));
    text_progress->SetText(Concat(progress, "/", need));
    img_progress->SetFillAmount(need > 0 ? static_cast<float>(progress) / static_cast<float>(need) : 1);
    img_isDone->SetActive(isDone);
  }
};

class outgame_ui_view_mission_subQuest_element : public QuestSlip {
 public:
  FIELDS(QuestSlip, img_asker, button_clear, OnClick_Clear);

  void Initialize(const Value& value) override {
    myData = value.As<data_subQuest_element>();
    userQuest = User::userData->subQuest->Get_element(myData);
    status = userQuest->Get_Status();

    const bool isDone = status == Status::done;
    const int need = myData->needProgress, progress = std::min(ProgressOf(myData->needTask), need);
    text_title->SetText(myData->ToString_title());
    text_task->SetText(QuestLooks::TaskText(myData->needTask, isDone));
    img_asker->SetSprite(QuestLooks::Asker(myData->name));
    DrawProgress(myData->needTask, progress, need, isDone);
    rewardPool.ClearAndPool(ui_rewardElement::Get_uiInitDataList(myData->rewardItem));
    QuestLooks::OpenWhenDone(*button_clear, myData->needTask, isDone);
    swing->Show(myData, 0, isDone);
  }

  void OnClick_Clear() {
    if (status != Status::done) return;
    if (const auto reward = userQuest->Set_Clear()) outgame::ins->ShowReward(*reward);
  }

  Ref<engine::Image> img_asker;
  Ref<ui_button> button_clear;

 private:
  using Status = user_element::SubQuest::Status;

  const data_subQuest_element* myData = nullptr;
  user_element::SubQuest* userQuest = nullptr;
  Status status{};
};
REGISTER_CLASS(outgame_ui_view_mission_subQuest_element);

class outgame_ui_view_mission_repeatQuest_element : public QuestSlip {
 public:
  FIELDS(QuestSlip, button_done, button_goLink, OnClick_Done, OnClick_GoLink);

  void Initialize(const Value& value) override {
    myData = value.As<data_repeatQuest_element>();
    userQuest = User::userData->repeatQuest->Get_element(myData);
    status = userQuest->Get_Status();

    const bool isDone = status == Status::done;
    const int lv = userQuest->currentLv;
    const int previous = lv >= 1 ? myData->Get_totalNeedProgress(lv - 1).value_or(0) : 0;
    const int need = myData->Get_totalNeedProgress(lv).value_or(previous) - previous;
    const int progress = ProgressOf(myData->needTask) - previous;
    text_title->SetText(myData->ToString_title() +
                        (myData->isRepeatable ? Concat("<size=20> Lv.", lv + 1, "</size>") : ""));
    text_task->SetText(QuestLooks::TaskText(myData->needTask, false));
    DrawProgress(myData->needTask, progress, need, isDone);
    rewardPool.ClearAndPool(
        ui_rewardElement::Get_uiInitDataList(myData->Get_reward(lv).value_or(RewardItem_Dynamic())));

    const bool leadsOut = !isDone && !Link().empty();
    button_goLink->GetNode().SetActive(leadsOut);
    button_done->GetNode().SetActive(!leadsOut);
    QuestLooks::OpenWhenDone(*button_done, myData->needTask, isDone);
    swing->Show(myData, lv, isDone);
  }

  void OnClick_Done() {
    if (status != Status::done) return;
    if (const auto reward = userQuest->Set_Reward()) outgame::ins->ShowReward(*reward);
  }

  void OnClick_GoLink() {
    if (Link().empty()) return;
    engine::Device::OpenAddress(Link());
    outgame::ins->StartRoutine(OnGoLinkFinished(myData));  // the slip may be gone or another's by then
  }

  Ref<engine::Text> text_progress;
  Ref<ui_button> button_done, button_goLink;

 private:
  using Status = user_element::RepeatQuest::Status;

  std::string Link() const { return myData->Get_Link(Main::ins()->options->language()); }

  static Routine OnGoLinkFinished(const data_repeatQuest_element* quest) {
    co_await Seconds(1);
    if (const auto code = UserData::Task::Get_typeCode_ByFullCode(quest->needTask))
      User::userData->task->Set_Once(code->type, code->name);
  }

  const data_repeatQuest_element* myData = nullptr;
  user_element::RepeatQuest* userQuest = nullptr;
  Status status{};
};
REGISTER_CLASS(outgame_ui_view_mission_repeatQuest_element);
