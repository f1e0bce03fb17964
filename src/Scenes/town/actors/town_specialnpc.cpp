#include "Scenes/town/actors/town_specialnpc.h"

#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/town/town.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

DESCRIBE(town_specialnpc, Component, foodPrefabs);

void town_specialnpc::Initialize(town& townRoot) { root = &townRoot; }

town_actor_object_food* town_specialnpc::ObtainFood(town_actor_object_food::FoodType foodType) {
  std::vector<const Template*> menu = foodPrefabs;
  std::erase_if(menu, [&](const Template* dish) { return dish->Get<town_actor_object_food>()->foodType != foodType; });
  if (menu.empty()) return nullptr;
  const Template* dish = menu[engine::Random::Range(0, static_cast<int>(menu.size()))];
  return root->prefabPooler->Obtain(dish, Vec3(0), true).Get<town_actor_object_food>();
}
