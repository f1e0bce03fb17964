/*
 * Plays the town's development scenes with scripted keys and pointer moves, and checks what they
 * do to the camera, the hour and the heroes. Each test first calls Open, which starts the game
 * without an account and swaps the scene. The player then sends input and lets frames pass, and
 * the results are read straight from the live world.
 */
#include "App/Main.h"
#include "DevTools/QuickStart.h"
#include "DevTools/UserDataUtils.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Assets/Template.h"
#include "Engine/Input/Input.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Tree/World.h"
#include "Scenes/town/actors/town_actor_statemachine_hero.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/town.h"
#include "User/Account/User.h"
#include "Utilities/Prefabs/PrefabSwapper.h"
#include "doubles/GameTest.h"

class TownStaging : public GameTest {
 protected:
  void Open(std::string_view path) {
    QuickStart::RunWithoutAccount();
    Main::ins()->sceneSwapper->SwapTo(Template::Load(path));
    player.StepFrames(2);
  }
  // Dereferences without a check, so it may be called only after Open has brought in a scene with
  // a town.
  static town& Street() { return *engine::World::Root().GetBelow<town>(); }

  engine::Playthrough player;
};

TEST_F(TownStaging, ASequenceHasTheCameraAndTheHourUntilItIsStopped) {
  Open("prefabs/dev/video");
  EXPECT_NE(Street().userData, User::userData.get());
  const float playersHour = Street().ambient()->hour();
  // Also after a stop, and in a town that is opened meanwhile.
  for (int take = 0; take < 2; ++take) {
    player.Do("key 4\nwait 1\nkey Keypad0\nwait 8");
    EXPECT_NEAR(Street().cam()->GetNode().WorldPosition().x, -9, 0.01);
    EXPECT_NEAR(Street().ambient()->hour(), 20, 0.01);

    player.Do("key `");
    EXPECT_EQ(Street().playMode, town::PlayMode::idle);
    EXPECT_EQ(Street().cam()->GetNode().LocalPosition(), Vec3(0));
    EXPECT_NEAR(Street().ambient()->hour(), playersHour, 0.01);
  }
}

TEST_F(TownStaging, TheStartKeepsFourHeroesInThePicture) {
  Open("prefabs/dev/video");
  player.Do("key e");
  for (const auto& [id, hero] : Street().hero->heroes) {
    // Ids compare as text: hero_003 is below the bound, hero_010 is above it.
    if (id < "hero_004") {
      EXPECT_GT(hero->currentPos(), -20) << id;
    } else {
      EXPECT_NEAR(hero->currentPos(), -30, 0.1) << id;
      EXPECT_EQ(hero->heroMachine()->targetPos, -35) << id;
    }
  }
}

TEST_F(TownStaging, TheTestCameraFollowsADragAndSwingsBack) {
  Open("prefabs/dev/orbit");
  const Node& camera = *engine::World::Root().Find("orbit/camera");
  engine::Input::PressPointer({300, 300});
  player.StepFrames(1);
  engine::Input::MovePointer({700, 300});
  player.Do("wait 2");
  // The pointer is still down here, so x 6 is where the drag holds the camera; its forward
  // direction then points back to the left, 45 degrees from the x axis.
  EXPECT_NEAR(camera.WorldPosition().x, 6, 0.01);
  EXPECT_NEAR((camera.WorldRotation() * Vec3(0, 0, 1)).x, -std::sqrt(0.5), 0.01);
  engine::Input::ReleasePointer({700, 300});
  player.Do("wait 2");
  EXPECT_NEAR(camera.WorldPosition().x, 0, 0.01);
}
