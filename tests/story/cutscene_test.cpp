/*
 * Short scripts run on cutscene stages, and the tests read from portraits, actors, skeleton tracks
 * and the director what the commands did. Apart from the cook, who gets a template of its own, a
 * test starts with Play and then waits for a moment chosen to fall between two steps of the
 * script. The numbers in a script's wait calls and in the test's Wait calls therefore belong
 * together: changing one without the other moves the check to another step.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Sound/SoundSource.h"
#include "Scenes/story/cutscene/CameraShake.h"
#include "Scenes/story/cutscene/story_cutscene_actor.h"
#include "Scenes/story/cutscene/story_cutscene_s4_cevicheShipAnimator.h"
#include "Scenes/story/cutscene/story_element_cutscene.h"
#include "Scenes/story/cutscene/story_main_055_events.h"
#include "Scenes/story/cutscene/story_manager_cutscene_portrait_controller.h"
#include "Scenes/story/story_closeup.h"
#include "story/Story.h"

namespace {

using enum KervoPivot;

class Cutscene : public Story {
 protected:
  // Null when no portrait stands on that side, for example once a hide_portrait has run to its
  // end.
  story_manager_cutscene_portrait_prefab* At(KervoPivot side) {
    return The<story_manager_cutscene_portrait_controller>().PortraitAt(side);
  }
};

TEST_F(Cutscene, PrintLightsTheSideItNamesAndTakesAPace) {
  Play(kCutscene, R"(show_portrait("hero_000", Left); show_portrait("hero_001.hurt", Right);
                     print("a", "0123456789", Right); yield wait(1); print("a", "abcdefghij", 2, Center); yield wait(9);)");
  EXPECT_EQ(At(Left)->character_img->color.r, 0.5f);
  EXPECT_EQ(At(Right)->character_img->color.r, 1);
  player.StepUntil([&] { return Line() == "a"; });
  // At pace 2 a character takes one frame instead of two, so "a" and four more frames make
  // "abcde".
  player.StepFrames(4);
  EXPECT_EQ(Line(), "abcde");
  // The second line names Center, so the side that was lit for the first one is dimmed to half as
  // well.
  EXPECT_EQ(At(Right)->character_img->color.r, 0.5f);
}

TEST_F(Cutscene, ANewSlideEndsTheOldOne) {
  // Several slides are asked for while another on the same side is still moving. A yield on a
  // slide that was replaced has to return all the same, or the script would hang and finished
  // would stay 0.
  Play(kCutscene, R"(show_portrait("hero_000", Left); yield wait(0.05); yield hide_portrait(Left);
                     yield hide_portrait(Left); yield show_portrait("hero_001.hurt", Right);
                     hide_portrait(Right); yield wait(0.05); yield show_portrait("hero_001.hurt", Left); yield wait(1);)");
  Wait(4);
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(At(Right), nullptr);
  ASSERT_NE(At(Left), nullptr);
  EXPECT_TRUE(At(Left)->GetNode().IsActive());
  // The exact zero shows that the slide that was cut off left no offset behind on the side that
  // was used again.
  EXPECT_EQ(At(Left)->GetNode().LocalPosition(), Vec3(0));
}

TEST_F(Cutscene, AnActorMovesTheMouthWhileTheLineIsWritten) {
  Play(kCutscene, R"(yield wait(0.2); yield print_and_wait_user_input("hero_000", "It takes a while to say this");)");
  // The script speaks after 0.2 s, and 28 characters at two frames each keep the printer busy well
  // past 0.4 s, so this lands in mid-sentence.
  Wait(0.4f);
  engine::Skeleton* pottle = story_closeup::FindOnStage(scene->manager()->GetNode(), "hero_000");
  ASSERT_TRUE(pottle);
  EXPECT_TRUE(pottle->tracks.Current(6));
  player.StepUntil([&] { return state() == State::Done; });
  EXPECT_FALSE(pottle->tracks.Current(6));
}

TEST_F(Cutscene, AFaceLeavesTheBodyAtWhatItDoes) {
  Play(kCutscene, R"(play_actor_anim("pottle", "Walk", true); play_actor_anim("pottle", "Face_hurt", true);
                     yield wait(0.5); play_actor_anim("pottle", "Idle", true); yield wait(1);)");
  // 0.2 s lies before the end of the script's wait(0.5), when body and face play side by side on
  // tracks 0 and 1. The later wait brings the time to 0.6 s, when Idle has started and has taken
  // the face off track 1.
  Wait(0.2f);
  engine::Skeleton* pottle = story_closeup::FindOnStage(scene->manager()->GetNode(), "hero_000");
  ASSERT_TRUE(pottle && pottle->tracks.Current(0) && pottle->tracks.Current(1));
  EXPECT_EQ(pottle->tracks.Current(0)->animation->name, "Walk");
  EXPECT_EQ(pottle->tracks.Current(1)->animation->name, "Face_hurt");
  Wait(0.4f);
  EXPECT_FALSE(pottle->tracks.Current(1));
}

TEST_F(Cutscene, ActorsTakeCuesAndAnUnknownOneStopsNothing) {
  // Top is no side an actor can turn to, so the Left given before it stays in force. The unknown
  // "nobody" is only logged, and the commands after it still run.
  Play(kCutscene, R"(actor_look("pottle", Left); actor_look("pottle", Top); actor_look("nobody", Left);
                     play_actor_anim("pottle", "Walk", 2.5, true); yield play_emoticon("pottle", "heart", 0.5);)");
  story_cutscene_actor& pottle = *The<story_element_cutscene>().GetAnimObjectByName("pottle");
  engine::Animator& balloon = *pottle.emoticon_animator;
  Wait(0.3f);
  EXPECT_EQ(pottle.direction_x(), -1);
  // The actor is mirrored to look left, so its balloon's pivot has to cancel the mirroring; its x
  // axis still points right in the world.
  EXPECT_NEAR(pottle.emoticon_pivot->DirectionToWorld({1, 0, 0}).x, 1, 1e-4) << "the balloon stays readable";
  EXPECT_EQ(pottle.GetNode().GetBelow<engine::Skeleton>()->tracks.Current(0)->speed, 2.5f);
  EXPECT_EQ(balloon.StateName(1), "enabled");
  // Together with the 0.3 s before, this is past the 0.5 s that the balloon was asked to stay.
  Wait(0.6f);
  EXPECT_EQ(balloon.StateName(1), "closed");
  EXPECT_EQ(finished, 1);
  EXPECT_TRUE(log.Has("nobody Actor not found!"));
}

TEST_F(Cutscene, TheCookAndTheWagonWorkAndRestTogether) {
  // The template is written into the temporary resource root, which is why Load finds it under the
  // bare name "cook".
  engine::files::Replace(Concat(scripts.Path(), "/cook.json"), R"({
    "story_cutscene_actor_player": {"playerSkelanim": ".", "wagon": "wagon"},
    "KervoAnimationHelper": {"initMode": "OnStart"}, "Skeleton": {"rig": "hero_000"},
    "/wagon": {"Animator": {"controller": "town/kitchen"}, "/steam": {}}})");
  Node& cook = Template::Load("cook")->Instantiate(engine::World::Root());
  player.StepFrames(1);
  // The order of the cases matters. "Dance" is an action the cook has no clip for, so Cooking and
  // the steam go on from the case before it, and "Idle" then ends both.
  for (const auto& [action, animation] : {std::pair{"Cook", "Cooking"}, {"Dance", "Cooking"}, {"Idle", "Idle"}}) {
    cook.Get<story_cutscene_actor>()->PlayAction(action, "");
    player.StepFrames(2);
    EXPECT_TRUE(cook.Get<engine::Skeleton>()->IsPlaying(animation, 0)) << action;
    EXPECT_EQ(cook.Find("steam")->IsActive(), std::string_view(animation) == "Cooking") << action;
  }
}

TEST_F(Cutscene, WaitTriggerHearsOnlyWhatComesAfterIt) {
  Play(kCutscene, "yield wait(0.1); yield wait_trigger();");
  // The script is still in its wait(0.1) here. A trigger is not stored for later, so wait_trigger
  // must still be waiting after a second, and the second call releases it.
  The<story_element>().ExecuteNextScript();
  Wait(1);
  EXPECT_EQ(finished, 0);
  The<story_element>().ExecuteNextScript();
  player.StepFrames(1);
  EXPECT_EQ(finished, 1);
}

TEST_F(Cutscene, ActorsAndPropsAreSeenOnlyInTheirCuts) {
  Play(kCutscene, "yield wait(9);");
  Node& mala = The<story_element_cutscene>().GetAnimObjectByName("mala")->GetNode();
  Node& rum = *The<story_element>().GetNode().Find("rum");
  std::string malaSeen, rumSeen;
  // Whoever is active adds the number of the cut before the director moves on. "4" thus means cut
  // 4 alone, and "23456" means from cut 2 to the last one looked at.
  for (int cut = 0; cut <= 6; ++cut) {
    player.StepFrames(2);
    if (mala.IsActive()) malaSeen += Concat(cut);
    if (rum.IsActive()) rumSeen += Concat(cut);
    The<story_element_cutscene>().PlayNextCut();
  }
  EXPECT_EQ(malaSeen, "4");
  EXPECT_EQ(rumSeen, "23456");
}

TEST_F(Cutscene, DirectorPlayClipDropsTheTriggersThatWerePending) {
  // No yield separates play_next_cut from the second director_play_clip, so the trigger is still
  // pending when the clip is asked for. If it survived, the director would have left cut_1 by the
  // end of the second.
  Play(kCutscene, R"(director_play_clip("PlayNextCut"); yield wait_cut_begin(1);
                     play_next_cut(); director_play_clip("Other"); yield wait(9);)");
  Wait(1);
  EXPECT_EQ(The<story_element>().animator->StateName(), "cut_1");
}

TEST_F(Cutscene, AJoltDiesAwayToTheExactRest) {
  Play("main_000", "yield wait(9);");
  auto& shake = The<story_camerashake_events>();
  const engine::Quat rest = shake.cam_pivot->LocalRotation();
  shake.ShakeCamera(1);
  player.StepFrames(1);
  EXPECT_NE(shake.cam_pivot->LocalRotation(), rest);
  // With the frame above this makes 231 frames, just under four seconds. The comparison is exact
  // on purpose, since a small rest of the shake would leave the camera tilted for good.
  player.StepFrames(230);
  EXPECT_EQ(shake.cam_pivot->LocalRotation(), rest);
}

TEST_F(Cutscene, LeavingInSlowMotionGivesTheGameItsPaceBack) {
  Play("main_048", "play_next_cut(); yield wait_cut_begin(1); play_next_cut(); yield wait(9);");
  Wait(2);
  EXPECT_FLOAT_EQ(Time::Scale(), 0.2f);
  // The time scale belongs to the whole game and outlives the scene, so destroying the scene in
  // the middle of the slow motion has to put it back to 1.
  scene->GetNode().Destroy();
  EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(Cutscene, TheLullabyDroopsAndRecoversAlsoInNoTime) {
  Play("main_055", "yield wait(9);");
  auto& lullaby = The<story_main_055_events>();
  engine::SoundSource& tune = *lullaby.bgmSource_loop;
  lullaby.BGM_Warp(2);
  // The pitch falls evenly from 1 to 0.1 in two seconds, so halfway it is 1 - 0.9 / 2 = 0.55.
  Wait(1);
  EXPECT_NEAR(tune.pitch, 0.55f, 0.01f);
  Wait(1.1f);
  EXPECT_EQ(tune.pitch, 0.1f);
  EXPECT_TRUE(tune.IsPlaying());

  // A duration of 0 has to reach the end value within one frame, for the pitch as well as for the
  // volume, after which the source stops.
  lullaby.BGM_BackToNormal(0);
  lullaby.FadeoutBGM(0);
  player.StepFrames(1);
  EXPECT_EQ(tune.pitch, 1);
  EXPECT_FALSE(tune.IsPlaying());
}

TEST_F(Cutscene, TheEyesOpenOnceAndThenStayAwake) {
  Play("main_103", "yield wait(99);");
  using Ship = story_cutscene_s4_cevicheShipAnimator;
  engine::Animator& director = *The<story_element>().animator;
  director.Play("cut_2");
  Wait(0.2f);
  EXPECT_TRUE(The<Ship>().IsPlayingAnimation("Blend_05_Eyes_B_Awake", Ship::BlendTrackId::Blend_05_EyesB));
  Wait(3);
  // The same cut is entered a second time and looked at after the same 0.2 s. Only the eyes'
  // having opened before can make the difference between the Awake clip and the idle one.
  director.Play("cut_2");
  Wait(0.2f);
  EXPECT_TRUE(The<Ship>().IsPlayingAnimation("Blend_05_Eyes_B_Idle_Fight", Ship::BlendTrackId::Blend_05_EyesB));
}

}  // namespace
