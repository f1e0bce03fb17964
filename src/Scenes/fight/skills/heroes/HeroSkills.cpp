/*
 * Gives hero skills a shared search for monsters, and a follow-up blow that an heirloom switches
 * on. The blow reads its rate, shows its effect, waits, and then hits whatever TargetMonstersIn
 * finds in front of the caster at that moment.
 */
#include "Scenes/fight/skills/heroes/HeroSkills.h"

#include "Data/Skills/Layers.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {
const GlobalStat meleeAdditionalDamageRate{"collection_s1_02_000.global.melee_additionalDamageRate"};
const GlobalStat meleeAdditionalDamageRange{"collection_s1_02_000.global.melee_additionalDamageRange"};
}  // namespace

Actors TargetMonstersIn(Rect area, const fight_skill& skill) {
  // The layers come from the snapshot that the skill took last. Without them the result is empty,
  // so callers simply hit nobody.
  const auto* layers = skill.GetLastTakenSnapshot()->data.targetConditionRuntime.targetLayerInfo();
  if (!layers) return {};
  return fight_manager::ins->actorSearcher->Find_InsideRect_Monsters(area, layers->GetMonsterPriorities());
}

// With an heirloom, a melee hero's blow goes on through everybody in front.
class fight_actorcomp_control_skill_hero_shared_melee_additionalDamage : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, damage_delay, damageFxPrefab);

 private:
  Routine Play() override {
    const float additional_damage_rate = meleeAdditionalDamageRate.Get();
    if (additional_damage_rate <= 0) co_return;
    Fx(damageFxPrefab, caster()->Position(), {.direction = caster()->direction_x()});
    co_await Delay(damage_delay);

    // Read after the delay, as are the caster's place and direction, so a caster who has moved or
    // turned strikes from where it is now.
    const float additional_damage_range = meleeAdditionalDamageRange.Get();
    // Shifts the column by half its width the way the caster faces: at X 10 with range 4,
    // direction 1 gives 12 and direction -1 gives 8, each 4 wide.
    const Rect damage_hitbox =
        Column(X(caster()) + additional_damage_range / 2 * caster()->direction_x(), additional_damage_range);
    for (auto* monster : TargetMonstersIn(damage_hitbox, Skill()))
      Hit(monster, {.damage = RawDamage() * additional_damage_rate, .effect = false, .leech = false});
  }

  float damage_delay = 0;
  const Template* damageFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_shared_melee_additionalDamage);
