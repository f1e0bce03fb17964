/*
 * Keeps one table from condition ids to checkers and finds the checker that a skill level asks
 * for. Each CAST_CONDITION makes a static checker whose constructor enters its own address under
 * every id it is given, and a checker found later answers through CanCastSkill. Entries are never
 * taken out, so a checker has to live as long as anybody may look it up. The conditions declared
 * at the end register themselves in the same way.
 */
#include "Scenes/fight/skills/fight_skill_castcondition.h"

#include <unordered_map>

#include "Data/Skills/SkillTable.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"

namespace {

auto& conditionCheckerDict() {
  // Built on first use. Checkers are static objects spread over several source files, whose order
  // of construction is not fixed, so a plain global map could still be unbuilt when the first of
  // them registers.
  static std::unordered_map<std::string_view, const CastConditionChecker*> checkers;
  return checkers;
}

}  // namespace

CastConditionChecker::CastConditionChecker(Rule rule, std::initializer_list<std::string_view> ids)
    : rule(std::move(rule)) {
  for (const std::string_view id : ids) {
    // emplace leaves an existing entry alone, so for a repeated id the first checker stays in
    // force and the later one is only logged.
    if (!conditionCheckerDict().emplace(id, this).second) LogError("The cast condition ", id, " is declared twice");
  }
}

const CastConditionChecker* fight_skill_castcondition::GetConditionChecker(std::string_view conditionID) {
  const auto found = conditionCheckerDict().find(conditionID);
  return found == conditionCheckerDict().end() ? nullptr : found->second;
}

const CastConditionChecker* fight_skill_castcondition::RequireConditionChecker(const data_skill_element& level) {
  const SkillCastConditionData& condition = level.castConditionData;
  // The id is read for Manual conditions only; with another type it is ignored, even if filled in.
  if (condition.cast_condition != CastConditionType::Manual) return nullptr;
  const checker* found = GetConditionChecker(condition.cast_condition_id);
  if (!found) LogError(level.parent->name, ": there is no cast condition \"", condition.cast_condition_id, "\"");
  return found;
}

fight_actor* fight_skill_castcondition::FirstBoss() { return fight_manager::ins->actors->Get_firstBoss(); }

// The conditions that belong to no single encounter.

CAST_CONDITION(OfCaster<fight_actor_inanimate_spirit>([](auto& spirit) { return !spirit.DefaultPassiveSkillCasted; }),
               "spirit_earth_default_000", "spirit_fire_default_000", "spirit_ice_default_000");

CAST_CONDITION(OfCaster<fight_actor_inanimate_worldeffect_maze_castonce>([](auto& one) { return !one.skillCasted; }),
               "worldeffect_maze_003_default_000", "worldeffect_maze_005_default_000",
               "worldeffect_maze_007_default_000", "worldeffect_maze_008_default_000");

// Those who attack by leaping.
CAST_CONDITION(OfCaster<fight_actor_animate>([](auto& leaper) { return !leaper.isEntangled; }),
               "monster_weapon_pudding_default_000", "monster_weapon_puddingA_default_000",
               "monster_weapon_puddingB_default_000", "monster_maze_jumpcrab_default_000",
               "monster_s3_dough_default_000", "monster_s3_doughBig_default_000", "monster_s3_doughSmall_default_000",
               "monster_s3_boss006doughBig_default_000", "monster_s3_boss006doughSmall_default_000");

CAST_CONDITION(Constant(false), "monster_maze_earthboss_auto_002");
CAST_CONDITION(Constant(true), "monster_s3_005hammerA_default_000");
