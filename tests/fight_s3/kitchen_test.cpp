#include "Scenes/fight/actors/s3/Kitchen.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "arena/SkillArena.h"

using Belt = fight_actor_inanimate_s3_005stagecontrol;

class Kitchen : public SkillArena {
 protected:
  fight_actor_animate_character_monster* Mallet(char which) {
    return Fight().actors->FindMonsterActor(Concat("monster_s3_005hammer", std::string(1, which)));
  }

  int Count(std::string_view id) {
    int count = 0;
    for (auto* monster : Fight().actors->GetAllMonstersAlive()) count += monster->AsMonster()->characterCode == id;
    return count;
  }

  Rect Field() { return Fight().play_area_rect(); }
};

TEST_F(Kitchen, ABrokenMalletBringsItsDoughsEarlyAndTheNextMalletEndsTheField) {
  Start("s3_005");
  Heroes({-7});
  ASSERT_TRUE(RunUntil([] { return Belt::IfThere()->GetScrolledTime() >= 12; }, 13));
  EXPECT_NEAR(Field().XMax(), Mallet('A')->Position().x, 0.05f);
  EXPECT_EQ(Count("monster_s3_doughBig"), 0);

  Kill(Mallet('A'));
  RunFor(0.1f);
  EXPECT_EQ(Count("monster_s3_doughBig"), 1);
  EXPECT_FLOAT_EQ(Field().XMax(), 8);
  RunFor(4.7f);
  EXPECT_EQ(Count("monster_s3_doughBig"), 1);
  RunFor(0.3f);
  EXPECT_EQ(Count("monster_s3_doughBig"), 2);

  Kill(Mallet('B'));
  RunFor(1);
  Kill(Mallet('C'));
  RunFor(0.5f);
  EXPECT_EQ(verdicts, std::vector{true});
}

TEST_F(Kitchen, AMalletThatIsMissingDoesNotCountAsBroken) {
  floor.prefab_background_path = "prefabs/scenes/fight/floorstyle/s3_005";
  floor.preload_object_codes = {"object_s3_005stagecontrol"};
  floor.waves.emplace_back().patterns = {{.clear_condition = ClearCondition::Manual}};
  Heroes({0});
  RunFor(2);
  EXPECT_TRUE(log.Has("The belt carries no monster_s3_005hammer"));
  EXPECT_TRUE(verdicts.empty());
}

TEST_F(Kitchen, TheMachinesWorkOnTheirStretchOfTheBeltAndStandStillInAPause) {
  Start("s3_005");
  Heroes({-7});
  const auto AtWork = [] {
    int count = 0;
    for (const Node* press : Objects("object_s3_005press"))
      count += press->Get<fight_actor>()->actor_variables.Get(activated);
    return count;
  };
  const auto RunTo = [this](float length) {
    return RunUntil([length] { return Belt::IfThere()->GetScrolledLength() >= length; }, 60);
  };
  for (const auto& [length, presses] : {std::pair{9.5f, 0}, {9.7f, 3}, {10.9f, 6}, {21.7f, 3}, {22.9f, 0}}) {
    ASSERT_TRUE(RunTo(length));
    EXPECT_EQ(AtWork(), presses) << length;
  }

  const float length = Belt::IfThere()->GetScrolledLength(), mallet = Mallet('B')->Position().x;
  Fight().OnClick_Pause();
  RunFor(2);
  EXPECT_EQ(Belt::IfThere()->GetScrolledLength(), length);
  EXPECT_EQ(Mallet('B')->Position().x, mallet);
}

TEST_F(Kitchen, AMalletSweepsAsideWhoHasRoomAndFlattensWhoHasNone) {
  for (const auto& [mallet, hero, isFlattened] : {std::tuple{2.0f, 1.5f, false}, {-7.2f, -7.8f, true}}) {
    Start("s3_005");
    auto* victim = Heroes({hero})[0];
    auto* pounding = Idle(Mallet('A'));
    Place(pounding, mallet);
    pounding->skill->CastSkill(pounding->skill->GetSkill("monster_s3_005hammerA_default_000"), nullptr, true);
    RunFor(2);
    const float enough = victim->hpHandler->hp_max();
    const bool wasFlattened = std::ranges::any_of(Hits(), [&](const Hit& hit) { return hit.raw > enough; });
    EXPECT_EQ(wasFlattened, isFlattened) << mallet;
  }
}

TEST_F(Kitchen, ARollingPinShovesThePartyAheadAndBreaksAtTheEndOfItsWay) {
  Heroes({-3, -7.5f});
  auto* pin = Monster("monster_s3_005rollingPin", -6);
  ASSERT_TRUE(RunUntil([&] { return pin->isDead; }, 10));
  EXPECT_TRUE(pin->actor_variables.Get(IS_SUICIDED));
  EXPECT_NEAR(pin->Position().x, 0, 0.1f);
  EXPECT_GT(HeroXs()[0], pin->Position().x + 0.3f);
  EXPECT_FLOAT_EQ(HeroXs()[1], -7.5f);
}

TEST_F(Kitchen, ABigDoughFallsInTwoThatLeapApart) {
  Heroes({5});
  Kill(Monster("monster_s3_doughBig", 0));
  RunFrames(2);
  const Actors halves = Fight().actors->GetAllMonstersAlive();
  ASSERT_EQ(halves.size(), 2u);
  RunFor(4);
  EXPECT_LT(halves[0]->Position().x, -1);
  EXPECT_GT(halves[1]->Position().x, 1);
}
