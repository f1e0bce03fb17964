/*
 * Lets shore monsters use their skills on placed heroes and checks who is hit, in which order, and
 * that nothing stays behind. Those other than the tower are held idle, so that they do just what
 * the test asks for.
 */
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "arena/SkillArena.h"

class Shore : public SkillArena {};

TEST_F(Shore, BarnacleMumsChildrenHopOutToBothSides) {
  auto* mum = Idle(Monster("monster_s4_barnacleMom", 2));
  RunFrames(2);
  Kill(mum);
  RunFrames(1);
  const std::vector<Node*> children = Objects("monster_s4_mudskipper");
  ASSERT_THAT(children, SizeIs(4));
  for (Node* child : children) Idle(child->Get<fight_actor_animate>());
  RunFor(1.5f);
  for (size_t i = 0; i < children.size(); ++i) {
    const float way = children[i]->WorldPosition().x - 2;
    // Even children go left and odd ones right: the first at x 1.2 has a way of -0.8, which counts
    // as 0.8.
    EXPECT_GE(i % 2 == 0 ? -way : way, 0.6f) << i;
    EXPECT_NEAR(children[i]->WorldPosition().y, 0, 0.01f);
  }
}

TEST_F(Shore, AMudPieAlsoReachesWhoeverStandsWhereItIsThrown) {
  for (const float heroAt : {-3.0f, 4.0f}) {
    SCOPED_TRACE(heroAt);
    const size_t before = Hits().size();
    Heroes({heroAt});
    auto* thrower = Idle(Monster("monster_s4_mudskipper", 4));
    Perform(thrower, "monster_s4_mudskipper_default_000");
    RunFor(3);
    EXPECT_EQ(Hits().size() - before, 1u);
    EXPECT_THAT(Objects("mudskipper_default_000"), IsEmpty());
    // Put away so that the next round has one hero and one thrower again.
    for (auto* hero : Fight().actors->GetMainHeroes()) hero->GetNode().SetActive(false);
    thrower->GetNode().SetActive(false);
  }
}

TEST_F(Shore, ASpikeOfBillsGoesThroughEverybodyAndTwiceThroughItsTarget) {
  Heroes({-6, 2, -2});
  Perform(Idle(Monster("monster_s4_bigRange", 6)), "monster_s4_bigRange_default_000");
  RunFor(4);
  // Flying left from 6, it meets x 2, then -2, then -6. The nearest hero is the target and takes
  // two hits.
  EXPECT_THAT(Hits(), ElementsAre(HitOn(1), HitOn(1), HitOn(2), HitOn(0)));
  EXPECT_THAT(Objects("bigRange_default_000"), IsEmpty());
}

TEST_F(Shore, TheTowerChargesThoseAtItsFootAndOneMoreUntilItIsBrokenOff) {
  Heroes({5, -6});
  auto* tower = Monster("monster_s4_tower", 6);
  // Sets the fighting state instead of performing a skill, so the tower begins by itself.
  tower->control->PlayStatus(status::Idle_Fight);
  ASSERT_TRUE(RunUntil([&] { return tower->skill->isSkillAnimationPlaying(); }, 5));
  RunFor(2.5f);
  const auto atItsFoot = std::ranges::count_if(Hits(), [](const Hit& hit) { return hit.hero == 0; });
  EXPECT_GE(atItsFoot, 3);
  const size_t before = Hits().size();
  EXPECT_GE(before, 6u);
  tower->skill->CancelSkill(true);
  RunFor(1);
  EXPECT_EQ(Hits().size(), before);
  EXPECT_THAT(Objects("tower_default_000_"), IsEmpty());
}
