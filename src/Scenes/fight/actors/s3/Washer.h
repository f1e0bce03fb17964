#pragma once

#include "Scenes/fight/actors/fight_actor_inanimate.h"

// A bubble that the Full Dishwasher has blown. It drifts to its spot, and bursts on the first hero that it meets.
class fight_actor_inanimate_s3_004bubble : public fight_actor_inanimate_character_object {
 public:
  struct InitData : InitializeData {
    InitData(fight_actor* spawner, Vec3 targetPos, const IPrefabSkinDataElement* skin = nullptr, bool isRespawn = false)
        : InitializeData(spawner, skin, isRespawn), targetPos(targetPos) {}

    Vec3 targetPos;
  };

  static void Describe(Class<fight_actor_inanimate_s3_004bubble>& c);

  void Initialize(const Value& value) override;

  float reachTargetTime = 6;
};

// Where the rolling fire is, for the floor that burns behind it.
inline const ActorVar<float> SpawnerCurrentX{"SpawnerCurrentX"};
// On the dishwasher: its wash or the fire after it goes on, perhaps without it.
inline const ActorVar<bool> IsWashing{"IsWashing"};
// The hero whom the dishwasher's totems soap.
inline const ActorVar<Use<fight_actor_animate>> Auto003Target{"Auto003Target"};
