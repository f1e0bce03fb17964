/*
 * Plays a boss fight in a simulated arena and checks what comes of it: phases, hits, minions,
 * panel and camera. Some tests let the guest act alone and follow his phase number; others take a
 * quiet one and call a single skill. Phases 1 and 2 alternate until his patience ends in phase 4,
 * while emptied health leads to phase 3. Time passes in the run helpers, so the order of killing
 * and running matters.
 */
#include "Scenes/fight/actors/s4/Guest.h"
#include "Engine/Animation/Animator.h"
#include "Scenes/fight/actors/s4/GuestAnimations.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

class GreatGuestFight : public SkillArena {
 protected:
  GreatGuestFight() { floor.prefab_background_path = "prefabs/scenes/fight/floorstyle/s4_006"; }

  GreatGuest* Guest() { return dynamic_cast<GreatGuest*>(Monster("monster_s4_boss006", 0)); }
  // One that never quite wakes up, so that it only does what the test asks for.
  GreatGuest* QuietGuest() {
    // The delay is written to a first guest, who is then switched off and asked for again, so that
    // the start which counts happens with the delay in place. That works as long as Monster hands
    // out the same guest again.
    GreatGuest* guest = Guest();
    guest->animationController->awakeDelay = 1000;
    guest->GetNode().SetActive(false);
    guest = Guest();
    RunFrames(1);
    return guest;
  }
  // The phases that it has been in, and where it was when that took too long.
  std::vector<int> PhasesUntil(const GreatGuest& guest, int last, float seconds) {
    // Starts with the present phase and adds a number when it differs from the last one, so 1, 1,
    // 2, 2, 1 becomes 1, 2, 1. A phase that comes and goes between two checks is not listed.
    std::vector<int> phases{guest.currentPhase};
    RunUntil(
        [&] {
          if (phases.back() != guest.currentPhase) phases.push_back(guest.currentPhase);
          return phases.back() == last;
        },
        seconds);
    return phases;
  }
  std::vector<std::string> StruckBy() const {
    std::vector<std::string> skills;
    for (const Hit& hit : Hits()) skills.push_back(hit.skill);
    return skills;
  }
  bool Shows(std::string_view part) { return Fight().stage->GetNode().Find(Concat("panel/top/", part))->IsActive(); }
  std::string_view CameraMove() { return Fight().stage->bgAnimator->StateName(); }
};

TEST_F(GreatGuestFight, ItsPatienceLastsForThreeRounds) {
  const auto heroes = Heroes({-6, 6});
  GreatGuest& guest = *Guest();
  EXPECT_THAT(PhasesUntil(guest, GreatGuest::PHASE_04, 200), ElementsAre(1, 2, 1, 2, 1, 2, 4));
  const float patience = guest.actor_variables.Get(GreatGuest::Key_Phase_Normal_Charge_Time);
  EXPECT_NEAR(guest.actor_variables.Get(GreatGuest::Key_Phase_Normal_Charge_TimeCount), patience, 0.1f);

  // In phase 4 nothing may divert him: after a kill, a direct entry into phase 3 and a reserved
  // phase he is still alive with no change pending. One blow per hero follows, worth more than a
  // full health bar.
  Kill(&guest);
  guest.EnterPhase03();
  guest.ReserveNextPhase(GreatGuest::PHASE_01);
  EXPECT_FALSE(guest.phaseSwapReserved());
  EXPECT_FALSE(guest.isDead);
  const size_t before = Hits().size();
  RunFor(6);
  EXPECT_EQ(Hits().size(), before + heroes.size());
  EXPECT_GT(Hits().back().damage, heroes.back()->hpHandler->hp_max());
  EXPECT_EQ(CameraMove(), "swallowed");
}

TEST_F(GreatGuestFight, EmptyHealthGrantsALastStandAfterWhateverChangeIsUnderWay) {
  for (const bool isChanging : {false, true}) {
    SCOPED_TRACE(isChanging);
    Heroes({-6, 6});
    GreatGuest& guest = *Guest();
    // Either the fight has just begun, or a change from phase 1 to 2 is reserved and half a second
    // old when the blow falls.
    ASSERT_TRUE(RunUntil([&] { return isChanging ? guest.phaseSwapReserved() : Fight().IsPlaying(); }, 30));
    RunFor(isChanging ? 0.5f : 3);
    Kill(&guest);
    Kill(&guest);
    EXPECT_FALSE(guest.isDead);
    EXPECT_EQ(guest.IsInvalid(), !isChanging);
    // Both lists open with 1, so the phase number has not switched yet when he is struck. A
    // reserved phase 2 still gets its turn before phase 3.
    EXPECT_EQ(PhasesUntil(guest, GreatGuest::PHASE_03, 20), isChanging ? std::vector({1, 2, 3}) : std::vector({1, 3}));
    EXPECT_FALSE(guest.IsInvalid());
    EXPECT_EQ(guest.hpNow(), guest.hpHandler->hp_max());
    EXPECT_TRUE(guest.canTap);

    // Health is full again in phase 3, so it takes another kill. This one is final, and 25 seconds
    // bring no further hit.
    const size_t before = Hits().size();
    RunFor(3);
    Kill(&guest);
    EXPECT_TRUE(guest.isDead);
    RunFor(25);
    EXPECT_EQ(Hits().size(), before) << "its last look goes out with it";
    guest.GetNode().SetActive(false);
  }
}

TEST_F(GreatGuestFight, WhatAStunHasHeldUpIsNotCastInTheNextPhase) {
  Heroes({-6, 6});
  GreatGuest& guest = *Guest();
  PhasesUntil(guest, GreatGuest::PHASE_02, 40);
  RunFor(2.8f);
  // The stun lasts 2 seconds and the kill comes after 1, so the skill is still held up when he
  // falls.
  Afflict(&guest, StatusEffectType::Stun, 2);
  RunFor(1);
  Kill(&guest);
  PhasesUntil(guest, GreatGuest::PHASE_03, 20);
  RunFor(0.5f);
  EXPECT_THAT(Objects("monster_s4_boss006_auto_006"), SizeIs(1));
  EXPECT_THAT(Objects("monster_s4_boss006_auto_005"), IsEmpty());
}

TEST_F(GreatGuestFight, TheCameraComesBackFromTheBigEyeOnlyWithAVictory) {
  for (const bool wins : {true, false}) {
    Start("s4_006 heroes=hero_000 level=1 against=1");
    auto& guest = dynamic_cast<GreatGuest&>(*Fight().actors->Get_firstBoss());
    RunFor(3);
    Kill(&guest);
    PhasesUntil(guest, GreatGuest::PHASE_03, 10);
    RunFor(1);
    EXPECT_EQ(CameraMove(), "lastStand");
    EXPECT_TRUE(Shows("last") && !Shows("bar"));
    // The party is a single hero, so his death loses the fight.
    wins ? Kill(&guest) : Kill(Fight().actors->GetMainHeroes().front());
    RunFor(1);
    EXPECT_EQ(CameraMove(), wins ? "backToTheTable" : "intoTheEye");
  }
}

TEST_F(GreatGuestFight, ItsPanelHasALidOnItsHealthOnceNothingHelps) {
  Start("s4_006 heroes=hero_000 level=1 against=1");
  RunFor(1);
  EXPECT_TRUE(Shows("patience") && !Shows("bar/lid"));
  dynamic_cast<GreatGuest&>(*Fight().actors->Get_firstBoss()).EnterPhase04();
  RunFor(1);
  EXPECT_TRUE(!Shows("patience") && Shows("bar/lid"));
}

TEST_F(GreatGuestFight, AStunPutsTheGrowingLightOutButNotForGood) {
  Heroes({0, 7});
  GreatGuest& guest = *QuietGuest();
  guest.currentPhase = GreatGuest::PHASE_02;
  Perform(&guest, "monster_s4_boss006_auto_005");
  EXPECT_TRUE(guest.phase02ChargeReady);
  // The stuns fall at about 9 and 13 seconds. At 15 nobody has been hit and the phase cannot end;
  // the skill then finishes within 10 more, striking hero 0 at x 0 but not hero 1 at x 7.
  RunFor(9);
  Afflict(&guest, StatusEffectType::Stun, 2);
  RunFor(4);
  Afflict(&guest, StatusEffectType::Stun, 1);
  RunFor(2);
  EXPECT_THAT(Hits(), IsEmpty());
  EXPECT_FALSE(guest.CanExitPhase02());
  ASSERT_TRUE(RunUntil([&] { return guest.CanExitPhase02(); }, 10));
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0))) << "it had time for the middle of the table only";
  EXPECT_FALSE(guest.phase02ChargeReady);
}

TEST_F(GreatGuestFight, AChangeOfPhaseOrAStunTakesALightAwayUnused) {
  Heroes({0});
  for (const std::string_view skill : {"monster_s4_boss006_auto_001", "monster_s4_boss006_auto_005"}) {
    GreatGuest& guest = *QuietGuest();
    Perform(&guest, skill);
    RunFor(1.5f);
    // Without this check the empty lists further down would prove nothing.
    EXPECT_THAT(Objects("charge_"), Not(IsEmpty()));
    guest.EnterPhase03();
    RunFor(2);
    EXPECT_THAT(Objects("charge_"), IsEmpty());
    EXPECT_THAT(Objects(skill), IsEmpty());
    EXPECT_THAT(Hits(), IsEmpty());
    guest.GetNode().SetActive(false);
  }
}

TEST_F(GreatGuestFight, CallsYawnsFromBothEndsInTurn) {
  Heroes({0});
  GreatGuest& guest = *QuietGuest();
  std::vector<float> xs;
  for (const int round : {0, 0, 1}) {
    // Two calls in round 0 come from -8 and 8. Plain turns would give -8 for the third, but with
    // the loop count at 1 it comes from 8.
    guest.phaseLoopCount = round;
    Perform(&guest, "monster_s4_boss006_auto_000");
    RunFor(0.8f);
    const std::vector<Node*> minions = Objects("monster_s4_boss006MinionBig");
    ASSERT_THAT(minions, SizeIs(1));
    xs.push_back(minions.front()->WorldPosition().x);
    minions.front()->SetActive(false);
  }
  EXPECT_THAT(xs, Pointwise(FloatNear(1.5f), {-8, 8, 8}));
}

TEST_F(GreatGuestFight, NoMinionOutlivesItsPhase) {
  Heroes({-7});
  GreatGuest& guest = *QuietGuest();
  const std::vector<fight_actor*> minions{Monster("monster_s4_boss006MinionBig", 3),
                                          Monster("monster_s4_boss006MinionTentacle", 4),
                                          Monster("monster_s4_boss006MinionSmall", 7)};
  RunFor(1);
  for (const auto* minion : minions) EXPECT_FALSE(minion->isDead);
  // The reservation itself clears the table: the minions are dead one frame later, without waiting
  // for the phase number to change.
  guest.ReserveNextPhase(GreatGuest::PHASE_02);
  RunFrames(1);
  for (const auto* minion : minions) EXPECT_TRUE(minion->isDead);
}

TEST_F(GreatGuestFight, NobodyIsStruckByAMinionThatIsGone) {
  Heroes({3});
  for (const std::string_view minion : {"monster_s4_boss006MinionBig", "monster_s4_boss006MinionTentacle"}) {
    for (const bool dies : {false, true}) {
      SCOPED_TRACE(Concat(minion, dies ? " dies" : ""));
      // Hits pile up over the rounds, so the difference is compared. The round without a death
      // shows that the blow would have landed.
      const size_t before = Hits().size();
      fight_actor_animate* caster = Idle(Monster(minion, 3));
      Perform(caster, Concat(minion, "_auto_000"));
      RunFor(0.3f);
      if (dies) Kill(caster);
      RunFor(1);
      EXPECT_EQ(Hits().size() - before, dies ? 0u : 1u);
      caster->GetNode().SetActive(false);
    }
  }
}

TEST_F(GreatGuestFight, ARumbleBurstsWhereItMeetsACookOrWhenItsTimeIsUp) {
  Heroes({0});
  Monster("monster_s4_boss006MinionSmall", 4);
  ASSERT_TRUE(RunUntil([&] { return !Hits().empty(); }, 5));
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0)));
  RunFor(1);
  EXPECT_THAT(Objects("monster_s4_boss006MinionSmall"), IsEmpty());

  // Too near to walk, and not near enough to burst by itself.
  Monster("monster_s4_boss006MinionSmall", 0.5f);
  // No burst after 5 seconds but one by 11, so the time limit lies in between.
  RunFor(5);
  EXPECT_THAT(Hits(), SizeIs(1));
  RunFor(6);
  EXPECT_THAT(Hits(), SizeIs(2));
}

TEST_F(GreatGuestFight, SpiltSoupScaldsUntilTheTableIsWiped) {
  Heroes({3, -3});
  // The guest does nothing himself but has to be there, because his change of phase wipes the
  // soup.
  GreatGuest& guest = *QuietGuest();
  Perform(Idle(Monster("monster_s4_boss006MinionBig", 3)), "monster_s4_boss006MinionBig_auto_001");
  RunFor(3);
  EXPECT_THAT(Hits(), AllOf(Not(IsEmpty()), Each(HitOn(0))));
  guest.ReserveNextPhase(GreatGuest::PHASE_01);
  RunFor(1);
  const size_t before = Hits().size();
  RunFor(3);
  EXPECT_EQ(Hits().size(), before);
}
