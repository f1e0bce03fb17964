#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

class data_character_element_worldeffect;
class fight_actor_inanimate_worldeffect;
class fight_ui_worldEffectCooltime_element;

// An icon for each of the floor's troubles, which shows how long it is until that one strikes again.
class fight_ui_worldEffectCooltime : public Component {
 public:
  static void Describe(Class<fight_ui_worldEffectCooltime>& c);

  // Any list of the world effects' actors.
  template <class List>
  void Initialize(const List& worldeffectsSpawned) {
    for (fight_actor_inanimate_worldeffect* actor : worldeffectsSpawned) Add(*actor);
  }
  void ManualUpdate(float deltaTime);

 private:
  void Add(fight_actor_inanimate_worldeffect& actor);

  const Template* prefab = nullptr;
  std::vector<std::pair<const data_character_element_worldeffect*, Ref<fight_ui_worldEffectCooltime_element>>> pool;
};
