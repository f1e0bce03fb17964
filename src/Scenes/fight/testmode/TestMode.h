#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Utilities/Vocabulary.h"

class data_skill_element;
class data_skilltable_element;
class fight_actor_animate;
class fight_actor_animate_character;

// Plays a character's skills and animations by name. The keys L and N slow the fight down and bring it back; 1, 2 and 3
// of the keypad set 15, 30 and 60 frames a second.
class fight_testmode_helper : public Component {
 public:
  static void Describe(Class<fight_testmode_helper>& c);
  // In place of one that is there.
  static void AttatchToObject(Node& object);

  // A name that begins with "hero_" or "monster_" is a skill's, any other an animation's.
  void PlayAction(std::string_view action_name);
  const data_skilltable_element* skilltable_from_name(std::string_view name) const;
  const data_skill_element* skill_from_name(std::string_view name) const;

  void Created() override;
  void Frame() override;

  Ref<fight_actor_animate_character> actor_character;
  std::vector<const data_skilltable_element*> valid_skills;
  std::vector<std::string> additional_actions;
  int caster_rank = 1;
  bool loop = false;
  bool set_target_manually = false;  // else at a random one
  Vec2 cast_at{};
  Ref<fight_actor_animate> cast_target;

 private:
  void PlaySkill(std::string_view name);
  fight_actor_animate* FindRandomTargetInScene(std::string_view action_name) const;
};

class fight_testmode_helper_worldeffect : public Component {
 public:
  static void Describe(Class<fight_testmode_helper_worldeffect>& c);
  static void AttatchToObject(Node& object);

  void OnClickPlayWorldeffect();
};

class fight_testmode_ui : public Component {
 public:
  static void Describe(Class<fight_testmode_ui>& c);

  // Every one in the scene.
  void PlayWorldEffect();
};
