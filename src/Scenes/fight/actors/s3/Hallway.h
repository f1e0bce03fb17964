#pragma once

#include <array>
#include <vector>

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

// The chandeliers of her room, by the code of their row.
inline const FightVar<Use<fight_actor>> object_s3_chandelierLeft{"object_s3_chandelierLeft"},
    object_s3_chandelierRight{"object_s3_chandelierRight"};

// One of the three that bar the hallway. It sleeps until the hall has scrolled up to it, and nothing moves it.
class fight_actor_animate_character_monster_s3_hallwayblock : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_s3_hallwayblock>& c);

  void Initialize(const Value& value) override;
  bool IsInvalid() const override;
  bool ShouldActivate() const;

  float activateThreashold = 3;  // how far beyond the play area it is within reach

 protected:
  void Update_Playing() override;
};

// Runs the haunted hallway: the ghosts that lie asleep along it, the four that chase the party, and the play area,
// which glides on to the next block whenever one has fallen. The last block clears the floor's manual pattern.
class fight_actor_inanimate_s3_hallwayscrollmanager : public fight_actor_inanimate_character_object {
 public:
  using Manager = fight_actor_inanimate_s3_hallwayscrollmanager;

  static inline const FightVar<Use<Manager>> HallwayScrollManagerKey{"s3_hallway_scrollmanager"};

  static void Describe(Class<Manager>& c);

  void Initialize(const Value& value) override;
  float playAreaMovespeed() const { return playAreaMovespeedField.GetValue(this); }
  float ghostMovespeed() const { return ghostMovespeedField.GetValue(this); }
  // None before the fight, and once it is gone.
  fight_actor_animate* activeBlock() const;

 protected:
  void OnDisabled(bool initialized) override;
  void Update_Playing() override;

 private:
  struct MonsterPrespawnInfo {
    float prespawnX;
    std::string_view monsterId;
    MonsterLayer monsterLayer;
  };

  static const std::array<MonsterPrespawnInfo, 14> prespawnInfos;

  std::string InThisMode(std::string_view monsterId) const;
  void SpawnSleepers();
  void SpawnHallwayGhosts();
  void OnFightBegin();
  void OnTargetPositionChanged();
  bool IsWayFree() const;
  void WakeGhosts();
  void Glide();

  bool isWeeklyDungeonMode = false;  // other rows, and whoever was woken must fall before it goes on
  RankInfoField playAreaMovespeedField, ghostMovespeedField;
  bool waitGhostAwake = true;  // it sets out only when those who chase the party have woken
  float cameraOffset = 1.25f, playAreaTargetWidth = 20, playAreaScaleRecoverSpeed = 2, cameraLerpSpeed = 1;

  std::vector<Use<fight_actor_animate>> prespawnMonsters, awokenGhosts, hallwayBlocks;
  std::vector<Use<fight_actor>> hallwayGhosts;
  Subscriptions listening;
  size_t activeBlockIndex = 0;
  bool playAreaMoveStarted = false;
  float nextTargetPosition = 0, glideSpeed = 0;
  KervoTimer ghostAwakeWaitTimer;
};

// One of the four behind the party. Its control does the chasing.
class fight_actor_inanimate_s3_hallwayghost : public fight_actor_inanimate_character_object {
 public:
  static inline const FightVar<Use<fight_actor_inanimate_s3_hallwayghost>> HallwayGhostActorKey{"s3_hallway_ghost"};

  static void Describe(Class<fight_actor_inanimate_s3_hallwayghost>& c);

  void Initialize(const Value& value) override;
};
