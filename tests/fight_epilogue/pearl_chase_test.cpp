#include "Data/data.h"
#include "Scenes/fight/actors/epilogue/PearlChase.h"
#include "arena/SkillArena.h"

class PearlChase : public SkillArena {
 protected:
  using Hunt = fight_actor_inanimate_epilogue_pearlSpawner;
  using Pearl = fight_actor_animate_character_monster_epilogue_pearl;

  PearlChase() { floor.prefab_background_path = "prefabs/scenes/fight/floorstyle/epilogue_sub_003"; }

  Pearl* Runaway(float x) { return dynamic_cast<Pearl*>(Monster("monster_epilogue_pearl", x)); }
  static std::vector<Node*> Pickups() { return Objects("object_epilogue_pearlpickup"); }
  int Runaways() { return Fight().actors->GetMonstersAliveCount(MonsterLayer::Minion_Small); }
};

TEST_F(PearlChase, ABeatenRunawayLeavesAPearlThatOneHeroPicksUp) {
  Heroes({-3, -3.2f});
  Hunt* hunt = Hunt::Get_Instance();
  for (const float x : {-3.0f, 4.0f}) {
    Pearl* pearl = Runaway(x);
    RunFrames(1);
    Kill(pearl);
  }
  ASSERT_TRUE(RunUntil([&] { return hunt->currentPearlPickupCount > 0; }, 3));
  RunFor(0.5f);
  EXPECT_EQ(hunt->currentPearlPickupCount, 1);
  EXPECT_THAT(Pickups(), SizeIs(1)) << "nobody has come for the other one";
  RunFor(13);
  EXPECT_THAT(Pickups(), IsEmpty());
  EXPECT_EQ(hunt->currentPearlPickupCount, 1);
}

TEST_F(PearlChase, OneThatGetsAwayLeavesNothing) {
  Heroes({-7});
  Pearl* pearl = Runaway(3);
  ASSERT_TRUE(RunUntil([&] { return pearl->Position().x > 8; }, 20));
  EXPECT_TRUE(pearl->IsInvalid());
  EXPECT_FALSE(pearl->isDead);
  ASSERT_TRUE(RunUntil([&] { return pearl->isDead; }, 20));
  EXPECT_GT(pearl->Position().x, 16);
  RunFor(2);
  EXPECT_THAT(Pickups(), IsEmpty());
}

TEST_F(PearlChase, ComesOneForEachTermHoweverLongAFrameIs) {
  Heroes({-7});
  Hunt* hunt = Hunt::Get_Instance();
  RunFrames(1);
  EXPECT_EQ(Runaways(), 0);
  RunFrames(1);
  EXPECT_EQ(Runaways(), 1);
  hunt->spawnTermCount = 2.5f * hunt->pearlSpawnTerm();
  RunFrames(1);
  EXPECT_EQ(Runaways(), 3);
}

TEST_F(PearlChase, EnoughPearlsWinAlsoInTheLastMoment) {
  for (const bool enough : {true, false}) {
    verdicts.clear();
    Open(DataFor("epilogue_sub_003"));
    Heroes({-7});
    ASSERT_TRUE(RunUntil([this] { return Fight().IsPlaying(); }, 10));
    Hunt* hunt = Hunt::Get_Instance();
    hunt->currentTimeCount = hunt->timeLimit();
    if (enough) hunt->currentPearlPickupCount = static_cast<int>(hunt->pearlPickupCountObjective());
    RunFrames(3);
    EXPECT_EQ(verdicts, std::vector{enough});
  }
}
