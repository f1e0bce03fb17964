/*
 * Moves an actor under constant acceleration, one updater for each axis. The setters load an
 * updater with speed, acceleration and perhaps a target; ManualUpdate then asks both for the way
 * of one step and moves the node if told to. Initialize must come first, as it gives the updaters
 * gravity and ground. Predictions run the same step code on copies, so they leave the real motion
 * untouched.
 */
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"

namespace {

using Newton = fight_actorComp_physics_newton;

constexpr float kPredictionInterval = 0.05f;
constexpr float kThrowSink = 0.1f;  // a throw aims below the ground, so that it surely gets there

// Zero counts as positive.
bool SignsDiffer(float a, float b) { return (a >= 0) != (b >= 0); }

// The last moment at which something is `rise` higher than now; 0 if none is to come.
float TimeToRise(float rise, float speed, float acceleration) {
  // Solves rise = speed * t + acceleration * t² / 2. For a rise of -10 at speed 5 and acceleration
  // -10 the root is 15, the solutions are -1 and 2, and the answer is 2. Taking the maximum picks
  // the later one whatever the sign of the acceleration.
  const float square = speed * speed + 2 * acceleration * rise;
  if (acceleration == 0 || square < 0) return 0;
  const float root = std::sqrt(square);
  return std::max({(root - speed) / acceleration, (-speed - root) / acceleration, 0.0f});
}

bool IsMoveTime(float time) {
  if (time == 0) LogWarning("move_stop_time shouldn't be 0!");
  return time != 0;
}

// The updater comes by value, so stepping it spends only the copy's speed. The start is included:
// 0.12 seconds at an interval of 0.05 take three steps and give four places. An interval of zero
// would never end the loop, hence the test.
template <class Updater>
std::vector<float> PredictWith(Updater copy, float from, float time_amount, float interval) {
  std::vector<float> places{from};
  for (float time = 0; time < time_amount && interval > 0; time += interval) {
    places.push_back(places.back() + copy.calculate_s(places.back(), interval));
  }
  return places;
}

std::vector<Vec3> Trajectory(const std::vector<float>& xs, const std::vector<float>& ys) {
  std::vector<Vec3> points(std::min(xs.size(), ys.size()));
  for (size_t i = 0; i < points.size(); ++i) points[i] = {xs[i], ys[i], fight_manager::ins->play_area_z()};
  return points;
}

}  // namespace

void Newton::XUpdater::set_velocity(float value) {
  v0 = value;
  a = 0;
  moveFixedDistance = false;
}

float Newton::XUpdater::calculate_s(float x_from, float dt) {
  // The way is computed with the speed from before this step; the speed itself changes further
  // down.
  const float x = physics->SnappedX(x_from + v0 * dt + 0.5f * a * dt * dt);
  if (!moveFixedDistance) {
    v0 = 0;
    return x - x_from;
  }

  // The limits may have changed since the move began, as they depend on the play area and on
  // whether the actor lives. A target outside them could never be passed, and a constant move
  // would not end.
  target_position_x = physics->SnappedX(target_position_x);
  const float before = std::exchange(v0, v0 + a * dt);
  // A braking move is over when its speed reaches zero or turns round, a constant one when it
  // meets or passes the target. Moving 4 in 1 second starts at speed 8 with acceleration -8: half
  // a second covers 3 and leaves speed 4, the next half covers 1 and leaves 0.
  const bool arrived =
      a != 0 ? Approximately(v0, 0) || SignsDiffer(v0, before)
             : SignsDiffer(x_from - target_position_x, x - target_position_x) || Approximately(x, target_position_x);
  if (!arrived) return x - x_from;
  set_velocity(0);
  // Answers the way to the target itself, so rounding and step length leave no error in the final
  // place.
  return target_position_x - x_from;
}

std::vector<float> Newton::XUpdater::Predict(float x_from, float time_amount, float interval) const {
  return PredictWith(*this, x_from, time_amount, interval);
}

// Gives the axis back to gravity and drops a fixed-distance move that is under way.
void Newton::YUpdater::set_velocity(float value) {
  v0 = value;
  a = Gravity;
  usingFixedAccel = false;
}

float Newton::YUpdater::calculate_s(float y_from, float dt) {
  float y = y_from + v0 * dt + 0.5f * a * dt * dt;
  const float before = std::exchange(v0, v0 + a * dt);
  if (!usingFixedAccel) {
    a = Gravity;
  } else if (SignsDiffer(v0, before)) {
    // The turning point is the end of a fixed-distance move, so the height is set to the target
    // exactly. With speed and acceleration at zero the next step stays in place, and gravity pulls
    // again from the one after.
    y = target_position_y;
    v0 = a = 0;
    usingFixedAccel = false;
  }
  if (physics->snapInsidePlayAreaYMin) y = std::max(y, ground);
  if (physics->snapInsidePlayAreaYMax) y = std::min(y, fight_manager::ins->play_area_rect().YMax());
  return y - y_from;
}

std::vector<float> Newton::YUpdater::Predict(float y_from, float time_amount, float interval) const {
  return PredictWith(*this, y_from, time_amount, interval);
}

DESCRIBE(fight_actorComp_physics_newton, fight_actorComp_physics, gravityModifier);

// New updaters drop speed and targets left from an earlier use, while gravityModifier is kept and
// applied again. The ground height is read here and not in each step.
void Newton::Initialize() {
  fight_actorComp_physics::Initialize();
  const fight_stage& stage = *fight_manager::ins->stage;
  xUpdater = {.physics = this};
  yUpdater = {.physics = this, .Gravity = gravityModifier * stage.gravity, .ground = stage.ground_y()};
}

void Newton::OnUpdate(float deltaTime) {
  fight_actorComp_physics::OnUpdate(deltaTime);
  ManualUpdate(deltaTime, true);
}

// Even without `translate` the updaters advance and ground contact is judged, so a second call in
// the same frame is a second step.
Vec2 Newton::ManualUpdate(float deltaTime, bool translate) {
  const Vec3 at = GetNode().WorldPosition();
  const Vec2 step(FixX ? 0 : StepX(at.x, deltaTime), FixY ? 0 : StepY(at.y, deltaTime));
  if (translate) Translate(step);
  return step;
}

float Newton::StepX(float x, float deltaTime) {
  // The push applies when x has no speed of its own, because SetVelocityX has already added it to
  // a walking speed. It does not ask can_move, so blocks do not hold it back.
  if (additionalVelX() != 0 && xUpdater.v0 == 0) xUpdater.set_velocity(additionalVelX());
  return xUpdater.calculate_s(x, deltaTime);
}

float Newton::StepY(float y, float deltaTime) {
  // The push counts for each step, whatever its length; a pause has none.
  if (additionalVelY() != 0 && deltaTime > 0) yUpdater.set_velocity(yUpdater.v0 + additionalVelY());
  const float step = yUpdater.calculate_s(y, deltaTime);
  JudgeGrounded(step, yUpdater.ground);
  return step;
}

// A blocked call changes nothing: motion that is already under way goes on.
void Newton::SetVelocityX(float xVel, bool byExternal) {
  if (can_move(byExternal)) xUpdater.set_velocity(xVel + additionalVelX());
}

void Newton::SetVelocityY(float yVel, bool byExternal) {
  if (can_move(byExternal)) yUpdater.set_velocity(yVel + additionalVelY());
}

float Newton::SetVelocityXByDistance(float distance_to_move, float move_stop_time, bool byExternal) {
  return SetVelocityXByDistanceConstant(distance_to_move, move_stop_time, byExternal, false);
}

float Newton::SetVelocityXByDistanceConstant(float distance_to_move, float move_stop_time, bool byExternal,
                                             bool constantMove) {
  // Refused before anything is written, so an earlier move continues.
  if (!can_move(byExternal)) return kRefused;
  MoveX(GetNode().WorldPosition().x, distance_to_move, move_stop_time, constantMove);
  return move_stop_time;
}

// A braking move starts at twice the average speed and loses all of it by the end: 4 in 2 seconds
// gives speed 4 and acceleration -2. A constant one goes at 2 throughout. A time of zero stops the
// actor where it is.
void Newton::MoveX(float from, float distance, float time, bool constantMove) {
  xUpdater.target_position_x = SnappedX(from + distance);
  if (!IsMoveTime(time)) return xUpdater.set_velocity(0);
  xUpdater.v0 = (constantMove ? 1 : 2) * distance / time;
  xUpdater.a = constantMove ? 0 : -2 * distance / (time * time);
  xUpdater.moveFixedDistance = true;
}

float Newton::SetVelocityYByDistance(float distance_to_move, float move_stop_time, bool byExternal) {
  if (!can_move(byExternal)) return kRefused;
  float& target = yUpdater.target_position_y;
  target = GetNode().WorldPosition().y + distance_to_move;
  if (snapInsidePlayAreaYMax)
    target = std::min(std::max(target, yUpdater.ground), fight_manager::ins->play_area_rect().YMax());

  // A time of zero leaves the axis at rest and under gravity, and 0 is answered.
  const bool moves = yUpdater.usingFixedAccel = IsMoveTime(move_stop_time);
  yUpdater.v0 = moves ? 2 * distance_to_move / move_stop_time : 0;
  yUpdater.a = moves ? -2 * distance_to_move / (move_stop_time * move_stop_time) : 0;
  return move_stop_time;
}

float Newton::MoveParabolas(Vec2 from, Vec2 to, float move_stop_time, bool byExternal) {
  const float time = move_stop_time;
  if (!can_move(byExternal) || !IsMoveTime(time) || time < 0) return kRefused;
  // Solves the height equation for the starting speed. To rise 2 in 1 second under gravity -10
  // takes (4 + 10) / 2 = 7, and indeed 7 - 5 = 2.
  yUpdater.set_velocity((2 * (to.y - from.y) - yUpdater.Gravity * time * time) / (2 * time));
  MoveX(from.x, to.x - from.x, time, true);
  return time;
}

float Newton::MoveParabolasUntilGrounded(Vec2 from, Vec2 to, float move_stop_time, bool byExternal) {
  const float time = move_stop_time, gravity = yUpdater.Gravity;
  // MoveParabolas has to run first, since the next line reads the vertical speed it sets.
  if (gravity == 0 || MoveParabolas(from, to, time, byExternal) == kRefused) return kRefused;
  const float whole = time + TimeToRise(yUpdater.ground - kThrowSink - to.y, yUpdater.v0 + gravity * time, gravity);
  // Distance and time are stretched alike, which keeps the horizontal speed. If a throw of 3 in 1
  // second needs another 0.5 to land, x moves 4.5 in 1.5 seconds. The answer is still the time to
  // `to`, not to the landing.
  MoveX(from.x, (to.x - from.x) * whole / time, whole, true);
  return time;
}

// Takes effect in mid-flight, because set_gravity replaces the present acceleration as well.
void Newton::SetGravityModifier(float amount) {
  gravityModifier = amount;
  yUpdater.set_gravity(fight_manager::ins->stage->gravity * amount);
}

// Both axes use the same interval, so equal indices mean the same moment. Pushes from
// SetAdditionalVelocityX and SetAdditionalVelocityY enter in StepX and StepY, and are not part of
// the prediction.
std::vector<Vec3> Newton::GetPredictedTrajectory(float predict_time_amount) const {
  const Vec3 at = GetNode().WorldPosition();
  return Trajectory(xUpdater.Predict(at.x, predict_time_amount, kPredictionInterval),
                    yUpdater.Predict(at.y, predict_time_amount, kPredictionInterval));
}

std::vector<Vec3> Newton::GetPredictedTrajectoryUntilGrounded() const {
  // With no vertical acceleration the time is 0, and the path is just the present position.
  return GetPredictedTrajectory(TimeToRise(yUpdater.ground - GetNode().WorldPosition().y, yUpdater.v0, yUpdater.a));
}
