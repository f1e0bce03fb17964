#include "Scenes/outgame/window/seasons/SeasonWindows.h"

#include <cmath>

#include "Data/Economy/Collection.h"
#include "Data/Language/Language.h"
#include "Data/Stages/Epilogue.h"
#include "Data/Stages/Seasons.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/Task.h"
#include "User/Stages/Seasons.h"
#include "Utilities/Text/Strings.h"

namespace {

using Season = outgame_ui_view_mainStory_Season;

// Dollop is lent to a player without him, and shown to each player once.
constexpr std::string_view kDollopsStage = "stage_004", kDollop = "collection_epilogue_02_000",
                           kDollopIsShown = "epilogueMain004_tutorialShown";

// What the difficulties of all seasons but the challenge have in common.
StageDifficulty CourseOf(const SeasonDifficulty& row, std::string_view floorStyleCode) {
  StageDifficulty course{.difficulty = row.difficulty,
                         .monsterLv = row.monsterLv,
                         .label = Extensions_Int::ToRoman(row.difficulty),
                         .rewardAmount = row.rewardAmount,
                         .floorStyleCode = std::string(floorStyleCode)};
  if (row.rewardType() == SeasonDifficulty::RewardType::collection) {
    course.collection = row.rewardCollection();
  } else {
    course.currency = row.rewardCurrency();
  }
  return course;
}

template <class InitData>
outgame::InitUIState BackToMap(const char* window, Season season, Value map, InitData initData, int difficulty) {
  initData.difficulty = difficulty;
  return {.view = outgame::ViewType::mainStory,
          .viewInitData = outgame_ui_view_mainStory_InitData{season, std::move(map)},
          .window = window,
          .windowInitData = initData};
}

}  // namespace

DESCRIBE(outgame_ui_window_stageS3, DifficultyWindow, text_fightInfo, pooler_worldEffect);

void outgame_ui_window_stageS3::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given || !given->data) return TurnAway();
  initData = *given;

  const data_s3_element& row = *initData.data;
  Stage stage{.name = row.name,
              .title = data_language::Get_element("s3_title", row.name),
              .stories_beforeFight = row.stories_beforeFight(),
              .stories_afterFight = row.stories_afterFight()};
  for (const auto& [difficulty, info] : row.difficultyInfos) {
    stage.difficulties.push_back(CourseOf(info, info.floorStyleCode));
    stage.difficulties.back().worldEffects = info.worldEffects();
  }
  text_fightInfo->SetText(data_language::Get_element("s3_info", row.name));
  Open(std::move(stage), initData.difficulty);
}

void outgame_ui_window_stageS3::OnChanged() {
  DifficultyWindow::OnChanged();
  pooler_worldEffect.ClearAndPool(Chosen().worldEffects);
}

int outgame_ui_window_stageS3::Get_ClearedDifficulty() const {
  return User::userData->s3->Get_element(initData.data)->Get_ClearedDifficulty();
}

std::shared_ptr<FightData::SubOptions> outgame_ui_window_stageS3::SubOptions() const {
  return std::make_shared<FightData::SubOptions_S3>(initData.data, currentDifficulty);
}

outgame::InitUIState outgame_ui_window_stageS3::ReturnState() const {
  return BackToMap("stageS3", Season::s3, initData.data, initData, currentDifficulty);
}

DESCRIBE(outgame_ui_window_stageS4, DifficultyWindow, tutorial_panel);

void outgame_ui_window_stageS4::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given || !given->data) return TurnAway();
  initData = *given;

  const data_s4_element& row = *initData.data;
  Stage stage{.name = row.name,
              .title = data_language::Get_element("s4", row.name),
              .stories_beforeFight = row.stories_beforeFight(),
              .stories_afterFight = row.stories_afterFight()};
  for (const auto& [difficulty, info] : row.difficultyInfos)
    stage.difficulties.push_back(CourseOf(info, row.floorStyleCode));
  Open(std::move(stage), initData.difficulty);
}

int outgame_ui_window_stageS4::Get_ClearedDifficulty() const {
  return User::userData->s4->Get_element(initData.data)->Get_ClearedDifficulty();
}

std::shared_ptr<FightData::SubOptions> outgame_ui_window_stageS4::SubOptions() const {
  return std::make_shared<FightData::SubOptions_S4>(initData.data, currentDifficulty);
}

outgame::InitUIState outgame_ui_window_stageS4::ReturnState() const {
  return BackToMap("stageS4", Season::s4, initData.viewMapState, initData, currentDifficulty);
}

DESCRIBE(outgame_ui_window_stageS4Challenge, DifficultyWindow);

void outgame_ui_window_stageS4Challenge::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given || !given->data) return TurnAway();
  initData = *given;

  const data_s4Challenge_element& row = *initData.data;
  Stage stage{.name = row.name, .title = data_language::Get_element("s4", row.name)};
  for (const auto& [difficulty, info] : row.difficultyInfos) {
    const auto percent = std::lround((1 + info.monsterCombatPowerAddRate) * 100);
    stage.difficulties.push_back({.difficulty = info.difficulty,
                                  .label = Concat(percent, "%"),
                                  .currency = info.rewardCurrency(),
                                  .rewardAmount = info.rewardAmount,
                                  .floorStyleCode = row.floorStyleCode});
  }
  Open(std::move(stage), initData.difficulty);
}

float outgame_ui_window_stageS4Challenge::StrengthOverParty() const {
  return 1 + initData.data->difficultyInfos.Find(currentDifficulty)->monsterCombatPowerAddRate;
}

int outgame_ui_window_stageS4Challenge::Get_TargetMonsterLv() const {
  return UserData::CombatPower::Get_MonsterLv_FromCombatPower(PartyPower() * StrengthOverParty());
}

// No level hits the share exactly, so the colour goes by the share itself.
void outgame_ui_window_stageS4Challenge::OnChanged() {
  DifficultyWindow::OnChanged();
  const Color color = UserData::CombatPower::Get_RelativeColor(StrengthOverParty());
  text_monster_combatPower->SetColor(color);
  img_monster_combatPower->SetColor(color);
}

int outgame_ui_window_stageS4Challenge::Get_ClearedDifficulty() const {
  return User::userData->s4Challenge->Get_element(initData.data)->Get_ClearedDifficulty();
}

std::shared_ptr<FightData::SubOptions> outgame_ui_window_stageS4Challenge::SubOptions() const {
  return std::make_shared<FightData::SubOptions_S4Challenge>(initData.data, currentDifficulty);
}

outgame::InitUIState outgame_ui_window_stageS4Challenge::ReturnState() const {
  return BackToMap("stageS4Challenge", Season::s4, initData.viewMapState, initData, currentDifficulty);
}

DESCRIBE(outgame_ui_window_stageEpilogueMain, DifficultyWindow, tutorial_panel);

void outgame_ui_window_stageEpilogueMain::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given || !given->data) return TurnAway();
  initData = *given;

  const data_epilogueMain_element& row = *initData.data;
  Stage stage{.name = row.name,
              .title = data_language::Get_element("epilogue_floorstyle_title", row.floorStyleCode),
              .stories_beforeFight = row.stories_beforeFight(),
              .stories_afterFight = row.stories_afterFight()};
  for (const auto& [difficulty, info] : row.difficultyInfos)
    stage.difficulties.push_back(CourseOf(info, row.floorStyleCode));
  Open(std::move(stage), initData.difficulty);
}

int outgame_ui_window_stageEpilogueMain::Get_ClearedDifficulty() const {
  return User::userData->epilogueMain->Get_element(initData.data)->Get_ClearedDifficulty();
}

std::shared_ptr<FightData::SubOptions> outgame_ui_window_stageEpilogueMain::SubOptions() const {
  return std::make_shared<FightData::SubOptions_EpilogueMain>(initData.data, currentDifficulty);
}

outgame::InitUIState outgame_ui_window_stageEpilogueMain::ReturnState() const {
  return BackToMap("stageEpilogueMain", Season::epilogue, initData.viewInitData, initData, currentDifficulty);
}

std::function<void()> outgame_ui_window_stageEpilogueMain::Complete(FightData::Given& fight) {
  if (initData.data->name != kDollopsStage) return {};
  UserData& user = *User::userData;
  const auto* dollop = data::collection().Get_element(kDollop);
  if (user.collection->Get_element(dollop)->lv < 1) {
    statsWithTrial = user.globalStat->Get_StatDic().DeepCopy();
    for (const auto& [number, group] : dollop->Get_LvInfo(1)->statInfo) {
      for (const auto& [stat, amount] : group) {
        if (!statsWithTrial.amounts.insert_or_assign(stat, amount).second) LogError("Item ", stat, " already exists!");
      }
    }
    fight.statDic = &statsWithTrial;
  }

  using Type = UserData::Task::Type;
  if (user.task->Get_isCleared(Type::custom, kDollopIsShown, 1)) return {};
  fight.metaDictionary.emplace(FightData::Key_Float_ShowPaellaTutorial, 1.0f);
  return [] { User::userData->task->Add_Progress(Type::custom, kDollopIsShown, 1); };
}
