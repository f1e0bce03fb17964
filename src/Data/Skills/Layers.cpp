/*
 * Answers how many monsters a layer may hold and in what order layers are searched for targets.
 * The priority lists are built from the loaded pairs on the first request and then kept, so later
 * changes to the pairs have no effect.
 */
#include "Data/Skills/Layers.h"

#include <map>

#include "Data/Loading/Keys.h"
#include "Engine/Core/Log.h"

RECORD_KEYS(data_fightLayerInfo::MonsterLayerInfoPair, layer, maxMonsterLimit)
RECORD_KEYS(data_fightLayerInfo, monsterLayerInfo)
RECORD_KEYS(data_skill_targetLayerInfo_element::HeroLayerPriorityPair, layers, priority)
RECORD_KEYS(data_skill_targetLayerInfo_element::MonsterLayerPriorityPair, layers, priority)
RECORD_KEYS(data_skill_targetLayerInfo_element, heroPriorityPairsData, monsterPriorityPairsData)

namespace {

// Pairs of equal priority are joined into one set: A at 5, B at 1 and C at 5 give A|C, then B.
// Pairs without a layer are skipped, so they leave no empty set behind.
template <class Pair, class Layer = decltype(Pair::layers)>
std::vector<Layer> MergedAndSorted(const std::vector<Pair>& pairs) {
  std::map<int, Layer, std::greater<>> byPriority;
  for (const Pair& pair : pairs) {
    if (pair.layers != Layer::None) byPriority[pair.priority] = byPriority[pair.priority] | pair.layers;
  }
  std::vector<Layer> sorted;
  for (const auto& [priority, layers] : byPriority) sorted.push_back(layers);
  return sorted;
}

}  // namespace

// The first matching pair wins. A layer that is not listed is logged and counts as unlimited.
int data_fightLayerInfo::GetMaxSpawnNumber(MonsterLayer layer) const {
  for (const MonsterLayerInfoPair& pair : monsterLayerInfo) {
    if (pair.layer == layer) return pair.maxMonsterLimit;
  }
  engine::LogWarning("Maximum spawn number of MonsterLayer ", NameOrNumber(layer), " Not defined!");
  return kNoLimit;
}

const std::vector<HeroLayer>& data_skill_targetLayerInfo_element::GetHeroPriorities() const {
  if (!heroLayersSorted) heroLayersSorted = MergedAndSorted(heroPriorityPairsData);
  return *heroLayersSorted;
}

const std::vector<MonsterLayer>& data_skill_targetLayerInfo_element::GetMonsterPriorities() const {
  if (!monsterLayersSorted) monsterLayersSorted = MergedAndSorted(monsterPriorityPairsData);
  return *monsterLayersSorted;
}
