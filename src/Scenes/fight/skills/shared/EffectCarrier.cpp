#include "Presentation/Display/FollowObject.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/warnings/Signs.h"

// Lets a skill's table show an effect where a subaction puts it, facing as the caster does: for a duration and moving
// with this object, or, without one, until the effect is over by itself. The sign of a blow can also stay until that
// falls, and another hang on the health bar of the one it warns.
class fight_actorcomp_control_skill_shared_effect : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(fxPrefab), OPTIONAL(fxOnBar), durationField, widthField, untilBlow);

 private:
  Routine Play() override {
    StepAlways();
    EndIfCalledOff();
    const float width = Stat(widthField), own = Stat(durationField);
    const float duration = own > 0 || untilBlow ? UntilBlow(own) : 0;
    const std::optional<Question> asks = Signs::QuestionOf(fxPrefab ? fxPrefab : fxOnBar);
    if (asks || fxOnBar) co_await NextFrame();  // whom it follows is known once it has been spawned
    fight_actor_animate* warned = Warned();
    fight_actor* above = asks == Question::Stun ? caster() : warned;
    if (asks && !Signs::CanAnswer(*asks, above)) co_return;
    const auto note = [&](const Held& shown) {
      if (asks && shown) Signs::Get().Add(*asks, shown.Get()->GetNode(), *actor, above);
    };
    FxOptions options{.direction = caster()->direction_x(), .follow = duration > 0 ? &GetNode() : nullptr};
    if (width > 0) options.width = width;
    Held effect = Fx(fxPrefab, GetNode().WorldPosition(), options), sign;
    note(effect);
    if (duration <= 0) {
      effect.LetGo();
      co_return;
    }
    if (fxOnBar && warned) sign = HangOnBar(fxOnBar, *warned);
    note(sign);
    co_await Delay(duration);
  }

  fight_actor_animate* Warned() const {
    const auto* follower = GetNode().Get<FollowObject>();
    const Node* slot = follower ? follower->object_to_follow() : nullptr;
    return slot ? slot->GetAbove<fight_actor_animate>() : nullptr;
  }

  const Template *fxPrefab = nullptr, *fxOnBar = nullptr;
  SkillStatField durationField, widthField;
  bool untilBlow = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_effect);
