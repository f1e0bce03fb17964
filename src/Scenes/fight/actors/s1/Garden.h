#pragma once

#include <string>
#include <vector>

#include "Scenes/fight/actors/Characters.h"

namespace engine {
struct Constraint;
}

// The duellist, who keeps his eyes on the hero whom he is after.
class fight_actor_animate_character_monster_006_boss : public fight_actor_animate_character_monster_boss {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_006_boss>& c);

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;
  void BeginFollowIKTarget(fight_actor_animate* target) { ikFollowTarget = target; }
  // Otherwise his head eases back.
  void StopFollowIKTarget(bool resetImmediate);

  Use<fight_actor_animate> ikFollowTarget;

 private:
  void Update_Playing() override;
  void Update_FightDone() override;
  void UpdateIK();
  void FollowIKTarget();
  Routine IKResetCoroutine();

  std::string IKLookTargetName = "target";
  engine::Constraint* ikTarget = nullptr;
  Vec2 initialIKTargetPos{};
  Vec2 lookingAt{};  // the skeleton forgets it when a skill ends, just as the way back begins
  RoutineHandle ikResetCoroutine;
};

// Leans towards its target, and spits that way.
class fight_actor_animate_character_monster_006_plant : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_006_plant>& c);

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;
  void BeginFollowIKTarget(fight_actor_animate* target) { ikFollowTarget = target; }
  void StopFollowIKTarget() { ikFollowTarget = {}; }
  Vec3 projectileShotDirection() const;

  Use<fight_actor_animate> ikFollowTarget;

 private:
  void OnEnabled(bool initialized) override;
  void OnDisabled(bool initialized) override;
  void Update_Playing() override;
  void Update_FightDone() override;
  void OnAnimationComplete(const std::string& animName);
  void initIKConstraints();
  void UpdateIK();
  void FollowIKTarget();

  std::vector<std::string> IKLookTargetNames;
  std::string headBoneName = "head";
  std::vector<engine::Constraint*> ikTargets;
  const engine::Bone* headBone = nullptr;
};
