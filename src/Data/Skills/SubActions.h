/*
 * Defines what a skill's action can do: hit chosen targets or an area, spawn an object or minion,
 * and start or stop an effect. An action's subactions share one base, which carries damage
 * settings and owns a list of decorations, such as a knockback, for those who are hit. Each
 * concrete class reports its kind through a virtual method, so code that holds a base pointer can
 * tell which fields are there. The classes are mainly data; the few methods find prefabs, and
 * Preload lets a kind do that ahead of use.
 */
#pragma once

#include <memory>
#include <optional>

#include "Data/DataElement.h"
#include "Data/Skills/SkillRecords.h"
#include "Data/Skills/StatusEffect.h"

// Declared ahead because the links to parents need only the names, and decorations come before the
// subaction that owns them.
class data_skillaction_element;
class data_skillsubaction_element;

enum class data_skillsubaction_decoration_type { knuckback, statuseffect, shield };

// Something more that befalls whoever a subaction hits.
class data_skillsubaction_decoration_element : public engine::Described {
 public:
  static void Describe(engine::Class<data_skillsubaction_decoration_element>& c);

  // Each concrete decoration must answer with its own constant, which has to match its class if
  // callers cast by it.
  virtual data_skillsubaction_decoration_type decoration_type() const = 0;

  // A link back without ownership. The subaction owns the decoration through a unique_ptr, so an
  // owning link here would make a circle.
  const data_skillsubaction_element* parent_subaction = nullptr;
};

enum class KnuckbackDirectionType { OppositeFromCaster, TowardsCaster, Absolute };
enum class KnuckbackMoveType { Velocity, Distance, None };

// The two axes are set apart: each has its own switch, amount and time. Both switches start off,
// so an amount alone does not turn its axis on.
class data_skillsubaction_decoration_element_knuckbackeffect : public data_skillsubaction_decoration_element {
 public:
  static void Describe(engine::Class<data_skillsubaction_decoration_element_knuckbackeffect>& c);

  data_skillsubaction_decoration_type decoration_type() const override {
    return data_skillsubaction_decoration_type::knuckback;
  }

  KnuckbackDirectionType directionType = KnuckbackDirectionType::OppositeFromCaster;
  KnuckbackMoveType moveType = KnuckbackMoveType::Velocity;
  bool moveX = false, moveY = false;
  float xAmount = 0, xMoveTime = 0, yAmount = 0, yMoveTime = 0;
};

class data_skillsubaction_decoration_element_shield : public data_skillsubaction_decoration_element {
 public:
  static void Describe(engine::Class<data_skillsubaction_decoration_element_shield>& c);

  data_skillsubaction_decoration_type decoration_type() const override {
    return data_skillsubaction_decoration_type::shield;
  }

  // These are SkillStatFields rather than plain floats, unlike the knockback amounts, so they go
  // through that type wherever they are read.
  SkillStatField shield_duration, hp_effectiveness, moreShield;
  bool absorb_damage = false;
  SkillStatField absorb_damage_rate, damage_reduction_factor;
};

class data_skillsubaction_decoration_element_statuseffect : public data_skillsubaction_decoration_element {
 public:
  static void Describe(engine::Class<data_skillsubaction_decoration_element_statuseffect>& c);

  data_skillsubaction_decoration_type decoration_type() const override {
    return data_skillsubaction_decoration_type::statuseffect;
  }

  // Empty means that no effect was given, which differs from an effect full of defaults. Test it
  // before use.
  std::optional<StatusEffectData> statusEffectData;
};

enum class data_skill_subaction_type { target_character, hitbox, spawn_object, play_fx, stop_fx, spawn_minion };

// One thing that an action of a skill does.
class data_skillsubaction_element : public engine::Described, public KervoPreloadable {
 public:
  static void Describe(engine::Class<data_skillsubaction_element>& c);

  virtual data_skill_subaction_type subaction_type() const = 0;
  // The default does nothing, so a kind with nothing to fetch need not mention it. Objectspawn and
  // playfx override it; the other kinds here keep this one, the hitbox included.
  void Preload() const override {}

  // Not owned, and null until it is set from outside this class.
  const data_skillaction_element* parent_action = nullptr;
  bool ignore_damage = false;
  bool applyDamageBonus = false;
  SkillDamageBonusData damageBonusData;
  // The subaction owns its decorations, and they go when it goes. The unique_ptrs keep the list
  // free to mix kinds, but also mean that a subaction can be moved and not copied.
  std::vector<std::unique_ptr<data_skillsubaction_decoration_element>> decorations;
};

// Hits the targets, wherever they stand.
class data_skillsubaction_element_targeting : public data_skillsubaction_element {
 public:
  static void Describe(engine::Class<data_skillsubaction_element_targeting>& c);

  data_skill_subaction_type subaction_type() const override { return data_skill_subaction_type::target_character; }

  bool overwriteExistingTargetCondition = false;  // by target_condition, instead of the skill's
  SkillTargetConditionData target_condition;
  bool applyDOT = false;
  SkillDOTData dotData;
  // Starts at 100, as in the hitbox, so a row that leaves the key out keeps that force and not
  // zero.
  SkillStatField physicsForceField = 100;
};

// The point or way from which a hitbox's force pushes; physicsForcePivot holds the choice, and
// targeting subactions have none.
enum class HitboxPhysicsForceDirType { FromHitboxCenter, FromCaster, FromGround, FromRandom };

// Hits whoever stands in an area.
class data_skillsubaction_element_hitbox : public data_skillsubaction_element {
 public:
  static void Describe(engine::Class<data_skillsubaction_element_hitbox>& c);

  data_skill_subaction_type subaction_type() const override { return data_skill_subaction_type::hitbox; }
  const engine::Template* fx_prefab() const;

  // The limit is a switch and a number apart, so max_targets at its default of 0 need not mean
  // that nobody may be hit.
  bool limit_targets = false;
  int max_targets = 0;
  SkillStatField widthField;
  SkillStatField physicsForceField = 100;
  HitboxPhysicsForceDirType physicsForcePivot = HitboxPhysicsForceDirType::FromHitboxCenter;
  SummonInfo summonInfo;
  bool applyDOT = false;
  SkillDOTData dotData;
  bool spawnFX = false;
  KervoPivot fxPivotInsideHitbox = KervoPivot::Center;
  // Like the pivot above, this matters only with spawnFX on, since fx_prefab() gives null
  // otherwise.
  bool fxFollowHitboxWidth = false;
  std::string fx_prefab_path;
};

// A skill object that stands in the row that spawns it, and has no file.
struct SkillObjectInRow {
  void ReadJson(const engine::Json& json, engine::JsonReader& reader);

  // Null unless the row carried its own object. Copies of the row share one template, and pointers
  // handed out from it hold only while one of those copies lives.
  std::shared_ptr<const engine::Template> made;
};

class data_skillsubaction_element_objectspawn : public data_skillsubaction_element {
 public:
  static void Describe(engine::Class<data_skillsubaction_element_objectspawn>& c);

  data_skill_subaction_type subaction_type() const override { return data_skill_subaction_type::spawn_object; }
  const engine::Template* objectprefab_to_spawn() const;
  // The result is dropped on purpose: the call is made for the lookup, which takes the same order
  // of sources as the spawn itself will.
  void Preload() const override { objectprefab_to_spawn(); }

  std::string objectprefab_to_spawn_path;
  SkillObjectInRow objectInRow;  // holds over the path
  SummonInfo summonInfo;
  // A bare pointer that this class does not own: whoever sets it must keep the template alive for
  // as long as the subaction may be asked for it.
  const engine::Template* objectprefab_ref_runtime = nullptr;  // for skills that the fight builds; holds over both
};

class data_skillsubaction_element_playfx : public data_skillsubaction_element {
 public:
  static void Describe(engine::Class<data_skillsubaction_element_playfx>& c);

  data_skill_subaction_type subaction_type() const override { return data_skill_subaction_type::play_fx; }
  const engine::Template* fx_prefab() const;
  // Runs the same lookup that playing the effect needs, and drops the pointer.
  void Preload() const override { fx_prefab(); }

  std::string fx_prefab_path;
  bool follow_caster_direction = true;
  std::string predefined_fx_id;  // by which a later subaction stops it
  bool isPredefinedFx = false;
  SummonInfo summonInfo;
};

class data_skillsubaction_element_stopfx : public data_skillsubaction_element {
 public:
  static void Describe(engine::Class<data_skillsubaction_element_stopfx>& c);

  data_skill_subaction_type subaction_type() const override { return data_skill_subaction_type::stop_fx; }

  // Must be spelled as in the playfx subaction that started the effect, since the text is the one
  // link between the two.
  std::string predefined_fx_id;
};

class data_skillsubaction_element_minionspawn : public data_skillsubaction_element {
 public:
  static void Describe(engine::Class<data_skillsubaction_element_minionspawn>& c);

  data_skill_subaction_type subaction_type() const override { return data_skill_subaction_type::spawn_minion; }

  // Empty when the row gives no minion, so test it before use.
  std::optional<MinionSpawnInfo> minionSpawnInfo;
};
