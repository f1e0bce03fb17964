// The Stockpot's only attack: a bubble of broth for each hero.

#include "Scenes/fight/skills/families/FanLauncher.h"
#include "Scenes/fight/skills/families/GuidedShot.h"
#include "Scenes/fight/skills/kit/Kit.h"

class fight_actorcomp_control_skill_daily_000_default_projectilelauncher : public FanLauncher {
 public:
  FIELDS(FanLauncher);

 private:
  std::string_view uniqueSkillName() const override { return "daily_000_spawnprojectile"; }
};
REGISTER_CLASS(fight_actorcomp_control_skill_daily_000_default_projectilelauncher);

SAME_SKILL(fight_actorcomp_control_skill_daily_000_default_projectile, GuidedShot);
