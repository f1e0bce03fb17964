#include "Presentation/Display/FollowObject.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/warnings/SecondsToBlow.h"

// Lets a skill's table show an effect where a subaction puts it, facing as the caster does: for a duration and moving
// with this object, or, without one, until the effect is over by itself. The sign of a blow can also stay until that
// falls, and hang on the bar of the one it warns: bars climb in a crowd.
class fight_actorcomp_control_skill_shared_effect : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, fxPrefab, durationField, widthField, untilBlow, onBar);

 private:
  Routine Play() override {
    StepAlways();
    EndIfCalledOff();
    const float width = Stat(widthField);
    float duration = Stat(durationField);
    if (duration <= 0 && untilBlow) duration = SecondsToBlow(*subaction_from);
    if (onBar) co_await NextFrame();  // whom it follows is known once it has been spawned
    Node& anchor = Anchor();
    FxOptions options{.direction = caster()->direction_x(), .follow = duration > 0 ? &anchor : nullptr};
    if (width > 0) options.width = width;
    Held effect = Fx(fxPrefab, anchor.WorldPosition(), options);
    if (duration > 0) {
      co_await Delay(duration);
    } else {
      effect.LetGo();
    }
  }

  Node& Anchor() {
    const auto* follower = onBar ? GetNode().Get<FollowObject>() : nullptr;
    const Node* slot = follower ? follower->object_to_follow() : nullptr;
    const auto* warned = slot ? slot->GetAbove<fight_actor_animate>() : nullptr;
    return warned && warned->healthbar ? warned->healthbar->GetNode() : GetNode();
  }

  const Template* fxPrefab = nullptr;
  SkillStatField durationField, widthField;
  bool untilBlow = false, onBar = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_effect);
