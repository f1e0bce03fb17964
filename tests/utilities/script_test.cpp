/*
 * Runs short scripts on a host component and compares what their commands wrote down with an
 * expected trace. Start hands the script over, its commands are looked up among the methods the
 * host describes, and Play steps the frames and marks their ends. A table covers the language,
 * with errors matched against the log. The tests after it cover script length, scripts side by
 * side, a host that is switched off and the frames that nested routines take.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Utilities/Math/KervoPivot.h"
#include "Utilities/Script/KervoScriptRunnerBehaviour.h"
#include "Utilities/Text/Format.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

// Writes down what its commands were given. A "|" stands for the end of a frame.
class script_stage : public KervoScriptRunnerBehaviour {
 public:
  static void Describe(engine::Class<script_stage>& c) {
    c.Base<KervoScriptRunnerBehaviour>();
    c.Method("int", &script_stage::Note<int>);
    c.Method("float", &script_stage::Note<float>);
    c.Method("bool", &script_stage::Note<bool>);
    c.Method("pivot", &script_stage::Note<KervoPivot>);
    // The script language has no conversion for this parameter type: the command still runs, with
    // 0, and the mismatch is logged.
    c.Method("double", &script_stage::Note<double>);
    c.Method("say", &script_stage::Note<std::string>);
    // Shares its name with the method above, so the number of arguments decides: say(12) reaches
    // Note, while say(a,,b) comes here with the empty argument dropped.
    c.Method("say", &script_stage::SayBoth);
    c.Method("move", &script_stage::Move);
    c.Method("twice", &script_stage::Twice);
    c.Method("spawn", &script_stage::SpawnNode);
    c.Method("name", &script_stage::NameOf);
    c.Method("wait", &script_stage::WaitFrames);
    c.Method("fail", &script_stage::Fail);
    c.Method("failLater", &script_stage::FailLater);
    c.Method("stop", &script_stage::StopItself);
    c.Method("leave", &script_stage::Leave);
  }

  void Start(std::string_view script) {
    // The finish callback adds the "." to the trace. Each script begins with a variable talker
    // that holds "hero", and id keeps only the script started last.
    id = StartScript(script, [this](const std::string&) { *trace += "."; }, {{"talker", "hero"}});
  }

  std::string Play(int frames) {
    const auto kept = trace;  // A script may destroy this host.
    for (int i = 0; i < frames; ++i) {
      StepFrames();
      *kept += "|";
    }
    // Cuts off the marks of idle frames at the end, so a case need not know how many frames are
    // played. If there are only marks, find_last_not_of gives npos, and npos + 1 is 0, which
    // leaves an empty string.
    return kept->substr(0, kept->find_last_not_of('|') + 1);
  }

  using KervoScriptRunnerBehaviour::scriptRunners;
  std::string id;
  std::shared_ptr<std::string> trace = std::make_shared<std::string>();

 private:
  template <class T>
  void Note(T value) {
    *trace += Format("[{0}]", value);
  }
  void SayBoth(std::string first, std::string second) { Note(first + "+" + second); }
  void Move(engine::Vec2 to, int steps) { Note(Format("{0} {1} {2}", to.x, to.y, steps)); }
  int Twice(int number) { return 2 * number; }
  engine::Node* SpawnNode(std::string name) { return &GetNode().AddChild(name); }
  void NameOf(engine::Node* node) { Note(node->Name()); }
  void Fail() { throw std::runtime_error("burnt"); }
  // A stopped script gets no finish callback, so its expected trace has no ".".
  void StopItself() { StopScript(id); }
  void Leave() { GetNode().Destroy(); }

  // Without yield in the script this goes on beside it: "wait(2); int(1);" finishes in the first
  // frame, and "[waited]" follows in the third.
  engine::Routine WaitFrames(int frames) {
    for (int i = 0; i < frames; ++i) co_await engine::NextFrame();
    Note("waited");
  }

  // Throws one frame later, when the script is already waiting for it. The script then skips its
  // remaining commands but still gets its finish callback.
  engine::Routine FailLater() {
    co_await engine::NextFrame();
    Fail();
  }
};

REGISTER_CLASS(script_stage);

namespace {

// In `runs`, "." is the finish callback; "refused" means that StartScript throws. `reports` is part of the log or of
// the thrown message; a case without it must report nothing.
const struct {
  std::string_view script, runs, reports;
} kCases[] = {
    // Statements and comments
    {"", "."},
    {" // only a comment\n ", "."},
    {"int(1);int(2)", "[1]."},
    {"\xEF\xBB\xBFint(1); // int(2);\r\nin\r\nt(\n\t3);", "[1][3]."},
    {"int(1); // last line", "[1]."},
    {"int(1); // last; line", "refused", "(line 1, column 9)"},
    {"say(\"감자\");;", "refused", "(line 1, column 11)"},
    {"// head\n\n  jump;", "refused", "(line 3, column 3)"},
    {"int(;", "refused", "is no call"},

    // Arguments, by the type of their parameter
    {"int(-3); int(+4); float(1.5); float(2F); bool(TRUE); pivot(Left_Top);", "[-3][4][1.5][2][True][Left_Top]."},
    {"say(12); say(\" a, b \"); say(\"\"); say(\"open, end);", "[12][a, b][][open, end]."},
    {"say(a,,b); say(\"a\" b); say(a,\n\t\"b,c\");", "[a+b][a+b][a+b,c]."},
    {"move(Vector2(0.5, -1f), 3);", "[0.5 -1 3]."},
    {"int(1.5);", "[0].", "StoryScriptParser Error : 1.5 is not an Integer type! (line 1, column 1)"},
    {"float(soon);", "[0].", "soon is not an Float type!"},
    {"bool(1);", "[False].", "1 is not an Bool type!"},
    {"move(5, 1);", "[0 0 1].", "5 is not an Vector2 type!"},
    {"double(1);", "[0].", "Function double do not support double type parameter!"},
    {"pivot(left);", "refused", "left is not an KervoPivot type!"},
    {"move(3, Vector2);", "refused", "Scan Error : Line 0 is out of index, Total lines : 1"},

    // Binding
    {"int(1);\nInt(2, 3); int(4);", "[1][4].", "Error at line 1: Int(2,3) (line 2, column 1)"},
    {"int();", ".", "Function int methodinfo is not found!"},
    {"yield\nwait(1);", ".", "yieldwait(1)"},

    // Variables
    {"say(talker); say(\"talker\"); talker = \"cook\"; say(talker);", "[hero][hero][cook]."},
    {"x = twice(4); int(x); x = yield twice(x); float(x);", "[8][16]."},
    {"x = 5; int(x);", "[0].", "x is not an Integer type!"},
    {"x = twice(0); x = 7 = ignored; int(x); x = 2f; float(x); x = \"a.b\"; say(x);", "[7][2][a.b]."},
    {"x = twice(0); x = Vector2(0.5, 1); move(x, 0); x = Right; pivot(x);", "[0.5 1 0][Right]."},
    {"guest = spawn(cat); name(guest);", "[cat]."},
    {"x = abc;", "refused", "Line 0 : Variable Value Parse Error, abc Could not be parsed!"},
    {"my x = 1;", "refused", "my x = 1 Line : Variable name cannot have empty space!"},
    {"say(\"a=b\");", "refused", "Could not be parsed!"},

    // Waiting
    {"int(1); yield wait(2); int(2);", "[1]||[waited][2]."},
    {"wait(2); int(1);", "[1].||[waited]"},
    {"yield wait(0); yield int(1);", "[waited][1]."},

    // Endings
    {"int(1); fail(); int(2);", "[1].", "burnt"},
    {"yield failLater(); int(2);", "|.", "burnt"},
    {"wait(1); stop(); int(2);", "|[waited]"},
    {"int(1); leave(); int(2);", "[1]"},
};

TEST(Scripts, RunEveryConstructOfTheLanguage) {
  for (const auto& [script, runs, reports] : kCases) {
    SCOPED_TRACE(script);
    LogCapture log;
    auto& stage = Spawn<script_stage>();
    try {
      stage.Start(script);
      // Starting a script runs none of its commands; the first ones come with the next frame.
      EXPECT_EQ(*stage.trace, "");
      EXPECT_EQ(stage.Play(4), runs);
    } catch (const ScriptParseError& error) {
      // Only a script that must be refused may end up here, and it must leave no runner behind.
      // Its message goes into the log so that the check below serves thrown and logged reports
      // alike.
      EXPECT_EQ("refused", runs);
      EXPECT_TRUE(stage.scriptRunners.empty());
      engine::LogWarning(error.what());
    }
    const std::string logged = log.Text();
    EXPECT_TRUE(reports.empty() ? logged.empty() : logged.find(reports) != logged.npos) << logged;
  }
}

TEST(Scripts, OneThatIsTooLongIsRefused) {
  // One byte over the limit and nothing but blanks, so that the length is the only ground for
  // refusal.
  const std::string blanks(KervoScriptParser::kMaxScriptBytes + 1, ' ');
  EXPECT_THROW(Spawn<script_stage>().Start(blanks), ScriptParseError);
}

TEST(Scripts, RunSideBySideWithTheirOwnVariablesAndStopOneByOne) {
  auto& stage = Spawn<script_stage>();
  stage.Start("talker = \"cook\"; yield wait(1); say(talker);");
  stage.Start("yield wait(1); say(talker);");
  stage.Start("yield wait(1); say(never);");
  StepFrames();
  // This id belongs to the third script, and stopping it twice finds nothing the second time. Its
  // yielded wait ends with it, so "[waited]" appears twice and not three times. The "cook" of the
  // first script does not reach the second, which still reads "hero".
  EXPECT_TRUE(stage.StopScript(stage.id));
  EXPECT_FALSE(stage.StopScript(stage.id));
  EXPECT_EQ(stage.Play(2), "[waited][cook].[waited][hero].");
  EXPECT_TRUE(stage.scriptRunners.empty());
}

TEST(Scripts, EndForGoodWhenTheirHostIsSwitchedOff) {
  auto& stage = Spawn<script_stage>();
  stage.Start("yield wait(1); int(1);");
  StepFrames();
  // Switching the host on again does not resume the script: neither its 1 nor the finish mark
  // appears.
  stage.SetEnabled(false);
  stage.SetEnabled(true);
  EXPECT_EQ(stage.Play(3), "");
  EXPECT_TRUE(stage.scriptRunners.empty());
}

// Each level awaits the next deeper one, then writes its depth and the frame number. Depth 1 waits
// one more frame after its child is done.
engine::Routine Nest(std::string* trace, int depth) {
  if (depth > 0) {
    co_await StoppableCoroutine::StartNested(Nest(trace, depth - 1));
    if (depth == 1) co_await engine::NextFrame();
  }
  *trace += Format("{0}@{1} ", depth, engine::Time::FrameNumber());
}

TEST(StoppableRoutines, BeginNextFrameAndLoseNoFrameToNesting) {
  std::string trace;
  HostBehaviourExtension::StartStoppableCoroutine(Spawn<engine::Component>(), Nest(&trace, 2));
  StepFrames(3);
  // The innermost level writes in frame 1, so going down costs no extra frames. Depth 1 then waits
  // until frame 2, and depth 2 goes on within that same frame.
  EXPECT_EQ(trace, "0@1 1@2 2@2 ");
}

}  // namespace
