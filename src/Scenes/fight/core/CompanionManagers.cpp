#include "Scenes/fight/core/CompanionManagers.h"

#include <algorithm>

#include "Data/Economy/CreamSkin.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

DESCRIBE(fight_manager_spirit, Component);
DESCRIBE(fight_manager_cream, Component);
DESCRIBE(fight_manager_worldeffect, Component);

namespace {

struct CreamUnlock {
  std::string_view id, stat;
};
constexpr CreamUnlock kCreamUnlocks[] = {{"cream_protect", "collection_epilogue_02_000.cream.enabled"},
                                         {"cream_targetattack", "collection_epilogue_02_001.cream.enabled"},
                                         {"cream_rangeattack", "collection_epilogue_02_002.cream.enabled"}};

bool IsCreamUnlocked(const CreamUnlock& cream) {
  return fight_manager::ins->fightData->TryGetHeroGlobalStat(cream.stat) > 0;
}

// What the log calls a kind.
struct CompanionWords {
  std::string_view missing, duplicate;
};

template <class Actor>
void SpawnCompanion(std::vector<Ref<Actor>>& list, const data_character_element* row, fight_actor* spawner,
                    CompanionWords words) {
  if (!row) return LogError(words.missing, " null, spawn failed!");
  const Template* prefab = row->prefab_character_fight();
  if (!prefab) return LogError(words.missing, " ", row->name, " has null prefab!");
  if (std::ranges::any_of(list, [row](const Actor* there) { return there && there->code == row->name; })) {
    return LogWarning(words.duplicate, " ", row->name, " Already Exists!");
  }
  Node& copy = fight_manager::ins->prefabVarietyPooler->Obtain(prefab, fight_actor::InitializeData(spawner), true);
  list.emplace_back(copy.Get<Actor>());
}

}  // namespace

void fight_manager_spirit::SpawnSpirit(const data_character_element_spirit* spirit) {
  SpawnCompanion(spirits, spirit, nullptr, {"Spirit", "Spirit"});
}

void fight_manager_spirit::SpawnSpirit(std::string_view spirit_id) {
  SpawnSpirit(data::character().Get_element<data_character_element_spirit>(spirit_id));
}

void fight_manager_spirit::SpawnSpirits(std::span<const data_character_element_spirit* const> rows) {
  for (const auto* row : rows) SpawnSpirit(row);
}

void fight_manager_cream::SpawnCream(const data_character_element_cream* cream) {
  SpawnCompanion(creams, cream, nullptr, {"Cream", "Cream"});
}

void fight_manager_cream::SpawnCream(std::string_view cream_id) {
  SpawnCream(data::character().Get_element<data_character_element_cream>(cream_id));
}

void fight_manager_cream::SpawnCreams(std::span<const data_character_element_cream* const> rows) {
  for (const auto* row : rows) SpawnCream(row);
}

void fight_manager_cream::SpawnEnabledCreams() {
  if (std::ranges::none_of(kCreamUnlocks, IsCreamUnlocked)) return;
  for (const CreamUnlock& cream : kCreamUnlocks) SpawnCream(cream.id);
}

bool fight_manager_cream::IsCreamValid(std::string_view cream_id) const {
  const auto* cream = std::ranges::find(kCreamUnlocks, cream_id, &CreamUnlock::id);
  return cream != std::end(kCreamUnlocks) && data::character().Find(cream_id) && IsCreamUnlocked(*cream);
}

std::vector<const data_character_element_cream*> fight_manager_cream::UsableCreams() {
  std::vector<const data_character_element_cream*> rows;
  for (const CreamUnlock& cream : kCreamUnlocks) {
    if (!IsCreamUnlocked(cream)) continue;
    if (const auto* row = data::character().Get_element<data_character_element_cream>(cream.id)) rows.push_back(row);
  }
  return rows;
}

const data_creamSkin_element* fight_manager_cream::ChosenSkin() {
  const FightData& fightData = *fight_manager::ins->fightData;
  const auto* skin = data::creamSkin().Find(fightData.GetMeta<std::string>(FightData::Key_Str_CreamSkinId));
  return skin ? skin : data::creamSkin().GetDefaultSkin();
}

void fight_manager_worldeffect::SpawnWorldEffect(fight_actor* spawnRequester,
                                                 const data_character_element_worldeffect* worldEffectCharacter) {
  SpawnCompanion(worldEffects, worldEffectCharacter, spawnRequester, {"Worldeffect", "WorldEff"});
}

void fight_manager_worldeffect::SpawnWorldEffects(fight_actor* spawnRequester,
                                                  std::span<const data_character_element_worldeffect* const> rows) {
  for (const auto* row : rows) SpawnWorldEffect(spawnRequester, row);
}

void fight_manager_worldeffect::OnWorldEffectEnd(const fight_actor_inanimate_worldeffect* endedEffect) {
  std::erase_if(worldEffects, [endedEffect](const auto& effect) { return effect.Get() == endedEffect; });
}
