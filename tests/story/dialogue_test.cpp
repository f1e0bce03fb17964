/*
 * These tests put portraits into numbered slots and check where they stand, whom they look at,
 * what they play and which scripts can wait for them. PlayWithThree sets up a centred row and lets
 * the test's own commands follow in the same script. Results are mostly written as short strings,
 * one piece per slot, so that a table of scripts can be compared with a table of expected rows.
 * Waiting on a portrait's clip goes through the handle k that the play and add commands return.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Skeleton.h"
#include "Scenes/story/dialogue/story_manager_dialogue_portrait_controller.h"
#include "Scenes/story/dialogue/story_manager_dialogue_portrait_prefab.h"
#include "Scenes/story/story_closeup.h"
#include "Scenes/story/story_figure.h"
#include "story/Story.h"

namespace {

class Dialogue : public Story {
 protected:
  // Pottle, Peppo and Minty stand in the slots 0 to 2.
  void PlayWithThree(std::string_view script) {
    // Nothing in the opening commands is yielded, so the test's script goes on in the same frame
    // with the row already in place.
    Play(kDialogue, Concat(R"(insert_portrait(0, "hero_000"); insert_portrait(1, "hero_001");
                              insert_portrait(2, "hero_002"); reposition_portraits();)",
                           script));
  }
  story_manager_dialogue_portrait_prefab* At(int slot) {
    return The<KervoStory::story_manager_dialogue_portrait_controller>().PortraitAt(slot);
  }
  // What its figure plays over the pose of its body.
  std::string Acting(int slot) {
    engine::SkeletonTracks& tracks = At(slot)->GetNode().GetBelow<engine::Skeleton>()->tracks;
    std::string acts;
    // Track 0 is the body and the mouth of stage actors is on track 6; only 1 to 3 are read here.
    // Names come in track order with a space before each, so an empty string means that nothing
    // plays.
    for (int track = 1; track < 4; ++track) {
      if (const engine::TrackEntry* entry = tracks.Current(track)) acts += Concat(" ", entry->animation->name);
    }
    return acts;
  }
  // "slot:hero@x" of each portrait.
  std::string Places() {
    std::string row;
    for (int slot = 0; slot < 6; ++slot) {
      if (!At(slot)) continue;
      const float x = std::round(At(slot)->GetNode().WorldPosition().x * 10) / 10;
      row += Concat(row.empty() ? "" : " ", slot, ":", At(slot)->characterCode.back(), "@", x);
    }
    return row;
  }
};

TEST_F(Dialogue, TheRowIsCentredAndMovesOnlyWhenAsked) {
  // The last case wants a fifth portrait, which is refused with this message while the row stays
  // as it was.
  log.Allow("No room for hero_004");
  // Places follow from (slot - (length - 1) / 2) * 3.4, where empty slots count towards the
  // length. The fourth of four stands at 1.5 * 3.4 = 5.1, and slot 4 of a row of five at 2 * 3.4 =
  // 6.8. Inserting or deleting leaves the others where they are until a reposition command comes;
  // deleting also moves the later portraits down one slot number.
  const std::pair<const char*, const char*> kCases[] = {
      {"", "0:0@-3.4 1:1@0 2:2@3.4"},
      {R"(insert_portrait(3, "hero_003");)", "0:0@-3.4 1:1@0 2:2@3.4 3:3@5.1"},
      {"set_slot_empty(3); reposition_portraits();", "0:0@-5.1 1:1@-1.7 2:2@1.7"},
      {"delete_slot(1);", "0:0@-3.4 1:2@3.4"},
      {"delete_slot(0); k = reposition_portraits_smoothe(); yield wait_anim_finish(k);", "0:1@-1.7 1:2@1.7"},
      {"move_portrait_slot(0, 4); reposition_portrait(4);", "1:1@0 2:2@3.4 4:0@6.8"},
      {"swap_portraits(0, 2); reposition_portraits();", "0:2@-3.4 1:1@0 2:0@3.4"},
      {"yield hide_portrait_with_anim(0);", "0:1@0 1:2@3.4"},
      {R"(insert_portrait(3, "hero_003"); insert_portrait(4, "hero_004");)", "0:0@-3.4 1:1@0 2:2@3.4 3:3@5.1"},
  };
  for (const auto& [script, places] : kCases) {
    PlayWithThree(script);
    player.StepUntil([&] { return finished > 0; });
    EXPECT_EQ(Places(), places) << script;
  }
}

TEST_F(Dialogue, NoWayOfCuttingAClipOffLeavesTheScriptWaiting) {
  // The clip behind k runs out, is replaced, loses its portrait, is hidden or is stopped; in the
  // last two cases k names a clip in an idle slot or in a slot that does not exist.
  // wait_anim_finish has to return in all of them.
  for (const char* cut :
       {"", R"(play_portrait_animation(0, "default/shake");)", "delete_slot(0);", "hide_all_portraits();",
        "stop_portrait_animation(k);", R"(k = add_portrait_animation(1, "default/shake");)",
        R"(k = play_portrait_animation(9, "default/hop");)"}) {
    PlayWithThree(Concat(R"(k = play_portrait_animation(0, "default/hop");)", cut, "yield wait_anim_finish(k);"));
    Wait(0.6f);
    EXPECT_EQ(finished, 1) << cut;
  }
  EXPECT_TRUE(log.Has("Slot 9 Not exists!"));
}

TEST_F(Dialogue, AQueuedClipIsWaitedForToItsOwnEnd) {
  PlayWithThree(R"(play_portrait_animation(0, "default/hop"); k = add_portrait_animation(0, "default/shake");
                   yield wait_anim_finish(k);)");
  // The hop alone is over within 0.6 s, as the test above shows. Still waiting at 0.7 s means that
  // k stands for the shake queued behind it.
  Wait(0.7f);
  EXPECT_EQ(finished, 0);
  Wait(0.3f);
  EXPECT_EQ(finished, 1);
}

TEST_F(Dialogue, EachLineMarksItsOwnSpeakers) {
  // The last text argument of print lists slots by digit. In "1x7" the x is no digit and slot 7 is
  // empty, which leaves slot 1. A line without a list clears the marks of the line before, and the
  // marked command finds the slot by the talker's code.
  const std::pair<const char*, const char*> kCases[] = {
      {R"(print("", "All", "02");)", "02"},
      {R"(print("", "All", "02"); print("", "Narrator");)", ""},
      {R"(print("", "Slowly", 0.5, "1x7");)", "1"},
      {R"(print("", "All", "01"); print_and_wait_user_input_marked("hero_002", "Me");)", "2"},
  };
  for (const auto& [script, speakers] : kCases) {
    PlayWithThree(script);
    std::string marked;
    for (int slot = 0; slot < 3; ++slot) marked += At(slot)->talking->IsActive() ? Concat(slot) : "";
    EXPECT_EQ(marked, speakers) << script;
  }
}

TEST_F(Dialogue, ABalloonStandsOverWhoeverCameWhileTheStageWasHidden) {
  // The character in slot 1 changes while nothing is shown, so the balloon's height has to come
  // from the new figure and not from the one last seen there.
  PlayWithThree(R"(hide_all_portraits(); set_portrait_image(1, "monster_000_boss"); show_all_portraits();
                   play_emoticon(1, "exclaim"); play_emoticon(0, "exclaim");)");
  const auto height = [&](int slot) { return At(slot)->emoticon_animator->GetNode().LocalPosition().y; };
  EXPECT_GT(height(1), height(0)) << "Gateau is taller than Pottle";
}

TEST_F(Dialogue, CommandsThatDoNothingAreStillKnown) {
  // What starting the application logged is dropped, so the check below sees only messages caused
  // by the script.
  log.Clear();
  PlayWithThree(R"(play_music("a", 1, 1); pause_music(); resume_music(); stop_music(); play_sound_effect("a");
                   play_effect("a", 0, Top); play_effect("a", 0, Top, Vector2(1, 2));)");
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(log.Text(), "");
}

TEST_F(Dialogue, AFaceSurvivesHidingAndLeavesWithItsCharacter) {
  PlayWithThree(R"(set_portrait_face(0, "hurt"); set_portrait_face(1, "hurt"); set_portrait_image(1, "hero_003");
                   hide_all_portraits(); show_all_portraits();)");
  // The face was set on both, but slot 1 changed its character afterwards and so lost it, while
  // hiding and showing took nothing from slot 0.
  EXPECT_EQ(Acting(0), " Mood_hurt Face_hurt");
  EXPECT_EQ(Acting(1), " Idle");
}

TEST_F(Dialogue, AFigureActsWhileItsLineIsWrittenAndThenRestsInItsMood) {
  PlayWithThree(R"(set_portrait_face(0, "hurt"); play_emoticon(1, "exclaim"); play_emoticon(2, "question");
                   yield print_and_wait_user_input_marked("hero_000", "It takes a while to say this");)");
  // Three names on tracks 1 to 3 fix their places: gesture, face, then talking. When the line is
  // done the gesture goes from Say to Mood, the face stays and the talking ends.
  EXPECT_EQ(Acting(0), " Say_hurt Face_hurt Talk_hurt");
  EXPECT_EQ(Acting(1), " Feel_exclaim");
  player.StepUntil([&] { return state() == State::Done; });
  Wait(1);
  EXPECT_EQ(Acting(0), " Mood_hurt Face_hurt");
  EXPECT_EQ(Acting(1), " Idle") << "one starts once";
  EXPECT_EQ(Acting(2), " Feel_question") << "and wonders as long as the balloon is there";
}

TEST_F(Dialogue, EverybodyLooksAtWhoeverSpeaksOrSpokeBeforeElseToTheMiddle) {
  // A mark is the way a slot looks, '>' being right. If slot 1 speaks after slot 0, the others
  // turn to it and it turns back to slot 0, giving "><<". If a fourth portrait comes in between,
  // the earlier speaker no longer counts and slot 1 faces the middle of the longer row, giving
  // ">><<". A figure with the "blink" face does not turn, and a narrator sends all eyes to the
  // middle.
  const std::pair<const char*, const char*> kCases[] = {
      {R"(yield print_and_wait_user_input_marked("hero_000", "I");)", "><<"},
      {R"(yield print_and_wait_user_input_marked("hero_002", "I");)", ">><"},
      {R"(yield wait(0.1); set_portrait_face(1, "blink"); yield print_and_wait_user_input_marked("hero_000", "I");)",
       ">><"},
      {R"(print("", "I", "0"); yield print_and_wait_user_input("", "Narrator");)", ">><"},
      {R"(print("", "I", "0"); yield print_and_wait_user_input_marked("hero_001", "I");)", "><<"},
      {R"(print("", "I", "0"); insert_portrait(3, "hero_003"); reposition_portraits();
          yield print_and_wait_user_input_marked("hero_001", "I");)",
       ">><<"},
      {R"(print("", "I", "0"); print("", "I", "1"); delete_slot(0); yield print_and_wait_user_input("", "I", "0");)",
       "><"},
  };
  for (const auto& [script, looks] : kCases) {
    PlayWithThree(script);
    Wait(0.3f);
    std::string seen;
    // The loop ends at the first empty slot, so the scripts above must leave no gap in the row.
    for (int slot = 0; At(slot); ++slot) seen += At(slot)->character->GetNode().LocalScale().x < 0 ? '<' : '>';
    EXPECT_EQ(seen, looks) << script;
  }
}

TEST_F(Dialogue, WhoeverStandsBesideThePortraitsTalksAndIsLookedAt) {
  Play("main_039", R"(insert_portrait(0, "hero_000"); insert_portrait(1, "hero_001"); reposition_portraits();
                      yield print_and_wait_user_input("npc_guard", "It takes a while to say this");)");
  Wait(0.3f);
  engine::Skeleton* guard = story_closeup::FindOnStage(scene->manager()->GetNode(), "npc_guard");
  ASSERT_TRUE(guard);
  EXPECT_TRUE(guard->tracks.Current(6));
  // In a row of two, slot 1 would look left to the middle. Looking right means that it has turned
  // to the guard, who has no slot.
  EXPECT_GT(At(1)->character->GetNode().LocalScale().x, 0);
  player.StepUntil([&] { return state() == State::Done; });
  EXPECT_FALSE(guard->tracks.Current(6));
}

TEST_F(Dialogue, AWideGuestAtTheEndOfTheRowStandsFurtherIn) {
  PlayWithThree(R"(insert_portrait(3, "monster_009_boss"); reposition_portraits();)");
  Wait(0.1f);
  const auto moved = [this](int slot) {
    return At(slot)->character->GetNode().WorldPosition().x - At(slot)->GetNode().WorldPosition().x;
  };
  // Only the figure is shifted inside its portrait, by 0.4 to the left and so towards the middle;
  // the portrait's own place, from which the row is counted, is unaffected.
  EXPECT_NEAR(moved(3), -0.4f, 1e-4f);
  EXPECT_EQ(moved(0), 0);
}

TEST_F(Dialogue, SomebodyElseStepsInButWhoeverSitsDownStaysPut) {
  PlayWithThree(R"(set_portrait_image(0, "hero_000_seated"); set_portrait_image(1, "hero_003");)");
  // Read after the first frame, while an entrance is still growing to full size. The seated image
  // belongs to the same character and has no entrance, so its scale is 1 at once.
  EXPECT_EQ(At(0)->anim_pivot->LocalScale().x, 1);
  EXPECT_LT(At(1)->anim_pivot->LocalScale().x, 1);
}

}  // namespace
