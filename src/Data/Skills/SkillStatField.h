#pragma once

#include <string>

#include "Data/Rows.h"
#include "Engine/Core/NameMap.h"

namespace engine {
class Json;
class JsonReader;
}  // namespace engine

// The numbers of one skill at one rank and weapon level, by name.
using SkillStatMap = engine::NameMap<float>;

// A number of a skill: either fixed, or the entry of that name among the stats of the cast.
// A file may write it short: 4, or "area".
struct SkillStatField {
  static void Describe(engine::Class<SkillStatField>& c);

  SkillStatField(float fixed = 0) : rawValue(fixed) {}
  void ReadJson(const engine::Json& json, engine::JsonReader& reader);

  // 0 for a stat that is not there.
  float GetValue(const SkillStatMap* statDictionary) const;
  float GetValue(const SkillStatMap& statDictionary) const { return GetValue(&statDictionary); }

  // These know only the fixed value.
  explicit operator float() const { return rawValue; }
  explicit operator int() const { return static_cast<int>(rawValue); }
  SkillStatField operator+(const SkillStatField& other) const { return rawValue + other.rawValue; }
  SkillStatField operator-(const SkillStatField& other) const { return rawValue - other.rawValue; }
  SkillStatField operator*(const SkillStatField& other) const { return rawValue * other.rawValue; }
  SkillStatField operator/(const SkillStatField& other) const { return rawValue / other.rawValue; }

  bool fromSkillStat = false;
  std::string statID;
  float rawValue = 0;
};
