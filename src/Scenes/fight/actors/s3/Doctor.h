#pragma once

#include "Scenes/fight/actors/Characters.h"

// Doctor Sugarcoat, who makes house calls: he hovers after a cook of his choice, and his skills tell him where to go.
class fight_actor_animate_character_monster_s3_doctor : public fight_actor_animate_character_monster_boss {
 public:
  enum class MoveMode { None, FollowTarget, MoveToPos };

  static void Describe(Class<fight_actor_animate_character_monster_s3_doctor>& c);

  void Initialize(const Value& value) override;

  // Until he is told otherwise, or loses whom he follows.
  void MoveToPos(Vec3 pos, bool lerp);
  void FollowTarget(fight_actor* followTarget);
  void ResetMoveMode() { moveMode = MoveMode::None; }
  // To the middle of the floor.
  void GoHome();

 private:
  void Update_Playing() override;
  void OnSkillBegin(fight_skill* skill);

  // False when nobody is left.
  bool ChoosePatient();
  void Move();
  fight_actor* GetCurrentSkillTarget() const;

  Use<fight_actor> followTarget;
  Vec3 moveToPos{};
  MoveMode moveMode = MoveMode::None;
  bool lerp = true;
};
