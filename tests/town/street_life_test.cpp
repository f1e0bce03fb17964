/*
 * Runs the walkers of the street frame by frame: neighbours, travellers, pets, and the scripted
 * scenes in which two actors meet. The tests set a walker's position or target directly, step the
 * world and then read its state. A scene takes both actors while it runs and must give them back
 * however it ends, so the scene tests keep asking who is free.
 */
#include "Data/Economy/CreamSkin.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/town/actors/town_guests.h"
#include "Scenes/town/actors/town_interaction.h"
#include "Scenes/town/actors/town_npc.h"
#include "Scenes/town/actors/town_pet.h"
#include "Scenes/town/actors/town_specialnpc.h"
#include "Town.h"

// Open or OpenWithEverybody has to come before the other helpers, which reach through the street
// unchecked.
class StreetLife : public Town {
 protected:
  // Includes inactive nodes, since a test asks about the tables while the line of neighbours is
  // hidden.
  town_npc& Neighbours() { return *street->GetNode().GetBelow<town_npc>(Inactive::Include); }

  std::vector<town_npc_prefab*> NeighboursOut() {
    std::vector<town_npc_prefab*> out;
    for (town_npc_prefab* npc : Neighbours().npcs) {
      if (npc->GetNode().IsActiveSelf()) out.push_back(npc);
    }
    return out;
  }

  // All heroes and the cream, who stroll far from the kitchen unless they are placed.
  void OpenWithEverybody() {
    for (const auto* hero : UserData::Hero::heroList()) Unlock(hero->name);
    user->oneTimeStage->Get_element("s1")->cleared = true;
    Open();
    // Keeps scenes from starting by themselves; the test of their timing switches them on again.
    Scenes().SetOnOff(false, false);
    for (town_actor_prefab* actor : street->everybody) {
      if (actor->heroMachine()) Place(actor->actorID(), -30);
    }
  }
  // Ends what the actor is doing before moving it. The id must name an actor in the town that has
  // a hero machine, as neither is checked.
  void Place(std::string_view id, float x) {
    street->FindActor(id)->heroMachine()->ForceIdle();
    street->FindActor(id)->heroMachine()->StandAt(x);
  }
  bool IsFree(std::string_view id) { return street->FindActor(id)->canInteract(); }

  // Asks before each frame, so a condition that already holds costs no time, and once more at the
  // end, so isOver must bear repeated calls. The assertion leaves only this helper: after a
  // failure the calling test goes on.
  void StepUntil(auto isOver, float seconds) {
    for (; seconds > 0 && !isOver(); seconds -= kFrameSeconds) StepFrames();
    ASSERT_TRUE(isOver());
  }
};

TEST_F(StreetLife, ANeighbourFindsTheTableInLongFramesAndFreesItWhenHidden) {
  Open();
  town_npc_prefab& npc = *NeighboursOut().front();
  auto& machine = dynamic_cast<town_actor_statemachine_npc&>(*npc.statemachine);
  npc.GetNode().SetLocalPosition({-3.25f, 0, 0});
  machine.targetPos = machine.kEnd;
  machine.shouldEat = true;
  // Frames of 0.1 seconds make for long strides, and the table must be noticed even if a stride
  // passes over it.
  for (int frame = 0; frame < 5; ++frame) engine::World::Step(0.1f);
  EXPECT_EQ(machine.state(), "Eat");
  EXPECT_FALSE(Neighbours().IsBistroTableEmpty(town_npc::TablePosition::Left));

  street->ToggleLine(town::LineType::NPC);
  EXPECT_TRUE(Neighbours().IsBistroTableEmpty(town_npc::TablePosition::Left));
  street->ToggleLine(town::LineType::NPC);
  npc.GetNode().SetLocalPosition({machine.kEnd - 0.1f, 0, 0});
  StepSeconds(1);
  EXPECT_FALSE(npc.GetNode().IsActiveSelf());
  EXPECT_EQ(NeighboursOut().size(), 4) << "another has taken its place";
  EXPECT_EQ(street->FindActor("npc_008"), Neighbours().npcs.back().Get());
}

TEST_F(StreetLife, ANeighbourRestsAnywhereButInTheKitchen) {
  StandAt("hero_000", 20);
  Open();
  town_npc_prefab& npc = *NeighboursOut().front();
  auto& machine = dynamic_cast<town_actor_statemachine_npc&>(*npc.statemachine);
  machine.targetPos = machine.kEnd;
  machine.shouldEat = false;
  // A rest is due at both spots, but 0 lies in the kitchen, so the neighbour walks on there and
  // rests only at 8.
  for (const auto& [x, state] : {std::pair{0.f, "Walk"}, {8.f, "Rest"}}) {
    npc.GetNode().SetLocalPosition({x - 0.2f, 0, 0});
    machine.shouldRest = true;
    machine.restTargetPos = x;
    StepSeconds(0.5f);
    EXPECT_EQ(machine.state(), state);
  }
}

TEST_F(StreetLife, ATravellerWaitsAtTheKitchenUntilFedAndThenLeaves) {
  Open();
  street->specialnpc->SpawnSpecialNPC(1);
  town_specialnpc_prefab& traveller = *street->specialnpc->GetSpecialNPC("specialnpc_000");
  StepSeconds(80);
  ASSERT_TRUE(traveller.canFeed());
  EXPECT_NEAR(std::abs(traveller.currentPos()), 3, 0.02);
  Tap(Vec2(traveller.balloon->GetNode().WorldPosition()) + Vec2(0, 0.6f));
  StepSeconds(0.5f);
  EXPECT_TRUE(street->GetNode().GetBelow<town_actor_object_food>());
  StepSeconds(90);
  EXPECT_FALSE(traveller.GetNode().IsActiveSelf());
}

TEST(PetMotions, AreFoundByTheirNames) {
  const std::string names[] = {"Idle",       "Idle_A",     "Idle_B_Begin", "Idle_B_Loop",
                               "Idle_B_End", "Idle_C_D_E", "Idle_C",       "Walk"};
  using Motion = town_actor_statemachine_pet::IdleMotionInfo;
  // The three Idle_B names come out as one motion marked true, and Idle_A as one marked false.
  // Bare Idle, Idle_C_D_E, Idle_C and Walk yield nothing.
  EXPECT_THAT(town_actor_statemachine_pet::FindIdleMotions(names),
              testing::ElementsAre(Motion{false, "Idle_A"}, Motion{true, "Idle_B"}));
}

TEST_F(StreetLife, PetsMoveInEveryOutfitAndKeepNearTheKitchen) {
  Open();
  for (const data_pet_element* row : data::pet().list()) {
    SCOPED_TRACE(row->name);
    town_pet& pets = *street->GetNode().GetBelow<town_pet>();
    pets.ClearPets();
    pets.SpawnPet(row);
    town_pet_prefab& pet = *pets.pets[row];
    const auto plays = [&](std::string_view start) {
      return std::ranges::any_of(pet.animation().GetAnimationList(), [&](const std::string& name) {
        return name.starts_with(start) && pet.animation().IsPlayingAnimation(name);
      });
    };
    // Taken by reference, because the outfit is compared by address below and a copy would not
    // match.
    for (const auto& outfit : row->skinInfoList) {
      StepUntil([&] { return plays("Idle_"); }, 120);
      street->Mode_SetPetSkin(row, &outfit);
      StepFrames(2);
      EXPECT_EQ(user->town->Get_PetSkin(row), &outfit);
      EXPECT_TRUE(plays("")) << outfit.name << " stands frozen";
      StepUntil([&] { return plays("Walk"); }, 20);
      EXPECT_LE(std::abs(pet.statemachine->RestingPos()), 10);
    }
  }
}

TEST_F(StreetLife, EverySceneIsPlayedToItsEndByEverybodyWhoMayPlayIt) {
  OpenWithEverybody();
  const auto& scenes = Scenes().interactionDataLoader->allInteractions;
  ASSERT_FALSE(scenes.empty());
  // A role open to all heroes is tried with one hero and with the cream, other roles only with the
  // actor they name.
  const auto castFor = [](const std::string& role, const char* standIn) {
    return role == "hero_all" ? std::vector<std::string>{standIn, "cream"} : std::vector{role};
  };
  for (const auto& scene : scenes) {
    for (const std::string& talker : castFor(scene.talker, "hero_009")) {
      for (const std::string& talkee : castFor(scene.talkee, "hero_010")) {
        // Both roles can come out as the cream, which cannot play opposite itself.
        if (talker == talkee) continue;
        SCOPED_TRACE(Concat(scene.interactionID, " ", talker, " ", talkee));
        Place(talker, 12);
        Place(talkee, 10);
        bool finished = false;
        Scenes().StartInteractionScript({{scene.interactionID, talker, talkee, scene.interactionScript}},
                                        [&](auto&) { finished = true; });
        StepUntil([&] { return finished; }, 20);
        // The talker walks from 12 to 11.75, which is 1.75 from the talkee at 10, and the talkee
        // faces it.
        EXPECT_FLOAT_EQ(street->FindActor(talker)->currentPos(), 11.75f);
        EXPECT_EQ(street->FindActor(talkee)->facing(), 1);
        EXPECT_TRUE(IsFree(talker) && IsFree(talkee) && !Scenes().IsInteractionRunning(scene.interactionID));
      }
    }
  }
}

TEST_F(StreetLife, HoweverASceneEndsBothAreFree) {
  OpenWithEverybody();
  log.Allow("nobody in the town is called");
  const struct {
    std::string why, script;
    std::function<void()> interrupt = [] {};
  } endings[] = {
      {"never waits", "DebugTalker(talker);"},
      {"fails", "yield PrepareInteraction(talker, talkee); stop_emoticon(stranger); yield wait(99);"},
      {"stopped", "", [&] { Scenes().StopActorInteraction("cream"); }},
      {"hidden", "", [&] { street->SetActiveLine(town::LineType::Hero, false); }},
      {"disabled", "", [&] { Scenes().SetEnabled(false); }},
      {"layout loaded", "", [&] { street->OnTownStateChange(); }},
  };
  for (const auto& [why, script, interrupt] : endings) {
    Place("hero_000", 10);
    Place("cream", 12);
    // Played by the endings that have no script of their own. It would hold both actors for 99
    // seconds, so two seconds in the cream is still taken in those rounds, while the other scripts
    // have already let it go.
    const char* lasting = "yield PrepareInteraction(talker, talkee); play_emoticon(talkee, heart, 3); yield wait(99);";
    Scenes().StartInteractionScript({{why, "hero_000", "cream", script.empty() ? lasting : script}});
    StepSeconds(2);
    EXPECT_EQ(IsFree("cream"), !script.empty()) << why;
    interrupt();
    StepSeconds(2);
    EXPECT_TRUE(IsFree("hero_000") && IsFree("cream") && !Scenes().IsInteractionRunning(why)) << why;
    // Brings back what a round may have hidden or disabled, so that the next scene can start.
    street->ResetAllLinesToDefault();
    Scenes().SetEnabled(true);
  }

  Scenes().StartInteractionScript({{"sent away", "hero_000", "cream", "yield PrepareInteraction(talker, talkee);"}});
  StepFrames(3);
  // The player's order takes the hero out of the scene, which must free the partner as well.
  Hero().GotoUserClickPos(Hero().currentPos(), true);
  StepSeconds(5);
  EXPECT_EQ(StateOf(), "StayAtUserClickPos");
  EXPECT_TRUE(IsFree("cream"));
}

TEST_F(StreetLife, ASceneNeedsBothNearAndRoomBetweenThem) {
  OpenWithEverybody();
  // Two actors may be 5 apart but not 5.01. In the third case somebody stands between them. In the
  // last they are only 4.8 apart, so it is the place that refuses them and not the distance.
  const struct {
    float first, second, third;
    bool meet;
  } cases[] = {{10, 15, -30, true}, {10, 15.01f, -30, false}, {10, 14, 12, false}, {-3.3f, 1.5f, -30, false}};
  for (const auto& [first, second, third, meet] : cases) {
    Place("hero_000", first);
    Place("hero_001", second);
    Place("hero_002", third);
    EXPECT_EQ(Scenes().CanInteract("hero_000", "hero_001"), meet) << first << " " << second << " " << third;
  }
  EXPECT_FALSE(Scenes().CanInteract("hero_000", "etc_000")) << "who is not in the town";
  // The commented line and the blank one are skipped, so the first line that counts is the one
  // with three names, where two are wanted.
  EXPECT_FALSE(town_interaction::InteractionData::Read("three", "// [a, b]\n\n[a, b, c]\n"));
  EXPECT_TRUE(log.Has("Interaction Script (three) has wrong talker info at first line: a, b, c"));
}

TEST_F(StreetLife, ScenesComeByThemselvesAndRestFromTheirEnd) {
  OpenWithEverybody();
  Scenes().SetOnOff(true, false);
  std::string played;
  // Puts the two heroes side by side before each look, as they could stroll apart while waiting.
  // Once a scene has been seen its id stays in played, and the answer remains yes.
  const auto oneHasBegun = [&] {
    Place("hero_000", 10);
    Place("hero_001", 12);
    for (const auto& scene : Scenes().interactionDataLoader->allInteractions) {
      if (Scenes().IsInteractionRunning(scene.interactionID)) played = scene.interactionID;
    }
    return !played.empty();
  };
  StepUntil(oneHasBegun, 15.1f);
  StepUntil([&] { return !Scenes().IsInteractionRunning(played); }, 20);
  // The rest counts from the end of the scene: still on after 19.9 seconds, over within the next
  // 20.3.
  StepSeconds(19.9f);
  EXPECT_TRUE(Scenes().IsInteractionCooldown(played));
  StepUntil([&] { return !Scenes().IsInteractionCooldown(played); }, 20.3f);
}
