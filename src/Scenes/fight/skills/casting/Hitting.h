/*
 * Gives a skill's action two ways to hit: through rectangles laid into the play area, or straight
 * on actors, wherever they stand. Each of the two subactions has a snapshot type of its own and
 * hands it to the base class as `Make<snapshot>`. What it does later reads the values back through
 * `Taken()`, so a snapshot has to be taken before anything asks for one.
 */
#pragma once

#include "Scenes/fight/skills/fight_skill.h"

// Lays rectangles as high as the play area into it, and hits whoever of the skill's target team reaches into them.
class fight_skill_subaction_hitbox : public fight_skill_subaction {
 public:
  using Rects = engine::InlineList<Rect, 8>;

  struct snapshot : snapshot_subaction {
    snapshot(const fight_skill_subaction* parent, int rank);

    Vec2 hitbox_size{};
    SummonInfo summonInfo;
    bool limit_targets = false;
    int max_targets = 0;
    float physicsForce = 0;
    HitboxPhysicsForceDirType physicsForcePivot{};
    std::optional<SkillDOTRuntime> dot;
    // Null until the constructor sets it. It is a plain pointer, so the snapshot does not keep the
    // template alive.
    const Template* fx_prefab = nullptr;
    KervoPivot fxPivotInsideHitbox{};
    bool fxFollowHitboxWidth = false;
  };

  fight_skill_subaction_hitbox(fight_skill_action* parent_action, const data_skillsubaction_element_hitbox* data)
      : fight_skill_subaction(parent_action, data, Make<snapshot>) {}

  void PerformSubaction() override;
  Rects GetHitboxRects(const fight_actor* caster) const;
  // The decorations also reach those beyond `max_targets`.
  void attack_hit_targets(const Rect& hitbox, const Actors& targets);

 private:
  // The unchecked cast holds because the constructor gives the base `Make<snapshot>`, so the
  // snapshots are of this very type. The pointer is dereferenced at once, so there must be one
  // already.
  const snapshot& Taken() const { return static_cast<const snapshot&>(*GetLastTakenSnapshot()); }
  Rect RectAt(Vec2 position, const fight_actor& caster) const;
  Rects PlaceRects(const fight_actor& caster) const;
  Rects Spawn_Hitboxes_At_Points() const;
  Rects Spawn_Hitboxes_At_Characters() const;
  Rects hitbox_rects_at_targets(std::span<const Vec3> target_positions) const;
  Actors FindInside(const Rect& hitbox) const;
  Vec2 ForceOn(const fight_actor_animate& target, const Rect& hitbox) const;
  void PlayHitboxEffect(const Rect& hitbox) const;
};

// Hits the skill's targets wherever they stand, or those that a condition of its own finds.
class fight_skill_subaction_targeting : public fight_skill_subaction {
 public:
  struct snapshot : snapshot_subaction {
    snapshot(const fight_skill_subaction* parent, int rank);

    float physicsForce = 0;
    bool overwriteExistingTargetCondition = false;
    SkillTargetConditionRuntime targetConditionToOverwrite;
    std::optional<SkillDOTRuntime> dot;
  };

  fight_skill_subaction_targeting(fight_skill_action* parent_action, const data_skillsubaction_element_targeting* data)
      : fight_skill_subaction(parent_action, data, Make<snapshot>) {}

  void PerformSubaction() override;
  Actors targets() const;
  void attack_targets(const Actors& targets);

 private:
  // Another `Make` in the constructor would break this cast without a compile error.
  const snapshot& Taken() const { return static_cast<const snapshot&>(*GetLastTakenSnapshot()); }
};
