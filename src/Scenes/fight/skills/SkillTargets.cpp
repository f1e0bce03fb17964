// Whom or where a skill aims at.
#include "Data/Skills/SkillTable.h"
#include "Engine/Core/Random.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Collision.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace {
namespace TargetSearchHelper {

bool AimsAtPoint(const fight_skill& skill) { return skill.skill_data->skill_cast_target_type == TargetType::Point; }

// An equal x counts as 1, so the result is never 0. That leaves 0 free to mean "no direction" in
// skill_cast_direction.
int SideOf(const fight_actor& caster, float x) { return x >= caster.Position().x ? 1 : -1; }

template <class T>
T AnyOf(const std::vector<T>& choices) {
  // An empty list gives a default value, so the callers need no test of their own.
  return choices.empty() ? T{} : choices[engine::Random::Range(0, static_cast<int>(choices.size()))];
}

// Whether the one whom the caster is fighting anyway will do.
bool Reaches(const fight_actor& caster, const fight_actor_animate& target,
             const SkillTargetConditionRuntime& condition) {
  const Vec2 from(caster.Position()), to(target.Position());
  const float distance = std::hypot(to.x - from.x, to.y - from.y);
  switch (condition.target_condition) {
    // These kinds set no limit on distance, so the given target is taken even if a search would
    // have chosen another.
    case TargetConditionType::closest:
    case TargetConditionType::furthest:
    case TargetConditionType::random: return true;
    case TargetConditionType::inside_range: return distance <= condition.distance;
    case TargetConditionType::inside_x_edge_distance:
      // Measured to the edge of the hurt collision, so a broad target is in reach sooner than its
      // position would tell.
      return CollisionChecker::Get_Edge_Distance_Between(from, target.colliderholder->hurtCollision()) <=
             condition.distance;
    case TargetConditionType::outside_range: return distance >= condition.distance;
    case TargetConditionType::inside_range_front:
      // The product is negative when the target is behind: facing 1 with the target on side -1
      // gives -1, and it is refused however near it is.
      return caster.direction_x() * SideOf(caster, to.x) >= 0 && distance <= condition.distance;
    default: return false;
  }
}

Actors FindActors(const fight_skill& skill, fight_actor_animate* beatup_target, Vec3 search_from) {
  const SkillTargetConditionRuntime& condition = skill.GetCurrentCasterRankSnapshot()->data.targetConditionRuntime;
  // The target at hand replaces a search only if the skill wants exactly one, does not aim at its
  // own caster, and that target is still valid.
  const bool takesGiven = condition.target_counts == 1 && condition.target_condition != TargetConditionType::self &&
                          !fight_actor::IsInvalid(beatup_target);
  if (!takesGiven) return fight_utils_targetsearcher::search_target(skill.caster, search_from, condition);
  // A given target out of reach yields nobody; no search for another one follows.
  return Reaches(*skill.caster, *beatup_target, condition) ? Actors{beatup_target} : Actors{};
}

Actors FindActors(const fight_skill& skill, fight_actor_animate* beatup_target) {
  // In test mode the given target is taken as it is, without a look at condition or distance.
  if (beatup_target && fight_manager::ins->isTestMode()) return {beatup_target};
  return FindActors(skill, beatup_target, skill.caster->Position());
}

// Only the Target kind looks for actors, and so makes use of beatup_target. The other kinds take
// their point from the skill's data or the play area.
Vec2 ChoosePoint(const fight_skill& skill, fight_actor_animate* beatup_target) {
  const data_skill_element& level = *skill.skill_data;
  const fight_manager& fight = *fight_manager::ins;
  const Rect area = fight.play_area_rect();
  switch (level.skill_cast_target_point_type) {
    case TargetPointType::Manual: return level.pointing_position;
    case TargetPointType::Random: return {engine::Random::Range(area.x, area.XMax()), fight.ground_y()};
    case TargetPointType::PlayAreaCenter: return area.Center();
    case TargetPointType::Random_Vector2: return AnyOf(level.pointing_positions);
    case TargetPointType::Target: {
      const Actors found = FindActors(skill, beatup_target);
      // With nobody to aim at, the skill goes to the middle of the play area instead of being left
      // without a point.
      return found.empty() ? area.Center() : Vec2(found.front()->Position());
    }
    case TargetPointType::Random_Pivot: return Vec2(fight.GetPlayAreaPosOfPivot(AnyOf(level.pointing_pivots)));
  }
  return {};
}

SkillTargetInfo InfoOf(const fight_skill& skill, const Actors& found) {
  return found.empty() ? SkillTargetInfo::EMPTY : SkillTargetInfo(&skill, found);
}

}  // namespace TargetSearchHelper
}  // namespace

const SkillTargetInfo SkillTargetInfo::EMPTY;

SkillTargetInfo::SkillTargetInfo(const fight_skill* skill, const Actors& targets)
    : skill(skill), _targets(targets.begin(), targets.end()) {}

SkillTargetInfo::SkillTargetInfo(const fight_skill* skill, std::span<const Vec2> targets) : skill(skill) {
  for (const Vec2 point : targets) _target_positions.emplace_back(point, 0);
}

TargetType SkillTargetInfo::target_type() const {
  // An info without a skill, such as EMPTY, counts as aimed at actors. It therefore reports every
  // target dead and gives direction 0.
  return skill ? skill->skill_data->skill_cast_target_type : TargetType::Actor;
}

Actors SkillTargetInfo::targets() const {
  // The stored list itself is pruned, although the method is const, so a target once found invalid
  // does not come back.
  std::erase_if(_targets, [](const auto& target) { return fight_actor::IsInvalid(target.Get()); });
  return Actors(_targets);
}

// A point cannot die, so a skill aimed at one never reports its targets as lost.
bool SkillTargetInfo::isEveryTargetDead() const { return target_type() != TargetType::Point && targets().empty(); }

int SkillTargetInfo::skill_cast_direction() const {
  if (target_type() == TargetType::Point)
    return _target_positions.empty() ? 0 : TargetSearchHelper::SideOf(*skill->caster, _target_positions.front().x);
  // Only the first target still valid decides the side, so the answer may change when that one
  // dies.
  const Actors actors = targets();
  return actors.empty() ? 0 : TargetSearchHelper::SideOf(*skill->caster, actors.front()->Position().x);
}

SkillTargetInfo fight_skill::SearchTargets(fight_actor_animate* beatup_target) const {
  using namespace TargetSearchHelper;
  // The 0 is only a filler, since the overload below puts in the depth of the play area.
  if (AimsAtPoint(*this)) return SearchTargets(Vec3(ChoosePoint(*this, beatup_target), 0));
  return InfoOf(*this, FindActors(*this, beatup_target));
}

SkillTargetInfo fight_skill::SearchTargets(Vec3 search_from) const {
  using namespace TargetSearchHelper;
  // For a skill aimed at a point search_from is itself the target; for the others it is merely
  // where the search starts.
  if (AimsAtPoint(*this)) return {this, Vec3(search_from.x, search_from.y, fight_manager::ins->play_area_z())};
  return InfoOf(*this, FindActors(*this, nullptr, search_from));
}

bool fight_skill::FindsTargets(fight_actor_animate* beatup_target) const {
  using namespace TargetSearchHelper;
  // A point can always be found, so only skills aimed at actors need the search.
  return AimsAtPoint(*this) || !FindActors(*this, beatup_target).empty();
}

SkillTargetInfo fight_skill::GetTargetInfo(fight_actor_animate* beatup_target) const {
  if (skillType() != SkillType::Active) return SearchTargets(beatup_target);
  const auto* aiming = dynamic_cast<const IActiveSkillCaster*>(caster.Get());
  // An active skill that is not cast by a click goes by the position its caster is aiming at.
  // Other active skills search from where the caster stands, and beatup_target plays no part in
  // either.
  if (aiming && !skill_data->parent->isClickableSkill) return SearchTargets(aiming->ActiveSkillTargetPos);
  return SearchTargets(nullptr);
}

SkillTargetInfo fight_skill::GetTargetInfoFromSnapshotConfig(const TargetSearchConfig& config) const {
  return GetTargetInfo(config.beatup_target);
}

void fight_skill::SearchTargetAndSave() {
  // Without a snapshot there is nowhere to keep the result, so no search is made.
  if (snapshot* taken = GetLastTakenSnapshot())
    taken->SaveTargetInfo(GetTargetInfoFromSnapshotConfig(targetSearchConfig));
}

void fight_skill::LookSkillTarget() {
  const snapshot* taken = GetLastTakenSnapshot();
  // Reads what SearchTargetAndSave stored, so that must have run first. With 0, for no snapshot or
  // no target left, the caster keeps its facing.
  const int side = taken ? taken->runtime.targetInfo.skill_cast_direction() : 0;
  if (side != 0) caster->SetDirection(side);
}
