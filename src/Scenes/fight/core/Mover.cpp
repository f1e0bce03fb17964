/*
 * Carries what movers share, and the simple mover that follows a kept velocity. Frame picks the
 * time step and hands it to OnUpdate, which counts down timed blocks before a derived class moves
 * the node. Nothing moves by itself until Initialize has run. A step is first limited to the play
 * area, then judged for ground contact, and applied last.
 */
#include "Scenes/fight/core/Mover.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"

void fight_actorComp_physics::Describe(Class<fight_actorComp_physics>& c) {
  c.Base<Component>();
  MEMBERS(updateType, FixY, FixX, snapInsidePlayAreaX, snapInsidePlayAreaYMin, snapInsidePlayAreaYMax, snapOffsetX,
          ignoreSnapXIfDead);
}

void fight_actorComp_physics::Created() { actor = GetNode().Get<fight_actor>(); }

void fight_actorComp_physics::Initialize() {
  initialized = true;
  moveBlocker.Clear();
  additionalVel = {};
  // An actor fixed in height gets no ground test while it moves, so it counts as grounded from the
  // start.
  grounded = FixY;
}

void fight_actorComp_physics::Frame() {
  if (!initialized || (FixX && FixY) || updateType == UpdateType::Manual) return;
  OnUpdate(updateType == UpdateType::FightDeltaTime ? FightContext::Step() : Time::Delta());
}

// The tolerance grows with the values: about 0.001 near 1000. Near zero the relative part
// vanishes, and kTiny, just under one millionth, takes over.
bool fight_actorComp_physics::Approximately(float a, float b) {
  constexpr float kTiny = 8 * std::numeric_limits<float>::epsilon();
  return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), kTiny);
}

float fight_actorComp_physics::SnappedX(float x) const {
  if (!snapInsidePlayAreaX) return x;
  const Rect area = fight_manager::ins->play_area_rect();
  // In a field that is narrower than its body it has one place, the middle.
  const float margin = std::min(snapOffsetX, area.width / 2);
  // An area from 0 to 10 with an offset of 1 allows 1 to 9. With a width of 1 and an offset of 2
  // the margin becomes 0.5, and both limits fall on 0.5.
  const float left = area.x + margin, right = area.XMax() - margin;
  if (x >= left && x <= right) return x;
  if (ignoreSnapXIfDead && !fight_actor::IsAlive(actor)) return x;
  return x < left ? left : right;
}

// Must run before Translate, since it adds the coming step to the present position. The tolerance
// keeps rounding from lifting an actor off the ground.
void fight_actorComp_physics::JudgeGrounded(float stepY, float ground) {
  const fight_actorcomp_colliderholder* shapes = actor->colliderholder;
  const float bottom = (shapes ? shapes->moveCollision()->Bottom() : GetNode().WorldPosition().y) + stepY;
  grounded = bottom <= ground || Approximately(bottom, ground);
}

void fight_actorComp_physics::Translate(Vec2 step) {
  if (step == Vec2(0)) return;
  Node& node = GetNode();
  node.SetWorldPosition(node.WorldPosition() + node.WorldRotation() * Vec3(step, 0));
}

// A timed block is an ordinary block plus a timer under the same id. Unblocking it early is
// harmless: when the timer ends, Unblock finds nothing to remove.
int fight_actorComp_physics::BlockMove(bool self, bool external, float duration) {
  if (duration <= 0) return kNoBlock;
  const int id = BlockMove(self, external);
  moveBlocker.internalBlockedMoveHolder.emplace_back(id, KervoTimer(duration));
  return id;
}

bool fight_actorComp_physics::moveSelfBlocked() const {
  return std::ranges::any_of(moveBlocker.moveBlockInfoDict,
                             [](const auto& block) { return block.second.moveSelfBlocked; });
}

bool fight_actorComp_physics::moveExternalBlocked() const {
  return std::ranges::any_of(moveBlocker.moveBlockInfoDict,
                             [](const auto& block) { return block.second.moveExternalBlocked; });
}

int fight_actorComp_physics::MoveBlocker::Block(MoveBlockInfoInternal info) {
  moveBlockInfoDict.emplace_back(reqID, info);
  return reqID++;
}

bool fight_actorComp_physics::MoveBlocker::Unblock(int id) {
  return std::erase_if(moveBlockInfoDict, [id](const auto& block) { return block.first == id; }) > 0;
}

void fight_actorComp_physics::MoveBlocker::Update(float deltaTime) {
  for (auto& [id, timer] : internalBlockedMoveHolder) {
    timer.Count(deltaTime);
    if (timer.Finished()) Unblock(id);
  }
  // Finished timers go in a second pass, because erasing inside the loop above would invalidate
  // its iteration.
  std::erase_if(internalBlockedMoveHolder, [](const auto& timed) { return timed.second.Finished(); });
}

void fight_actorComp_physics::MoveBlocker::Clear() {
  moveBlockInfoDict.clear();
  internalBlockedMoveHolder.clear();
}

DESCRIBE(fight_actorComp_physics_empty, fight_actorComp_physics);

DESCRIBE(fight_actorComp_physics_simple, fight_actorComp_physics);

void fight_actorComp_physics_simple::OnUpdate(float deltaTime) {
  fight_actorComp_physics::OnUpdate(deltaTime);
  if (!FixX || !FixY) ManualUpdate(deltaTime);
}

void fight_actorComp_physics_simple::ManualUpdate(float deltaTime) {
  // The x axis comes first, since trySnapX may move the node itself; trySnapY then reads the
  // position anew and keeps that x.
  Vec2 step(FixX ? 0 : trySnapX(currentVelocityX() * deltaTime), 0);
  if (!FixY) {
    const float ground = fight_manager::ins->ground_y();
    step.y = trySnapY(currentVelocityY() * deltaTime, ground);
    JudgeGrounded(step.y, ground);
  }
  Translate(step);
}

// Past a limit, the node is put on it and nothing is left for Translate. With the limit at 9, a
// step of 0.5 from 8.8 puts the node at 9 and answers 0. The exact comparison works because
// SnappedX hands back an allowed x unchanged.
float fight_actorComp_physics_simple::trySnapX(float step) {
  const Vec3 at = GetNode().WorldPosition();
  const float x = SnappedX(at.x + step);
  if (x == at.x + step) return step;
  GetNode().SetWorldPosition({x, at.y, at.z});
  return 0;
}

float fight_actorComp_physics_simple::trySnapY(float step, float ground) {
  const Vec3 at = GetNode().WorldPosition();
  // This tests the height of the node itself, whereas JudgeGrounded uses the collider's bottom
  // where there is one.
  if (!snapInsidePlayAreaYMin || at.y + step >= ground) return step;
  GetNode().SetWorldPosition({at.x, ground, at.z});
  return 0;
}
