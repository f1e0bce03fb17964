#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Data/Skills/Skill.h"
#include "Data/Skills/StatusEffectRuntime.h"
#include "Scenes/fight/skills/SkillStat.h"

// A skill that a control makes up in the fight, with Build: one instant action with one subaction, and whatever else
// befalls those whom that reaches.
struct SkillRecipe {
  // Its caster and its instigator.
  enum Credit {
    ByCaster,  // the control's caster is both
    ForSelf,   // cast by that one, credited to the skill object
    BySelf,    // cast by the skill object, credited to that one
  };

  std::string name;  // also finds its stats among the caster's rows
  float damage = 0;  // in attack powers: ActionShare(), SkillTotal(), a stat
  engine::Vec2 point{};
  int closest = 0;  // unless 0 it is cast at so many of the closest actors (-1: at all), and not at `point`
  Credit credit = ByCaster;
  std::optional<AttackPropertyType> property;  // else the spawning action's
  SkillType type = SkillType::Auto;
  std::optional<std::string> layer;  // where it looks for targets; else as the spawning skill does
  bool copyHitSound = false;         // from the spawning action, in place of `hitSound`
  bool copyBonus = false;            // the damage bonuses of the spawning skill and subaction
  bool hitSound = true;
  bool teammates = false;
  std::optional<MonsterLayer> needsRoomIn;  // it cannot be cast while that layer is full
};

// Controls know these by their short names.
namespace skill_pieces {

using Subaction = std::unique_ptr<data_skillsubaction_element>;
using Decoration = std::unique_ptr<data_skillsubaction_decoration_element>;

// Hits the skill's targets, wherever they stand.
struct Targeting {
  Subaction Row() const;

  float force = 100;
  std::optional<SkillDOTRuntime> dot;
};

// Hits whoever stands in a column.
struct Hitbox {
  Subaction Row() const;

  float width = 0;
  SummonInfo where{.summon_at_type = SummonInfo::summon_at::At_Targets};
  float force = 100;
  HitboxPhysicsForceDirType forceFrom = HitboxPhysicsForceDirType::FromHitboxCenter;
  std::optional<SkillDOTRuntime> dot;
};

struct SpawnObject {
  Subaction Row() const;

  const engine::Template* prefab = nullptr;
  SummonInfo where{.summon_at_type = SummonInfo::summon_at::At_Targets};
};

struct SpawnMinion {
  Subaction Row() const;

  MinionSpawnInfo info;
};

// Any status effect. One of no type or no duration is left out.
struct Afflict {
  Decoration Row() const;

  StatusEffectRuntime effect;
};

struct Stun {
  Decoration Row() const;

  float seconds = 0;
  StatusEffectAccumulateType accumulate = StatusEffectAccumulateType::Overwrite;
};

// A knock-back along x.
struct Shove {
  Decoration Row() const;

  float distance = 0, seconds = 0.5f;
  KnuckbackDirectionType direction = KnuckbackDirectionType::Absolute;
};

}  // namespace skill_pieces
