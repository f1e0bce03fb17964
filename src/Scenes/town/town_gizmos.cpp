/*
 * Draws flat, half-transparent boxes over the town through the renderer's batch. Submit works in
 * layers: a thin upright stroke for each cell, a square for the camera, then two bands for each
 * furniture skin found below the root whose own switch is on.
 */
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/Renderer.h"
#include "Engine/Draw/Sprite.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_furniture.h"
#include "Scenes/town/town_skin.h"

// For developers, while the town's `showGizmos` is on: the cells, the camera's place, and what each piece covers.
class town_gizmos : public engine::Renderer {
 public:
  FIELDS(Renderer, root);

  void Submit(engine::Batch& batch) override {
    if (!root->showGizmos) return;
    constexpr float kCell = GridPosWidth::LENGTH_PER_GRID;
    const auto box = [&](Vec2 center, Vec2 size, Color ink) {
      const engine::Placement place(GetNode().WorldMatrix());
      batch.Stretched(engine::Sprite::White(), place, Rect::Around(center, size), ink);
    };

    for (int cell = -GridPosWidth::TOTAL_GRID_RADIUS; cell <= GridPosWidth::TOTAL_GRID_RADIUS; ++cell) {
      box({GridPosWidth::Get_ActualPosition(cell) - kCell / 2, 0}, {0.015f, 2}, {0, 0, 1, 0.5f});
    }
    if (root->cam()) box(Vec2(root->cam()->GetNode().LocalPosition()), Vec2(kCell), {1, 0, 0, 0.5f});
    for (const auto* skin : root->GetNode().GetAllBelow<town_skin_furniture>()) {
      if (!skin->showGizmos) continue;
      // The boxes are placed in this node's space, so the piece's world position has to be brought
      // into it first.
      const Vec2 feet(GetNode().ToLocal(skin->GetNode().WorldPosition()));
      box(feet, {GridPosWidth::Get_ActualWidth(skin->gridWidth()), 0.3f}, {0, 1, 0, 0.4f});
      box(feet, {skin->actualWidth(), 0.1f}, {1, 1, 0, 0.8f});
    }
  }

 private:
  Ref<town> root;
};

REGISTER_CLASS(town_gizmos);
