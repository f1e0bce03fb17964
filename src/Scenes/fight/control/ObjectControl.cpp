/*
 * Plays statuses from a table of rows that each subclass supplies. PlayStatus looks the row up and
 * enters it, except for casting, which takes its own path with the steps chosen at construction.
 * When the animation of the current row ends, its follower is played through PlayStatus again, so
 * rows chain by themselves.
 */
#include "Scenes/fight/control/ObjectControl.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"

DESCRIBE(ObjectControl, StatusControl);
DESCRIBE(CastingObjectControl, ObjectControl);

const StatusControl::Row* ObjectControl::Listed(Status status) const {
  const Rows rows = Statuses();
  const auto found = std::ranges::find(rows, status, &Row::status);
  // The pointer outlives this local view, so the table behind it has to be static.
  return found == rows.end() ? nullptr : &*found;
}

bool ObjectControl::PlayStatus(Status action, StatusArgument actionParams) {
  const Row* row = Listed(action);
  if (!row) return false;
  // Asked before the test for the same status, so that a second cast is decided by `castStep`.
  if (action == status::CastSkill) return TryPlayCastSkill(actionParams);
  return Is(action) || Enter(*row);
}

bool ObjectControl::PlayCastSkill(SkillType skillType) {
  if (castStep.guard && Is(status::CastSkill)) return true;
  // Has to come before the check, which would otherwise judge the skills picked earlier.
  if (castStep.refresh) actor->skill->ManualUpdate(0);
  if (castStep.check && !actor->skill->CanCastSkill(skillType, nullptr)) return false;
  if (!castStep.commit) return StatusControl::PlayCastSkill(skillType);
  if (!actor->skill->CastSkill(skillType, GetCurrentAttackTarget())) return false;
  CurrentStatus = status::CastSkill;
  return true;
}

void ObjectControl::OnAnimationComplete(const std::string& anim_name) {
  const Row* row = Listed(CurrentStatus);
  if (!row || row->then == status::None) return;
  // A row without an animation goes by its status's name. The end of another animation changes
  // nothing.
  if (anim_name == (row->animation.empty() ? row->status.name : row->animation)) PlayStatus(row->then);
}

StatusControl::Rows CastingObjectControl::Statuses() const {
  static constexpr Row rows[] = {{status::Idle_Fight}, CastRow(status::Idle_Fight)};
  return rows;
}

bool CastingObjectControl::IsFree() const {
  const fight_manager& fight = *fight_manager::ins;
  return fight.IsPlaying() && !fight.isTestMode() && !Is(status::CastSkill);
}

void CastingObjectControl::OnUpdate(float deltaTime) {
  ObjectControl::OnUpdate(deltaTime);
  if (IsFree()) TryCast(SkillType::Default);
}
