#pragma once

#include <limits>
#include <vector>

#include "Utilities/FrameSteps.h"
#include "Utilities/Time/KervoTimer.h"
#include "Utilities/Vocabulary.h"

class fight_actor;

// Moves an actor in the plane of the fight and keeps it on the ground and inside the play area. `byExternal` tells
// what others do to it (knock-back, pulls) from what it does itself (walking, jumping); either can be blocked.
class fight_actorComp_physics : public Component {
 public:
  enum class UpdateType { FightDeltaTime, EngineDeltaTime, Manual };

  static constexpr int kFrameOrder = FrameStep::kMovers;
  static constexpr int kNoBlock = std::numeric_limits<int>::min();
  static constexpr float kRefused = -1;

  static void Describe(Class<fight_actorComp_physics>& c);

  // The actor calls these, at each use and at its end.
  virtual void Initialize();
  virtual void OnDisabled() { ResetAllMoveBlockInfos(); }
  virtual void OnUpdate(float deltaTime) { moveBlocker.Update(deltaTime); }

  virtual float currentVelocityX() const = 0;
  virtual float currentVelocityY() const = 0;
  virtual void SetVelocityX(float vel, bool byExternal) = 0;
  virtual void SetVelocityY(float vel, bool byExternal) = 0;
  // Starts fast and comes to rest exactly that far away. Answers the time it takes, or kRefused.
  virtual float SetVelocityXByDistance(float x_distance, float pull_time, bool byExternal) = 0;
  virtual float SetVelocityYByDistance(float x_distance, float pull_time, bool byExternal) = 0;
  // A wind or a belt: stays until it is replaced.
  virtual void SetAdditionalVelocityX(float velAdd) { additionalVel.x = velAdd; }
  virtual void SetAdditionalVelocityY(float velAdd) { additionalVel.y = velAdd; }
  float additionalVelX() const { return additionalVel.x; }
  float additionalVelY() const { return additionalVel.y; }
  bool Grounded() const { return grounded; }
  // The nearest x at which it may stand.
  float SnappedX(float x) const;

  // Both answer the id to unblock with; kNoBlock for a duration that is already over.
  int BlockMove(bool self, bool external) { return moveBlocker.Block({self, external}); }
  int BlockMove(bool self, bool external, float duration);
  bool UnblockMove(int id) { return moveBlocker.Unblock(id); }
  void ResetAllMoveBlockInfos() { moveBlocker.Clear(); }
  bool moveSelfBlocked() const;
  bool moveExternalBlocked() const;

  void Created() override;
  void Frame() override;
  void Disabled() override { additionalVel = {}; }

  UpdateType updateType = UpdateType::FightDeltaTime;
  bool FixY = false, FixX = false;
  bool snapInsidePlayAreaX = true, snapInsidePlayAreaYMin = true, snapInsidePlayAreaYMax = false;
  float snapOffsetX = 0;  // how far from the play area's sides it stays
  bool ignoreSnapXIfDead = true;

 protected:
  static bool Approximately(float a, float b);
  void JudgeGrounded(float stepY, float ground);
  void Translate(Vec2 step);

  fight_actor* actor = nullptr;  // on the same node
  bool initialized = false;

 private:
  // The requests to stand still. Ids only count up, so one that is kept too long lifts nobody else's block.
  struct MoveBlocker {
    struct MoveBlockInfoInternal {
      bool moveSelfBlocked, moveExternalBlocked;
    };

    int Block(MoveBlockInfoInternal info);
    bool Unblock(int id);
    void Update(float deltaTime);
    void Clear();

    int reqID = 0;
    std::vector<std::pair<int, MoveBlockInfoInternal>> moveBlockInfoDict;
    std::vector<std::pair<int, KervoTimer>> internalBlockedMoveHolder;
  };

  MoveBlocker moveBlocker;
  Vec2 additionalVel{};
  bool grounded = false;
};

// Never moves; only its blocks run out.
class fight_actorComp_physics_empty : public fight_actorComp_physics {
 public:
  static void Describe(Class<fight_actorComp_physics_empty>& c);

  float currentVelocityX() const override { return 0; }
  float currentVelocityY() const override { return 0; }
  void SetVelocityX(float, bool) override {}
  void SetVelocityY(float, bool) override {}
  float SetVelocityXByDistance(float, float, bool) override { return 0; }
  float SetVelocityYByDistance(float, float, bool) override { return 0; }
};

// Keeps the velocity it was given, and heeds no block.
class fight_actorComp_physics_simple : public fight_actorComp_physics {
 public:
  static void Describe(Class<fight_actorComp_physics_simple>& c);

  void OnUpdate(float deltaTime) override;
  void ManualUpdate(float deltaTime);

  float currentVelocityX() const override { return FixX ? 0 : _currentVelocityX; }
  float currentVelocityY() const override { return FixY ? 0 : _currentVelocityY; }
  void SetVelocityX(float vel, bool) override { _currentVelocityX = vel + additionalVelX(); }
  void SetVelocityY(float vel, bool) override { _currentVelocityY = vel + additionalVelY(); }
  float SetVelocityXByDistance(float, float, bool) override { return 0; }
  float SetVelocityYByDistance(float, float, bool) override { return 0; }

 private:
  // Each answers what is left of the step.
  float trySnapX(float step);
  float trySnapY(float step, float ground);

  float _currentVelocityX = 0, _currentVelocityY = 0;
};

// Walks, falls, is knocked back and thrown. A plain velocity in x lasts for one step, so walking sets it every frame;
// one in y stays, and gravity changes it.
class fight_actorComp_physics_newton : public fight_actorComp_physics {
 public:
  struct XUpdater {
    void set_velocity(float value);
    void set_accel(float value) { a = value; }
    float current_velocity_x() const { return v0; }
    float current_accel_x() const { return a; }
    // One step: answers the way from `x_from`.
    float calculate_s(float x_from, float dt);
    float calculate_move_amount(float from, float deltaTime) { return calculate_s(from, deltaTime); }
    std::vector<float> Predict(float x_from, float time_amount, float interval) const;

    const fight_actorComp_physics_newton* physics = nullptr;
    float v0 = 0, a = 0, target_position_x = 0;
    bool moveFixedDistance = false;
  };
  struct YUpdater {
    void set_velocity(float value);
    void set_gravity(float value) { Gravity = a = value; }
    float current_velocity_y() const { return v0; }
    float current_accel_y() const { return a; }
    float calculate_s(float y_from, float dt);
    float calculate_move_amount(float from, float deltaTime) { return calculate_s(from, deltaTime); }
    std::vector<float> Predict(float y_from, float time_amount, float interval) const;

    const fight_actorComp_physics_newton* physics = nullptr;
    float Gravity = 0, ground = 0, v0 = 0, a = 0, target_position_y = 0;
    bool usingFixedAccel = false;
  };

  static void Describe(Class<fight_actorComp_physics_newton>& c);

  void Initialize() override;
  void OnUpdate(float deltaTime) override;
  // One step. Answers its way, which the node goes only with `translate`: a shot tests what lies on it first.
  Vec2 ManualUpdate(float deltaTime, bool translate);

  bool can_move(bool byExternal) const { return !(byExternal ? moveExternalBlocked() : moveSelfBlocked()); }
  float currentVelocityX() const override { return xUpdater.v0; }
  float currentVelocityY() const override { return yUpdater.v0; }
  void SetVelocityX(float xVel, bool byExternal) override;
  void SetVelocityY(float yVel, bool byExternal) override;
  float SetVelocityXByDistance(float distance_to_move, float move_stop_time, bool byExternal) override;
  float SetVelocityXByDistanceConstant(float distance_to_move, float move_stop_time, bool byExternal,
                                       bool constantMove);
  float SetVelocityYByDistance(float distance_to_move, float move_stop_time, bool byExternal) override;
  // A throw that is at `to` after that time, and from there drops straight down …
  float MoveParabolas(Vec2 from, Vec2 to, float move_stop_time, bool byExternal);
  // … or flies on to the ground.
  float MoveParabolasUntilGrounded(Vec2 from, Vec2 to, float move_stop_time, bool byExternal);
  void SetGravityModifier(float amount);

  std::vector<Vec3> GetPredictedTrajectory(float predict_time_amount) const;
  std::vector<Vec3> GetPredictedTrajectoryUntilGrounded() const;

  float gravityModifier = 1;
  XUpdater xUpdater{this};
  YUpdater yUpdater{this};

 private:
  void MoveX(float from, float distance, float time, bool constantMove);
  float StepX(float x, float deltaTime);
  float StepY(float y, float deltaTime);
};
