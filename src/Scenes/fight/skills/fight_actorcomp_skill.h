#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "Scenes/fight/core/FightTypes.h"

class PredefinedSkillManager;
class SkillCastHelper_Instant;
class SkillCastHelper_Timeline;
class data_skilltable_element;
class fight_actorcomp_skill;

enum class SkillSearchMode { All, TimelineOnly, InstantOnly };

// The cooldowns of one actor, by skill name. They count while the fight plays and the actor lives, those of default
// attacks at its attack speed. A name without a running timer is ready, and all its times read 0.
class SkillCooltimeHandler {
 public:
  explicit SkillCooltimeHandler(fight_actorcomp_skill* skill_controller) : skill_controller(skill_controller) {}

  void UpdateCooltimes(float deltaTime);
  void Begin_Initial_Cooltime(const fight_skill* skill);
  void Begin_Cooltime(const fight_skill* skill);
  void Decrement_Cooltime(std::string_view skillName, float decrementSeconds);
  // Whether there was one.
  bool Reset_Cooltime(std::string_view skillName);
  void Clear() { cooltime_dict.clear(); }

  bool Check_Cooltime_Done(std::string_view skillName) const { return !Find(skillName); }
  bool IsSkillTypeCooldown(SkillType type) const;
  float Get_Cooltime(std::string_view skillName) const;
  float Get_Cooltime_Left(std::string_view skillName) const;
  float Get_CooltimeLeftPercentage(std::string_view skillName) const;
  // Whether the timeline skill being cast has gone so far that a cancel no longer gives its cooldown back.
  bool GetIsCooltimeFixed(std::string_view skillName) const;

 private:
  struct Cooltime {
    std::string skillName;
    const fight_skill* registered;  // none for a skill that was built in the fight
    float time_to_count, count = 0;
  };

  const Cooltime* Find(std::string_view skillName) const;
  void Add(const fight_skill& skill, float seconds);
  void DropFinished();

  fight_actorcomp_skill* const skill_controller;
  std::vector<Cooltime> cooltime_dict;
};

// An actor's skills for one fight: it keeps one picked for each type, says whether it may be cast, and casts it.
// The control decides when. Each family of actors has a kind that registers the skills of its character row.
class fight_actorcomp_skill : public Component {
 public:
  enum class SkillCastMode { Default, Manual };  // Manual: nothing is picked unless the actor's own logic asks

  static void Describe(Class<fight_actorcomp_skill>& c);
  fight_actorcomp_skill();
  ~fight_actorcomp_skill() override;

  // For each use of the actor, after its stats and skin and before its control.
  virtual void Initialize(fight_actor* value);
  virtual void ManualUpdate(float deltaTime);
  void OnActorDead();
  void Created() override;
  void Disabled() override;

  // Casts the picked skill if it may be cast, and picks anew.
  bool CastSkill(SkillType targetType, fight_actor_animate* beatup_target);
  // Asks for nothing but targets. A forced timeline skill cancels the one that plays.
  bool CastSkill(fight_skill* skill, fight_actor_animate* attackTarget, bool forceCast);
  bool CastRuntimeSkill(fight_skill* skill, fight_actor_animate* attackTarget) {
    return CastSkill(skill, attackTarget, true);
  }
  bool CastRuntimeSkill(const std::shared_ptr<fight_skill>& skill, fight_actor_animate* attackTarget) {
    return CastRuntimeSkill(skill.get(), attackTarget);
  }
  bool Debug_CastSkillByName(std::string_view skillName, fight_actor_animate* attackTarget);
  bool TestMode_CastSkill_Manually(std::string_view skillName, fight_actor_animate* target, Vec2 target_pos = {});
  // A cancel from outside, a stun for one, never gives the cooldown back.
  void CancelSkill(bool fromExternal, bool backToNormalSpeed = true);
  // Ends the looping animation of the timeline skill: at once, or when the loop comes round.
  void FinishSkillManually(bool finishImmediately);

  bool CanCastSkill(SkillType targetType, fight_actor_animate* beatup_target) const;
  bool CanCastSkill(const fight_skill* skill, fight_actor_animate* beatup_target,
                    bool checkGlobalCooltimeIfNeeded = true) const;
  bool IsSkillCooltimeDone(std::string_view skillName) const { return cooltimeHandler.Check_Cooltime_Done(skillName); }
  bool IsSkillTypeCooldown(SkillType targetType) const { return cooltimeHandler.IsSkillTypeCooldown(targetType); }
  fight_skill* currentTimelineSkill() const;
  bool isSkillAnimationPlaying() const { return currentTimelineSkill() != nullptr; }

  // These answer none where there is none. A registered skill lasts as long as this use of the actor.
  fight_skill* GetSkill(std::string_view skillName) const;
  fight_skill* GetPickedSkill(SkillType targetType) const;
  // The auto skill if one can be cast now, else the default attack.
  virtual fight_skill* CurrentSkillToCast(SkillSearchMode searchMode);
  // Only if a skill of that type is picked.
  void PickNewSkill(SkillType skillType);
  void ForcePickNewSkill(SkillType skillType);

  void RegisterSkill(std::shared_ptr<fight_skill> new_skill);
  // The new count; 0 for a name that is not registered.
  int AddSkillCount(std::string_view skillName);
  int GetSkillCount(std::string_view skillName) const;

  void OnSkillBegin(fight_skill* skill) { A_OnSkillBegin.Invoke(skill); }
  void OnSkillCancelled(fight_skill* skill) { A_OnSkillCancelled.Invoke(skill); }
  void OnSkillFinished(fight_skill* skill) { A_OnSkillFinished.Invoke(skill); }
  void OnInstantSkillFinished(fight_skill* castedSkill);

  SkillCastMode skillCastMode = SkillCastMode::Default;
  Ref<fight_actor> caster;
  Event<fight_skill*> A_OnSkillBegin, A_OnSkillCancelled, A_OnSkillFinished;  // emptied when the actor is put away
  SkillCooltimeHandler cooltimeHandler{this};
  const std::unique_ptr<PredefinedSkillManager> predefinedSkillManager;
  const std::unique_ptr<SkillCastHelper_Instant> castHelperInstant;
  const std::unique_ptr<SkillCastHelper_Timeline> castHelperTimeline;

  // What the kind has registered, in the order of the character's tables.
  fight_skill* active_skill = nullptr;
  std::vector<fight_skill*> default_skills, auto_skills, special_skills;

 protected:
  // None for no table, or one without a base level.
  fight_skill* RegisterTable(const data_skilltable_element* table);
  std::vector<fight_skill*> RegisterTables(std::span<const data_skilltable_element* const> tables);

 private:
  // Until the next Initialize, so that a control whose actor has just been put away holds nothing that is gone.
  std::vector<std::shared_ptr<fight_skill>> ownedSkills;
  OrderedMap<std::string, int> predefinedSkillCastCountDict;
};

class fight_actorcomp_skill_hero : public fight_actorcomp_skill {
 public:
  static void Describe(Class<fight_actorcomp_skill_hero>& c);
  void Initialize(fight_actor* value) override;

 private:
  void OnActiveSkillCast(fight_skill* skill);
};

class fight_actorcomp_skill_monster : public fight_actorcomp_skill {
 public:
  static void Describe(Class<fight_actorcomp_skill_monster>& c);
  void Initialize(fight_actor* value) override;
};

class fight_actorcomp_skill_object : public fight_actorcomp_skill {
 public:
  static void Describe(Class<fight_actorcomp_skill_object>& c);
  void Initialize(fight_actor* value) override;
};

class fight_actorcomp_skill_cream : public fight_actorcomp_skill {
 public:
  static void Describe(Class<fight_actorcomp_skill_cream>& c);
  void Initialize(fight_actor* value) override;
};

class fight_actorcomp_skill_spirit : public fight_actorcomp_skill {
 public:
  static void Describe(Class<fight_actorcomp_skill_spirit>& c);
  void Initialize(fight_actor* value) override;
};

class fight_actorcomp_skill_worldeffect : public fight_actorcomp_skill {
 public:
  static void Describe(Class<fight_actorcomp_skill_worldeffect>& c);
  void Initialize(fight_actor* value) override;
};
