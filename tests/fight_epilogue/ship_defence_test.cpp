#include "Scenes/fight/actors/epilogue/ShipDefence.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "arena/SkillArena.h"

class ShipDefence : public SkillArena {
 protected:
  using Ship = fight_actor_animate_character_object_ship;
  static constexpr float kBesideShip = -4;
  using Pirate = fight_actor_animate_character_monster_epilogue_pirateSelfDestruct;

  ShipDefence() {
    floor.floorType = FloorType::ShipDefence;
    floor.prefab_background_path = "prefabs/scenes/fight/floorstyle/s4_005_dusk";
    floor.defence_object_code = "object_epiloguesub_ship";
  }

  Pirate* Leap(float x) { return dynamic_cast<Pirate*>(Monster("monster_epilogue_pirateSelfDestruct", x)); }
};

TEST_F(ShipDefence, APirateLandsWithAThumpAndInTheEndBurstsBesideTheShip) {
  Heroes({kBesideShip + 0.5f});
  Pirate* pirate = Leap(kBesideShip);
  RunFor(2.4f);
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0)));
  EXPECT_TRUE(pirate->IsInvalid());
  EXPECT_EQ(Ship::Get_Instance()->hitCountCurrent, 0);
  RunFor(0.2f);
  EXPECT_FALSE(pirate->IsInvalid());

  ASSERT_TRUE(RunUntil([&] { return Ship::Get_Instance()->hitCountCurrent > 0; }, 15));
  EXPECT_THAT(Hits(), SizeIs(2));
  EXPECT_EQ(Fight().actors->GetAllMonstersCount(), 1);
  RunFor(1);
  EXPECT_EQ(Fight().actors->GetAllMonstersCount(), 0);
  EXPECT_FALSE(pirate->GetNode().IsActive());
  EXPECT_EQ(Ship::Get_Instance()->hitCountCurrent, 1);
}

TEST_F(ShipDefence, ABeatenPirateNeverBursts) {
  Heroes({5});
  Pirate* pirate = Leap(kBesideShip);
  RunFor(3);
  Kill(pirate);
  RunFor(15);
  EXPECT_EQ(Ship::Get_Instance()->hitCountCurrent, 0);
  EXPECT_FALSE(pirate->GetNode().IsActive());
}

TEST_F(ShipDefence, OneWhoIsBeatenWhileHeSwellsBurstsAllTheSame) {
  Heroes({5});
  Pirate* pirate = Leap(kBesideShip);
  ASSERT_TRUE(RunUntil([&] { return pirate->control->Is(status::CastSkill); }, 20));
  RunFor(0.1f);
  Kill(pirate);
  RunFor(4);
  EXPECT_FALSE(pirate->GetNode().IsActive());
  EXPECT_EQ(Fight().actors->GetAllMonstersCount(), 0);
  EXPECT_EQ(Ship::Get_Instance()->hitCountCurrent, 1);
}

TEST_F(ShipDefence, WhatIsInTheAirWhenTheFightEndsStillLands) {
  floor.preload_object_codes = {"object_epiloguesub_cannonhandler"};
  Heroes({6});
  ASSERT_TRUE(RunUntil([&] { return !Objects("object_epiloguesub_cannonball").empty(); }, 15));
  Leap(kBesideShip);
  RunFor(0.8f);
  EXPECT_THAT(Objects("monster_epilogue_pirateShip_auto_000"), SizeIs(1));
  Fight().referee->NotifyFightFailed();
  RunFor(4);
  EXPECT_THAT(Objects("object_epiloguesub_cannonball"), IsEmpty());
  EXPECT_THAT(Objects("monster_epilogue_pirateShip_auto_000"), IsEmpty());
  EXPECT_THAT(Objects("monster_epilogue_pirateSelfDestruct_flight_auto_000"), IsEmpty());
}

TEST_F(ShipDefence, OnlyBlastsThatCountHarmTheShipAndTheLastOneLosesTheFight) {
  Heroes({5});
  Ship* ship = Ship::Get_Instance();
  Cast("shared_AOE", R"("widthField": 30, "durationField": 0.5, "effect_term": 0.1)", {.base = "area"});
  RunFor(1);
  EXPECT_EQ(ship->hitCountCurrent, 0);

  ship->hitCountCurrent = ship->hitCountTotal() - 1;
  Perform(Idle(Leap(kBesideShip)), "monster_epilogue_pirateSelfDestruct_auto_001");
  RunFor(0.2f);
  EXPECT_EQ(ship->hitCountCurrent, ship->hitCountTotal());
  EXPECT_EQ(verdicts, std::vector{false});
}

TEST_F(ShipDefence, TheFirstOfThreeCannonballsIsAimedAtAHero) {
  floor.preload_object_codes = {"object_epiloguesub_cannonhandler"};
  Heroes({6});
  std::vector<float> aims;
  for (int shot = 0; shot < 7; ++shot) {
    ASSERT_TRUE(RunUntil([&] { return !Objects("object_epiloguesub_cannonball").empty(); }, 15));
    aims.push_back(Objects("object_epiloguesub_cannonball")[0]->WorldPosition().x);
    ASSERT_TRUE(RunUntil([&] { return Objects("object_epiloguesub_cannonball").empty(); }, 3));
    Place(Fight().actors->GetMainHeroes()[0], 6);
  }
  EXPECT_EQ(aims[0], 6);
  EXPECT_EQ(aims[3], 6);
  EXPECT_EQ(aims[6], 6);
  EXPECT_NE(aims[1], aims[2]);
}

// A pea goes through the whole party, and its target feels it twice.
TEST_F(ShipDefence, APeaFliesOnThroughEverybody) {
  Heroes({2, -1, -4});
  Perform(Idle(Monster("monster_epilogue_pirateMachineGun", 5)), "monster_epilogue_pirateMachineGun_default_000");
  RunFor(2);
  const auto on = [&](int hero) {
    return std::ranges::count_if(Hits(), [=](const Hit& hit) { return hit.hero == hero; });
  };
  EXPECT_EQ(on(0), 2 * on(1));
  EXPECT_EQ(on(1), on(2));
  EXPECT_GT(on(2), 0);
}
