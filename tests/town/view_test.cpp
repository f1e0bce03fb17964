/*
 * Checks what the player sees and hears of the street: sky and ambient sound by the hour, the
 * camera under fingers and wheel, and the blurred still that covers the town while its camera is
 * off. The tests change user data, settings or pointer input, step the world, and read the
 * outcome. Sky and camera move gently, so seconds have to pass before their final values are
 * checked.
 */
#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Draw/RenderTarget.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "Engine/Sound/SoundSource.h"
#include "Town.h"

using engine::Input;

namespace {
// One town hour in the unit of the user's clock.
constexpr int64_t kHour = 84'000;
}

TEST_F(Town, TheSkyFollowsThePlayersClockAndCatchesUpGently) {
  // After three years, a float would no longer tell the minutes apart.
  user->time_started = 1'000'000;
  // The sky shows 7.05 when 50,000 days and 4.05 hours have passed, so the count begins at hour 3.
  user->time_calculated = 1'000'000 + (50'000 * 24 + 4) * kHour + kHour / 20;
  Store(kBench, 10);
  Open();
  const auto hourOf = [](const Component& thing) { return thing.GetNode().GetBelow<engine::SceneryRenderer>()->hour; };
  EXPECT_NEAR(hourOf(*street->background), 7.05f, 1e-3f);

  // The three whole days make no difference; the ten hours lead to 17.05, and half a second covers
  // about four of them.
  user->time_calculated += (3 * 24 + 10) * kHour;
  StepSeconds(0.5f);
  EXPECT_NEAR(hourOf(*street->background), 11, 0.1f);
  StepSeconds(10);
  EXPECT_NEAR(hourOf(*Shown("back")[0]), 17.05f, 0.01f);

  // Going back is not eased: a single frame is enough.
  user->time_calculated -= 2 * kHour;
  StepFrames();
  EXPECT_NEAR(hourOf(*street->background), 15.05f, 0.01f);

  street->playMode = town::PlayMode::animation;
  user->time_calculated += kHour;
  StepSeconds(1);
  EXPECT_NEAR(hourOf(*street->background), 15.05f, 0.01f);
}

TEST_F(Town, SoundsOfTheHourAreAsLoudAsTheAmbientVolumeAllows) {
  Template::Load("prefabs/app/main_debug")->Instantiate(engine::World::Root());
  Open();
  town_background_element_ambient& ambient = *street->ambient();
  ambient.debug = true;
  ambient.debugTargetTime = 0.5f;
  Main::ins()->Sound->ambient->volume = 0.5f;
  StepSeconds(2);
  EXPECT_TRUE(ambient.audio_night->IsPlaying());
  // The night has its full share, so it is as loud as the ambient volume of 0.5, and the other two
  // are silent.
  EXPECT_NEAR(ambient.audio_night->volume, 0.5f, 0.01f);
  EXPECT_NEAR(ambient.audio_morning->volume + ambient.audio_dawn->volume, 0, 0.01f);
}

TEST_F(Town, OneFingerPansLessWhenTwoHaveZoomedIn) {
  Open();
  Drag({640, 600}, -320);
  EXPECT_FLOAT_EQ(street->input->targetPos.x, 10);

  Input::PressPointer({500, 600}, 1);
  Input::PressPointer({700, 600}, 2);
  Input::MovePointer({400, 600}, 1);
  Input::MovePointer({800, 600}, 2);
  Input::MovePointer({928, 600}, 2);
  Input::ReleasePointer({400, 600}, 1);
  Input::ReleasePointer({928, 600}, 2);
  StepFrames();
  EXPECT_FLOAT_EQ(street->input->zoomAmount, 0.5f);
  Input::MovePointer({640, 600});
  Input::Scroll({0, 20});
  // The same drag that first brought the target to 10 adds only 4 now that the view is zoomed in.
  Drag({640, 600}, -320);
  EXPECT_FLOAT_EQ(street->input->targetPos.x, 14);

  // Drags far past the edge; the camera stops at 40, the middle of the last cell, 80.
  for (int i = 0; i < 10; ++i) Drag({1000, 600}, -800);
  StepSeconds(2);
  EXPECT_NEAR(CameraX(), 40, 1e-3f);
  EXPECT_NEAR(street->cam()->cam->GetNode().LocalPosition().z, street->cam()->pos_zoom_max.z, 1e-3f);
}

TEST_F(Town, ANewBackgroundsCameraFindsThePlaceAndTheActors) {
  StandAt("hero_000", 12);
  Open();
  LookAt(12);
  // Does not keep the background alive, so it turns false once the element is destroyed.
  const Ref<town_background_element> before = street->background->element;
  street->background->Set_Background(street->background->currentBackground);
  EXPECT_TRUE(before);

  street->background->ChangeBackGround(data::townBackground().Get_element("peaks"));
  EXPECT_FALSE(before);
  EXPECT_EQ(user->town->background, "peaks");
  StepSeconds(1.5f);
  Tap({12, 1});
  StepSeconds(0.5f);
  Tap(*Hero().options->buttons[town_hero_prefab::kRelease]);
  EXPECT_EQ(StateOf(), "Idle");
}

TEST_F(Town, TheStillStaysWhileTheCameraIsOffUnlessTheWindowOrTheBackgroundChanges) {
  Open();
  town_background_element_cam& view = *street->cam();
  view.RenderTexture_blur();
  const auto first = view.blur_texture2d;
  view.SetActive(false);
  view.RenderTexture_blur();
  StepFrames();
  EXPECT_EQ(view.blur_texture2d, first);

  engine::Window::SetSize({960, 720});
  StepFrames();
  // Only the shape is compared, 4 to 3 like the window, so the still may be smaller.
  EXPECT_EQ(view.blur_texture2d->Size().width * 3, view.blur_texture2d->Size().height * 4);
  EXPECT_NEAR(OnScreen({6.4f, 0}).x, 960, 0.5f) << "a narrow window sees the whole breadth";

  street->background->ChangeBackGround(data::townBackground().Get_element("peaks"));
  // The camera is asked for anew, since view came with the background that was replaced.
  EXPECT_TRUE(street->cam()->blur_texture2d);
  EXPECT_FALSE(street->cam()->cam->IsEnabled()) << "the view still covers the town";
}
