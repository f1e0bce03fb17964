#pragma once

#include <optional>

#include "Data/DataContainer.h"
#include "Data/Kinds.h"

// How many monsters may live in each layer at once.
class data_fightLayerInfo : public DataElement_SO {
 public:
  static void Describe(engine::Class<data_fightLayerInfo>& c);
  static constexpr int kNoLimit = -1;

  struct MonsterLayerInfoPair {
    static void Describe(engine::Class<MonsterLayerInfoPair>& c);

    MonsterLayer layer = MonsterLayer::None;
    int maxMonsterLimit = kNoLimit;
  };

  // Of exactly that value; a set of layers is not taken apart.
  int GetMaxSpawnNumber(MonsterLayer layer) const;

  std::vector<MonsterLayerInfoPair> monsterLayerInfo;
};

// In which layers a skill or a control looks for its targets first.
class data_skill_targetLayerInfo_element : public DataElement_SO {
 public:
  static void Describe(engine::Class<data_skill_targetLayerInfo_element>& c);
  static constexpr std::string_view kFolder = "data/skill/targetLayerInfo";

  struct HeroLayerPriorityPair {
    static void Describe(engine::Class<HeroLayerPriorityPair>& c);

    HeroLayer layers = HeroLayer::None;
    int priority = 0;
  };

  struct MonsterLayerPriorityPair {
    static void Describe(engine::Class<MonsterLayerPriorityPair>& c);

    MonsterLayer layers = MonsterLayer::None;
    int priority = 0;
  };

  // One set of layers for each priority, the highest first.
  const std::vector<HeroLayer>& GetHeroPriorities() const;
  const std::vector<MonsterLayer>& GetMonsterPriorities() const;

  std::vector<HeroLayerPriorityPair> heroPriorityPairsData;
  std::vector<MonsterLayerPriorityPair> monsterPriorityPairsData;

 private:
  mutable std::optional<std::vector<HeroLayer>> heroLayersSorted;
  mutable std::optional<std::vector<MonsterLayer>> monsterLayersSorted;
};

class data_skill_targetLayerInfo_container : public DataContainer_SO<data_skill_targetLayerInfo_element> {};
