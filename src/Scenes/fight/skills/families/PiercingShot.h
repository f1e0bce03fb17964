#pragma once

#include "Scenes/fight/skills/kit/Locals.h"
#include "Scenes/fight/skills/shared/Projectile.h"

// A straight shot that flies on through whom it touches, and touches each only once. Its target takes the full hit;
// so many of all that it touches, the target among them, take a piercing hit.
class PiercingShot : public fight_actorcomp_control_skill_shared_projectile {
 public:
  static void Describe(Class<PiercingShot>& c);

  void Initialize(fight_actor* actor) override;

 protected:
  struct Pierced {
    Once collidedActors;
    int penetrateCount = 0;
    bool reachedTarget = false;
  };

  // Of the raw damage. At 0 it does not pierce, and minds only its target while that is valid.
  virtual float penetrateDamageRate() const = 0;
  virtual float penetrateTargetMaxCounts() const = 0;
  // Asked after each touch.
  virtual bool IsSpent() const;

  bool shouldPenetrate() const { return penetrateDamageRate() > 0; }
  bool penetrateMaxCountReached() const { return penetrateTargetMaxCounts() <= pierced.penetrateCount; }

  bool CollisionCheck() override;
  void OnCollideActor(fight_actor_animate* collidedActor) override;

  Pierced pierced;

 private:
  fight_actor_animate* FirstTouched() const;
};
