// The verdict and what follows it. The player's data is changed first; banner and reward only show what has happened.

#include <algorithm>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "App/SceneTransfer.h"
#include "Data/Stages/FloorStyle.h"
#include "Presentation/Effects/EffectLoader.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/tutorial/fight_tutorial.h"
#include "Scenes/fight/ui/FloorFinished.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Progress/Story.h"

namespace {

constexpr std::string_view kHomeScene = "outgame", kFloorBeforeCredits = "s4_006";

// Whoever fell was only hungry, and is up again for the cheer.
Routine BringBackTheFallen() {
  constexpr float kAfter = 1.6f;  // seconds: by then the last of them has faded
  co_await WaitForSeconds_Fight(kAfter);
  fight_manager& fight = *fight_manager::ins;
  const Actors standing = fight.actors->GetMainHeroes();
  fight.RespawnAllHeroes();
  for (fight_actor_animate* hero : fight.actors->GetMainHeroes()) {
    if (std::ranges::find(standing, hero) != standing.end()) continue;
    conduct::HideHealthbar(*hero);
    hero->control->PlayStatus(status::FightSuccess);
    Fx(EffectLoader::GetEffectPrefab("public/poof_cloud"), hero->Position());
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
  // Nothing is left to measure, and nothing may lie on the faces now.
  for (fight_actor_animate* actor : actors->GetAllAnimates()) conduct::HideHealthbar(*actor);
  StartRoutine(BringBackTheFallen());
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

  std::optional<RewardResult> reward = kind->OnCleared(stage->reachedLvPercentage());
  FightData::ReturnSceneInfo& home = fightData->returnSceneInfo;
  if (home.onCleared) home.onCleared(home.initData, reward.has_value());
  return reward;
}

std::optional<RewardResult> fight_manager::FailAndGetRewardResult() {
  return fightData->subOptions ? fightData->subOptions->OnDefeat() : std::nullopt;
}

std::string_view fight_manager::JudgeFloorFinishedTrigger(const std::optional<RewardResult>& rewardResult) const {
  using Banner = FloorFinished;
  if (fightData->subOptions && !fightData->subOptions->isWonOrLost()) {
    return rewardResult ? Banner::ONFIGHTDONE_FINISHED : Banner::ONFIGHTDONE_FINISHED_WAIT;
  }
  if (fightState == state::fight_success) {
    const bool showsReward = rewardResult && fightData->returnSceneInfo.sceneName == kHomeScene;
    return showsReward ? Banner::ONFIGHTDONE_SUCCESS : Banner::ONFIGHTDONE_SUCCESS_WAIT;
  }
  if (fightState == state::fight_fail) {
    return rewardResult ? Banner::ONFIGHTDONE_FAIL : Banner::ONFIGHTDONE_FAIL_WAIT;
  }
  return {};
}

// Without a reward to show, the banner's own buttons lead on.
void fight_manager::ShowFloorFinished(std::optional<RewardResult> rewardResult) {
  floorClearedUIAnimation->Initialize(JudgeFloorFinishedTrigger(rewardResult));
  const auto showReward = [this, reward = std::move(rewardResult)] {
    if (!reward || fightData->returnSceneInfo.sceneName != kHomeScene) return;
    HeroList party;
    for (const auto& hero : fightData->heroes()) party.push_back(hero.hero);
    ui_stageReward->Show(
        *reward, [this] { OnFloorClear_BackToTownButtonClick(); }, std::move(party));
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
