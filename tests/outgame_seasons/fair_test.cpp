/*
 * Plays the epilogue on its map, from dragging and opening markers to whole fights and the way
 * back. Each test sets how many stands are won, has the map built from that, and then acts through
 * the player's taps and drags. Positions are measured inside the map's mask, so they tell where a
 * marker appears and not where it lies on the paper. The fights are not fought out: the tests call
 * the referee's verdict and then press the way back to town.
 */
#include "Data/Economy/Collection.h"
#include "Data/Progress/Story.h"
#include "Data/Stages/Epilogue.h"
#include "Data/Stages/FloorStyle.h"
#include "Engine/Platform/Window.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_epilogue.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_epilogue_stageElement.h"
#include "Scenes/outgame/window/seasons/SeasonWindows.h"
#include "Scenes/outgame/window/seasons/SideStreets.h"
#include "User/Belongings/Collection.h"
#include "User/Stages/EpilogueSub.h"
#include "User/Stages/Seasons.h"
#include "outgame_seasons/Seasons.h"

using Map = outgame_ui_view_mainStory_epilogue;
using StageType = outgame_ui_view_mainStory_epilogue_stageElement_StageType;

namespace {

class Fair : public Seasons {
 protected:
  // So many stands of the high street are won once.
  Map& VisitWith(int stands) {
    // Visit has set all progress to 0, so the stands after the given number stay unwon. Reopen is
    // needed because the map was opened before these wins were written.
    Visit(Season::epilogue);
    for (int stage = 1; stage <= stands; ++stage) Won(TaskType::epilogueMainStatus, Concat("stage_00", stage)) = 1;
    Reopen();
    return TheMap();
  }
  static Map& TheMap() { return *ui().GetNode().GetBelow<Map>(); }
  void Reopen(const Value& marker = {}) {
    // Won changes the number directly, so the event is raised by hand before the map is set up
    // again.
    User::userData->task->OnAnyElementChanged.Invoke();
    TheMap().Initialize(marker);
    // The map glides to its place, and a position measured sooner would be one on the way.
    player.Do("wait 1.5");
  }

  static Vec2 MiddleOf(StageType type, const char* code) {
    const auto* marker = TheMap().Get_StageElement({type, code});
    // The bounds are taken in the space of the mask, which stays put while the paper moves beneath
    // it.
    return engine::RectTransform::Of(marker->GetNode()).BoundsIn(TheMap().mask->GetNode()).Center();
  }
  static void ExpectInTheMiddle(StageType type, const char* code) {
    EXPECT_LT(glm::length(MiddleOf(type, code) - TheMap().mask->LocalRect().Center()), 1) << code;
  }
};

TEST_F(Fair, TheMapGlidesToTheNextStandAndShowsOnlyWhatIsOpen) {
  VisitWith(2);
  // With stages 1 and 2 won, stage 3 is the recommended one. It must be on the map together with
  // the first side street, while stage 4 must not be there yet.
  TheMap().SetDragPinPos(TheMap().Get_StageElement_Recommended());
  player.Do("wait 1.5\nuntil stages/stage_003\nuntil stages/stage_001.1\nabsent stages/stage_004\nabsent stages/next");
  ExpectInTheMiddle(StageType::main, "stage_003");

  player.Do("drag epilogue/window 60 -40\nwait 1");
  const Vec2 left = MiddleOf(StageType::main, "stage_003");
  // Without a marker to go to, the map has to keep its place instead of gliding back to stage 3.
  Reopen();
  EXPECT_LT(glm::distance(MiddleOf(StageType::main, "stage_003"), left), 1) << "it stays where the player left it";

  // No side street has this code, so the map must fall back to its default position and say so in
  // the log.
  Reopen(Map::InitData{StageType::sub, "nowhere"});
  EXPECT_TRUE(log.Has("null pin element, setting to default pos..."));
}

TEST_F(Fair, NoDragLeavesThePaperBehind) {
  Map& map = VisitWith(5);
  // The lowest 750 units of the paper do not count as cover, so its lower edge has to stay at
  // least that far below the frame.
  constexpr float kHiddenBelow = 750;
  for (const int width : {1280, 960, 1680}) {
    // The frame changes with the width of the window, and with it the distance that the paper may
    // travel.
    engine::Window::SetSize({width, 720});
    for (const char* way : {"1500 0", "0 1500", "-1500 0", "0 -1500"}) {
      // The second drag begins where the first one ended, so it also pulls at a paper that has
      // already reached its limit.
      for (int time = 0; time < 2; ++time) player.Do(Concat("drag epilogue/window ", way, "\nwait 1.5"));
      const Rect paper = map.pivot_paper->BoundsIn(map.mask->GetNode()), frame = map.mask->LocalRect();
      // Each edge of the paper must lie on or beyond the same edge of the frame. One unit is
      // allowed for rounding.
      EXPECT_LE(paper.x, frame.x + 1) << way;
      EXPECT_LE(paper.y + kHiddenBelow, frame.y + 1) << way;
      EXPECT_GE(paper.XMax(), frame.XMax() - 1) << way;
      EXPECT_GE(paper.YMax(), frame.YMax() - 1) << way;
    }
  }
}

TEST_F(Fair, AShortcutLeadsToTheNextDifficultyOfItsStreetAndATapMakesItKnown) {
  VisitWith(1);
  auto& street = *User::userData->epilogueSub->Get_element("stage_001.2");
  // A difficulty that is open but not confirmed carries the dot. Opening its window confirms it,
  // so the dot is gone after the way back.
  street.confirmed = false;
  Won(TaskType::epilogueSubStatus, "stage_001") = 1;
  Reopen();
  player.Do("tap after/sub_01\nwait 1.5\nuntil stage_001.2/dot");
  ExpectInTheMiddle(StageType::sub, "stage_001.2");
  player.Do("tap stages/stage_001.2\nuntil stageEpilogueSub.stage_001/go\nback\nwait 0.3\nabsent stage_001.2/dot");

  // With three wins the shortcut leads to the third difficulty, which is shown as cleared, and not
  // to a fourth.
  Won(TaskType::epilogueSubStatus, "stage_001") = 3;
  Reopen();
  player.Do("tap after/sub_01\nwait 1.5\nuntil stage_001.3/clear");
  ExpectInTheMiddle(StageType::sub, "stage_001.3");
}

TEST_F(Fair, AShutStreetNamesItsOwnKeyBeforeAnyIsOpen) {
  VisitWith(0);
  UserData& user = *User::userData;
  std::erase(*user.meta->openedDoors, "epilogueSub");
  // The unlock information is made anew after the door has been taken out, so that it starts from
  // the changed list.
  user.unlockInfo = std::make_unique<UserData::UnlockInfo>();
  user.unlockInfo->initialize(&user);
  Reopen();
  player.Do("tap before/sub_02\nwait 0.3");
  EXPECT_THAT(Toast(), testing::HasSubstr("Applause Square"));
}

TEST_F(Fair, TheContractAddsUpWhatTheSideStreetsHaveEarned) {
  VisitWith(4);
  Won(TaskType::epilogueSubStatus, "stage_001") = 2;
  // The side streets have an event of their own, and the contract is to follow it. Two wins make
  // +20% on the prices and sign that part, while the aroma stays at 0% and sealed.
  User::userData->epilogueSub->OnAnyElementChanged.Invoke();
  player.Do(
      "tap epilogue/contract\nexpect prices/line \"Dish prices +20%\"\nuntil prices/signed\n"
      "expect ether/line \"Aroma +0%\"\nuntil ether/sealed\nabsent prices/sealed");
}

TEST_F(Fair, DollopIsLentAndExplainedOnceWhenTheFightReallyBegins) {
  VisitWith(3);
  UserData& user = *User::userData;
  constexpr std::string_view kTask = "epilogueMain004_tutorialShown",
                             kStat = "collection_epilogue_02_000.cream.enabled";
  auto& dollop = *user.collection->Get_element("collection_epilogue_02_000");
  // Both levels are set to 0 and the sums of the stats are reset, so the player owns no cream. If
  // the fight has it all the same, it can only be lent.
  dollop.lv = 0;
  user.collection->Get_element("collection_epilogue_02_001")->lv = 0;
  user.globalStat->Reset_StatDic();
  Won(TaskType::custom, kTask) = 0;
  const HeroList whole = user.party->Get_HeroList("epilogueMain");
  // A party of one hero brings up a warning before the fight. Answering no must leave the tutorial
  // unspent, since no fight has begun.
  user.party->Set_HeroList("epilogueMain", {whole.front()});
  const auto* stage = data::epilogueMain().Get_element("stage_004");
  ui().window->Open("stageEpilogueMain",
                    outgame_ui_window_stageEpilogueMain::InitData{{StageType::main, stage->name}, stage, 1});
  player.Do("wait 0.4\ntap stageEpilogueMain/go\ntap warning/no");
  EXPECT_EQ(Won(TaskType::custom, kTask), 0);

  user.party->Set_HeroList("epilogueMain", whole);
  for (const bool isFirst : {true, false}) {
    player.Do("wait 0.4\ntap stageEpilogueMain/go");
    fight_manager& fight = Arrive();
    // The first fight carries the tutorial flag as 1 and the second as 0, but the cream is lent to
    // both.
    EXPECT_EQ(fight.fightData->GetMeta<float>(FightData::Key_Float_ShowPaellaTutorial), isFirst ? 1 : 0);
    EXPECT_EQ(Won(TaskType::custom, kTask), 1);
    EXPECT_EQ(fight.fightData->TryGetHeroGlobalStat(kStat), 1);
    const auto* stillToEarn = fight.input->ui_activeskills->GetCasterSkillBtn("cream_targetattack");
    // The skill is lent at level 0, yet its text must not promise an effect of 0 s.
    EXPECT_THAT(stillToEarn->GetNode().Find("info")->Get<engine::Text>()->GetText(),
                testing::Not(testing::HasSubstr("for 0 s")));
    // The loan belongs to the fight's data alone. The player's own stat must still be 0.
    EXPECT_EQ(user.globalStat->Get_StatDic().Get_statAmount(kStat), 0);
    fight.OnRefereeJudgedPlayerLose();
    fight.OnFloorClear_BackToTownButtonClick();
    SkipStoriesUntil("outgame");
    player.Do("wait 1");
  }
}

TEST_F(Fair, ASideStreetPaysAndTheMapShowsWhatItHasOpened) {
  VisitWith(1);
  for (const bool isWon : {false, true}) {
    // Only the first round has to find its way to the window. The lost fight brings the player
    // back to it, so the second round can press go at once.
    if (!isWon) player.Do("tap after/sub_01\nwait 1.5\ntap stages/stage_001.1\nwait 0.4");
    player.Do("absent gold/received\ntap stageEpilogueSub.stage_001/go");
    fight_manager& fight = Arrive();
    isWon ? fight.OnRefereeJudgedPlayerWin(true) : fight.OnRefereeJudgedPlayerLose();
    fight.OnFloorClear_BackToTownButtonClick();
    SkipStoriesUntil("outgame");
    player.Do("wait 2");
    while (ui().popup->HasAnyData()) ui().popup->Next();
    EXPECT_EQ(Shown(*ui().window), isWon ? "" : "stageEpilogueSub.stage_001");
    EXPECT_EQ(Won(TaskType::epilogueSubStatus, "stage_001"), isWon ? 1 : 0);
    // A win moves the map on to the second difficulty, which it has just opened. After a loss the
    // map stays with the first.
    ExpectInTheMiddle(StageType::sub, isWon ? "stage_001.2" : "stage_001.1");
  }
}

TEST_F(Fair, EveryMarkerLeadsToItsFightAndTellsItsStories) {
  VisitWith(0);
  UserData& user = *User::userData;
  const auto play = [&](const auto& row, const std::string& window) {
    SCOPED_TRACE(row.name);
    // The stories are struck from the viewed list first. Otherwise the checks below could pass
    // without any story being told.
    for (const StoryList& stories : {row.stories_beforeFight(), row.stories_afterFight()})
      for (const auto* story : stories) std::erase(user.story->viewedList, story->name);
    // The marker has to be brought into view before it can be tapped.
    TheMap().SetDragPinPos(row);
    player.Do(Concat("wait 1.5\ntap stages/", row.name, "\nwait 0.4\ntap ", window, "/go"));
    fight_manager& fight = Arrive();
    EXPECT_EQ(fight.fightData->floorStyle->name, row.floorStyleCode);
    EXPECT_TRUE(user.story->Get_AllStoryViewed(row.stories_beforeFight()));
    fight.OnRefereeJudgedPlayerWin(true);
    fight.OnFloorClear_BackToTownButtonClick();
    SkipStoriesUntil("outgame");
    EXPECT_TRUE(user.story->Get_AllStoryViewed(row.stories_afterFight()));
    player.Do("wait 0.5");
    while (ui().popup->HasAnyData()) ui().popup->Next();
  };
  // Nothing is won at the start and the rows are played in the order of their tables, so the wins
  // so far must have opened each marker by the time its turn comes.
  for (const auto* row : data::epilogueMain().list()) play(*row, "stageEpilogueMain");
  // The difficulties of one side street share a window, which is named after the street and not
  // after the row.
  for (const auto* row : data::epilogueSub().list()) play(*row, Concat("stageEpilogueSub.", row->stageId));
  EXPECT_TRUE(user.epilogueMain->Get_IsAllStageDifficultyCleared());
  EXPECT_TRUE(user.epilogueSub->Get_Is_AllStageDifficulty_Cleared());
}

}  // namespace
