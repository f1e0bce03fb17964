#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "arena/SkillArena.h"

class MissTopper : public SkillArena {
 protected:
  static constexpr std::string_view kSmallFan = "monster_epilogue_figureOtakuMelee";
  static constexpr std::string_view kDevotedFan = "monster_epilogue_otakuBigMelee";

  // She does nothing by herself, and no fans come.
  fight_actor_animate* StillTopper() {
    auto* topper = Idle(Monster("monster_epilogue_figure", 6));
    topper->control->PlayStatus(status::Idle_Fight);
    for (Node* door : Objects("figureOtakuSpawner")) door->SetActive(false);
    return topper;
  }
  fight_actor_animate* Fan(std::string_view id, float x) { return Monster(id, x, MonsterLayer::Minion_Small); }
  static std::vector<float> XsOf(std::string_view name) {
    std::vector<float> xs;
    for (const Node* object : Objects(name)) xs.push_back(object->WorldPosition().x);
    return xs;
  }
};

TEST_F(MissTopper, HerFansComeThroughTheWingsAgainAndAgain) {
  Heroes({0});
  Idle(Monster("monster_epilogue_figure", 6));
  RunFor(1.5f);
  EXPECT_THAT(Objects("figureOtaku"), SizeIs(1));  // only their door
  RunFor(3);
  EXPECT_THAT(Objects(kSmallFan), SizeIs(2));
  EXPECT_THAT(Objects("monster_epilogue_figureOtakuRange"), SizeIs(1));
  RunFor(19);
  EXPECT_THAT(Objects(kSmallFan), SizeIs(4));
}

TEST_F(MissTopper, AFanComesOutOfTheWingsBeforeTakingPictures) {
  Heroes({-8});
  const auto* fan = Fan("monster_epilogue_figureOtakuRange", -11);
  ASSERT_TRUE(RunUntil([this] { return !Hits().empty(); }, 5));
  EXPECT_GE(fan->Position().x, -10);
}

TEST_F(MissTopper, AFanInTheWingsStaysThereOnceThePartyIsBeaten) {
  Heroes({-8});
  const auto* fan = Fan("monster_epilogue_figureOtakuRange", -11);
  RunFrames(4);
  Fight().OnRefereeJudgedPlayerLose();
  RunFor(2);
  EXPECT_LT(fan->Position().x, -10);
}

TEST_F(MissTopper, ASmallFanStaysWhereItFellAndADevotedOneLeaves) {
  auto* small = Fan(kSmallFan, 2);
  auto* devoted = Fan(kDevotedFan, -2);
  RunFor(1);
  Kill(small);
  Kill(devoted);
  RunFor(4);
  EXPECT_TRUE(small->control->Is(status::Dying));
  EXPECT_TRUE(small->animation_helper()->IsPlayingAnimation("Corpse_Loop"));
  EXPECT_THAT(Fight().actors->GetAllMonsters(), ElementsAre(small));
  EXPECT_THAT(Objects(kDevotedFan), IsEmpty());
}

TEST_F(MissTopper, AFanWhoStaysLyingHoldsUpNoWave) {
  Start(engine::Concat("heroes=hero_000 monsters=", kSmallFan));
  ASSERT_TRUE(RunUntil([] { return !Objects(kSmallFan).empty(); }, 5));
  RunFor(1);
  Kill(Fight().actors->GetAllMonsters()[0]);
  EXPECT_TRUE(RunToVerdict(2));
}

TEST_F(MissTopper, TurnsEverySmallFanIntoADevotedOneAtItsPlace) {
  auto* topper = StillTopper();
  auto* fallen = Fan(kSmallFan, 2);
  auto* standing = Fan(kSmallFan, -4);
  auto* other = Idle(Fan("monster_000_small", -6));
  RunFor(1);
  Kill(fallen);
  RunFor(1);
  fallen->SetDirection(1);
  const float fell = fallen->Position().x, stood = standing->Position().x;

  Perform(topper, "monster_epilogue_figure_auto_000");
  EXPECT_THAT(Objects(kSmallFan), IsEmpty());
  EXPECT_THAT(XsOf(kDevotedFan), UnorderedElementsAre(fell, stood));
  RunFrames(1);
  const Actors left = Fight().actors->GetAllMonsters();
  EXPECT_THAT(left, SizeIs(4));
  for (auto* fan : left) {
    if (fan != topper && fan->Position().x == fell) EXPECT_EQ(fan->direction_x(), 1);
  }
  EXPECT_TRUE(fight_actor::IsAlive(other));
  EXPECT_THAT(Objects("monster_epilogue_figure_auto_000"), SizeIs(2));  // the two bows that are seen
}

TEST_F(MissTopper, ThrowsRosesUntilTheLastOneLandsInTime) {
  Heroes({0});
  auto* topper = StillTopper();
  Perform(topper, "monster_epilogue_figure_auto_001");
  RunFor(0.9f);
  EXPECT_THAT(Objects("auto_001_rose"), SizeIs(5));
  Afflict(topper, StatusEffectType::Stun, 1);
  RunFor(0.2f);
  EXPECT_THAT(Objects("auto_001_rose"), SizeIs(5));
  RunFor(1.5f);
  EXPECT_THAT(Objects("auto_001"), IsEmpty());
}

TEST_F(MissTopper, MeansEveryThirdCakeForSomebodyAndThrowsWhomItHitsAside) {
  auto* hero = Heroes({-9})[0];
  Perform(StillTopper(), "monster_epilogue_figure_auto_002");
  RunFor(2);
  EXPECT_THAT(Hits(), IsEmpty());
  RunFor(1.8f);
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0)));
  EXPECT_NEAR(hero->Position().x, -6, 0.1f);
  Place(hero, 9);  // the sixth has just been thrown
  RunFor(3);
  EXPECT_THAT(Hits(), SizeIs(1));
  EXPECT_THAT(Objects("auto_002"), IsEmpty());
}
