#include "Scenes/story/story_figure.h"

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"

namespace {

constexpr Color kListening{0.9f, 0.9f, 0.9f, 1};
// In any other pose the body keeps still.
constexpr std::string_view kStanding = "Idle";
constexpr float kTurningTime = 0.1f;

}  // namespace

DESCRIBE(story_manager_dialogue_portrait_prefab_character, Component);

void story_manager_dialogue_portrait_prefab_character::Turn(bool left) {
  const float wanted = left ? -1 : 1;
  if (facing == wanted || (std::abs(facing) == 1 && HasEyesShut() && !HoldsSomething())) return;
  const Vec3 scale = GetNode().LocalScale();
  if (facing == 0) width = std::abs(scale.x);
  const float step = Time::Delta() / kTurningTime * 2;
  facing = facing == 0 ? wanted : std::clamp(wanted, facing - step, facing + step);
  if (facing == 0) facing = wanted * 0.01f;
  GetNode().SetLocalScale({width * facing, scale.y, scale.z});
}

DESCRIBE(story_figure, story_manager_dialogue_portrait_prefab_character, skeleton, pose, face, largestScale, room);

void story_figure::Created() {
  skeleton->Advance(0);
  const Rect bounds = skeleton->LocalBounds();
  const float scale = std::min({largestScale, room.x / bounds.width, room.y / bounds.YMax()});
  skeleton->GetNode().SetLocalScale(Vec3(scale));
  headTop = {0, bounds.YMax() * scale};
  back = -bounds.x * scale;
}

void story_figure::Enabled() {
  skeleton->Play(pose, true, kBody);
  Set_face(std::string(face));
}

bool story_figure::HoldsSomething() const { return skeleton->tracks.Current(kHands); }

void story_figure::Set_face(std::string_view code) {
  face = code;
  Overlay(kFace, Concat("Face_", code));
  speaks ? Speak() : Rest();
}

void story_figure::Set_Talking(bool isTalking) {
  skeleton->color = isTalking ? engine::kWhite : kListening;
  if (isTalking) {
    Speak();
  } else {
    Fall_Silent();
  }
}

void story_figure::Set_Feeling(std::string_view emoticon) {
  feeling = emoticon;
  if (!speaks) Rest();
}

void story_figure::Speak() {
  speaks = true;
  Overlay(kMouth, Concat("Talk_", face));
  if (pose == kStanding && !Overlay(kActing, Concat("Say_", face))) Overlay(kActing, "Say_idle");
}

void story_figure::Fall_Silent() {
  if (!std::exchange(speaks, false)) return;
  skeleton->tracks.Clear(kMouth);
  Rest();
}

void story_figure::Rest() {
  if (pose != kStanding) return;
  const engine::Rig* rig = skeleton->GetRig();
  const std::string mood = Concat("Mood_", face);
  const std::string_view lasting = rig && rig->FindAnimation(mood) ? std::string_view(mood) : kStanding;
  if (feeling.empty() || !Overlay(kActing, Concat("Feel_", feeling))) {
    skeleton->Play(lasting, true, kActing);
  } else if (!skeleton->tracks.Current(kActing)->loop) {
    skeleton->Queue(lasting, true, kActing);
    feeling.clear();
  }
}

bool story_figure::Overlay(Track track, std::string_view animation) {
  const engine::Rig* rig = skeleton->GetRig();
  const engine::SkeletonAnimation* found = rig ? rig->FindAnimation(animation) : nullptr;
  if (found) {
    skeleton->Play(animation, found->loops || track == kMouth, track);
  } else {
    skeleton->tracks.Clear(track);
  }
  return found;
}
