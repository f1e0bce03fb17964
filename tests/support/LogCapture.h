#pragma once

#include <string>
#include <string_view>

#include "Engine/Core/Log.h"

// Collects what is logged while it lives.
class LogCapture {
 public:
  LogCapture()
      : before(engine::SetLogSink([this](engine::LogLevel, std::string_view line) { text.append(line) += '\n'; })) {}
  ~LogCapture() { engine::SetLogSink(before); }

  bool Has(std::string_view part) const { return text.find(part) != std::string::npos; }

  std::string text;  // one line each

 private:
  engine::LogSink before;
};
