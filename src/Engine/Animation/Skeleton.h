#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Animation/SkeletonPose.h"
#include "Engine/Animation/SkeletonTracks.h"
#include "Engine/Draw/Renderer.h"

namespace engine {

struct Placement;

// A figure of the cast that moves and draws itself, in the world or below a canvas, with its feet on the node and
// looking right. Without a rig it accepts every call and does nothing. See docs/animation.md.
class Skeleton : public Renderer {
 public:
  static void Describe(Class<Skeleton>& c);

  const Rig* GetRig() const { return rig; }
  // Starts afresh: tracks are cleared, and the bones and constraints that were found before are gone.
  void SetRig(const Rig* value);
  // Changes into one of the rig's skins, in its rest pose until it is next advanced.
  void SetSkin(int index);

  // Both give none, and log, for an animation that the figure lacks. The pose follows at the next Advance.
  TrackEntry* Play(std::string_view name, bool loop, int track = 0);
  TrackEntry* Queue(std::string_view name, bool loop, int track = 0);
  bool IsPlaying(std::string_view name, int track = 0);

  // Moves time on, poses the figure and then tells the listeners, who may play and advance again. 0 only poses.
  void Advance(float seconds);

  // None without a rig.
  SkeletonPose* Pose();
  Bone* FindBone(std::string_view name) { return Pose() ? pose->FindBone(name) : nullptr; }
  Constraint* FindConstraint(std::string_view name) { return Pose() ? pose->FindConstraint(name) : nullptr; }
  // The box around what it shows now, in the node's space.
  Rect LocalBounds();
  // Whether it shows something at that point of the world. Its parts count with their corners rounded.
  bool IsDrawnAt(Vec3 point);

  void Animate() override;
  void Submit(Batch& batch) override;
  // Draws it as it stands now at another place, which is given in drawing units, y down.
  void DrawAt(Batch& batch, const Placement& place, const Paint& whole);

  SkeletonTracks tracks;
  bool byHand = false;  // its owner calls Advance; otherwise it follows the frame time
  float speed = 1;
  float emission = 0;          // 1 doubles the brightness
  std::string dissolvingSlot;  // the only one that `dissolve` eats away; left out: the whole figure

  Event<const SkeletonEvent&> OnEvent;
  // With the animation's name, at the end of every cycle.
  Event<const std::string&> OnComplete;
  Event<> OnRigChanged;

 protected:
  void Created() override;
  void Disabled() override;

 private:
  const SkeletonAnimation* Require(std::string_view name) const;
  template <class Visitor>
  void VisitParts(Visitor&& visit) const;
  std::string Problem() const;
  void PlayLooping(std::string_view name) { Play(name, true); }
  void PlayOnce(std::string_view name) { Play(name, false); }

  const Rig* rig = nullptr;
  std::string animation;  // what it plays from the start, looping
  std::unique_ptr<SkeletonPose> pose;
  std::vector<SkeletonTracks::Passed> passed;
  bool telling = false;
};

// Keeps its node on a bone of the nearest skeleton above: a place for effects, held things and health bars.
class BoneFollower : public Component {
 public:
  static void Describe(Class<BoneFollower>& c);
  const std::string& BoneName() const;

  std::string bone;    // left out: the node's name
  bool turns = false;  // it also takes the bone's rotation

 protected:
  void Created() override;

 private:
  std::string Problem() const;
  void FindBone();
  void Follow();

  Ref<Skeleton> skeleton;
  const Bone* followed = nullptr;
};

}  // namespace engine
