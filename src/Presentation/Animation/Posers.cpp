/*
 * Two components that pose by code. One applies a named animation at a given time in each frame;
 * the other turns bones towards a target that it follows with a delay.
 */
#include "Presentation/Animation/Posers.h"

#include <glm/ext/quaternion_trigonometric.hpp>

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/FightContext.h"

DESCRIBE(KervoSkelanimPoser, Component, animationName, animationRate);

void KervoSkelanimPoser::Started() {
  skeleton = GetNode().Get<engine::Skeleton>();
  posedName = animationName;
}

void KervoSkelanimPoser::Frame() {
  engine::SkeletonPose* pose = skeleton ? skeleton->Pose() : nullptr;
  if (!pose || animationName.empty()) return;
  // posedName changes only after a successful pose, so the skeleton returns to rest when another
  // animation takes over.
  if (animationName != posedName) pose->Rest();
  const engine::SkeletonAnimation* animation = skeleton->GetRig()->FindAnimation(animationName);
  if (!animation) {
    // The exchange remembers the name, so the same missing animation is logged once and not in
    // each frame.
    if (std::exchange(missingName, animationName) != animationName)
      LogError("Animation ", animationName, " Not exists!!!");
    return;
  }
  pose->Apply(*animation, animationRate);
  pose->Solve();
  posedName = animationName;
}

void ExIK::BoneInfo::Describe(Class<BoneInfo>& c) { MEMBERS(bone, weight); }

DESCRIBE(ExIK, Component, ikTargetFrom, ikTargetTo, bones, shouldLerp);

void ExIK::SetIKTarget(Vec3 target) {
  ikTargetTo = target;
  if (!shouldLerp) ikTargetFrom = target;
}

void ExIK::LateFrame() {
  constexpr float kEasePerSecond = 5;
  // A step of 0.02 covers a tenth of the remaining way.
  ikTargetFrom = engine::Lerp(ikTargetFrom, ikTargetTo, FightContext::Step() * kEasePerSecond);

  // Radians in the horizontal plane, from x towards z; the chain starts out looking at the viewer.
  float look = -engine::kPi / 2;
  for (const auto& [bone, weight] : bones) {
    const Vec3 way = bone ? ikTargetFrom - bone->WorldPosition() : Vec3(0);
    if (std::hypot(way.x, way.z) < 0.00001f) continue;
    // The remainder lies within half a turn either way, so the bone takes the shorter way round.
    // With weights 0.5 and 1 and a target about 60 degrees off, the first bone turns 30 and the
    // second the 30 left. The angle is negated below because a positive turn about y leads from x
    // away from z.
    const float turn = std::remainder(std::atan2(way.z, way.x) - look, 2 * engine::kPi) * weight;
    bone->SetWorldRotation(glm::angleAxis(-turn, Vec3(0, 1, 0)) * bone->WorldRotation());
    look += turn;
  }
}
