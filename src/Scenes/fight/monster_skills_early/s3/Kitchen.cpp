#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"

// The mallet comes down. Nobody gets past it, and nobody survives under it; whoever has room is swept out of its way by
// the action before this one.
class fight_actorcomp_control_skill_monster_s3_hammer_instantkill : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, areaField);

 private:
  static constexpr float kPast = 0.01f;

  Routine Play() override {
    const float x = X(caster());
    for (auto* hero : fight_manager::ins->actors->GetAllHeroesAlive()) {
      if (X(hero) > x + kPast) Kill(hero, false);
    }
    for (auto* hero : HeroesIn(Column(x, Stat(areaField)))) Kill(hero, false);
    co_return;
  }

  SkillStatField areaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_hammer_instantkill);
