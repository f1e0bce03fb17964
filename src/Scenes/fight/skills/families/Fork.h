#pragma once

#include "Scenes/fight/skills/kit/ScriptedSkill.h"

// Keeps a boss's fork on the spot where its target stood, however the boss moves, until the skill ends.
class ForkAim : public ScriptedSkill {
 public:
  static void Describe(Class<ForkAim>& c);

 protected:
  // The target of the caster's fork constraint.
  virtual engine::Bone& Fork() const = 0;
  // Once, for the warning.
  virtual void OnAimed(Vec3 folkfall_targetpos_world) = 0;

 private:
  Routine Play() final;
};

// The boss dashes towards where its fork lies, strikes whom it runs into, and takes two steps back.
class ForkDash : public fight_actorcomp_control_skill {
 public:
  static void Describe(Class<ForkDash>& c);
  // The ground that a dash of that signed length covers.
  static Rect Strip(float fromX, float moveDist);

  void OnEnabled() override { Run(Dash()); }

 protected:
  virtual engine::Bone& Fork() const = 0;
  // Signed.
  virtual float GetMoveDist(Vec3 folkfall_target_pos) const = 0;
  virtual Rect GetSweepHitbox(Vec3 folkfall_target_pos) const;
  // For its effects.
  virtual void OnSetOff(const Rect& hitbox) = 0;
  virtual void Strike(fight_actor_animate* hero, float direction) { Hit(hero); }

 private:
  Routine Dash();
};
