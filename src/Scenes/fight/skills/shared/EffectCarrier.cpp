#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/warnings/SecondsToBlow.h"

// Lets a skill's table show an effect where a subaction puts it, facing as the caster does: for a duration and moving
// with this object, or, without one, until the effect is over by itself. The sign of a blow can also stay until that
// falls.
class fight_actorcomp_control_skill_shared_effect : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, fxPrefab, durationField, widthField, untilBlow);

 private:
  Routine Play() override {
    StepAlways();
    EndIfCalledOff();
    const float width = Stat(widthField);
    float duration = Stat(durationField);
    if (duration <= 0 && untilBlow) duration = SecondsToBlow(*subaction_from);
    FxOptions options{.direction = caster()->direction_x(), .follow = duration > 0 ? &GetNode() : nullptr};
    if (width > 0) options.width = width;
    Held effect = Fx(fxPrefab, Position(), options);
    if (duration > 0) {
      co_await Delay(duration);
    } else {
      effect.LetGo();
    }
  }

  const Template* fxPrefab = nullptr;
  SkillStatField durationField, widthField;
  bool untilBlow = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_effect);
