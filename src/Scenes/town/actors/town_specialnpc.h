#pragma once

#include <vector>

#include "Scenes/town/actors/town_actor_props.h"

class town;

// Hands out the food that every eating actor holds.
class town_specialnpc : public Component {
 public:
  static void Describe(Class<town_specialnpc>& c);

  void Initialize(town& townRoot);
  // Any one of that type, active, from the town's pool; none when there is no template for it.
  town_actor_object_food* ObtainFood(town_actor_object_food::FoodType foodType);

  std::vector<const Template*> foodPrefabs;

 private:
  Ref<town> root;
};
