#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "Data/Skills/Skill.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/core/FightTypes.h"
#include "Scenes/fight/skills/SkillStat.h"
#include "Scenes/fight/skills/Snapshots.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"

// A skill is a tree: its actions happen at the moments of a cast, their subactions hit or spawn, and decorations befall
// whoever those reach. A cast marks the snapshots of the caster's rank all down the tree, and all that follows reads
// these. The kinds of subaction and decoration are in casting/.
class CastConditionChecker;
class fight_skill_action;
class fight_skill_subaction;

// What one search found for one skill: actors or points.
class SkillTargetInfo {
 public:
  // Nothing was found.
  static const SkillTargetInfo EMPTY;

  SkillTargetInfo() = default;
  explicit SkillTargetInfo(const fight_skill* skill) : skill(skill) {}
  SkillTargetInfo(const fight_skill* skill, const Actors& targets);
  SkillTargetInfo(const fight_skill* skill, Vec3 target) : skill(skill), _target_positions{target} {}
  SkillTargetInfo(const fight_skill* skill, std::span<const Vec2> targets);

  // Only EMPTY is: not one whose targets have gone since.
  static bool IsNullOrEmpty(const SkillTargetInfo& info) { return !info.skill; }

  TargetType target_type() const;
  // Who is once found dead, asleep or gone stays out for good.
  Actors targets() const;
  const std::vector<Vec3>& target_positions() const { return _target_positions; }
  bool isEveryTargetDead() const;
  // The side of the caster on which the first target is: 1 or -1, and 0 without one.
  int skill_cast_direction() const;

  const fight_skill* skill = nullptr;

 private:
  mutable std::vector<Use<fight_actor_animate>> _targets;
  std::vector<Vec3> _target_positions;
};

// One skill of one actor for one fight. It is shared, since what it has spawned may outlast its caster.
class fight_skill : public std::enable_shared_from_this<fight_skill> {
 public:
  struct snapshot_data {
    SkillStat skillStat;
    SkillTargetConditionRuntime targetConditionRuntime;
    float globalCooltime = 0, skill_animation_speed = 1, cooltime = 0;
    float totalDamageEffectiveness = 0, totalDamageEffectivenessRate = 1;
    bool applyDamageBonus = false;
    SkillDamageBonusRuntime damageBonus;
    std::vector<SkillAnimationInfo> animInfos;  // durations are turned into loop counts
  };
  struct snapshot_runtime {
    SkillTargetInfo targetInfo;  // of the latest cast
  };
  struct snapshot : snapshot_base {
    snapshot(const fight_skill* parent, int rank);

    const SkillStat& skillStat() const { return data.skillStat; }
    void SaveTargetInfo(SkillTargetInfo targetInfo) { runtime.targetInfo = std::move(targetInfo); }
    void ClearTargetInfo() { runtime.targetInfo = {}; }
    // How often one cast performs that action.
    int SkillActionLoopCount(int skillActionIndex) const;

    const fight_skill* const parent;
    snapshot_data data;
    snapshot_runtime runtime;

   private:
    void ResolveData();
    std::vector<SkillAnimationInfo> ResolveSkillAnimationInfo(const data_skill_element& skill_data) const;
    float GetTotalDamageEffectivenessRate() const;
  };

  struct TargetSearchConfig {
    Vec3 search_from{};
    Use<fight_actor_animate> beatup_target;
  };

  // `builtRows` is whatever owns the data of a skill that was built in the fight; the skill then keeps it alive.
  static std::shared_ptr<fight_skill> Create(fight_actor* caster, fight_actor* instigator,
                                             const data_skill_element* skill_data, const data_skill_element* root_skill,
                                             std::shared_ptr<const void> builtRows = {});
  fight_skill(const fight_skill&) = delete;
  ~fight_skill();

  const std::string& skillName() const;
  SkillType skillType() const;
  bool isDefaultAttack() const { return skillType() == SkillType::Default; }
  // Whether it is its caster's current timeline skill.
  bool isRunning() const;
  // True without a condition, and false for one that nobody has declared.
  bool IsCastConditionMet() const;
  fight_actor::Team TargetTeam() const;
  float raw_damage(int skillaction_index) const;

  snapshot* GetSnapshot(int rank) const { return snapshotResolver.GetOrCreateSnapshot(rank); }
  snapshot* GetCurrentCasterRankSnapshot() const;
  // None before the first cast.
  snapshot* GetLastTakenSnapshot() const { return snapshotResolver.GetLastTakenSnapshot(); }
  // Marks that rank's snapshots in the whole tree, and searches and saves the targets.
  void TakeSnapshot(int rank);
  snapshot* TakeSnapshot_OnTestMode(const SkillTargetInfo&) { return nullptr; }

  SkillTargetInfo SearchTargets(fight_actor_animate* beatup_target) const;
  SkillTargetInfo SearchTargets(Vec3 search_from) const;
  // Whether SearchTargets would find something; it allocates nothing.
  bool FindsTargets(fight_actor_animate* beatup_target) const;
  // What a cast uses: as SearchTargets, but an active skill follows the player's aim.
  SkillTargetInfo GetTargetInfo(fight_actor_animate* beatup_target) const;
  SkillTargetInfo GetTargetInfoFromSnapshotConfig(const TargetSearchConfig& config) const;
  void SetRuntimeSnapshotConfiguration(const TargetSearchConfig& config) { targetSearchConfig = config; }
  void SearchTargetAndSave();
  void LookSkillTarget();

  void PerformSkillAction(int index);
  void OnSkillCancelled() { StopSkillEffects(); }
  void OnSkillFinished() {}
  void StopSkillEffects();

 private:
  fight_skill(fight_actor* caster, fight_actor* instigator, const data_skill_element* skill_data,
              const data_skill_element* root_skill, std::shared_ptr<const void> builtRows);

  std::shared_ptr<const void> builtRows;  // first, so that it goes last

 public:
  const data_skill_element* const skill_data;
  const data_skill_element* const root_skill;  // where a chain of casts began
  // Not a Use: a shot still needs its caster's numbers when that has died and gone back to the pool.
  const Ref<fight_actor> caster, instigator;
  std::vector<std::unique_ptr<fight_skill_action>> skillactions;
  TargetSearchConfig targetSearchConfig;

 private:
  const CastConditionChecker* castCondition = nullptr;
  SnapshotResolverBase<snapshot> snapshotResolver;
};

// What happens at one moment of a cast, with its share of the skill's damage.
class fight_skill_action {
 public:
  struct snapshot : snapshot_base {
    snapshot(const fight_skill_action* parent, int rank);

    float actualDamageEffectiveness = 0;
  };

  static std::unique_ptr<fight_skill_action> Create(fight_skill* parent_skill,
                                                    const data_skillaction_element* skillaction_data);
  fight_skill_action(fight_skill* parent_skill, const data_skillaction_element* skillaction_data);
  ~fight_skill_action();

  fight_actor* caster() const { return parent_skill->caster; }
  fight_actor* instigator() const { return parent_skill->instigator; }
  // At the caster's rank of now, not that of the last cast.
  float raw_damage() const;
  void PerformAction();

  const snapshot* GetSnapshot(int rank) const { return snapshotResolver.GetOrCreateSnapshot(rank); }
  const snapshot* GetLastTakenSnapshot() const { return snapshotResolver.GetLastTakenSnapshot(); }
  void TakeSnapshot(int rank);

  fight_skill* const parent_skill;
  const data_skillaction_element* const skillaction_data;
  std::vector<std::unique_ptr<fight_skill_subaction>> subactions;

 private:
  SnapshotResolverBase<snapshot> snapshotResolver;
};

// Something more that a subaction does to each of its targets.
class fight_skill_subaction_decoration {
 public:
  explicit fight_skill_subaction_decoration(fight_skill_subaction* subaction) : parent_subaction(subaction) {}
  virtual ~fight_skill_subaction_decoration() = default;

  fight_actor* caster() const;
  virtual void TakeSnapshot(int rank) {}
  virtual void ApplyDecoration(fight_actor_animate* target) = 0;

  fight_skill_subaction* const parent_subaction;
};

// One thing that an action does. Hits and skill objects name the subaction that they come from.
class fight_skill_subaction {
 public:
  struct snapshot_subaction : snapshot_base {
    snapshot_subaction(const fight_skill_subaction* parent, int rank);

    bool ignoreDamage = false, applyDamageBonus = false;
    std::optional<SkillDamageBonusRuntime> damageBonus;
  };

  virtual ~fight_skill_subaction() = default;

  fight_skill* skill() const { return parent_action->parent_skill; }
  fight_actor* caster() const { return parent_action->caster(); }
  fight_actor* instigator() const { return parent_action->instigator(); }
  // For whoever keeps it beyond the call, as a skill object or a burn does: this holds the whole skill.
  std::shared_ptr<fight_skill_subaction> Shared() const {
    return {skill()->shared_from_this(), const_cast<fight_skill_subaction*>(this)};
  }

  virtual void PerformSubaction() = 0;
  void ApplyDecorations(const Actors& targets);

  // Of the caster's current rank, whichever is asked for.
  const snapshot_subaction* GetSnapshot(int rank = 0) const;
  const snapshot_subaction* GetLastTakenSnapshot() const { return snapshotResolver.GetLastTakenSnapshot(); }
  void TakeSnapshot(int rank);

  fight_skill_action* const parent_action;
  const data_skillsubaction_element* const data;
  std::vector<std::unique_ptr<fight_skill_subaction_decoration>> decorations;

 protected:
  using SnapshotMaker = std::unique_ptr<snapshot_subaction> (*)(const fight_skill_subaction* parent, int rank);

  template <class Snapshot>
  static std::unique_ptr<snapshot_subaction> Make(const fight_skill_subaction* parent, int rank) {
    return std::make_unique<Snapshot>(parent, rank);
  }
  // A kind with a snapshot of its own says how that is made.
  fight_skill_subaction(fight_skill_action* parent_action, const data_skillsubaction_element* data_subaction,
                        SnapshotMaker createSnapshot = Make<snapshot_subaction>);

 private:
  SnapshotResolverBase<snapshot_subaction> snapshotResolver;
};
