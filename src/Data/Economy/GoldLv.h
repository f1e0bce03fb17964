#pragma once

#include "Data/DataContainer.h"

// One of the six lasting upgrades that gold buys. Everything about a level follows from formulas.
class data_goldLv_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_goldLv_element>& c);

  struct LvInfo : UnlockCondition {
    double price = 0;
    float stat = 0;
    bool upgradable = false;
  };

  const LvInfo& Get_LvInfo(int lv) const;
  const engine::Sprite* icon() const;
  std::string ToString_Title() const;
  std::string ToString_StatInfo(int lv) const;
  static int GetGoldLvMax(std::string_view goldlv_id);

 private:
  mutable std::unordered_map<int, LvInfo> lvInfoCache;
};

class data_goldLv_container : public DataContainer_Json<data_goldLv_element> {};
