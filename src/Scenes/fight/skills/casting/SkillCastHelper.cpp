/*
 * Carries out casts in two ways: at once, with the first action and the finish inside one call, or
 * along a timeline that keeps one current skill until it finishes or is cancelled. Both first take
 * their turn on the global queue and then go through PrepareSkillCast, which finds targets and
 * starts the cooldown. From there the timeline player takes over, animation events come back
 * through PerformNextSkillAction, and the cast ends in OnTimelineSkillFinished or CancelSkill.
 * Listeners may cancel or cast in the middle of these calls, so cast numbers tell whether the same
 * cast is still running.
 */
#include "Scenes/fight/skills/casting/SkillCastHelper.h"

#include <charconv>

#include "Data/Skills/SkillTable.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_manager_globalskillcooltime.h"
#include "Scenes/fight/skills/fight_skill.h"

KervoAnimationHelper* CastAnimationOf(const fight_actor& caster) {
  KervoAnimationHelper* facade = caster.animation_helper();
  return facade && facade->animationHelper() ? facade : nullptr;
}

void ResetCastSpeed(const fight_actor& caster) {
  if (KervoAnimationHelper* animation = CastAnimationOf(caster)) animation->setTimeScale(1);
}

bool SkillCastHelper::IsGlobalCooltimeReady(const fight_skill& skill) {
  const fight_manager& fight = *fight_manager::ins;
  return fight.isTestMode() || !skill.skill_data->checkGlobalCooltime ||
         fight.globalSkillCooltime->CanCastSkill(&skill);
}

bool SkillCastHelper::TakesItsTurn(const fight_skill& skill) {
  // A skill that does not check the global cooldown is ready as well, but must not take a turn off
  // the queue.
  return skill.skill_data->checkGlobalCooltime && IsGlobalCooltimeReady(skill);
}

bool SkillCastHelper::PrepareSkillCast(fight_skill& skill, fight_actor_animate* target) {
  const float cooltime = skill.GetSnapshot(parent->caster->rank())->data.cooltime;
  // Comes before the count and the cooldown, so a cast that finds no targets costs neither.
  if (!IsSkillTargetValid(skill, target)) return false;
  if (skill.skill_data->parent->lookSkillTarget) skill.LookSkillTarget();
  parent->AddSkillCount(skill.skillName());
  if (cooltime > 0) parent->cooltimeHandler.Begin_Cooltime(&skill);
  parent->OnSkillBegin(&skill);
  return true;
}

bool SkillCastHelper::IsSkillTargetValid(fight_skill& skill, fight_actor_animate* target) const {
  // This changes the skill: the target must be set before the snapshot is taken, because the
  // snapshot's target info is what gets tested. The cast goes on to use that same snapshot.
  skill.SetRuntimeSnapshotConfiguration({.beatup_target = target});
  skill.TakeSnapshot(parent->caster->rank());
  if (!SkillTargetInfo::IsNullOrEmpty(skill.GetLastTakenSnapshot()->runtime.targetInfo)) return true;
  LogWarning("Skill couldn't find targets!");
  return false;
}

bool SkillCastHelper_Instant::CastSkill(const Skill& skill, fight_actor_animate* beatup_target, bool) {
  // The turn is spent even if the preparation then finds no targets.
  if (TakesItsTurn(*skill)) fight_manager::ins->globalSkillCooltime->DeQueueSkill();
  if (!PrepareSkillCast(*skill, beatup_target)) return false;
  skill->PerformSkillAction(0);
  parent->OnSkillFinished(skill.get());
  skill->OnSkillFinished();
  return true;
}

void SkillCastHelper_Timeline::Initialize() {
  timelinePlayer.Stop();
  current = nullptr;
  if (KervoAnimationHelper* animation = CastAnimationOf(*parent->caster))
    animation->AddPerformNextSkillEventAction(this, &SkillCastHelper_Timeline::PerformNextSkillAction);
}

// What waits for the end of the cast must hear of it, unless the whole fight is going.
void SkillCastHelper_Timeline::OnDisable() {
  if (!parent->caster) return;
  // An external cancel, so the cooldown is not reset. The lines after it clear up also when the
  // fight is going and nobody is told.
  if (fight_manager::ins && fight_manager::ins->GetNode().IsActive()) CancelSkill(true, false);
  timelinePlayer.Stop();
  current = nullptr;
  if (KervoAnimationHelper* animation = CastAnimationOf(*parent->caster))
    animation->RemovePerformNextSkillEventAction(this, &SkillCastHelper_Timeline::PerformNextSkillAction);
}

bool SkillCastHelper_Timeline::CastSkill(const Skill& skill, fight_actor_animate* beatup_target, bool forceCast) {
  // Settled first, so that neither the cancel's listeners nor the new `current` can sway the
  // answer.
  const bool takesItsTurn = TakesItsTurn(*skill);
  if (forceCast) CancelSkill(false, true);
  // Even a forced cast can be refused: a listener of the cancel may have forced a cast of its own,
  // and that one stays.
  const bool accepted = !current;
  if (accepted) current = skill;
  // Only now: the queue holds the others back for as long as its critical skill runs.
  if (takesItsTurn) fight_manager::ins->globalSkillCooltime->DeQueueSkill();
  if (!accepted) return false;

  const int cast = ++castNumber;
  if (!PrepareSkillCast(*skill, beatup_target)) {
    CancelSkill(false, true);
    LogWarning("Skill Prepare Failed!");
    return false;
  }
  // The preparation tells listeners, and one of them may have ended this cast or begun another,
  // which must not be played over.
  if (!IsCasting(cast)) return false;
  timelinePlayer.Play(skill);
  return true;
}

void SkillCastHelper_Timeline::CancelSkill(bool fromExternal, bool backToNormalSpeed) {
  // A copy, so the skill outlives the calls below even if a listener clears `current`.
  const Skill skill = current;
  if (!skill) return;
  const int cast = castNumber;
  // Say cast 5 is cancelled: the first call notes 5, and a listener that cancels again finds 5 and
  // merely clears `current`. If it then casts, that cast gets number 6, and the check for 5 at the
  // end leaves it alone.
  if (std::exchange(cancelledCast, cast) == cast) return current.reset();  // by a listener of this very cancel

  SkillCooltimeHandler& cooltimes = parent->cooltimeHandler;
  // Only a cancel from inside resets the cooldown, and not if that is fixed.
  if (!fromExternal && !cooltimes.GetIsCooltimeFixed(skill->skillName())) cooltimes.Reset_Cooltime(skill->skillName());
  timelinePlayer.Stop();
  if (backToNormalSpeed) ResetCastSpeed(*parent->caster);
  skill->OnSkillCancelled();
  parent->OnSkillCancelled(skill.get());
  if (IsCasting(cast)) current = nullptr;
}

void SkillCastHelper_Timeline::OnTimelineSkillFinished() {
  const Skill skill = current;
  const int cast = castNumber;
  ResetCastSpeed(*parent->caster);
  parent->OnSkillFinished(skill.get());
  if (!parent->IsActiveAndEnabled()) return;  // it was the last thing that its caster did
  // A listener has cancelled the cast meanwhile, so the skill must not hear of a finish on top.
  if (!current) return LogWarning("Timeline Skill is null!! Maybe Skill is Finished then cancelled at the same frame.");
  skill->OnSkillFinished();
  if (IsCasting(cast)) current = nullptr;
}

void SkillCastHelper_Timeline::PerformNextSkillAction(const std::string& index) {
  if (!timelinePlayer.isSkillAnimationPlaying)
    return LogWarning("Skill Cast Info is null, maybe skill(", current ? current->skillName() : "null",
                      ") is cancelled.");
  const std::string& casterName = parent->GetNode().Name();
  if (index.empty())
    return LogWarning(casterName, ", skill [", current->skillName(), "] : PerformNextSkillAction Index wrong!");

  int action = 0;
  // The whole text has to be a number: "2" gives action 2, while "2a" stops at the letter and is
  // refused, as is a number too big for an int.
  const auto [end, error] = std::from_chars(index.data(), index.data() + index.size(), action);
  if (error != std::errc() || end != index.data() + index.size())
    return LogError(casterName, ", skill [", current->skillName(), "] : \"", index, "\" is no index of an action");
  current->PerformSkillAction(action);
}
