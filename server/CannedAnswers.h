#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Answers that a test has written into a file to stand in for the real ones; README.md has the format.
class CannedAnswers {
 public:
  struct Answer {
    enum class Kind { Real, Patch, Info, Http, Body, Drop, Crash };

    Kind kind = Kind::Real;
    std::string argument;
    std::string delaySeconds;  // empty: none
  };

  explicit CannedAnswers(std::string file) : file(std::move(file)) {}

  // Uses it up, if it is counted.
  Answer Take(std::string_view path);

 private:
  struct Rule {
    std::string path;
    std::optional<int> timesLeft;
    Answer answer;
  };

  static std::optional<Rule> ParseRule(const std::string& line);
  void Reload();

  std::string file, loadedText;
  std::vector<Rule> rules;
};
