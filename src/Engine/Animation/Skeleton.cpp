/*
 * Plays a rig's animations and draws the figure. Each Advance moves the tracks on, applies them to
 * the pose, solves it and then tells listeners what was passed; drawing, bounds and hit tests read
 * the solved pose through VisitParts. The pose is made on first use and thrown away when the rig
 * changes, so anything that points into it must be fetched again, as BoneFollower does on
 * OnRigChanged.
 */
#include "Engine/Animation/Skeleton.h"

#include <glm/common.hpp>

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Tree/Node.h"

namespace engine {
namespace {

// Loops are played cycle by cycle, so a step needs some bound.
constexpr float kLongestStep = 3600;

}  // namespace

REGISTER_CLASS(Skeleton);
void Skeleton::Describe(Class<Skeleton>& c) {
  c.Base<Renderer>();
  MEMBERS(rig, animation, byHand, speed, emission, dissolvingSlot, PlayLooping, PlayOnce);
  c.Validate(&Skeleton::Problem);
}

std::string Skeleton::Problem() const {
  if (rig && !dissolvingSlot.empty() && !rig->PictureOf(dissolvingSlot)) {
    return Concat(rig->name, " shows nothing in the slot \"", dissolvingSlot, "\"");
  }
  if (!rig || animation.empty() || rig->FindAnimation(animation)) return "";
  return Concat(rig->name, " has no animation \"", animation, "\"");
}

void Skeleton::Created() {
  // Whatever was played on track 0 before this goes first. Otherwise the pose is solved here, so
  // that the figure doesn't wait for its first Animate.
  if (!rig || animation.empty() || tracks.Current(0)) return;
  Play(animation, true);
  tracks.ApplyTo(*Pose());
  pose->Solve();
}

void Skeleton::Disabled() {
  Renderer::Disabled();
  if (!pose) return;
  pose->Forget();
  pose->Solve();
}

// Null only without a rig. Callers use it both to make the pose and to test for one.
SkeletonPose* Skeleton::Pose() {
  if (!pose && rig) pose = std::make_unique<SkeletonPose>(*rig);
  return pose.get();
}

void Skeleton::SetRig(const Rig* value) {
  rig = value;
  // The pose and the track entries refer to the old rig, so both go before listeners are told; a
  // listener that asks for the pose gets one of the new rig.
  pose.reset();
  tracks.ClearAll();
  OnRigChanged.Invoke();
}

void Skeleton::SetSkin(int index) {
  // An unusable index leaves the present look. The rig itself stays, so later indices still count
  // from its own list of skins.
  if (const Rig* skin = rig ? rig->Skin(index) : nullptr) Pose()->Wear(*skin);
}

const SkeletonAnimation* Skeleton::Require(std::string_view name) const {
  const SkeletonAnimation* found = rig ? rig->FindAnimation(name) : nullptr;
  if (rig && !found) LogWarning(rig->name, " : ", name, " not exists!");
  return found;
}

TrackEntry* Skeleton::Play(std::string_view name, bool loop, int track) {
  const SkeletonAnimation* found = Require(name);
  return found ? tracks.Set(track, *found, loop) : nullptr;
}

TrackEntry* Skeleton::Queue(std::string_view name, bool loop, int track) {
  const SkeletonAnimation* found = Require(name);
  return found ? tracks.Queue(track, *found, loop) : nullptr;
}

bool Skeleton::IsPlaying(std::string_view name, int track) {
  const TrackEntry* entry = tracks.Current(track);
  return entry && entry->animation->name == name;
}

void Skeleton::Animate() {
  if (!byHand) Advance(Time::Delta());
}

void Skeleton::Advance(float seconds) {
  if (!Pose()) return;
  // A negative product stands still instead of running backwards. Even at 0 seconds the steps
  // below run, so a newly set animation shows.
  seconds = seconds * speed > 0 ? std::min(seconds * speed, kLongestStep) : 0;
  tracks.Advance(seconds, passed);
  pose->Pass(seconds);
  tracks.ApplyTo(*pose);
  if (seconds > 0) pose->MarkSeen();
  pose->Solve();

  // What a listener's own Advance passes joins the end of the list, so everything is told in the order it happened.
  if (telling || passed.empty()) return;
  telling = true;
  for (size_t i = 0; i < passed.size(); ++i) {
    // A copy, because a listener's Advance can grow the list and move its elements.
    const SkeletonTracks::Passed next = passed[i];
    next.event ? OnEvent.Invoke(*next.event) : OnComplete.Invoke(next.animation->name);
  }
  passed.clear();
  telling = false;
}

// Calls visit(sprite, its frame in drawing units, its colour, its slot) from back to front.
template <class Visitor>
void Skeleton::VisitParts(Visitor&& visit) const {
  const Rig& worn = pose->Worn();
  for (const Rig::Look& look : worn.looks) {
    const SkeletonPose::Slot& slot = pose->Slots()[look.slot];
    const Sprite* sprite = look.sprites[slot.choice];
    // Hidden and fully transparent parts are skipped for drawing, bounds and hit tests alike.
    if (!sprite || slot.color.a <= 0) continue;
    const Body::Slot& place = worn.body->slots[look.slot];
    // Read from right to left: from the sprite to its bone, then from the bone to the figure.
    visit(*sprite, pose->FrameOfBone(place.bone) * look.place, slot.color, place);
  }
}

void Skeleton::Submit(Batch& batch) {
  if (!Pose()) return;
  const Vec2 units = pose->ToSkeletonSpace();
  Paint whole = FinalPaint();
  // An emission of 0.5 makes the colours 1.5 times as bright; alpha stays.
  whole.tint = whole.tint * Color{1 + emission, 1 + emission, 1 + emission, 1};
  DrawAt(batch, Placement(GetNode().WorldMatrix()).Scaled(units.x, units.y), whole);
}

void Skeleton::DrawAt(Batch& batch, const Placement& root, const Paint& whole) {
  if (!Pose()) return;
  Paint sound = whole;
  // With a slot named, only that part dissolves and the others get a dissolve of 0. With none
  // named, `sound` keeps the dissolve and the whole figure fades.
  if (!dissolvingSlot.empty()) sound.dissolve = 0;
  const Ink plain(whole), plainSound(sound);
  VisitParts([&](const Sprite& sprite, const Frame2D& frame, const Vec4& color, const Body::Slot& slot) {
    const Placement place = root.Inner(frame.origin, frame.x, frame.y);
    const bool dissolves = slot.name == dissolvingSlot;
    if (color == Vec4(1)) return batch.Picture(sprite, place, dissolves ? plain : plainSound);
    batch.Picture(sprite, place, Paint{.tint = {color.r, color.g, color.b, color.a}}.Then(dissolves ? whole : sound));
  });
}

Rect Skeleton::LocalBounds() {
  if (!Pose()) return {};
  // The corners start the wrong way round, so any point replaces both. If no part is visited they
  // stay so, and the bounds come out empty.
  Vec2 low(std::numeric_limits<float>::max()), high = -low;
  VisitParts([&](const Sprite& sprite, const Frame2D& frame, const Vec4&, const Body::Slot&) {
    const Rect drawn = sprite.DrawnAboutPivot();
    // A part may be turned, so any of its four corners can be the outermost.
    for (const Vec2 corner : {drawn.Min(), drawn.Max(), Vec2(drawn.x, drawn.YMax()), Vec2(drawn.XMax(), drawn.y)}) {
      const Vec2 point = frame.At(corner) * pose->ToSkeletonSpace();
      low = glm::min(low, point);
      high = glm::max(high, point);
    }
  });
  return low.x <= high.x ? Rect::FromCorners(low, high) : Rect{};
}

bool Skeleton::IsDrawnAt(Vec3 point) {
  if (!Pose()) return false;
  const Vec2 wanted = Vec2(GetNode().ToLocal(point)) / pose->ToSkeletonSpace();
  bool isDrawn = false;
  VisitParts([&](const Sprite& sprite, const Frame2D& frame, const Vec4&, const Body::Slot&) {
    // The determinant of the part's axes, by which the point is taken back into the sprite's
    // space. At 0 the part is squashed flat and there is no way back.
    const float area = frame.x.x * frame.y.y - frame.x.y * frame.y.x;
    if (area == 0) return;
    const Vec2 way = wanted - frame.origin;
    const Vec2 place{(way.x * frame.y.y - way.y * frame.y.x) / area, (frame.x.x * way.y - frame.x.y * way.x) / area};
    const Rect drawn = sprite.DrawnAboutPivot();
    const Vec2 off = glm::abs(place - drawn.Center()) / (drawn.Size() / 2.0f);
    // A rounded box rather than the full rectangle: a corner gives 1 + 1 and is out, while 0.75 of
    // the way to it gives 0.84 and is in.
    isDrawn |= off.x * off.x * off.x + off.y * off.y * off.y <= 1;
  });
  return isDrawn;
}

REGISTER_CLASS(BoneFollower);
void BoneFollower::Describe(Class<BoneFollower>& c) {
  c.Base<Component>();
  MEMBERS(bone, turns);
  c.Validate(&BoneFollower::Problem);
}

const std::string& BoneFollower::BoneName() const { return bone.empty() ? GetNode().Name() : bone; }

std::string BoneFollower::Problem() const {
  const Skeleton* above = GetNode().GetAbove<Skeleton>();
  if (!above) return "a bone follower needs a skeleton above it";
  const Rig* rig = above->GetRig();
  // A passing pose of the rig is asked, so that checking works without the skeleton having made
  // its own.
  return !rig || SkeletonPose(*rig).FindBone(BoneName()) ? "" : Concat(rig->name, " has no bone \"", BoneName(), "\"");
}

void BoneFollower::Created() {
  skeleton = GetNode().GetAbove<Skeleton>();
  if (!skeleton) return LogWarning(GetNode().Path(), ": ", Problem());
  skeleton->OnRigChanged.Add(this, &BoneFollower::FindBone);
  FindBone();
}

void BoneFollower::FindBone() {
  // Without a rig there is nothing to follow yet; OnRigChanged calls this again.
  if (!skeleton->Pose()) return;
  followed = skeleton->FindBone(BoneName());
  // Returning before the subscription keeps Follow from running without a bone.
  if (!followed) return LogWarning(GetNode().Path(), ": ", Problem());
  skeleton->Pose()->OnSolved.Add(this, &BoneFollower::Follow);
  Follow();
}

void BoneFollower::Follow() {
  if (!IsEnabled()) return;
  Node& node = GetNode();
  if (node.Parent() == &skeleton->GetNode()) {
    // The bone's position is in the skeleton's space, which is this node's parent space here, so
    // it fits as it is and the node keeps its own depth.
    node.SetLocalPosition({followed->Position(), node.LocalPosition().z});
  } else {
    node.SetWorldPosition(skeleton->GetNode().ToWorld({followed->Position(), 0}));
  }
  if (turns) node.SetLocalAngle(followed->Rotation());
}

}  // namespace engine
