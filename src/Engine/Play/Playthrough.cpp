/*
 * Carries out script commands on the running game: it steps frames, works the pointer and the
 * keys, and looks at what the screen then shows. Do finds the command by its first word, checks
 * the number of arguments and calls the method. Game time passes only in StepFrames, which the
 * waiting and pressing commands share, and which refuses to go on once the game has quit. Targets
 * are looked up anew after frames have passed, since a step may remove a node. Whatever goes wrong
 * is thrown as PlayFailure, which ends the play.
 */
#include "Engine/Play/Playthrough.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "Engine/Core/Enum.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Random.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/DebugLines.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/FileWriter.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Application.h"
#include "Engine/Play/Curiosity.h"
#include "Engine/Play/Legibility.h"
#include "Engine/Play/Sight.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

namespace engine {

template <>
inline constexpr EnumSpan kEnumSpan<Key>{0, static_cast<int>(Key::Count)};

namespace {

constexpr int kTapFrames = 3;
constexpr int kDragFrames = 15;
// Long enough for a fade or an opening window to get out of the way.
constexpr float kReachSeconds = 3;

// To the nearest frame: a time worth 0.4 frames steps none, one worth 1.6 steps two.
int FramesIn(float seconds) { return static_cast<int>(std::lround(seconds * SteppedTime::kFramesPerSecond)); }

// Quoted words are sought as text on the screen, others as a path. Null when nothing of the kind
// is in sight.
Node* Visible(const ScriptWord& target) {
  return target.quoted ? sight::FindText(target.text) : sight::Find(target.text);
}

// For use after Visible has found nothing. FindAny also knows nodes out of sight, which tells a
// wrong path from a thing that is only hidden.
std::string WhyUnseen(const ScriptWord& target) {
  if (target.quoted)
    return Concat("no text reads \"", target.text, "\"; the screen says:\n", sight::WordsOf(World::Root()));
  const Node* node = sight::FindAny(target.text);
  if (!node) return Concat("there is no ", target.text);
  return Concat(node->Path(), node->IsActive() ? " is faded out or off the screen" : " is switched off");
}

std::string InHome(const ScriptWord& name) { return Device::Home() + "/" + name.text; }

// A file, so that it outlives a restart.
ScriptWord MemoryOf(const ScriptWord& path) { return {"remembered/" + path.text + ".txt"}; }

Vec2 WorldPointOnScreen(Vec2 point) {
  for (const Camera* camera : Camera::All()) {
    // The first camera that draws to the screen, not into a target, and whose mask has the lowest
    // layer bit.
    if (!camera->target && camera->LayerMask() & 1) return camera->WorldToScreen({point, 0});
  }
  throw PlayFailure("no camera shows the world");
}

// The game sets a size of its own whenever the window's changes.
void DrawFewPixels() {
  // Set before each such frame for that reason. At 64 x 36 the drawing code still runs, but with
  // few pixels to fill.
  Window::SetRenderSize({64, 36});
  DrawFrame();
}

// At half its size, with its upper left corner at that pixel of the sheet.
void PasteHalved(const Picture& picture, Picture& sheet, int left, int top) {
  // Each byte of the sheet is the mean of the same channel in a block of two by two pixels: 10,
  // 20, 30 and 40 give 25. An odd last row or column is dropped. The caller must have made the
  // sheet large enough.
  const size_t row = static_cast<size_t>(picture.size.width) * 4;
  for (int y = 0; y < picture.size.height / 2; ++y) {
    uint8_t* to = &sheet.pixels[(static_cast<size_t>(top + y) * sheet.size.width + left) * 4];
    for (int byte = 0; byte < picture.size.width / 2 * 4; ++byte) {
      // Byte 5, the green of the second pixel, comes from byte 9, the green of the third pixel in
      // the source row.
      const uint8_t* from = &picture.pixels[2 * y * row + byte / 4 * 8 + byte % 4];
      to[byte] = static_cast<uint8_t>((from[0] + from[4] + from[row] + from[row + 4]) / 4);
    }
  }
}

bool IsOn(const ScriptWord& word) {
  if (word.text != "on" && word.text != "off") throw PlayFailure("it is either on or off");
  return word.text == "on";
}

}  // namespace

// leastWords and mostWords count the arguments without the name, and run is given just those.
// isPreparation marks what may come before the game has started.
struct Playthrough::Command {
  std::string_view name, usage;
  size_t leastWords, mostWords;
  void (Playthrough::*run)(Words);
  bool isPreparation = false;
};

const Playthrough::Command* Playthrough::CommandNamed(std::string_view name) {
  // Static, so the pointer given back stays valid after the call.
  static constexpr Command kCommands[] = {
      {"wait", "SECONDS", 1, 1, &Playthrough::Wait},
      {"until", "TARGET [SECONDS]", 1, 2, &Playthrough::Until},
      {"gone", "TARGET [SECONDS]", 1, 2, &Playthrough::Gone},
      {"absent", "TARGET", 1, 1, &Playthrough::Absent},
      {"expect", "PATH \"text\"", 2, 2, &Playthrough::Expect},
      {"remember", "PATH", 1, 1, &Playthrough::Remember},
      {"unchanged", "PATH", 1, 1, &Playthrough::Unchanged},
      {"tap", "TARGET", 1, 1, &Playthrough::Tap},
      {"follow", "TARGET NAME", 2, 2, &Playthrough::Follow},
      {"hold", "TARGET SECONDS", 2, 2, &Playthrough::Hold},
      {"drag", "TARGET DX DY", 3, 3, &Playthrough::Drag},
      {"wheel", "TARGET NOTCHES", 2, 2, &Playthrough::Wheel},
      {"fidget", "SECONDS", 1, 1, &Playthrough::Fidget},
      {"type", "\"text\"", 1, 1, &Playthrough::Type},
      {"back", "", 0, 0, &Playthrough::Back},
      {"key", "NAME", 1, 1, &Playthrough::PressKey},
      {"shot", "NAME", 1, 1, &Playthrough::Shot},
      {"strip", "COUNT SECONDS NAME", 3, 3, &Playthrough::Strip},
      {"shapes", "on|off", 1, 1, &Playthrough::Shapes},
      {"drawing", "on|off", 1, 1, &Playthrough::Drawing},
      {"tree", "[PATH]", 0, 1, &Playthrough::Tree},
      {"pause", "", 0, 0, &Playthrough::Pause},
      {"resume", "", 0, 0, &Playthrough::Resume},
      {"close", "", 0, 0, &Playthrough::Close},
      {"ended", "", 0, 0, &Playthrough::Ended},
      {"clock", "+8h|-5m|MOMENT", 1, 1, &Playthrough::MoveClock, true},
      {"write", "NAME \"text\"", 2, 2, &Playthrough::Write, true},
      {"append", "NAME \"line\"", 2, 2, &Playthrough::Append, true},
      {"copy", "FILE NAME", 2, 2, &Playthrough::Copy, true},
      {"stored", "NAME \"text\"", 2, 2, &Playthrough::Stored, true},
  };
  for (const Command& command : kCommands) {
    if (command.name == name) return &command;
  }
  return nullptr;
}

bool Playthrough::IsPreparation(const ScriptLine& line) {
  const Command* command = CommandNamed(line.words[0].text);
  // An unknown name is no preparation. That includes "kill" and "restart", which PlayFile handles
  // itself, so they too start the game.
  return command && command->isPreparation;
}

// Lets one command be made of others, such as "pause\nresume", with the same checks as in a
// script.
void Playthrough::Do(std::string_view lines) {
  for (const ScriptLine& line : Script::Parse(lines).lines) Do(line);
}

void Playthrough::Do(const ScriptLine& line) {
  const Command* command = CommandNamed(line.words[0].text);
  if (!command) throw PlayFailure(Concat("there is no command \"", line.words[0].text, "\""));
  // A view into the line without the command's name, valid only as long as the line.
  const Words words = Words(line.words).subspan(1);
  if (words.size() < command->leastWords || words.size() > command->mostWords) {
    throw PlayFailure(Concat("it is written: ", command->name, " ", command->usage));
  }
  (this->*command->run)(words);
  FileWriter::Get().Wait();  // also after one that steps no frame, such as a pause before a kill
}

void Playthrough::StepFrames(int count) {
  for (int frame = 0; frame < count; ++frame) {
    // Asked before every frame, so stepping after the end fails. Callers for whom the end is fine
    // must ask HasQuit first.
    if (Application::HasQuit()) throw PlayFailure("the game has ended");
    time.PassFrame();
    // The clock has already moved on: in a pause time passes but the world stands still.
    if (Application::IsPaused()) continue;

    // The real clock serves only to find the longest frame, and drawing and disk are not counted.
    // The world itself gets the same fixed step however slow the machine is.
    const auto start = std::chrono::steady_clock::now();
    World::Step(1.0f / SteppedTime::kFramesPerSecond);
    const double took = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    if (took > longestFrameSeconds) {
      longestFrameSeconds = took;
      longestFrame = Time::FrameNumber();
    }
    if (drawsFrames) DrawFewPixels();
    FileWriter::Get().Wait();  // what the disk has refused shows in the next frame, however busy the machine is
  }
}

// Tests before the first frame and again after the last, so two frames mean up to three tests, and
// zero seconds a single one. False when the time has run out.
bool Playthrough::StepUntil(const std::function<bool()>& test, float seconds) {
  for (int left = FramesIn(seconds); !test(); --left) {
    if (left <= 0) return false;
    StepFrames(1);
  }
  return true;
}

std::string Playthrough::SaveShot(std::string_view name) { return Save(CaptureScreen(), name); }

std::string Playthrough::Save(const Picture& picture, std::string_view name) const {
  // Both "menu" and "menu.png" end up as menu.png.
  const std::string file = Concat(shotsFolder, "/", name, name.ends_with(".png") ? "" : ".png");
  if (!files::MakeFolder(shotsFolder) || !picture.SavePng(file)) throw PlayFailure("cannot write " + file);
  return file;
}

Node& Playthrough::AwaitVisible(const ScriptWord& target) {
  if (!StepUntil([&] { return Visible(target); })) throw PlayFailure(WhyUnseen(target));
  // Good only until the next frame is stepped.
  return *Visible(target);
}

// Like a player, it waits until the thing is there and uncovered. If it stays covered, the cover gets the press.
Vec2 Playthrough::Aim(const ScriptWord& target) {
  // "640,360" is a point of the design and "@3,-2" one in the world. A quoted text may hold a
  // comma and is still sought as text.
  if (const size_t comma = target.text.find(','); !target.quoted && comma != std::string::npos) {
    const bool inWorld = target.text.starts_with('@');
    // The flag counts as 0 or 1 and so skips the '@': in "@3,-2" the comma is at 2, and one
    // character from 1 on gives "3".
    const Vec2 point(ParseNumber(target.text.substr(inWorld, comma - inWorld)),
                     ParseNumber(target.text.substr(comma + 1)));
    return inWorld ? WorldPointOnScreen(point) : sight::DesignToScreen(point);
  }
  AwaitVisible(target);
  // Visibility is asked again within the test because the thing may vanish while frames pass.
  const bool inReach = StepUntil([&] { return Visible(target) && sight::IsInReach(*Visible(target)); }, kReachSeconds);
  // Waits once more, for it may be gone by now, and takes the middle as late as possible since it
  // may be moving.
  const Vec2 point = sight::ScreenCenterOf(AwaitVisible(target));
  if (!inReach) {
    const Node* hit = Input::NodeAt(point);
    LogWarning("The press on ", target.text, " goes to ", hit ? hit->Path() : "nothing");
  }
  return point;
}

// The pointer moves after each frame, by 1/15 of the way in a drag, and has arrived when it is let
// go. A press that stays in place sends no moves. With 0 frames it is released at once.
void Playthrough::Press(Vec2 from, Vec2 to, int frames) {
  Input::PressPointer(from);
  for (int frame = 1; frame <= frames && !Application::HasQuit(); ++frame) {
    StepFrames(1);
    if (from != to) Input::MovePointer(Lerp(from, to, static_cast<float>(frame) / frames));
  }
  // Also when the game has quit meanwhile, so that no press is left hanging.
  Input::ReleasePointer(to);
  Input::LeavePointer();
  // The game needs a frame to act on the release.
  if (!Application::HasQuit()) StepFrames(1);
}

void Playthrough::Wait(Words words) { StepFrames(FramesIn(ParseNumber(words[0].text))); }

void Playthrough::Until(Words words) {
  const float seconds = words.size() > 1 ? ParseNumber(words[1].text) : kPatienceSeconds;
  if (!StepUntil([&] { return Visible(words[0]); }, seconds)) throw PlayFailure(WhyUnseen(words[0]));
}

void Playthrough::Gone(Words words) {
  // The result can be ignored: Absent looks again and throws if the thing is still there.
  StepUntil([&] { return !Visible(words[0]); }, words.size() > 1 ? ParseNumber(words[1].text) : kPatienceSeconds);
  Absent(words);
}

void Playthrough::Absent(Words words) {
  if (const Node* node = Visible(words[0])) throw PlayFailure(node->Path() + " is there");
}

// Does not wait. What has to appear first needs an "until" before it.
void Playthrough::Expect(Words words) {
  const Node* node = Visible(words[0]);
  if (!node) throw PlayFailure(WhyUnseen(words[0]));
  const std::string found = sight::WordsOf(*node);
  if (!MatchesPattern(found, words[1].text)) throw PlayFailure(Concat(node->Path(), " reads \"", found, "\""));
}

void Playthrough::Remember(Words words) {
  // The home folder outlasts the process, so a later life can compare. A path such as shop/price
  // goes to remembered/shop/price.txt.
  Write(std::array{MemoryOf(words[0]), ScriptWord{sight::WordsOf(AwaitVisible(words[0]))}});
}

void Playthrough::Unchanged(Words words) {
  const std::optional<std::string> before = files::Read(InHome(MemoryOf(words[0])));
  if (!before) throw PlayFailure("nothing is remembered of " + words[0].text);
  const std::string now = sight::WordsOf(AwaitVisible(words[0]));
  // Compared letter by letter, without patterns, unlike in Expect.
  if (now != *before) throw PlayFailure(Concat("it read \"", *before, "\" and now reads \"", now, "\""));
}

void Playthrough::Tap(Words words) {
  const Vec2 point = Aim(words[0]);
  Press(point, point, kTapFrames);
}

// Taps the target as long as it keeps coming back, with a pause and a picture before each tap,
// named NAME_00, NAME_01 and so on. If it is not there after the first pause, the command succeeds
// without a tap.
void Playthrough::Follow(Words words) {
  constexpr int kMostTaps = 40;
  constexpr float kReadingSeconds = 1.2f;
  for (int taps = 0; taps < kMostTaps; ++taps) {
    StepFrames(FramesIn(kReadingSeconds));
    if (!Visible(words[0])) return;
    Do(Concat("shot ", words[1].text, taps < 10 ? "_0" : "_", taps));
    Tap(words);
  }
  // After the last tap the thing must be gone, or the play fails.
  Absent(words);
}

void Playthrough::Hold(Words words) {
  const Vec2 point = Aim(words[0]);
  Press(point, point, FramesIn(ParseNumber(words[1].text)));
}

void Playthrough::Drag(Words words) {
  // The way is given in design units. As a difference of two points it is free of any offset of
  // the design on the screen.
  const Vec2 way =
      sight::DesignToScreen({ParseNumber(words[1].text), ParseNumber(words[2].text)}) - sight::DesignToScreen({0, 0});
  const Vec2 from = Aim(words[0]);
  Press(from, from + way, kDragFrames);
}

void Playthrough::Wheel(Words words) {
  // The pointer has to be over the thing first, so that the wheel turns there.
  Input::MovePointer(Aim(words[0]));
  Input::Scroll({0, ParseNumber(words[1].text)});
  StepFrames(1);
}

void Playthrough::Fidget(Words words) {
  constexpr float kPatienceWithoutAnswer = 60;
  Curiosity curiosity(Random::Bits());
  // In game time, so a slow machine does not shorten it.
  const double end = Time::Now() + ParseNumber(words[0].text);
  double lastAnswer = Time::Now();
  while (Time::Now() < end && !Application::HasQuit()) {
    const Node* thing = curiosity.Next();
    if (thing) lastAnswer = Time::Now();
    // Things that answer may be missing for a while, as during a fade, but not for a minute.
    if (Time::Now() - lastAnswer > kPatienceWithoutAnswer) throw PlayFailure("nothing on the screen answers a press");
    FidgetOnce(curiosity, thing);
    // Now and then one watches what comes of it.
    const float seconds = curiosity.Roll(10) == 0 ? 4 : curiosity.Roll(30) / 60.0f;
    // One roll in ten waits 4 seconds, the others less than half a second. Testing HasQuit ends
    // the wait early, where plain stepping would throw.
    StepUntil(Application::HasQuit, seconds);
  }
}

// A press for the most part, or something else that hands and windows do.
void Playthrough::FidgetOnce(Curiosity& curiosity, const Node* thing) {
  constexpr PixelSize kSizes[] = {{1280, 720}, {960, 720}, {1680, 720}};
  // Rolled even if it goes unused, so the number of rolls before the choice stays the same.
  const Vec2 anywhere(curiosity.Roll(Window::Size().width), curiosity.Roll(Window::Size().height));
  const Vec2 point = thing ? sight::ScreenCenterOf(*thing) : anywhere;
  // Of a hundred: 1 resizes, 1 pauses, 3 scroll, 4 go back, 3 hold for a second, 8 drag and 4 tap
  // anywhere. While a field is edited 16 type, which leaves 60 plain taps; otherwise there are 76.
  const int kind = curiosity.Roll(100);
  if (kind < 1) return Window::SetSize(kSizes[curiosity.Roll(std::size(kSizes))]);
  if (kind < 2) return Do("pause\nresume");
  // From -5 to 5 notches, zero included.
  if (kind < 5) return Input::Scroll({0, curiosity.Roll(11) - 5});
  if (kind < 9) return Do("back");
  if (kind < 12) return Press(point, point, FramesIn(1));
  if (kind < 20) return Press(point, anywhere, kDragFrames);
  if (kind < 24) return Press(anywhere, anywhere, kTapFrames);
  // The text looks like markup, so a field that took it as such would show it.
  if (Input::Typist() && kind < 40) return Input::TypeText("<b>7 soups");
  if (thing) std::puts(Concat("  tap ", thing->Path()).c_str());
  Press(point, point, kTapFrames);
}

void Playthrough::Type(Words words) {
  // Something must have put a field into editing first, such as a tap on it.
  if (!Input::Typist()) throw PlayFailure("no field is being edited");
  Input::TypeText(words[0].text);
  StepFrames(1);
}

void Playthrough::Back(Words) { Do("key Escape"); }

void Playthrough::PressKey(Words words) {
  const std::string& name = words[0].text;
  // A single character stands for its own code, so "a" is 97, and upper and lower case differ.
  // Longer names are looked up in the enum, and only those can be unknown.
  const std::optional<Key> key = name.size() == 1 ? static_cast<Key>(name[0] & 127) : ParseEnum<Key>(name);
  if (!key) throw PlayFailure(Concat("there is no key \"", name, "\""));
  Input::SetKey(*key, true);
  StepFrames(1);
  Input::SetKey(*key, false);
  // The key itself may have ended the game, and then another step would throw.
  if (!Application::HasQuit()) StepFrames(1);
}

void Playthrough::Shot(Words words) {
  std::puts(SaveShot(words[0].text).c_str());
  const legibility::Sheet seen = legibility::Look();
  // What is still wrong after settling is an error, which fails a play file unless a line allows
  // it.
  const std::vector<std::string> lasting = legibility::Complaints(seen.Settled());
  for (const std::string& complaint : lasting) LogError(complaint);
  for (const std::string& complaint : legibility::Complaints(seen)) {
    // The rest may come from an animation and only warns. A text at 0.8 of its size that measures
    // 12 gives an error for 15 and a warning for 12. Paleness is never more than a warning.
    if (std::ranges::find(lasting, complaint) == lasting.end()) LogWarning(complaint);
  }
  for (const Node* label : sight::CutTexts())
    LogError(label->Path(), ": \"", sight::WordsOf(*label), "\" does not fit its place");
  // The mark that the game shows in place of a text that it lacks: !!sheet/code!!
  if (const Node* label = sight::FindText("*!!*/*!!*"))
    LogError(label->Path(), ": \"", sight::WordsOf(*label), "\" is a missing text");
}

void Playthrough::Strip(Words words) {
  constexpr int kMostPictures = 36, kGap = 4;
  const float wanted = ParseNumber(words[0].text);
  // Checked before the fraction is cut off: 7.9 gives 7 pictures, while 36.5 is refused.
  if (wanted < 1 || wanted > kMostPictures) throw PlayFailure(Concat("a strip has 1 to ", kMostPictures, " pictures"));
  const int count = static_cast<int>(wanted);
  // Close to a square: 7 pictures take 3 columns and 3 rows, with two places left empty.
  const int columns = static_cast<int>(std::ceil(std::sqrt(count))), rows = (count + columns - 1) / columns;
  const int frames = std::max(FramesIn(ParseNumber(words[1].text)), 1);

  Picture sheet;
  for (int i = 0; i < count; ++i) {
    // The first picture shows the present moment, and the seconds lie between one picture and the
    // next.
    if (i > 0) StepFrames(frames);
    const Picture picture = CaptureScreen();
    const PixelSize cell{picture.size.width / 2 + kGap, picture.size.height / 2 + kGap};
    // No gap after the last column or row: three pictures of 1280 halved make 3 x 644 - 4 = 1928.
    sheet.size = {cell.width * columns - kGap, cell.height * rows - kGap};
    // New bytes are zero, so gaps and empty places stay clear. With pictures of the same size only
    // the first round allocates.
    sheet.pixels.resize(static_cast<size_t>(sheet.size.width) * sheet.size.height * 4);
    // Filled row by row: in 3 columns, picture 4 goes to column 1 of row 1, both counted from 0.
    PasteHalved(picture, sheet, i % columns * cell.width, i / columns * cell.height);
  }
  std::puts(Save(sheet, words[2].text).c_str());
}

void Playthrough::Shapes(Words words) { DebugLines::SetOn(IsOn(words[0])); }

void Playthrough::Drawing(Words words) {
  // Stays off when no window can be opened, as well as when the script says "off".
  drawsFrames = IsOn(words[0]) && Window::EnsureOpen();
  // Takes back the tiny size that DrawFewPixels has set.
  if (!drawsFrames) Window::SetRenderSize({});
}

void Playthrough::Tree(Words words) {
  const Node* top = words.empty() ? &World::Root() : sight::Find(words[0].text);
  // What is in sight is preferred, but a hidden branch can be printed as well.
  if (!top) top = sight::FindAny(words[0].text);
  if (!top) throw PlayFailure(WhyUnseen(words[0]));
  std::fputs(sight::DescribeTree(*top).c_str(), stdout);
}

void Playthrough::MoveClock(Words words) {
  const std::string& text = words[0].text;
  // With a sign it is a distance from the present moment, so "-5m" goes back; otherwise it is a
  // moment of its own.
  time.MoveTo(text.starts_with('+') || text.starts_with('-') ? time.Now() + ParseDuration(text) : ParseMoment(text));
}

void Playthrough::Pause(Words) {
  // Focus goes first and comes back last in Resume, so the game never has it while paused.
  Application::SetFocused(false);
  Application::SetPaused(true);
}

void Playthrough::Resume(Words) {
  Application::SetPaused(false);
  Application::SetFocused(true);
  // One frame, so that the world has run again before the next command looks at it.
  StepFrames(1);
}

void Playthrough::Close(Words words) {
  // A game that has already ended is fine too: then Ended returns without stepping a frame.
  if (!Application::HasQuit()) Application::RequestClose();
  Ended(words);
}

void Playthrough::Ended(Words) {
  // HasQuit is tested before each frame, so StepFrames has no cause to throw when the end comes.
  if (!StepUntil(Application::HasQuit)) throw PlayFailure("the game goes on");
}

void Playthrough::Write(Words words) {
  if (!files::Replace(InHome(words[0]), words[1].text)) throw PlayFailure("cannot write " + InHome(words[0]));
}

void Playthrough::Append(Words words) {
  // Reads the whole file and replaces it. A missing one counts as empty, and the line break is
  // added here.
  Write(std::array{words[0], ScriptWord{files::Read(InHome(words[0])).value_or("") + words[1].text + "\n"}});
}

void Playthrough::Copy(Words words) {
  // A path without a leading slash starts from the script's folder, so a play does not depend on
  // where it is run.
  const std::string file = words[0].text.starts_with('/') ? words[0].text : scriptFolder + "/" + words[0].text;
  const std::optional<std::string> content = files::Read(file);
  if (!content) throw PlayFailure("cannot read " + file);
  Write(std::array{words[1], ScriptWord{*content}});
}

void Playthrough::Stored(Words words) {
  // A missing file reads as empty, so it is the pattern that decides whether this passes.
  const std::string content = files::Read(InHome(words[0])).value_or("");
  if (!MatchesPattern(content, words[1].text)) throw PlayFailure(Concat("it holds \"", content.substr(0, 400), "\""));
}

}  // namespace engine
