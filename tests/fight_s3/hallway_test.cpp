#include "Scenes/fight/actors/s3/Hallway.h"

#include "Data/data.h"
#include "Engine/Sound/SoundSource.h"
#include "Scenes/fight/actors/s3/Rhythm.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "arena/SkillArena.h"

class Hallway : public SkillArena {
 protected:
  // The shipped floor without a party, on the arena's ground.
  void Enter(std::string_view floorstyle) {
    Start();  // the tables
    const auto& shipped = *data::floorstyle().Get_element(floorstyle);
    floor.waves = shipped.waves;
    floor.preload_object_codes = shipped.preload_object_codes;
    Start();
  }

  fight_actor_animate* Find(std::string_view id) { return Fight().actors->FindMonsterActor(id); }
  static float RightEdge() { return PlayArea().XMax(); }
  static bool IsAsleep(const fight_actor* actor) { return actor->control->Is(status::Sleep); }
};

TEST_F(Hallway, ItScrollsFromBlockToBlockAndEndsAtItsLady) {
  Enter("s3_003");
  auto *second = Find("monster_s3_hallwayBlockB"), *last = Find("monster_s3_hallwayBlockC");
  auto* farGhost = Find("monster_s3_smallGhostChair");
  RunFor(0.25f);
  EXPECT_EQ(PlayArea().x, -10) << "it sets out before its ghosts have woken";
  RunFor(12);
  EXPECT_NEAR(RightEdge(), 18, 0.05f);
  EXPECT_TRUE(fight_actor::IsInvalid(second));
  EXPECT_TRUE(IsAsleep(farGhost));

  Kill(Find("monster_s3_hallwayBlockA"));
  RunFor(12);
  EXPECT_NEAR(RightEdge(), 34, 0.05f);
  EXPECT_FALSE(fight_actor::IsInvalid(second));
  EXPECT_FALSE(IsAsleep(farGhost));

  Kill(second);
  RunFor(12);
  EXPECT_EQ(Find("monster_s3_chili"), nullptr);
  Kill(last);
  RunFor(3);
  ASSERT_NE(Find("monster_s3_chili"), nullptr);
  EXPECT_NEAR(RightEdge(), 50, 0.05f);
}

TEST_F(Hallway, InTheWeeklyOneWhoeverWasWokenMustFallFirst) {
  Enter("weeklyBossS3_006");
  RunFor(12);
  Kill(Find("monster_s3_hallwayBlockAWeekly"));
  RunFor(6);
  EXPECT_NEAR(RightEdge(), 18, 0.05f);
  for (auto* ghost : Fight().actors->GetMonstersAliveOfLayer(MonsterLayer::Minion_Small | MonsterLayer::Minion_Big)) {
    if (!IsAsleep(ghost)) Kill(ghost);
  }
  RunFor(12);
  EXPECT_NEAR(RightEdge(), 34, 0.05f);
}

TEST_F(Hallway, AGhostTakesAShareFromWhoeverHasFallenBehindIt) {
  const auto heroes = Heroes({-9, 0, 5});
  Place(Caster(), 0);
  Cast("object_s3_hallwayGhost_default_000", R"("areaField": 2, "damageRateField": 0.1)");
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0), HitOn(1)));
  EXPECT_FLOAT_EQ(Hits().at(0).raw, heroes[0]->hpHandler->hp_max() * 0.1f);
}

TEST_F(Hallway, TheRainDropsOneGhostLessThanItHasTurns) {
  Heroes({-9, 0, 9});
  Cast("monster_s3_chili_auto_000_spawnGhost",
       R"("spawnCountField": 3, "roundCountField": 2, "spawnTermField": 1, "ghostDamageDelayField": 0.5)");
  RunFor(12);
  // Three bites each, and each column once in the first round.
  EXPECT_THAT(Hits(), SizeIs(15));
  EXPECT_THAT(Hits(), Each(Field(&Hit::raw, FloatNear(Hits()[0].raw, 1e-3f))));
  for (int hero = 0; hero < 3; ++hero) {
    EXPECT_EQ(std::count_if(Hits().begin(), Hits().begin() + 9, [&](const Hit& hit) { return hit.hero == hero; }), 3);
  }
  EXPECT_THAT(Objects(), IsEmpty());
}

TEST_F(Hallway, ADecoyDrawsHerAttacks) {
  const auto heroes = Heroes({-9, -3});
  auto* lady = Idle(Monster("monster_s3_chili", 0));
  lady->control->PlayStatus(status::Idle_Fight);
  constexpr auto kTaunt = StatusEffectType::Taunt;
  lady->AddStatusEffect(heroes[0], heroes[0], kTaunt, {kTaunt, StatusEffectAccumulateType::Overwrite, 3}, false);
  EXPECT_EQ(lady->control->GetCurrentAttackTarget(), heroes[0]);
}

TEST_F(Hallway, HerCallBringsFourChairsAndDropsOneChandelierWhateverItsCooldown) {
  Heroes({-9, 9});
  auto* lady = Idle(Monster("monster_s3_chili", 0));
  lady->control->PlayStatus(status::Idle_Fight);
  RunFor(0.5f);
  Perform(lady, "monster_s3_chili_auto_002");
  RunFor(2);
  EXPECT_THAT(Objects("bossSmallGhostChair"), SizeIs(4));
  for (Node* chair : Objects("bossSmallGhostChair")) chair->SetActive(false);
  EXPECT_THAT(Hits(), IsEmpty());
  RunFor(6);
  EXPECT_THAT(Hits(), SizeIs(1));
}

TEST_F(Hallway, APauseStopsTheMusicAndItsBeat) {
  Enter("s3_003");
  const auto& music = fight_actor_inanimate_s3_rythmmanager::Get_Instance()->bgmSource;
  RunFor(1);
  ASSERT_TRUE(music->IsPlaying());
  Fight().OnClick_Pause();
  const float heard = music->Time();
  RunFor(2);
  EXPECT_FLOAT_EQ(music->Time(), heard);
  Fight().OnClick_Resume();
  RunFor(1);
  EXPECT_GT(music->Time(), heard);
}
