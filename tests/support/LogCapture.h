#pragma once

#include <gtest/gtest.h>

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/Log.h"

// Collects what is logged while it lives. The engine turns an exception in a hook into a log line, so an error that the
// test neither looked for nor allowed fails it.
class LogCapture {
 public:
  LogCapture() : before(engine::SetLogSink([this](engine::LogLevel level, auto line) { Note(level, line); })) {}
  ~LogCapture() {
    engine::SetLogSink(before);
    for (const std::string& error : unexpected) ADD_FAILURE() << "Logged: " << error;
  }

  // Errors with these words are expected, from the start of the test to its end.
  void Allow(std::string_view part) {
    allowed.emplace_back(part);
    std::erase_if(unexpected, [part](const std::string& error) { return error.find(part) != error.npos; });
  }
  // Also allows them.
  bool Has(std::string_view part) {
    Allow(part);
    return text.find(part) != text.npos;
  }
  // One line each. Whoever reads it answers for all the errors so far.
  const std::string& Text() {
    unexpected.clear();
    return text;
  }
  void Clear() { text.clear(); }

 private:
  void Note(engine::LogLevel level, std::string_view line) {
    text.append(line) += '\n';
    if (level != engine::LogLevel::Error || unexpected.size() >= kMostReported) return;
    for (const std::string& part : allowed) {
      if (line.find(part) != line.npos) return;
    }
    unexpected.emplace_back(line);
  }

  static constexpr size_t kMostReported = 100;

  std::string text;
  std::vector<std::string> allowed, unexpected;
  engine::LogSink before;
};
