/*
 * Picks an answer for a path from rules in a text file. Take has Reload look at the file on each
 * call, so rules can change while the server runs. How often a rule may still be used is counted
 * in the parsed rules, so a changed file starts all counts afresh. With no fitting rule the answer
 * is of kind Real.
 */
#include "CannedAnswers.h"

#include <map>
#include <regex>
#include <sstream>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"

// "/mail/getMails 2x after 1.5 info 502" gives two uses, a delay of "1.5", the kind Info and the
// argument "502". Without a count, timesLeft stays empty.
std::optional<CannedAnswers::Rule> CannedAnswers::ParseRule(const std::string& line) {
  using enum Answer::Kind;
  static const std::map<std::string, Answer::Kind> kKinds{{"real", Real},  {"patch", Patch}, {"info", Info},
                                                          {"http", Http},  {"body", Body},   {"drop", Drop},
                                                          {"crash", Crash}};
  std::istringstream words(line);
  Rule rule;
  std::string word;
  words >> rule.path >> word;
  if (word == "once" || word.ends_with('x')) {
    rule.timesLeft = word == "once" ? 1 : std::atoi(word.c_str());
    words >> word;
  }
  if (word == "after") words >> rule.answer.delaySeconds >> word;
  const auto kind = kKinds.find(word);
  if (kind == kKinds.end()) return {};
  rule.answer.kind = kind->second;
  std::getline(words >> std::ws, rule.answer.argument);
  return rule;
}

void CannedAnswers::Reload() {
  std::string text = engine::files::Read(file).value_or("");
  // Parsing the same text again would refill the counts that Take has used up.
  if (text == loadedText) return;
  loadedText = std::move(text);
  rules.clear();
  std::istringstream lines(std::regex_replace(loadedText, std::regex(" ; "), "\n"));
  for (std::string line; std::getline(lines, line);) {
    line.erase(std::min(line.find(" # "), line.size()));
    if (line.find_first_not_of(' ') == line.npos || line[0] == '#') continue;
    auto rule = ParseRule(line);
    rule ? rules.push_back(std::move(*rule)) : engine::LogError(file, ": no answer in \"", line, "\"");
  }
}

CannedAnswers::Answer CannedAnswers::Take(std::string_view path) {
  Reload();
  for (Rule& rule : rules) {
    // An empty timesLeft is not equal to 0, so an uncounted rule doesn't run out. A used-up one is
    // passed over, and a later rule for the path takes its turn.
    if ((rule.path != "*" && !path.ends_with(rule.path)) || rule.timesLeft == 0) continue;
    if (rule.timesLeft) --*rule.timesLeft;
    return rule.answer;
  }
  return {};
}
