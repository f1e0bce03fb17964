#include <cmath>
#include <random>

#include "App/Main_sound.h"
#include "App/Server/Main_serverStatus.h"
#include "Data/data.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "Scenes/fishing/fishing_tutorial.h"
#include "Scenes/fishing/fishing_ui.h"
#include "Scenes/fishing/fishing_ui_modehandle.h"
#include "Scenes/fishing/fishing_ui_rewards.h"
#include "Scenes/fishing/fishing_ui_window.h"
#include "Scenes/fishing/fishing_world.h"
#include "Scenes/town/town_background.h"
#include "outgame/Outgame.h"

namespace {

using State = fishing::State;

class Pier : public Outgame {
 protected:
  // With the trap bought and every lesson learnt.
  void Arrive(int bait) {
    SignIn("day30");
    User::Data_Update(Main_serverStatus::Now());
    tackle().tutorial = {true, true, true};
    tackle().bait = bait;
    tackle().staminaCharge = 0;
    user().stamina->number_additional = 0;
    caughtBefore = Caught();
    ComeIn();
  }
  static void ComeIn() {
    if (Node* scene = Main::ins()->sceneSwapper->enabledObject()) scene->Destroy();
    Main::ins()->sceneSwapper->SwapTo("fishing", {});
  }

  static UserData& user() { return *User::userData; }
  static UserData::Fishing& tackle() { return *user().fishing; }
  static fishing& pier() { return *fishing::ins; }
  static fishing_ui& hud() { return *pier().ui; }
  static std::string Top() { return hud().window->TopWindow() ? hud().window->TopWindow()->Name() : ""; }
  static float Loudness() { return Main::ins()->Sound->audioMixer.GetFloat("Master_Volume").value(); }
  static size_t Nodes() { return pier().GetNode().GetAllBelow<Component>(Inactive::Include).size(); }

  int Caught() const {
    int sum = 0;
    for (const auto* page : user().fishDictionary->All()) sum += page->Get_currentTotalNum();
    return sum - caughtBefore;
  }
  void Await(State state) {
    ASSERT_TRUE(player.StepUntil([=] { return pier().state == state; }, 40)) << engine::EnumName(pier().state);
  }
  void Land() {
    Await(State::FishCaught);
    player.StepUntil([] {
      pier().OnPressDown_Touch();
      return pier().state != State::FishCaught;
    });
  }

  int caughtBefore = 0;
};

TEST_F(Pier, ATapTakesOffASecondAndAFlurryOneMore) {
  Arrive(2);
  Await(State::FishCaught);
  const float whole = pier().autoWaitTime();
  for (int i = 0; i < 5; ++i) pier().OnPressDown_Touch();
  EXPECT_FLOAT_EQ(pier().autoWaitTimer.count_left(), whole - 1);
  player.StepFrames(60);
  EXPECT_NEAR(pier().autoWaitTimer.count_left(), whole - 3, 0.02);

  const double before = pier().time->time;
  Await(State::FishSuccess);
  EXPECT_NEAR(pier().time->time - before, whole - 3, 0.05);
  EXPECT_EQ(Caught(), 1);
  EXPECT_EQ(tackle().bait, 1);
}

TEST_F(Pier, TheSunMovesOnAsInTown) {
  Arrive(1);
  player.Do("wait 84");
  const auto hour = std::fmod(town_background_element_ambient::HoursOf(user()), 24);
  EXPECT_NEAR(pier().GetNode().GetBelow<engine::SceneryRenderer>()->hour, hour, 0.01);
}

TEST_F(Pier, TheLastBaitEndsTheLoopAndANewDayStartsItAgain) {
  Arrive(1);
  Land();
  Await(State::BaitZero);
  player.Do("wait 10\nexpect hud/bait \"0/20\"");
  EXPECT_EQ(Caught(), 1);

  player.Do("clock +1d");
  Land();
  player.Do("wait 0.1\nexpect hud/bait \"19/20\"");
  EXPECT_EQ(Caught(), 2);
}

TEST_F(Pier, TheGaugeRunsPastFullAndTheIconsFindTheTotal) {
  Arrive(0);
  hud().SetStaminaFillAmount(0.9f);
  player.Do("wait 2");
  hud().SetStaminaFillAmount(1.2f);
  pier().totalReward.AddRewardStamina(3, fishing::TotalReward::RewardReason::Fising);
  pier().fishing_animator->PopRewardInfoIcons();
  player.StepFrames(2);
  EXPECT_GT(hud().staminaFill->FillAmount(), 0.9f);

  player.Do("wait 2.5\nexpect charge \"20%\"");
  EXPECT_NEAR(hud().staminaFill->FillAmount(), 0.2f, 1e-5);
  const auto& icons = hud().currencyPop->staminaPooler->pool;
  ASSERT_EQ(icons.size(), 3u);
  const Rect total = engine::RectTransform::Of(hud().totalReward->GetNode()).ScreenRect().value();
  for (Node* icon : icons) {
    EXPECT_FALSE(icon->IsActiveSelf());
    EXPECT_TRUE(total.Contains(Vec2(pier().uiCam->WorldToScreen(icon->WorldPosition()))));
  }
}

TEST_F(Pier, OnlyTheHookedFishShowsAlsoWhenOneNameHoldsAnother) {
  Arrive(0);
  fishing_animator& stage = *pier().fishing_animator;
  const auto& fishes = data::fish().list();
  stage.fishPivot->AddChild(fishes[0]->name + "0");
  for (const int index : {0, 1, 0}) stage.SetFishPrefab(*fishes[index]);
  ASSERT_EQ(stage.fishPivot->ChildCount(), 3);
  for (const auto& fish : stage.fishPivot->Children()) EXPECT_EQ(fish->IsActiveSelf(), fish->Name() == fishes[0]->name);
}

TEST_F(Pier, TheLastBaitInTheTrapLosesTheFishAndComesBackWithTheTrap) {
  Arrive(1);
  Await(State::FishCaught);
  player.Do("tap toTrap\ntap install\nuntil \"It got away*\"");
  Await(State::BaitZero);
  EXPECT_EQ(Caught(), 0);

  player.Do("tap toTrap\ntap trapCancel/yes\ngone trap/basket\n");
  Land();
  EXPECT_EQ(Caught(), 1);
  player.Do("tap toTrap\nuntil \"Out of crumbs.\"");
  EXPECT_EQ(Top(), "");
}

TEST_F(Pier, ALockedTrapSaysWhatOpensItAndNothingIsOfferedThatNobodySells) {
  SignIn("day3");
  tackle().tutorial = {true, true, true};
  ComeIn();
  player.Do("until toTrap\nabsent toOffer\ntap toTrap\nuntil \"For Sample Regulars*\"");
}

TEST_F(Pier, ATrapFillsOverMidnightAndIsEmptiedOnce) {
  Arrive(12);
  pier().OnTrapOn(12);
  player.Do("wait 0.1\ntap toTrap\nuntil trapCancel\nclock +1d\ngone trapCancel 1\nwait 0.5");
  hud().OnClick_Trap();
  pier().OnTrapReward();
  EXPECT_EQ(Caught(), 12);
  EXPECT_EQ(pier().totalReward.stamina, user().stamina->number_additional);

  // It is let down again before it is quite up, and still tells who was in it.
  pier().OnTrapOn(1);
  player.Do("until fishTrapResult 3");
  int listed = 0;
  for (auto* text : hud().window->TopWindow()->GetAllBelow<engine::Text>())
    if (text->GetNode().Name() == "count") listed += std::stoi(text->GetText());
  EXPECT_EQ(listed, 12);
}

TEST_F(Pier, ALessonStopsAllButItselfAndLetsGo) {
  Arrive(2);
  tackle().tutorial = {};
  player.Do("tap toSleep\nuntil \"Catch one by hand first.\"");
  Await(State::FishCaught);
  EXPECT_TRUE(tackle().tutorial.tutorial_new_000_done);
  player.Do("until fishing_new_000/hole");
  const auto* dimming = pier().GetNode().Find("fishing_new_000/mask/up")->Get<engine::Image>();
  EXPECT_LT(dimming->GetColor().a, 0.5f) << "the screen flashes before it dims";

  const auto moving = [] {
    fishing_animator& stage = *pier().fishing_animator;
    return std::tuple(pier().autoWaitTimer.count(), stage.animator->StateProgress(),
                      stage.rod_line->rodTipBone().WorldPosition().x, hud().currentPercentage);
  };
  player.StepFrames(2);
  const auto before = moving();
  player.Do("tap 640,200\nwait 1");
  EXPECT_EQ(moving(), before);
  EXPECT_EQ(pier().tutorial->tutorial_new_000->currentIndex, 0);

  player.Do("tap 640,200\nwait 0.6\ntap 640,200\nwait 0.3");
  EXPECT_FALSE(pier().tutorial->isPlayingTutorial);
  EXPECT_EQ(pier().time->timeScale, 1);
}

TEST_F(Pier, TheTrapsLessonWaitsUntilThePlayerWakes) {
  Arrive(3);
  tackle().tutorial.tutorial_trap_000_done = false;
  hud().OnClick_ToSleepMode();
  Await(State::FishSuccess);
  player.Do("drag swipe 0 -200\nuntil toTrap 2\nuntil fishing_trap_000/hole");
}

TEST_F(Pier, TheSleepPanelDimsSpringsBackAndIsSwipedAway) {
  Arrive(5);
  tackle().sleep_forceMute = true;
  const float loud = Loudness();
  const float& alpha = hud().modehandle->sleepModePanelCanvasGroup->alpha;
  player.Do("tap toSleep\nback\nwait 5");
  EXPECT_EQ(Top(), "");
  EXPECT_FLOAT_EQ(alpha, 0.3f);
  EXPECT_LT(Loudness(), loud);

  player.Do("drag swipe 0 -100\nwait 1\nabsent toTrap");
  EXPECT_FLOAT_EQ(alpha, 1);
  player.Do("drag swipe 0 200\nuntil toTrap 1");
  EXPECT_TRUE(pier().bgCam->IsEnabled());
  EXPECT_EQ(Loudness(), loud);

  player.Do("tap toSleep");
  Enter();
  EXPECT_EQ(Loudness(), loud);
}

TEST_F(Pier, TenDaysOfSleepPayEveryBaitOnceAndLeaveNothingBehind) {
  Arrive(20);
  for (const auto* fish : data::fish().list()) pier().fishing_animator->SetFishPrefab(*fish);
  hud().OnClick_ToSleepMode();
  const auto charge = [] {
    int sum = 0;
    for (const auto* page : user().fishDictionary->All())
      sum += page->Get_currentTotalNum() * page->myData->rankInfo().rewardValue;
    return sum;
  };
  const int chargeBefore = charge();
  size_t nodes = 0;

  for (int day = 1; day <= 10; ++day) {
    for (int step = 0; step < 4000 && pier().state != State::BaitZero; ++step) engine::World::Step(0.25f);
    ASSERT_EQ(Caught(), 20 * day);
    if (day == 1) nodes = Nodes();
    for (int second = 0; second < 86'400; ++second) {
      Time::Advance(1);
      pier().time->ManualUpdate();
    }
    player.Do("clock +1d\nwait 0.1");
  }
  EXPECT_EQ(pier().totalReward.stamina * 100 + tackle().staminaCharge, charge() - chargeBefore);
  EXPECT_EQ(user().stamina->number_additional, pier().totalReward.stamina);
  EXPECT_EQ(Nodes(), nodes);
  EXPECT_TRUE(pier().fishing_animator->rewardAdditionInfos.empty());

  const double before = pier().time->time;
  player.StepFrames(60);
  EXPECT_GT(before, 864'000);
  EXPECT_NEAR(pier().time->time - before, 1, 1e-4);
}

TEST_F(Pier, TheOptionQuitsOnceTheLastCatchOfASleepIsPaid) {
  Arrive(1);
  player.Do("tap toOptions\ntap option/quit/toggle\nback\ntap toSleep");
  EXPECT_TRUE(tackle().sleep_appQuit);
  EXPECT_TRUE(tackle().vibrate);
  player.Do("ended");
  EXPECT_EQ(Caught(), 1);
}

TEST_F(Pier, ADevelopersCatchIsFreeAndPaysNothing) {
  Arrive(1);
  pier().isDebugging = true;
  Land();
  player.StepFrames(1);
  EXPECT_EQ(hud().stateText->GetText(), "State: FishSuccess");
  EXPECT_EQ(Caught(), 0);
  EXPECT_EQ(tackle().bait, 1);
}

TEST_F(Pier, TheFishListPaysAndTheBackKeyClosesFromTheTop) {
  Arrive(0);
  hud().OnClick_window_dictionaryDetail();
  EXPECT_EQ(Top(), "");

  for (const int index : {0, 1})
    user().task->Add_Progress(UserData::Task::Type::fish, data::fish().list()[index]->name, 200);
  auto* page = user().fishDictionary->Get_element(data::fish().list()[1]);
  const int level = page->currentLv;
  player.Do("tap toList\ntap dictionary_element:1\ntap dictionary_element:2\ntap collect\nwait 2\nback\nwait 0.5");
  EXPECT_EQ(page->currentLv, level + 1);
  EXPECT_EQ(Top(), "dictionaryDetail");
  player.Do("back\ntap takeAll\nwait 2\nback\nwait 0.5");
  EXPECT_FALSE(user().fishDictionary->Get_AnyElement_IsDone());
  EXPECT_EQ(Top(), "dictionary");
  player.Do("back\nabsent toList/dot\nback");
  EXPECT_EQ(Top(), "exit");
}

TEST_F(Pier, LeavingLetsTheHookedFishGoAndPaysNothingAgain) {
  Arrive(5);
  tackle().staminaCharge = 99;
  Land();
  const int gained = user().stamina->number_additional;
  Await(State::FishCaught);
  player.Do("back\ntap exit/yes\nuntil summary/card\nwait 2\nback\nuntil home");
  EXPECT_GT(gained, 0);
  EXPECT_EQ(user().stamina->number_additional, gained);
  EXPECT_EQ(tackle().bait, 4);
}

TEST_F(Pier, RandomFingersNeitherLoseBaitNorStopTheClock) {
  Arrive(20);
  tackle().tutorial = {};
  std::mt19937 random(7);
  const auto upTo = [&](unsigned end) { return static_cast<int>(random() % end); };
  for (int move = 0; move < 900; ++move) {
    const int kind = upTo(10), x = kind < 3 ? 800 + upTo(460) : upTo(1280), y = kind < 3 ? 650 : upTo(720);
    if (kind < 7) player.Do(Concat("tap ", x, ",", y));
    if (kind == 7) player.Do(Concat("drag 640,360 0 ", upTo(600) - 300));
    if (kind > 7) player.Do("back\nwait 0.5");
    if (Top() == "exit") hud().window->CloseTop();
    tackle().sleep_appQuit = false;
    ASSERT_EQ(Caught() + tackle().bait + tackle().trapBait, 20) << "move " << move;
    ASSERT_TRUE(pier().tutorial->isPlayingTutorial || pier().time->timeScale == 1) << "move " << move;
  }
  EXPECT_GT(Caught(), 3);
  EXPECT_FALSE(pier().tutorial->isPlayingTutorial);
}

TEST_F(Pier, ACriticalErrorCancelsTheGame) {
  Arrive(5);
  Await(State::FishCaught);
  MainController_serverAPI::Set_criticalErrorStatus(MainController_serverAPI::CriticalErrorStatus::timeError);
  player.Do("wait 25\nback");
  EXPECT_EQ(pier().state, State::GameCancelled);
  EXPECT_EQ(Caught(), 0);
  EXPECT_EQ(Top(), "");
}

}  // namespace
