#include "Engine/Play/Script.h"

#include <charconv>
#include <cmath>
#include <ctime>

#include "Engine/Core/Log.h"

namespace engine {
namespace {

constexpr std::string_view kBlanks = " \t\r";

// Takes a quoted text off the front of `rest`.
std::string TakeQuoted(std::string_view& rest, int lineNumber) {
  std::string text;
  for (size_t i = 1; i < rest.size(); ++i) {
    if (rest[i] == '"') {
      rest.remove_prefix(i + 1);
      return text;
    }
    const bool escaped = rest[i] == '\\' && ++i < rest.size();
    if (i < rest.size()) text += escaped && rest[i] == 'n' ? '\n' : rest[i];
  }
  throw PlayFailure(Concat("line ", lineNumber, ": the quotation does not end"));
}

std::vector<ScriptWord> CutIntoWords(std::string_view rest, int lineNumber) {
  std::vector<ScriptWord> words;
  while (true) {
    rest.remove_prefix(std::min(rest.find_first_not_of(kBlanks), rest.size()));
    if (rest.empty() || rest[0] == '#') return words;
    if (rest[0] == '"') {
      words.push_back({TakeQuoted(rest, lineNumber), true});
    } else {
      words.push_back({std::string(rest.substr(0, rest.find_first_of(kBlanks)))});
      rest.remove_prefix(words.back().text.size());
    }
  }
}

int64_t MillisecondsIn(char unit) {
  switch (unit) {
    case 'd': return 86'400'000;
    case 'h': return 3'600'000;
    case 'm': return 60'000;
    case 's': return 1000;
    default: return 0;
  }
}

}  // namespace

Script Script::Parse(std::string_view text) {
  Script script;
  for (int number = 1; !text.empty(); ++number) {
    const std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));

    if (line.starts_with("#!")) {
      std::vector<std::string>& switches = script.runs.emplace_back();
      for (ScriptWord& word : CutIntoWords(line.substr(2), number)) switches.push_back(std::move(word.text));
    } else if (std::vector<ScriptWord> words = CutIntoWords(line, number); !words.empty()) {
      script.lines.push_back({number, std::string(line), std::move(words)});
    }
  }
  return script;
}

float ParseNumber(std::string_view text) {
  float number = 0;
  const auto [end, error] = std::from_chars(text.begin() + text.starts_with('+'), text.end(), number);
  if (error != std::errc() || end != text.end() || !std::isfinite(number)) {
    throw PlayFailure(Concat("\"", text, "\" is not a number"));
  }
  return number;
}

int64_t ParseDuration(std::string_view text) {
  const PlayFailure failure(Concat("\"", text, "\" is not a span of time like +8h or -1d30m"));
  if (text.size() < 3 || (text[0] != '+' && text[0] != '-')) throw failure;

  int64_t sum = 0;
  for (const char* at = text.begin() + 1; at != text.end();) {
    uint32_t count = 0;
    const auto [unit, error] = std::from_chars(at, text.end(), count);
    if (error != std::errc() || unit == text.end() || MillisecondsIn(*unit) == 0) throw failure;
    sum += count * MillisecondsIn(*unit);
    at = unit + 1;
  }
  return text[0] == '-' ? -sum : sum;
}

int64_t ParseMoment(std::string_view text) {
  const std::string terminated(text);
  std::tm moment{};
  const char* end = strptime(terminated.c_str(), "%Y-%m-%dT%H:%M:%SZ", &moment);
  if (!end || *end) throw PlayFailure(Concat("\"", text, "\" is not a moment like 2026-01-05T08:00:00Z"));
  return int64_t{timegm(&moment)} * 1000;
}

bool MatchesPattern(std::string_view text, std::string_view pattern) {
  const size_t star = pattern.find('*');
  if (star == pattern.npos) return text == pattern;
  if (!text.starts_with(pattern.substr(0, star))) return false;

  for (size_t skipped = star; skipped <= text.size(); ++skipped) {
    if (MatchesPattern(text.substr(skipped), pattern.substr(star + 1))) return true;
  }
  return false;
}

}  // namespace engine
