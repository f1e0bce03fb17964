/*
 * Checks how monsters walk, strike, suffer, die and rest under two kinds of control, a behaviour
 * tree and a state machine. The CloseFighter tests run once for each prefab in the suite's values,
 * so both controls must show the same behaviour. The Monsters tests cover crowds, far fighters, a
 * boss and calls made directly on a control. Many checks compare positions exactly instead of
 * nearly, because a monster at rest must not move at all.
 */
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "fight_control/ControlArena.h"

// Uses the standard machine with only its approach replaced. The two numbers bound the distance to
// the opponent at which it is content: with the hero at 0 it must stop between 4.0 and 4.2.
class FussyFighter : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    return StandardMachine(
        {.gotoOpponent = MakeState<fight_states::GotoOpponentState>(status::GotoOpponent, 4.0f, 4.2f)});
  }
};
REGISTER_CLASS(FussyFighter);

namespace monsters_test {

constexpr const char* kByMachine = "arena/machine_monster";

// A tree and a state machine make the same close fighter.
class CloseFighter : public ControlArena, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Controls, CloseFighter,
                         testing::Values("prefabs/scenes/fight/character/monster/000/monster_000_small", kByMachine));

TEST_P(CloseFighter, WalksUpStrikesDiesAndComesBackFresh) {
  Heroes({-6, 0});
  for (int use = 0; use < 2; ++use) {
    fight_actor_animate* monster = Spawn(GetParam(), 6);
    // Hits go on adding up over both rounds, so each round compares with the count at its own
    // start.
    const size_t hitsBefore = Hits().size();
    ASSERT_TRUE(RunUntilStatus(monster, status::GotoOpponent));
    ASSERT_TRUE(RunUntil([&] { return Hits().size() > hitsBefore; }, 10));
    EXPECT_THAT(Hits().back(), HitOn(1));
    const float standsAt = XOf(monster);
    RunFor(4);
    EXPECT_EQ(XOf(monster), standsAt) << "it keeps its place between blows";

    Kill(monster);
    ASSERT_TRUE(RunUntilStatus(monster, status::Dying, 0.1f));
    EXPECT_FALSE(monster->healthbar->GetNode().IsActive());
    // The second round spawns only after the first monster's node is inactive, which lets it show
    // that nothing of the first life remains.
    ASSERT_TRUE(RunUntil([&] { return !monster->GetNode().IsActive(); }, 5));
  }
}

TEST_P(CloseFighter, AStunBreaksOffItsBlowAndAFreezeHoldsIt) {
  Heroes({0});
  fight_actor_animate* monster = Spawn(GetParam(), 1);
  ASSERT_TRUE(RunUntilStatus(monster, status::CastSkill));
  Afflict(monster, StatusEffectType::Stun, 3);
  // At 2.9 of 3 seconds the stun still holds, and the blow that it interrupted must not have
  // landed.
  RunFor(2.9f);
  EXPECT_EQ(StatusOf(monster), "Stunned");
  EXPECT_TRUE(Hits().empty());

  ASSERT_TRUE(RunUntilStatus(monster, status::CastSkill));
  Afflict(monster, StatusEffectType::Freeze, 3);
  RunFor(2.9f);
  // A freeze leaves the status as it was. The remaining 1.2 seconds cover the last 0.1 of the
  // freeze and the rest of the blow, which then lands exactly once.
  EXPECT_EQ(StatusOf(monster), "CastSkill");
  EXPECT_TRUE(Hits().empty());
  RunFor(1.2f);
  EXPECT_EQ(Hits().size(), 1u);
}

TEST_P(CloseFighter, KilledWhileItWakesOrIsStunnedItStillLeaves) {
  fight_actor_animate* waking = Spawn(GetParam(), 3);
  fight_actor_animate* stunned = Spawn(GetParam(), 6);
  // Killed before a single frame has run, so the death must work from the very first status.
  Kill(waking);
  Afflict(stunned, StatusEffectType::Stun, 60);
  ASSERT_TRUE(RunUntilStatus(stunned, status::Stunned));
  Kill(stunned);
  EXPECT_TRUE(RunUntil([&] { return !waking->GetNode().IsActive() && !stunned->GetNode().IsActive(); }, 5));
}

TEST_P(CloseFighter, ACrowdDriftsApartAndComesToRest) {
  fight_actor_animate* one = Spawn(GetParam(), 3);
  fight_actor_animate* other = Spawn(GetParam(), 3);
  RunFor(4);
  const float gap = std::abs(XOf(one) - XOf(other));
  // Both start at the same spot, so something has to part them. They settle when their distance is
  // 0.3 of the width of a move collider.
  EXPECT_NEAR(gap, 0.3f * one->colliderholder->moveCollision()->Width(), 0.05f);
  RunFor(1);
  EXPECT_EQ(std::abs(XOf(one) - XOf(other)), gap);
}

TEST_P(CloseFighter, DoesNothingInAPauseNorOnceTheHeroesHaveLost) {
  Heroes({-8});
  fight_actor_animate* monster = Spawn(GetParam(), 8);
  ASSERT_TRUE(RunUntilStatus(monster, status::GotoOpponent));
  Fight().OnClick_Pause();
  // The stun is applied during the pause and would show at once in a running fight. A whole second
  // of frames must still leave the status alone.
  Afflict(monster, StatusEffectType::Stun, 0.1f);
  RunFor(1);
  EXPECT_EQ(StatusOf(monster), "GotoOpponent");

  Fight().OnClick_Resume();
  RunFor(1);
  Fight().OnRefereeJudgedPlayerLose();
  RunFrames(3);
  const float standsAt = XOf(monster);
  RunFor(1);
  EXPECT_EQ(StatusOf(monster), "Idle_Fight");
  EXPECT_EQ(XOf(monster), standsAt);
}

using Monsters = ControlArena;

TEST_F(Monsters, ACrowdInACornerComesToRest) {
  std::vector<fight_actor_animate*> crowd;
  for (int i = 0; i < 5; ++i) crowd.push_back(Monster("monster_000_small", 9));
  const auto places = [&] {
    std::vector<float> xs;
    for (const auto* each : crowd) xs.push_back(XOf(each));
    return xs;
  };
  RunFor(12);
  const auto before = places();
  // Comparing after a single frame reveals trembling that might happen to be back at its starting
  // place after a full second.
  RunFrames(1);
  EXPECT_EQ(places(), before);
  RunFor(1);
  EXPECT_EQ(places(), before);
}

TEST_F(Monsters, AFarFighterKeepsItsDistanceAndSlipsPastWhenCornered) {
  // Each case ends 2.25 from its hero. In the second the monster starts at -9, between the hero at
  // -8 and the edge at -10, so it must pass the hero to reach -5.75; the third mirrors this at the
  // other edge.
  const struct {
    float hero, from, to;
  } cases[] = {{0, 1, 2.25f}, {-8, -9, -5.75f}, {8.5f, 9, 6.25f}};
  for (const auto& [hero, from, to] : cases) {
    Start();
    Heroes({hero});
    const fight_actor* monster = Monster("monster_000_range", from);
    RunFor(8);
    EXPECT_NEAR(XOf(monster), to, 0.1f) << "from " << from;
    EXPECT_FALSE(Hits().empty());
  }
}

TEST_F(Monsters, AFarFighterGetsAwayFromBetweenTwoHeroesOfWhomOneCornersIt) {
  Heroes({6.9f, 7.6f});
  const fight_actor* monster = Monster("monster_000_range", 7.3f);
  // It starts between the heroes at 6.9 and 7.6, so getting below 5 means passing the left one.
  EXPECT_TRUE(RunUntil([&] { return XOf(monster) < 5; }, 8));
}

TEST_F(Monsters, ANarrowBandIsStillReached) {
  Heroes({0});
  // The start at 4.3 is only 0.1 outside a band 0.2 wide, so a step that is too coarse would jump
  // over it or swing to and fro.
  const fight_actor* monster = Spawn("arena/fussy_monster", 4.3f);
  RunFor(3);
  EXPECT_EQ(StatusOf(monster), "Idle_Fight");
  EXPECT_NEAR(XOf(monster), 4.1f, 0.1f);
}

TEST_F(Monsters, AStateMachineRefusesStatusesFromOutside) {
  fight_actor_animate* monster = Spawn(kByMachine, 0);
  EXPECT_FALSE(monster->control->PlayStatus(status::Stunned));
  EXPECT_TRUE(log.Has("Transit"));
}

TEST_F(Monsters, ABossSleepsUnseenUntilItIsWokenAndLiesWhereItFalls) {
  Heroes({-5});
  fight_actor_animate* boss = Monster("monster_000_boss", 5);
  const fight_actor* hero = Hero("hero_000", 0);
  RunFor(1);
  EXPECT_EQ(StatusOf(boss), "Sleep");
  // The hero stands 5 away from the boss and still must not choose it while it sleeps.
  EXPECT_EQ(hero->control->GetCurrentGotoTarget(), nullptr);

  // A sleeper refuses an unknown status and also a known one that does not wake it. These attempts
  // have to come before Awake, which ends the sleep.
  EXPECT_FALSE(boss->control->PlayStatus({"Dance"}));
  EXPECT_FALSE(boss->control->PlayStatus(status::GotoOpponent));
  EXPECT_TRUE(boss->control->PlayStatus(status::Awake));
  ASSERT_TRUE(RunUntilStatus(boss, status::CastSkill));
  Kill(boss);
  ASSERT_TRUE(RunUntilStatus(boss, status::Dead));
  // Unlike the small fighter, whose node becomes inactive after dying, the boss stays on the
  // field.
  EXPECT_TRUE(boss->GetNode().IsActive());
}

TEST_F(Monsters, PausingAControlTwiceStillGivesItsAnimationItsSpeedBack) {
  Heroes({-8});
  for (fight_actor_animate* monster :
       {Spawn(kByMachine, 8), Spawn("prefabs/scenes/fight/character/monster/000/monster_000_small", 8)}) {
    ASSERT_TRUE(RunUntilStatus(monster, status::GotoOpponent));
    const float speed = monster->animation_helper()->getTimeScale();
    monster->control->PauseStatus();
    // By now the time scale is 0. If the second pause stored it as the speed to return to, the
    // resume would leave the animation standing.
    monster->control->PauseStatus();
    EXPECT_EQ(monster->animation_helper()->getTimeScale(), 0);
    monster->control->ResumeStatus();
    EXPECT_EQ(monster->animation_helper()->getTimeScale(), speed);
  }
}

}  // namespace monsters_test
