#pragma once

#include <string>
#include <vector>

#include "Scenes/fight/actors/Characters.h"

// Those of the stages "001" to "009" whose bones their skill objects aim.

namespace engine {
struct Constraint;
}

// The crab that carries a lemon to boss 002.
class fight_actor_animate_character_monster_002_bossCrab : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_002_bossCrab>& c);

  void Initialize(const Value& value) override;
  Vec3 bombWorldPos() const;

  engine::Constraint* bombIKTarget = nullptr;

 private:
  std::string BombIKTargetName = "bomb_target";
};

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

// The oven, whose mitts reach anywhere on the floor.
class fight_actor_animate_character_monster_009_boss : public fight_actor_animate_character_monster_boss {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_009_boss>& c);

  void Initialize(const Value& value) override;
  Vec3 leftHandWorldPos() const;
  Vec3 rightHandWorldPos() const;
  void PlaceLeftHand(Vec3 worldPos);
  void PlaceRightHand(Vec3 worldPos);

  engine::Constraint *leftHandIKTarget = nullptr, *rightHandIKTarget = nullptr;

 private:
  std::string RightHandIKTargetName = "hand_r_IK", LeftHandIKTargetName = "hand_l_IK";
};

// Not of these stages: the small minion of the fourth season's last boss, which goes off near its target.
class fight_actor_animate_character_monster_boss006MinionSmall : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_boss006MinionSmall>& c);

  // Along x.
  float explodeDetectRange() const { return explodeDetectRangeField.GetValue(this); }

 private:
  RankInfoField explodeDetectRangeField;
};
