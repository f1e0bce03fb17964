#include "Scenes/fight/core/Targets.h"

#include "Data/Skills/Layers.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/SkillStat.h"

namespace fight_utils_targetsearcher {

Actors search_target(fight_actor* searcher, const SkillTargetConditionRuntime& target_condition) {
  return search_target(searcher, searcher->Position(), target_condition);
}

Actors search_target(fight_actor* searcher, Vec3 search_from, const SkillTargetConditionRuntime& target_condition) {
  using enum TargetConditionType;
  if (target_condition.target_condition == self) {
    auto* animate = dynamic_cast<fight_actor_animate*>(searcher);
    return animate ? Actors{animate} : Actors{};
  }
  const data_skill_targetLayerInfo_element* row = target_condition.targetLayerInfo();
  if (!row) return {};

  const fight_actor::Team team = target_condition.target_teammates ? searcher->GetTeam() : searcher->GetOpponentTeam();
  const ActorSearchOptions options{.ignoreZeroWeightTarget = target_condition.ignoreZeroWeightTarget};
  const int count = target_condition.target_counts;
  const float range = target_condition.distance;
  const Vec2 from = search_from;
  const bool heroes = team == fight_actor::Team::Hero;
  const SearchLayers<HeroLayer> ours = row->GetHeroPriorities();
  const SearchLayers<MonsterLayer> theirs = row->GetMonsterPriorities();
  fight_manager_util_actorsearcher& all = *fight_manager::ins->actorSearcher;

  switch (target_condition.target_condition) {
    case closest:
      return heroes ? all.Find_Closest_Heroes(from, ours, options, count)
                    : all.Find_Closest_Monsters(from, theirs, options, count);
    case furthest:
      return heroes ? all.Find_Furthest_Heroes(from, ours, options, count)
                    : all.Find_Furthest_Monsters(from, theirs, options, count);
    case TargetConditionType::random:
      return heroes ? all.Find_Random_Heroes(ours, options, count) : all.Find_Random_Monsters(theirs, options, count);
    case inside_range:
      return heroes ? all.Find_InsideRange_Heroes(from, range, ours, options, count)
                    : all.Find_InsideRange_Monsters(from, range, theirs, options, count);
    case inside_x_edge_distance:
      return heroes ? all.Find_Inside_X_Edge_Heroes(from, range, ours, options, count)
                    : all.Find_Inside_X_Edge_Monsters(from, range, theirs, options, count);
    case outside_range:
      return heroes ? all.Find_OutsideRange_Heroes(from, range, ours, options, count)
                    : all.Find_OutsideRange_Monsters(from, range, theirs, options, count);
    case inside_range_front:
      return heroes ? all.Find_InsideRangeFront_Heroes(searcher, range, ours, options, count)
                    : all.Find_InsideRangeFront_Monsters(searcher, range, theirs, options, count);
    default: return {};
  }
}

}  // namespace fight_utils_targetsearcher

void fight_utils::SetGlow(fight_actor_animate* mark_target, FightTargetMode targetMode, bool isTarget) {
  if (!mark_target || !mark_target->skinObj()) return;
  skin_prefab* skin = mark_target->skinManager()->skin_prefab();
  fight_healthbar* bar = mark_target->healthbar;
  if (targetMode == FightTargetMode::SkillTarget) {
    if (skin) skin->glow.Fight_SkillTarget(isTarget);
    if (bar) bar->OnActiveSkillTargeted(isTarget);
  } else {
    if (skin) skin->glow.Fight_AttackTarget(isTarget);
    if (bar) bar->OnWarnTargeted(isTarget);
  }
}
