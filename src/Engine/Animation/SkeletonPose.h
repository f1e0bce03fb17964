#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Animation/Rig.h"
#include "Engine/Core/Event.h"

namespace engine {

class SkeletonPose;

// A bone of one skeleton. Positions are in skeleton space, the local space of the skeleton's node; angles are degrees,
// anticlockwise. It lives until the skeleton is destroyed or gets another rig.
class Bone {
 public:
  const std::string& Name() const;
  Vec2 Position() const;
  float Rotation() const;
  // As animated, against its parent.
  float LocalRotation() const;
  Vec2 LocalScale() const;

  // Holds the bone there, whatever is animated, until it is released or the skeleton is disabled. Its children,
  // constraints and followers move at once.
  void SetPosition(Vec2 position);
  void Release();

 private:
  friend class SkeletonPose;

  Frame2D frame;
  Vec2 held{};
  bool isHeld = false;
  float swing = 0;  // what sway adds to its rotation
  float steer = 0;  // and what a constraint adds
  SkeletonPose* pose = nullptr;
  int number = 0;
};

// An IK or transform constraint of one skeleton: code places the target, and the rig says what follows it.
struct Constraint {
  const RigConstraint* data = nullptr;
  Bone* target = nullptr;
  float mix = 1;
};

// Where one skeleton's bones stand and what its slots show. Animations are applied to it, then it is solved.
class SkeletonPose {
 public:
  struct Slot {
    int choice = 0;
    Vec4 color{1};
  };

  explicit SkeletonPose(const Rig& rig);
  SkeletonPose(const SkeletonPose&) = delete;
  SkeletonPose& operator=(const SkeletonPose&) = delete;

  Bone* FindBone(std::string_view name);
  Constraint* FindConstraint(std::string_view name);

  // Takes the proportions and pictures of another figure of the same body type.
  void Wear(const Rig& skin);
  const Rig& Worn() const { return *worn; }

  void Rest();
  void Apply(const SkeletonAnimation& animation, float time, float alpha = 1);
  // Time has passed in this pose. One that was only struck, like a new skin's first, is nothing to mix from.
  void MarkSeen() { seen = animated; }
  // Around a change of animation: the difference that it made to the bones fades within `seconds`.
  void Remember();
  void MixFromRemembered(float seconds);
  // Lets loose bones swing and the mix fade.
  void Pass(float seconds);
  // Works out where the bones stand, and tells `OnSolved`.
  void Solve();
  // Drops all that earlier frames and code left behind: for a pooled copy's next use.
  void Forget();

  // From drawing units to skeleton space.
  Vec2 ToSkeletonSpace() const { return Vec2(1, -1) * (worn->scale / kDrawingUnitsPerMetre); }
  const Frame2D& FrameOfBone(int bone) const { return bones[bone].frame; }
  std::span<const Slot> Slots() const { return slots; }

  Event<> OnSolved;

 private:
  friend class Bone;

  struct Weight {
    int bone = 0;
    bool hangs = false;
    Vec2 position{}, velocity{};
  };

  Vec2 Channel(int bone, int channel) const;
  void PlaceBones(int first);
  void Swing(Weight& weight, int steps);
  void Steer(const Constraint& constraint, Vec2 home);
  void Bend(int end, Vec2 goal);

  const Rig& rig;
  const Rig* worn = nullptr;
  std::vector<Bone> bones;  // the rig's, then the targets of its constraints
  std::vector<Slot> slots;
  std::vector<Vec2> channels;
  std::vector<float> angles, cosines, sines;  // by bone, filled up to a multiple of four
  std::vector<Weight> weights;
  std::vector<Constraint> constraints;
  std::vector<Vec2> homes;  // by constraint

  std::vector<Vec2> mixOffsets;  // by channel
  float mixLeft = 0, mixPerSecond = 0, mixShare = 0;
  float unswungSeconds = 0;
  bool animated = false, seen = false, remembers = false;
};

}  // namespace engine
