/*
 * Declares the extras that a skill's part can put on its targets. Two of them keep a resolver with
 * one snapshot per caster rank; the knockback has none, so its numbers don't depend on rank. A
 * cast first selects a rank through TakeSnapshot, and ApplyDecoration then uses that choice for
 * each target.
 */
#pragma once

#include "Data/Skills/StatusEffectRuntime.h"
#include "Scenes/fight/skills/fight_skill.h"

// Pushes, pulls or lifts the target.
class fight_skill_subaction_decoration_knuckback : public fight_skill_subaction_decoration {
 public:
  using Data = data_skillsubaction_decoration_element_knuckbackeffect;

  fight_skill_subaction_decoration_knuckback(fight_skill_subaction* subaction, const Data* data)
      : fight_skill_subaction_decoration(subaction), knuckback(*data) {}

  void ApplyDecoration(fight_actor_animate* target) override;
  float GetKnuckbackDirection(const fight_actor_animate& target) const;

  Data knuckback;  // its own copy
};

// Its resolver's factory holds a raw pointer to this object, so the object must stay at its
// address while snapshots can still be made.
class fight_skill_subaction_decoration_statuseffect : public fight_skill_subaction_decoration {
 public:
  using Data = data_skillsubaction_decoration_element_statuseffect;

  struct snapshot : snapshot_base {
    snapshot(const fight_skill_subaction_decoration_statuseffect* parent, int rank);

    StatusEffectRuntime statusEffectRuntime;
  };

  fight_skill_subaction_decoration_statuseffect(fight_skill_subaction* subaction, const Data* data);

  void TakeSnapshot(int rank) override { snapshotResolver.TakeSnapshot(rank); }
  void ApplyDecoration(fight_actor_animate* target) override;

  // Not owned; the data must outlive this object, as snapshots for new ranks read it later.
  const Data* const data_statuseffect;
  SnapshotResolverBase<snapshot> snapshotResolver;
};

// Tied to its address by the resolver in the same way as the status effect.
class fight_skill_subaction_decoration_shield : public fight_skill_subaction_decoration {
 public:
  using Data = data_skillsubaction_decoration_element_shield;

  struct snapshot : snapshot_base {
    snapshot(const fight_skill_subaction_decoration_shield* parent, int rank);

    float shield_duration = 0;
    float hp_effectiveness = 0, moreShield = 0;  // a share of the target's health, and a share of that on top
    bool absorb_damage = false;
    float absorb_damage_rate = 0, damage_reduction_factor = 0;
  };

  fight_skill_subaction_decoration_shield(fight_skill_subaction* subaction, const Data* data);

  void TakeSnapshot(int rank) override { snapshotResolver.TakeSnapshot(rank); }
  void ApplyDecoration(fight_actor_animate* target) override;

  const Data* const data_shield;
  SnapshotResolverBase<snapshot> snapshotResolver;
};
