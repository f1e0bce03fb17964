#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/skills/kit/MinionSpawnPoints.h"
#include "arena/SkillArena.h"

class Warnings : public SkillArena {
 protected:
  static std::vector<float> XsOf(const std::vector<Node*>& nodes) {
    std::vector<float> xs;
    for (const Node* node : nodes) xs.push_back(node->WorldPosition().x);
    return xs;
  }
};

TEST_F(Warnings, AnAreaLiesWhereItsFieldsAndItsCastersFacingSay) {
  const struct {
    const char* fields;
    float left, width;
  } cases[] = {
      {R"("pos_type": "Self")", -2, 4},
      {R"("pos_type": "Absolute", "spawn_center_pos": [3, 0], "area_pivot": "Left_Bottom")", -1, 4},
      {R"("pos_type": "Absolute", "spawn_center_pos": [3, 0], "area_pivot": "Left_Bottom", "flipPivotByCasterDirection": false)",
       3, 4},
      {R"("offset": [9, 0])", 6, 4},
      {R"("offset": [9, 0], "snap_play_area": false)", 7, 4},
      {R"("pos_type": "WholePlayArea", "offset": [9, 0])", -10, 20},
  };
  for (const auto& [fields, left, width] : cases) {
    SCOPED_TRACE(fields);
    Start();
    Heroes({0});
    Cast("fight_skill_warnarea_spawner", Concat(R"("widthField": 4, "destroy_after": 1, )", fields),
         {.base = "warn_area"});
    const Rect area = Fight().GetNode().GetBelow<fight_actor_inanimate_warnarea>()->warnArea();
    EXPECT_EQ(area.x, left);
    EXPECT_EQ(area.width, width);
  }
}

TEST_F(Warnings, ADelayedAreaWaitsOutAPauseAndGoesWithItsCasterOnlyIfAsked) {
  for (const bool tied : {true, false}) {
    Start();
    Heroes({0});
    Cast("fight_skill_warnareamaze_spawner",
         Concat(R"("widthField": 4, "delay": 1, "destroy_after": 3, "destroyOnActorInvalid": )",
                tied ? "true" : "false"),
         {.base = "warn_area_maze"});
    Fight().OnClick_Pause();
    RunFor(2);
    Fight().OnClick_Resume();
    EXPECT_THAT(Objects("warnarea_maze"), IsEmpty());
    RunFor(1);
    EXPECT_THAT(Objects("warnarea_maze"), SizeIs(1));
    EXPECT_THAT(Objects(), IsEmpty());

    Kill(Caster());
    RunFor(2);
    EXPECT_THAT(Objects("warnarea_maze"), SizeIs(tied ? 0 : 1));
    RunFor(3);
    EXPECT_THAT(Objects("warnarea_maze"), IsEmpty());
  }
}

TEST_F(Warnings, MarksGoToTheFirstTargetsFollowThemAndLeaveInTime) {
  const auto heroes = Heroes({3, 0, -3});
  const std::string_view atAll = R"("targetConditionData": {"targetCountsField": 9})";
  Cast("fight_skill_warnminion_spawner", R"("warnMinionType": "Big", "limitWarnCounts": true, "limitTargetCounts": 0)",
       {.base = "warn_minion", .level = atAll});
  Cast("fight_skill_warntarget_spawner", R"("limitWarnCounts": true, "limitTargetCounts": 2, "destroy_after": 1)",
       {.base = "warn_target", .level = atAll});
  Place(heroes[0], 5);
  RunFrames(1);
  EXPECT_THAT(XsOf(Objects("warnminion_big")), UnorderedElementsAre(3, 0, -3));
  EXPECT_THAT(XsOf(Objects("skill_warntarget")), UnorderedElementsAre(5, 0));
  RunFor(2);
  EXPECT_THAT(Objects("fight_skill_warn"), IsEmpty());
}

TEST_F(Warnings, AnAreaThatIsSpawnedOnATargetGoesOnFollowingIt) {
  auto* hero = Heroes({0})[0];
  Cast("fight_skill_warnarea_byskillstat_spawner", R"("widthField": 2, "destroyAfterField": 2)",
       {.base = "warn_area_by_stat",
        .summon =
            R"("summon_at_type": "At_Targets", "attatchpoint_type": "Slot_Feet", "follow_attatchpoint_object": true)"});
  RunFrames(2);
  Place(hero, 4);
  RunFrames(2);
  EXPECT_THAT(Objects(), IsEmpty());
  EXPECT_THAT(XsOf(Objects("skill_warnarea")), ElementsAre(FloatNear(4, 0.2f)));
}

TEST_F(Warnings, TheTickingEndsWithItsTimeOrAtOnceWithoutAClip) {
  Heroes({0});
  Cast("fight_skill_warn_timersfx", R"("delay": 0.5, "duration": 3)", {.base = "warn_ticks"});
  RunFor(2.5f);
  EXPECT_THAT(Objects(), SizeIs(1));
  RunFor(1.1f);
  EXPECT_THAT(Objects(), IsEmpty());

  Cast("fight_skill_warn_timersfx", R"("duration": 3)");
  RunFrames(2);
  EXPECT_THAT(Objects(), IsEmpty());
}

class Spawners : public Warnings {
 protected:
  void Call(std::string_view fields, std::string_view control = "shared_minionspawner") {
    Heroes({0});
    Cast(
        control,
        Concat(
            R"("minionSpawnInfo": {"minion_prefab": "prefabs/scenes/fight/character/monster/000/monster_000_bossWildBoar"}, )",
            fields),
        {.base = "spawner"});
  }
  // Where and when each came, over so many seconds. They are kept from walking.
  void Watch(float seconds) {
    for (const int last = frame + static_cast<int>(seconds / step); frame < last;) {
      RunFrames(1);
      const Actors minions = Fight().actors->GetMonstersOfLayer(MonsterLayer::Minion_Small);
      for (size_t i = xs.size(); i < minions.size(); ++i) {
        xs.push_back(Idle(minions[i])->Position().x);
        times.push_back(frame * step);
      }
    }
  }

  std::vector<float> xs, times;
};

TEST_F(Spawners, PointsStandInTheMiddleOfTheirCellsAndShapesStayOnTheField) {
  Start();
  MinionSpawnInfo row{.spawnShape = MinionSpawnInfo::SpawnShape::Line,
                      .spawnRule = MinionSpawnInfo::SpawnRule::InARow,
                      .spawnShapeWidth = 6,
                      .shapeSnapGround = true};
  EXPECT_THAT(DecideSpawnPoints(row, {0, 3, 0}, 3), ElementsAre(Vec2(-2, 0), Vec2(0, 0), Vec2(2, 0)));

  MinionSpawnInfo corner{.spawnShape = MinionSpawnInfo::SpawnShape::Rect,
                         .spawnShapeAt = MinionSpawnInfo::SpawnShapeAt::Pivot,
                         .spawnShapePivot = KervoPivot::Left_Bottom,
                         .spawnShapeWidth = 4,
                         .spawnShapeHeight = 2};
  for (const Vec2 point : DecideSpawnPoints(corner, {}, 20)) EXPECT_TRUE(Rect({-10, 0, 4, 2}).Contains(point));
}

TEST_F(Spawners, OneBatchComesOneByOneAfterItsWarning) {
  Call(R"("spawnAtOnceField": 2)");
  Watch(0.5f);
  EXPECT_THAT(XsOf(Objects("warnminion_small")), UnorderedElementsAre(-5, 5));
  Watch(2);
  EXPECT_THAT(xs, ElementsAre(-5, 5));
  EXPECT_THAT(times, Pointwise(FloatNear(0.04f), {1.2f, 1.4f}));
  EXPECT_THAT(Objects(), IsEmpty());
}

TEST_F(Spawners, RepeatedBatchesFillTheNeighbouringPointsThatWereAnnouncedUntilTheCasterDies) {
  Call(
      R"("spawnAtOnceField": 2, "maximumSpawnCount": 5, "repeat_spawn": true, "spawnTermField": 5, "spawnDelayAfterWarn": 0)",
      "shared_minionspawner_fixedpoint");
  Watch(3.9f);
  EXPECT_THAT(Objects("warnminion_small"), IsEmpty());
  Watch(0.7f);
  const std::vector<float> announced = XsOf(Objects("warnminion_small"));
  Watch(1);
  ASSERT_THAT(xs, AllOf(SizeIs(2), UnorderedElementsAreArray(announced)));
  EXPECT_THAT(std::abs(xs[0] - xs[1]), AnyOf(4, 16));
  Watch(5.1f);
  EXPECT_THAT(times, Pointwise(FloatNear(0.06f), {5.2f, 5.4f, 10.6f}));

  Kill(Caster());
  Watch(1);
  EXPECT_THAT(xs, SizeIs(3));
  EXPECT_THAT(Objects(), IsEmpty());
}

TEST_F(Spawners, AFullLayerTakesNoMore) {
  Call(R"("spawnAtOnceField": 80, "offset_time_per_spawn": 0, "warnSpawnArea": false)");
  Watch(2);
  EXPECT_TRUE(Fight().actors->MonsterLayerOverflows(MonsterLayer::Minion_Small));
  EXPECT_LT(xs.size(), 80u);
  EXPECT_THAT(Objects(), IsEmpty());
}
