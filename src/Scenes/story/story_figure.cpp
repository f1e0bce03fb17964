#include "Scenes/story/story_figure.h"

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"

namespace {

constexpr Color kListening{0.9f, 0.9f, 0.9f, 1};

}  // namespace

using Character = story_manager_dialogue_portrait_prefab_character;

REGISTER_CLASS(story_manager_dialogue_portrait_prefab_character);
void Character::Describe(Class<Character>& c) { c.Base<Component>(); }

void Character::Turn(bool left) {
  const Vec3 scale = GetNode().LocalScale();
  if ((scale.x < 0) != left) GetNode().SetLocalScale({-scale.x, scale.y, scale.z});
}

REGISTER_CLASS(story_figure);
void story_figure::Describe(Class<story_figure>& c) {
  c.Base<Character>();
  c.Field("skeleton", &story_figure::skeleton);
  c.Field("face", &story_figure::face);
  c.Field("largestScale", &story_figure::largestScale);
  c.Field("room", &story_figure::room);
}

void story_figure::Created() {
  skeleton->Advance(0);
  const Rect bounds = skeleton->LocalBounds();
  const float scale = std::min({largestScale, room.x / bounds.width, room.y / bounds.YMax()});
  skeleton->GetNode().SetLocalScale(Vec3(scale));
  headTop = {0, bounds.YMax() * scale};
}

void story_figure::Enabled() {
  skeleton->Play("Idle", true, kBody);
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
