#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "Scenes/fight/skills/fight_actorcomp_skill.h"

bool FitsSearchMode(const fight_skill& skill, SkillSearchMode searchMode);

// The skills that an actor has registered, in that order. They belong to its skill component.
class PredefinedSkillModel {
 public:
  using Skills = engine::InlineList<fight_skill*, 16>;

  Skills GetSkillsOf(SkillType type) const;
  fight_skill* GetSkillOfName(std::string_view name) const;
  // Throws for a name that is not registered.
  SkillType GetSkillTypeOf(std::string_view name) const;

  std::vector<fight_skill*> skill_dict;
};

// Keeps, for each type, the skill that the actor will cast next: of those that can be cast, the one it has cast least,
// and then the first by name. A skill that checks the global cooldown joins the fight's queue when it is picked.
class PredefinedSkillUpdater {
 public:
  PredefinedSkillUpdater(fight_actorcomp_skill* root, const PredefinedSkillModel* model) : root(root), model(model) {}

  // Leaves a pick as it is.
  void PickSkillToCast(fight_actor_animate* target, SkillType type);
  // Drops the pick and picks again; whether there is one now. The same skill keeps its place in the queue.
  bool PickNewSkill(fight_actor_animate* target, SkillType type);
  void Clear() { picked_skill_dict = {}; }

  fight_skill* GetPickedSkill(SkillType type) const { return picked_skill_dict[static_cast<size_t>(type)]; }
  bool IsSkillPicked(SkillType type) const { return GetPickedSkill(type) != nullptr; }

 private:
  PredefinedSkillModel::Skills GetValidSkills(fight_actor_animate* target, SkillType type) const;
  fight_skill* BestSkill(fight_actor_animate* target, SkillType type) const;
  void SetPick(SkillType type, fight_skill* skill);

  fight_actorcomp_skill* const root;
  const PredefinedSkillModel* const model;
  std::array<fight_skill*, 4> picked_skill_dict{};  // by SkillType
};

// The skill component's registered skills and its picks among them.
class PredefinedSkillManager {
 public:
  explicit PredefinedSkillManager(fight_actorcomp_skill* root) : root(root) {}

  void Initialize();
  void OnDisable() { Initialize(); }
  void OnActorDead();
  // False, and an error, for a name that is there already.
  bool RegisterPredefinedSkill(fight_skill* skill);
  // Picks for the types that have no pick, but never a special skill.
  void Update(float deltaTime);
  bool PickNewSkill(SkillType type) { return updater.PickNewSkill(AttackTarget(), type); }

  fight_skill* GetPickedSkill(SkillType type) const { return updater.GetPickedSkill(type); }
  fight_skill* GetSkillOfName(std::string_view name) const { return model.GetSkillOfName(name); }

  fight_actorcomp_skill* const root;
  PredefinedSkillModel model;
  PredefinedSkillUpdater updater{root, &model};

 private:
  fight_actor_animate* AttackTarget() const;
};
