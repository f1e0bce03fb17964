// The developers' ways into a fight.

#include "App/Main.h"
#include "Data/Economy/MiningLv.h"
#include "DevTools/FightSetup.h"
#include "DevTools/FightTests/FightTrial.h"
#include "DevTools/FightTests/Testcase.h"
#include "DevTools/FightTests/fighttester.h"
#include "Engine/Tree/World.h"
#include "Utilities/Prefabs/PrefabSwapper.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "arena/Arena.h"

namespace {

using testing::ElementsAre;

class Tester : public Arena {
 protected:
  void SetUp() override {
    DataFor("");
    Main::ins()->sceneSwapper->resourcesPath = "arena/scenes";
  }

  static std::shared_ptr<Testcase> Case(std::string style, int level) {
    return std::make_shared<Testcase>(TestcaseRow{.stage = "000",
                                                  .style = std::move(style),
                                                  .monster_lv = 20,
                                                  .hero_0 = "hero_000",
                                                  .hero_2 = "hero_001",
                                                  .goldlv_hp = level,
                                                  .goldlv_damage = level});
  }
};

TEST_F(Tester, PlaysItsCasesInTurnAndGoesHomeAtTheUsualSpeed) {
  std::vector<std::string> played;
  bool isFinished = false;
  fighttester& tester = fighttester::Create();
  tester.BeginTest({Case("001", 100), Case("nowhere", 1), Case("003", 1)});
  tester.OnTestCaseFinished = [&](fighttester&, Testcase&) {
    played.push_back(Concat(tester.GetTestProgressText(), " ", engine::EnumName(Fight().fightState)));
  };
  tester.OnTestFinished = [&](fighttester&) { isFinished = true; };

  ASSERT_TRUE(RunUntil([&] { return isFinished; }, 60));
  EXPECT_THAT(played, ElementsAre("1 of 3 testcases... fight_success", "3 of 3 testcases... fight_fail"));
  EXPECT_TRUE(log.Has("there is no floor 000_nowhere"));
  EXPECT_EQ(Main::ins()->Get_CurrentScene(), "outgame");
  EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(Tester, StoppingLeavesTheFightAtTheUsualSpeed) {
  fighttester& tester = fighttester::Create();
  tester.BeginTest({Case("001", 1)});
  RunFrames(30);
  EXPECT_EQ(Time::Scale(), 10);
  tester.StopTest();
  RunFrames(1);
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_EQ(tester.GetTestProgressText(), "No Test in progress!");
}

TEST_F(Tester, ACaseHoldsItsLevelsToTheTablesAndReadsItsFlags) {
  const Testcase testcase({.stage = "000",
                           .style = "001",
                           .worldeffects = {"0", "1", "0", "1"},
                           .hero_0 = "hero_000",
                           .goldlv_hp = -4,
                           .mininglv_critical = 100'000});
  EXPECT_EQ(testcase.mininglv_critical, data_miningLv_element::Debug_GetMiningLvMax("miningLv.critical"));
  const std::shared_ptr<FightData> fight = testcase.GetFightData();
  EXPECT_EQ(fight->heroHPLv, 1);
  EXPECT_GT(fight->TryGetHeroGlobalStat("miningLv.critical"), 0);
  ASSERT_EQ(fight->worldEffects.size(), 2u);
  EXPECT_EQ(fight->worldEffects[1]->name, "worldeffect_countable_003");
}

class Leak : public Component {
 public:
  void Frame() override {
    static const Template* const prefab = Template::Load("arena/scenes/story");
    if (fight_manager::ins && Time::FrameNumber() % 30 == 0)
      fight_manager::ins->prefabVarietyPooler->Obtain(prefab, true);
  }
};

TEST_F(Tester, ATrialOfTheReportFindsAWrongVerdictAndAPoolThatOnlyGrows) {
  ResetRoots();
  engine::World::Root().AddChild("leak").Add<Leak>();
  const FightTrial::Result result = FightTrial{FightTrial::Kind::Weak, "000_002 strength=3"}.Play();
  EXPECT_THAT(result.errors, ElementsAre("the weak party won", testing::HasSubstr("arena/scenes/story only grows")));
  EXPECT_THAT(result.skillsCast, testing::IsSupersetOf({"hero_001_active_000", "monster_000_boss_default_000"}));
}

TEST_F(Tester, ATestSceneRunsItsClockWithoutAReferee) {
  const auto scene = Template::FromText("test", R"({"extends": "prefabs/scenes/fight",
    "fight_manager": {"isTestMode": true}, "/world": {"/floor": {"extends": "arena/floor"}}})");
  scene->Instantiate(engine::World::Root());
  RunFor(1);
  EXPECT_TRUE(Fight().IsPlaying());
  EXPECT_EQ(Fight().time->fightTimeSinceFightStart, 1);
  EXPECT_GT(Fight().fightData->TryGetHeroGlobalStat("miningLv.critical"), 0);
  engine::World::Reset();
}

TEST_F(Tester, AWrongWordOfASetupIsNamed) {
  for (const char* word :
       {"000_999", "heroes=monster_000_small", "level=high", "level=-1", "monsters=hero_000*2", "auto=1"}) {
    EXPECT_THROW(FightSetup::Parse(word), std::invalid_argument) << word;
  }
}

}  // namespace
