/*
 * Holds a boss's due skills in a queue until they can be cast, in the order in which they fell
 * due. UpdateTimelineQueue fills it from the timeline, PlayTimelineQueue empties it from the front
 * through PlayStatus, and PlayTimeline must have supplied a timeline before either is of use.
 * Subclasses advance timelineTime and decide when to loop.
 */
#include "Scenes/fight/control/scripted/QueuedBoss.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_manager_globalskillcooltime.h"
#include "Scenes/fight/skills/fight_skill.h"

DESCRIBE(QueuedBoss, ScriptedBoss);

void QueuedBoss::Initialize(fight_actor* actor) {
  timelineQueue.clear();
  ScriptedBoss::Initialize(actor);
}

void QueuedBoss::PlayTimeline(Timeline next) {
  timeline = std::move(next);
  timelinePlayer.emplace(timeline);
  timelineTime = 0;
}

void QueuedBoss::LoopTimeline() {
  timelinePlayer->OnLooped();
  // Subtracts the length instead of starting from 0, so the overshoot is kept: 32.02 in a round of
  // 32 becomes 0.02.
  timelineTime -= timeline.length;
}

bool QueuedBoss::UpdateTimelineQueue() {
  if (!fight_manager::ins->IsPlaying()) return false;
  for (const TimelineActionElement& due : timelinePlayer->GetElementsToPlay(timelineTime)) {
    fight_skill* skill = actor->skill->GetSkill(due.actionName);
    if (!skill) {  // it would hold back all others for ever
      LogError("Skill not found!: ", due.actionName);
      continue;
    }
    if (skill->skill_data->checkGlobalCooltime) fight_manager::ins->globalSkillCooltime->QueueSkill(skill, true);
    timelineQueue.push_back(skill);
  }
  // True when the round is over: its time is up and nobody waits.
  return timelineTime >= timeline.length && timelineQueue.empty();
}

bool QueuedBoss::PlayTimelineQueue() {
  if (IsStunned()) return false;
  size_t gone = 0;
  while (gone < timelineQueue.size() && PlayStatus(status::CastSkill, timelineQueue[gone])) ++gone;
  // Stops at the first refusal to keep the order. The min allows for a cast that has itself
  // shortened the queue.
  timelineQueue.erase(timelineQueue.begin(), timelineQueue.begin() + std::min(gone, timelineQueue.size()));
  return gone > 0;
}

void QueuedBoss::ClearTimelineQueue() {
  fight_manager_globalskillcooltime& turns = *fight_manager::ins->globalSkillCooltime;
  // Skills that will not be cast now must give up their global turns too.
  for (const fight_skill* skill : timelineQueue) turns.ForceUnregisterSkill(skill);
  turns.SetCurrentCooltime(0);
  timelineQueue.clear();
}

// A skill that is refused because another one plays would lose its turn all the same, so it does not even ask.
bool QueuedBoss::PlayCastSkill(fight_skill* skill) {
  fight_actorcomp_skill& skills = *actor->skill;
  const bool isTimeline = skill->skill_data->isTimelineType;
  if (isTimeline && (IsStunned() || skills.isSkillAnimationPlaying())) return false;
  fight_actor_animate* target = GetCurrentAttackTarget();
  if (!skills.CanCastSkill(skill, target) || !skills.CastSkill(skill, target, false)) return false;
  CurrentStatus = status::CastSkill;
  return true;
}

bool QueuedBoss::AttackAnew() {
  actor->skill->ForcePickNewSkill(SkillType::Default);
  fight_skill* picked = actor->skill->GetPickedSkill(SkillType::Default);
  return picked && PlayStatus(status::CastSkill, picked);
}
