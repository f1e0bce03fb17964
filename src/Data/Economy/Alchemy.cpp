/*
 * Picks the recipes on offer out of the melt and making tables; both lists go through Offered.
 */
#include "Data/Economy/Alchemy.h"

#include "Data/Loading/Keys.h"

ROW_KEYS(data_alchemy_element, number)
RECORD_KEYS(data_alchemy_container, melt, making)

namespace {

std::vector<const data_alchemy_element*> Offered(const engine::OrderedMap<std::string, data_alchemy_element>& recipes) {
  std::vector<const data_alchemy_element*> offered;
  for (const auto& [code, recipe] : recipes) {
    // The list points into the container's own map and copies nothing, so it must not outlive that
    // map.
    if (recipe.number > 0) offered.push_back(&recipe);
  }
  return offered;
}

}  // namespace

std::vector<const data_alchemy_element*> data_alchemy_container::Get_MeltList() const { return Offered(melt); }
std::vector<const data_alchemy_element*> data_alchemy_container::Get_MakingList() const { return Offered(making); }
