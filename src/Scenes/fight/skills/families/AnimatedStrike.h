#pragma once

#include <optional>

#include "Scenes/fight/skills/kit/ScriptedSkill.h"

// Something that comes down on one column. Its own figure plays "All", and after a delay the heroes below are hit once.
// It ends with that animation, so the delay must be the shorter of the two. Without one, it ends with the hit.
class AnimatedStrike : public ScriptedSkill {
 public:
  static void Describe(Class<AnimatedStrike>& c);

 protected:
  // Where its first target stands. With none, the strike is called off.
  virtual std::optional<Vec3> SpawnCenter() const;
  virtual float StrikeWidth() const { return Stat(areaField); }
  virtual void Announce(Rect column) { Warn(column, Stat(warnDurationField), Tie::Self); }
  virtual void Strike(Rect column);

  SkillStatField areaField, delayField, warnDurationField;

 private:
  Routine Play() final;
};
