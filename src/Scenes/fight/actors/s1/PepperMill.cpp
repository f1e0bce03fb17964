/*
 * Moves the two hands of a boss by code whenever its animations leave them free. Initialize makes
 * one ArmUpdater for each arm that the skeleton has, and OnEnabled starts a coroutine on each.
 * That coroutine goes round in a ring: glide to a random point, rattle there, wait, then pick the
 * next point. When a skill needs the arm, the running step breaks off and the IK target is
 * released until the arm is free again. Positions are kept in world space and turned into bone
 * space as they are written.
 */
#include <cmath>
#include <glm/geometric.hpp>
#include <memory>

#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/skills/kit/Kit.h"

// The pepper mill, whose hands wander and rattle by themselves. It stands still and faces left, so its left hand is
// the one on the right of the screen.
class fight_actor_animate_character_monster_005_boss : public fight_actor_animate_character_monster_boss {
 public:
  FIELDS(fight_actor_animate_character_monster_boss, ArmRattlingCurve, LeftArmIKName, LeftArmBoneName, RightArmIKName,
         RightArmBoneName);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster_boss::Initialize(value);
    SetDirection(-1);
    // The arms measure their rest positions as they are made, so this comes after the turn to the
    // left.
    leftArmUpdater = MakeArm(LeftArmIKName, LeftArmBoneName, kLeft, leftArmIKTarget);
    rightArmUpdater = MakeArm(RightArmIKName, RightArmBoneName, kRight, rightArmIKTarget);
  }

  Vec2 worldPosToBonePos(Vec3 worldPos) const { return WorldPosToBonePos(worldPos); }

 private:
  using Mill = fight_actor_animate_character_monster_005_boss;
  enum class ArmStatus { Moving, Arrived, Waiting };

  // All that tells the two arms apart.
  struct ArmSide {
    std::string_view freeDuring;  // the one skill animation through which it wanders on
    // The left fan starts at -25 and so centres on 0 degrees, the right of the screen; the right
    // one starts at 155 and centres on 180.
    int firstAngle;               // of its fan of 50 degrees
  };
  static constexpr ArmSide kLeft{"Skill01", -25}, kRight{"Attack01", 155};

  class ArmUpdater {
   public:
    ArmUpdater(Mill& parent, engine::Constraint& armIKTarget, const engine::Bone& armBone, ArmSide side)
        : parent(parent),
          armIKTarget(armIKTarget),
          armBone(armBone),
          side(side),
          initialIKTargetPos(parent.BonePosToWorldPos(*armIKTarget.target)),
          reach(std::abs(initialIKTargetPos.x - parent.Position().x)),
          armWorldTargetPosBefore(parent.BonePosToWorldPos(armBone)),
          placed(armWorldTargetPosBefore) {
      RefreshArmTargetPos();
    }

    // Runs until the boss dies. Each step method sets the status that follows it, or returns early
    // with the status unchanged once the arm is needed elsewhere.
    Routine ArmUpdateCoroutine() {
      armStatus = ArmStatus::Moving;
      co_await Until([this] { return parent.isDead || !parent.IsInvalid(); });
      for (; !parent.isDead; co_await NextFrame()) {
        switch (armStatus) {
          case ArmStatus::Moving: co_await OnArmMoving(); break;
          case ArmStatus::Arrived: co_await OnArmArrived(); break;
          case ArmStatus::Waiting: co_await OnArmWaiting(0.6f); break;
        }
        // Entered in the same frame in which a step broke off, so the hand is let go without
        // delay. Recording where the animation holds the bone lets the arm take up again from
        // there, with a rattle, instead of jumping back to its old place.
        for (; !parent.isDead && !shouldArmMove(); co_await NextFrame()) {
          armWorldTargetPosBefore = armWorldTargetPosNext;
          armStatus = ArmStatus::Arrived;
          // A busy hand is the animation's.
          armIKTarget.target->Release();
          placed = parent.BonePosToWorldPos(armBone);
        }
      }
      armIKTarget.target->Release();
    }

   private:
    bool shouldArmMove() const {
      return parent.control->Is(status::Idle_Fight) || parent.control->Is(status::Awake) ||
             parent.animation_helper()->IsPlayingAnimation(side.freeDuring);
    }

    // Picks a point on the arm's fan, around the boss's x at the height where the IK target first
    // stood. With a reach of 5 the radius lies between 3.6 and 4.3, short of the full stretch.
    void RefreshArmTargetPos() {
      const engine::Random::ForLooks looks;
      const float angle = static_cast<float>(engine::Random::Range(0, 50) + side.firstAngle) * engine::kDegToRad;
      const float radius = reach - engine::Random::Range(0.7f, 1.4f);
      armWorldTargetPosNext = Vec2(parent.Position().x, initialIKTargetPos.y) + radius * Heading(angle);
    }

    Routine OnArmMoving() {
      // The time follows from the distance, so the pace is the same for near and far points: 6
      // units take 2 seconds.
      const float total = glm::distance(armWorldTargetPosBefore, armWorldTargetPosNext) / armMoveSpeed;
      for (float time = 0; time < total; co_await NextFrame()) {
        Place(Lerp(armWorldTargetPosBefore, armWorldTargetPosNext, time / total));
        time += Step();
        if (!shouldArmMove()) co_return;
      }
      // The loop ends before it has placed the full share, so the end point is set here.
      Place(armWorldTargetPosNext);
      armStatus = ArmStatus::Arrived;
    }

    Routine OnArmArrived() {
      constexpr float kSeconds = 0.5f, kSwing = 0.05f, kHalfAngle = 5 * engine::kDegToRad;
      const float turn = armBone.LocalRotation() * engine::kDegToRad;
      // The difference of two headings, 5 degrees to either side of the bone's, is at right angles
      // to it: for a turn of 0 it points straight up. The middle is copied before the loop because
      // Place overwrites placed, and the swings would otherwise add up.
      const Vec2 across = Direction(Heading(turn + kHalfAngle) - Heading(turn - kHalfAngle)) * kSwing, middle = placed;
      for (float time = 0; time < kSeconds; co_await NextFrame()) {
        Place(middle + across * parent.ArmRattlingCurve.Evaluate(time));
        time += Step();
        if (!shouldArmMove()) co_return;
      }
      armStatus = ArmStatus::Waiting;
    }

    Routine OnArmWaiting(float waitTime) {
      for (float time = 0; time < waitTime; co_await NextFrame()) {
        Place(placed);  // the end of a skill lets go of it
        time += Step();
        if (!shouldArmMove()) co_return;
      }
      // The next glide starts where the hand really stands, the last swing of the rattle included.
      armWorldTargetPosBefore = placed;
      RefreshArmTargetPos();
      armStatus = ArmStatus::Moving;
    }

    static Vec2 Heading(float radians) { return {std::cos(radians), std::sin(radians)}; }
    void Place(Vec2 world) {
      placed = world;
      armIKTarget.target->SetPosition(parent.worldPosToBonePos({world, 0}));
    }

    static constexpr float armMoveSpeed = 3;

    // Members are initialised in this order, and reach is worked out from parent and
    // initialIKTargetPos, so those two must stay above it.
    Mill& parent;
    engine::Constraint& armIKTarget;
    const engine::Bone& armBone;
    const ArmSide side;
    const Vec2 initialIKTargetPos;
    const float reach;  // from the boss's middle
    Vec2 armWorldTargetPosBefore, armWorldTargetPosNext{};
    Vec2 placed;
    ArmStatus armStatus = ArmStatus::Moving;
  };

  // None for a figure without that arm.
  std::unique_ptr<ArmUpdater> MakeArm(std::string_view ikName, std::string_view boneName, ArmSide side,
                                      engine::Constraint*& ikTarget) {
    // The caller's pointer is set even when the bone is missing and no updater is made.
    ikTarget = animation_helper()->GetIKConstraintObject(ikName);
    const engine::Bone* bone = animation_helper()->FindBone(boneName);
    return ikTarget && bone ? std::make_unique<ArmUpdater>(*this, *ikTarget, *bone, side) : nullptr;
  }

  void OnEnabled(bool initialized) override {
    fight_actor_animate_character_monster_boss::OnEnabled(initialized);
    if (!initialized) return;
    if (leftArmUpdater) StartRoutine(leftArmUpdater->ArmUpdateCoroutine());
    if (rightArmUpdater) StartRoutine(rightArmUpdater->ArmUpdateCoroutine());
  }

  void OnDisabled(bool initialized) override {
    fight_actor_animate_character_monster_boss::OnDisabled(initialized);
    // The coroutines work on the updaters, which Initialize replaces, so they must not run on past
    // this. OnEnabled starts them afresh.
    StopAllRoutines();
  }

  Curve ArmRattlingCurve;  // over seconds
  std::string LeftArmIKName = "LeftHandIK", LeftArmBoneName = "Arm_Left_03";
  std::string RightArmIKName = "RightHandIK", RightArmBoneName = "Arm_Right_03";

  engine::Constraint *leftArmIKTarget = nullptr, *rightArmIKTarget = nullptr;
  std::unique_ptr<ArmUpdater> leftArmUpdater, rightArmUpdater;
};
REGISTER_CLASS(fight_actor_animate_character_monster_005_boss);
