#include "Scenes/story/story_figure.h"

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"

namespace {

constexpr Color kListening{0.9f, 0.9f, 0.9f, 1};

}  // namespace

DESCRIBE(story_manager_dialogue_portrait_prefab_character, Component);

void story_manager_dialogue_portrait_prefab_character::Turn(bool left) {
  const Vec3 scale = GetNode().LocalScale();
  if ((scale.x < 0) != left) GetNode().SetLocalScale({-scale.x, scale.y, scale.z});
}

DESCRIBE(story_figure, story_manager_dialogue_portrait_prefab_character, skeleton, pose, face, largestScale, room);

void story_figure::Created() {
  skeleton->Advance(0);
  const Rect bounds = skeleton->LocalBounds();
  const float scale = std::min({largestScale, room.x / bounds.width, room.y / bounds.YMax()});
  skeleton->GetNode().SetLocalScale(Vec3(scale));
  headTop = {0, bounds.YMax() * scale};
}

void story_figure::Enabled() {
  skeleton->Play(pose, true, kBody);
  Set_face(std::string(face));
}

void story_figure::Set_face(std::string_view code) {
  face = code;
  Overlay(kFace, Concat("Face_", code), true);
}

void story_figure::Set_Talking(bool isTalking) {
  skeleton->color = isTalking ? engine::kWhite : kListening;
  // A mood keeps its mouth.
  Overlay(kMouth, isTalking && face == "idle" ? "Face_talk" : "", false);
}

void story_figure::Overlay(Track track, std::string_view animation, bool loop) {
  const engine::Rig* rig = skeleton->GetRig();
  if (!rig || !rig->FindAnimation(animation)) return skeleton->tracks.Clear(track);
  skeleton->Play(animation, loop, track);
}
