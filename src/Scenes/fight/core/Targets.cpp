/*
 * Turns a skill's target condition into a list of actors, and switches the marks on an actor that
 * is being targeted. A search first settles the two cases that need no searcher, the actor itself
 * and a missing layer row. It then works out which team is meant, packs everything into one
 * TargetSearch and lets the condition type choose the query. Marking is separate from searching
 * and goes to the skin and the health bar.
 */
#include "Scenes/fight/core/Targets.h"

#include "Data/Skills/Layers.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/SkillStat.h"

namespace {

// One condition, put to the actor searcher for either team.
struct TargetSearch {
  Actors search_closest_targets() const {
    if (forHeroes) return all.Find_Closest_Heroes(from, row.GetHeroPriorities(), options, count);
    return all.Find_Closest_Monsters(from, row.GetMonsterPriorities(), options, count);
  }
  Actors search_furthest_targets() const {
    if (forHeroes) return all.Find_Furthest_Heroes(from, row.GetHeroPriorities(), options, count);
    return all.Find_Furthest_Monsters(from, row.GetMonsterPriorities(), options, count);
  }
  // Position and range play no part here: only priorities, options and count reach the searcher.
  Actors search_random_targets() const {
    if (forHeroes) return all.Find_Random_Heroes(row.GetHeroPriorities(), options, count);
    return all.Find_Random_Monsters(row.GetMonsterPriorities(), options, count);
  }
  Actors search_insiderange_targets() const {
    if (forHeroes) return all.Find_InsideRange_Heroes(from, range, row.GetHeroPriorities(), options, count);
    return all.Find_InsideRange_Monsters(from, range, row.GetMonsterPriorities(), options, count);
  }
  Actors search_inside_x_edge_targets() const {
    if (forHeroes) return all.Find_Inside_X_Edge_Heroes(from, range, row.GetHeroPriorities(), options, count);
    return all.Find_Inside_X_Edge_Monsters(from, range, row.GetMonsterPriorities(), options, count);
  }
  Actors search_outsiderange_targets() const {
    if (forHeroes) return all.Find_OutsideRange_Heroes(from, range, row.GetHeroPriorities(), options, count);
    return all.Find_OutsideRange_Monsters(from, range, row.GetMonsterPriorities(), options, count);
  }
  // This one passes the searching actor instead of `from`, so a separate starting point given to
  // search_target has no effect on it.
  Actors search_insiderange_front_targets() const {
    if (forHeroes) return all.Find_InsideRangeFront_Heroes(searcher, range, row.GetHeroPriorities(), options, count);
    return all.Find_InsideRangeFront_Monsters(searcher, range, row.GetMonsterPriorities(), options, count);
  }

  // Both references are borrowed, so a TargetSearch must not outlive the search_target call that
  // builds it.
  fight_manager_util_actorsearcher& all;
  const data_skill_targetLayerInfo_element& row;
  const fight_actor* searcher;
  bool forHeroes;
  Vec2 from;
  float range;
  ActorSearchOptions options;
  int count;
};

}  // namespace

namespace fight_utils_targetsearcher {

// The searcher is dereferenced at once, so it must not be null, not even for a condition that
// picks the searcher itself.
Actors search_target(fight_actor* searcher, const SkillTargetConditionRuntime& target_condition) {
  return search_target(searcher, searcher->Position(), target_condition);
}

Actors search_target(fight_actor* searcher, Vec3 search_from, const SkillTargetConditionRuntime& target_condition) {
  // Comes before the row lookup, so a condition on oneself works without a layer row.
  if (target_condition.target_condition == TargetConditionType::self) {
    // A searcher of another actor kind gives an empty list rather than a list holding null.
    auto* animate = dynamic_cast<fight_actor_animate*>(searcher);
    return animate ? Actors{animate} : Actors{};
  }
  const data_skill_targetLayerInfo_element* row = target_condition.targetLayerInfo();
  if (!row) return {};

  // Teams are relative to the searcher: with `target_teammates` set, a monster's skill looks among
  // monsters, and without it among its opponents.
  const fight_actor::Team team = target_condition.target_teammates ? searcher->GetTeam() : searcher->GetOpponentTeam();
  // Any team other than Hero leads to the monster queries and monster priorities. The starting
  // point is narrowed to two dimensions here.
  const TargetSearch search{.all = *fight_manager::ins->actorSearcher,
                            .row = *row,
                            .searcher = searcher,
                            .forHeroes = team == fight_actor::Team::Hero,
                            .from = search_from,
                            .range = target_condition.distance,
                            .options = {.ignoreZeroWeightTarget = target_condition.ignoreZeroWeightTarget},
                            .count = target_condition.target_counts};
  switch (target_condition.target_condition) {
    case TargetConditionType::closest: return search.search_closest_targets();
    case TargetConditionType::furthest: return search.search_furthest_targets();
    case TargetConditionType::random: return search.search_random_targets();
    case TargetConditionType::inside_range: return search.search_insiderange_targets();
    case TargetConditionType::inside_x_edge_distance: return search.search_inside_x_edge_targets();
    case TargetConditionType::outside_range: return search.search_outsiderange_targets();
    case TargetConditionType::inside_range_front: return search.search_insiderange_front_targets();
    default: return {};
  }
}

}  // namespace fight_utils_targetsearcher

void fight_utils::SetGlow(fight_actor_animate* mark_target, FightTargetMode targetMode, bool isTarget) {
  // Without a skin object the health bar stays unmarked too, and the skin manager is not touched.
  if (!mark_target || !mark_target->skinObj()) return;
  skin_prefab* skin = mark_target->skinManager()->skin_prefab();
  fight_healthbar* bar = mark_target->healthbar;
  if (targetMode == FightTargetMode::SkillTarget) {
    if (skin) skin->glow.Fight_SkillTarget(isTarget);
    if (bar) bar->OnActiveSkillTargeted(isTarget);
  } else {
    // An actor whose skin manager has `reddensAsTarget` off gets false here even while it is
    // targeted; its health bar still shows the warning.
    if (skin) skin->glow.Fight_AttackTarget(isTarget && mark_target->skinManager()->reddensAsTarget);
    if (bar) bar->OnWarnTargeted(isTarget);
  }
}
