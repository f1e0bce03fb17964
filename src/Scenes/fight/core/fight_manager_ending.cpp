// The verdict and what follows it. The player's data is changed first; banner and reward only show what has happened.

#include "App/Main.h"
#include "App/Main_sound.h"
#include "App/SceneTransfer.h"
#include "Data/Maze/Maze.h"
#include "Data/Stages/Epilogue.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/daily/DailyStages.h"
#include "Scenes/fight/tutorial/fight_tutorial.h"
#include "Scenes/fight/ui/FloorFinished.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/view_data.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Progress/Story.h"

namespace {

constexpr std::string_view kHomeScene = "outgame", kFloorBeforeCredits = "s4_006";

template <class... Kinds>
bool IsStageKind(const FightData::SubOptions* kind) {
  return (dynamic_cast<const Kinds*>(kind) || ...);
}

Value EpiloguePageOn(const data_epilogueSub_element& stage) {
  return outgame_ui_view_mainStory_InitData{
      outgame_ui_view_mainStory_Season::epilogue,
      outgame_ui_view_mainStory_epilogue_InitData{outgame_ui_view_mainStory_epilogue_stageElement_StageType::sub,
                                                  stage.name}};
}

// The end room of a floor of the maze leads to the next one.
void TurnMazePage(const std::string& roomID, outgame::InitUIState& screens) {
  const data_maze_dungeon_container& maze = data::mazeDungeon();
  const data_maze_dungeon_element* dungeon = maze.GetDungeonFromRoomUID(roomID);
  if (!dungeon || !dungeon->IsEndRoom(maze.GetRoom(roomID))) return;
  screens.viewInitData = std::min(dungeon->dungeonFloor() + 1, maze.GetMaxFloor());
}

// The player comes back to the screens that they left, but not to the window of a fight that is now won.
void MoveOnAfterClear(const FightData::SubOptions* kind, bool isRewarded, outgame::InitUIState& screens) {
  using F = FightData;
  const bool closesWindow =
      IsStageKind<F::SubOptions_MazeStage, F::SubOptions_WeeklyBossWeapon, F::SubOptions_WeeklyBossS2, F::SubOptions_S3,
                  F::SubOptions_S4, F::SubOptions_EpilogueMain, F::SubOptions_EpilogueSub>(kind);
  if (closesWindow) screens.window.clear();
  if (closesWindow || IsStageKind<F::SubOptions_MiningStage, F::SubOptions_WeeklyBossS3V2>(kind)) {
    screens.windowInitData = {};
  }
  if (IsStageKind<F::SubOptions_S3, F::SubOptions_EpilogueMain>(kind)) screens.viewInitData = {};
  if (isRewarded && IsStageKind<F::SubOptions_Weapon>(kind)) screens.overlayWindowInitData = {};

  if (const auto* maze = dynamic_cast<const F::SubOptions_MazeStage*>(kind); maze && isRewarded) {
    TurnMazePage(maze->roomID, screens);
  }
  if (const auto* street = dynamic_cast<const F::SubOptions_EpilogueSub*>(kind)) {
    screens.viewInitData = EpiloguePageOn(*street->StageToShowAfterClear());
  }
}

}  // namespace

void fight_manager::successFight(bool killAllMonsters) {
  if (isFightDone()) return;
  fightState = state::fight_success;
  Main::ins()->Sound->FadeOut_BGM(1);
  ShowFloorFinished(ClearAndGetRewardResult());
  floorClearedUIAnimation->SetOnClickBackToTown([this] { OnFloorClear_BackToTownButtonClick(); });
  onFightFinished.Invoke(true);
  if (killAllMonsters) killAllMonstersLeft();
  HandBackToThePlayer();
}

void fight_manager::failFight() {
  if (isFightDone()) return;
  fightState = state::fight_fail;
  Main::ins()->Sound->FadeOut_BGM(1);
  ShowFloorFinished(FailAndGetRewardResult());
  onFightFinished.Invoke(false);
  HandBackToThePlayer();
}

void fight_manager::HandBackToThePlayer() {
  if (tutorial) tutorial->StopTutorialAndUnblockInput();
  HideNarrator();
  time->lerpTimescaleTo = 1;
  UnBlockInputs();
  ShowStatisticsButton();
}

std::optional<RewardResult> fight_manager::ClearAndGetRewardResult() {
  FightData::SubOptions* kind = fightData->subOptions.get();
  if (!kind) return std::nullopt;

  auto* daily = dynamic_cast<FightData::SubOptions_DailyStage*>(kind);
  std::optional<RewardResult> reward =
      daily ? daily->OnCleared(fight_stage_daily::Get_CurrentLvPercentage() - 1) : kind->OnCleared();
  if (auto* screens = fightData->returnSceneInfo.initData.AsMutable<outgame::InitUIState>()) {
    MoveOnAfterClear(kind, reward.has_value(), *screens);
  }
  return reward;
}

std::optional<RewardResult> fight_manager::FailAndGetRewardResult() {
  return fightData->subOptions ? fightData->subOptions->OnDefeat() : std::nullopt;
}

std::string_view fight_manager::JudgeFloorFinishedTrigger(const std::optional<RewardResult>& rewardResult) const {
  using Banner = FloorFinished;
  const FightData::SubOptions* kind = fightData->subOptions.get();
  if (IsStageKind<FightData::SubOptions_DailyStage>(kind)) {
    return rewardResult ? Banner::ONFIGHTDONE_FINISHED : Banner::ONFIGHTDONE_FINISHED_WAIT;
  }
  if (fightState == state::fight_success) {
    const bool showsReward = rewardResult && fightData->returnSceneInfo.sceneName == kHomeScene;
    return showsReward ? Banner::ONFIGHTDONE_SUCCESS : Banner::ONFIGHTDONE_SUCCESS_WAIT;
  }
  if (fightState == state::fight_fail) {
    const bool showsReward = rewardResult && IsStageKind<FightData::SubOptions_DailyBossS1>(kind);
    return showsReward ? Banner::ONFIGHTDONE_FAIL : Banner::ONFIGHTDONE_FAIL_WAIT;
  }
  return {};
}

// Without a reward to show, the banner's own buttons lead on.
void fight_manager::ShowFloorFinished(std::optional<RewardResult> rewardResult) {
  floorClearedUIAnimation->Initialize(JudgeFloorFinishedTrigger(rewardResult));
  const auto showReward = [this, reward = std::move(rewardResult)] {
    if (!reward || fightData->returnSceneInfo.sceneName != kHomeScene) return;
    ui_stageReward->Show(*reward, [this] { OnFloorClear_BackToTownButtonClick(); });
  };
  floorClearedUIAnimation->PerformShow({}, showReward, {});
}

// The way out is taken after the stories, when this scene is long gone: it holds copies only.
void fight_manager::OnFloorClear_BackToTownButtonClick() {
  const auto wayTo = [](FightData::ReturnSceneInfo scene) -> std::function<void()> {
    return [scene] { Main::ins()->ChangeScene(scene.sceneName, scene.initData); };
  };
  const StoryList& stories = fightData->afterStories;
  if (fightState != state::fight_success || stories.empty() || User::userData->story->Get_AllStoryViewed(stories)) {
    return wayTo(fightData->returnSceneInfo)();
  }

  const bool endsTheGame = fightData->floorStyle && fightData->floorStyle->name == kFloorBeforeCredits;
  const auto leave = wayTo(endsTheGame ? FightData::ReturnSceneInfo{"credit"} : fightData->returnSceneInfo);
  Main::ins()->ChangeScene("story", *story_InitializeData::BuildStorySequenceData(stories, leave, false));
}
