/*
 * Checks the people of the town: when they appear, how they walk and keep apart, what a touch
 * makes them do, and what is left when something interrupts them. The tests fill the player's
 * data, open the town, and then tap, step frames or call the town directly. They look both at the
 * hero on the street and at the state stored for it, since the stored one has to survive a reload.
 * Heroes holds the steps that several tests share, and TestScenes replaces the scenes' scheduler
 * in the last test to record the order of calls.
 */
#include "Data/Characters/Character.h"
#include "Data/Economy/CreamSkin.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/town/actors/town_actor_props.h"
#include "Scenes/town/actors/town_actorplay.h"
#include "Scenes/town/actors/town_guests.h"
#include "Scenes/town/town_residents.h"
#include "Town.h"

using Stored = UserData::Town::ActorState::Element;
using enum town_optioned_actor::Option;

namespace {

bool Plays(town_actor_prefab& actor, std::string_view name) { return actor.animation().IsPlayingAnimation(name); }

class Heroes : public Town {
 protected:
  // The second of waiting lets the buttons reach their places, because one that is still moving
  // may not react and would be tapped where it no longer is.
  void Choose(int option, std::string_view id = "hero_000") {
    Hero(id).ShowOptions();
    StepSeconds(1);
    Tap(*Hero(id).options->buttons[option]);
  }
  Stored& StoredState() { return *user->town->actorState.Get_Element("hero_000"); }
  // Searches the whole street and not just the hero, so food that was left behind is found too.
  Node* Food() {
    auto* food = street->GetNode().GetBelow<town_actor_object_food>();
    return food ? &food->GetNode() : nullptr;
  }
  // Takes the hero from hungry, by a tap on the balloon, to eating with food in hand. A failed
  // ASSERT leaves only this function, and the calling test goes on.
  void StartEating() {
    street->hero->TestHungryHero();
    StepFrames(3);
    ASSERT_EQ(StateOf(), "Hungry");
    Tap(Vec2(Hero().balloon->GetNode().WorldPosition()) + Vec2(0, 0.6f));
    StepSeconds(0.5f);
    ASSERT_EQ(StateOf(), "Eat");
    ASSERT_TRUE(Food());
  }
};

}  // namespace

TEST_F(Heroes, ComeWhenUnlockedAndStrollWithinTheirBound) {
  StandAt("hero_003", 2);
  // A hidden hero with a stored place: opening the town must neither show it nor keep that state.
  user->hero->Get_element("hero_003")->hiddenStatus = HiddenStatus::hidden;
  Unlock("hero_000");
  Open();
  Hush();
  log.Clear();
  ASSERT_EQ(user->hero->Get_unlockedHeroList().size(), 2);
  EXPECT_FALSE(Hero("hero_003").GetNode().IsActive());
  EXPECT_EQ(user->town->actorState.Get_Element("hero_003")->state, Stored::State::None);
  Unlock("hero_003");
  // Unlock changed only the data; this event is what brings the hero onto the open street.
  user->hero->Get_element("hero_003")->OnChanged.Invoke();
  EXPECT_TRUE(Hero("hero_003").GetNode().IsActive());

  float farthest = 0, longestStep = 0;
  // Three minutes at sixty frames a second.
  for (int frame = 0; frame < 60 * 180; ++frame) {
    const float before = Hero().currentPos();
    StepFrames();
    const float step = Hero().currentPos() - before;
    // The product is zero while the hero stands and positive while it moves the way it faces.
    ASSERT_GE(step * Hero().facing(), 0) << "it never walks backwards";
    longestStep = std::max(longestStep, std::abs(step));
    farthest = std::max(farthest, std::abs(Hero().currentPos()));
  }
  // The longest step of a frame times 60 is the speed in units a second, so a step is about 0.009.
  EXPECT_NEAR(longestStep * 60, 0.54f, 1e-3f);
  // The bound comes to about 7.18; getting beyond 2 proves that the hero strolled at all.
  EXPECT_THAT(farthest, testing::AllOf(testing::Gt(2), testing::Le(1 + 2 * 34.f / 11)));
  EXPECT_EQ(log.Text(), "");
}

TEST_F(Heroes, WhoJoinDuringAVisitTakeAFreeSpot) {
  Unlock("hero_000");
  Open();
  // Repeated, since a single arrival could find a good spot by luck.
  for (int visit = 0; visit < 20; ++visit) {
    user->hero->Get_element("hero_003")->hiddenStatus = HiddenStatus::hidden;
    street->OnTownStateChange();
    Unlock("hero_003");
    user->hero->Get_element("hero_003")->OnChanged.Invoke();
    // The kitchen's stretch has its middle at -1 and reaches 2 to each side, so nobody may join
    // between -3 and 1.
    EXPECT_GT(std::abs(Hero("hero_003").currentPos() + 1), 2) << "oven and cook";
    EXPECT_GT(std::abs(Hero("hero_003").currentPos() - Hero().currentPos()), 1.5f);
  }
}

TEST_F(Heroes, GreetThePlayerAndStopNeitherInEachOtherNorInTheKitchen) {
  for (const auto* row : UserData::Hero::heroList()) Unlock(row->name);
  Open();
  // Looks only at heroes that stand idle, as those who walk may pass each other and the kitchen.
  const auto standing = [&] {
    std::vector<float> places;
    for (const auto& [id, hero] : street->hero->heroes) {
      if (StateOf(id) == "Idle") places.push_back(hero->currentPos());
    }
    // Once sorted, comparing each place with the one before it covers every pair.
    std::ranges::sort(places);
    for (size_t i = 0; i < places.size(); ++i) {
      EXPECT_GT(std::abs(places[i] + 1), 2) << "oven and cook";
      EXPECT_TRUE(i == 0 || places[i] - places[i - 1] > 1.39f) << places[i];
    }
    return places;
  };
  for (int arrival = 0; arrival < 20; ++arrival) {
    street->OnTownStateChange();
    // At least three heroes stand within six units of the middle, where the player arrives.
    EXPECT_GE(std::ranges::count_if(standing(), [](float x) { return std::abs(x) < 6; }), 3);
  }
  // Sixty looks, three seconds apart, cover three minutes of strolling. The checks are inside the
  // call, so its result is not needed.
  for (int look = 0; look < 60; ++look) {
    StepSeconds(3);
    standing();
  }
}

TEST_F(Heroes, OneAtATimeShowsItsRingAndIsFollowed) {
  StandAt("hero_000", -2);
  StandAt("hero_001", 3);
  Open();
  Tap({-2, 1});
  StepSeconds(0.35f);
  const Vec3 pose = Hero().options->buttons[kPose]->GetNode().LocalPosition();
  // 1.06 to the side and 1.06 up is a button 1.5 units out at 45 degrees.
  EXPECT_NEAR(pose.x, 1.06f, 0.01f);
  EXPECT_NEAR(pose.y, 1.06f, 0.01f);

  // Opening the second hero's ring closes the first one, whose buttons are still flying back when
  // the next tap comes.
  Tap({3, 1});
  Tap(*Hero().options->buttons[kRelease]);
  EXPECT_EQ(StateOf(), "StayAtUserClickPos") << "a button on its way back does nothing";
  StepSeconds(1);
  EXPECT_FALSE(Hero().options->buttons[kPose]->GetNode().IsActive());
  EXPECT_NEAR(CameraX(), 3, 0.01f);

  ASSERT_TRUE(Hero("hero_001").options->isShowing);
  // Dragging the view closes the ring and ends the following, or the camera would pull back to the
  // hero.
  Drag(OnScreen({3, 1}), 50);
  EXPECT_FALSE(Hero("hero_001").options->isShowing);
  EXPECT_FALSE(street->camFollowTarget);

  // While furniture is being chosen, a tap on a hero must not open its ring.
  street->Set_Mode(town::ModeSetting_furniture_selecting());
  Tap({3, 1});
  EXPECT_FALSE(Hero("hero_001").options->isShowing);
}

TEST_F(Heroes, GoWhereTheyAreSentAndStayUntilReleased) {
  StandAt("hero_000", 0);
  Open();
  Choose(kMove);
  ASSERT_EQ(street->mode(), town::Mode::actorplay_moving);
  // The hero is sent to where the view is, so moving the camera picks the target.
  LookAt(-2);
  ASSERT_TRUE(street->Mode_MoveActor());
  EXPECT_NEAR(StoredState().pos, -2, 1e-3f);
  // From 0 to -2 the way leads left, hence -1; StandAt had stored 1.
  EXPECT_EQ(StoredState().dir, -1);

  StepSeconds(3);
  const auto* marker = street->cursor->GetNode().GetBelow<town_actor_movemarker>();
  ASSERT_TRUE(marker);
  EXPECT_EQ(marker->sprite_icon->sprite, Hero().sdIcon());
  // At the strolling speed of 0.54 units a second two units take about 3.7 seconds, so this is
  // ample for arriving.
  StepSeconds(15);
  EXPECT_FALSE(marker->GetNode().IsActive());
  EXPECT_NEAR(Hero().currentPos(), -2, 2e-3f);
  // A hero that was told to stay is not free for scenes until it is released.
  EXPECT_FALSE(Hero().canInteract());

  Choose(kRelease);
  EXPECT_EQ(StateOf(), "Idle");
  EXPECT_EQ(StoredState().state, Stored::State::None);
  EXPECT_FALSE(Hero().options->buttons[kRelease]->isVisible);
}

TEST_F(Heroes, ALoopingPoseIsStoredOutlivesHidingAndPlaysItsEnd) {
  Unlock("hero_000");
  Open();
  // A reference into the skin's own list: a list with one entry leaves the choice of pose no
  // chance.
  auto& poses = Hero().GetNode().GetBelow<skin_prefab_animationmeta>()->poseAnimationMetas;
  poses = {{"Wave"}};
  Choose(kPose);
  EXPECT_TRUE(Plays(Hero(), "Wave"));
  StepSeconds(1.5f);
  EXPECT_TRUE(Hero().canInteract());
  // A pose that does not loop ends by itself, so nothing is stored for it.
  EXPECT_EQ(StoredState().state, Stored::State::None);

  poses = {{"Pose_Sit"}};
  Choose(kPose);
  EXPECT_EQ(StoredState().poseName, "Pose_Sit");
  // Hidden and shown again; the stored pose has to be taken up once more.
  street->ToggleLine(town::LineType::Hero);
  street->ToggleLine(town::LineType::Hero);
  // Hunger has to wait while the pose lasts and shows only after the release below.
  Hero().SetHungry();
  StepSeconds(12);
  EXPECT_TRUE(Plays(Hero(), "Pose_Sit_Loop"));

  Choose(kRelease);
  EXPECT_TRUE(Plays(Hero(), "Pose_Sit_End"));
  StepSeconds(0.6f);
  EXPECT_EQ(StateOf(), "Hungry");
}

TEST_F(Heroes, APoseIsFoundByItsExactNameFirstAndAMissingOneIsLogged) {
  log.Allow("Pose_Juggle");
  Unlock("hero_000");
  user->town->Set_ActorState_Posing("hero_000", 5, 1, "Pose_Juggle");
  Open();
  // The pose is missing but the rest of the stored state counts: the hero still stands at 5, only
  // idle.
  EXPECT_TRUE(log.Has("Error loading pose: Pose_Juggle from actor hero_000"));
  EXPECT_EQ(Hero().currentPos(), 5);
  EXPECT_EQ(StateOf(), "Idle");
  EXPECT_EQ(Hero().facing(), -1);

  // "Emotion_Victory_Start" stands before it in the list.
  EXPECT_FALSE(Hero().poseResolver.SelectPose("Victory").isLoop);
  EXPECT_EQ(Hero().poseResolver.SelectPose("Pose_Nap").animationEnd, "Pose_Nap_End");
}

TEST_F(Heroes, EatFromTheHandAndWalkOn) {
  StandAt("hero_000", 1);
  Open();
  StartEating();
  const Vec3 hand = Hero().skinManager->GetSlotObject("hand_near")->WorldPosition();
  // Compares only x and y, as the food may lie at another depth than the hand.
  EXPECT_NEAR(glm::distance(Vec2(Food()->WorldPosition()), Vec2(hand)), 0, 1e-4f);
  EXPECT_FALSE(Hero().balloon->GetNode().IsActive());
  StepSeconds(2.5f);
  EXPECT_FALSE(Food());
  // A finished meal ends the order to stay that StandAt stored; an interrupted one, as in the next
  // test, does not.
  EXPECT_EQ(StateOf(), "Idle");
}

TEST_F(Heroes, AnInterruptedMealLeavesNoFoodInTheAirAndNoOrderUndone) {
  // In turn a new order, hiding and showing, a change of skin and a reload of the whole town.
  const std::function<void()> interruptions[] = {
      [&] { Hero().GotoUserClickPos(1.5f, true); },
      [&] { street->ToggleLine(town::LineType::Hero), street->ToggleLine(town::LineType::Hero); },
      [&] { Hero().ChangeSkinAndLoadState(Hero().skin); },
      [&] { street->OnTownStateChange(); },
  };
  StandAt("hero_000", 1);
  Open();
  Hush();
  log.Clear();
  for (const auto& interrupt : interruptions) {
    StartEating();
    interrupt();
    EXPECT_FALSE(Food());
    StepSeconds(4);
    // The order to stay is in force again, which is also the state in which the next round begins.
    EXPECT_EQ(StateOf(), "StayAtUserClickPos");
  }
  EXPECT_EQ(log.Text(), "");
}

TEST_F(Heroes, ANewSkinIsStoredAndItsDepthFollowsItsOrder) {
  Unlock("hero_000");
  Open();
  const auto* row = data::character().Get_element<data_character_element_hero>("hero_000");
  const auto* royal = Skin<data_skin_element_hero>("hero.hero_000.kingdom.000");
  // Set three times over, since a depth correction that was added at each change would pile up.
  for (int i = 0; i < 3; ++i) street->Mode_SetHeroSkin(row, royal);

  const SortingLayerComponent& sorting = *Hero().skinManager->sortingLayerComponent;
  EXPECT_EQ(user->town->Get_HeroSkin(row), royal);
  EXPECT_EQ(Hero().skinManager->skinObj->Name(), royal->name);
  // An order that is higher by 10 lowers z by 0.001.
  EXPECT_NEAR(Hero().GetNode().WorldPosition().z, sorting.sortingOffset() - sorting.sortingOrder * 0.0001f, 1e-5f);
}

TEST_F(Heroes, MeetForASceneAndShowWhatTheyFeel) {
  StandAt("hero_000", 0);
  Open();
  Hero().interactionHelper.SetPrepareInteraction(0.5f);
  Hero().emoticon->Play_Emoticon("heart");
  // Half a unit at 0.54 units a second takes about 0.93 seconds, so the hero has just arrived.
  StepSeconds(1);
  EXPECT_EQ(StateOf(), "WaitInteractionFinish");
  // Compared exactly: the hero ends on the spot itself and not merely near it.
  EXPECT_EQ(Hero().currentPos(), 0.5f);
  EXPECT_TRUE(Hero().isInteracting());
  const Node& balloon = *Hero().GetNode().Find("emoticon/body");
  EXPECT_EQ(balloon.LocalScale().x, 1);
  EXPECT_TRUE(balloon.Find("icon")->Get<engine::SpriteRenderer>()->sprite);

  Hero().interactionHelper.OnInteractionFinished();
  StepSeconds(0.3f);
  EXPECT_TRUE(Hero().canInteract());
  EXPECT_EQ(balloon.LocalScale().x, 0);

  Hero().emoticon->Stop_Emoticon(false);
  Hero().emoticon->Play_Emoticon("zzz");
  StepSeconds(1);
  EXPECT_EQ(balloon.LocalScale().x, 1) << "stopping a closed balloon must not close the next one";
}

// Writes down what the root tells the scenes' scheduler.
class TestScenes : public Component, public ITownInteraction {
 public:
  FIELDS(Component);
  void Initialize(town&) override { heard += "begin "; }
  // A hero adds a bare letter and anyone else a space and the id, so the text shows both who came
  // and in what order.
  void OnAddActor(std::string_view id) override { heard += id.starts_with("hero") ? "h" : Concat(" ", id); }
  void StopActorInteraction(std::string_view) override {}
  void StopAllInteractions() override { heard += "stop "; }
  std::string heard;
};
REGISTER_CLASS(TestScenes);

TEST_F(Heroes, ALoadedLayoutStopsTheScenesFirstAndLeavesNothingOfTheOldTown) {
  // The real town with the recorder on its root node; the dot makes the town use that node for its
  // scenes.
  const auto prefab = Template::FromText(
      "town", R"({"extends": "prefabs/scenes/town", "TestScenes": {}, "town": {"interaction_main": "."}})");
  StandAt("hero_000", 0);
  Store(kBench, 10);
  Open(prefab.get());
  std::string& heard = street->GetNode().Get<TestScenes>()->heard;

  const auto* dress = data::creamSkin().list().back();
  street->Mode_SetCreamSkin(dress);
  street->etc->TryAddETC000();
  EXPECT_EQ(heard, "begin hhhhhhhhhhh") << "nobody comes before the first season is over";
  user->oneTimeStage->Get_element("s1")->cleared = true;
  street->etc->TryAddETC000();
  ASSERT_TRUE(street->FindActor("etc_000"));

  // The marker, the open ring and the followed hero all refer to an actor that the reload is about
  // to destroy.
  street->cursor->actor->FixMarker(Hero());
  Hero().ShowOptions();
  const Ref<town_hero_prefab> old = &Hero();
  // Replaces the data as loading another layout would, while the street still shows the old one.
  user->town->furniture = {};
  user->town->actorState = {};
  user->town->background = "court";
  Store(kBarrel, 20);
  heard.clear();
  street->OnTownStateChange();
  StepFrames();

  // The scenes stop before anyone is added. The cream got its dress earlier but joins only with
  // the reload, so it is missing from the first record.
  EXPECT_EQ(heard, "stop hhhhhhhhhhh cream");
  // A Ref turns empty when its target is destroyed, so the hero was built anew and not reused.
  EXPECT_FALSE(old);
  EXPECT_FALSE(street->camFollowTarget);
  EXPECT_FALSE(street->actorplay->lastSelectedActor);
  EXPECT_FALSE(street->cursor->GetNode().GetBelow<town_actor_movemarker>());
  EXPECT_FALSE(street->FindActor("etc_000"));
  EXPECT_EQ(static_cast<town_cream_prefab*>(street->FindActor("cream"))->skin, dress);
  EXPECT_EQ(street->background->currentBackground->name, "court");
  EXPECT_EQ(Shown("back").size(), 0);
  EXPECT_EQ(Shown("front").size(), 1);
  // Empties the world while the local template still lives; otherwise that would happen only after
  // the test.
  engine::World::Reset();
}
