// The manager's own frame: begin, pause, restart, the clock and the steps of the bodies.

#include "App/Main.h"
#include "Data/data.h"
#include "Engine/Input/Input.h"
#include "Engine/Tree/World.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Utilities/Prefabs/PrefabSwapper.h"
#include "arena/Arena.h"

namespace {

using testing::Each;
using testing::ElementsAre;
using testing::FloatNear;
using FightState = fight_manager::state;

class Manager : public Arena {
 protected:
  // Press and release each get a frame of their own, so that the next call counts as a new press.
  void PressBack() {
    engine::Input::SetKey(engine::Key::Escape, true);
    RunFrames(1);
    engine::Input::SetKey(engine::Key::Escape, false);
    RunFrames(1);
  }
};

// The wait is taken by value because the coroutine keeps its parameters while suspended. The frame
// counter comes as a pointer, so it is read when the wait ends, not when it starts.
template <class Wait>
Routine NoteEndOf(Wait wait, const int* frame, int* ended) {
  co_await wait;
  *ended = *frame;
}

TEST_F(Manager, AManualFloorWaitsUntilItIsAskedToBegin) {
  fight_manager& fight = Open(DataFor("heroes=hero_000"));
  RunFor(6);
  EXPECT_EQ(fight.fightState, FightState::before_start);
  EXPECT_FALSE(fight.ui_button_pause->IsActive());

  fight.BeginFightManually();
  RunFrames(1);
  EXPECT_TRUE(fight.IsPlaying());
  EXPECT_TRUE(fight.ui_button_pause->IsActive());
}

TEST_F(Manager, APauseKeepsTheSlowMotionThatItInterrupted) {
  fight_manager& fight = Start("heroes=hero_000");
  fight.time->SetTimescale(0.5f);
  PressBack();
  ASSERT_EQ(fight.fightState, FightState::player_pause);
  const float pausedAt = fight.time->fightTimeSinceFightStart;
  fight.OnClick_Pause();  // a second press must not take the scale 0 for the one to go back to
  RunFor(1);
  EXPECT_EQ(fight.time->fightTimeSinceFightStart, pausedAt);

  PressBack();
  EXPECT_TRUE(fight.IsPlaying());
  EXPECT_EQ(fight.fight_timeScale(), 0.5f);
}

TEST_F(Manager, ALessonCanForbidThePause) {
  fight_manager& fight = Start("heroes=hero_000");
  fight.BlockEscapeKey();
  PressBack();
  // This pause does not come from the key, yet the same block must hold it off.
  engine::World::SetPaused(true);
  EXPECT_TRUE(fight.IsPlaying());

  fight.UnblockEscapeKey();
  engine::World::SetPaused(true);
  EXPECT_EQ(fight.fightState, FightState::player_pause);
}

TEST_F(Manager, GivingUpLosesOnceAndLetsTimeGoOn) {
  fight_manager& fight = Start("heroes=hero_000");
  fight.OnClick_Pause();
  fight.OnClick_Exit();
  // After giving up, further clicks must neither pause the fight again nor add a second verdict.
  fight.OnClick_Pause();
  fight.OnClick_Resume();
  fight.OnClick_Exit();
  RunFor(1);
  EXPECT_THAT(verdicts, ElementsAre(false));
  EXPECT_EQ(fight.fightState, FightState::fight_fail);
  EXPECT_NEAR(fight.fight_timeScale(), 1, 0.001f);
}

TEST_F(Manager, ARestartFightsTheSameDataFromItsFirstLevel) {
  // The reference turns false when the old manager is gone, which is how the wait below knows that
  // the scene was really replaced.
  const Ref<fight_manager> first = &Start("000_001 heroes=hero_000 against=3");
  const std::shared_ptr<FightData> data = first->fightData;
  data->metaDictionary.emplace(FightData::Key_Float_ShowPaellaTutorial, 1.0f);
  // Level and tutorial mark are changed on purpose: after the restart the level must be 3 again
  // and the mark 0, although the data object is the same.
  first->SetFloorLv(9);
  RunFor(2);
  first->OnClick_Pause();
  first->OnClick_Restart();
  // Giving up once the restart is under way must not produce a verdict.
  first->OnClick_Exit();

  ASSERT_TRUE(RunUntil([&] { return !first && fight_manager::ins && fight_manager::ins->IsPlaying(); }, 10));
  EXPECT_TRUE(verdicts.empty());
  EXPECT_EQ(Fight().fightData, data);
  EXPECT_EQ(FightContext::Current(), &Fight());
  EXPECT_EQ(data->monsterLv, 3);
  EXPECT_EQ(data->GetMeta<float>(FightData::Key_Float_ShowPaellaTutorial), 0);
  EXPECT_EQ(Fight().fight_timeScale(), 1);
  EXPECT_EQ(Fight().referee->currentWaveCount, 1);
}

TEST_F(Manager, WithoutFightDataItSaysSoOnceAndDoesNothing) {
  DataFor("");
  // The scene receives a number in place of its fight data, which must be logged and leave the
  // fight unstarted.
  Main::ins()->sceneSwapper->SwapTo("fight", 7);
  RunFor(1);
  EXPECT_TRUE(log.Has("Type Error"));
  EXPECT_EQ(Fight().fightState, FightState::before_start);
}

TEST_F(Manager, WithoutAFloorItFightsItsMonstersOnTheTestFloor) {
  const std::shared_ptr<FightData> data = DataFor("heroes=hero_000 level=30 monsters=monster_000_small*2");
  data->floorStyle = nullptr;
  Open(data);
  ASSERT_TRUE(RunUntil([&] { return Fight().actors->GetAllMonstersCount() == 2; }, 10));
  ASSERT_TRUE(RunToVerdict());
  EXPECT_THAT(verdicts, ElementsAre(true));
}

TEST_F(Manager, BodiesAreSteppedByFightTime) {
  // In the first case 0.05 seconds hold two steps of 0.02 with 0.01 left over; three frames of
  // 0.015 make 0.045 and also two steps. At half speed the steps shrink to 0.01, so their number
  // stays the same. A frame of 0.625 would need more than ten steps, so ten of 0.0625 cover it.
  const struct {
    float frameSeconds, scale;
    int frames;
    size_t steps;
    float stepSeconds;
  } cases[] = {
      {0.05f, 1, 1, 2, 0.02f},    {0.015f, 1, 3, 2, 0.02f},                               // the rest is carried
      {0.05f, 0.5f, 1, 2, 0.01f}, {0.21f, 1, 1, 10, 0.02f}, {0.625f, 1, 1, 10, 0.0625f},  // late: ten longer ones
      {0.05f, 0, 3, 0, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(Concat(c.frameSeconds, " s at scale ", c.scale));
    std::vector<float> steps;
    fight_manager& fight = Start();
    fight.onUpdatePhysics.Add([&](float seconds) { steps.push_back(seconds); });
    fight.time->SetTimescale(c.scale);
    step = c.frameSeconds;
    RunFrames(c.frames);
    EXPECT_EQ(steps.size(), c.steps);
    // Each also accepts an empty list, so for scale 0 it is the count above that proves no step
    // was made.
    EXPECT_THAT(steps, Each(FloatNear(c.stepSeconds, 1e-6f)));
  }
}

TEST_F(Manager, WaitsDifferInWhatSlowMotionAndAPauseDoToThem) {
  fight_manager& fight = Start();
  fight.time->SetTimescale(0.5f);
  int scaled = 0, unscaled = 0, throughPauses = 0;
  fight.StartRoutine(NoteEndOf(WaitForSeconds_Fight(1), &frame, &scaled));
  fight.StartRoutine(NoteEndOf(WaitForSeconds_Unscaled_Fight(1, false), &frame, &unscaled));
  fight.StartRoutine(NoteEndOf(WaitForSeconds_Unscaled_Fight(1, true), &frame, &throughPauses));
  RunFrames(10);
  fight.OnClick_Pause();
  RunFrames(100);
  fight.OnClick_Resume();
  RunFrames(200);
  // The wait that runs through pauses ends at 65. The one that does not ends exactly the 100
  // paused frames later, and half speed costs the scaled one another 63.
  EXPECT_EQ(scaled, 228);
  EXPECT_EQ(unscaled, 165);
  EXPECT_EQ(throughPauses, 65);
}

TEST_F(Manager, ThePartyStandsByItsWeightsWhateverOrderItCameIn) {
  const auto one = DataFor("heroes=hero_001,hero_002,hero_000 rank=4"),
             other = DataFor("heroes=hero_000,hero_001,hero_002");
  // The same heroes listed in a different order must end up in the same places, the lighter weight
  // first.
  for (size_t i = 0; i < 3; ++i) EXPECT_EQ(one->heroes()[i].hero, other->heroes()[i].hero);
  EXPECT_LT(one->heroes().front().hero->reorderWeight, one->heroes().back().hero->reorderWeight);
  EXPECT_EQ(one->hero_rank(one->heroes()[0].hero), 4);
  // A hero outside the party has rank 1, whatever rank the party was given.
  EXPECT_EQ(one->hero_rank(data::character().Get_element<data_character_element_hero>("hero_005")), 1);
}

}  // namespace
