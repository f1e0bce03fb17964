#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Scenes/fight/core/FightTypes.h"

// Makes the skills that check the global cooldown wait for one another, over all actors: they are cast in the order in
// which they were picked, one at a time, and one that has ended may impose a pause on the next.
class fight_manager_globalskillcooltime : public Component {
 public:
  static void Describe(Class<fight_manager_globalskillcooltime>& c);

  void ManualUpdate(float deltaTime);
  void Reset();
  void SetCurrentCooltime(float cooltime) { currentCooltimeLeft = cooltime; }

  void QueueSkill(fight_skill* skill, bool allowDuplicate);
  // The first skill leaves the queue and becomes the critical one.
  void DeQueueSkill();
  // Answers the place that it had, if any; RestoreSkill gives that back.
  std::optional<size_t> ForceUnregisterSkill(const fight_skill* skill);
  void RestoreSkill(fight_skill* skill, size_t place);

  bool CanCastSkill(const fight_skill* skill) const;
  fight_skill* Peek() const { return skillQueue.empty() ? nullptr : skillQueue.front().get(); }
  // By name, so the same skill of another actor counts.
  bool IsSkillQueued(const fight_skill* skill) const;
  int QueuedSkillCount() const { return static_cast<int>(skillQueue.size()); }
  std::string GetQueuedSkillsDebugString() const;

  float currentCooltimeLeft = 0;

 private:
  std::vector<std::shared_ptr<fight_skill>> skillQueue;
  std::shared_ptr<fight_skill> currentCriticalSkill;
};
