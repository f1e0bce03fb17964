#pragma once

#include "Data/Skills/StatusEffectRuntime.h"
#include "Scenes/fight/actors/GroundAreas.h"
#include "Scenes/fight/actors/TiringBoss.h"
#include "Scenes/fight/core/StatSets.h"
#include "Utilities/FrameSteps.h"

// The Last Chocolate, his wrapped children, and the floor that they and the troopers smear.

// Holds up whoever walks on it, except chocolate, which glides.
class fight_actor_inanimate_s3_chocolatearea : public CoveredGround {
 public:
  // Before the actors. Its effect outlasts no frame, so they would shake it off, and show it anew each time.
  static constexpr int kFrameOrder = FrameStep::kFight;

  static inline const FightVar<Use<fight_actor_inanimate_s3_chocolatearea>> ChocolateAreaActorKey{
      "s3_choco_actor_chocolate_area"};

  static void Describe(Class<fight_actor_inanimate_s3_chocolatearea>& c);
  static fight_actor_inanimate_s3_chocolatearea* Get_Instance();
  // Still wrapped, or made of it.
  static bool IsChocolateTypeMonster(const fight_actor_animate* target);

  void Initialize(const Value& value) override;

 private:
  void Update_Playing() override;
  void ApplySlowToHeroes(const Rect& collisionRect);
  void ApplySlowToMonsters(const Rect& collisionRect);
  // Such a one leaves it behind itself, and glides only on what lies ahead.
  static bool ShouldApplyStatusEffectToChocolateTypeMonster(const fight_actor_animate* target,
                                                            const Rect& collisionRect);
  void Slow(fight_actor_animate* target);

  StatusEffectRuntime runtime;
};

// He has several lives. At the end of each he melts, draws everybody in and forms again.
class fight_actor_animate_character_monster_s3_boss001 : public TiringBoss {
 public:
  static inline const ActorVar<bool> Key_Bool_Auto_000_Ready{"auto_000_ready"},
      Key_Bool_Auto_001_Ready{"auto_001_ready"}, Key_Bool_Auto_002_Ready{"auto_002_ready"};

  static void Describe(Class<fight_actor_animate_character_monster_s3_boss001>& c);

  void Initialize(const Value& value) override;
  bool IsInvalid() const override { return isExhausted || TiringBoss::IsInvalid(); }
  bool isInvincible() const override { return isExhausted || TiringBoss::isInvincible(); }
  void OnExhaustBegin() override;
  void OnRecoverFinish() override;
  // 0 is whole, 1 melted away.
  void SetDissolveAmount(float amount);

  int lifeTotal() const { return static_cast<int>(RankStat("Life")); }
  float exhaustTime() const override { return RankStat("ExhaustTime"); }
  float recoverTime() const override { return RankStat("RecoverTime"); }
  float pullTime() const { return RankStat("PullTime"); }
  float spawnMinionDelay() const { return RankStat("SpawnMinionDelay"); }
  float chocoProjectileDelay() const { return RankStat("ChocoProjectileDelay"); }
  float beginPullDelay() const { return RankStat("BeginPullDelay"); }

  int lifeNow = 0;

 private:
  bool MayDieOf(const fight_actor*) const override { return lifeNow < 1; }
  void OnExhausted() override;
  void Update_Playing() override;

  KervoTimer spawnMinionDelayTimer, chocoProjectileDelayTimer;
  bool prepareMinionSpawn = false, delayChocoProjectile = false;
};

// Paces the floor in its foil, untouchable, until the boss's pull tears that off.
class fight_actor_animate_character_monster_s3_boss001minion : public fight_actor_animate_character_monster {
 public:
  static inline const ActorVar<bool> Key_Bool_IsUnwrapped{"isUnwrapped"};
  static inline const ActorVar<float> Key_Float_UnwrapTime{"UnwrapTime"};

  static void Describe(Class<fight_actor_animate_character_monster_s3_boss001minion>& c);

  int targetWeight() const override { return actor_variables.Get(Key_Bool_IsUnwrapped) ? 1 : 0; }
  // Of the foil.
  void SetDissolveAmount(float amount);

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;
};
