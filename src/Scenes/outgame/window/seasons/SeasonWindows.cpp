/*
 * Fits the season windows to the common difficulty window. `Initialize` keeps what the window was
 * given, turns the stage's rows into courses through the `CourseOf` overloads and hands them to
 * `Open`; the base class then calls back for the cleared count, the options of the fight and the
 * screens to return to. The single windows below add what their season needs: world effects,
 * monsters measured by the party, or a lent collection.
 */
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

// Dollop is lent to a player without him, and shown to each player once.
constexpr std::string_view kDollopsStage = "stage_004", kDollop = "collection_epilogue_02_000",
                           kDollopIsShown = "epilogueMain004_tutorialShown";

StageDifficulty CourseAt(const std::string& floorStyleCode, const SeasonDifficulty& row) {
  StageDifficulty course{.difficulty = row.difficulty,
                         .monsterLv = row.monsterLv,
                         .label = Extensions_Int::ToRoman(row.difficulty),
                         .rewardAmount = row.rewardAmount,
                         .floorStyleCode = floorStyleCode};
  // Just one of the two pointers is set and the other stays null; the cell takes its look from
  // whether `collection` is there.
  if (row.rewardType() == SeasonDifficulty::RewardType::collection) {
    course.collection = row.rewardCollection();
  } else {
    course.currency = row.rewardCurrency();
  }
  return course;
}

// For rows whose stage has one floor throughout. The overloads must stand above the templates that
// call them, or the calls there would not find them.
StageDifficulty CourseOf(const SeasonStage& stage, const SeasonDifficulty& row) {
  return CourseAt(stage.floorStyleCode, row);
}

StageDifficulty CourseOf(const data_s3_element&, const data_s3_element::DifficultyInfo& row) {
  StageDifficulty course = CourseAt(row.floorStyleCode, row);
  course.worldEffects = row.worldEffects();
  return course;
}

StageDifficulty CourseOf(const data_s4Challenge_element& stage, const data_s4Challenge_element::DifficultyInfo& row) {
  // `monsterLv` stays 0, since the level here depends on the party and comes from the window's
  // `Get_TargetMonsterLv`. The label is the share of the party's strength: a rate of 0.15 gives
  // 115%, rounded so that a float just below it does not show 114%.
  return {.difficulty = row.difficulty,
          .label = Concat(std::lround((1 + row.monsterCombatPowerAddRate) * 100), "%"),
          .currency = row.rewardCurrency(),
          .rewardAmount = row.rewardAmount,
          .floorStyleCode = stage.floorStyleCode};
}

// Where the season's map stood.
Value MapOf(const outgame_ui_window_stageS3_InitData& from) { return from.data; }
Value MapOf(const outgame_ui_window_stageS4_InitData& from) { return from.viewMapState; }
Value MapOf(const outgame_ui_window_stageS4Challenge_InitData& from) { return from.viewMapState; }
Value MapOf(const outgame_ui_window_stageEpilogueMain_InitData& from) { return from.viewInitData; }

}  // namespace

template <class Given>
void SeasonWindow<Given>::Initialize(const Value& value) {
  const auto* given = value.As<Given>();
  if (!given || !given->data) return TurnAway();
  initData = *given;

  const auto& row = *initData.data;
  // `SubOptions` reads `initData`, so that has to be set by now. The difficulty it takes along is
  // still the one from before `Open`; only the stage's name is used.
  Stage stage{.name = row.name, .title = SubOptions()->stageName()};
  // Rows that have no stories leave both lists empty.
  if constexpr (requires { row.stories_beforeFight(); }) {
    stage.stories_beforeFight = row.stories_beforeFight();
    stage.stories_afterFight = row.stories_afterFight();
  }
  // `Chosen` finds a course by its place, so the rows must come as 1, 2, 3 and so on, without a
  // gap.
  for (const auto& [difficulty, info] : row.difficultyInfos) stage.difficulties.push_back(CourseOf(row, info));
  Open(std::move(stage), initData.difficulty);
}

template <class Given>
int SeasonWindow<Given>::Get_ClearedDifficulty() const {
  return SeasonStageOf(*User::userData, initData.data).Get_ClearedDifficulty();
}

template <class Given>
std::shared_ptr<FightData::SubOptions> SeasonWindow<Given>::SubOptions() const {
  using Row = std::remove_cvref_t<decltype(*initData.data)>;
  return std::make_shared<FightData::SubOptions_Season<Row>>(initData.data, currentDifficulty);
}

template <class Given>
outgame::InitUIState SeasonWindow<Given>::ReturnState() const {
  Given again = initData;
  // `Initialize` passes this on to `Open`, so the window comes back at the difficulty that was
  // fought and not at the one it was first opened with.
  again.difficulty = currentDifficulty;
  return {.view = outgame::ViewType::mainStory,
          .viewInitData = outgame_ui_view_mainStory_InitData{season, MapOf(initData)},
          .window = name,
          .windowInitData = again};
}

DESCRIBE(outgame_ui_window_stageS3, DifficultyWindow, text_fightInfo, pooler_worldEffect);

void outgame_ui_window_stageS3::OnChanged() {
  DifficultyWindow::OnChanged();
  text_fightInfo->SetText(data_language::Get_element("s3_info", initData.data->name));
  // Each difficulty has effects of its own, so the list is pooled anew with each change.
  pooler_worldEffect.ClearAndPool(Chosen().worldEffects);
}

DESCRIBE(outgame_ui_window_stageS4, DifficultyWindow, tutorial_panel);

DESCRIBE(outgame_ui_window_stageS4Challenge, DifficultyWindow);

float outgame_ui_window_stageS4Challenge::StrengthOverParty() const {
  // The difficulty must be a key of the table, as the result is used without a check. A rate of
  // 0.2 gives 1.2.
  return 1 + initData.data->difficultyInfos.Find(currentDifficulty)->monsterCombatPowerAddRate;
}

int outgame_ui_window_stageS4Challenge::Get_TargetMonsterLv() const {
  // For a party of 1000 and a strength of 1.2, this is the level that belongs to a power of 1200.
  // The number shown and the fight both ask here, so they agree.
  return UserData::CombatPower::Get_MonsterLv_FromCombatPower(PartyPower() * StrengthOverParty());
}

// No level hits the share exactly, so the colour goes by the share itself.
void outgame_ui_window_stageS4Challenge::OnChanged() {
  // Goes first, because its `Draw` is given the same text and image and the colours below have to
  // be the last word.
  DifficultyWindow::OnChanged();
  const Color color = UserData::CombatPower::Get_RelativeColor(StrengthOverParty());
  text_monster_combatPower->SetColor(color);
  img_monster_combatPower->SetColor(color);
}

DESCRIBE(outgame_ui_window_stageEpilogueMain, DifficultyWindow, tutorial_panel);

std::function<void()> outgame_ui_window_stageEpilogueMain::Complete(FightData::Given& fight) {
  if (initData.data->name != kDollopsStage) return {};
  UserData& user = *User::userData;
  const auto* dollop = data::collection().Get_element(kDollop);
  if (user.collection->Get_element(dollop)->lv < 1) {
    // A deep copy, so that the lent stats do not get into the user's own. It is a member because
    // the fight only keeps a pointer to it.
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
  // Marked as shown by the returned function and not here, so that a player who turns back before
  // the fight begins still gets to see it. It captures nothing and so does not need the window.
  return [] { User::userData->task->Add_Progress(Type::custom, kDollopIsShown, 1); };
}
