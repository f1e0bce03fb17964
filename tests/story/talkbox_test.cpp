/*
 * The tests type lines into the talk box frame by frame and check text, printer state, scrolling
 * and the talker's face. A line goes from Printing to PrintDone_Wait, a short lock in which taps
 * are ignored, and then to Done, when a tap moves the script on. At normal pace a character takes
 * two frames, and the frame counts below rest on that. Say leaves a test at the frame in which the
 * first character has appeared.
 */
#include "Engine/Platform/Window.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/story/story_closeup.h"
#include "story/Story.h"

namespace {

class Talkbox : public Story {
 protected:
  void Say(std::string_view line) {
    // The line is pasted unescaped between double quotes, so it must not contain one itself.
    Play(kDialogue, Concat("yield show_talkbox(); yield print_and_wait_user_input(\"a\", \"", line, "\");"));
    player.StepUntil([&] { return !Line().empty(); });
  }
  static std::string Long() {
    std::string line;
    for (int i = 0; i < 50; ++i) line += "and more ";
    return line + "soup";
  }
};

TEST_F(Talkbox, TypesVisibleCharactersAndKeepsTagsClosed) {
  Say("A<b>국물</b>!");
  // Tags take no time and are closed at once: with two of the four visible characters typed, the
  // text is already "A<b>국</b>". A character of several bytes counts as one.
  for (const char* shown : {"A", "A<b>국</b>", "A<b>국물</b>", "A<b>국물</b>!"}) {
    EXPECT_EQ(Line(), shown);
    EXPECT_EQ(state(), State::Printing);
    player.StepFrames(2);
  }
  EXPECT_EQ(state(), State::Done);
}

TEST_F(Talkbox, ATapShowsTheLineAndADoubleTapDoesNotPassOverIt) {
  Say("Nobody <i>licked</i> the salt");
  Tap();
  EXPECT_EQ(Line(), "Nobody <i>licked</i> the salt");
  Wait(0.1f);
  // This tap comes 0.1 s after the one that completed the line and falls into the lock, so it is
  // lost. The lock is over 0.3 s after the first tap, and the next tap counts.
  Tap();
  Wait(0.1f);
  EXPECT_EQ(state(), State::PrintDone_Wait);
  Wait(0.1f);
  EXPECT_TRUE(box().nextIcon->IsActive());
  EXPECT_EQ(finished, 0);
  Tap();
  player.StepFrames(1);
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(Line(), "");
}

TEST_F(Talkbox, ALongLineTakesLongerAndScrollsToItsEnd) {
  Say(Long());
  Tap();
  // Long() has 50 * 9 + 4 = 454 characters, and the lock grows with the length: it still holds at
  // 0.7 s, where a short line is free by 0.3 s.
  Wait(0.7f);
  EXPECT_EQ(state(), State::PrintDone_Wait);
  Wait(0.1f);
  EXPECT_EQ(state(), State::Done);
  EXPECT_GT(box().talkTextScroll->NormalizedPosition().y, 0.5f);
  Wait(4);
  // The position is 0 at the end of the text, so it starts in the upper half and runs down.
  EXPECT_NEAR(box().talkTextScroll->NormalizedPosition().y, 0, 1e-3);
}

TEST_F(Talkbox, ANewLineInheritsNothingFromTheOneItInterrupts) {
  for (const bool tapped : {false, true}) {
    // The wait of 0.19 s cuts the first line off between two characters. Time left over from it
    // would make the new line type early; from "s", five frames must give two more characters,
    // "sam".
    Play(kDialogue, R"(print("a", "The first line is cut short"); yield wait(0.19);
                       print("same", "same"); yield wait_user_input();)");
    Wait(0.1f);
    if (tapped) Tap();
    player.StepUntil([&] { return Line().starts_with("s"); });
    EXPECT_EQ(Line(), "s");
    player.StepFrames(5);
    EXPECT_EQ(Line(), "sam");
    EXPECT_EQ(box().nameText->GetText(), "Name of same");
  }
}

TEST_F(Talkbox, FastForwardGoesOnButHurriesNoLineAndDisableSkipStopsBoth) {
  Play(kDialogue, R"(yield print_and_wait_user_input("a", "Twelve chars"); disable_skip();
                     yield print_and_wait_user_input("a", "Locked");)");
  // Twelve characters need about 0.4 s, so after 0.3 s of holding the line is still being typed:
  // fast forward does not speed it up. The longer hold then passes over it and stops at the locked
  // line.
  player.Do("hold fastForward 0.3");
  EXPECT_EQ(state(), State::Printing);
  player.Do("hold fastForward 2");
  player.Do("tap tapArea");
  Wait(0.1f);
  EXPECT_EQ(Line(), "Locked");
  EXPECT_FALSE(box().nextIcon->IsActive());
}

TEST_F(Talkbox, AskingTwiceForTheSameStateDoesNotUndoTheNextMove) {
  // The second show_talkbox finds the box already shown. It has to return to the script without
  // leaving anything behind that would work against the hide and show that follow.
  Play(kDialogue,
       "yield hide_talkbox(); yield show_talkbox(); yield show_talkbox(); yield hide_talkbox();"
       "yield show_talkbox(); yield wait_user_input();");
  Wait(2);
  EXPECT_FALSE(box().shouldHideNextImage());
  EXPECT_EQ(box().GetNode().Get<engine::CanvasGroup>()->alpha, 1);
}

TEST_F(Talkbox, AResizeInMidSentenceLosesNothing) {
  Say("Grandmother left me three things");
  Wait(0.3f);
  for (const int width : {960, 1680, 1280}) {
    const size_t typed = Line().size();
    engine::Window::SetSize({width, 720});
    player.StepFrames(2);
    // Two frames bring exactly one more character at any width, so a new layout neither restarts
    // nor holds up the typing.
    EXPECT_EQ(Line().size(), typed + 1);
    const Rect line = *box().talkText->GetRectTransform().ScreenRect();
    EXPECT_TRUE(line.x > 0 && line.y > 0 && line.XMax() < static_cast<float>(width));
  }
}

TEST_F(Talkbox, TheFaceBesideALineIsThatOfTheFigureOnTheStage) {
  Play(kDialogue, R"(show_talker_icon(); insert_portrait(0, "hero_001", "hurt", "default/appear");
                     yield print_and_wait_user_input("hero_001", "Here");
                     set_portrait_image(0, "hero_000"); yield wait(0.5);
                     set_portrait_image(0, "hero_001"); yield wait(9);)");
  const auto& face = The<story_closeup>();
  ASSERT_TRUE(face.OnStage());
  EXPECT_EQ(face.OnStage()->GetRig()->name, "hero_001");
  EXPECT_FALSE(box().talkerIcon->IsEnabled());

  Tap();
  Wait(0.3f);
  // The first tap completed the line and this one passes it, which starts the 0.5 s in which slot
  // 0 is somebody else. The check at 0.1 s falls inside that time, the one at 0.7 s after it.
  Tap();
  Wait(0.1f);
  EXPECT_FALSE(face.OnStage()) << "his figure has become somebody else";
  EXPECT_EQ(face.GetRig()->name, "hero_001");
  Wait(0.6f);
  EXPECT_TRUE(face.OnStage()) << "he has stepped in again";
}

TEST(TalkerIcon, IsNamedAfterTheTalkersKind) {
  // The kind is the part before the first underscore, but "heroine" shows that a known kind is
  // also matched as a mere beginning. Players share one icon whatever their number, and a code
  // without a kind stands for itself.
  for (const auto& [talker, code] : {std::pair{"hero_001", "character.hero.hero_001"},
                                     {"heroine", "character.hero.heroine"},
                                     {"player_2", "character.player.player"},
                                     {"npc_old_snail", "character.npc.npc_old_snail"},
                                     {"abc", "character.abc.abc"}}) {
    EXPECT_EQ(KervoStory::story_manager_talkbox::IconCodeOf(talker), code);
  }
}

}  // namespace
