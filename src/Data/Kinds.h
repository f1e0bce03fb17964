#pragma once

#include <cstdint>
#include <string>

#include "Engine/Core/Enum.h"

// The kinds that tables, skills and fights share.

enum class SkillType { Active, Special, Auto, Default };

enum class MonsterType : uint32_t { Small = 1, Big = 2, Boss = 4 };

enum class HeroLayer { None = 0, Main = 1, Minion = 2, DefenceObject = 4, All = 7 };

enum class MonsterLayer { None = 0, Sleeping = 1, Stage = 2, Minion_Small = 4, Minion_Big = 8, All_Except_Sleep = 14 };

// The doors of a maze room. Up leads to the next higher y.
enum class DungeonDirections : uint32_t { None = 0, Right = 1, Left = 2, Up = 4, Down = 8, All = 15 };

template <>
inline constexpr bool engine::kEnumIsFlags<MonsterType> = true;
template <>
inline constexpr bool engine::kEnumIsFlags<HeroLayer> = true;
template <>
inline constexpr bool engine::kEnumIsFlags<MonsterLayer> = true;
template <>
inline constexpr bool engine::kEnumIsFlags<DungeonDirections> = true;

// Names are looked for among single bits only; these sets also have one for several bits together.
template <>
constexpr int engine::detail::Candidate<HeroLayer>(size_t i) {
  return static_cast<int>(i);
}
template <>
constexpr int engine::detail::Candidate<MonsterLayer>(size_t i) {
  return static_cast<int>(i);
}
template <>
constexpr int engine::detail::Candidate<DungeonDirections>(size_t i) {
  return static_cast<int>(i);
}

template <class E>
concept BitSetKind = std::is_same_v<E, MonsterType> || std::is_same_v<E, HeroLayer> ||
                     std::is_same_v<E, MonsterLayer> || std::is_same_v<E, DungeonDirections>;

template <BitSetKind E>
constexpr E operator|(E a, E b) {
  return static_cast<E>(static_cast<uint32_t>(a) | static_cast<uint32_t>(b));
}
template <BitSetKind E>
constexpr E operator&(E a, E b) {
  return static_cast<E>(static_cast<uint32_t>(a) & static_cast<uint32_t>(b));
}
template <BitSetKind E>
constexpr bool HasAny(E set, E wanted) {
  return (set & wanted) != E{};
}

// A set of several has no name unless it is all of them.
template <BitSetKind E>
std::string NameOrNumber(E set) {
  const std::string_view name = engine::EnumName(set);
  return name.empty() ? std::to_string(static_cast<uint32_t>(set)) : std::string(name);
}
