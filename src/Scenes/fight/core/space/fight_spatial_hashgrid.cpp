/*
 * Sorts actors into grid cells by the bounds of their move collision, and answers which actors
 * share cells with a point, box, circle or shape. The lists are a snapshot: clear the grid and
 * assign the actors again after they move. Cell sizes are worked out from the fight manager's play
 * area at each call, so that manager must exist. The queries give candidates by cell, not proven
 * hits.
 */
#include "Scenes/fight/core/space/fight_spatial_hashgrid.h"

#include "Engine/Draw/DebugLines.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"

void fight_spatial_hashgrid::Clear_HashGrid() {
  for (auto& cell : character_grid) cell.clear();
}

void fight_spatial_hashgrid::Assign_Character(fight_actor_animate* character) {
  const Color color =
      character->team == fight_actor::Team::Monster ? engine::DebugLines::kYellow : engine::DebugLines::kGreen;
  for (const int cell : get_grid_indexes(character)) {
    engine::DebugLines::Box(get_grid_rect(cell), fight_manager::ins->play_area_z(), color);
    character_grid[cell].push_back(character);
  }
}

int fight_spatial_hashgrid::get_grid_index(Vec2 pos) const {
  const Rect first = get_grid_rect(0);
  // Measured in cells from the lower left corner. With `wh` 4, a point at 2.7 and 9 cells is
  // clamped to column 2, row 3, and so gets index 2 + 3 * 4 = 14.
  const Vec2 cells = (pos - first.Min()) / first.Size();
  const auto whole = [&](float count) { return static_cast<int>(std::clamp<float>(count, 0, wh - 1)); };
  return whole(cells.x) + whole(cells.y) * wh;
}

Rect fight_spatial_hashgrid::get_grid_rect(int index) const {
  const Rect area = fight_manager::ins->play_area_rect();
  const Vec2 size = area.Size() / static_cast<float>(wh);
  const Vec2 corner = area.Min() + Vec2(index % wh, index / wh) * size;
  return {corner.x, corner.y, size.x, size.y};
}

fight_spatial_hashgrid::Cells fight_spatial_hashgrid::get_grid_indexes(const Rect& rect) const {
  // The two corners span a block of cells. With `wh` 4, corners in 5 and 10 give columns 1 to 2
  // and rows 1 to 2: cells 5, 9, 6, 10.
  const int low = get_grid_index(rect.Min()), high = get_grid_index(rect.Max());
  Cells cells;
  for (int column = low % wh; column <= high % wh; ++column) {
    for (int row = low / wh; row <= high / wh; ++row) cells.push_back(column + row * wh);
  }
  return cells;
}

fight_spatial_hashgrid::Cells fight_spatial_hashgrid::get_grid_indexes(const CollisionInfo* shape) const {
  // A null shape fails both casts and covers nothing. A circle counts by its bounding box, so
  // cells at its corners may be included without being touched.
  const bool covers = dynamic_cast<const RectCollisionInfo*>(shape) || dynamic_cast<const CircleCollisionInfo*>(shape);
  return covers ? get_grid_indexes(shape->Bounds()) : Cells{};
}

fight_spatial_hashgrid::Cells fight_spatial_hashgrid::get_grid_indexes(const fight_actor_animate* character) const {
  return get_grid_indexes(character->colliderholder->moveCollision());
}

Actors fight_spatial_hashgrid::get_characters(const Cells& cells) const {
  Actors found;
  for (const int cell : cells) found.append(character_grid[cell]);
  return found;
}

Actors fight_spatial_hashgrid::get_characters(const BoxCollider2D& box) const {
  return get_characters(CollisionChecker::RectFromBoxCollider2D(box));
}

Actors fight_spatial_hashgrid::get_characters(const CircleCollider2D& circle) const {
  return get_characters(CollisionChecker::CircleFromCircleCollider2D(circle));
}

const std::vector<fight_actor_animate*>& fight_spatial_hashgrid::get_characters(Vec2 world_pos) const {
  // The grid's own list, not a copy: the next clearing empties it under the caller.
  return character_grid[get_grid_index(world_pos)];
}

void fight_spatial_hashgrid::DebugDrawHashGrid() const {
  for (int cell = 0; cell < wh * wh; ++cell) {
    engine::DebugLines::Box(get_grid_rect(cell), fight_manager::ins->play_area_z(), engine::DebugLines::kRed);
  }
}
