#pragma once

#include "Scenes/fight/actors/Families.h"

// Brain Freeze. "Skill 4" is its volley of icicles.
class fight_actor_animate_character_monster_maze_iceboss : public RagingBoss {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_maze_iceboss>& c);

  void Initialize(const Value& value) override;
  void SetSkill04Ready(bool isReady);
  void OnSkill04PlayFinished();

  int Skill04CastCount = 0;
  int icebergSpawnCount = 0;  // since the last volley
  bool Skill04Ready = false;

 private:
  void OnIcebergCasted(fight_skill* finished);
};
