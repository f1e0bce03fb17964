/*
 * Keeps a monster attacking while it travels: the base class moves it, and each update then casts
 * the default skill whenever that is ready, with no target given.
 */
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/control/trees/BouncingControl.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

// Slides to and fro through one hero, and smears whoever it touches without stopping for it.
class fight_actorcomp_control_animate_monster_maze_slime : public BouncingControl {
 public:
  FIELDS(BouncingControl);

  fight_actorcomp_control_animate_monster_maze_slime() : BouncingControl(Choice::Random) {}

  void OnUpdate(float deltaTime) override {
    BouncingControl::OnUpdate(deltaTime);
    if (!Playing() || actor->isDead || Is(status::Sleep) || Is(status::Awake)) return;
    // The cast goes straight to the skill component and not through PlayStatus, so no change of
    // status is asked for here.
    if (actor->skill->CanCastSkill(SkillType::Default, nullptr)) actor->skill->CastSkill(SkillType::Default, nullptr);
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_monster_maze_slime);
