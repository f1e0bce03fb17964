#include <algorithm>
#include <set>

#include "Data/Characters/Character.h"
#include "Data/data.h"
#include "Scenes/fight/actors/s3/BurntCaramella.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "arena/SkillArena.h"

class BurntCaramella : public SkillArena {
 protected:
  using Boss = fight_actor_animate_character_monster_s3_bossCaramelBerserker;
  using SmallOrb = fight_actor_inanimate_s3_caramelOrbSmall;
  using BigOrb = fight_actor_inanimate_s3_caramelOrbBig;

  // She is awake, and decides nothing by herself.
  Boss* Berserker(float x) {
    auto* boss = static_cast<Boss*>(Idle(Monster("monster_s3_bossCaramelBerserker", x)));
    boss->control->CurrentStatus = status::Idle_Fight;
    return boss;
  }

  static std::string Skill(std::string_view number) { return Concat("monster_s3_bossCaramelBerserker_auto_", number); }
  static void Begin(Boss* boss, std::string_view number) {
    ASSERT_TRUE(boss->skill->CastSkill(boss->skill->GetSkill(Skill(number)), nullptr, true));
  }
  static bool MayCast(const Boss* boss, std::string_view number) {
    return boss->skill->GetSkill(Skill(number))->IsCastConditionMet();
  }

  template <class Kind>
  static std::vector<Kind*> Out() {
    std::vector<Kind*> out;
    for (const Node* object : Objects("object_s3_caramelOrb")) {
      if (auto* orb = object->Get<Kind>()) out.push_back(orb);
    }
    return out;
  }

  static float Share(const fight_actor_animate* actor) { return actor->hpNow() / actor->hpHandler->hp_max(); }
  // What the party guards.
  fight_actor_animate* Custard() {
    const auto* row = data::character().Find("object_s3_caramelDefenceArtifact");
    return static_cast<fight_actor_animate*>(Fight().actors->SpawnObject(
        row->prefab_character_fight(), fight_actor::InitializeData(), {0, 0, 0}, HeroLayer::DefenceObject));
  }
};

TEST_F(BurntCaramella, OthersOnlyTireHerAndSheComesBackWhole) {
  Heroes({-5});
  auto* boss = static_cast<Boss*>(Monster("monster_s3_bossCaramelBerserker", 6));
  ASSERT_TRUE(RunUntil([&] { return boss->skill->isSkillAnimationPlaying(); }, 10));
  Kill(boss);
  EXPECT_EQ(boss->hpNow(), 1);
  RunFrames(2);
  EXPECT_TRUE(boss->control->Is({"Exhausted"}));
  EXPECT_FALSE(boss->skill->isSkillAnimationPlaying());

  RunFor(boss->exhaustTime() + boss->recoverTime() / 2);
  EXPECT_NEAR(Share(boss), 0.5f, 0.02f);
  RunFor(boss->recoverTime() / 2 + 0.1f);
  EXPECT_FLOAT_EQ(Share(boss), 1);
  EXPECT_FALSE(boss->isExhausted);

  boss->Suicide();
  Kill(boss);
  EXPECT_TRUE(boss->isDead);
  EXPECT_FALSE(boss->isExhausted);
}

// Her leap and her charge settle on a spot before they come: whoever walks away then is spared.
TEST_F(BurntCaramella, ALeapOrChargeThatWasSeenComingCanBeEscaped) {
  auto* hero = Heroes({-2})[0];
  for (const std::string_view number : {"004", "005"}) {
    for (const bool stepsAway : {false, true}) {
      SCOPED_TRACE(Concat(number, stepsAway ? ", steps away" : ", stays"));
      Place(hero, -2);
      Boss* boss = Berserker(6);
      const size_t before = Hits().size();
      Begin(boss, number);
      ASSERT_TRUE(RunUntil([&] { return !Objects("warnarea").empty(); }, 4));
      if (stepsAway) Place(hero, -7.5f);
      RunFor(3);
      EXPECT_EQ(Hits().size() - before, stepsAway ? 0u : 1u);
      boss->GetNode().SetActive(false);
    }
  }
}

TEST_F(BurntCaramella, AShortChargeIsDrawnOutUntilTheFloorEnds) {
  struct {
    float boss, hero, end;
  } const cases[] = {{6, -4, -4}, {6, 4, 0}, {-7, -9, -7.7f}, {-7, -6, -1}};
  auto* hero = Heroes({0})[0];
  for (const auto& [from, target, end] : cases) {
    SCOPED_TRACE(Concat("from ", from, " at ", target));
    Place(hero, target);
    Boss* boss = Berserker(from);
    Begin(boss, "005");
    RunFor(2.85f);
    EXPECT_NEAR(X(boss), end, 0.4f);
    boss->GetNode().SetActive(false);
    RunFor(1);  // until the hero lies still
  }
}

TEST_F(BurntCaramella, SheAppearsAtTheFarEnd) {
  Heroes({0});
  for (const float x : {6, -6}) {
    Boss* boss = Berserker(x);
    Begin(boss, "006");
    RunFor(2);
    EXPECT_NEAR(X(boss), x > 0 ? -8 : 8, 0.5f);
    boss->GetNode().SetActive(false);
  }
}

TEST_F(BurntCaramella, HerHairRisesOnlyWhileSheHasTheStrengthAndIsGoneAfterOneLash) {
  Heroes({0});
  Boss* boss = Berserker(6);
  for (const bool tired : {true, false}) {
    Begin(boss, "003");
    RunFor(1);
    boss->isExhausted = tired;
    RunFor(1.5f);
    EXPECT_EQ(Objects("object_s3_caramelHair").empty(), tired);
    boss->isExhausted = false;
  }
  RunFor(4);
  EXPECT_THAT(Objects("object_s3_caramelHair"), IsEmpty());
  EXPECT_THAT(Hits(), SizeIs(4));
}

TEST_F(BurntCaramella, TwoSmallOrbsMergeIntoABigOneAndTheRoundBeginsAnew) {
  Heroes({-5});
  Custard();
  Boss* boss = Berserker(6);
  for (int round = 0; round < 2; ++round) {
    for (const Vec2 place : {Vec2{-5, 3}, Vec2{0, 5}}) {
      EXPECT_TRUE(MayCast(boss, "000"));
      EXPECT_FALSE(MayCast(boss, "001"));
      Begin(boss, "000");
      RunFor(3.5f);
      EXPECT_TRUE(std::ranges::any_of(Out<SmallOrb>(), [&](auto* orb) { return Vec2(orb->Position()) == place; }));
    }
    EXPECT_FALSE(MayCast(boss, "000"));
    EXPECT_TRUE(MayCast(boss, "001"));
    Begin(boss, "001");
    RunFor(3);
    EXPECT_THAT(Out<SmallOrb>(), IsEmpty());
    EXPECT_THAT(Out<BigOrb>(), SizeIs(1));
    RunFor(6);
    EXPECT_THAT(Out<BigOrb>(), IsEmpty());
  }
}

// They go when she does; one that is merging is left to it.
TEST_F(BurntCaramella, HerSmallOrbsGoWithHerButForThoseThatMerge) {
  Heroes({-5});
  Boss* boss = Berserker(6);
  for (int orbs = 0; orbs < 2; ++orbs) {
    Begin(boss, "000");
    RunFor(2);
  }
  Out<SmallOrb>()[0]->control->PlayStatus(status::Merging, Vec2(0, 5));
  boss->Suicide();
  EXPECT_THAT(Out<SmallOrb>(), SizeIs(1));
  RunFor(3);
  EXPECT_THAT(Out<SmallOrb>(), IsEmpty());
}

TEST_F(BurntCaramella, ASmallOrbShootsAtEachHeroAndInBetweenAtTheCustard) {
  Start("heroes=hero_000,hero_001,hero_002");
  const Actors party = Fight().actors->GetMainHeroes();
  fight_actor_animate* custard = Custard();
  Berserker(6);
  for (auto* hero : party) Idle(hero);
  const auto* row = data::character().Find("object_s3_caramelOrbSmall");
  auto* orb =
      Fight().actors->SpawnObject(row->prefab_character_fight(), SmallOrb::InitData(nullptr, {0, 5, 0}), {0, 5, 0});

  std::vector<const fight_actor*> targets;
  const auto Shoot = [&] {
    Perform(orb, "object_s3_caramelOrbSmall_auto_000");
    for (const Node* shot : Objects("object_s3_caramelOrbSmall_auto_000_drop")) {
      targets.push_back(shot->Get<fight_actorcomp_control_skill>()->target_actor_first());
      shot->Get<fight_actorcomp_control_skill>()->End();
    }
  };
  for (int shots = 0; shots < 7; ++shots) Shoot();
  EXPECT_THAT(targets, ElementsAre(party[0], custard, party[1], custard, party[2], custard, party[0]));
}

TEST_F(BurntCaramella, TheBigOrbSpendsAllItsShotsHoweverLongTheFramesAre) {
  struct {
    float step, duration;
    int shots;
  } const cases[] = {{1 / 64.0f, 2.05f, 5}, {1, 2, 5}, {1 / 64.0f, 0, 5}, {1 / 64.0f, 1, 0}};
  for (const auto& [frame, duration, shots] : cases) {
    SCOPED_TRACE(Concat(shots, " shots in ", duration, " s, frames of ", frame, " s"));
    step = frame;
    Start();
    Custard();
    Cast("object_s3_caramelOrbBig_auto_000_attacktarget",
         Concat(R"("projectilePrefab": "prefabs/scenes/fight/skill/skillobjects/object/s3/caramelOrbSmall/)",
                R"(object_s3_caramelOrbSmall_auto_000_drop", "beginDelayField": 1, "hitCountField": )", shots,
                R"(, "durationField": )", duration),
         {.base = "caster", .at = {0, 5}});
    std::set<std::pair<const Node*, uint32_t>> seen;
    for (float time = 0; time < 8; time += frame) {
      RunFrames(1);
      for (const Node* shot : Objects("auto_000_drop")) seen.emplace(shot, shot->UseNumber());
    }
    EXPECT_THAT(seen, SizeIs(shots));
    EXPECT_THAT(Objects(), IsEmpty());
  }
}
