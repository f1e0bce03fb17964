#include "Engine/Play/Launch.h"

#include <charconv>
#include <cstdio>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Random.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Application.h"
#include "Engine/Play/PlayFile.h"
#include "Engine/Play/SteppedTime.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/Tree/World.h"

namespace engine {
namespace {

constexpr int kWrongUse = 2;

constexpr SwitchInfo kEngineSwitches[] = {
    {"play", "FILE", "carry out this script, without a screen"},
    {"run", "NUMBER", "which of its #! lines holds (1)"},
    {"shots", "DIR", "where its pictures go (shots)"},
    {"record", "FILE", "in a play: a WAV file of what would be heard, and a list of its sounds"},
    {"clock", "MOMENT", "the time at which it begins (2026-01-05T08:00:00Z)"},
    {"size", "WIDTHxHEIGHT", "of the window (1280x720)"},
    {"language", "CODE", "the device's language"},
    {"home", "DIR", "where saves and the local server's data live"},
    {"seed", "NUMBER", "for every general draw (in a play: 1)"},
    {"assets", "DIR", "further assets, found before the game's own"},
};

void PrintUsage(const Program& program, std::span<const SwitchInfo> known) {
  std::puts(Concat("usage: ", program.name, " [--SWITCH VALUE]...").c_str());
  for (const SwitchInfo& info : known) {
    std::printf("  %-22s %s\n", Concat("--", info.name, " ", info.value).c_str(), Concat(info.help).c_str());
  }
}

PixelSize ParseSize(const std::string& text) {
  constexpr int kLargest = 8192;
  PixelSize size;
  char rest;
  const bool read = std::sscanf(text.c_str(), "%5dx%5d%c", &size.width, &size.height, &rest) == 2;
  if (!read || std::min(size.width, size.height) < 1 || std::max(size.width, size.height) > kLargest) {
    throw PlayFailure(Concat("\"", text, "\" is not a size like 1280x720"));
  }
  return size;
}

uint64_t ParseWhole(const std::string& text) {
  uint64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || *end) throw PlayFailure(Concat("\"", text, "\" is not a whole number"));
  return number;
}

void Apply(const Switches& switches) {
  if (const auto home = switches.Get("home")) Device::SetHome(*home);
  if (const auto language = switches.Get("language")) Device::SetSystemLanguage(*language);
  if (const auto size = switches.Get("size")) Window::SetSize(ParseSize(*size));
  if (const auto seed = switches.Get("seed")) Random::Seed(ParseWhole(*seed));
  if (const auto assets = switches.Get("assets")) Resources::AddRoot(*assets);
}

int RunInWindow(const Program& program, const Switches& switches) {
  for (const char* name : {"clock", "record"}) {
    if (switches.Get(name)) throw PlayFailure(Concat("--", name, " needs --play"));
  }
  Device::Attach(program.name);
  Apply(switches);
  SteppedTime::RemoveFile();
  if (!Window::Open({.title = std::string(program.title), .icon = std::string(program.icon), .size = Window::Size()}))
    return 1;
  Mixer::Open();

  program.start(switches);
  Application::RunInWindow();
  World::Reset();
  Mixer::Close();
  Window::Close();
  return 0;
}

int RunPlay(const Program& program, Switches switches, std::span<const SwitchInfo> known) {
  const PlayFile play(*switches.Get("play"));
  const auto& runs = play.script.runs;
  const uint64_t run = ParseWhole(switches.Get("run").value_or("1"));
  if (run < 1 || run > std::max<size_t>(runs.size(), 1)) throw PlayFailure(Concat(play.path, " has no run ", run));
  if (!runs.empty()) switches.Read(runs[run - 1], known, play.folder);
  if (!switches.Get("seed")) switches.Set("seed", "1");
  Apply(switches);
  return play.Run(program, switches) ? 0 : 1;
}

}  // namespace

int Launch(const Program& program, int argumentCount, char** arguments) {
  std::vector<SwitchInfo> known(std::begin(kEngineSwitches), std::end(kEngineSwitches));
  known.insert(known.end(), program.switches.begin(), program.switches.end());
  const std::vector<std::string> words(arguments + 1, arguments + argumentCount);
  if (words == std::vector<std::string>{"--help"}) {
    PrintUsage(program, known);
    return 0;
  }

  try {
    Switches switches;
    switches.Read(words, known, ".");
    return switches.Get("play") ? RunPlay(program, switches, known) : RunInWindow(program, switches);
  } catch (const PlayFailure& failure) {
    std::fputs(Concat(program.name, ": ", failure.what(), " (see --help)\n").c_str(), stderr);
    World::Reset();
    return kWrongUse;
  }
}

}  // namespace engine
