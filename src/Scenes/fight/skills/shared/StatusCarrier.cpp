/*
 * Works out a status effect when the skill starts, waits out an optional delay, and then gives the
 * effect to the skill's targets.
 */
#include "Scenes/fight/skills/kit/Kit.h"

// Gives one status effect to all targets of its skill, at once or after a delay.
class fight_actorcomp_control_skill_shared_statuseffect : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, cancelIfCasterDeadOrStunned, delayField, statusEffectData, playFx);

 private:
  Routine Play() override {
    StepAlways();
    // Taken before the wait, so the effect is built from the stats at the start, while the targets
    // are read when the delay is over.
    const StatusEffectRuntime statusEffectRuntime = statusEffectData.GetRuntime(skillStat());
    if (const float delay = Stat(delayField); delay != 0) {
      if (cancelIfCasterDeadOrStunned && Caster<fight_actor_animate>())
        EndWhen([this] { return CasterIs(Dead | Stunned); });
      KervoTimer delayTimer(delay);
      // The timer is tested after counting, so a nonzero delay takes at least one frame.
      do {
        co_await NextFrame();
        delayTimer.Count(Step());
      } while (!delayTimer.Finished());
    }
    ApplyStatusEffect(statusEffectRuntime);
  }

  void ApplyStatusEffect(const StatusEffectRuntime& runtime) {
    for (auto* target : target_actors()) Give(target, runtime, playFx);
  }

  bool cancelIfCasterDeadOrStunned = false;
  SkillStatField delayField;
  StatusEffectData statusEffectData;
  bool playFx = true;
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_statuseffect);
