// A cast along its caster's animations, and all the ways in which it ends.
#include "Engine/Animation/Rig.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkillAnimationCheck.h"
#include "fight_casting/Casting.h"

using testing::ElementsAre;

namespace {

// Builds skills from short JSON members, casts them, and compares the frames that pass, the
// recorded hits and the cooltimes with what the data asks for. Build turns the JSON into a skill,
// Cast starts it, and RunOut or RunFor moves the fight on. Most lengths are measured in swings of
// Attack_Melee as the caster's own animation helper reports them, with a tolerance of a few
// frames, so they follow the animation instead of fixed numbers. Hits are kept across the casts of
// a test, so a total covers all casts made so far.
constexpr std::string_view kBlow =
    R"({"damage_effectiveness_rate": 1, "subactions": [{"$type": "data_skillsubaction_element_targeting"}]})";

// Each play of the animation strikes once.
std::string Swings(std::string_view animationMembers = "") {
  // The argument is pasted inside the braces of the single animation entry, so it has to begin
  // with a comma. Left empty, it gives one play without a loop.
  return Concat(R"("totalDamageEffectivenessField": 6, "cooltimeField": 30, "fixCooltimeAfter_data": 30, "actions": [)",
                kBlow, R"(], "animationInfos": [{"animation_name": "Attack_Melee", "skillActionEventCounts": 1)",
                animationMembers, "}]");
}

float SwingSeconds(const fight_actor* caster) {
  return caster->animation_helper()->GetAnimationDuration("Attack_Melee");
}

}  // namespace

TEST_F(Casting, LoopsEndByCountByDurationOrWhenAsked) {
  Heroes({2});
  auto* caster = Caster();
  const float swing = SwingSeconds(caster);
  const std::string thrice = R"(, "isLooping": true, "loop_count": 3)";
  const std::string scripted = R"(, "isLooping": true, "loopFinishCondition": "By_Script")";
  // With 2.9 swings allowed, two plays are expected: a third would end at 3.0 and is not begun.
  const std::string timed =
      Concat(R"(, "isLooping": true, "loopFinishCondition": "By_Duration", "duration_field": )", 2.9f * swing);
  // An empty finishImmediately lets the loop end by itself. Asked at 1.1 swings, false lets the
  // second play run out, which gives 2 plays and 2 blows, while true stops on the spot, at 1.1 and
  // before the second blow.
  const struct {
    std::string entry;
    std::optional<bool> finishImmediately;  // asked early in the second play
    float plays;
    size_t blows;
  } cases[] = {{"", {}, 1, 1},          {thrice, {}, 3, 3},      {timed, {}, 2, 2},        {thrice, false, 2, 2},
               {thrice, true, 1.1f, 1}, {scripted, false, 2, 2}, {scripted, true, 1.1f, 1}};
  for (const auto& [entry, finishImmediately, plays, blows] : cases) {
    SCOPED_TRACE(entry);
    caster->animation_helper()->SetAnimation("Idle_Fight", {.loop = true});
    // The caster serves all the cases and the skill keeps its name, so the cooltime of the round
    // before would still be running.
    caster->skill->cooltimeHandler.Clear();
    const int began = frame;
    ASSERT_TRUE(Cast(Build(caster, Swings(entry))));
    if (finishImmediately) {
      // This is past the blow of the first play and before that of the second, which is what tells
      // the two kinds of request apart.
      RunFor(1.1f * swing);
      caster->skill->FinishSkillManually(*finishImmediately);
    }
    RunOut(caster);
    EXPECT_NEAR((frame - began) * step, plays * swing, 3 * step);
    // The expected number is that of one case, although the hits of earlier rounds are not cleared
    // here.
    EXPECT_EQ(Struck().size(), blows);
  }
}

TEST_F(Casting, AllPerformancesOfACastAddUpToItsDamage) {
  Heroes({2});
  auto* boss = Caster(-2, "monster_000_boss");
  // Action 0 twice in the loop and once more by "Cast", which the shares do not count.
  Cast(Build(boss, Concat(R"("totalDamageEffectivenessField": 6, "actions": [)", kBlow, ",", kBlow, R"(],
      "animationInfos": [{"animation_name": "Attack_Melee", "skillActionEventCounts": 1, "isLooping": true, "loop_count": 2},
                         {"animation_name": "Cast", "skillActionEventCounts": 1}])")));
  RunOut(boss);
  // The total of 6 is shared by three performances, two in the loop and one by "Cast", so each hit
  // is worth 6 / 3 = 2 attack powers. The uncounted repeat deals its 2 as well, hence four hits.
  ASSERT_EQ(Hits().size(), 4);
  for (const Hit& hit : Hits()) EXPECT_FLOAT_EQ(hit.raw, 2 * boss->stat->AttackPower());
}

TEST_F(Casting, ARandomEntryPlaysAloneAndADefaultAttackAtTheAttackSpeed) {
  Heroes({2});
  auto* caster = Caster();
  caster->AddStatCoeff(CoeffName::AttackSpeedBuff, 1);
  // Both entries name the same animation, so the expected length holds whichever is picked, and
  // playing both would take twice as long.
  const std::string either = Concat(R"("animationInfoPlayType": "PickOneRandom", "actions": [)", kBlow, R"(],
      "animationInfos": [{"animation_name": "Attack_Melee"}, {"animation_name": "Attack_Melee"}])");
  Cast(Build(caster, either, "attack", SkillType::Default));
  // The coefficient of 1 comes on top of the normal speed, so the default attack runs at double
  // speed and takes half a swing.
  EXPECT_NEAR(RunOut(caster), SwingSeconds(caster) / 2, 2 * step);
  // A time scale left at 2 would also shorten the next cast, which is no default attack and has to
  // take a whole swing.
  EXPECT_EQ(caster->animation_helper()->getTimeScale(), 1);
  Cast(Build(caster, either));
  EXPECT_NEAR(RunOut(caster), SwingSeconds(caster), 2 * step);
  EXPECT_EQ(Hits().size(), 2);
}

TEST_F(Casting, WithoutAnimationItActsAtOnceAndWaitsInFightTime) {
  Heroes({2});
  auto* caster = Caster();
  Cast(Build(caster, Concat(R"("isTimelineWithoutAnimation": true, "timelineTimeRaw": 1, "animationSpeedField": 2,
                               "actions": [)",
                            kBlow, "]")));
  EXPECT_EQ(Hits().size(), 1);
  Fight().OnClick_Pause();
  // The pause is longer than the timeline, which lasts 1 / 2 = 0.5 seconds. Had it run on
  // meanwhile, nothing would be left to wait for after the resume.
  RunFor(1);
  Fight().OnClick_Resume();
  EXPECT_NEAR(RunOut(caster), 0.5f, 2 * step);
}

TEST_F(Casting, OnlyAForcedCastReplacesTheOneThatPlays) {
  Heroes({2});
  auto* caster = Caster();
  fight_actorcomp_skill& skills = *caster->skill;
  fight_skill *first = Teach(caster, Swings(), "first"), *second = Teach(caster, Swings(), "second");
  skills.CastSkill(first, nullptr, false);
  EXPECT_FALSE(skills.CastSkill(second, nullptr, false));
  EXPECT_TRUE(first->isRunning());
  EXPECT_TRUE(skills.CastSkill(second, nullptr, true));
  RunOut(caster);
  EXPECT_THAT(Hits(), ElementsAre(testing::Field(&Hit::skill, "second")));
  // One swing is far shorter than the cooltime of 30, so this holds because the replaced cast
  // started none, not because it ran out.
  EXPECT_TRUE(skills.IsSkillCooltimeDone("first"));
}

// Heroes is not called, so there is nobody to aim at. The refused cast must leave no trace in the
// animation, the cooltime or the count.
TEST_F(Casting, WithoutATargetNothingIsCountedOrCooledDown) {
  auto* caster = Caster();
  EXPECT_FALSE(caster->skill->CastSkill(Teach(caster, Swings()), nullptr, false));
  EXPECT_TRUE(log.Has("Skill Prepare Failed!"));
  EXPECT_FALSE(caster->skill->isSkillAnimationPlaying());
  EXPECT_TRUE(caster->skill->IsSkillCooltimeDone("skill"));
  EXPECT_EQ(caster->skill->GetSkillCount("skill"), 0);
}

TEST_F(Casting, NothingOfACancelledCastHappensThoughItsAnimationPlaysOn) {
  Heroes({2});
  auto* caster = Caster();
  int finished = 0, cancelled = 0;
  caster->skill->A_OnSkillFinished.Add([&](fight_skill*) { ++finished; });
  // The listener cancels again from within the cancellation. That inner call must not notify anew,
  // or it would call itself without end; the count of 1 proves it.
  caster->skill->A_OnSkillCancelled.Add([&](fight_skill*) {
    ++cancelled;
    caster->skill->CancelSkill(true);
  });
  Cast(Build(caster, Swings()));
  caster->skill->CancelSkill(true);
  RunFor(3);
  EXPECT_THAT(Hits(), testing::IsEmpty());
  EXPECT_EQ(finished, 0);
  EXPECT_EQ(cancelled, 1);
}

TEST_F(Casting, ACastThatAListenerBeginsAtTheEndOfAnotherPlaysOut) {
  Heroes({2});
  for (const bool cancel : {false, true}) {
    auto* caster = Caster();
    const Skill first = Build(caster, Swings(), "first"), next = Build(caster, Swings(), "next");
    auto& ended = cancel ? caster->skill->A_OnSkillCancelled : caster->skill->A_OnSkillFinished;
    ended.Add([&](fight_skill* skill) {
      // Without this check the end of next would cast next once more, and RunOut would have no end
      // to reach.
      if (skill == first.get()) Cast(next);
    });
    Cast(first);
    if (cancel) caster->skill->CancelSkill(true);
    RunUntil([&] { return !first->isRunning(); });
    EXPECT_TRUE(next->isRunning());
    RunOut(caster);
    // A cancelled first cast is stopped before its blow, so the one hit is that of next. A
    // finished one adds its own.
    EXPECT_EQ(Struck().size(), cancel ? 1 : 2);
    // The listener refers to first and next of this round, so it has to go before they do.
    ended.Clear();
  }
}

TEST_F(Casting, AFinishRequestThatNoLoopReadDoesNotReachTheNextCast) {
  Heroes({2});
  auto* caster = Caster();
  Cast(Build(caster, Swings(), "plain"));
  caster->skill->FinishSkillManually(true);
  RunOut(caster);
  Cast(Build(caster, Swings(R"(, "isLooping": true, "loop_count": 2)"), "looping"));
  RunOut(caster);
  // One blow comes from the plain cast and two from the loop. A request left over from the plain
  // cast would end the loop early and lose a blow.
  EXPECT_EQ(Hits().size(), 3);
}

TEST_F(Casting, ACasterThatIsPutAwayInMidCastTellsThoseWhoWait) {
  Heroes({2});
  auto* caster = Caster();
  bool told = false;
  caster->skill->A_OnSkillCancelled.Add([&](fight_skill*) { told = true; });
  const Skill skill = Build(caster, Swings());
  Cast(skill);
  caster->GetNode().SetActive(false);
  // No frame runs after the node is switched off, so the notice has to come from the switching
  // itself.
  EXPECT_TRUE(told);
  EXPECT_FALSE(skill->isRunning());
}

TEST_F(Casting, TheAssetCheckFindsASkillThatDisagreesWithItsAnimation) {
  // Here events is the number the skill claims for its animation and actions the length of its
  // list. "Cast" carries 2 events: claiming 1 is reported as such, while claiming 2 with a single
  // action leaves the second event asking for action 1, which does not exist.
  const struct {
    std::string_view animation;
    int events, actions;
    std::string_view finding;
  } cases[] = {{"Juggle", 1, 1, "has no animation Juggle"},
               {"Cast", 1, 2, "Cast has 2 action events, not 1"},
               {"Cast", 2, 1, "asks for the action \"1\""},
               {"Idle_Fight", 0, 1, "no animation performs its action 0"}};
  auto* caster = Caster();
  for (const auto& [animation, events, actions, finding] : cases) {
    const Skill skill = Build(
        caster, Concat(R"("animationInfos": [{"animation_name": ")", animation, R"(", "skillActionEventCounts": )",
                       events, R"(}], "actions": [)", kBlow, actions == 2 ? Concat(",", kBlow) : "", "]"));
    CheckSkillAnimations(*skill->skill_data, engine::Rig::Load("monster_000_boss"));
    EXPECT_TRUE(log.Has(finding)) << finding;
  }
}
