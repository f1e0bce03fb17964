/*
 * Keeps one queue of picked skills for all actors and lets them through in turn. QueueSkill adds
 * at the back, and DeQueueSkill makes the front one critical. CanCastSkill then refuses everyone
 * while that skill runs or its pause counts, and afterwards admits only the new front.
 * ManualUpdate ties this together: it drops the dead, notices that the critical skill has ended,
 * and counts the pause down.
 */
#include "Scenes/fight/skills/fight_manager_globalskillcooltime.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/skills/fight_skill.h"

DESCRIBE(fight_manager_globalskillcooltime, Component);

namespace {

// Empty means that the skill has no say, so a pause already counting goes on; a 0 from the data
// would replace it.
std::optional<float> PauseAfter(const fight_skill& skill) {
  if (!skill.skill_data->addGlobalCooltime || !skill.caster) return {};
  return skill.GetCurrentCasterRankSnapshot()->data.globalCooltime;
}

}  // namespace

// Also called with 0 on every change of the queue, to tidy up without letting time pass.
void fight_manager_globalskillcooltime::ManualUpdate(float deltaTime) {
  // A dead actor's skill at the front would otherwise block all those behind it.
  std::erase_if(skillQueue, [](const auto& skill) { return !fight_actor::IsAlive(skill->caster); });
  if (currentCriticalSkill && !currentCriticalSkill->isRunning()) {
    currentCooltimeLeft = PauseAfter(*currentCriticalSkill).value_or(currentCooltimeLeft);
    currentCriticalSkill = nullptr;
  }
  // May end slightly below zero, as 0.01 - 0.03 does, which readers take as over; the next call
  // makes it 0.
  currentCooltimeLeft = currentCooltimeLeft <= 0 ? 0 : currentCooltimeLeft - deltaTime;
}

void fight_manager_globalskillcooltime::Reset() {
  skillQueue.clear();
  currentCriticalSkill = nullptr;
  currentCooltimeLeft = 0;
}

void fight_manager_globalskillcooltime::QueueSkill(fight_skill* skill, bool allowDuplicate) {
  auto shared = skill->shared_from_this();
  if (!allowDuplicate && std::ranges::count(skillQueue, shared) > 0) return;
  skillQueue.push_back(std::move(shared));
  ManualUpdate(0);
}

void fight_manager_globalskillcooltime::DeQueueSkill() {
  if (skillQueue.empty()) return;
  currentCriticalSkill = skillQueue.front();
  skillQueue.erase(skillQueue.begin());
  // If the skill is not its caster's timeline skill by now, it counts as ended and its pause
  // begins here.
  ManualUpdate(0);
}

// Goes by identity, unlike IsSkillQueued, and removes only the first entry of a skill queued
// twice.
std::optional<size_t> fight_manager_globalskillcooltime::ForceUnregisterSkill(const fight_skill* skill) {
  const auto found = std::ranges::find_if(skillQueue, [&](const auto& queued) { return queued.get() == skill; });
  if (found == skillQueue.end()) return {};
  const size_t place = found - skillQueue.begin();
  skillQueue.erase(found);
  return place;
}

void fight_manager_globalskillcooltime::RestoreSkill(fight_skill* skill, size_t place) {
  // The queue may have shrunk in between: place 3 in a queue of one means the end.
  skillQueue.insert(skillQueue.begin() + std::min(place, skillQueue.size()), skill->shared_from_this());
}

bool fight_manager_globalskillcooltime::CanCastSkill(const fight_skill* skill) const {
  if (currentCooltimeLeft > 0) return false;
  if (const fight_skill* critical = currentCriticalSkill.get()) {
    // The pause after a skill that has ended in this frame begins only with the next step, and trees decide before it.
    if (critical->isRunning() || PauseAfter(*critical).value_or(0) > 0) return false;
  }
  return skillQueue.empty() || Peek() == skill;
}

bool fight_manager_globalskillcooltime::IsSkillQueued(const fight_skill* skill) const {
  return std::ranges::any_of(skillQueue, [&](const auto& queued) { return queued->skillName() == skill->skillName(); });
}

std::string fight_manager_globalskillcooltime::GetQueuedSkillsDebugString() const {
  std::string names;
  for (const auto& skill : skillQueue) names += skill->skillName() + '\n';
  return names;
}
