#pragma once

#include "Data/Characters/RankInfo.h"
#include "Scenes/fight/actors/DefendedObject.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/skills/kit/Locals.h"

namespace engine {
struct Constraint;
}

// The pirates come back with a second bill. Their ship lies offshore, fires at the party's and shoots pirates over, who
// have eaten too much.

// What comes off the pirates' ship. Its figure flies from "Pivot_Ship", a constraint, into an animation that only knows
// where it lands. Its owner makes this anew in OnEnabled and steps it in each frame, also after the verdict.
class FromPirateShip {
 public:
  FromPirateShip() = default;
  // On a floor without that ship, or for a figure without the constraint, the animation flies alone.
  FromPirateShip(const fight_actor& actor, const Template* trailFxPrefab);

  void Step();

 private:
  void Place();

  const fight_actor* actor = nullptr;
  engine::Constraint* shipBone = nullptr;  // none once it is clear of the ship
  Held trail;                              // until it lands
  float seconds = 0;
};

// The party's ship. It counts blasts instead of losing health, and only those of skills that have the number
// "hitCount".
class fight_actor_animate_character_object_ship : public DefendedObject {
 public:
  static void Describe(Class<fight_actor_animate_character_object_ship>& c);
  // None on a floor without one.
  static fight_actor_animate_character_object_ship* Get_Instance();

  void Initialize(const Value& value) override;
  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                  const HitOption& hitOption) override;

  int hitCountTotal() const { return static_cast<int>(hitCountTotalField.GetValue(this)); }

  int hitCountCurrent = 0;

 protected:
  const Template* LoadHealthbarPrefab() const override;

 private:
  void ShowHit();

  RankInfoField hitCountTotalField;
};

// A pirate who has himself shot over, and bursts when his time is up. Nobody can strike him before he has landed.
class fight_actor_animate_character_monster_epilogue_pirateSelfDestruct : public fight_actor_animate_character_monster {
 public:
  static constexpr float awakeInvincibleTime = 2.5f;

  static void Describe(Class<fight_actor_animate_character_monster_epilogue_pirateSelfDestruct>& c);

  void Initialize(const Value& value) override;
  bool IsInvalid() const override;
  bool isAwakeInvincibleState() const { return awakeInvincibleTimer < awakeInvincibleTime; }

 protected:
  void OnEnabled(bool initialized) override;
  void OnUpdate() override;
  void Update_Playing() override;

 private:
  const Template* trailFxPrefab = nullptr;

  FromPirateShip leap;
  float awakeInvincibleTimer = 0;
};

// Only what is seen: the cannon handler's skill strikes.
class fight_actor_inanimate_epiloguesub_cannonball : public fight_actor_inanimate_impl {
 public:
  static void Describe(Class<fight_actor_inanimate_epiloguesub_cannonball>& c);

 protected:
  void OnEnabled(bool initialized) override;
  void OnUpdate() override;

 private:
  void OnAwakeFinish(const std::string& anim_name);

  const Template* trailFxPrefab = nullptr;

  FromPirateShip flight;
};
