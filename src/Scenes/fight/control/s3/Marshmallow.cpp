/*
 * Chooses the idle and dying animations by whether something is caught at that moment, releases
 * the catch when dying begins, and goes on to Dead once a dying animation has completed.
 */
#include <algorithm>
#include <array>

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/s3/Marshmallow.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"

// Stands and dies in one way with a hero on its strand, and in another without.
class fight_actorcomp_control_inanimate_object_s3_marshmallow : public fight_actorcomp_control_BT {
 public:
  FIELDS(fight_actorcomp_control_BT);

  bool PlayIdle() override {
    return Enter({status::Idle_Fight, kLoop, {}, Sweet().Caught() ? "Idle_Catch" : "Idle_Fight"});
  }

  bool PlayDying() override {
    // Read once, before LetGo(), so that both choices below rest on the state from before the
    // release.
    const bool hasCaught = Sweet().Caught();
    // The closing blend is played on track 1 only if one of the three hold animations is still
    // playing there.
    if (hasCaught && IsHolding()) PlayOnce("Blend_Target_End", {.track = 1});
    Sweet().LetGo();
    return Enter({status::Dying, kOnce, {}, hasCaught ? "Dying_Catch" : "Dying_Fight"});
  }

  void OnDyingAnimationComplete(std::string_view anim_name) override {
    // The prefix covers Dying_Catch and Dying_Fight, while the end of Blend_Target_End does not
    // match.
    if (anim_name.starts_with("Dying")) PlayStatus(status::Dead);
  }

 private:
  fight_actor_inanimate_s3_marshmallow& Sweet() const {
    return dynamic_cast<fight_actor_inanimate_s3_marshmallow&>(*actor);
  }

  bool IsHolding() const {
    return std::ranges::any_of(std::array{"Blend_Target_Catch", "Blend_Target_Loop", "Blend_Target_Pull"},
                               [this](auto* held) { return actor->animation_helper()->IsPlayingAnimation(held, 1); });
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_marshmallow);
