#pragma once

#include <optional>

#include "Data/DataContainer.h"
#include "Engine/Core/OrderedMap.h"

// A stat that mining raises, level by level.
class data_miningLv_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_miningLv_element>& c);

  struct LvInfo {
    static void Describe(engine::Class<LvInfo>& c);

    std::optional<double> price, ether;  // to leave this level; the last has neither
    float stat = 0;
    int sourceIndex = 0;  // which icon shows the level
  };

  // All of these give nothing for a level that does not exist.
  const LvInfo* Get_LvInfo(int lv) const;
  std::optional<BigCurrencyAmount> Get_UpgradePrice(int lv) const;
  std::optional<BigCurrencyAmount> Get_UpgradeEther(int lv) const;
  std::optional<float> Get_Stat(int lv) const;
  const engine::Sprite* GetIcon(int lv) const;

  int Get_MaxLv() const { return static_cast<int>(lvInfo.size()) - 1; }
  std::string ToString_Title() const;
  std::string ToString_StatInfo(int lv) const;
  static int Debug_GetMiningLvMax(std::string_view mininglv_id);

  std::string statCode;
  int tier = 0;
  std::string needTask;
  int needProgress = 0;
  std::vector<LvInfo> lvInfo;  // from level 0
};

class data_miningLv_container : public DataContainer_Json<data_miningLv_element> {
 public:
  int Get_MaxLv(std::string_view minigLv_id) const;
  static const engine::Sprite* Get_UnifiedIcon(int tier);
  const engine::OrderedMap<int, List>& tierDic() const;
  std::vector<int> tierList() const;  // ascending

 private:
  mutable engine::OrderedMap<int, List> byTier;
};
