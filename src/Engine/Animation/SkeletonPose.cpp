/*
 * Turns applied animations into the frames of a figure's bones. Rest and Apply fill the channels
 * and slots, Remember and MixFromRemembered bracket a change of them, Pass moves the
 * time-dependent parts, and Solve places the bones and tells the listeners. Frames stay in drawing
 * units with y down, and the getters of Bone convert them to skeleton space. A bone's angle is the
 * sum of rest, channel, fading mix, swing and steer, so each source can be dropped without
 * touching the others.
 */
#include "Engine/Animation/SkeletonPose.h"

#include <glm/geometric.hpp>

namespace engine {
namespace {

using enum SkeletonAnimation::Channel;

// Sway advances in fixed steps, so a spring behaves alike at any frame rate.
constexpr float kSwayStep = 1.0f / 60;
// At most 8/60 s are caught up in one Pass; the rest of a longer pause is dropped.
constexpr int kMostSwaySteps = 8;
// A constraint takes hold over this distance of its target from home, so that a limb eases back into its animation.
constexpr float kTakeHoldDistance = 40;
constexpr Vec2 kAhead{300, 0};

// Adding half a turn with the angle's own sign before the cut to an integer rounds to the nearest
// turn: 270 gives 1.25, so 1, and becomes -90.
float WithinHalfTurn(float degrees) {
  const float turns = degrees * (1.0f / 360);
  return degrees - 360 * static_cast<float>(static_cast<int>(turns + std::copysign(0.5f, turns)));
}

// Cosine and sine, good to a few millionths. The library's take most of the time of a pose.
Vec2 Direction(float degrees) {
  // Halving keeps the angle within a quarter turn either way, where the short polynomials are
  // good; the return line doubles it again.
  const float half = WithinHalfTurn(degrees) * (kDegToRad / 2), q = half * half;
  const float sine = half * (0.9999966f + q * (-0.16664824f + q * (0.00830629f - q * 0.00018363f)));
  const float cosine = 1 + q * (-0.49999905f + q * (0.04166358f + q * (-0.00138537f + q * 0.00002315f)));
  return {1 - 2 * sine * sine, 2 * sine * cosine};
}

void Directions(int count, const float* __restrict degrees, float* __restrict cosines, float* __restrict sines) {
  for (int i = 0; i < count; ++i) {
    const Vec2 direction = Direction(degrees[i]);
    cosines[i] = direction.x;
    sines[i] = direction.y;
  }
}

// Multiplies two directions like complex numbers, which adds their angles and needs no
// trigonometry.
Vec2 Turned(Vec2 way, Vec2 by) { return {way.x * by.x - way.y * by.y, way.x * by.y + way.y * by.x}; }
float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
// Signed and within half a turn. With y down a positive result is clockwise, hence the minus signs
// in Bone's getters.
float DegreesBetween(Vec2 from, Vec2 to) { return std::atan2(Cross(from, to), glm::dot(from, to)) * kRadToDeg; }

}  // namespace

// Numbers from the rig's bone count upwards belong to constraint targets, which have no rest data
// and no channels.
const std::string& Bone::Name() const {
  const Rig& rig = pose->rig;
  const int constraint = number - static_cast<int>(rig.bones.size());
  return constraint < 0 ? rig.bones[number].name : rig.constraints[constraint].name;
}

Vec2 Bone::Position() const { return frame.origin * pose->ToSkeletonSpace(); }
float Bone::Rotation() const { return -DegreesBetween({1, 0}, frame.x); }

// Includes a fading mix, swing and steer, and so agrees with the angle that PlaceBones uses.
float Bone::LocalRotation() const {
  if (number >= std::ssize(pose->rig.bones)) return 0;
  return -(pose->worn->bones[number].rotation + pose->Channel(number, kRotate).x + swing + steer);
}

Vec2 Bone::LocalScale() const {
  if (number >= std::ssize(pose->rig.bones)) return {1, 1};
  return pose->worn->bones[number].scale * pose->Channel(number, kScale);
}

// Solves the whole figure at once, so OnSolved is invoked before this returns.
void Bone::SetPosition(Vec2 position) {
  held = position / pose->ToSkeletonSpace();
  isHeld = true;
  pose->Solve();
}

void Bone::Release() {
  if (!isHeld) return;
  isHeld = false;
  pose->Solve();
}

// Bones must never be resized after this, since constraints and callers keep pointers into them.
// The angles are padded to whole groups of four: 5 bones take 8 places.
SkeletonPose::SkeletonPose(const Rig& rig)
    : rig(rig),
      bones(rig.bones.size() + rig.constraints.size()),
      slots(rig.body->slots.size()),
      channels(rig.bones.size() * kChannels),
      angles((rig.bones.size() + 3) / 4 * 4),
      cosines(angles.size()),
      sines(angles.size()),
      mixOffsets(channels.size()) {
  for (int i = 0; i < std::ssize(bones); ++i) {
    bones[i].pose = this;
    bones[i].number = i;
    if (i >= std::ssize(rig.bones)) {
      // The count of constraints made so far doubles as the index of the next, which pairs each
      // target bone with its constraint.
      constraints.push_back({&rig.constraints[constraints.size()], &bones[i]});
    } else if (rig.bones[i].sway) {
      weights.push_back({i});
    }
  }
  Wear(rig);
}

// The order matters: homes are read from a placed rest pose, free of held, swung or steered bones,
// and Solve needs the homes. The slots and channels keep the layout of the first rig, so the skin
// must have the same one.
void SkeletonPose::Wear(const Rig& skin) {
  worn = &skin;
  Forget();
  Rest();
  PlaceBones(0);
  homes.clear();
  for (const RigConstraint& constraint : rig.constraints) {
    const Vec2 bone = bones[constraint.bone].frame.origin;
    homes.push_back(constraint.home.value_or(constraint.kind == RigConstraint::Kind::aim ? bone + kAhead : bone));
  }
  Solve();
}

// A constraint hides a bone of the same name, and its target is given instead.
Bone* SkeletonPose::FindBone(std::string_view name) {
  if (Constraint* constraint = FindConstraint(name)) return constraint->target;
  const auto found = rig.boneNumbers.find(name);
  return found == rig.boneNumbers.end() ? nullptr : &bones[found->second];
}

Constraint* SkeletonPose::FindConstraint(std::string_view name) {
  for (Constraint& constraint : constraints) {
    if (constraint.data->name == name) return &constraint;
  }
  return nullptr;
}

// Resets only what animations write. Held bones, swing and a running mix survive it.
void SkeletonPose::Rest() {
  for (size_t i = 0; i < channels.size(); i += kChannels) {
    channels[i + kRotate] = channels[i + kMove] = {0, 0};
    channels[i + kScale] = {1, 1};
  }
  for (size_t i = 0; i < slots.size(); ++i) slots[i] = {rig.body->slots[i].restChoice};
}

void SkeletonPose::Apply(const SkeletonAnimation& animation, float time, float alpha) {
  animated = true;
  // Written this way round, the test also turns away a weight that is not a number.
  if (!(alpha > 0)) return;
  time = time > 0 ? std::min(time, animation.length) : 0;
  if (alpha >= 1) {
    for (const auto& track : animation.bones) channels[track.channel] = track.values.At(time);
  } else {
    // A partial weight blends with what lower tracks left: 10 below and 30 here at 0.25 give 15.
    for (const auto& track : animation.bones) {
      channels[track.channel] = LerpUnclamped(channels[track.channel], track.values.At(time), alpha);
    }
  }
  for (const auto& track : animation.colors) {
    slots[track.slot].color = Lerp(slots[track.slot].color, track.values.At(time), alpha);
  }
  // A picture cannot be blended, so it changes over only from half weight on.
  if (alpha < 0.5f) return;
  for (const auto& track : animation.parts) slots[track.slot].choice = Switched(track.choices, time, animation.loops);
}

// The value as shown: the animation's own plus what is left of the difference from the previous
// one.
Vec2 SkeletonPose::Channel(int bone, int channel) const {
  const int i = bone * kChannels + channel;
  return channels[i] + mixOffsets[i] * mixShare;
}

// Has to run before Rest overwrites the channels. It keeps the values as shown, including an
// unfinished mix, and until MixFromRemembered subtracts the new ones the offsets are whole values,
// not differences.
void SkeletonPose::Remember() {
  remembers = seen;
  for (size_t i = 0; i < channels.size(); ++i) mixOffsets[i] = channels[i] + mixOffsets[i] * mixShare;
}

// Only the difference fades, so the new animation runs at its own pace from its first frame, bones that the change
// leaves alone never notice it, and a change in the middle of a mix does not jump.
void SkeletonPose::MixFromRemembered(float seconds) {
  // Without a seen pose the share is 0, and the new animation shows at once.
  mixLeft = mixShare = remembers && seconds > 0 ? 1 : 0;
  mixPerSecond = seconds > 0 ? 1 / seconds : 0;
  for (size_t i = 0; i < channels.size(); ++i) {
    mixOffsets[i] -= channels[i];
    // Takes the short way round: from 170 to -170 degrees the difference of 340 becomes -20.
    if (i % kChannels == kRotate) mixOffsets[i].x = WithinHalfTurn(mixOffsets[i].x);
  }
}

void SkeletonPose::Pass(float seconds) {
  if (mixLeft > 0) {
    mixLeft = std::max(0.0f, mixLeft - seconds * mixPerSecond);
    // Eases the fade at both ends: with a quarter of the time left the share is about 0.16, at
    // half it is 0.5.
    mixShare = mixLeft * mixLeft * (3 - 2 * mixLeft);
  }
  if (weights.empty() || !animated) return;
  unswungSeconds = std::min(unswungSeconds + seconds, kMostSwaySteps * kSwayStep);
  // The small addition keeps rounding from losing a step that is just short of whole. A time of
  // 0.025 s makes one step and leaves about 0.008 s for the next Pass.
  const int steps = static_cast<int>(unswungSeconds / kSwayStep + 0.01f);
  if (steps == 0) return;
  unswungSeconds -= static_cast<float>(steps) * kSwayStep;
  for (Weight& weight : weights) Swing(weight, steps);
}

// A spring pulls a weight towards the end of a stiff arm on the bone, and the bone turns by the
// angle at which the weight lags. It reads the frame of the last placing, so the result shows at
// the next one.
void SkeletonPose::Swing(Weight& weight, int steps) {
  Bone& bone = bones[weight.bone];
  const RestBone::Sway& sway = *rig.bones[weight.bone].sway;
  const float size = glm::length(bone.frame.x);
  if (size < 1e-6f) return;
  // The frame already contains the last swing; taking it out keeps the swing from feeding on
  // itself.
  const Vec2 stiffAxis = Turned(bone.frame.x / size, Direction(-bone.swing));
  // The arm stands square to the bone: for a bone along (1, 0) it points to (0, -1), which is up.
  const Vec2 arm = Vec2(stiffAxis.y, -stiffAxis.x) * sway.length;
  const Vec2 rest = bone.frame.origin + arm;
  // A new weight starts at its place of rest without speed, or it would fly in from the origin.
  if (!weight.hangs) weight = {weight.bone, true, rest};
  for (int i = 0; i < steps; ++i) {
    // The position uses the velocity just updated, which keeps the spring steadier than the old
    // one would.
    weight.velocity += ((rest - weight.position) * sway.stiffness - weight.velocity * sway.damping) * kSwayStep;
    weight.position += weight.velocity * kSwayStep;
  }
  bone.swing = std::clamp(DegreesBetween(arm, weight.position - bone.frame.origin), -sway.most, sway.most);
}

// In three passes, so that the compiler works out the directions of four bones at a time.
void SkeletonPose::PlaceBones(int first) {
  // Bones before `first` keep their frames, and a parent must come before its children, since its
  // frame is read here.
  const std::span<const RestBone> rest = worn->bones;
  const int count = static_cast<int>(rest.size());
  const bool mixes = mixShare > 0;
  const auto channel = [&](int bone, int kind) {
    return mixes ? Channel(bone, kind) : channels[bone * kChannels + kind];
  };

  for (int i = first; i < count; ++i) {
    angles[i] = rest[i].rotation + channel(i, kRotate).x + bones[i].swing + bones[i].steer;
  }
  Directions(static_cast<int>(angles.size()), angles.data(), cosines.data(), sines.data());
  for (int i = first; i < count; ++i) {
    const Vec2 scale = channel(i, kScale) * rest[i].scale;
    const Frame2D local{Vec2(cosines[i], sines[i]) * scale.x, Vec2(-sines[i], cosines[i]) * scale.y,
                        rest[i].position + channel(i, kMove)};
    Bone& bone = bones[i];
    bone.frame = rest[i].parent < 0 ? local : bones[rest[i].parent].frame * local;
    // Holding replaces only the place; rotation and scale stay animated, and children inherit the
    // held origin.
    if (bone.isHeld) bone.frame.origin = bone.held;
  }
}

void SkeletonPose::Solve() {
  if (!constraints.empty()) {
    // Bend adds to steer, so leftovers of the last solve would pile up.
    for (Bone& bone : bones) bone.steer = 0;
  }
  PlaceBones(0);
  // In the order of their bones, since steering one places all later ones anew.
  for (int bone = 0; !constraints.empty() && bone < std::ssize(rig.bones); ++bone) {
    for (size_t i = 0; i < constraints.size(); ++i) {
      if (constraints[i].data->bone != bone) continue;
      Bone& target = *constraints[i].target;
      // A free target rests at its home, where its constraint has no effect.
      target.frame.origin = target.isHeld ? target.held : homes[i];
      if (target.isHeld) Steer(constraints[i], homes[i]);
    }
  }
  OnSolved.Invoke();
}

void SkeletonPose::Steer(const Constraint& constraint, Vec2 home) {
  const RigConstraint& data = *constraint.data;
  Bone& bone = bones[data.bone];
  const Vec2 from = bone.frame.origin, target = constraint.target->held;
  // A target 10 units from home at full mix gives a share of 0.25.
  const float share = Clamp01(constraint.mix) * Clamp01(glm::distance(target, home) / kTakeHoldDistance);
  switch (data.kind) {
    case RigConstraint::Kind::move: {
      const float distance = glm::distance(from, target);
      // The step is capped at `most`: 200 units away with a limit of 50 and a full share, the
      // factor is 0.25 and the bone moves 50.
      bone.frame.origin += (target - from) * (distance > data.most ? share * data.most / distance : share);
      // Starts after the bone, because placing it anew would undo the shift.
      return PlaceBones(data.bone + 1);
    }
    case RigConstraint::Kind::aim:
      bone.steer = std::clamp(DegreesBetween(home - from, target - from), -data.most, data.most) * share;
      // Here the bone itself is placed again too, since steer acts only through its angle.
      return PlaceBones(data.bone);
    case RigConstraint::Kind::bend: return Bend(data.bone, Lerp(from, target, share));
  }
}

// The law of cosines gives the angle of the joint, which stays on the side that the animation bent it to; then the
// whole limb turns to the goal.
void SkeletonPose::Bend(int end, Vec2 goal) {
  // The end bone needs a parent and a grandparent, both of which index the bones below.
  const int joint = rig.bones[end].parent, root = rig.bones[joint].parent;
  const Vec2 start = bones[root].frame.origin;
  const Vec2 upper = bones[joint].frame.origin - start, lower = bones[end].frame.origin - bones[joint].frame.origin;
  const float lengths = 2 * glm::length(upper) * glm::length(lower);
  if (lengths < 1e-6f) return;
  const Vec2 reach = goal - start;
  // Lengths 3 and 4 with a goal 5 away give (25 - 9 - 16) / 24 = 0, a right angle at the joint. A
  // goal out of reach gives more than 1, which the clamp turns into a straight limb.
  const float cosine = (glm::dot(reach, reach) - glm::dot(upper, upper) - glm::dot(lower, lower)) / lengths;
  const float bent = DegreesBetween(upper, lower);
  bones[joint].steer += std::copysign(std::acos(std::clamp(cosine, -1.0f, 1.0f)) * kRadToDeg, bent) - bent;
  // The joint must be placed first, as the turn of the root is measured from the end's new
  // position.
  PlaceBones(joint);
  bones[root].steer += DegreesBetween(bones[end].frame.origin - start, reach);
  PlaceBones(root);
}

// The channels, slots and frames stay as they are, so a caller that needs the rest pose must also
// call Rest and Solve, as Wear does.
void SkeletonPose::Forget() {
  for (Bone& bone : bones) {
    bone.isHeld = false;
    bone.swing = bone.steer = 0;
  }
  for (Weight& weight : weights) weight.hangs = false;
  mixLeft = mixShare = unswungSeconds = 0;
  animated = seen = false;
}

}  // namespace engine
