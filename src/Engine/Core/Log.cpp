/*
 * Writes log lines to a replaceable sink, or to standard error when none is set. Log drops lines
 * below the filter, then adds to warnings and errors the name of whoever is running, as Culprit
 * shortens it. LogException goes the same way, through LogError.
 */
#include "Engine/Core/Log.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <exception>
#include <utility>

#include "Engine/Core/Running.h"

namespace engine {
namespace {

LogLevel filter = LogLevel::Info;

// Never destroyed, so that static destructors may still log.
LogSink& Sink() {
  static auto* sink = new LogSink;
  return *sink;
}

template <class Number>
std::string Shortest(Number number) {
  char digits[32];
  // The shortest digits that read back as the same number: 0.1f gives "0.1".
  return {digits, std::to_chars(digits, digits + sizeof digits, number).ptr};
}

// Who is running, unless the line begins with that one's path: then only its class.
std::string Culprit(std::string_view line) {
  const std::string name = Running::Name();
  const size_t comma = std::min(name.find(','), name.size());
  // With the name "Root/Door, Lock", the line "Root/Door: stuck" gets only "Lock", while
  // "Root/Doors: stuck" gets the full name, since neither a colon nor a space follows the path.
  const bool isSaid = comma > 0 && line.starts_with(std::string_view(name).substr(0, comma)) &&
                      line.substr(comma).find_first_of(": ") == 0;
  return isSaid ? name.substr(std::min(comma + 2, name.size())) : name;
}

}  // namespace

std::string detail::ShortestText(float number) { return Shortest(number); }
std::string detail::ShortestText(double number) { return Shortest(number); }

void Log(LogLevel level, std::string_view line) {
  if (level < filter) return;
  // Declared out here because `line` may point into it until the end.
  std::string withName;
  if (level != LogLevel::Info) {
    if (const std::string name = Culprit(line); !name.empty()) line = withName = Concat(line, " [", name, "]");
  }
  if (Sink()) return Sink()(level, line);
  const char* prefix = level == LogLevel::Error ? "error: " : level == LogLevel::Warning ? "warning: " : "";
  std::fprintf(stderr, "%s%.*s\n", prefix, static_cast<int>(line.size()), line.data());
}

void SetLogFilter(LogLevel lowest) { filter = lowest; }

LogSink SetLogSink(LogSink sink) { return std::exchange(Sink(), std::move(sink)); }

void LogException(std::string_view where) {
  try {
    // Throws the current exception again to learn its type. Outside a catch block this would end
    // the program.
    throw;
  } catch (const std::exception& error) {
    LogError(where, ": ", error.what());
  } catch (...) {
    LogError(where, ": unknown exception");
  }
}

}  // namespace engine
