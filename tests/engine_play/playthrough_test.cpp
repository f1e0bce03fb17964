/*
 * Plays a sample screen through the text commands of Playthrough, one to a line, and checks what
 * they do to controls, clock, application state and files. The fixture sets up a temporary home,
 * then the player, then the screen, and runs one frame over all three. A command that cannot be
 * carried out throws PlayFailure, whose message the tests search for the reason.
 */
#include "Engine/Play/Playthrough.h"

#include <gmock/gmock.h>

#include <set>

#include "Engine/Assets/Template.h"
#include "Engine/Core/Log.h"
#include "Engine/Draw/Picture.h"
#include "Engine/Play/Application.h"
#include "Engine/Play/Sight.h"
#include "Engine/Ui/Control.h"
#include "support/Frames.h"
#include "support/TemporaryHome.h"

namespace engine {
namespace {

class PlaythroughTest : public testing::Test {
 protected:
  // Members are built before this body runs, so the first frame already has the screen in it.
  PlaythroughTest() { player.StepFrames(1); }
  // One test narrows the window; the size is put back for those that follow.
  ~PlaythroughTest() override { Window::SetSize({1280, 720}); }

  bool IsOn(std::string_view path) { return screen.Find(path)->Get<Toggle>()->IsOn(); }

  TemporaryHome home;
  Playthrough player;
  Node& screen = Template::Load("play/controls")->Instantiate(World::Root());
};

TEST_F(PlaythroughTest, TapsByPathByTextAndByPlaceOnAnyScreen) {
  Window::SetSize({960, 720});
  // The same switch is named by path, by number among its namesakes, by text with a wildcard and
  // by place. Each tap must turn it over, and the first switch must never move.
  for (const char* target : {"form/second/switch", "switch:2", "\"Sec*\"", "290,250"}) {
    const bool before = IsOn("second/switch");
    player.Do(Concat("wait 0.1\ntap ", target));
    EXPECT_NE(IsOn("second/switch"), before) << target;
  }
  EXPECT_FALSE(IsOn("first/switch"));
}

TEST_F(PlaythroughTest, DragsAndTypes) {
  // In the raw string the backslashes reach the player as they stand. A # inside quotes is text,
  // while one outside starts a comment.
  player.Do(R"(drag slider 100 0
               tap field
               type "한 \"a\" # b"
               expect field "한 \"a\" # b"  # a comment)");
  EXPECT_NEAR(screen.Find("slider")->Get<Slider>()->GetValue(), 0.75f, 0.01f);
}

TEST_F(PlaythroughTest, FidgetsWithAllThatAnswersAndSaysWhenNothingDoes) {
  // A set counts each switch once however often it is turned, so size 2 means that both were
  // reached.
  std::set<std::string> changed;
  for (const char* name : {"first/switch", "second/switch"}) {
    screen.Find(name)->Get<Toggle>()->onValueChanged.Add([&changed, name](bool) { changed.insert(name); });
  }
  player.Do("fidget 30");
  EXPECT_EQ(changed.size(), 2);

  screen.SetActive(false);
  EXPECT_THAT([&] { player.Do("fidget 90"); }, testing::ThrowsMessage<PlayFailure>(testing::HasSubstr("answers")));
}

// Takes its node off the screen in the first frame at or after one second of game time.
struct Lifts : Component {
  void Frame() override { GetNode().SetActive(Time::Now() < 1); }
};

TEST_F(PlaythroughTest, WaitsForACoverToGoBeforeItTaps) {
  screen.Find("cover")->Add<Lifts>().GetNode().SetActive(true);
  // A tap that did not wait would land on the cover, and the text would not change.
  player.Do("tap first/switch\nexpect first \"First is on\"");
}

TEST_F(PlaythroughTest, ALineThatFailsSaysWhy) {
  const std::pair<const char*, const char*> cases[] = {
      {"tap nothing", "there is no nothing"},
      {"until first/on 1", "is switched off"},
      {"until outside 1", "off the screen"},
      {"until \"Third\" 1", "the screen says:\nSecond"},
      {"expect second \"Sec\"", "reads \"Second\""},
      {"gone slider 1", "slider is there"},
      {"type \"a\"", "no field"},
      {"ended", "goes on"},
      {"stored nothing \"x\"", "it holds \"\""},
      {"wait soon", "not a number"},
      {"clock +8", "not a span"},
      {"drag slider 1", "drag TARGET DX DY"},
      {"jump", "no command"},
      {"\ntap \"open", "line 2"},
  };
  for (const auto& entry : cases) {
    EXPECT_THAT([&] { player.Do(entry.first); }, testing::ThrowsMessage<PlayFailure>(testing::HasSubstr(entry.second)))
        << entry.first;
  }
}

TEST_F(PlaythroughTest, TheClockFollowsFramesAndJumpsAndIsLeftForTheServer) {
  player.Do("clock 2026-03-01T00:00:00Z");
  const int64_t utc = Clock::Current().UtcMilliseconds(), monotonic = Clock::Current().MonotonicMilliseconds();
  EXPECT_EQ(utc, 1'772'323'200'000);

  player.Do("wait 10\nclock +1d2h\nclock -5m");
  // Ten seconds of waiting, 26 hours forward and 5 minutes back all show in the calendar time.
  EXPECT_EQ(Clock::Current().UtcMilliseconds() - utc, 10'000 + 26 * 3'600'000 - 300'000);
  // The monotonic clock takes the waiting and the jump forward but not the 5 minutes back, since
  // it must never run backwards.
  EXPECT_EQ(Clock::Current().MonotonicMilliseconds() - monotonic, 10'000 + 26 * 3'600'000);
  EXPECT_EQ(files::Read(home.Path() + "/clock"), std::to_string(Clock::Current().UtcMilliseconds()));
}

// Writes down each call in order, so one string shows both what came and when.
struct Listens : Component {
  void Paused(bool paused) override { heard += paused ? "paused " : "resumed "; }
  void Focused(bool focused) override { heard += focused ? "focused " : "unfocused "; }
  void Close() { heard += "close "; }
  std::string heard;
};

TEST_F(PlaythroughTest, APausedGameRunsNoFramesAndClosingIsTheGamesToDecide) {
  Listens& game = Spawn<Listens>();
  const int64_t frame = Time::FrameNumber();
  // The second pause changes nothing, so it must not be reported again, and the wait passes
  // without a frame.
  player.Do("pause\npause\nwait 5");
  EXPECT_EQ(Time::FrameNumber(), frame);
  player.Do("resume");

  Application::OnCloseRequested().Add(&game, &Listens::Close);
  Application::RequestClose();
  EXPECT_EQ(game.heard, "unfocused paused resumed focused close ");
  // The request only tells the listeners; this one merely notes it, so the game goes on.
  EXPECT_FALSE(Application::HasQuit());
}

TEST_F(PlaythroughTest, AShotShowsTheScreen) {
  player.shotsFolder = home.Path() + "/shots";
  const std::string png = files::Read(player.SaveShot("screen")).value();
  const Picture picture =
      Picture::FromPng({reinterpret_cast<const uint8_t*>(png.data()), png.size()}, "screen").value();
  // Pure red survives the way through the PNG exactly, so no tolerance is needed.
  EXPECT_EQ(picture.At(110, 110), (Color{1, 0, 0, 1}));
}

}  // namespace
}  // namespace engine
