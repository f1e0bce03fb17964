#include <glm/geometric.hpp>

#include "Data/Characters/Character.h"
#include "Data/Stages/Stage.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Play/Sight.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Engine/Ui/WorldText.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/CrowdStagger.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"
#include "Scenes/fight/ui/FloorFinished.h"
#include "Scenes/fight/ui/KervoDirector.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Economy/Stamina.h"
#include "User/UserData.h"
#include "fight_input/Hands.h"

using testing::UnorderedElementsAre;

class FightDisplay : public Hands {
 protected:
  Node& At(std::string_view path) { return *Fight().GetNode().Find(path); }
  static std::string Words(const Node& row, std::string_view path) {
    return row.Find(path)->Get<engine::Text>()->PlainText();
  }
  static float Width(const Node& row, std::string_view path) {
    return engine::RectTransform::Of(*row.Find(path)).Size().x;
  }
  float MarkX() { return engine::RectTransform::Of(At("wave/mark")).AnchoredPosition().x; }
};

TEST_F(FightDisplay, ASingleWaveStandsInTheMiddleOfTheBar) {
  Party("hero_000");
  ASSERT_TRUE(Shows("wave/bar"));
  EXPECT_EQ(MarkX(), 0);
}

TEST_F(FightDisplay, TheWaveMarkGoesStraightToTheNewestWaveAndNeverBack) {
  floor.waves.front().patterns.resize(5, floor.waves.front().patterns.front());
  Party("hero_000");
  const float width = Width(At("wave"), "track");
  EXPECT_EQ(MarkX(), -width / 2);
  Fight().referee->currentWaveCount = 4;
  RunFor(0.85f);
  EXPECT_FLOAT_EQ(MarkX(), width / 4);
  Fight().referee->currentWaveCount = 1;
  RunFor(1);
  EXPECT_FLOAT_EQ(MarkX(), width / 4);
}

TEST_F(FightDisplay, AnIntroThatStartsAgainGrowsToItsFullHeightAndEndsOnce) {
  Open(DataFor("heroes=hero_000"));
  RunFor(0.5f);
  const engine::RectTransform& line = engine::RectTransform::Of(At("intro/line"));
  const float full = line.Size().y;

  int ends = 0;
  for (const int frames : {2, 32}) {
    Fight().floorIntroUIAnimation->PerformShow({}, [&] { ++ends; }, {});
    RunFrames(frames);
  }
  EXPECT_EQ(line.Size().y, full);
  RunFor(4);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(Shows("intro"));
}

TEST_F(FightDisplay, ANumberWaitsThroughAPauseAndThenGoesBackToItsPool) {
  Party("hero_000");
  ActorOf("hero_000")->DrawDamageText(1234, fight_actor_animate::InfoType::Damage_Hero, true, false);
  const auto* number = Fight().GetNode().GetBelow<engine::WorldText>();
  ASSERT_TRUE(number);
  EXPECT_EQ(number->GetText(), "1.23a");
  Fight().OnClick_Pause();
  RunFor(3);
  EXPECT_TRUE(number->GetNode().IsActive());
  Fight().OnClick_Resume();
  RunFor(1.5f);
  EXPECT_FALSE(number->GetNode().IsTaken());
}

TEST_F(FightDisplay, BlowsThatFallTogetherAreOneNumberAndHealingIsAnother) {
  using enum fight_actor_animate::InfoType;
  Party("hero_000");
  const auto shown = [&] {
    std::vector<std::string> texts;
    for (const auto* number : Fight().GetNode().GetAllBelow<engine::WorldText>()) texts.push_back(number->GetText());
    return texts;
  };
  fight_actor_animate* hero = ActorOf("hero_000");
  hero->DrawDamageText(100, Damage_Hero, false, false);
  RunFor(0.1f);
  hero->DrawDamageText(30, Damage_Hero, false, false);
  hero->DrawDamageText(7, Damage_Hero, false, true);
  EXPECT_THAT(shown(), UnorderedElementsAre("130", "7"));
  RunFor(0.2f);
  hero->DrawDamageText(5, Damage_Hero, false, false);
  EXPECT_THAT(shown(), UnorderedElementsAre("135", "7")) << "a tick joins what still stands";
  hero->DrawDamageText(60, Damage_Hero, false, false);
  EXPECT_THAT(shown(), UnorderedElementsAre("135", "7", "60"));
  RunFor(0.3f);
  for (const float damage : {0.0f, 9.0f}) hero->DrawDamageText(damage, Damage_Hero, false, false);
  EXPECT_THAT(shown(), UnorderedElementsAre("135", "7", "60", "0", "9")) << "a 0 keeps its dull colour";
  RunFor(2);
  const float tick = 0.01f * hero->hpHandler->hp_max();
  for (const size_t numbers : {0, 0, 1}) {
    hero->DrawDamageText(tick, Damage_Hero, false, false);
    EXPECT_EQ(shown().size(), numbers) << "ticks wait until they are worth one";
  }
}

TEST_F(FightDisplay, ANumberFindsItsWayAroundHealthBarsAndStaysOnTheScreen) {
  Party("hero_000,hero_001,hero_002,hero_003");
  Actors struck = Fight().actors->GetMainHeroes();
  for (fight_actor_animate* hero : struck) Place(hero, 0);
  struck.push_back(Idle(Monster("monster_006_boss", 6)));
  RunFor(2);
  for (fight_actor_animate* actor : struck) actor->DrawDamageText(1234, actor->GetDamageInfoType(), false, false);

  const auto numbers = Fight().GetNode().GetAllBelow<fight_marker_damageText>();
  ASSERT_EQ(numbers.size(), struck.size());
  for (const auto* number : numbers) {
    const Rect path = number->Path(), screen = Fight().stage->GetWorldCameraRect();
    EXPECT_TRUE(screen.Contains(path.Min()) && screen.Contains(path.Max()));
    for (const fight_actor_animate* actor : struck) {
      EXPECT_FALSE(path.Overlaps(actor->healthbar->healthbarTargetYRect())) << actor->GetNode().Name();
    }
  }
}

TEST_F(FightDisplay, HeroesOnOneSpotAreDrawnApartAndOnTheirOwnSideOfRedGround) {
  Party("hero_000,hero_001,hero_002,hero_003");
  const Actors party = Fight().actors->GetMainHeroes();
  for (fight_actor_animate* hero : party) Place(hero, 0);
  const struct {
    const char* story;
    Rect red;
    float from, to;
  } cases[] = {
      {"none", {}, -2, 2}, {"to the right", {0.7f, 0, 3, 9}, -2, 0.2f}, {"under them", {-0.4f, 0, 4, 9}, -0.4f, 2}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.story);
    if (c.red.width > 0) Fight_WarnSpawnerHelper::ObtainWarnArea(nullptr, c.red, 1.8f, false, true);
    RunFor(1.5f);
    for (size_t i = 0; i < party.size(); ++i) {
      const Vec3 drawn = party[i]->skinObj()->WorldPosition();
      EXPECT_EQ(party[i]->Position().x, 0);
      EXPECT_TRUE(drawn.x > c.from && drawn.x < c.to) << drawn.x;
      for (size_t j = 0; j < i; ++j) {
        EXPECT_GT(glm::distance(Vec2(drawn), Vec2(party[j]->skinObj()->WorldPosition())), 0.4f) << i << " and " << j;
      }
    }
    RunFor(1.5f);
  }
}

TEST_F(FightDisplay, WhoeverIsNearlyDownWeepsOnTheBarAndOnTheButton) {
  Party("hero_000");
  fight_actor_animate* hero = ActorOf("hero_000");
  const auto weeps = [&] {
    RunFrames(1);
    const Node& onBar = *hero->healthbar->GetNode().Find("weeping");
    const auto* onButton = At("skillBar/heroes").Find("face")->Get<engine::Image>();
    const bool doesButton = onButton->GetSprite() == Outfit::Face(*hero->AsHero()->data_hero(), true);
    EXPECT_EQ(onBar.IsActive(), doesButton);
    return doesButton;
  };
  for (const auto& [share, doesWeep] : {std::pair(0.31f, false), {0.29f, true}, {0.5f, false}}) {
    hero->hpHandler->hp_now = share * hero->hpHandler->hp_max();
    EXPECT_EQ(weeps(), doesWeep) << share;
  }

  hero->hpHandler->hp_now = 1;
  EXPECT_TRUE(weeps());
  At("skillBar").SetActive(false);
  hero->hpHandler->hp_now = hero->hpHandler->hp_max();
  RunFrames(1);
  At("skillBar").SetActive(true);
  EXPECT_FALSE(weeps());
}

TEST_F(FightDisplay, ABossesFaceShowsThroughTheBarsOfThoseWhoAreWell) {
  Party("hero_000,hero_001");
  Place(ActorOf("hero_000"), 5);
  Place(ActorOf("hero_001"), -5);
  Idle(Monster("monster_003_boss", 5));
  const auto opacity = [&](std::string_view hero) {
    return ActorOf(hero)->healthbar->background->Get<engine::Renderer>()->fade;
  };
  RunFor(1);
  EXPECT_LT(opacity("hero_000"), 0.5f);
  EXPECT_EQ(opacity("hero_001"), 1) << "nobody is behind it";
  HPHandler& health = *ActorOf("hero_000")->hpHandler;
  health.hp_now = 0.4f * health.hp_max();
  RunFor(1);
  EXPECT_EQ(opacity("hero_000"), 1) << "it needs help";
}

TEST_F(FightDisplay, ABossesSmileHasRoomAmongThoseWhoWon) {
  Party("hero_000,hero_001");
  const Actors party = Fight().actors->GetMainHeroes();
  Place(party[0], 5);
  Place(party[1], 6.2f);
  Fight().OnRefereeJudgedPlayerWin(false);
  const auto cloud = Fx(Template::Load("prefabs/effect/public/poof_big"), {6, 0, 0});
  RunFor(1);
  const float smile = cloud->GetNode().Find("dish")->WorldPosition().x;
  for (const fight_actor_animate* hero : party) {
    const float way = smile - hero->Position().x;
    EXPECT_GT(std::abs(way), 2);
    EXPECT_GT(way * hero->direction_x(), 0) << "they look at it";
    EXPECT_FALSE(hero->healthbar->GetNode().IsActive());
  }
}

TEST_F(FightDisplay, WhoeverFellIsUpAgainForTheCheer) {
  Start("heroes=hero_000,hero_001");
  Kill(ActorOf("hero_001"));
  RunFor(3);
  Fight().OnRefereeJudgedPlayerWin(false);
  RunFor(3);
  const Actors party = Fight().actors->GetMainHeroesAlive();
  EXPECT_EQ(party.size(), 2);
  for (const fight_actor_animate* hero : party) {
    EXPECT_TRUE(hero->control->Is(status::FightSuccess));
    EXPECT_FALSE(hero->healthbar->GetNode().IsActive());
  }
}

TEST_F(FightDisplay, ABarGoesAlongWithWhoeverIsThrown) {
  Party("hero_000");
  const fight_actor_animate* coal = Monster("monster_weapon_charcoalA", 5);
  const float above = coal->healthbar->GetNode().WorldPosition().y - coal->Position().y;
  EXPECT_TRUE(RunUntil([&] { return coal->Position().y > 2; }, 3));
  EXPECT_NEAR(coal->healthbar->GetNode().WorldPosition().y - coal->Position().y, above, 0.5f);
}

TEST_F(FightDisplay, TheResultRanksThePartyByWhatEachDealt) {
  Party("hero_000,hero_001");
  fight_statistics& records = *Fight().statistics;
  const auto* blow = ActorOf("hero_001")->skill->GetSkill("hero_001_default_000");
  records.AssignHeroAttackDamageStatistics(ActorOf("hero_000"), Button("hero_000").skill.get(), 100, true);
  for (const bool critical : {true, false, false}) {
    records.AssignHeroAttackDamageStatistics(ActorOf("hero_001"), blow, 100, critical);
  }
  Fight().OnClick_Pause();
  const float played = records.play_time();
  RunFor(1);
  EXPECT_EQ(records.play_time(), played);

  for (int showing = 0; showing < 2; ++showing) {
    Fight().OnClick_Statistics();
    const Node &first = At("attack/rows").Child(0), &second = At("attack/rows").Child(1);
    EXPECT_EQ(Width(first, "bars/default"), 0);
    RunFor(1);
    EXPECT_EQ(Words(first, "share"), "75%");
    EXPECT_EQ(Words(second, "share"), "25%");
    EXPECT_FLOAT_EQ(Width(first, "bars/default"), Width(first, "bars"));
    EXPECT_EQ(Width(first, "bars/skill"), 0);
    EXPECT_FLOAT_EQ(Width(second, "bars/skill"), Width(first, "bars") / 3);
    EXPECT_EQ(Words(At("defence/rows"), "share"), "0%");
    Fight().ui_popup_statistics->SetActive(false);
  }

  At("statistics/developer").SetActive(true);
  records.ToggleUI();
  RunFrames(1);
  EXPECT_EQ(Words(At("live/damage").Child(0), "critical"), "0% [0/0]");
  EXPECT_EQ(Words(At("live/damage").Child(1), "critical"), "33% [1/3]");
}

TEST_F(FightDisplay, EveryBannerEndsOnceAndOnlyThoseThatWaitShowAWayOut) {
  for (const std::string trigger : {"success", "success_wait", "finished", "finished_wait", "fail", "fail_wait"}) {
    SCOPED_TRACE(trigger);
    auto& banner = *Start("heroes=hero_000").floorClearedUIAnimation;
    int ends = 0;
    banner.Initialize(trigger);
    banner.PerformShow({}, [&] { ++ends; }, {});
    RunFor(4);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(engine::sight::Find("ways/finish") != nullptr, trigger.ends_with("_wait"));
  }
}

TEST_F(FightDisplay, ACrowdOnOneSpotIsDrawnApartAndWhoIsLeftAloneStepsBack) {
  std::vector<fight_actor_animate*> crowd;
  for (int i = 0; i < 5; ++i) crowd.push_back(Idle(Monster("monster_000_small", 3)));
  const auto drawnAt = [](const fight_actor* monster) { return Vec2(monster->skinObj()->WorldPosition()); };
  RunFor(1.5f);
  for (const fight_actor* one : crowd) {
    EXPECT_EQ(Vec2(one->Position()), Vec2(3, 0));
    for (const fight_actor* other : crowd) EXPECT_EQ(glm::distance(drawnAt(one), drawnAt(other)) > 0.4f, one != other);
  }
  Place(crowd[0], -3);
  RunFor(1.5f);
  EXPECT_LT(glm::distance(drawnAt(crowd[0]), Vec2(-3, 0)), 0.01f);
}

TEST_F(FightDisplay, WhoStandsBeforeWhatTheyGuardIsDrawnBesideIt) {
  Start("s3_007_defence heroes=hero_000,hero_001");
  const float custard = Fight().actors->GetHeroesOfLayer(HeroLayer::DefenceObject)[0]->Position().x;
  const Actors party = Fight().actors->GetMainHeroes();
  for (fight_actor* cook : party) Place(cook, custard);
  RunFor(0.5f);
  for (const fight_actor* cook : party) {
    EXPECT_GT(std::abs(CrowdStagger::PlaceOf(*cook).x + cook->Position().x - custard), 0.8f);
  }
}

TEST_F(FightDisplay, APartyAtTheEndOfTheFieldIsDrawnOnIt) {
  Start("000_001 heroes=hero_000,hero_001,hero_002,hero_003");
  const float end = Fight().GetPlayAreaPosOfPivot(KervoPivot::Right_Bottom).x;
  const Actors party = Fight().actors->GetMainHeroes();
  for (fight_actor* cook : party) Place(cook, end);
  RunFor(0.5f);
  for (const fight_actor* cook : party) {
    EXPECT_LE(cook->Position().x + CrowdStagger::PlaceOf(*cook).x, end + 0.01f);
  }
}

TEST_F(FightDisplay, RatesOfNothingAreZero) {
  const fight_statistics& records = *Open(DataFor("heroes=hero_000")).statistics;
  EXPECT_EQ(records.GetHeroTotalAttackDPS(), 0);
  EXPECT_EQ(records.GetDefenceObjectHPLeftRate(), 0);
  EXPECT_EQ(records.GetEnemyHPLeftRate(), 0);
  EXPECT_EQ(records.GetHeroHPLeftRate(), 1);
}

TEST_F(FightDisplay, OnlyTheDeathOfAStageMonsterLowersTheEnemyRate) {
  Party("hero_000");
  auto* first = Idle(Monster("monster_000_small", 4));
  auto* second = Idle(Monster("monster_000_small", 5));
  Kill(Monster("monster_000_small", 6, MonsterLayer::Minion_Small));
  second->DecrementHealth(second->hpNow() / 2, {.ignoreShield = true, .ignoreDefense = true});
  EXPECT_FLOAT_EQ(Fight().statistics->GetEnemyHPLeftRate(), 1);
  Kill(first);
  EXPECT_FLOAT_EQ(Fight().statistics->GetEnemyHPLeftRate(), 0.5f);
}

TEST_F(FightDisplay, TheSceneryStandsStillInAPause) {
  Start("000_001 heroes=hero_000");
  const auto corners = [this] {
    engine::Batch batch;
    batch.Begin(Fight().stage->fight_camera->WorldToClip(16.f / 9));
    for (auto* scenery : Fight().GetNode().GetAllBelow<engine::SceneryRenderer>()) scenery->Submit(batch);
    std::vector<Vec3> points;
    for (const auto& vertex : batch.Vertices()) points.push_back(vertex.position);
    return points;
  };
  const auto atFirst = corners();
  RunFor(0.5f);
  Fight().OnClick_Pause();
  RunFrames(1);
  const auto paused = corners();
  RunFor(1);
  EXPECT_TRUE(paused != atFirst);
  EXPECT_TRUE(corners() == paused);
}

TEST_F(FightDisplay, TheBannerMakesWayForTheRewardAndTheStatisticsStayInReach) {
  const auto data = DataFor("000_001 heroes=hero_000,hero_001 strength=3");
  data->subOptions = std::make_shared<FightData::SubOptions_Food>(StageFloorPair("000", 1));
  User::userData->stamina->number_additional = 1;
  Open(data);
  ASSERT_TRUE(RunToVerdict());
  RunFor(1.5f);
  EXPECT_TRUE(Shows("won/success"));
  EXPECT_EQ(At("ui/reward").ChildCount(), 0);
  RunFor(2.5f);
  EXPECT_FALSE(Shows("won/success") || Shows("ways"));
  EXPECT_EQ(At("ui/reward").ChildCount(), 1);
  Tap(engine::RectTransform::Of(At("statisticsButton")).ScreenRect()->Center());
  EXPECT_TRUE(Shows("statisticsPopup"));
}
