#pragma once

#include "Scenes/fight/skills/kit/ScriptedSkill.h"

// Hangs high above one column of the floor, falls, and bursts on the ground. The column is warned of from
// `warnAreaStartDelay` until the blow. Its template extends bases/flying.
class FallingMissile : public ScriptedSkill {
 public:
  static void Describe(Class<FallingMissile>& c);

 protected:
  struct Fall {
    float wait, time;
  };

  virtual Fall Times() const { return {Stat(fallWaitTimeField), Stat(fallTimeField)}; }
  virtual void Explode(Rect column);

  SkillStatField fallWaitTimeField, fallTimeField, explodeAreaField;
  float warnAreaStartDelay = 0;
  const Template* explodeFxPrefab = nullptr;
  const engine::SoundClip *fallSfx = nullptr, *explodeSfx = nullptr;  // the first one ends with the blow

 private:
  Routine Play() final;
  Routine WarnLater(Rect column, float seconds);
  Routine Whistle(float seconds);
};
