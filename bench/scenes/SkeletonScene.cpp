/*
 * Builds sixty walking figures, each with two bars. One static Figure reads parts.txt into a body
 * and a rig, and all skeletons point to that rig, which in turn points to the body beside it, so
 * the Figure must neither move nor die before them. Each actor has its own start time in the
 * animation and a Walker, which moves it about and changes the length of its front bar.
 */
#include <map>
#include <sstream>

#include "Engine/Animation/Skeleton.h"
#include "Engine/Core/Time.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Platform/Files.h"
#include "Engine/Tree/Node.h"
#include "Scenes.h"

using namespace engine;

namespace {

// The figure of parts.txt, with one looping animation, "Walk".
struct Figure {
  Figure() {
    body.animations.push_back({.name = "Walk", .length = 1, .loops = true});
    body.animationNumbers["Walk"] = 0;
    std::istringstream lines(files::Read(Setting("ART") + "/parts.txt").value());
    for (std::string line; std::getline(lines, line);) {
      if (!line.starts_with('#')) AddPart(std::istringstream(line));
    }
    // Waits until all parts are read, as the lines may name their slots in any order.
    std::ranges::sort(rig.looks, {}, &Rig::Look::slot);
    rig.body = &body;
    rig.bones = body.bones;
    rig.scale = kDrawingUnitsPerMetre;
  }

  void AddPart(std::istringstream line) {
    RestBone bone;
    std::string parent;
    Vec2 pivot{};
    int slot = 0;
    line >> bone.name >> parent >> bone.position.x >> bone.position.y >> pivot.x >> pivot.y >> slot;
    const int number = static_cast<int>(body.bones.size());
    // A dash marks a bone without a parent. Any other parent must stand on an earlier line, or at
    // throws.
    bone.parent = parent == "-" ? -1 : rig.boneNumbers.at(parent);
    rig.boneNumbers[bone.name] = number;
    body.bones.push_back(bone);

    std::vector<Keyframe<Vec2>> keys;
    // The time is taken before the key is added, so angles fall at 0, 0.25, 0.5 and so on; five of
    // them span the one second of the animation.
    for (float angle; line >> angle;) keys.push_back({keys.size() / 4.0f, {angle, 0}, KeyEase::linear});
    body.animations[0].bones.push_back({number * SkeletonAnimation::kChannels, {keys, 1, true}});

    const Sprite& sprite = Art(bone.name);
    body.slots.resize(std::max<size_t>(body.slots.size(), slot + 1));
    body.slots[slot] = {.name = bone.name, .bone = number};
    // The offset leads from pivot to centre: a 40 by 60 picture with its pivot at (10, 20) gets
    // (10, 10).
    rig.looks.push_back({slot, {{1, 0}, {0, -1}, sprite.size / 2.0f - pivot}, {nullptr, &sprite}});
  }

  Body body;
  Rig rig;
};

SpriteRenderer& AddBar(Node& actor, const std::string& picture, int order) {
  // The pivot is changed on a copy, because Art's sprite is shared. A map doesn't move its values
  // when others are added, so the pointers in earlier bars stay valid.
  static std::map<std::string, Sprite> fromUpperLeft;
  Sprite& sprite = fromUpperLeft[picture] = Art(picture);
  sprite.pivot = {0, 1};

  Node& node = actor.AddChild(picture);
  node.SetLocalPosition({-32, 190, 0});
  auto& bar = node.Add<SpriteRenderer>();
  bar.sprite = &sprite;
  bar.unitsPerMetre = 1;
  bar.mode = SpriteRenderer::Mode::Tiled;
  bar.size = sprite.size;
  bar.sortingOrder = order;
  return bar;
}

class Walker : public Component {
 public:
  // Place and speed follow from the number, so every run is alike. Places start within the range
  // Frame gives to Wander, and no speed is 0.
  Walker(int number, SpriteRenderer& health)
      : number(number),
        place(60 + 443 * number % 1160, 200 + 311 * number % 500),
        speed((number % 4 - 1.5f) / 2, (number % 6 - 2.5f) / 4),
        health(&health) {}

  void Frame() override {
    Wander(place, speed, {60, 200, 1160, 500});
    GetNode().SetLocalPosition({place.x, -place.y, -place.y});
    // Runs from 0 to 100 hundredths and starts over: number 3 at frame 60 gives 111 % 101 = 10, a
    // tenth of the full length.
    health->size.x = health->sprite->size.x * static_cast<float>((Time::FrameNumber() + 17 * number) % 101) / 100;
  }

 private:
  int number;
  Vec2 place, speed;
  Ref<SpriteRenderer> health;
};

}  // namespace

void BuildSkeletons(Node& root) {
  static const Figure figure;
  for (int number = 0; number < 60; ++number) {
    Node& actor = root.AddChild("actor");
    auto& skeleton = actor.Add<Skeleton>();
    skeleton.SetRig(&figure.rig);
    // 17 and 60 share no factor, so all sixty figures start at different sixtieths of the second.
    skeleton.Play("Walk", true)->time = 17 * number % 60 / 60.0f;
    // Each actor takes two orders of its own, the fill just above its back: 7 and 8 for number 3.
    AddBar(actor, "hp_back", 1 + 2 * number);
    actor.Add<Walker>(number, AddBar(actor, "hp_fill", 2 + 2 * number));
  }
}
