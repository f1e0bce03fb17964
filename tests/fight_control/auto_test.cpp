/*
 * Tests the automatic battle from the choice of a strategy up to whole floors played without
 * input. StartAuto opens a fight with given target priorities, and Orders shows what the driver
 * has told the hero to do. A strategy that needs the party for itself takes a ticket from the
 * driver, and target choice rests until the last ticket is returned. The floor tests observe each
 * cast or each frame, while the dodge test begins a strategy by hand and follows the hero until
 * the ticket is back.
 */
#include <map>

#include "Data/data.h"
#include "Scenes/fight/control/auto/Counter.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "fight_control/ControlArena.h"

namespace auto_test {

using namespace FightAutoAI;
using enum HeroAIUseSkillMode;
using OrderMode = fight_input_heroActionInfoHolder::Mode;

class AutoBattle : public ControlArena {
 protected:
  fight_manager_auto& StartAuto(std::string_view setup, AutoAITargetPriority priority) {
    const auto data = DataFor(setup);
    // The options are written before Open, so that the fight is set up with them.
    data->autoFightOptions = {UseToCounterAndPossible, priority, priority};
    Open(data).beginFight();
    return *Fight().autoBattle;
  }
  fight_input_heroActionInfoHolder& Orders() { return *Fight().input->heroActionInfoHolder; }
};

TEST_F(AutoBattle, EachHeroGetsTheStrategyForItsFight) {
  // Where no rule fits the fight, UseToCounterOnly ends in "none" and UseToCounterAndPossible
  // falls back to "when possible". UseNoSkill gives "none" even on a stage that has a rule.
  const struct {
    const char *hero, *stage, *worldeffect;
    HeroAIUseSkillMode mode;
    std::string_view strategy;
  } cases[] = {
      {"hero_004", "008_001", nullptr, UseToCounterOnly, "Hero_004.Counter"},
      {"hero_004", "weeklyBossWeapon_003", nullptr, UseToCounterOnly, "Hero_004.Counter"},
      {"hero_004", "005_001", "003", UseToCounterOnly, "none"},
      {"hero_004", "005_001", "004", UseToCounterOnly, "Hero_004.Counter_Worldeffect"},
      {"hero_004", "005_001", nullptr, UseToCounterAndPossible, "when possible"},
      {"hero_004", "008_001", nullptr, UseWhenPossibleOnly, "when possible"},
      {"hero_004", "008_001", nullptr, UseNoSkill, "none"},
      {"hero_002", "001_001", "002", UseToCounterAndPossible, "Hero_002.Counter_Boss001"},
      {"hero_005", "000_001", "005", UseToCounterAndPossible, "when possible"},
  };
  Start("heroes=hero_000 auto");
  auto* hero = Fight().actors->GetMainHeroes()[0]->AsHero();
  for (const auto& given : cases) {
    // One hero is renamed for each case and the stage is swapped by name, which spares a new fight
    // per row.
    hero->characterCode = given.hero;
    floor.name = given.stage;
    // The assignment yields the list inside the fight data, so this empties it for each case, and
    // the push_back below changes the fight itself and not a copy.
    WorldEffectList& effects = Fight().fightData->worldEffects = {};
    if (given.worldeffect) {
      effects.push_back(data::character().Get_element<data_character_element_worldeffect>(
          Concat("worldeffect_countable_", given.worldeffect)));
    }
    const auto made = fight_auto_ai_hero::CreateStrategy(Fight().autoBattle, hero, given.mode, {});
    const auto* counter = dynamic_cast<Strategy::Counter*>(made.get());
    // A strategy that is no Counter is taken as "when possible" and a null pointer as "none". The
    // pointer difference prints the index of the failing row.
    EXPECT_EQ(counter ? counter->rule.name : made ? "when possible" : "none", given.strategy) << &given - cases;
  }
}

TEST_F(AutoBattle, LeavesASleepingBossAloneAndPrefersMinionsUnlessAStrategyWaits) {
  fight_manager_auto& driver = StartAuto("heroes=hero_001", AutoAITargetPriority::Minion);
  const fight_actor* hero = Fight().actors->GetMainHeroes()[0];
  // The boss sleeps until it is given the Awake status below, and until then it must draw neither
  // an order nor a skill.
  fight_actor_animate* boss = Dummy(7, "monster_000_boss");
  Dummy(3);
  RunFor(1);
  EXPECT_EQ(Orders().currentMode(), OrderMode::None);
  EXPECT_EQ(hero->skill->GetSkillCount("hero_001_active_000"), 0);

  boss->control->PlayStatus(status::Awake);
  RunFor(1);
  EXPECT_EQ(Orders().tappedTarget(), boss);
  EXPECT_EQ(hero->skill->GetSkillCount("hero_001_active_000"), 1);

  // Two strategies wait at once. Returning one ticket must not free the choice, so the boss stays
  // the target although a minion, which has priority, has arrived.
  const int one = driver.BeginStrategyWait(), other = driver.BeginStrategyWait();
  const fight_actor* minion = Dummy(-5, "monster_000_bossWildBoar", MonsterLayer::Minion_Small);
  driver.EndStrategyWait(one);
  RunFor(1);
  EXPECT_EQ(Orders().tappedTarget(), boss);
  driver.EndStrategyWait(other);
  RunFor(0.6f);
  EXPECT_EQ(Orders().tappedTarget(), minion);
}

TEST_F(AutoBattle, WinsTheFirstBossFloorByAnsweringItsStompAndItsMinions) {
  Start("000_004 heroes=hero_000,hero_001 auto strength=1.5");
  const Actors heroes = Fight().actors->GetMainHeroes();
  const fight_actor* boss = Fight().actors->Get_firstBoss();
  std::vector<std::string> answers;
  for (fight_actor_animate* hero : heroes) {
    // The check runs at the moment of the cast, since the stomp or the minions that justify it may
    // be gone a little later.
    hero->skill->A_OnSkillBegin.Add([&](fight_skill* skill) {
      if (skill->skillType() != SkillType::Active) return;
      answers.push_back(skill->skillName());
      EXPECT_TRUE(answers.back() == "hero_000_active_000"
                      ? Extensions_MonsterActor::IsBossCastingSkill(boss, "monster_000_boss_auto_001")
                      : Fight().actors->GetMonstersCount(MonsterLayer::Minion_Small) > 0);
    });
  }
  ASSERT_TRUE(RunToVerdict());
  EXPECT_THAT(verdicts, testing::ElementsAre(true));
  // A superset is asked for because the heroes may answer several times, in whatever order.
  EXPECT_THAT(answers, testing::IsSupersetOf({"hero_000_active_000", "hero_001_active_000"}));
}

TEST_F(AutoBattle, NobodyOnTheFirstFloorsShiversOrRunsOnTheSpot) {
  struct Seen {
    float x = 0, facing = 0;
    // The start of -100 keeps the first turn from counting as a quick one, even in frame 0.
    int turnedIn = -100, quickTurns = 0, framesOnTheSpot = 0;
  };
  for (const char* style : {"000_001", "000_003", "000_004"}) {
    Start(Concat(style, " heroes=hero_000,hero_001,hero_002 auto strength=1.5"));
    std::map<const fight_actor*, Seen> seen;
    const auto watch = [&] {
      for (const fight_actor* actor : Fight().actors->GetAllAnimatesAlive()) {
        Seen& last = seen[actor];
        // exchange stores the new position and hands back the old one, so this compares two
        // successive frames.
        const bool stands = std::exchange(last.x, XOf(actor)) == XOf(actor);
        last.framesOnTheSpot = stands && StatusOf(actor).starts_with("Goto") ? last.framesOnTheSpot + 1 : 0;
        if (std::exchange(last.facing, actor->direction_x()) != actor->direction_x()) {
          // Counts turns that follow the last one within 10 frames, and a slower one resets it.
          // Turns in frames 100, 105, 109 and 115 give 0, 1, 2 and 3, and 3 is a failure.
          last.quickTurns = frame - std::exchange(last.turnedIn, frame) < 10 ? last.quickTurns + 1 : 0;
        }
        if (last.framesOnTheSpot < 40 && last.quickTurns < 3) continue;
        ADD_FAILURE() << actor->GetNode().Name() << " on " << style << " in frame " << frame;
        // Ends the run at the first finding, so a shivering actor is reported once and not in each
        // frame.
        return true;
      }
      return Fight().isFightDone();
    };
    EXPECT_TRUE(RunUntil(watch));
  }
}

// The rules are those of the dodging heroes, with a threat that stage 000 has.
TEST_F(AutoBattle, ADodgeLeadsThePartyAwayAndGivesItsTicketBack) {
  using namespace Strategy;
  // The hero stands at -2. In the first row the threat at 3 is aimed at from his side, at 2, and
  // he flees to -10, away from it. The second row mirrors this: a threat at -7 gives -6 and 10.
  const struct {
    CounterRule::Make dodge;
    float threatAt, aimedAt, fleesTo;
  } cases[] = {
      {FleeToTheEdge, 3, 2, -10},     {FleeToTheEdge, -7, -6, 10}, {FleeBetweenBombs, -9, -9, -5},
      {FleeBetweenBombs, 0, -1, -10}, {FleeToTheRight, 0, 0, 9},
  };
  for (const auto& given : cases) {
    Start("heroes=hero_001 auto");
    auto* hero = Fight().actors->GetMainHeroes()[0]->AsHero();
    fight_manager_auto& driver = *Fight().autoBattle;
    driver.EndWork(false);
    Place(hero, -2);
    Dummy(given.threatAt, "monster_000_small", MonsterLayer::Minion_Small);
    // The rule looks for this monster in this layer, so the dummy above has to match both or the
    // dodge would not begin.
    const CounterRule rule{"", {}, {Threat::kMonster, {"monster_000_small"}, MonsterLayer::Minion_Small}, 1};
    const auto strategy = given.dodge({&driver, hero}, rule);
    strategy->BeginStrategy();

    ASSERT_TRUE(RunUntil([&] { return driver.isStrategyWaiting(); }, 5));
    EXPECT_NEAR(hero->ActiveSkillTargetPos.x, given.aimedAt, 0.1f) << &given - cases;
    float nearest = 100;
    EXPECT_TRUE(RunUntil(
        [&] {
          // The closest approach over the whole wait is kept, because the hero may have left the
          // spot again by the frame in which the ticket comes back.
          nearest = std::min(nearest, std::abs(XOf(hero) - given.fleesTo));
          return !driver.isStrategyWaiting();
        },
        8));
    EXPECT_LT(nearest, 0.9f) << &given - cases;
    // Ends the strategy while its driver and hero still exist, as the next round starts a new
    // fight.
    strategy->EndStrategy();
  }
}

}  // namespace auto_test
