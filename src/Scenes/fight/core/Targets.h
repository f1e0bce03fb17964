#pragma once

#include "Scenes/fight/core/FightTypes.h"

struct SkillTargetConditionRuntime;

// Whom a skill's target condition picks. Nobody, when it names no row of layers or a place rather than actors.
namespace fight_utils_targetsearcher {

Actors search_target(fight_actor* searcher, const SkillTargetConditionRuntime& target_condition);
Actors search_target(fight_actor* searcher, Vec3 search_from, const SkillTargetConditionRuntime& target_condition);

}  // namespace fight_utils_targetsearcher

// The glow of skin and health bar: under a skill that is being aimed, or on whom a hero was sent to attack.
namespace fight_utils {

enum class FightTargetMode { SkillTarget, TappedTarget };

// Does nothing for none, or for an actor without a skin.
void SetGlow(fight_actor_animate* mark_target, FightTargetMode targetMode, bool isTarget);

inline void Mark_SkillTarget_Character(fight_actor_animate* actor) {
  SetGlow(actor, FightTargetMode::SkillTarget, true);
}
inline void UnMark_SkillTarget_Character(fight_actor_animate* actor) {
  SetGlow(actor, FightTargetMode::SkillTarget, false);
}
inline void Mark_TappedTarget_Character(fight_actor_animate* actor) {
  SetGlow(actor, FightTargetMode::TappedTarget, true);
}
inline void UnMark_TappedTarget_Character(fight_actor_animate* actor) {
  SetGlow(actor, FightTargetMode::TappedTarget, false);
}

// For any list of pointers or Uses.
void Mark_SkillTarget_Characters(const auto& actors) {
  for (fight_actor_animate* actor : actors) Mark_SkillTarget_Character(actor);
}
void UnMark_SkillTarget_Characters(const auto& actors) {
  for (fight_actor_animate* actor : actors) UnMark_SkillTarget_Character(actor);
}
void Mark_TappedTarget_Characters(const auto& actors) {
  for (fight_actor_animate* actor : actors) Mark_TappedTarget_Character(actor);
}
void UnMark_TappedTarget_Characters(const auto& actors) {
  for (fight_actor_animate* actor : actors) UnMark_TappedTarget_Character(actor);
}

}  // namespace fight_utils
