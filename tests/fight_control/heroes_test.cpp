/*
 * Runs heroes in a simulated arena and checks whom they turn to, when a blow is broken off, where
 * they walk and what their active skill does. Each test sets out heroes and dummies, advances the
 * fight by frames or seconds, and then reads the hero's control, skill or animation. Orders take
 * effect as frames run, so the number of frames between an order and its check is part of what is
 * tested. Tests with several cases call Start again to give each case a fresh fight.
 */
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "User/Growth/GlobalStat.h"
#include "fight_control/ControlArena.h"

namespace heroes_test {

using HeroControl = ControlArena;

TEST_F(HeroControl, TurnsToWhoeverIsNearestUnlessATargetIsImposed) {
  fight_actor_animate* far = Dummy(9);
  fight_actorcomp_control& hero = *Hero("hero_000", -9)->control;
  RunFrames(2);
  EXPECT_EQ(hero.GetCurrentGotoTarget(), far);
  // The hero at -9 begins 18 away from the first dummy but only 12 from this one, so its goto
  // target must change within 0.15 seconds.
  fight_actor_animate* near = Dummy(3);
  RunFor(0.15f);
  EXPECT_EQ(hero.GetCurrentGotoTarget(), near);
  EXPECT_EQ(hero.GetCurrentAttackTarget(), nullptr);

  hero.SetOpponentManually(far, true, true);
  RunFor(0.5f);
  EXPECT_EQ(hero.GetCurrentAttackTarget(), far);
  // Once the imposed target is dead, the choice falls back to the nearest dummy and the attack
  // target is cleared.
  far->Suicide();
  RunFrames(2);
  EXPECT_EQ(hero.GetCurrentGotoTarget(), near);
  EXPECT_EQ(hero.GetCurrentAttackTarget(), nullptr);
}

TEST_F(HeroControl, OnlyAnotherTargetBreaksOffABlow) {
  fight_actor_animate *one = Dummy(1), *other = Dummy(-1);
  fight_actor* hero = Hero("hero_000", 0);
  hero->control->SetOpponentManually(one, true, true);
  ASSERT_TRUE(RunUntilStatus(hero, status::CastSkill));
  // Imposing the target that is already being struck must leave the blow running. No frame runs
  // before the checks, so the break caused by the other target has to be immediate.
  hero->control->SetOpponentManually(one, true, true);
  EXPECT_TRUE(hero->skill->isSkillAnimationPlaying());
  hero->control->SetOpponentManually(other, true, true);
  EXPECT_FALSE(hero->skill->isSkillAnimationPlaying());
}

TEST_F(HeroControl, ArrivesWhereItIsSentAlsoAtTheEdgeAndInLongFrames) {
  const struct {
    float to, step, slack;
  } cases[] = {{4, kStep, 0.1f}, {-4, 0.1f, 0.5f}, {10, kStep, 1}, {-30, kStep, 1}};
  for (const auto& given : cases) {
    Start();
    step = given.step;
    const fight_actor* hero = Hero("hero_000", 0);
    Tap(given.to);
    ASSERT_TRUE(RunUntilStatus(hero, status::GotoTap));
    ASSERT_TRUE(RunUntilStatus(hero, status::Idle_Fight, 5)) << "sent to " << given.to;
    // The play area ends at -10, so the order to go to -30 has to end there. The slack is wider
    // for the 0.1 second frames and for the two targets at the edges.
    EXPECT_NEAR(XOf(hero), std::max(given.to, -10.0f), given.slack);
    EXPECT_FALSE(Fight().input->heroActionInfoHolder->shouldHeroMoveToDestination(hero));
  }
}

TEST_F(HeroControl, AnOrderedSkillBreaksOffItsBlowAndIsPlayedOutBeforeItWalks) {
  Dummy(1);
  auto* hero = Hero("hero_000", 0);
  ASSERT_TRUE(RunUntilStatus(hero, status::CastSkill));
  // The flag is a request: one frame must take it up and clear it, even in the middle of a blow.
  hero->CastActiveSkill = true;
  RunFrames(1);
  EXPECT_FALSE(hero->CastActiveSkill);
  Tap(-5);
  RunFrames(5);
  EXPECT_EQ(hero->skill->currentTimelineSkill(), hero->skill->active_skill);
  EXPECT_TRUE(RunUntilStatus(hero, status::GotoTap));
}

TEST_F(HeroControl, WithTheHeirloomOnlyAnActiveSkillSpursTheWholePartyOn) {
  const auto data = DataFor("heroes=hero_000,hero_001");
  const auto stats = std::make_shared<UserData::GlobalStat::StatDictionary>();
  stats->amounts["collection_s4_02_001.global.defaultAttackDamageBuff"] = 0.5f;
  stats->amounts["collection_s4_02_001.global.duration"] = 5;
  data->statDic = stats;
  Open(data).beginFight();
  const Actors party = Fight().actors->GetMainHeroes();
  const auto isSpurred = [](auto* hero) { return hero->Has(StatusEffectType::S4Collection_02_001_Buff); };
  Dummy(3);
  RunFor(2);
  // Two seconds of ordinary fighting give nobody the buff; one hero's active skill then gives it
  // to both.
  EXPECT_EQ(std::ranges::count_if(party, isSpurred), 0);
  party[0]->AsHero()->CastActiveSkill = true;
  RunFrames(1);
  EXPECT_EQ(std::ranges::count_if(party, isSpurred), 2);
}

TEST_F(HeroControl, AMandrakeRunsToAndFroThroughItsMonsterAlsoAtTheEdgeUntilItsTimeIsUp) {
  for (const float monsterX : {3.0f, 9.6f, 11.5f}) {
    Start();
    fight_actor* monster = Dummy(monsterX);
    monster->physics->snapInsidePlayAreaX = false;  // some bosses stand beyond the edge
    Place(monster, monsterX);
    auto* hero = Hero("hero_002", monsterX - 4);
    RunFor(1);
    hero->ActiveSkillTargetPos = {monsterX - 2, 0, 0};
    hero->CastActiveSkill = true;
    ASSERT_TRUE(RunUntil([&] { return Fight().actors->GetHeroesCount(HeroLayer::Minion) > 0; }, 3));

    const fight_actor* mandrake = Fight().actors->GetHeroesOfLayer(HeroLayer::Minion)[0];
    int crossings = 0;
    bool wasLeft = true;
    const auto watch = [&] {
      // The turning line is capped because the mandrake stays inside the play area. For a monster
      // at 11.5 it lies at 9.4, for one at 3 at 2.8.
      const bool isLeft = XOf(mandrake) < std::min(monsterX, 9.6f) - 0.2f;
      // std::exchange returns the previous side while storing the new one, so each change of side
      // adds one.
      crossings += isLeft != std::exchange(wasLeft, isLeft);
      return mandrake->isDead;
    };
    EXPECT_TRUE(RunUntil(watch, 30));
    EXPECT_GE(crossings, 3) << monsterX;
  }
}

TEST_F(HeroControl, CheersWhenTheFightIsWonEvenIfStunned) {
  auto* hero = Hero("hero_000", 0);
  // The stun would last 60 seconds, so within the 4 seconds of waiting only the victory can have
  // ended it.
  Afflict(hero, StatusEffectType::Stun, 60);
  ASSERT_TRUE(RunUntilStatus(hero, status::Stunned));
  Fight().OnRefereeJudgedPlayerWin(false);
  EXPECT_TRUE(RunUntil([&] { return hero->animation_helper()->IsPlayingAnimation("Emotion_Victory_Loop"); }, 4));
  EXPECT_FALSE(hero->isStunned);
}

}  // namespace heroes_test
