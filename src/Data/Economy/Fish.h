#pragma once

#include "Data/DataContainer.h"
#include "Data/Progress/RewardLadder.h"

// What all fish of one rank share: their chance together, and the levels of each in the fish dictionary.
struct FishRankInfo : RewardLadder {
  static void Describe(engine::Class<FishRankInfo>& c);

  int rank = 0;
  int rewardValue = 0;  // stamina charge for a catch
  float rate = 0;
};

class data_fish_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_fish_element>& c);

  const FishRankInfo& rankInfo() const;
  double rate() const;  // its share of the rank's chance
  const engine::Sprite* icon() const;
  const engine::Sprite* rankIcon() const;
  const engine::Template* prefab() const;
  std::string ToString_Name() const;

  int rank = 0;

 private:
  mutable std::optional<double> cacheRate;
};

class data_fish_container : public DataContainer_Json<data_fish_element> {
 public:
  static void Describe(engine::Class<data_fish_container>& c);

  using FishRankInfo = ::FishRankInfo;

  engine::OrderedMap<int, FishRankInfo> rankInfos;
};
