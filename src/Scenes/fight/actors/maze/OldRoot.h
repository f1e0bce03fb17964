#pragma once

#include <string>
#include <vector>

#include "Engine/Core/Curve.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/skills/kit/Locals.h"
#include "Utilities/Math/KervoPivot.h"

// Old Root and the radishes that sleep on him. Each block of health that he loses shakes one off; he draws it back
// across the floor, and it brings the block with it.

class FollowObject;
class fight_actorComp_physics_newton;

namespace status {
inline constexpr Status EnterSleep{"EnterSleep"};
}

class fight_actor_animate_character_monster_maze_earthbossMinion : public fight_actor_animate_character_monster {
 public:
  struct InitData : InitializeData {
    InitData(fight_actor* spawner, std::string attatchBoneName, KervoPivot spawnTo)
        : InitializeData(spawner), attatchBoneName(std::move(attatchBoneName)), spawnTo(spawnTo) {}

    std::string attatchBoneName;
    KervoPivot spawnTo;
  };

  static void Describe(Class<fight_actor_animate_character_monster_maze_earthbossMinion>& c);

  void Initialize(const Value& value) override;
  void SetDirection(float) override {}
  void OnTaunted(fight_actor_animate*) override {}
  void OnActorDying(fight_actor* death_instigator) override;
  bool IsInvalid() const override { return isDead || IsOffTheFloor(); }
  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                  const HitOption& hitOption) override;
  void DrawDamageText(float damage, InfoType infoType, bool isCritical, bool isHeal) override;

  // On the boss, or on its way from or to him.
  bool IsOffTheFloor() const;
  bool IsInteractive() const { return !IsInvalid() && !attatching; }

  // Its control calls these.
  void OnStateAwoken();
  void OnStateAwakeDone();
  void OnEnterSleep();

  float reachTime = 1;

 private:
  // Eases the depth of a node, and leaves x and y to others.
  class ZPosMover {
   public:
    void Initialize(Node& node, float from, float to, float time);
    // True once it is there.
    bool Update(float deltaTime);

   private:
    bool done = true;
    KervoTimer timer;
    float from = 0, to = 0;
    Ref<Node> target;
  };

  static bool ShouldAdjustPushedDistance(fight_skill_subaction* subaction_from, const HitOption& hitOption);

  void Update_Playing() override;
  Vec3 attatch_to() const { return attatchMinionTo ? attatchMinionTo->WorldPosition() : Position(); }
  void MoveParabolasOnAwake();
  void GlideBack();
  void DozeOffNearBoss();
  void Follow(bool follows);
  void StepForward(bool isInFront);
  void Halt();
  void Wrapup();

  engine::Curve attatchBackCurve = engine::Curve::EaseInOut(0, 0, 1, 1);

  std::shared_ptr<const InitData> initData;
  Use<Node> attatchMinionTo;
  Ref<FollowObject> attatchBoneFollower;
  Ref<fight_actorComp_physics_newton> physics_newton;
  bool attatching = false, inFront = false;
  Vec3 attatch_from{};
  KervoTimer attatchTimer, enterSleepTimer;
  ZPosMover zPosMover;
  Held carriedHealth;  // over its bar, for as long as it may bring it back
};

// Seats one minion on each of the boss's bones "0", "1", …
class fight_actorcomp_optional_maze_earthboss_minionSpawner : public fight_actorcomp_optional {
 public:
  using Minion = fight_actor_animate_character_monster_maze_earthbossMinion;

  static void Describe(Class<fight_actorcomp_optional_maze_earthboss_minionSpawner>& c);

  void Initialize(fight_actor* actor) override;
  const std::vector<Use<Minion>>& GetSpawnedMinions() const { return spawnedMinions; }
  // The first that sleeps or is dozing off.
  Minion* GetSleepingMinion() const;
  void KillAllMinions();

 private:
  void SpawnMinion(const data_character_element_monster& row);

  std::vector<std::string> minionCharacterIDs;
  std::vector<Use<Minion>> spawnedMinions;
};

class fight_actor_animate_character_monster_maze_earthboss : public fight_actor_animate_character_monster_boss {
 public:
  static constexpr int kBlockPercent = 9;

  static void Describe(Class<fight_actor_animate_character_monster_maze_earthboss>& c);

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;
  HealthDecrementInfo DecrementHealth(float amount, const HitOption& hit) override;
  // Ten at full health, none at `bossHPRate` or below.
  int CalculateHPBlock(float hp, float hp_max) const;

  Ref<fight_actorcomp_optional_maze_earthboss_minionSpawner> minionSpawner;

 private:
  void Update_Playing() override;

  float bossHPRate = 0.1f;
  std::string beamSkillID = "monster_maze_earthboss_auto_002";

  fight_skill* beamSkill = nullptr;
  float beamSkillCooltime = 0, beamSkillCooltimeCount = 0;
};
