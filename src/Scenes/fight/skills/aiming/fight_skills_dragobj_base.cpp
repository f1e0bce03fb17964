/*
 * Runs what the aiming previews have in common, from the first drag call to the last. Each drag
 * step either finishes the preview, when the finger is outside the play area, or activates it and
 * lets the derived class's targets decide who glows. The skill and its data are read without a
 * null check, so they must be set before anything else is called.
 */
#include "Scenes/fight/skills/aiming/fight_skills_dragobj_base.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

void fight_skills_dragobj_base::Describe(Class<fight_skills_dragobj_base>& c) { c.Base<Component>(); }
REGISTER_CLASS(fight_skills_dragobj_base);

void fight_skills_dragobj_base::Initialize(const Value& value) {
  fight_skill* given = value.AsMutable<fight_skill>();
  // Shares ownership, so the skill lives at least as long as this marker holds it. A value without
  // a skill clears both fields.
  skill = given ? given->shared_from_this() : nullptr;
  skill_data = given ? given->skill_data : nullptr;
}

bool fight_skills_dragobj_base::target_teammates() const { return skill_data->targetConditionData.target_teammates; }

bool fight_skills_dragobj_base::snap_ground() const { return skill_data->dragMarkerInfo.snap_ground; }

void fight_skills_dragobj_base::OnDragBegin(Vec3 drag_pos, bool insidePlayArea) {
  ActivateIfInsidePlayArea(insidePlayArea);
}

void fight_skills_dragobj_base::OnDrag(Vec3 drag_pos, bool insidePlayArea) {
  // This doesn't end the drag for good: a later step inside the play area activates the node
  // again.
  if (!insidePlayArea) return OnDrag_Finished(drag_pos);
  ActivateIfInsidePlayArea(insidePlayArea);
  TryMarkTargets(drag_pos);
}

void fight_skills_dragobj_base::OnDrag_Finished(Vec3 drag_pos) {
  GetNode().SetActive(false);
  fight_utils::UnMark_SkillTarget_Characters(GetTargetCandidates());
}

void fight_skills_dragobj_base::ActivateIfInsidePlayArea(bool insidePlayArea) {
  // Only ever switches on; hiding is left to OnDrag_Finished.
  if (insidePlayArea) GetNode().SetActive(true);
}

Actors fight_skills_dragobj_base::GetTargetCandidates() const {
  const fight_manager_actor& actors = *fight_manager::ins->actors;
  return target_teammates() ? actors.GetMainHeroes() : actors.GetAllMonsters();
}

void fight_skills_dragobj_base::TryMarkTargets(Vec3 drag_pos) { Mark(targets(drag_pos)); }

void fight_skills_dragobj_base::Mark(const Actors& hit) const {
  // Goes through all candidates and not just the hit ones, so those the finger has left lose their
  // glow.
  for (fight_actor_animate* each : GetTargetCandidates()) {
    const bool glows = !fight_actor::IsInvalid(each) && hit.contains(each);
    fight_utils::SetGlow(each, fight_utils::FightTargetMode::SkillTarget, glows);
  }
}

float fight_skills_dragobj_base::Area() const {
  const float area = skill_data->dragMarkerInfo.area.GetValue(skill->GetCurrentCasterRankSnapshot()->skillStat());
  // An area of exactly -1 stands for the full width of the play area.
  return area == -1 ? fight_manager::ins->play_area_rect().width : area;
}

const SkillTargetConditionRuntime& fight_skills_dragobj_base::Condition() const {
  return skill->GetCurrentCasterRankSnapshot()->data.targetConditionRuntime;
}
