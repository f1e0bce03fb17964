#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Data/Rows.h"
#include "Engine/Core/Object.h"

// What a character gains from a rank on. The rows of one variable add up.
class RankInfo : public engine::Described {
 public:
  static void Describe(engine::Class<RankInfo>& c);

  virtual std::string ToString_info() const = 0;

  int rank = 0;
  std::string variable;
  float value = 0;

 protected:
  RankInfo() = default;
  RankInfo(int rank, std::string variable, float value) : rank(rank), variable(std::move(variable)), value(value) {}
};

class RankInfo_stat final : public RankInfo {
 public:
  static void Describe(engine::Class<RankInfo_stat>& c);

  RankInfo_stat() = default;
  RankInfo_stat(int rank, std::string variable, float value);
  std::string ToString_info() const override;
};

class RankInfo_skill final : public RankInfo {
 public:
  static void Describe(engine::Class<RankInfo_skill>& c);

  RankInfo_skill() = default;
  RankInfo_skill(int rank, std::string skillName, std::string variable, float value);
  std::string ToString_info() const override;

  std::string skillName;  // the whole id, such as spirit_fire_default_000
};

using RankInfoList = std::vector<std::unique_ptr<RankInfo>>;

namespace RankInfoListExtension {
float Get_Value(const RankInfoList& list, int rank, std::string_view variable);
float Get_Value(const RankInfoList& list, int rank, std::string_view characterName, std::string_view skillName,
                std::string_view variable);
}  // namespace RankInfoListExtension

// A character as it stands in a fight.
class IRankedCharacter {
 public:
  virtual const data_character_element* data_character() const = 0;
  virtual int CharacterRank() const = 0;

 protected:
  ~IRankedCharacter() = default;
};

// A number of a fight component: either fixed, or a rank stat of the character that it belongs to.
struct RankInfoField {
  static void Describe(engine::Class<RankInfoField>& c);

  RankInfoField(float fixed = 0) : rawValue(fixed) {}
  explicit RankInfoField(std::string statID) : statID(std::move(statID)) {}

  float GetValue(const IRankedCharacter* characterActor) const;
  explicit operator float() const { return rawValue; }
  explicit operator int() const { return static_cast<int>(rawValue); }

  bool fromRankInfo = false;
  std::string statID;
  float rawValue = 0;
};
