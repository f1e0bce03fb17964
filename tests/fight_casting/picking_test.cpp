// Which skill comes next, and when: picks, cooldowns, conditions and the queue that all actors share.
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "fight_casting/Casting.h"

namespace {

// An instant skill with one empty action. The outer braces are left out, because Build adds them
// and a test may append more members.
constexpr std::string_view kQuick = R"("isTimelineType": false, "actions": [{}])";
// One second long, and then two in which nobody may.
constexpr std::string_view kOneAtATime = R"("checkGlobalCooltime": true, "addGlobalCooltime": true,
    "globalCooltimeField": 2, "isTimelineWithoutAnimation": true, "timelineTimeRaw": 1, "actions": [{}])";

const ActorVar<bool> isReadyInTest{"isReadyInTest"};
// Makes the variable above a condition that a skill can name by this id, so a test can open and
// close it at will.
CAST_CONDITION(OfVariable(isReadyInTest), "test_ready");

std::string WithCondition(std::string_view id) {
  return Concat(kQuick, R"(, "castConditionData": {"cast_condition": "Manual", "cast_condition_id": ")", id, "\"}");
}

}  // namespace

// The count that AddSkillCount gives "a" puts it behind the other two, though its name comes
// first.
TEST_F(Casting, PicksTheSkillCastLeastAndThenTheFirstByName) {
  Heroes({2});
  auto* caster = Caster();
  fight_actorcomp_skill& skills = *caster->skill;
  for (const char* name : {"c", "a", "b"}) Teach(caster, kQuick, name);
  Teach(caster, kQuick, "special", SkillType::Special);
  skills.AddSkillCount("a");
  std::string order;
  skills.A_OnSkillBegin.Add([&](fight_skill* skill) { order += skill->skillName(); });

  EXPECT_FALSE(skills.CastSkill(SkillType::Auto, nullptr)) << "nothing is picked before the first frame";
  RunFrames(1);
  // With the counts a 1, b 0 and c 0, "b" and then "c" are cast. Now all have 1, so the names
  // decide: "a", "b", "c". No frame runs in between, so each cast must lead to the next pick by
  // itself.
  for (int i = 0; i < 5; ++i) skills.CastSkill(SkillType::Auto, nullptr);
  EXPECT_EQ(order, "bcabc");
  // Only automatic skills were asked for, and a special one is not picked along with them.
  EXPECT_EQ(skills.GetPickedSkill(SkillType::Special), nullptr);
}

TEST_F(Casting, AManualCasterPicksOnlyWhenForced) {
  Heroes({2});
  auto* caster = Caster();
  const fight_skill* skill = Teach(caster, kQuick);
  caster->skill->skillCastMode = fight_actorcomp_skill::SkillCastMode::Manual;
  // One frame is enough for a caster in the usual mode, so two show that this one does not pick.
  RunFrames(2);
  caster->skill->PickNewSkill(SkillType::Auto);
  EXPECT_EQ(caster->skill->GetPickedSkill(SkillType::Auto), nullptr);
  caster->skill->ForcePickNewSkill(SkillType::Auto);
  EXPECT_EQ(caster->skill->GetPickedSkill(SkillType::Auto), skill);
}

TEST_F(Casting, AReadyAutoSkillHidesTheDefaultAttackEvenWhenItIsFilteredOut) {
  Heroes({2});
  auto* caster = Caster();
  fight_actorcomp_skill& skills = *caster->skill;
  fight_skill* instant = Teach(caster, Concat(kQuick, R"(, "cooltimeField": 5)"), "instant");
  // With no members it is a timeline skill, as the last search shows.
  const fight_skill* attack = Teach(caster, "", "attack", SkillType::Default);
  RunFrames(1);
  EXPECT_EQ(skills.CurrentSkillToCast(SkillSearchMode::All), instant);
  // The ready instant skill wins before the filter is applied, so the answer is null and not the
  // attack.
  EXPECT_EQ(skills.CurrentSkillToCast(SkillSearchMode::TimelineOnly), nullptr);
  // Its 5 seconds of cooldown begin here, which lets the default attack come up.
  skills.CastSkill(instant, nullptr, false);
  EXPECT_EQ(skills.CurrentSkillToCast(SkillSearchMode::TimelineOnly), attack);
}

// Three skills with the same 2 seconds are cast, and the buff comes only afterwards, so it has to
// act on cooldowns that are already running.
TEST_F(Casting, OnlyDefaultAttacksCoolDownAtTheAttackSpeed) {
  Heroes({2});
  auto* caster = Caster();
  fight_actorcomp_skill& skills = *caster->skill;
  const std::string twoSeconds = Concat(kQuick, R"(, "cooltimeField": 2)");
  skills.CastSkill(Teach(caster, twoSeconds, "attack", SkillType::Default), nullptr, false);
  skills.CastSkill(Teach(caster, twoSeconds, "auto"), nullptr, false);
  Cast(Build(caster, twoSeconds, "built", SkillType::Default));
  caster->AddStatCoeff(CoeffName::AttackSpeedBuff, 1);

  // A buff of 1 doubles the speed, so the default attack is ready after 1 second instead of 2. The
  // automatic skill has half of its time left. So has "built", which is of the default type but
  // was not registered.
  RunFor(1);
  EXPECT_NE(skills.GetPickedSkill(SkillType::Default), nullptr) << "picked in the frame in which it is ready";
  EXPECT_TRUE(skills.IsSkillTypeCooldown(SkillType::Auto));
  EXPECT_EQ(skills.cooltimeHandler.Get_CooltimeLeftPercentage("auto"), 0.5f);
  EXPECT_EQ(skills.cooltimeHandler.Get_Cooltime_Left("built"), 1) << "an unregistered skill counts as any other";

  skills.cooltimeHandler.Decrement_Cooltime("auto", 1);
  EXPECT_TRUE(skills.IsSkillCooltimeDone("auto"));
}

TEST_F(Casting, CooldownsMayBeginWithTheFightStandInAPauseAndGoWithTheVictory) {
  auto* caster = Caster();
  SkillCooltimeHandler& cooltimes = caster->skill->cooltimeHandler;
  // Returns the whole length of the cooldown with which the skill begins the fight. Of the 10
  // seconds a rate of 0.25 gives 2.5, while the type "Seconds" takes its own figure of 3. Without
  // the switch the rate is ignored and the result is 0.
  const auto initial = [&](std::string_view members, std::string_view name) {
    cooltimes.Begin_Initial_Cooltime(Teach(caster, Concat(R"("cooltimeField": 10,)", members), name));
    return cooltimes.Get_Cooltime(name);
  };
  EXPECT_EQ(initial(R"("count_cooltime_oninit_rate": 0.5)", "unasked"), 0);
  EXPECT_EQ(initial(R"("count_cooltime_oninit": true, "count_cooltime_oninit_rate": 0.25)", "rate"), 2.5f);
  EXPECT_EQ(initial(R"("count_cooltime_oninit": true, "initialCooltimeType": "Seconds",
                       "count_cooltime_oninit_sec": 3)",
                    "seconds"),
            3);

  RunFor(1);
  Fight().OnClick_Pause();
  RunFor(1);
  // One of the 3 seconds passed before the pause, and the second one spent in it does not count.
  EXPECT_EQ(cooltimes.Get_Cooltime_Left("seconds"), 2);
  Fight().OnClick_Resume();
  Fight().OnRefereeJudgedPlayerWin(false);
  RunFrames(1);
  // Two seconds were left, so only the end of the fight can have cleared them.
  EXPECT_TRUE(cooltimes.Check_Cooltime_Done("seconds"));
}

// The limit is 3 seconds into the cast. A cancel by the caster itself at 2 gives the cooldown back
// and one at 4 does not; a cancel from outside at 2 does not either.
TEST_F(Casting, ACancelGivesTheCooldownBackUnlessItIsLateOrFromOutside) {
  const struct {
    float after;
    bool fromExternal, ready;
  } cases[] = {{2, false, true}, {4, false, false}, {2, true, false}};
  Heroes({2});
  for (const auto& [after, fromExternal, ready] : cases) {
    // A new caster for each case, so no cooldown is carried over. The skill lasts 5 seconds and is
    // thus still running at the latest cancel.
    auto* caster = Caster();
    caster->skill->CastSkill(Teach(caster, R"("cooltimeField": 10, "fixCooltimeAfter_data": 3, "actions": [{}],
                                              "isTimelineWithoutAnimation": true, "timelineTimeRaw": 5)"),
                             nullptr, false);
    RunFor(after);
    caster->skill->CancelSkill(fromExternal);
    EXPECT_EQ(caster->skill->IsSkillCooltimeDone("skill"), ready) << after << " s, " << fromExternal;
  }
}

TEST_F(Casting, QueuedSkillsTakeTurnsThoughTheirCastersPickAnewAtEveryPoll) {
  Heroes({2});
  const std::array casters{Caster(-1), Caster(-2)};
  std::vector<std::pair<std::string, float>> begun;
  for (int i = 0; i < 2; ++i) {
    Teach(casters[i], kOneAtATime, i == 0 ? "first" : "second");
    casters[i]->skill->A_OnSkillBegin.Add(
        [&](fight_skill* one) { begun.emplace_back(one->skillName(), frame * step); });
  }
  // A turn takes 3 seconds, 1 of casting and 2 of global cooldown, so the casts begin at 0, 3 and
  // 6. Stopping at 7 leaves out the fourth at 9.
  while (frame * step < 7) {
    RunFrames(1);
    for (auto* caster : casters) {
      if (caster->skill->isSkillAnimationPlaying()) continue;
      // Asks for the current skill at every poll, even while the other caster has its turn. This
      // must not cost a waiting skill its place.
      if (caster->skill->CurrentSkillToCast(SkillSearchMode::All)) caster->skill->CastSkill(SkillType::Auto, nullptr);
    }
  }
  using testing::FloatNear, testing::Pair;
  EXPECT_THAT(begun, testing::ElementsAre(Pair("first", FloatNear(0, 0.1f)), Pair("second", FloatNear(3, 0.1f)),
                                          Pair("first", FloatNear(6, 0.1f))));
}

// All three know a skill of the same name, and the queue holds it once, for the first caster. The
// others wait until that one is killed or its node is switched off.
TEST_F(Casting, TheSameSkillOfAnotherWaitsUntilTheQueuedOneIsDeadOrGone) {
  Heroes({2});
  const std::array casters{Caster(-1), Caster(-2), Caster(-3)};
  for (auto* caster : casters) Teach(caster, kOneAtATime);
  const auto mayCast = [&](int i) { return casters[i]->skill->CanCastSkill(SkillType::Auto, nullptr); };
  RunFrames(1);
  EXPECT_TRUE(mayCast(0) && !mayCast(1));
  EXPECT_EQ(Queue().GetQueuedSkillsDebugString(), "skill\n");

  Kill(casters[0]);
  // The queue needs a frame to notice that its caster has died.
  RunFrames(1);
  EXPECT_TRUE(mayCast(1) && !mayCast(2));
  casters[1]->GetNode().SetActive(false);
  RunFrames(1);
  EXPECT_TRUE(mayCast(2));
}

TEST_F(Casting, AConditionHoldsItsSkillBackAndAnUnknownOneIsReported) {
  Heroes({2});
  auto* caster = Caster();
  const auto mayCast = [&](std::string_view id) {
    // The skill is built anew for each question. The temporary lives until the end of the full
    // expression, so the raw pointer holds during the call.
    return caster->skill->CanCastSkill(Build(caster, WithCondition(id)).get(), nullptr);
  };
  EXPECT_FALSE(mayCast("test_ready"));
  caster->actor_variables.Set(isReadyInTest, true);
  EXPECT_TRUE(mayCast("test_ready"));

  // This condition depends on the caster being free: the same question is refused once it is
  // entangled.
  EXPECT_TRUE(mayCast("monster_s3_dough_default_000"));
  caster->isEntangled = true;
  EXPECT_FALSE(mayCast("monster_s3_dough_default_000"));

  // A condition that does not suit this kind of caster is refused and logged, and so is an id that
  // nobody has registered.
  EXPECT_FALSE(mayCast("spirit_ice_default_000"));
  EXPECT_TRUE(log.Has("This monster cannot do proper skill cast check!"));
  EXPECT_FALSE(mayCast("nobody_knows"));
  EXPECT_TRUE(log.Has("there is no cast condition \"nobody_knows\""));

  const auto always = [](auto&) { return true; };
  // The inner condition always holds, so the answers below depend only on whether there is a first
  // boss and whether it is of the class asked for. The caster that asks need not be the boss
  // itself.
  const auto ofHero = fight_skill_castcondition::OfFirstBoss<fight_actor_animate_character_hero>(always);
  const auto ofBoss = fight_skill_castcondition::OfFirstBoss<fight_actor_animate_character_monster_boss>(always);
  EXPECT_FALSE(ofBoss(*caster));
  Caster(5, "monster_000_boss");
  EXPECT_TRUE(ofBoss(*caster));
  EXPECT_FALSE(ofHero(*caster));
}
