#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "Scenes/fight/core/FightTypes.h"

// Who takes part without health. Each of these spawns its kind from the fight's pool, at most one of a character, and
// lists them in that order. What cannot be spawned is logged and left out.
class data_character_element_cream;
class data_character_element_spirit;
class data_character_element_worldeffect;
class data_creamSkin_element;
class fight_actor_inanimate_cream;
class fight_actor_inanimate_spirit;
class fight_actor_inanimate_worldeffect;

class fight_manager_spirit : public Component {
 public:
  static void Describe(Class<fight_manager_spirit>& c);

  void Initialize() { spirits.clear(); }
  void SpawnSpirit(const data_character_element_spirit* spirit);
  void SpawnSpirit(std::string_view spirit_id);
  void SpawnSpirits(std::span<const data_character_element_spirit* const> rows);
  bool SpiritExists() const { return !spirits.empty(); }

  std::vector<Ref<fight_actor_inanimate_spirit>> spirits;
};

class fight_manager_cream : public Component {
 public:
  static inline const FightVar<bool> KEY_ANY_SKILL_CASTED{"Cream.AnySkillCasted"};

  static void Describe(Class<fight_manager_cream>& c);

  void Initialize() { creams.clear(); }
  void SpawnCream(const data_character_element_cream* cream);
  void SpawnCream(std::string_view cream_id);
  void SpawnCreams(std::span<const data_character_element_cream* const> rows);
  // All three, if the player may use any of them.
  void SpawnEnabledCreams();
  bool CreamExists() const { return !creams.empty(); }
  // Whether the player may use that one.
  bool IsCreamValid(std::string_view cream_id) const;
  static std::vector<const data_character_element_cream*> UsableCreams();
  // The player's choice, or else the one that everybody owns.
  static const data_creamSkin_element* ChosenSkin();

  std::vector<Ref<fight_actor_inanimate_cream>> creams;
};

class fight_manager_worldeffect : public Component {
 public:
  static void Describe(Class<fight_manager_worldeffect>& c);

  void Initialize() { worldEffects.clear(); }
  void SpawnWorldEffect(fight_actor* spawnRequester, const data_character_element_worldeffect* worldEffectCharacter);
  void SpawnWorldEffects(fight_actor* spawnRequester, std::span<const data_character_element_worldeffect* const> rows);
  void OnWorldEffectEnd(const fight_actor_inanimate_worldeffect* endedEffect);

  std::vector<Ref<fight_actor_inanimate_worldeffect>> worldEffects;
};
