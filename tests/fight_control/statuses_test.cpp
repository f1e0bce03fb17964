/*
 * Checks two further kinds of control: one described by a table of statuses, and a behaviour tree
 * that removes its own actor. The table belongs to the trap defined here, which moves from row to
 * row by itself and casts when armed. The tree is spawned twice to show that its variables start
 * afresh.
 */
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/StatusControl.h"
#include "Scenes/fight/control/trees/BehaviorTree.h"
#include "fight_control/ControlArena.h"

class SpringingTrap : public StatusControl {
 public:
  FIELDS(StatusControl);
  static constexpr Status Rising{"Rising"}, Armed{"Armed"};

 private:
  Rows Statuses() const override {
    // Each row names what follows it: Rising plays once and leads to Armed, Armed loops until a
    // cast begins, and the cast leads back to Rising.
    static constexpr Row rows[] = {{Rising, kOnce, Armed, "Awake"}, {Armed, kLoop, {}, "Idle_Fight"}, CastRow(Rising)};
    return rows;
  }
  void OnEnabled() override { PlayStatus(Rising); }
  void OnUpdate(float step) override {
    StatusControl::OnUpdate(step);
    if (Is(Armed)) TryCast(SkillType::Default);
  }
};
REGISTER_CLASS(SpringingTrap);

namespace statuses_test {

using Statuses = ControlArena;

TEST_F(Statuses, AControlAnswersOnlyItsRowsAndEachLeadsToTheNext) {
  Heroes({0});
  fight_actor* trap = Spawn("arena/trap", 1);
  // The table has no row for Stunned, so the request is refused.
  EXPECT_FALSE(trap->control->PlayStatus(status::Stunned));
  for (const Status next : {SpringingTrap::Rising, status::CastSkill, SpringingTrap::Rising, SpringingTrap::Armed}) {
    ASSERT_TRUE(RunUntilStatus(trap, next)) << next.name;
  }
  EXPECT_EQ(Hits().size(), 1u);
}

TEST_F(Statuses, ATreeMayPutItsOwnActorAwayAndStartsAfreshInTheNextUse) {
  fight_actor* caller = Dummy(-3);
  for (int use = 0; use < 2; ++use) {
    fight_actor_animate* healer =
        Fight().actors->SpawnMonster(Template::Load("arena/healer"), caller, {3, 0, 0}, MonsterLayer::Stage);
    const BehaviorTree& tree = *healer->GetNode().Get<BehaviorTree>();
    // The variable reads kStep once the tree has run, so finding -1 again in the second use proves
    // the reset.
    EXPECT_EQ(tree.GetVariable("step"), -1);
    healer->hpHandler->hp_now /= 2;

    ASSERT_TRUE(RunUntilStatus(healer, status::GotoOpponent));
    ASSERT_TRUE(RunUntilStatus(healer, status::Idle_Fight));
    EXPECT_LT(XOf(healer), -1.5f);
    EXPECT_EQ(tree.GetVariable("step"), kStep);
    const int arrived = frame;
    ASSERT_TRUE(RunUntil([&] { return !healer->GetNode().IsActive(); }, 5));
    // Counted in frames, the healer stays 2 seconds after arriving before it puts itself away.
    EXPECT_NEAR((frame - arrived) * kStep, 2, 0.05f);
    EXPECT_EQ(StatusOf(healer), "Dead");
  }
}

}  // namespace statuses_test
