#pragma once

#include "Data/DataContainer.h"
#include "Engine/Core/OrderedMap.h"

// An heirloom: found in boxes, and raised with further copies for lasting bonuses, its options.
class data_collection_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_collection_element>& c);

  using Option = engine::OrderedMap<std::string, float>;  // by stat code

  struct LvInfo {
    static void Describe(engine::Class<LvInfo>& c);

    int needAmount = 0;  // copies it takes to leave this level
    float cpIncreaseAmount = 0;
    std::string cpIncreaseTarget;  // "all", or the name of a hero
    engine::OrderedMap<int, Option> statInfo;
  };

  int Get_MaxLv() const { return static_cast<int>(lvInfo.size()); }
  const LvInfo* Get_LvInfo(int lv) const { return lvInfo.Find(lv); }
  const engine::Sprite* icon() const;
  std::string ToString_name() const;

  bool IsExistOption(int index) const;
  std::string Get_StatName(int optionIndex, int statIndex) const;
  // The first placeholder of a text, with its braces.
  static std::string Get_ValueString(std::string_view str);
  // An option in words; with isNextText, what the next level adds stands beside each number.
  std::string Get_StatInfo(int optionIndex, int level, bool isNextText, std::string_view valueFormat = {}) const;
  int Get_OptionUnlockedLv(int optionIndex) const;  // -1 when it never gives anything
  float Get_IncreaseCombatPower(int lv, std::string_view heroName) const;

  std::string boxName;
  int rank = 0;
  int needCurrencyAmount = 0;  // stands in for one missing copy
  bool useUnknown = false;     // hidden until unlockInfo is open
  std::string unlockInfo;
  engine::OrderedMap<int, LvInfo> lvInfo;  // from level 1
};

class data_collection_container : public DataContainer_Json<data_collection_element> {
 public:
  static void Describe(engine::Class<data_collection_container>& c);

  struct RankInfo {
    static void Describe(engine::Class<RankInfo>& c);

    float percentage = 0;
  };

  static const engine::Sprite* Get_Icon_CollectionBox(std::string_view boxName);
  List Get_CollectionList(std::string_view boxName) const;
  static float Get_RefundRate();

  engine::OrderedMap<int, RankInfo> rankInfo;
};
