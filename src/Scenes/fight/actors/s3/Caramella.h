#pragma once

#include <vector>

#include "Data/Characters/RankInfo.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

// A ball of spun sugar that Caramella tosses up. It hops over the heroes until it lands, bursts into a glowing core,
// and later draws everybody near towards it. Its control and its skills leave each other word in its variables.
class fight_actor_inanimate_s3_gravityBall : public fight_actor_inanimate_character_object {
 public:
  static inline const ActorVar<bool> KEY_BALL_EXPLODED{"object_s3_gravityBall_bool_exploded"};
  static inline const ActorVar<bool> KEY_BOOL_PULL_ACTIVATED{"object_s3_gravityBall_bool_pullActivated"};
  static inline const ActorVar<float> KEY_FLOAT_MOVEDIR{"object_s3_gravityBall_float_movedir"};  // 1 or -1

  static void Describe(Class<fight_actor_inanimate_s3_gravityBall>& c);

  void Initialize(const Value& value) override;

  bool HasExploded() const { return actor_variables.Get(KEY_BALL_EXPLODED); }
  bool IsPulling() const { return actor_variables.Get(KEY_BOOL_PULL_ACTIVATED); }
  float pullVelocity() const { return pullVelocityField.GetValue(this); }  // right at the ball
  float pullRange() const { return pullRangeField.GetValue(this); }
  float bounceDistance() const { return bounceDistanceField.GetValue(this); }
  float bounceTime() const { return bounceTimeField.GetValue(this); }

 private:
  RankInfoField pullVelocityField, pullRangeField, bounceDistanceField, bounceTimeField;
};

// All gravity balls of the fight, and what they do to the heroes together.
class fight_actor_inanimate_s3_gravityField : public fight_actor_inanimate_character_object {
 public:
  static inline const FightVar<Use<fight_actor_inanimate_s3_gravityField>> GravityFieldActorKey{
      "object_s3_gravityField"};

  static void Describe(Class<fight_actor_inanimate_s3_gravityField>& c);
  static fight_actor_inanimate_s3_gravityField* Get_Instance();

  void Initialize(const Value& value) override;
  void AssignGravityBall(fight_actor_inanimate_s3_gravityBall* ball);
  // Every core begins to pull.
  void ActivateGravityBalls();
  void ApplyAdditionalVelocity();
  void ApplyAdditionalVelocity(fight_actor_animate* target);

 protected:
  void Update_Playing() override;

 private:
  std::vector<Use<fight_actor_inanimate_s3_gravityBall>> gravityBalls;
};
