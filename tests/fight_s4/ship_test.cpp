/*
 * Sails a chase in which the stage control puts up one target per phase; beating it draws the ship
 * closer and, after a wait, brings the next. SetSail opens the fight and waits until it is
 * playing; SailToPhase then beats targets until the wanted phase has one, so it comes second. The
 * tests read the control's phase, clock and ship beside verdicts, cannon balls and hits.
 */
#include "Scenes/fight/actors/s4/Ship.h"
#include "Scenes/fight/actors/s4/ShipChase.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "arena/SkillArena.h"

using Chase = fight_actor_inanimate_s4_005stagecontrol;

class ShipChase : public SkillArena {
 protected:
  static constexpr float kCatchUp = 3;

  // With one hero, who must be there before the party has caught up: the fight begins by itself then.
  void SetSail(float heroX = 0) {
    Open(DataFor("s4_005"));
    Heroes({heroX});
    ASSERT_TRUE(RunUntil([this] { return Fight().IsPlaying(); }, kCatchUp + 0.1f));
  }

  // Null between a kill and the arrival of the next target, which the waits below depend on.
  fight_actor_animate* Target() {
    for (auto* monster : Fight().actors->GetMonstersAliveOfLayer(MonsterLayer::Stage)) return monster;
    return nullptr;
  }

  // Beats one phase after the other, until the target of that one has come.
  void SailToPhase(int phase) {
    // From phase 1 to 3: wait, beat 1, wait, beat 2, wait, and return with the third target alive.
    // The assertion also ends the loop if no target comes, but it leaves just this helper, not the
    // test.
    for (;; Kill(Target())) {
      ASSERT_TRUE(RunUntil([this] { return Target() != nullptr; }, kCatchUp + 0.1f));
      if (Chase::IfThere()->currentPhase == phase) return;
    }
  }

  float ShipX() { return Chase::IfThere()->boss005->Position().x; }
};

TEST_F(ShipChase, EachBeatenCourseBringsTheShipCloserAndTheLastOneSinksIt) {
  SetSail();
  const float first = ShipX();
  EXPECT_EQ(Chase::IfThere()->GetCurrentPhaseMonsterHpRate(), 1);

  Kill(Target());
  RunFor(1);
  EXPECT_EQ(Chase::IfThere()->currentPhase, 2);
  EXPECT_EQ(Chase::IfThere()->GetCurrentPhaseMonsterHpRate(), 0);
  EXPECT_EQ(Target(), nullptr) << "nobody can be struck while the ship is drawn in";
  SailToPhase(3);
  EXPECT_LT(ShipX(), first);
  EXPECT_TRUE(verdicts.empty());

  Kill(Target());
  RunFor(0.1f);
  EXPECT_EQ(verdicts, std::vector{true});
}

// A frame as long as the whole run-away must not strand the fight either.
TEST_F(ShipChase, TheShipGetsAwayWhenTimeIsUpAndTheFightIsLost) {
  for (const float frameTime : {kStep, 4.0f}) {
    SetSail();
    auto* target = Target();
    const float limit = Chase::IfThere()->GetPhaseTime(1);
    RunFor(limit - 1);
    EXPECT_FALSE(fight_actor::IsInvalid(target));
    ASSERT_TRUE(RunUntil([&] { return fight_actor::IsInvalid(target); }, 2));
    EXPECT_TRUE(target->isInvincible()) << "a late blow must not bring the ship back";

    // Long frames start here, after the clock has been checked at the usual step. At 4 seconds a
    // frame, 12 seconds are three of them.
    step = frameTime;
    ASSERT_TRUE(RunToVerdict(12));
    EXPECT_EQ(verdicts, std::vector{false});
    step = kStep;
  }
}

TEST_F(ShipChase, ATapOnTheHullSetsThePartyUponItAndOneOnThePlanksBelowMovesThem) {
  SetSail();
  auto& orders = *Fight().input->heroActionInfoHolder;
  // Same x twice: height 2 meets the hull, while height 0 clears the target and gives the hero a
  // move order instead.
  orders.OnTapped({ShipX() + 2, 2});
  EXPECT_EQ(orders.tappedTarget(), Target());
  orders.OnTapped({ShipX() + 2, 0});
  EXPECT_EQ(orders.tappedTarget(), nullptr);
  EXPECT_EQ(orders.heroesToMove.size(), 1u);
}

TEST_F(ShipChase, APauseHoldsTheShipAndItsClock) {
  SetSail();
  RunFor(1);
  Fight().OnClick_Pause();
  const float timeUsed = Chase::IfThere()->currentPhaseTimeRate();
  RunFor(2);
  EXPECT_EQ(Chase::IfThere()->currentPhaseTimeRate(), timeUsed);
  Fight().OnClick_Resume();

  Kill(Target());
  RunFor(1);
  Fight().OnClick_Pause();
  const float x = ShipX();
  // With the second before the pause this is longer than kCatchUp, so a running clock would have
  // brought the next target.
  RunFor(4);
  EXPECT_EQ(ShipX(), x);
  EXPECT_EQ(Target(), nullptr);
}

TEST_F(ShipChase, APhaseWithoutARowIsAnErrorAndKeepsTheOldTarget) {
  SetSail();
  Chase::IfThere()->SpawnPhaseTargetMonster(4);
  EXPECT_TRUE(log.Has("monster_s4_boss005Phase4 NOT exists!!!"));
  EXPECT_TRUE(Chase::IfThere()->currentPhaseMonsterExists());
}

TEST_F(ShipChase, TheCannonsFireFasterAndFasterAndEveryThirdBallIsForAHero) {
  SetSail(2.5f);
  SailToPhase(2);
  const auto AboveTheHero = [this] {
    return std::ranges::count_if(Objects("cannonBall"),
                                 [&](auto* ball) { return ball->WorldPosition().x == HeroXs()[0]; });
  };
  std::vector<float> times;
  std::vector<bool> aimed;
  // A new ball shows as a rise in their number within one frame, and an aimed one has exactly the
  // hero's x. The frame limit ends the loop if too few are fired.
  while (times.size() < 7 && frame < 1000) {
    const size_t before = Objects("cannonBall").size();
    const auto aimedBefore = AboveTheHero();
    RunFrames(1);
    if (Objects("cannonBall").size() <= before) continue;
    times.push_back(frame * kStep);
    aimed.push_back(AboveTheHero() > aimedBefore);
  }
  EXPECT_EQ(aimed, (std::vector{true, false, false, true, false, false, true}));
  // Each wait is 0.9 of the one before: 0.8, 0.72, 0.648.
  for (const auto& [shot, term] : {std::pair{1, 0.8f}, {2, 0.72f}, {3, 0.648f}}) {
    EXPECT_NEAR(times[shot] - times[shot - 1], term, 3 * kStep) << shot;
  }
}

// The times fit charges of 5, 4, 3 and 2 seconds: 2 + 5 - 1.1 = 5.9, then 7 + 4 - 1.1 = 9.9, and
// so on. After that a charge of 1 second is shorter than the 1.1, and the strikes come at 16, 17
// and 18.
TEST_F(ShipChase, TheBigGunStrikesAfterShorterAndShorterCharges) {
  SetSail();
  SailToPhase(3);
  const int begun = frame;
  RunFor(19);
  std::vector<float> times;
  for (const Hit& hit : Hits()) {
    if (hit.frame > begun && hit.skill == "monster_s4_boss005Phase3_auto_000")
      times.push_back((hit.frame - begun) * kStep);
  }
  // It fires 1.1 seconds before the end of a charge, and the first one begins 2 seconds after the phase.
  EXPECT_THAT(times, Pointwise(FloatNear(0.25f), std::vector<float>{5.9f, 9.9f, 12.9f, 14.9f, 16, 17, 18}));
}

TEST_F(ShipChase, ARowOfMinionsStandsAroundTheMiddleOfTheFloor) {
  // The row is 3 apart and centred on 0, so it starts at -3 * (count - 1) / 2: -3 for three, -4.5
  // for four. With a count of 0 the start is unused.
  for (const auto& [count, first] : {std::pair{3, -3.0f}, {4, -4.5f}, {0, 0.0f}}) {
    Start();
    Heroes({0});
    Cast("monster_s4_boss005Phase2_auto_001_spawnMinions",
         Concat(
             R"("monsterPrefab": "prefabs/scenes/fight/character/monster/000/monster_000_small", "spawnCountField": )",
             count));
    RunFrames(2);
    const Actors row = Fight().actors->GetMonstersAliveOfLayer(MonsterLayer::Minion_Big);
    ASSERT_EQ(row.size(), static_cast<size_t>(count));
    for (int i = 0; i < count; ++i) EXPECT_NEAR(row[i]->Position().x, first + 3 * i, 0.2f) << count;
  }
}
