#pragma once

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/Families.h"
#include "Scenes/fight/actors/s4/AimedBone.h"
#include "Scenes/fight/actors/s4/ShipTracks.h"

// Captain Skip eats, runs and leaves the washing-up. He stands in a gravy boat; his crew of dish dodgers is out of
// reach of the party, and goes down only by what he himself lets fall.

namespace engine {
class Skeleton;
}

// The boat has a track for each of its parts, and the captain in it is a figure of his own.
class fight_actorcomp_optional_s4_boss004AnimationController : public ShipTracks {
 public:
  static void Describe(Class<fight_actorcomp_optional_s4_boss004AnimationController>& c);

  void OnEnabled() override;
  void Update_Before_Start() override { AdvanceRider(); }
  void Update_Playing() override { AdvanceRider(); }
  void Update_FightDone() override { AdvanceRider(); }

  void PlaySleep() override;
  void PlayAwake() override;
  void PlayDefaultAttack();
  void PlayMissileShot();
  void PlayBombSpawn();
  void PlayDying() override;

  Ref<engine::Skeleton> cevicheAnimator;  // the captain, who is part of the boat's skin

 private:
  void PlayRider(std::string_view animation, std::string_view then);
  void AdvanceRider();
};

class fight_actor_animate_character_monster_s4_boss004 : public fight_actor_animate_character_monster_boss {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_s4_boss004>& c);

  void Initialize(const Value& value) override;

  // Turns the fork gun after somebody, until that one is gone.
  void BeginFollowIKTarget(fight_actor_animate* target) { ikFollowTarget = target; }
  void StopFollowIKTarget(bool resetImmediate);

  Ref<fight_actorcomp_optional_s4_boss004AnimationController> animationController;

 private:
  void OnEnabled(bool initialized) override;
  void Update_Playing() override;
  void Update_FightDone() override;

  AimedBone ikTarget;
  Use<fight_actor_animate> ikFollowTarget;
};

// A shaken bottle. Whoever strikes it pushes it about, and it goes up where it has come to lie.
class fight_actor_animate_character_monster_s4_boss004Bomb : public PhysicsBomb {
 public:
  struct BombInitData : InitializeData {
    BombInitData(float targetX, fight_actor* spawner) : InitializeData(spawner), targetX(targetX) {}

    float targetX;
  };

  static void Describe(Class<fight_actor_animate_character_monster_s4_boss004Bomb>& c);

 private:
  void CapVelocity() override {}
};

// A dish dodger. It counts hits instead of losing health, and only those of skills that have the number "minionDamage".
class fight_actor_animate_character_monster_s4_boss004Minion : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_s4_boss004Minion>& c);

  void Initialize(const Value& value) override;
  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                  const HitOption& hitOption) override;
  void OnHitDOT(fight_skill_subaction*, fight_actor*, const SkillDOTRuntime&) override {}

  int hitCountTotal() const { return static_cast<int>(hitCountTotalField.GetValue(this)); }
  float ShareOfHitsLeft() const;

  int hitCountCurrent = 0;

 private:
  void Die();

  RankInfoField hitCountTotalField;
};
