#pragma once

#include "Data/Characters/RankInfo.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

class FxElement;

// The pearls have run away. Catch one before it is off the floor, and pick up what it leaves before that is gone.

// Brings in the runaways, counts what is picked up, and decides the floor: enough pearls in time.
class fight_actor_inanimate_epilogue_pearlSpawner : public fight_actor_inanimate_character_object {
 public:
  static void Describe(Class<fight_actor_inanimate_epilogue_pearlSpawner>& c);
  static fight_actor_inanimate_epilogue_pearlSpawner* Get_Instance();

  void Initialize(const Value& value) override;
  void OnPearlPickupObtained() { ++currentPearlPickupCount; }

  float pearlSpawnRange() const { return pearlSpawnRangeField.GetValue(this); }
  float pearlSpawnTerm() const { return pearlSpawnTermField.GetValue(this); }
  float pearlPickupCountObjective() const { return pearlPickupCountObjectiveField.GetValue(this); }
  float timeLimit() const { return timeLimitField.GetValue(this); }

  int currentPearlPickupCount = 0;
  float currentTimeCount = 0, spawnTermCount = 0;

 private:
  void Update_Playing() override;
  void SpawnPearl();

  RankInfoField pearlSpawnRangeField, pearlSpawnTermField, pearlPickupCountObjectiveField, timeLimitField;
};

// A runaway. Off the floor nobody can strike it, and a little further on it is gone for good.
class fight_actor_animate_character_monster_epilogue_pearl : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_epilogue_pearl>& c);

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;
  bool IsInvalid() const override;
  void DropPearl();

  bool dropPearlOnDead = false;  // somebody else has beaten it

 private:
  void Update_Playing() override;
  // 0 on the floor.
  float WayOffTheFloor() const;

  const Template* peralPickupPrefab = nullptr;
  RankInfoField pickupAliveTimeField;
};

// Lies where a runaway fell, until a hero touches it or it has faded.
class fight_actor_inanimate_epilogue_pearlpickup : public fight_actor_inanimate_impl {
 public:
  struct InitData : InitializeData {
    InitData(fight_actor* spawner, const IPrefabSkinDataElement* skin, bool isRespawn, float pickupAliveTime)
        : InitializeData(spawner, skin, isRespawn), pickupAliveTime(pickupAliveTime) {}

    float pickupAliveTime;
  };

  static void Describe(Class<fight_actor_inanimate_epilogue_pearlpickup>& c);

  void Initialize(const Value& value) override;

  float pickupAliveTime = 0;

 private:
  void OnEnabled(bool initialized) override;
  void Update_Playing() override;
  void TryBlink();
  void PickUp(const fight_actor_animate& hero);

  const Template *pickupFxPrefab = nullptr, *dyingFxPrefab = nullptr;
  const engine::SoundClip* pickupSfx = nullptr;

  float pickupAliveTimeCounter = 0;
  bool blinked = false;
};
