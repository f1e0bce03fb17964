#include "Scenes/fight/skills/kit/Kit.h"

// Lets a skill's table show an effect where a subaction puts it, facing as the caster does: for a duration and moving
// with this object, or, without one, until the effect is over by itself.
class fight_actorcomp_control_skill_shared_effect : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, fxPrefab, durationField, widthField);

 private:
  Routine Play() override {
    StepAlways();
    EndIfCalledOff();
    const float duration = Stat(durationField), width = Stat(widthField);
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
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_effect);
