#include "Scenes/fight/actors/s3/Dough.h"

#include "Scenes/fight/skills/families/Hop.h"
#include "Scenes/fight/skills/kit/Kit.h"

class fight_actorcomp_control_skill_monster_s3_dough_default_000 : public Hop {
 public:
  FIELDS(Hop, warnDurationField);

 private:
  Routine Play() override {
    const auto dough = Caster<fight_actor_animate_character_monster_s3_dough>();
    if (dough) co_await Leap(*dough, dough->ObtainJumpToDirection(), Stat(warnDurationField));
  }

  SkillStatField warnDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_dough_default_000);
