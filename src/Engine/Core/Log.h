#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

enum class LogLevel { Info, Warning, Error, Silent };

namespace detail {
std::string ShortestText(float number);
std::string ShortestText(double number);
}  // namespace detail

// Joins texts and numbers: Concat("floor ", 3, " of ", name).
template <class... Parts>
std::string Concat(const Parts&... parts) {
  std::string text;
  [[maybe_unused]] const auto append = [&text]<class Part>(const Part& part) {
    if constexpr (std::same_as<Part, bool>) {
      text += part ? "true" : "false";
    } else if constexpr (std::floating_point<Part>) {
      text += detail::ShortestText(part);
    } else if constexpr (std::is_enum_v<Part>) {
      text += std::to_string(static_cast<long long>(part));
    } else if constexpr (std::integral<Part> && !std::same_as<Part, char>) {
      text += std::to_string(part);
    } else {
      text += part;
    }
  };
  (append(parts), ...);
  return text;
}

void Log(LogLevel level, std::string_view line);

template <class... Parts>
void LogInfo(const Parts&... parts) {
  Log(LogLevel::Info, Concat(parts...));
}
template <class... Parts>
void LogWarning(const Parts&... parts) {
  Log(LogLevel::Warning, Concat(parts...));
}
template <class... Parts>
void LogError(const Parts&... parts) {
  Log(LogLevel::Error, Concat(parts...));
}

// Lines below this level are dropped.
void SetLogFilter(LogLevel lowest);

// Sends the lines somewhere else than to the standard error stream, and returns where they went before.
using LogSink = std::function<void(LogLevel, std::string_view)>;
LogSink SetLogSink(LogSink sink);

// For a catch block: logs the exception in flight, and where it ended a step.
void LogException(std::string_view where);

}  // namespace engine
