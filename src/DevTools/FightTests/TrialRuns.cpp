/*
 * Plays fight trials side by side, each in a forked process that writes its result as text into a
 * temporary file. The parent first loads what the trials share, so that the children inherit it,
 * then keeps up to the given number of them running and reads each answer once its child has
 * ended. PlayAndAnswer and ReadAnswer are the two ends of one text format and must change
 * together.
 */
#include "DevTools/FightTests/TrialRuns.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>
#include <stdexcept>

#include "Engine/Assets/Template.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/FileWriter.h"
#include "Engine/Tree/World.h"
#include "User/Account/User.h"
#include "User/UserData.h"
#include "Utilities/Text/Strings.h"

namespace {

constexpr unsigned kLongestRunSeconds = 300;  // by the wall's clock: a frame that never ends

// The run points into the caller's vector, which must not be resized while its child lives.
// ReadAnswer closes the file.
struct Running {
  TrialRun* run;
  std::FILE* answer;
};

[[noreturn]] void PlayAndAnswer(const FightTrial& trial, std::FILE* answer) {
  // By default the alarm's signal ends the process, and the parent then reports a crash with that
  // signal's name.
  alarm(kLongestRunSeconds);
  const FightTrial::Result result = trial.Play();
  std::fprintf(answer, "%d %f %f %f %d\n", result.won, result.seconds, result.heroHealth, result.monsterHealth,
               result.orders);
  for (const int count : result.legibility.counts) std::fprintf(answer, "%d ", count);
  std::fprintf(answer, "%d ", result.signs.seen);
  for (const std::string& error : result.errors) {
    // The reader goes line by line and tells entries apart by their first character, so an error
    // must not break into several lines.
    std::fprintf(answer, "!%s\n", Extensions_String::Replace(error, "\n", " ").c_str());
  }
  for (const std::string& skill : result.skillsCast) std::fprintf(answer, "+%s\n", skill.c_str());
  for (const SignLie& lie : result.signs.lies)
    std::fprintf(answer, "?%s\t%s\t%f\t%f\n", lie.blow.c_str(), lie.how.c_str(), lie.amount, lie.at);
  // Needed because _exit does not flush stdio buffers; without it the parent could find an empty
  // file.
  std::fflush(answer);
  engine::FileWriter::Get().Wait();  // a win that was saved may still be on its way to the disk
  _exit(0);
}

void ReadAnswer(const Running& ended, int status) {
  FightTrial::Result& result = ended.run->result;
  // Parent and child share one file position, which the child's writing has moved to the end.
  std::rewind(ended.answer);
  int won = 0;
  // Fewer than five numbers means that the child ended before it had answered. The signal names
  // the cause if there was one.
  if (std::fscanf(ended.answer, "%d %f %f %f %d\n", &won, &result.seconds, &result.heroHealth, &result.monsterHealth,
                  &result.orders) != 5) {
    result.errors.push_back(
        engine::Concat("it crashed: ", WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "no answer"));
  }
  result.won = won;
  for (int& count : result.legibility.counts) std::ignore = std::fscanf(ended.answer, "%d ", &count);
  std::ignore = std::fscanf(ended.answer, "%d ", &result.signs.seen);
  std::string rest;
  for (int letter; (letter = std::fgetc(ended.answer)) != EOF;) rest += static_cast<char>(letter);
  for (const std::string& line : Extensions_String::Split(rest, '\n')) {
    if (line.starts_with('!')) result.errors.push_back(line.substr(1));
    if (line.starts_with('+')) result.skillsCast.insert(line.substr(1));
    if (!line.starts_with('?')) continue;
    // The four parts come in the order in which the child wrote them: blow, how, amount, time.
    // With fewer, at() throws.
    const std::vector<std::string> words = Extensions_String::Split(line.substr(1), '\t');
    result.signs.lies.push_back({words.at(0), words.at(1), std::strtof(words.at(2).c_str(), nullptr),
                                 std::strtof(words.at(3).c_str(), nullptr)});
  }
  std::fclose(ended.answer);
}

// Spares each process that work. It stays loaded.
void LoadWhatAllShare() {
  static bool isDone = false;
  if (std::exchange(isDone, true)) return;
  for (const char* folder : {"prefabs/scenes/fight", "prefabs/effect"}) {
    for (const engine::Template* prefab : engine::Template::LoadFolder(folder)) prefab->Root();
  }
  // Most of it is found only by fighting.
  auto player = std::move(User::userData);
  // This trial runs in the calling process and its result is dropped. The player's data is moved
  // aside beforehand and put back once the world has been reset.
  FightTrial{FightTrial::Kind::Open, "000_000 strength=9"}.Play();
  engine::World::Reset();
  User::userData = std::move(player);
}

}  // namespace

// Fills the free places first and waits only when none is left or no run remains to be started.
// With five runs and two jobs, the third starts when either of the first two ends. Results go
// straight into their own run, so the order of ending does not matter. jobs must be at least 1:
// with 0 nothing starts, and the wait throws.
void TrialRun::PlayAll(std::vector<TrialRun>& runs, size_t jobs) {
  LoadWhatAllShare();
  // Output still in the buffer would be copied into each child and could be printed again from
  // there.
  std::fflush(stdout);
  std::map<pid_t, Running> running;
  for (auto next = runs.begin(); next != runs.end() || !running.empty();) {
    if (next != runs.end() && running.size() < jobs) {
      std::FILE* answer = std::tmpfile();
      engine::FileWriter::Get().Wait();  // its thread would not be in the new process, which would wait for it
      const pid_t child = answer ? fork() : -1;
      if (child < 0) throw std::runtime_error("cannot start a process");
      if (child == 0) PlayAndAnswer(next->trial, answer);
      running[child] = {&*next++, answer};
      continue;
    }
    int status = 0;
    rusage usage{};
    // wait4 takes whichever child ends first and fills in the processor time of that child alone.
    // An unknown process id, or -1 on failure, yields an empty handle.
    auto ended = running.extract(wait4(-1, &status, 0, &usage));
    if (!ended) throw std::runtime_error("lost track of a process");
    const auto seconds = [](timeval time) { return time.tv_sec + time.tv_usec / 1e6; };
    ended.mapped().run->processorSeconds = seconds(usage.ru_utime) + seconds(usage.ru_stime);
    ReadAnswer(ended.mapped(), status);
  }
}
