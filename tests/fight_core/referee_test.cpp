#include "Data/data.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "arena/Arena.h"

namespace {

using testing::ElementsAre;

class Referee : public Arena {
 protected:
  static data_fightpattern_element Group(data_fightpattern_element pattern, std::vector<std::string> monsters) {
    for (std::string& monster : monsters) {
      data_fightspawninfo_element& spawn = pattern.spawn_infos.emplace_back();
      spawn.monster_dataCode = std::move(monster);
      spawn.Set_wave_spawn_at({9, 0});
    }
    return pattern;
  }
  // Its one hero stands far from the monsters and does nothing.
  void Begin(std::vector<data_fightpattern_element> patterns) {
    floor.waves.front().patterns = std::move(patterns);
    hero = Idle(Start("heroes=hero_000 level=200").actors->GetMainHeroes()[0]);
  }
  Actors Wave() { return Fight().actors->GetMonstersAliveOfLayer(MonsterLayer::Stage); }
  int WavesBegun() { return Fight().referee->currentWaveCount; }

  const std::string small = "monster_000_small";
  fight_actor_animate* hero = nullptr;
};

TEST_F(Referee, GroupsComeOneByOneAndTheLastOnesLeftFallWithTheWin) {
  Begin({Group({}, {small, small}), Group({.enemy_left = 2}, {small, small, small})});
  EXPECT_EQ(Fight().referee->totalWaves, 2);
  RunFrames(12);
  EXPECT_EQ(Wave().size(), 1u);
  RunFrames(1);
  EXPECT_EQ(Wave().size(), 2u);

  RunFor(1);
  Kill(Wave()[0]);
  RunFor(1);
  EXPECT_EQ(WavesBegun(), 1);
  Kill(Wave()[0]);
  RunFor(1);
  EXPECT_EQ(WavesBegun(), 2);
  EXPECT_TRUE(verdicts.empty());

  Kill(Wave()[0]);
  RunFrames(4);
  EXPECT_THAT(verdicts, ElementsAre(true));
  EXPECT_TRUE(Wave().empty());
}

TEST_F(Referee, ATimedGroupEndsEarlyOnlyIfItMay) {
  for (const bool waits : {true, false}) {
    Begin({Group({.clear_condition = ClearCondition::Timeout, .time_to_elapse = 3, .wait_timeout = waits}, {small})});
    RunFor(1);
    Kill(Wave()[0]);
    ASSERT_TRUE(RunToVerdict(5));
    EXPECT_NEAR(frame * step, waits ? 3.25f : 1.05f, 0.05f);
  }
}

TEST_F(Referee, ABossGroupEndsWithItsBossThoughAnotherStillSleeps) {
  floor.isBoss = true;
  const auto bossGroup = Group({.clear_condition = ClearCondition::Boss_Killed}, {"monster_000_boss", small});
  Begin({bossGroup, bossGroup});
  EXPECT_EQ(Fight().referee->totalWaves, 1);
  if (Fight().actors->GetMonstersCount(MonsterLayer::Sleeping) == 0) {
    Fight().actors->SpawnMonster(bossGroup.spawn_infos[0].monster_data()->prefab_character_fight(), nullptr, {},
                                 MonsterLayer::Stage, true);
  }
  RunFor(3);
  Kill(Fight().actors->FindBoss(MonsterLayer::Stage));
  RunFrames(2);
  EXPECT_EQ(WavesBegun(), 2);
}

TEST_F(Referee, APartyThatFallsAsTheLastGroupClearsHasLost) {
  Begin({{.clear_condition = ClearCondition::Manual}});
  Fight().referee->NotifyPatternClearedManual();
  RunFrames(1);
  Kill(hero);
  RunFor(1);
  EXPECT_THAT(verdicts, ElementsAre(false));
}

TEST_F(Referee, NoMonsterComesAfterTheVerdict) {
  Begin({Group({}, {small, small, small})});
  Fight().referee->NotifyFightFailed();
  RunFor(1);
  EXPECT_EQ(Wave().size(), 1u);
}

TEST_F(Referee, EachTypeOfFloorHasItsOwnEnd) {
  enum Deed { kNothing, kPartyFalls, kWavesEnd };
  using enum FloorType;
  const struct {
    FloorType type;
    const char* stage;
    Deed deed;
    float seconds;
    std::vector<bool> verdicts;
  } cases[] = {
      {Daily, "floor", kPartyFalls, 1, {true}},
      {Daily, "floor", kWavesEnd, 1, {}},
      {Weapon, "timed_floor", kNothing, 1.5f, {}},
      {Weapon, "timed_floor", kNothing, 2.5f, {false}},
      {DailyBossS1, "timed_floor", kWavesEnd, 1, {true}},
      {S3DefenceBoss, "floor", kWavesEnd, 1, {false}},  // nothing stands there to be defended
      {MazeDefence, "floor", kWavesEnd, 1, {true}},
      {Mining, "mining_floor", kWavesEnd, 59, {}},
      {Mining, "mining_floor", kNothing, 61, {true}},
      {Mining, "floor", kNothing, 61, {}},
  };
  floor.timeoutAmount = 2;
  floor.defence_object_code = "hero_001";  // anybody with health will do
  step = 0.25f;
  for (const auto& c : cases) {
    SCOPED_TRACE(Concat(engine::EnumName(c.type), ", case ", &c - cases));
    floor.floorType = c.type;
    floor.prefab_background_path = Concat("arena/", c.stage);
    Begin({{.clear_condition = ClearCondition::Manual}});
    if (c.deed == kPartyFalls) Kill(hero);
    if (c.deed == kWavesEnd) Fight().referee->NotifyPatternClearedManual();
    RunFor(c.seconds);
    EXPECT_EQ(verdicts, c.verdicts);
  }
}

}  // namespace
