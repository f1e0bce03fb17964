/*
 * Holds the skills that an actor has registered and settles, type by type, which one it casts
 * next. Each update offers three types to the updater, which narrows the model's skills down to
 * the castable ones and takes the least cast. Picks and the fight's global queue have to agree: a
 * pick that checks the global cooldown is queued as it is made, so dropping picks also means
 * taking them out of the queue.
 */
#include "Scenes/fight/skills/casting/PredefinedSkillManager.h"

#include <algorithm>
#include <stdexcept>

#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_manager_globalskillcooltime.h"
#include "Scenes/fight/skills/fight_skill.h"

// Compares two booleans: for any mode besides All and TimelineOnly the right side is false, so
// only skills without a timeline fit.
bool FitsSearchMode(const fight_skill& skill, SkillSearchMode searchMode) {
  return searchMode == SkillSearchMode::All ||
         skill.skill_data->isTimelineType == (searchMode == SkillSearchMode::TimelineOnly);
}

PredefinedSkillModel::Skills PredefinedSkillModel::GetSkillsOf(SkillType type) const {
  Skills skills;
  for (fight_skill* skill : skill_dict) {
    if (skill->skillType() == type) skills.push_back(skill);
  }
  return skills;
}

// A name can match only one entry as long as skills come in through RegisterPredefinedSkill, which
// refuses duplicates.
fight_skill* PredefinedSkillModel::GetSkillOfName(std::string_view name) const {
  const auto found = std::ranges::find(skill_dict, name, &fight_skill::skillName);
  return found == skill_dict.end() ? nullptr : *found;
}

SkillType PredefinedSkillModel::GetSkillTypeOf(std::string_view name) const {
  const fight_skill* skill = GetSkillOfName(name);
  if (!skill) throw std::out_of_range(Concat("No skill ", name, " is registered"));
  return skill->skillType();
}

// One who leaves without dying must not hold up the queue either.
void PredefinedSkillManager::Initialize() {
  // Has to come before the list is cleared, since it walks that list to find what to take out of
  // the queue.
  OnActorDead();
  updater.Clear();
  model.skill_dict.clear();
}

void PredefinedSkillManager::OnActorDead() {
  fight_manager_globalskillcooltime* queue =
      fight_manager::ins ? fight_manager::ins->globalSkillCooltime.Get() : nullptr;
  if (!queue) return;
  // Repeats until the queue has no entry of the skill left. The result is an optional, so a
  // removal from place 0 still counts as true.
  for (const fight_skill* skill : model.skill_dict) {
    while (queue->ForceUnregisterSkill(skill)) continue;
  }
}

bool PredefinedSkillManager::RegisterPredefinedSkill(fight_skill* skill) {
  // Both the lookup by name and the tie-break in BestSkill rely on names being unique.
  if (GetSkillOfName(skill->skillName())) {
    LogError(root->GetNode().Name(), " has the skill ", skill->skillName(), " already");
    return false;
  }
  model.skill_dict.push_back(skill);
  return true;
}

void PredefinedSkillManager::Update(float) {
  if (model.skill_dict.empty() || root->skillCastMode == fight_actorcomp_skill::SkillCastMode::Manual) return;
  if (!fight_manager::ins->IsPlaying() || !fight_actor::IsAlive(root->caster)) return;
  fight_actor_animate* target = AttackTarget();
  // The order counts: when several types lack a pick, a default skill is queued before an active
  // one.
  for (const SkillType type : {SkillType::Default, SkillType::Active, SkillType::Auto})
    updater.PickSkillToCast(target, type);
}

fight_actor_animate* PredefinedSkillManager::AttackTarget() const {
  return root->caster->control->GetCurrentAttackTarget();
}

void PredefinedSkillUpdater::PickSkillToCast(fight_actor_animate* target, SkillType type) {
  // A pick stays even if the target has changed since; PickNewSkill and Clear are what let go of
  // it.
  if (!IsSkillPicked(type)) SetPick(type, BestSkill(target, type));
}

// State machines pick anew at every poll. If that sent a skill to the end of the queue, two of them would swap places
// for ever.
bool PredefinedSkillUpdater::PickNewSkill(fight_actor_animate* target, SkillType type) {
  fight_manager_globalskillcooltime& queue = *fight_manager::ins->globalSkillCooltime;
  fight_skill* dropped = GetPickedSkill(type);
  // Has to leave the queue before BestSkill runs: GetValidSkills turns down queued skills that
  // check the global cooldown, so the old pick could not win again.
  const std::optional<size_t> place = queue.ForceUnregisterSkill(dropped);
  fight_skill* best = BestSkill(target, type);
  // A skill that stood at place 2 and is the best again goes back to 2, and the pick stays
  // untouched. SetPick would queue it anew.
  if (place && best == dropped) {
    queue.RestoreSkill(dropped, *place);
    return true;
  }
  if (place) LogWarning("Queued skill ", dropped->skillName(), "is forced removing...");
  SetPick(type, best);
  return best != nullptr;
}

PredefinedSkillModel::Skills PredefinedSkillUpdater::GetValidSkills(fight_actor_animate* target, SkillType type) const {
  PredefinedSkillModel::Skills skills = model->GetSkillsOf(type);
  skills.erase_if([&](const fight_skill* skill) {
    const bool waits =
        skill->skill_data->checkGlobalCooltime && fight_manager::ins->globalSkillCooltime->IsSkillQueued(skill);
    return waits || !root->CanCastSkill(skill, target, false);
  });
  return skills;
}

fight_skill* PredefinedSkillUpdater::BestSkill(fight_actor_animate* target, SkillType type) const {
  const PredefinedSkillModel::Skills valid = GetValidSkills(target, type);
  if (valid.empty()) return nullptr;
  // Pairs compare by count first and by name second: with A cast twice and B and C once each, B
  // wins. The empty list is handled above because there would be no element to dereference.
  return *std::ranges::min_element(valid, {}, [this](const fight_skill* skill) {
    return std::pair(root->GetSkillCount(skill->skillName()), std::string_view(skill->skillName()));
  });
}

void PredefinedSkillUpdater::SetPick(SkillType type, fight_skill* skill) {
  // Null is stored too and means no pick. The type is the index, so its value must stay below the
  // size of the array.
  picked_skill_dict[static_cast<size_t>(type)] = skill;
  if (skill && skill->skill_data->checkGlobalCooltime)
    fight_manager::ins->globalSkillCooltime->QueueSkill(skill, false);
}
