/*
 * Builds 2,000 sprites that drift, spin and turn round at the edges of a 1280 by 720 field. All
 * starting values come from the index, so every run moves alike.
 */
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Tree/Node.h"
#include "Scenes.h"

using namespace engine;

namespace {

class Drifter : public Component {
 public:
  explicit Drifter(int i)
      : place(i * 37 % 1280, i * 91 % 720), speed((i % 8 - 3.5f) / 2, (i % 6 - 2.5f) / 2), spin(0.02f * (i % 9 - 4)) {}

  void Frame() override {
    Wander(place, speed, {0, 0, 1280, 720});
    angle += spin;
    // Places count downwards from 0, so y is negated, and the angle with it.
    GetNode().SetLocalPosition({place.x, -place.y, 0});
    GetNode().SetLocalAngle(-angle * kRadToDeg);
  }

 private:
  Vec2 place, speed;
  float spin, angle = 0;
};

}  // namespace

void BuildSprites(Node& root) {
  for (int i = 0; i < 2000; ++i) {
    Node& node = root.AddChild("sprite");
    node.Add<Drifter>(i);
    auto& renderer = node.Add<SpriteRenderer>();
    renderer.sprite = &Art("s" + std::to_string(7 * i % 16));
    renderer.unitsPerMetre = 2;
    renderer.color = {1 - 0.25f * (i % 3), 1 - 0.2f * (i % 4), 1 - 0.15f * (i % 5), 1};
  }
}
