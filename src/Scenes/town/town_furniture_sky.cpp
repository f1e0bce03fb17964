// Two behaviours for a piece of furniture that has a sky of its own.

#include "Data/Economy/TownBackground.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_skin.h"

// Keeps its quads at the depth that they had at full size, until the background changes.
class town_furniture_back_school_004_fixskyquad : public Component {
  using Self = town_furniture_back_school_004_fixskyquad;

 public:
  FIELDS(Component, skin, quads);

  void Frame() override {
    const data_townBackground_element* background = skin->root ? skin->root->background->currentBackground : nullptr;
    if (background && backgroundBefore && background != backgroundBefore) depths.clear();
    if (background) backgroundBefore = background;

    if (depths.empty() && glm::distance(GetNode().LocalScale(), Vec3(1)) < 1e-5f) {
      for (const Node* quad : quads) depths.push_back(quad->WorldPosition().z);
    }
    for (size_t i = 0; i < depths.size(); ++i) quads[i]->SetWorldPosition({Vec2(quads[i]->WorldPosition()), depths[i]});
  }

 private:
  Ref<town_skin> skin;
  std::vector<Ref<Node>> quads;
  std::vector<float> depths;
  const data_townBackground_element* backgroundBefore = nullptr;
};

REGISTER_CLASS(town_furniture_back_school_004_fixskyquad);

// Each quad shows the part of a screen-sized picture that lies behind it, so the picture stays while the camera moves.
class town_furniture_back_school_004_parallax : public Component {
  using Self = town_furniture_back_school_004_parallax;

 public:
  FIELDS(Component, quads);

  void Created() override {
    root = GetNode().GetAbove<town>();
    Frame();
  }

  void Frame() override {
    if (!root || !root->cam()) return;
    const engine::Camera& camera = *root->cam()->cam;
    for (engine::SpriteRenderer* quad : quads) {
      const float z = quad->GetNode().WorldPosition().z, depth = z - camera.GetNode().WorldPosition().z;
      const Vec2 seen(camera.ViewToWorld({1, 1, depth}) - camera.ViewToWorld({0, 0, depth}));
      const Rect bounds = quad->Bounds();
      const Vec2 corner(camera.WorldToScreen({bounds.Min(), z}));
      quad->tiling = {bounds.Size() / seen, corner / camera.PixelRect().Size()};
    }
  }

 private:
  Ref<town> root;
  std::vector<Ref<engine::SpriteRenderer>> quads;
};

REGISTER_CLASS(town_furniture_back_school_004_parallax);
