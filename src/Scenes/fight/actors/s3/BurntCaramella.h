#pragma once

#include <vector>

#include "Scenes/fight/actors/TiringBoss.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

namespace engine {
class Skeleton;
}

namespace status {
inline constexpr Status Merging{"Merging"};
}

// Caramella, a second too late. Whoever else strikes her down only tires her: she is beaten when she gives in herself,
// and then stands there as golden as before.
class fight_actor_animate_character_monster_s3_bossCaramelBerserker : public TiringBoss {
 public:
  // The small orbs that she has hung up since her last big one.
  static inline const ActorVar<int> KEY_SMALL_ORB_COUNT{"monster_s3_bossCaramelBerserker_small_orb_count"};

  static void Describe(Class<fight_actor_animate_character_monster_s3_bossCaramelBerserker>& c);

  void Initialize(const Value& value) override;
  // With her, all small orbs go that are not merging.
  void OnActorDying(fight_actor* death_instigator) override;

  float exhaustTime() const override { return RankStat("exhaustTime"); }
  float recoverTime() const override { return RankStat("recoveryTime"); }
  void DeactivateSmallOrbs();

 private:
  void OnUpdate() override;
  bool MayDieOf(const fight_actor* damage_instigator) const override { return damage_instigator == this; }
  void OnCaramelDyingFinished(const std::string& anim_name);

  Ref<engine::Skeleton> normalCaramelSkeleton;
};

// Flies to its place, and keeps shooting from there until two of them merge.
class fight_actor_inanimate_s3_caramelOrbSmall : public fight_actor_inanimate_character_object {
 public:
  struct InitData : InitializeData {
    InitData(fight_actor* spawner, Vec3 targetPos, const IPrefabSkinDataElement* skin = nullptr, bool isRespawn = false)
        : InitializeData(spawner, skin, isRespawn), targetPos(targetPos) {}

    Vec3 targetPos;
  };

  // Whose turn it is to be shot at.
  static inline const ActorVar<int> KEY_LAST_TARGET_HERO_INDEX{"object_s3_caramelOrbSmall_Target_Hero_Index"};
  static inline const FightVar<std::vector<Use<fight_actor>>> KEY_GLOBAL_ORBS_LIST{"object_s3_caramelOrbSmall_list"};

  static void Describe(Class<fight_actor_inanimate_s3_caramelOrbSmall>& c);

  void Initialize(const Value& value) override;
  void RegisterToGlobalList();
  void UnregisterFromGlobalList();

  Vec3 targetPos{};

 protected:
  void OnDisabled(bool initialized) override;
};

class fight_actor_inanimate_s3_caramelOrbBig : public fight_actor_inanimate_character_object {
 public:
  // Its attack is over.
  static inline const ActorVar<bool> KEY_BOOL_DEACTIVATE{"object_s3_caramelOrbBig_deactivate"};

  static void Describe(Class<fight_actor_inanimate_s3_caramelOrbBig>& c);

  void Initialize(const Value& value) override;
};
