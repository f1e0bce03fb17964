#pragma once

#include "Scenes/fight/skills/fight_skill.h"

// Takes a copy of a template from the fight's pool and puts it where the summon info says.
class fight_skill_subaction_spawntype : public fight_skill_subaction {
 public:
  void PerformSubaction() override;

  const SummonInfo& summonInfo() const { return _summonInfo; }
  const Template* prefab() const { return _prefab; }
  bool snap_ground() const { return _summonInfo.snap_ground; }
  bool snap_playarea() const { return _summonInfo.snap_playarea; }
  bool followAttatchPoint() const { return _summonInfo.follow_attatchpoint_object; }

  void Spawn_Object_At_Character(fight_actor* target);
  void Spawn_Object_At_Character_Bone(fight_actor* target);
  void Spawn_Object_At_Character_Slot(fight_actor* target);
  void spawn_object_at_targets();
  // None without a template, or when the object has ended at once.
  Node* instantiate_object(const Template* object, Vec2 target_pos);
  Node* instantiate_object(const Template* object, Node& attatchTo);

 protected:
  fight_skill_subaction_spawntype(fight_skill_action* parent_action, const data_skillsubaction_element* data,
                                  const SummonInfo& summonInfo, const Template* prefab);

  // While the object is placed but not yet active.
  virtual void Initialize_Instantiated_Object(Node& object) = 0;

 private:
  void Spawn_Object_At_Target_Characters();
  void Spawn_Object_At_Points();
  void SpawnAtAnchor(Node* anchor, const fight_actor& target);

  const SummonInfo _summonInfo;
  const Template* const _prefab;
};

// Spawns a skill object, which carries the skill on: a shot, an area, a beam.
class fight_skill_subaction_spawnobject : public fight_skill_subaction_spawntype {
 public:
  fight_skill_subaction_spawnobject(fight_skill_action* parent_action,
                                    const data_skillsubaction_element_objectspawn* data);

 private:
  void Initialize_Instantiated_Object(Node& object) override;
};

// Plays an effect of the caster's skin.
class fight_skill_subaction_playfx : public fight_skill_subaction_spawntype {
 public:
  fight_skill_subaction_playfx(fight_skill_action* parent_action, const data_skillsubaction_element_playfx* data);

  void PerformSubaction() override;

  const bool isPredefinedFx, follow_caster_direction;
  const std::string predefined_fx_id;

 private:
  void Initialize_Instantiated_Object(Node& object) override;
};

class fight_skill_subaction_stopfx : public fight_skill_subaction {
 public:
  fight_skill_subaction_stopfx(fight_skill_action* parent_action, const data_skillsubaction_element_stopfx* data);

  void PerformSubaction() override;

  const std::string predefined_fx_id;
};

// Spawns one monster, hero-side helper or plain object.
class fight_skill_subaction_spawnminion : public fight_skill_subaction {
 public:
  fight_skill_subaction_spawnminion(fight_skill_action* parent_action,
                                    const data_skillsubaction_element_minionspawn* data);

  void PerformSubaction() override;
  void SetSpawnAtPos(Vec2 spawnAt) { spawnInfo.SetSpawnAtPos(spawnAt); }
  void SpawnObject(Vec3 target_spawn_pos);

  MinionSpawnInfo spawnInfo;  // this skill's own copy, which a spawner may change between casts
};
