#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"

// It stands outside all groups, so nobody can strike it; it lasts as long as its template says.
class fight_actor_animate_character_object_s3_boss000warriorTotem : public fight_actor_animate_character_object {
 public:
  FIELDS(fight_actor_animate_character_object);

  void OnFightFinished(bool playerWin) override {
    fight_actor_animate_character_object::OnFightFinished(playerWin);
    if (playerWin) Suicide();
  }

 private:
  const Template* LoadHealthbarPrefab() const override { return nullptr; }
};
REGISTER_CLASS(fight_actor_animate_character_object_s3_boss000warriorTotem);

// The doctor never comes out himself: this is his loudspeaker, which is heard whenever he has somebody sent in.
class fight_actor_inanimate_s3_boss000doctor : public fight_actor_inanimate_character_object {
 public:
  FIELDS(fight_actor_inanimate_character_object);

  void Initialize(const Value& value) override {
    fight_actor_inanimate_character_object::Initialize(value);
    fight_manager::ins->onFightBegin.AddOnce(this, &fight_actor_inanimate_s3_boss000doctor::OnFightBegin);
    skill->A_OnSkillBegin.AddOnce(this, &fight_actor_inanimate_s3_boss000doctor::Call);
  }

 protected:
  void OnDisabled(bool initialized) override {
    fight_actor_inanimate_character_object::OnDisabled(initialized);
    if (!fight_manager::ins) return;
    fight_manager::ins->onFightBegin.Remove(this, &fight_actor_inanimate_s3_boss000doctor::OnFightBegin);
  }

 private:
  void OnFightBegin() { skill->CastSkill(skill->GetSkill("object_s3_boss000doctor_default_000"), nullptr, true); }
  void Call(fight_skill*) { animation_helper()->SetAnimation("Call", {.canTransitSelf = true, .then = "Idle_Fight"}); }
};
REGISTER_CLASS(fight_actor_inanimate_s3_boss000doctor);
