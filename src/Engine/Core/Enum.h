#pragma once

#include <array>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>

// The names of any `enum class`, read from the compiler, so that nobody keeps a second list of them.
namespace engine {

// The values that are searched for names. An enum that reaches further says so:
//   template <> inline constexpr engine::EnumSpan engine::kEnumSpan<ErrorCode>{-100, 400};
struct EnumSpan {
  int first, last;
};
template <class E>
inline constexpr EnumSpan kEnumSpan{std::is_signed_v<std::underlying_type_t<E>> ? -1 : 0, 64};

// A set of bits says so, too; a file may then hold any number, or a list of names.
template <class E>
inline constexpr bool kEnumIsFlags = false;

struct EnumEntry {
  std::string_view name;
  int value = 0;
};

namespace detail {

template <auto kValue>
constexpr std::string_view EnumeratorName() {
  std::string_view text = __PRETTY_FUNCTION__;  // "… [kValue = Kind::name]", or "… [kValue = (Kind)7]"
  text.remove_suffix(1);
  text.remove_prefix(text.find_last_of(": )") + 1);
  return text[0] == '-' || (text[0] >= '0' && text[0] <= '9') ? std::string_view() : text;
}

template <class E>
constexpr int Candidate(size_t i) {
  if (kEnumIsFlags<E>) return i == 0 ? 0 : 1 << (i - 1);
  return kEnumSpan<E>.first + static_cast<int>(i);
}

template <class E, size_t... kIndex>
constexpr auto NamedCandidates(std::index_sequence<kIndex...>) {
  std::pair<std::array<EnumEntry, sizeof...(kIndex)>, size_t> found{};
  for (const EnumEntry& entry :
       {EnumEntry{EnumeratorName<static_cast<E>(Candidate<E>(kIndex))>(), Candidate<E>(kIndex)}...}) {
    if (!entry.name.empty()) found.first[found.second++] = entry;
  }
  return found;
}

template <class E>
inline constexpr auto kEnumEntries = [] {
  constexpr size_t kCount = kEnumIsFlags<E> ? 32 : kEnumSpan<E>.last - kEnumSpan<E>.first + 1;
  constexpr auto found = NamedCandidates<E>(std::make_index_sequence<kCount>());
  std::array<EnumEntry, found.second> entries{};
  for (size_t i = 0; i < entries.size(); ++i) entries[i] = found.first[i];
  return entries;
}();

}  // namespace detail

// In the order of their values.
template <class E>
constexpr std::span<const EnumEntry> EnumEntries() {
  return detail::kEnumEntries<E>;
}

template <class E>
constexpr auto EnumValues() {
  std::array<E, detail::kEnumEntries<E>.size()> values{};
  for (size_t i = 0; i < values.size(); ++i) values[i] = static_cast<E>(detail::kEnumEntries<E>[i].value);
  return values;
}

// Empty for a value without a name.
template <class E>
constexpr std::string_view EnumName(E value) {
  for (const EnumEntry& entry : EnumEntries<E>()) {
    if (entry.value == static_cast<int>(value)) return entry.name;
  }
  return {};
}

template <class E>
constexpr std::optional<E> ParseEnum(std::string_view name) {
  for (const EnumEntry& entry : EnumEntries<E>()) {
    if (entry.name == name) return static_cast<E>(entry.value);
  }
  return {};
}

}  // namespace engine
