/*
 * Ties each kind of companion to its own kind of table row and its own stats, on top of one shared
 * base. Outside code asks the typed getters for the row and reads the public flags to learn
 * whether a skill was used. The handlers that react to skills stay private, since Initialize()
 * hooks them up itself.
 */
#pragma once

#include "Scenes/fight/actors/fight_actor_inanimate.h"

// Spirits, creams and world effects: they stand outside the field and act on it through their skills.

class fight_actor_inanimate_spirit : public InanimateCharacter, public IActiveSkillCaster {
 public:
  static void Describe(Class<fight_actor_inanimate_spirit>& c);

  void Initialize(const Value& value) override;
  // Sets the flag directly, without a default attack having finished. It is described by name in
  // the source file, and calling it again does no harm.
  void OnPassiveSkillCasted() { DefaultPassiveSkillCasted = true; }

  const data_character_element_spirit* data_spirit() const;
  // The qualified name picks the shared implementation; without it the function would call itself
  // without end.
  const data_character_element* data_character() const final { return InanimateCharacter::data_character(); }
  fight_actor* self() const final { return InanimateCharacter::self(); }

  bool DefaultPassiveSkillCasted = false;

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;

 private:
  void OnDefaultSkillCasted(const fight_skill* castedSkill);
};

// The first skill of any cream locks the buttons of all for the rest of the fight.
class fight_actor_inanimate_cream : public InanimateCharacter, public IActiveSkillCaster {
 public:
  static void Describe(Class<fight_actor_inanimate_cream>& c);

  void Initialize(const Value& value) override;

  const data_character_element_cream* data_cream() const;
  const data_character_element* data_character() const final { return InanimateCharacter::data_character(); }
  fight_actor* self() const final { return InanimateCharacter::self(); }

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;

 private:
  void OnSkillCasted();
};

// Adds only a registered type to its base: no typed row and no stats of its own.
class fight_actor_inanimate_creamskin : public fight_actor_inanimate_impl {
 public:
  static void Describe(Class<fight_actor_inanimate_creamskin>& c);
};

class fight_actor_inanimate_worldeffect : public InanimateCharacter {
 public:
  static void Describe(Class<fight_actor_inanimate_worldeffect>& c);

  void Initialize(const Value& value) override;
  const data_character_element_worldeffect* data_worldeffect() const;

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;
};

class fight_actor_inanimate_worldeffect_maze_castonce : public fight_actor_inanimate_worldeffect {
 public:
  static void Describe(Class<fight_actor_inanimate_worldeffect_maze_castonce>& c);

  void Initialize(const Value& value) override;

  // Stays false while the first skill is still running, and is cleared again by Initialize().
  bool skillCasted = false;

 private:
  void OnSkillCasted() { skillCasted = true; }
};
