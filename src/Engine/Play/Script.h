#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// The text of a scripted play (docs/playing.md), cut into lines and words.
namespace engine {

// Why a play cannot go on, in words for its author.
struct PlayFailure : std::runtime_error {
  using runtime_error::runtime_error;
};

struct ScriptWord {
  std::string text;
  bool quoted = false;
};

struct ScriptLine {
  int number = 0;
  std::string source;
  std::vector<ScriptWord> words;  // The command comes first.
};

struct Script {
  // Throws PlayFailure, with the line's number, for a quotation that does not end.
  static Script Parse(std::string_view text);

  // The switches of each line that begins with "#!": every such line is one way to run the script.
  std::vector<std::vector<std::string>> runs;
  std::vector<ScriptLine> lines;  // Without comments and blank lines.
};

// These throw PlayFailure for anything else than what they read.
float ParseNumber(std::string_view text);
// "+8h", "-90s", "+1d12h30m" in milliseconds.
int64_t ParseDuration(std::string_view text);
// "2026-01-05T08:00:00Z" in milliseconds since 1970.
int64_t ParseMoment(std::string_view text);

// In a pattern, * stands for any run of characters.
bool MatchesPattern(std::string_view text, std::string_view pattern);

}  // namespace engine
