/*
 * Plays a parsed script against the program in one or more lives. Run cuts the script after each
 * "restart" and forks a child for a life that is not the last or that holds a "kill"; only the
 * exit status comes back. RunOneLife starts the game at the first line that needs it and hands the
 * commands to a Playthrough, while an ErrorWatch listens to the log. A failed line or an error
 * that is not allowed makes the life, and so the whole run, false.
 */
#include "Engine/Play/PlayFile.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <set>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Sound/SoundRecorder.h"
#include "Engine/Tree/World.h"

namespace engine {
namespace {

Script ReadScript(const std::string& path) {
  const std::optional<std::string> text = files::Read(path);
  if (!text) throw PlayFailure("cannot read " + path);
  return Script::Parse(*text);
}

bool Is(const ScriptLine& line, std::string_view command) { return line.words[0].text == command; }

void Report(const std::string& text) { std::fputs((text + "\n").c_str(), stderr); }

// The system stops a process in the very write that would take a file beyond its limit.
[[noreturn]] void DieWhileSaving(Playthrough& player) {
  constexpr rlimit kWrittenBytes{4096, 4096};
  // Must be in place before the limit. Leaving with 0 makes the parent count this death as a
  // success.
  std::signal(SIGXFSZ, [](int) { _exit(0); });
  const LogSink before = SetLogSink([](LogLevel, std::string_view) {});  // The log may be going to a file, too.
  setrlimit(RLIMIT_FSIZE, &kWrittenBytes);
  // Closing lets the game save. Only if no file outgrows the limit does control come back to the
  // lines below.
  player.Do("close");
  SetLogSink(before);
  throw PlayFailure("the game has saved nothing long enough to be cut short");
}

// An exception ends only its hook, so without this a play could pass over a game that is broken in every frame.
class ErrorWatch {
 public:
  explicit ErrorWatch(const Script& script) {
    for (const ScriptLine& line : script.lines) {
      // The stars let the words match anywhere in a message. Lines of the whole script are read,
      // so an "allow" in one life holds in the others.
      if (Is(line, "allow") && line.words.size() > 1) allowed.push_back("*" + line.words[1].text + "*");
    }
    // The sink keeps this object's address, so the watch must stay where it is until its
    // destructor puts the old sink back.
    before = SetLogSink([this](LogLevel level, std::string_view line) { Note(level, line); });
  }
  ~ErrorWatch() { SetLogSink(before); }

  // Reports the errors that no line allows; true when there are none.
  bool Passes(const std::string& path) const {
    for (const std::string& error : unexpected) Report(Concat(path, ": an error was logged: ", error));
    return unexpected.empty();
  }

 private:
  void Note(LogLevel level, std::string_view line) {
    const auto allows = [&](const std::string& pattern) { return MatchesPattern(line, pattern); };
    const bool isError = level == LogLevel::Error;
    // An unexpected error is printed when it first comes up and swallowed when it repeats. An
    // allowed one stays out of the set and is printed as often as it comes.
    if (isError && std::none_of(allowed.begin(), allowed.end(), allows) && !unexpected.emplace(line).second) return;
    Report(Concat(isError ? "error: " : level == LogLevel::Warning ? "warning: " : "", line));
  }

  std::vector<std::string> allowed;
  std::set<std::string> unexpected;
  LogSink before;
};

}  // namespace

PlayFile::PlayFile(std::string file)
    : path(std::move(file)), folder(std::filesystem::absolute(path).parent_path()), script(ReadScript(path)) {}

// "restart" parts the script into lives of the program, which share nothing but the home folder.
bool PlayFile::Run(const Program& program, Switches switches) const {
  // By lines, because a child that leaves through _exit would lose whatever is still in the
  // buffer.
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  // A temporary home is made here, by the process that outlives all others and so can clear it away.
  if (!files::MakeFolder(Device::Home())) return false;
  if (const auto recording = switches.Get("record")) SoundRecorder::RemoveFiles(*recording);

  for (Lines rest = script.lines;;) {
    const auto restart = std::find_if(rest.begin(), rest.end(), [](auto& line) { return Is(line, "restart"); });
    const bool isLast = restart == rest.end();
    // The "restart" stays with the life that it ends, where it is carried out as "close".
    const Lines life(rest.begin(), isLast ? restart : restart + 1);
    const bool isKilled = std::any_of(life.begin(), life.end(), [](auto& line) { return Is(line, "kill"); });
    // A "kill" leaves through _exit and would take this process along, so even a last life with
    // one needs a child.
    if (isLast && !isKilled) return RunOneLife(program, switches, life);
    if (!RunInOwnProcess(program, switches, life)) return false;
    if (isLast) return true;

    rest = rest.subspan(life.size());
    // The clock and the game's own switches hold for the first life only; later ones start from
    // what the earlier ones left.
    switches.Remove("clock");
    for (const SwitchInfo& own : program.switches) switches.Remove(own.name);
  }
}

bool PlayFile::RunInOwnProcess(const Program& program, const Switches& switches, Lines lines) const {
  const pid_t child = fork();
  // The child must not return, or it would go on with the loop in Run as a second parent.
  if (child == 0) _exit(RunOneLife(program, switches, lines) ? 0 : 1);

  int status = 0;
  if (child < 0 || waitpid(child, &status, 0) < 0) throw PlayFailure("cannot start a process");
  if (WIFSIGNALED(status)) Report(Concat(path, ": the game crashed: ", strsignal(WTERMSIG(status))));
  return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

bool PlayFile::RunOneLife(const Program& program, const Switches& switches, Lines lines) const {
  // Declared first and so destroyed last: it hears the start, the commands and the end of the
  // world.
  const ErrorWatch errors(script);
  std::unique_ptr<SoundRecorder> recorder;
  if (const auto recording = switches.Get("record")) recorder = std::make_unique<SoundRecorder>(*recording);
  Playthrough player;
  player.shotsFolder = switches.Get("shots").value_or(player.shotsFolder);
  player.scriptFolder = folder;

  bool started = false, failed = false;
  auto line = lines.begin();
  try {
    const std::optional<std::string> moment = switches.Get("clock");
    player.time.MoveTo(moment ? ParseMoment(*moment) : player.time.Now());
    for (; line != lines.end(); ++line) {
      if (Is(*line, "allow")) continue;
      // Preparations at the top run before the game exists. The first other line starts it, once,
      // and one frame is stepped before that line is carried out.
      if (!Playthrough::IsPreparation(*line) && !std::exchange(started, true)) {
        program.start(switches);
        player.StepFrames(1);
      }
      if (Is(*line, "kill")) {
        if (line + 1 != lines.end() && !Is(line[1], "restart")) throw PlayFailure("only \"restart\" can follow");
        // _exit runs no destructors, so the time, the recording and the check for errors are seen
        // to here.
        player.time.WriteFile();
        recorder.reset();
        if (!errors.Passes(path)) _exit(1);
        if (line->words.size() == 1) _exit(0);
        if (line->words[1].text != "saving") throw PlayFailure("it is written: kill [saving]");
        DieWhileSaving(player);
      }
      Is(*line, "restart") ? player.Do("close") : player.Do(*line);
    }
  } catch (const PlayFailure& failure) {
    failed = true;
    const std::string where = line != lines.end() ? Concat(":", line->number, ": ", line->source) : "";
    Report(Concat(path, where, "\n  failed: ", failure.what()));
  }

  try {
    // Without a started game there is nothing to picture. Saving can fail as well, hence the
    // separate try.
    if (failed && started)
      Report("  last picture: " + player.SaveShot(std::filesystem::path(path).stem().string() + ".failed"));
  } catch (const PlayFailure& failure) {
    Report(failure.what());
  }
  std::printf("%lld frames, the longest %.1f ms (frame %lld)\n", static_cast<long long>(Time::FrameNumber()),
              player.longestFrameSeconds * 1000, static_cast<long long>(player.longestFrame));
  player.time.WriteFile();
  // Before the errors are counted, so that one logged while the world is torn down still fails the
  // play.
  World::Reset();
  // The window goes with the process: closing it unloads the driver, whose own memory then reads as leaked.
  return errors.Passes(path) && !failed;
}

}  // namespace engine
