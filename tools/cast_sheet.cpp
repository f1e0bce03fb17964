// Draws figures of the cast as the game does, to look at while working on them.
//   cast_sheet OUT.png strip FIGURE ANIMATION...     eight moments of each; "Idle_Fight+Blend_Angry" lays one over
//   another cast_sheet OUT.png sheet ANIMATION SECONDS [FIGURE...]     side by side; none named: everybody
#include <cstdio>
#include <cstdlib>
#include <span>

#include "Engine/Animation/Skeleton.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

using namespace engine;

namespace {

constexpr float kStep = 1.0f / 60;
constexpr int kStripMoments = 8;

struct Moment {
  std::string figure, animations;
  float seconds = 0;
};

// Played up to the moment, a loop with a second of run-up, so that loose bones hang as they would.
void PlayTo(Skeleton& skeleton, std::string_view animations, float seconds) {
  for (int track = 0; !animations.empty(); ++track) {
    const size_t end = std::min(animations.find('+'), animations.size());
    if (TrackEntry* entry = skeleton.Play(animations.substr(0, end), false, track)) entry->speed = 0;
    animations.remove_prefix(std::min(end + 1, animations.size()));
  }
  const TrackEntry* base = skeleton.tracks.Current(0);
  for (long step = std::lround((seconds + (base && base->animation->loops ? 1 : 0)) / kStep); step >= 0; --step) {
    const float time = seconds - static_cast<float>(step) * kStep;
    for (int track = 0; TrackEntry* entry = skeleton.tracks.Current(track); ++track) {
      const float length = entry->animation->length;
      entry->time = entry->animation->loops ? time - std::floor(time / length) * length : time;
    }
    skeleton.Advance(kStep);
  }
}

// One unit of the world is a pixel; every figure is scaled to the same height.
bool Draw(std::span<const Moment> moments, int columns, int cell, const std::string& file) {
  const PixelSize size{columns * cell, (static_cast<int>(moments.size()) + columns - 1) / columns * cell};
  for (int i = 0; i < std::ssize(moments); ++i) {
    Node& node = World::Root().AddChild("figure");
    auto& skeleton = node.Add<Skeleton>();
    skeleton.SetRig(Rig::Load(moments[i].figure));
    if (!skeleton.GetRig()) return false;
    const Bone* head = skeleton.FindBone("Pivot_Head");
    node.SetLocalScale(Vec3(0.62f * cell / (head ? head->Position().y : skeleton.LocalBounds().YMax())));
    node.SetLocalPosition(
        {(i % columns + 0.5f) * cell - size.width / 2.0f, size.height / 2.0f - (i / columns + 0.91f) * cell, 0});
    PlayTo(skeleton, moments[i].animations, moments[i].seconds);
  }
  Camera* camera = &World::Root().AddChild("camera").Add<Camera>();
  camera->orthographicSize = size.height / 2.0f;
  camera->background = {207 / 255.0f, 227 / 255.0f, 200 / 255.0f, 1};
  return Capture({&camera, 1}, size).SavePng(file);
}

bool Strip(const std::string& file, const std::string& figure, std::span<const std::string> animations) {
  const Rig* rig = Rig::Load(figure);
  std::vector<Moment> moments;
  for (const std::string& name : animations) {
    const SkeletonAnimation* animation = rig ? rig->FindAnimation(name.substr(0, name.find('+'))) : nullptr;
    const float apart = animation ? animation->length / (animation->loops ? kStripMoments : kStripMoments - 1) : 0;
    for (int i = 0; i < kStripMoments; ++i) moments.push_back({figure, name, apart * static_cast<float>(i)});
  }
  return Draw(moments, kStripMoments, 200, file);
}

bool Sheet(const std::string& file, const std::string& animation, float seconds, std::vector<std::string> figures) {
  const bool everybody = figures.empty();
  std::vector<Moment> moments;
  for (const std::string& figure : everybody ? Rig::AllNames() : figures)
    moments.push_back({figure, animation, seconds});
  return everybody ? Draw(moments, 24, 100, file) : Draw(moments, 8, 200, file);
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> words(arguments, arguments + count);
  if (count < 5 || (words[2] != "strip" && words[2] != "sheet")) {
    std::puts("cast_sheet OUT.png strip FIGURE ANIMATION...\ncast_sheet OUT.png sheet ANIMATION SECONDS [FIGURE...]");
    return 2;
  }
  const bool drawn = words[2] == "strip" ? Strip(words[1], words[3], std::span(words).subspan(4))
                                         : Sheet(words[1], words[3], std::strtof(arguments[4], nullptr),
                                                 {words.begin() + 5, words.end()});
  World::Reset();
  return drawn ? 0 : 1;
}
