#include "App/Main.h"
#include "App/SceneTransfer.h"
#include "Data/Maze/MazeRooms.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/view_data.h"
#include "Scenes/outgame/window/maze/MazeBonuses.h"
#include "User/Account/User.h"
#include "User/Progress/Task.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Widgets/ui_button.h"

// The dishes that watches in the cellar are paid with, each after a story.
class outgame_ui_window_maze_mission : public Observer_MultiRefresher_NeedInitialize,
                                       public IPrefabInitializable,
                                       public IOn_Esc,
                                       public MazeBonuses {
 public:
  FIELDS(Observer_MultiRefresher_NeedInitialize, pooler_mission, text_clearedDefence, text_foodSellPrice,
         text_etherMult, text_miningMult, OnClick_StoryReplay);

  // The floor that the map shows behind it, and shows again after a story.
  void Initialize(const Value& value) override {
    const std::optional<int> floor = value.As<int>();
    if (!floor) {
      LogError("The window of the maze's missions needs a floor");
      return On_Esc();
    }
    dungeonFloor = *floor;
    Observer_MultiRefresher_NeedInitialize::Initialize();
    OnChanged();
  }

  void OnClick_StoryReplay() { outgame::Ui().window->Open("story"); }
  void On_Esc() override { GetNode().SetActive(false); }

  int dungeonFloor = 0;

 private:
  void Set_refreshers() override { refreshers = {&User::userData->mazeStage->OnChanged}; }

  void OnChanged() override {
    DrawBonuses();
    pooler_mission.ClearAndPool(data::mazeMission().list());
  }

  PrefabPooler pooler_mission;
};
REGISTER_CLASS(outgame_ui_window_maze_mission);

class outgame_ui_window_maze_mission_element : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, obj_locked, img_locked_food_icon, text_locked_needCount, obj_unlocked, img_unlocked_food_icon,
         obj_rewarded, img_rewarded_food_icon, OnClick_Clear, OnClick_Replay);

  void Initialize(const Value& value) override {
    myData = value.As<data_maze_mission_element>();
    if (!myData) return;
    obj_locked->SetActive(!IsCleared() && !IsClearable());
    obj_unlocked->SetActive(!IsCleared() && IsClearable());
    obj_rewarded->SetActive(IsCleared());
    text_locked_needCount->SetText(Concat(myData->targetClearedRoom));
    const int watches = User::userData->mazeStage->Get_Cleared_DefenceRoom_Total();
    obj_locked->Get<ui_button>()->Set_Lock(Offers::First(Concat(UserData::Task::Get_Language("mazeStatus.defence"),
                                                                " (", watches, "/", myData->targetClearedRoom, ")")));
    for (const auto& image : {img_locked_food_icon, img_unlocked_food_icon, img_rewarded_food_icon})
      image->SetSprite(myData->icon());
  }

  void OnClick_Clear() {
    if (IsCleared() || !IsClearable()) return;
    if (!myData->stories().empty()) return PlayStories([mission = myData] { Clear(mission); });
    if (const auto result = Clear(myData)) outgame::ins->ShowReward(*result);
  }

  void OnClick_Replay() {
    if (IsClearable() && !myData->stories().empty()) PlayStories([] {});
  }

 private:
  static std::optional<RewardResult> Clear(const data_maze_mission_element* mission) {
    std::optional<RewardResult> result;
    User::userData->mazeStage->Set_MissionClear(mission, result);
    return result;
  }

  bool IsCleared() const { return User::userData->mazeStage->Get_MissionIsCleared(myData); }
  bool IsClearable() const { return User::userData->mazeStage->Get_CanMissionClear(myData); }
  outgame_ui_window_maze_mission* window() const { return GetNode().GetAbove<outgame_ui_window_maze_mission>(); }

  // And comes back to this window. The cell is gone when they end, so `then` holds nothing of it.
  void PlayStories(std::function<void()> then) const {
    const int floor = window()->dungeonFloor;
    const outgame::InitUIState back{
        .view = outgame::ViewType::mainStory,
        .viewInitData = outgame_ui_view_mainStory_InitData{outgame_ui_view_mainStory_Season::s2, floor},
        .window = "mazeMission",
        .windowInitData = floor};
    const auto finish = [back, then = std::move(then)] {
      Main::ins()->ChangeScene("outgame", back);
      then();
    };
    Main::ins()->ChangeScene("story", *story_InitializeData::BuildStorySequenceData(myData->stories(), finish, false));
  }

  Ref<Node> obj_locked, obj_unlocked, obj_rewarded;
  Ref<engine::Image> img_locked_food_icon, img_unlocked_food_icon, img_rewarded_food_icon;
  Ref<engine::Text> text_locked_needCount;
  const data_maze_mission_element* myData = nullptr;
};
REGISTER_CLASS(outgame_ui_window_maze_mission_element);
