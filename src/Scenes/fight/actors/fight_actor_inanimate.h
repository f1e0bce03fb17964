#pragma once

#include <memory>
#include <string>

#include "Scenes/fight/actors/fight_actor.h"

class fight_skill_subaction;

// An actor without health: it takes no hits and stands in no group. Unless its kind says otherwise it has no numbers.
class fight_actor_inanimate : public fight_actor {
 public:
  static void Describe(Class<fight_actor_inanimate>& c);

 protected:
  fight_actor_inanimate() = default;
  std::unique_ptr<fight_stat> InitializeStat() override { return nullptr; }
};

class fight_actor_inanimate_impl : public fight_actor_inanimate {
 public:
  static void Describe(Class<fight_actor_inanimate_impl>& c);
};

// One that stands for a row of the character table. Each kind has its own name for `code` in templates.
class InanimateCharacter : public fight_actor_inanimate, public ICharacterActor {
 public:
  static void Describe(Class<InanimateCharacter>& c);

  const data_character_element* data_character() const override;
  fight_actor* self() const override { return const_cast<InanimateCharacter*>(this); }

  std::string code;

 protected:
  InanimateCharacter() = default;
  void OnStart() override;
  // Throws when the table has none.
  const data_character_element& Row() const;

 private:
  mutable const data_character_element* row = nullptr;
};

// Something that a floor puts on the field, as strong as the floor's monsters.
class fight_actor_inanimate_character_object : public InanimateCharacter {
 public:
  static void Describe(Class<fight_actor_inanimate_character_object>& c);

  const data_character_element_object* data_object() const;

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;
};

// Spawned by a skill, which hands it its subaction before Initialize.
class IFromSkillActor {
 public:
  // It keeps the skill alive, since a shot may outlast whoever built that.
  void SetSubactionFrom(fight_skill_subaction* from);
  fight_skill_subaction* subaction_from() const { return subaction.get(); }

 protected:
  ~IFromSkillActor() = default;

 private:
  std::shared_ptr<fight_skill_subaction> subaction;
};

// An area, a beam, a spawner: it has the numbers that its caster had when it appeared.
class fight_actor_inanimate_skill : public fight_actor_inanimate, public IFromSkillActor {
 public:
  static void Describe(Class<fight_actor_inanimate_skill>& c);

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;
};

class fight_actor_inanimate_skill_projectile : public fight_actor_inanimate_skill {
 public:
  struct InitData : InitializeData {
    InitData(Vec3 targetPos, fight_actor* spawner, const IPrefabSkinDataElement* skin = nullptr, bool isRespawn = false)
        : InitializeData(spawner, skin, isRespawn), targetPos(targetPos) {}

    Vec3 targetPos;
  };

  static void Describe(Class<fight_actor_inanimate_skill_projectile>& c);

  void Initialize(const Value& value) override;
  // False, with a warning, when it was not told where to fly.
  bool TryGetInitDataTargetPos(Vec3& targetPos) const;

 private:
  std::shared_ptr<const InitData> _initData;
};
