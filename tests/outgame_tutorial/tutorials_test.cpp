/*
 * Plays the tutorials of the town from their first scene to their end, then tests the cases where
 * a player taps too early, has nothing to spend or takes away what a scene points at. Begin loads
 * a save, asks for one tutorial and waits until its first scene is open. From then on the tests
 * tap the lit hole and watch the index of the scene. A tutorial can end or give way after any tap,
 * so Playing is asked again each time instead of being kept.
 */
#include "Data/data.h"
#include "Engine/Platform/Window.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/outgame/tutorial/TutorialGuide.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/dungeonList/outgame_ui_view_dungeonList.h"
#include "outgame/Outgame.h"

namespace {

// One tutorial, the save that it is played from and the place where it must leave the player. The
// name is also used for its template, its test and its entry in the user's data.
struct Built {
  std::string_view name, save;
  std::string_view leavesIn;  // the topmost view, window or selector at its end; or the scene that it leads to
};

// clang-format off
constexpr Built kBuilt[] = {
    {"firstFight", "after_first_story", "fight"},

    {"goldLv", "day3", "upgrade"},

    {"fishing", "day3", "home"},
    {"miningLv", "day30", "upgrade"},
    {"miningLvT2", "late", "upgrade"},
    {"petNew", "late", "upgrade"},
    {"cream", "late", "upgrade"},
    {"collection", "late", "upgrade"},
    {"heroRankUp", "day30", "hero"},
    {"heroSkin", "day3", "hero"},
    {"spirit", "late", "partySpirit"},

    {"alchemy", "day30", "alchemy"},
    {"explore", "day3", "stage"},

    {"firstCook", "first_floor", "mission"},
    {"cookAutoAdd", "day3", "food"},
    {"cookAutoAddSearch", "day3", "food"},
    {"cookTimeSkip", "day3", "food"},

    {"townSkin", "day3", "townSkin"},

    {"mazeStage", "late", "mainStory"},
    {"mazeDefence", "late", "mainStory"},
    {"weeklyBossS2", "late", "weeklyBossS2"},

    {"s3Stage", "late", "stageS3"},
    {"weeklyBossS3", "late", "weeklyBossS3"},
    {"s4Stage", "late", "stageS4"},
    {"s4Challenge", "late", "mainStory"},
    {"epilogueStage", "late", "stageEpilogueMain"},
    {"epilogueStageSub", "late", "stageEpilogueSub.stage_001"},
    {"epilogueContract", "late", "silverDragon"},

    {"dailyStage", "day30", "dailyStage"},
    {"dailyBossS1", "late", "dailyBossS1"},
    {"weeklyBossWeapon", "late", "weeklyBossWeapon"},
    {"miningStage", "day30", "miningStage"},
};
// clang-format on

class Tutorials : public Outgame {
 protected:
  // Gives null outside the town and while the scene is changing, so a tutorial in a town that is
  // being left does not count as playing.
  static outgame_ui_tutorial_base* Playing() {
    const Node* shown = outgame::ins ? ui().tutorial->Shown() : nullptr;
    return shown && !Main::ins()->isSceneChanging() ? shown->Get<outgame_ui_tutorial_base>() : nullptr;
  }

  outgame_ui_tutorial_base& Begin(std::string_view name, std::string_view save) {
    UserData& user = SignIn(save);
    // Each season's map opens with its first story.
    for (const char* opening : {"main_035", "main_052", "main_093", "main_105"})
      user.story->Set_Viewed(data::story().Get_element(opening));
    QuickStart::Prompt(name);
    Enter();
    // The condition also acts: it closes one waiting popup at each step, since the tutorial does
    // not begin beneath them. A tutorial that is shown but has no open scene yet is not enough.
    player.StepUntil([] {
      if (ui().popup->HasAnyData()) ui().popup->Next();
      return Playing() && Playing()->OpenedScene();
    });
    return *Ref<outgame_ui_tutorial_base>(Playing());
  }

  static std::string Topmost() {
    if (!outgame::ins) return std::string(Main::ins()->Get_CurrentScene());
    // Selectors lie above windows, so they are asked first. The view counts only when neither of
    // them shows anything.
    for (const outgame_ui_layer* layer : std::array<const outgame_ui_layer*, 2>{ui().selector, ui().window})
      if (layer->Shown()) return Shown(*layer);
    return Shown(*ui().view);
  }

  void ExpectAFitScene(outgame_ui_tutorial_base& tutorial) {
    EXPECT_FALSE(tutorial.guide->text_line->GetText().starts_with("!!"));
    TutorialStep& step = *tutorial.OpenedStep();
    // A scene may do without a target. Then there is no light whose place could be checked.
    if (!step.target.find) return;
    ASSERT_TRUE(step.targetRect()) << "nothing is lit";
    const Rect screen = tutorial.guide->GetRectTransform().LocalRect();
    // The light is measured in the space of the tutorial, and its middle must be on the screen at
    // every width, or the player could not tap it.
    EXPECT_TRUE(screen.Contains(step.tutorialMaskCenter->BoundsIn(tutorial.GetNode()).Center()));
  }
};

class EveryTutorial : public Tutorials, public testing::WithParamInterface<Built> {};

// The window changes its shape at every scene. With TUTORIAL_SHOTS=FOLDER it leaves a picture of every scene there.
TEST_P(EveryTutorial, LeadsFromHomeToItsEndAndLetsGo) {
  const auto& [name, save, leavesIn] = GetParam();
  const char* shots = std::getenv("TUTORIAL_SHOTS");
  if (shots) player.shotsFolder = shots;
  // The number is copied now, because the tutorial itself may be gone when it is needed at the
  // end.
  const int sceneCount = Begin(name, save).sceneCnt;

  constexpr int kWidths[] = {1280, 960, 1680};
  int lastScene = -1;
  // A scene may need more than one tap, so there are three turns for each on average. The limit
  // also ends the test when a tutorial is stuck.
  for (int turn = 0; turn < 3 * sceneCount && Playing(); ++turn) {
    engine::Window::SetSize({kWidths[turn % std::size(kWidths)], 720});
    // The back key must not end a tutorial, which is why it has to be playing still after it.
    player.Do("wait 0.6\nback");
    ASSERT_TRUE(Playing());
    lastScene = Playing()->currentIndex;
    SCOPED_TRACE(Playing()->OpenedScene()->name);
    ExpectAFitScene(*Playing());
    // The index is filled up to two digits, so the pictures sort in the order of the scenes.
    if (shots) player.SaveShot(Concat(name, "_", lastScene < 10 ? "0" : "", lastScene));
    // A scene that lets taps through has no hole to aim at, so the tap goes to a fixed point near
    // the lower edge.
    player.Do(Playing()->OpenedScene()->letsTapsThrough ? "wait 1\ntap 640,660" : "tap tutorial/hole");
  }
  // The last scene seen must be the final one. A tutorial that broke off early would have ended
  // the loop as well.
  EXPECT_EQ(lastScene, sceneCount - 1);
  ASSERT_FALSE(Playing());
  player.StepUntil([] { return !Main::ins()->isSceneChanging(); });
  // The way to the first fight leads through a story, so either of the two scenes will do for it.
  EXPECT_THAT(Topmost(), testing::AnyOf(leavesIn, leavesIn == "fight" ? "story" : ""));
  EXPECT_TRUE(User::userData->tutorial->Get_element(name)->shown);
  EXPECT_FALSE(outgame::ins && ui().tutorial->isSearchAndPlaying());
}
INSTANTIATE_TEST_SUITE_P(, EveryTutorial, testing::ValuesIn(kBuilt),
                         [](const auto& each) { return std::string(each.param.name); });

TEST_F(Tutorials, EachThatHasATemplateIsPlayedAbove) {
  SignIn();
  for (const auto* row : data::tutorial().list()) {
    // This works both ways: a template that is not in the list fails, and so does a listed
    // tutorial without a template. A name that is listed twice fails too.
    const bool isListed = std::ranges::count(kBuilt, row->name, &Built::name) == 1;
    EXPECT_EQ(Template::Exists("prefabs/scenes/outgame/ui/tutorial/" + row->name), isListed) << row->name;
  }
}

TEST_F(Tutorials, EarlyTapsDoNothingAndThoseBesideTheLightCountOnlyAtTheThirdTry) {
  const auto& tutorial = Begin("goldLv", "day3");
  // The first tap comes 0.2 s after the scene has opened, which is too early to count. The two at
  // 640,100 miss the light and are only the first two tries, so the tutorial stays at scene 0.
  player.Do("wait 0.2\ntap 700,655\nwait 0.4\ntap 640,100\ntap 640,100");
  EXPECT_EQ(tutorial.currentIndex, 0);
  player.Do("tap 640,100");
  EXPECT_EQ(Topmost(), "upgrade");
}

TEST_F(Tutorials, ThoseDueTogetherFollowEachOtherAndOneThatCannotActGivesWay) {
  auto& first = Begin("goldLv", "day3");
  // The second tutorial is asked for while the first one is playing, so it has to wait for its
  // turn.
  QuickStart::Prompt("explore");
  player.Do("wait 0.6\ntap tutorial/hole\nwait 0.6");
  // This takes away the window that the next scene points into. The tap that follows cannot do its
  // work, so the first tutorial has to end and let the second one begin.
  ui().window->prefabSwapper().CloseAll();
  player.Do("tap tutorial/hole\nwait 0.1");
  EXPECT_FALSE(first.GetNode().IsActive());
  EXPECT_EQ(Shown(*ui().tutorial), "explore");
  EXPECT_TRUE(ui().tutorial->isSearchAndPlaying());

  Enter();
  player.Do("wait 2");
  EXPECT_FALSE(Playing()) << "one that was left half way is not offered again";
}

TEST_F(Tutorials, AFirstFightThatCannotStartLetsThePlayerGo) {
  Begin("firstFight", "after_first_story");
  // Without stamina the fight cannot be paid for, so the last tap leads nowhere. The tutorial must
  // then let go of the input, or the player would be caught in it.
  User::userData->stamina->number = 0;
  for (int scene = 0; scene < 4; ++scene) player.Do("wait 0.6\ntap tutorial/hole");
  EXPECT_FALSE(Playing());
  player.Do("back");
  EXPECT_EQ(Topmost(), "mainStory");
}

TEST_F(Tutorials, TheFirstCookingWaitsOnlyForWhatReallyAppears) {
  auto& tutorial = Begin("firstCook", "first_floor");
  // With this option no pot is shown, so the scene about the pot has nothing to point at.
  Main::ins()->options->Set_ui_skip(true);
  player.Do("wait 0.6\ntap tutorial/hole");
  const auto cook = [&] {
    // Going back to scene 5 lets the same tap be tried twice, first with something to cook and
    // then with nothing.
    tutorial.OpenScene(5);
    player.Do("wait 0.6\ntap tutorial/hole\nwait 1");
  };

  cook();
  // Scene 6 is passed over and the result at scene 7 is shown. In the second round there is no
  // result either, so the tutorial goes from 5 straight to 8.
  EXPECT_EQ(tutorial.currentIndex, 7) << "no pot is shown, but the result is";
  player.Do("tap 640,690\nwait 0.1");
  EXPECT_EQ(tutorial.currentIndex, 8);
  cook();
  EXPECT_EQ(tutorial.currentIndex, 8) << "nothing is left to cook";
}

TEST_F(Tutorials, TheSpiritComesAlongAndIsNotSentHomeIfItWasChosenAlready) {
  auto& tutorial = Begin("spirit", "late");
  UserData::Party& party = *User::userData->party;
  while (tutorial.currentIndex < 4) player.Do("wait 0.6\ntap tutorial/hole");
  // In the second round the spirit is already in the party. The same tap must keep it there
  // instead of taking it out.
  for (int time = 0; time < 2; ++time) {
    tutorial.OpenScene(4);
    player.Do("wait 0.6\ntap tutorial/hole");
    ASSERT_TRUE(party.Get_Spirit("dailyStage"));
    EXPECT_EQ(party.Get_Spirit("dailyStage")->name, "spirit_earth");
  }
}

TEST_F(Tutorials, AnEntryAtTheFarEndOfTheDungeonListIsScrolledIntoView) {
  auto& tutorial = Begin("miningStage", "day30");
  player.Do("wait 0.6\ntap tutorial/hole\nwait 0.6");
  // Today's six entries all fit, so the list is narrowed.
  auto& list = *ui().view->GetNode().GetBelow<outgame_ui_view_dungeonList>()->tutorial_scrollRect;
  auto& viewport = engine::RectTransform::Of(list.GetNode());
  const Vec2 whole = list.content->Size();
  viewport.SetSize({500, viewport.Size().y});
  // Content that is stretched along with the viewport would shrink too, so it gets its old size
  // back. Only then is there something to scroll.
  list.content->SetSize(whole);
  const auto entryEnd = [&] { return tutorial.OpenedStep()->targetRect()->BoundsIn(list.GetNode()).XMax(); };
  // The entry must lie beyond the right edge at first, or the check below would prove nothing.
  ASSERT_GT(entryEnd(), viewport.LocalRect().XMax());
  player.StepFrames(2);
  EXPECT_LE(entryEnd(), viewport.LocalRect().XMax());
}

TEST_F(Tutorials, TheMaskCentreLiesOnItsTargetWhateverThePivot) {
  auto& tutorial = Begin("goldLv", "day3");
  auto& target = engine::RectTransform::Of(ui().GetNode().AddChild("target"));
  target.SetAnchors(Vec2(0.5f), Vec2(0.5f));
  // The pivot is in the corner and not in the middle, so a mask that was placed by the pivot would
  // be off by half the size.
  target.SetPivot(Vec2(0));
  target.SetSize({100, 40});
  target.SetAnchoredPosition({30, 70});

  // The light is the target times the factor, plus 20 in each direction: 100 x 40 gives 120 x 60
  // at factor 1, and 70 x 28 gives 90 x 48 at 0.7.
  for (const auto& [scene, factor, size] : {std::tuple(1, 1.0f, Vec2(120, 60)), std::tuple(2, 0.7f, Vec2(90, 48))}) {
    auto& step = *tutorial.scenes()[scene]->Get<TutorialStep>();
    step.target = {[&] { return &target.GetNode(); }, factor};
    tutorial.OpenScene(scene);
    player.StepFrames(1);
    const Rect lit = step.tutorialMaskCenter->BoundsIn(target.GetNode());
    EXPECT_LT(glm::distance(lit.Size(), size), 0.01f);
    // With its pivot in the corner the target reaches from 0 to 100 and from 0 to 40 in its own
    // space, so its middle is at 50, 20 for both factors.
    EXPECT_LT(glm::distance(lit.Center(), Vec2(50, 20)), 0.01f);
  }
}

}  // namespace
