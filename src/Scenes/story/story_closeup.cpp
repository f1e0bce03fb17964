#include "Scenes/story/story_closeup.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Ui/RectTransform.h"

using engine::Rig;
using engine::Skeleton;

DESCRIBE(story_closeup, engine::Skeleton);

Skeleton* story_closeup::FindOnStage(const Node& stage, std::string_view code) {
  const std::string dressed = Concat("hero.", code, ".");
  for (Skeleton* figure : stage.GetAllBelow<Skeleton>()) {
    if (!figure->GetRig() || dynamic_cast<story_closeup*>(figure)) continue;
    const std::string_view name = figure->GetRig()->name;
    if (name.starts_with(code) && (name.size() == code.size() || name[code.size()] == '_')) return figure;
    if (name.starts_with(dressed)) return figure;
  }
  return nullptr;
}

bool story_closeup::Show(std::string_view talker_id, const Node& whereToLook) {
  talker = talker_id;
  stage = &whereToLook;
  onStage = talker.empty() ? nullptr : FindOnStage(whereToLook, talker);
  const Rig* own = talker.empty() || onStage ? nullptr : Rig::Load(talker);
  if (own != GetRig()) {
    SetRig(own);
    if (own) Play("Idle", true);
    // A monster's own face is the one it fights with.
    if (own && talker.starts_with("monster_") && own->FindAnimation("Face_happy")) Play("Face_happy", true, 1);
  }
  if (const Rig* shown = onStage ? onStage->GetRig() : own) Cut(*shown);
  return onStage || own;
}

// Portraits are cut for the pose in which figures have their pictures taken; from there on the cut follows the head.
void story_closeup::Cut(const Rig& rig) {
  engine::SkeletonPose still(rig);
  const engine::SkeletonAnimation* posing = rig.FindAnimation("Pose_A");
  if (!posing) posing = rig.FindAnimation("Idle");
  if (posing) still.Apply(*posing, 0);
  still.Solve();
  const auto eyes = std::ranges::find(rig.body->slots, "eyes", &engine::Body::Slot::name);
  head = eyes == rig.body->slots.end() ? 0 : eyes->bone;
  const engine::Frame2D& face = still.FrameOfBone(head);
  const Vec2 way = rig.portrait.Center() - face.origin;
  middle = {glm::dot(way, face.x) / glm::dot(face.x, face.x), glm::dot(way, face.y) / glm::dot(face.y, face.y)};
  side = rig.portrait.width;
}

// The search walks the whole stage.
bool story_closeup::HasSteppedIn() {
  constexpr float kLookEvery = 0.1f;
  untilNextLook -= Time::Delta();
  if (untilNextLook > 0) return false;
  untilNextLook = kLookEvery;
  return FindOnStage(*stage, talker);
}

void story_closeup::Animate() {
  // In the middle of a line somebody may leave the stage, change into somebody else, or only now step in.
  if (!talker.empty() && !onStage && (!GetRig() || HasSteppedIn())) Show(talker, *stage);
  Skeleton::Animate();
}

void story_closeup::Submit(engine::Batch& batch) {
  Skeleton& figure = onStage ? *onStage : *this;
  if (!figure.Pose()) return;
  const Rect window = engine::RectTransform::Of(GetNode()).LocalRect();
  const float zoom = window.width / side;
  const Vec2 seen = figure.Pose()->FrameOfBone(head).At(middle);
  const engine::Placement at = engine::Placement(GetNode().WorldMatrix()).Inner(window.Center(), {zoom, 0}, {0, -zoom});
  figure.DrawAt(batch, at.Inner(-seen, {1, 0}, {0, 1}), FinalPaint());
}
