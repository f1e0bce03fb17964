#include "Scenes/fight/actors/s3/Marshmallow.h"

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Collections/Extensions.h"

using Marshmallow = fight_actor_inanimate_s3_marshmallow;

static void DrawIn(const Marshmallow& marshmallow, fight_actor_animate* hero, float pullTime) {
  KnockBack(hero, X(&marshmallow) - X(hero), pullTime);
}

// Reaches for a hero whom no other one has caught.
class fight_actorcomp_control_skill_object_s3_marshmallow_auto_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, followTargetAfter, grabTargetAfter, pullTargetAfter, pullTime);

 private:
  Routine Play() override {
    const auto marshmallow = Caster<Marshmallow>();
    const Use<fight_actor_animate> currentTarget = FreeHero();
    EndOnCancel();
    // Whatever ends it before the pull also ends the cast.
    EndWhen([=] {
      if (marshmallow && !IsGone(currentTarget)) return false;
      if (!marshmallow) return true;
      marshmallow->LetGo();
      marshmallow->skill->CancelSkill(false);
      return true;
    });
    if (currentTarget) marshmallow->Catch(currentTarget);

    co_await Delay(followTargetAfter);
    Node* const body = currentTarget->GetSlot(SlotType::Slot_Body);
    marshmallow->SetTargetBoneFollowObject(body);
    co_await NextFrame();
    co_await Delay(grabTargetAfter - followTargetAfter);
    KervoAnimationHelper& figure = *marshmallow->animation_helper();
    figure.SetAnimation("Blend_Target_Catch", {.track = 1});
    marshmallow->SetTargetBoneFollowObject(body);
    co_await NextFrame();
    co_await Delay(pullTargetAfter - grabTargetAfter);
    DrawIn(*marshmallow, currentTarget, pullTime);
    figure.SetAnimation("Blend_Target_Pull", {.track = 1, .loop = true, .then = "Blend_Target_Loop"});
  }

  static fight_actor_animate* FreeHero() {
    Actors heroes = MainHeroesAlive();
    heroes.erase_if([](const auto* hero) { return !Marshmallow::IsFree(hero); });
    return Extensions_IList::SelectRandom(heroes);
  }

  float followTargetAfter = 0.43333334f, grabTargetAfter = 0.8333333f, pullTargetAfter = 1.5f, pullTime = 0.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_marshmallow_auto_000);

class fight_actorcomp_control_skill_object_s3_marshmallow_auto_001 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, pullTime);

 private:
  Routine Play() override {
    const auto marshmallow = Caster<Marshmallow>();
    fight_actor_animate* caught = marshmallow ? marshmallow->Caught() : nullptr;
    if (IsGone(caught)) co_return;
    KervoAnimationHelper& figure = *marshmallow->animation_helper();
    figure.SetAnimation("Blend_Target_Pull", {.track = 1, .then = "Blend_Target_Loop"});
    DrawIn(*marshmallow, caught, pullTime);
  }

  float pullTime = 0.33333334f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_marshmallow_auto_001);
