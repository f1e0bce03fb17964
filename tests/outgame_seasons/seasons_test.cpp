/*
 * Tests the third and fourth seasons: their maps, the windows where a difficulty is chosen, and
 * the path from a window through a fight back to town. The weekly dessert is tested in the same
 * way, and the way back for the epilogue too. A test opens a window with the data for one stage,
 * presses go and lets the referee decide. It then looks at the progress, the stories and the
 * window that is shown again. The verdict must come before the button that leads back to town,
 * since the win is booked at the verdict.
 */
#include "Data/Stages/Seasons.h"
#include "Data/Language/Language.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/Stages/WeeklyBoss.h"
#include "Data/data.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s3.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s4.h"
#include "Scenes/outgame/window/seasons/SeasonWindows.h"
#include "Scenes/outgame/window/weeklyGuests/WeeklyGuests.h"
#include "User/Stages/Seasons.h"
#include "outgame_seasons/Seasons.h"

using MapState = outgame_ui_view_mainStory_s4_MapState;

namespace {

TEST_F(Seasons, TheClinicOpensAtTheNextStageAndOnlyOpenOnesLetAnybodyIn) {
  UserData& user = Visit(Season::s3);
  // Six wins make stage 7 the next one and leave stage 8 locked.
  for (int stage = 1; stage <= 6; ++stage) Won(TaskType::s3Status, Concat("stage_00", stage)) = 1;
  user.task->OnAnyElementChanged.Invoke();
  auto& map = *ui().GetNode().GetBelow<outgame_ui_view_mainStory_s3>();
  // The map was set up before the wins were written, so it is set up again. With no stage given it
  // has to choose the next one by itself.
  map.Initialize({});
  player.Do("wait 0.5\nuntil stage_007/next/train\nuntil stage_008/locked/lock\nabsent stage_001/next");
  const auto middleOf = [&](const char* stage) {
    const Node* marker = map.stageParent->Find(stage);
    // The place is measured from the map's own origin, so 0 is the middle and negative values lie
    // to the left.
    return marker->Get<engine::RectTransform>()->BoundsIn(map.GetNode()).Center().x;
  };
  EXPECT_NEAR(middleOf("stage_007"), 0, 170);  // as near to the middle as the end of the map lets it come

  // The marker of a locked stage can be tapped, but no window may open.
  player.Do("tap stages/stage_008\nwait 0.3");
  EXPECT_EQ(Shown(*ui().window), "");
  player.Do("tap stages/stage_007\nuntil window/stageS3/go\nback");
  // A given stage goes before the next one. Stage 1 lies near the start of the map, which cannot
  // be moved far enough to centre it, so it is only expected left of the middle.
  map.Initialize(data::s3().Get_element("stage_001"));
  player.Do("wait 0.5");
  EXPECT_LT(middleOf("stage_001"), 0);
}

// The marker's picture and the figure in the window are declared apart.
TEST_F(Seasons, WhoeverLooksOutOfAMarkerWaitsInItsWindow) {
  Visit(Season::s4);
  const auto expectSame = [](const DifficultyWindow& window, std::string_view cards) {
    for (const auto& guest : window.guests->Children()) {
      // The card is found by the name of the figure and the portrait by the name of its rig. The
      // two names are set independently, so they could drift apart.
      const auto* card = engine::Sprite::Load(Concat(cards, guest->Name()));
      const auto* portrait = engine::Sprite::Load(Concat("portrait/", guest->Get<engine::Skeleton>()->GetRig()->name));
      ASSERT_TRUE(card && portrait);
      // Two sprites count as the same picture if they begin at the same corner of the same atlas
      // page.
      EXPECT_TRUE(card->page == portrait->page && card->uvLow == portrait->uvLow) << card->name;
    }
  };
  const auto* clinic = data::s3().Get_element("stage_001");
  const auto* voyage = data::s4().Get_element("stage_001");
  expectSame(Open<DifficultyWindow>("stageS3", outgame_ui_window_stageS3::InitData{clinic}), "stageCard.s3.");
  expectSame(Open<DifficultyWindow>("stageS4", outgame_ui_window_stageS4::InitData{MapState::story, voyage}),
             "stageCard.s4.");
}

TEST_F(Seasons, ThePickedDifficultyIsTheNextOneOrWhatFitsTheHeroes) {
  Visit(Season::s4);
  const auto* stage = data::s4().Get_element("stage_001");
  // Each call opens the window anew, so an earlier choice cannot carry over.
  const auto picked = [&](std::optional<int> wanted) {
    return Open<outgame_ui_window_stageS4>("stageS4",
                                           outgame_ui_window_stageS4::InitData{MapState::story, stage, wanted})
        .currentDifficulty;
  };
  EXPECT_EQ(picked({}), stage->maxDifficulty());  // these heroes are far too strong for the others
  // A difficulty that is asked for goes before the one that would suit the heroes.
  EXPECT_EQ(picked(2), 2);

  const auto* challenge = data::s4Challenge().Get_element("stage_001");
  // A challenge goes by progress instead: with 2 won, difficulty 3 is picked, however strong the
  // heroes are.
  Won(TaskType::s4ChallengeStatus, "stage_001") = 2;
  const outgame_ui_window_stageS4Challenge::InitData given{MapState::challenge, challenge};
  EXPECT_EQ(Open<outgame_ui_window_stageS4Challenge>("stageS4Challenge", given).currentDifficulty, 3);
}

TEST_F(Seasons, AFingerAlongTheRowPicksEachDifficultyThatItPasses) {
  Visit(Season::s3);
  // The window starts at difficulty 5, which lies outside the drag below, so even the first cell
  // means a change.
  auto& window = Open<outgame_ui_window_stageS3>(
      "stageS3", outgame_ui_window_stageS3::InitData{data::s3().Get_element("stage_001"), 5});
  std::vector<int> picked;
  window.OnChangeDifficulty.AddListener([&] { picked.push_back(window.currentDifficulty); });

  const auto cell = [&](int difficulty) -> DifficultyElement& {
    // Difficulties count from 1 and the pool counts from 0.
    return *window.pooler_difficulty.pool()[difficulty - 1]->Get<DifficultyElement>();
  };
  // A pointer that enters a cell without being pressed must not pick it.
  cell(4).PointerEnter({});
  EXPECT_THAT(picked, testing::IsEmpty());
  // The finger goes down on the first cell and passes the next two, and each of them has to report
  // once and in order.
  player.Do("drag cells/difficulty 260 0");
  EXPECT_THAT(picked, testing::ElementsAre(1, 2, 3));
  // Difficulty 3 is picked already, so tapping it again keeps its frame but reports no change. The
  // count stays at 3.
  player.Do("tap cells/difficulty:3\nwait 0.1\nuntil cells/difficulty:3/frame*");
  EXPECT_EQ(picked.size(), 3);
}

TEST_F(Seasons, AChallengeGrowsWithThePartyButItsColourDoesNot) {
  UserData& user = Visit(Season::s4);
  const auto* stage = data::s4Challenge().Get_element("stage_001");
  auto& window = Open<outgame_ui_window_stageS4Challenge>(
      "stageS4Challenge", outgame_ui_window_stageS4Challenge::InitData{MapState::challenge, stage, 3});
  // Difficulty 3 adds 0.3 to the monsters' power, so the strength is 1.3 and the badge reads 130%.
  const float strength = 1 + stage->difficultyInfos.Find(3)->monsterCombatPowerAddRate;
  player.Do("expect cells/difficulty:3/badge \"130%\"");

  user.goldLv->Get_element("damage")->lv = user.goldLv->Get_element("hp")->lv = 40;
  // The window stays open while the party changes, so it has to follow the new heroes without
  // being opened again.
  for (const size_t heroes : {4, 1}) {
    HeroList party = user.party->Get_HeroList("normal");
    party.resize(heroes);
    user.party->Set_HeroList("s4Challenge", party);
    player.Do("wait 0.1");
    // The monsters' level comes from the average power of the heroes times 1.3. The colour comes
    // from the 1.3 alone, so it must be the same for four heroes and for one.
    const float power = user.combatPower->Get_HeroAverageCombatPower(party) * strength;
    EXPECT_EQ(window.Get_TargetMonsterLv(), UserData::CombatPower::Get_MonsterLv_FromCombatPower(power));
    EXPECT_EQ(window.text_monster_combatPower->GetColor(), UserData::CombatPower::Get_RelativeColor(strength));
  }
  // With no heroes there is no average to go by. The level falls back to 1, and the fight is
  // refused with a message.
  user.party->Set_HeroList("s4Challenge", {});
  EXPECT_EQ(window.Get_TargetMonsterLv(), 1);
  window.OnClickFight();
  EXPECT_EQ(Toast(), "Bring at least one hero.");
}

TEST_F(Seasons, EveryStageOpensInTurnPaysAndTellsItsStoriesUpToTheCredits) {
  UserData& user = Visit(Season::s3);
  // The names all have three digits, so comparing them as text also puts them in the order of
  // their numbers. Everything after main_052 becomes unseen again, and main_093 is then marked
  // once more because it opens the fourth season's map.
  std::erase_if(user.story->viewedList, [](const std::string& story) { return story > "main_052"; });
  user.story->Set_Viewed(data::story().Get_element("main_093"));
  // The init data is taken by value and serves as a pattern: the stage and the difficulty are
  // filled in for each fight, and the rest stays as it was given.
  const auto play = [&](const char* window, TaskType type, const auto& season, auto initData) {
    for (const auto* stage : season.list()) {
      SCOPED_TRACE(Concat(window, " ", stage->name));
      initData.data = stage;
      // Asking for difficulty 1 makes each win worth exactly 1. Left to itself, the window could
      // pick a higher one for such strong heroes.
      initData.difficulty = 1;
      ui().window->Open(window, initData);
      player.Do(Concat("wait 0.4\ntap ", window, "/go"));
      fight_manager& fight = Arrive();
      EXPECT_TRUE(user.story->Get_AllStoryViewed(stage->stories_beforeFight()));
      fight.OnRefereeJudgedPlayerWin(true);
      // The win is booked as soon as the referee has spoken, before the player leaves the fight.
      EXPECT_EQ(Won(type, stage->name), 1);
      fight.OnFloorClear_BackToTownButtonClick();

      // The last stage of the fourth season leads to the credits instead of the town. Waiting for
      // the town there would miss them.
      const bool isTheLast = type == TaskType::s4Status && stage == season.list().back();
      SkipStoriesUntil(isTheLast ? "credit" : "outgame");
      EXPECT_TRUE(user.story->Get_AllStoryViewed(stage->stories_afterFight()));
      // Going back from the credits must end in town, at the home view.
      if (isTheLast) player.Do("until pages 5\nback\nuntil home/story");
      while (ui().popup->HasAnyData()) ui().popup->Next();
    }
  };
  play("stageS3", TaskType::s3Status, data::s3(), outgame_ui_window_stageS3::InitData{});
  play("stageS4", TaskType::s4Status, data::s4(), outgame_ui_window_stageS4::InitData{});
}

TEST_F(Seasons, TheDessertOfTheWeekIsTriedUntilItIsWonAndLeavesWithTheWeek) {
  UserData& user = Visit(Season::s3);
  UserData::WeeklyBossS3V2& weekly = *user.weeklyBossS3V2;
  user.party->Set_HeroList("weeklyBossS3", user.party->Get_HeroList("normal"));
  weekly.cleared = false;
  // Visit has opened the season map, but this fight is entered from the dungeon list. That is also
  // where the player must come back to.
  outgame::ins->Swap_View(outgame::ViewType::dungeonList);
  const auto open = [&] {
    ui().window->Open("weeklyBossS3", outgame_ui_window_weeklyBossS3::InitData{weekly.weekIndex});
  };
  open();
  // The loss comes first. It must leave the dessert uncleared and its window open, so the second
  // try starts without opening it again.
  for (const bool isWon : {false, true}) {
    player.Do("wait 0.4\ntap weeklyBossS3/go");
    fight_manager& fight = Arrive();
    EXPECT_EQ(fight.fightData->floorStyle->name,
              data::weeklyBossS3V2().Get_StageInfo(weekly.weekIndex)->floorStyleCode);
    // This fight must not bring any world effects with it.
    EXPECT_THAT(fight.fightData->worldEffects, testing::IsEmpty());
    isWon ? fight.OnRefereeJudgedPlayerWin(true) : fight.OnRefereeJudgedPlayerLose();
    // Only the win may clear the week, and it has to do so at the verdict.
    EXPECT_EQ(weekly.cleared, isWon);
    fight.OnFloorClear_BackToTownButtonClick();
    SkipStoriesUntil("outgame");
    player.Do("wait 1");
    while (ui().popup->HasAnyData()) ui().popup->Next();
    EXPECT_EQ(outgame::ins->currentView, outgame::ViewType::dungeonList);
    EXPECT_EQ(Shown(*ui().window), isWon ? "" : "weeklyBossS3");
  }
  open();
  // When the clock moves on by a week, the open window has to close by itself, since it still
  // shows the old week.
  player.Do("wait 0.2\nuntil scene/cleared 0.1\nclock +7d\ngone window/weeklyBossS3 2");
}

// One way into a fight and back. The name of the window is also used to tap its button, and an
// empty name in shown means that no window may be open afterwards.
struct Return {
  const char* window;
  bool isWon;
  const char* shown;  // the window that the player comes back to
  Season season;
  TaskType type;
  const char* stage;
};

class TheWayBack : public Seasons, public testing::WithParamInterface<Return> {
 protected:
  // Makes the init data that fits the window of the given type, with difficulty 2 in each case.
  // Any type besides the three that are tested for is taken as the epilogue's main street.
  static Value Ask(TaskType type, const std::string& stage) {
    if (type == TaskType::s3Status) return outgame_ui_window_stageS3::InitData{data::s3().Get_element(stage), 2};
    if (type == TaskType::s4Status)
      return outgame_ui_window_stageS4::InitData{MapState::story, data::s4().Get_element(stage), 2};
    if (type == TaskType::s4ChallengeStatus)
      return outgame_ui_window_stageS4Challenge::InitData{MapState::challenge, data::s4Challenge().Get_element(stage),
                                                          2};
    constexpr auto kMain = outgame_ui_view_mainStory_epilogue_stageElement_StageType::main;
    return outgame_ui_window_stageEpilogueMain::InitData{{kMain, stage}, data::epilogueMain().Get_element(stage), 2};
  }
};

// Twice, since the second fight sets off from what the first one brought back. The stories before it are new.
TEST_P(TheWayBack, LeadsToTheSameMapAndAWinPaysAllDifficultiesUpToIt) {
  const auto& [window, isWon, shown, season, type, stage] = GetParam();
  UserData& user = Visit(season);
  ui().window->Open(window, Ask(type, stage));
  player.Do("wait 0.4");

  for (int round = 1; round <= 2; ++round) {
    player.Do(Concat("tap ", window, "/go"));
    fight_manager& fight = Arrive();
    EXPECT_EQ(fight.fightData->heroes().size(), 4);
    isWon ? fight.OnRefereeJudgedPlayerWin(true) : fight.OnRefereeJudgedPlayerLose();
    // The progress starts at 0 and the fight is at difficulty 2. A win raises it straight to 2, so
    // the first difficulty counts as won as well, and a loss leaves it at 0.
    EXPECT_EQ(Won(type, stage), isWon ? 2 : 0);
    fight.OnFloorClear_BackToTownButtonClick();
    SkipStoriesUntil("outgame");
    player.Do("wait 1");
    while (ui().popup->HasAnyData()) ui().popup->Next();
    EXPECT_EQ(outgame::ins->currentView, outgame::ViewType::mainStory);
    EXPECT_EQ(outgame_ui_view_mainStory::_cache_seasonSelected, season);
    EXPECT_EQ(Shown(*ui().window), shown);
    // The fourth season has two maps in one view, so the view and the season alone do not prove
    // that the player is back on the right one.
    if (season == Season::s4) {
      EXPECT_EQ(ui().GetNode().GetBelow<outgame_ui_view_mainStory_s4>()->currentState,
                type == TaskType::s4ChallengeStatus ? MapState::challenge : MapState::story);
    }
    // If no window comes back, there is no button for a second round.
    if (!*shown) break;
    // The window keeps the difficulty that was fought. For a won challenge this differs from
    // opening it afresh, which would pick 3 after two wins.
    EXPECT_EQ(ui().window->Shown()->Get<DifficultyWindow>()->currentDifficulty, 2);
  }
  EXPECT_EQ(user.task->Get_element(type, stage)->progressInt(), isWon ? 2 : 0);
}
// The challenge is the one window that also comes back after a win. The names of the cases are
// joined from window and outcome, and that pair must be unique for the test framework.
INSTANTIATE_TEST_SUITE_P(
    , TheWayBack,
    testing::Values(
        Return{"stageS3", true, "", Season::s3, TaskType::s3Status, "stage_004"},
        Return{"stageS3", false, "stageS3", Season::s3, TaskType::s3Status, "stage_004"},
        Return{"stageS4", true, "", Season::s4, TaskType::s4Status, "stage_001"},
        Return{"stageS4", false, "stageS4", Season::s4, TaskType::s4Status, "stage_001"},
        Return{"stageS4Challenge", true, "stageS4Challenge", Season::s4, TaskType::s4ChallengeStatus, "stage_001"},
        Return{"stageS4Challenge", false, "stageS4Challenge", Season::s4, TaskType::s4ChallengeStatus, "stage_001"},
        Return{"stageEpilogueMain", true, "", Season::epilogue, TaskType::epilogueMainStatus, "stage_003"},
        Return{"stageEpilogueMain", false, "stageEpilogueMain", Season::epilogue, TaskType::epilogueMainStatus,
               "stage_003"}),
    [](const auto& each) { return Concat(each.param.window, each.param.isWon ? "Won" : "Lost"); });

}  // namespace
