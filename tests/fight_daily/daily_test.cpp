#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Sound/SoundRecorder.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/actors/daily/Stockpot.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/stages/Gauges.h"
#include "Scenes/fight/stages/daily/DailyStages.h"
#include "arena/SkillArena.h"

class EverydayFights : public SkillArena {
 protected:
  using Pot = fight_actor_animate_character_monster_daily_000;

  Pot& WakePot() {
    Start("daily_000 heroes=hero_000 against=1");
    Idle(Fight().actors->GetMainHeroes()[0]);
    RunFor(0.5f);
    return dynamic_cast<Pot&>(*Fight().actors->Get_firstBoss());
  }

  float Fill(std::string_view path) { return Fight().stage->GetNode().Find(path)->Get<engine::Image>()->FillAmount(); }

  // He faces left and decides nothing.
  fight_actor_animate* Duke(float x) {
    auto* duke = Idle(Monster("monster_s1_boss", x));
    duke->control->CurrentStatus = status::Idle_Fight;
    duke->SetDirection(-1);
    return duke;
  }

  static void Begin(fight_actor* caster, std::string_view skill) {
    caster->skill->CastSkill(caster->skill->GetSkill(skill), nullptr, true);
  }
};

TEST_F(EverydayFights, ThePotLosesNoHealthButClimbsWithWhatItTakes) {
  Pot& pot = WakePot();
  const auto toPass = fight_stage_daily::GetAccumulateDamageForTargetLevel;
  const float health = pot.hpNow();
  pot.DecrementHealth(toPass(1) / 2, {});
  EXPECT_EQ(pot.hpNow(), health);

  pot.DecrementHealth((toPass(3) + toPass(4) - toPass(1)) / 2, {});
  EXPECT_EQ(Fight().fightData->monsterLv, 4);
  EXPECT_NEAR(fight_stage_daily::Get_CurrentLvPercentage(), 4.5f, 0.001f);
  EXPECT_FLOAT_EQ(pot.stat->HPMax(), toPass(4) - toPass(3));
  RunFor(2);
  EXPECT_NEAR(Fill("panel/top/bar/fill"), 0.5f, 0.01f);
}

TEST_F(EverydayFights, TheLastLevelEndsTheFightAndLaterHitsCountNothing) {
  Pot& pot = WakePot();
  pot.DecrementHealth(pot.maxLvHP, {});
  ASSERT_TRUE(RunToVerdict(1));
  EXPECT_THAT(verdicts, testing::ElementsAre(true));
  EXPECT_EQ(pot.damageLv(), data::global().dailyStage_maxLv);

  pot.DecrementHealth(pot.maxLvHP, {});
  EXPECT_EQ(pot.accumulatedDamage, pot.maxLvHP);
  RunFor(5);
  EXPECT_TRUE(pot.control->Is(status::Dead));
}

TEST_F(EverydayFights, TheVolleyHasOneBubbleForEachHeroAndStopsAtAStun) {
  Heroes({-2, -6, 0});
  auto* pot = Monster("monster_daily_000", 6);
  pot->control->CurrentStatus = status::Awake;  // no longer asleep, and not yet throwing by itself
  Perform(pot, "monster_daily_000_default_000");
  RunFor(4);
  EXPECT_THAT(Hits(), UnorderedElementsAre(HitOn(0), HitOn(1), HitOn(2)));

  Perform(pot, "monster_daily_000_default_000");
  Afflict(pot, StatusEffectType::Stun, 1);
  RunFor(4);
  ASSERT_THAT(Hits(), SizeIs(4));
  EXPECT_EQ(Hits().back().hero, 1);
}

TEST_F(EverydayFights, TheGlareStrikesTheFurthestHeroFourTimes) {
  Heroes({2, -5});
  Begin(Duke(6), "monster_s1_boss_auto_000");
  RunFor(5);
  EXPECT_THAT(Hits(), testing::ElementsAre(HitOn(1), HitOn(1), HitOn(1), HitOn(1)));
  EXPECT_THAT(Objects("handler"), IsEmpty());
}

TEST_F(EverydayFights, TheKnifeStunsEachHeroOnceAndShovesThemAlong) {
  const auto heroes = Heroes({0, -5});
  Begin(Duke(6), "monster_s1_boss_auto_001");
  RunFor(4);
  EXPECT_THAT(Hits(), testing::ElementsAre(HitOn(1), HitOn(0)));
  EXPECT_THAT(HeroXs(), Pointwise(FloatNear(0.2f), {3, -2}));
  EXPECT_TRUE(heroes[0]->isStunned);
}

TEST_F(EverydayFights, TheDashGoesToWhereTheForkFellAndSparesWhoHasLeft) {
  const auto heroes = Heroes({1, -1});
  auto* duke = Duke(6);
  Begin(duke, "monster_s1_boss_auto_003");
  RunFor(1.5f);
  Place(heroes[1], -9);
  RunFor(4);
  EXPECT_THAT(Hits(), testing::ElementsAre(HitOn(0)));
  EXPECT_NEAR(duke->Position().x, 6 - (7 + 3) + 2, 0.3f);
}

TEST_F(EverydayFights, TheDrillWakesDigsAndFailsWithItsFloor) {
  Start("miningStage_0 heroes=hero_000 level=50 against=1");
  auto* drill = Fight().actors->GetHeroesOfLayer(HeroLayer::DefenceObject)[0];
  Afflict(drill, StatusEffectType::Stun, 9);
  EXPECT_FALSE(drill->isStunned);
  RunFor(31);
  EXPECT_TRUE(drill->control->Is(status::Idle_Fight));
  EXPECT_NEAR(Fill("panel/top/track/rails"), 0.5f, 0.01f);

  const engine::Camera& camera = *Fight().stage->fight_camera;
  const float before = camera.fieldOfView;
  Kill(drill);
  RunFor(2);
  EXPECT_THAT(verdicts, testing::ElementsAre(false));
  EXPECT_LT(camera.fieldOfView, 0.7f * before) << "nobody sees it fall";
  EXPECT_EQ(drill->control->CurrentStatus.name, "Result_Fail");
  EXPECT_LT(Fill("panel/top/bar/fill"), 0.01f);
}

TEST_F(EverydayFights, TheDrillStaysWhereItWasKeptSafe) {
  Start("miningStage_0 heroes=hero_000 level=50 against=1");
  const auto* drill = Fight().actors->GetHeroesOfLayer(HeroLayer::DefenceObject)[0];
  const float x = drill->Position().x;
  Fight().OnRefereeJudgedPlayerWin(true);
  RunFor(2);
  EXPECT_FLOAT_EQ(drill->Position().x, x);
}

TEST_F(EverydayFights, TheGuestsCandleBurnsDownAndEndsTheFight) {
  Start("dailyBossS1_003 heroes=hero_000 level=200 against=1");
  Idle(Fight().actors->GetMainHeroes()[0]);
  auto& stage = dynamic_cast<fight_stage_timed&>(*Fight().stage);
  stage.TIMEOUT_AFTER = 10;
  const engine::SoundRecorder ear;
  RunFor(6 - stage.currentPlayTime);
  EXPECT_NEAR(Fill("panel/top/bar/fill"), 0.5f, 0.01f);  // The first two seconds go into filling it.
  const size_t countedBefore = ear.StartsOf("sfx/fight/common/time_low").size();
  RunFor(4.1f);
  EXPECT_THAT(verdicts, testing::ElementsAre(false));
  EXPECT_EQ(ear.StartsOf("sfx/fight/common/time_low").size() - countedBefore, 4)
      << "the last seconds are counted aloud";
}

TEST_F(EverydayFights, TheLargeBarFadesInAndFollowsTheBoss) {
  Open(DataFor("oneTimeStage_s1 heroes=hero_000"));
  Node& panel = Template::Load("prefabs/scenes/fight/ui/gauges/boss_bar")->Instantiate(Fight().stage->GetNode());
  auto* stage = Fight().stage.Get();
  auto* bar = panel.Get<BossBarPanel>();
  const auto& group = *panel.GetBelow<engine::CanvasGroup>();
  bar->Initialize(stage);
  bar->ManualUpdate(1);
  EXPECT_EQ(group.alpha, 0);

  ASSERT_TRUE(RunUntil([&] { return Fight().IsPlaying(); }));
  RunFor(0.1f);
  HPHandler& health = *Fight().actors->Get_firstBoss()->hpHandler;
  health.hp_now = health.hp_max() / 4;
  bar->ManualUpdate(1);
  EXPECT_EQ(group.alpha, 1);
  EXPECT_FLOAT_EQ(Fill("boss_bar/top/bar/glow"), 0.25f);
}
