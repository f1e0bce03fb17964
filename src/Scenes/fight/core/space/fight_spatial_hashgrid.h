#pragma once

#include <vector>

#include "Scenes/fight/core/Collision.h"
#include "Scenes/fight/core/FightTypes.h"

// Cuts the play area into `wh` by `wh` cells, counted row by row from the lower left, and knows whose body reaches into
// which: a first sieve for crowds. What lies outside belongs to the nearest cell.
class fight_spatial_hashgrid {
 public:
  using Cells = engine::InlineList<int, 64>;

  explicit fight_spatial_hashgrid(int wh) : wh(wh) { Initialize_HashGrid(); }

  void Initialize_HashGrid() { character_grid.assign(wh * wh, {}); }
  void Clear_HashGrid();
  void Assign_Character(fight_actor_animate* character);

  int get_grid_index(Vec2 pos) const;
  Rect get_grid_rect(int index) const;
  // Column by column. Of the shapes, only rects and circles cover any.
  Cells get_grid_indexes(const Rect& rect) const;
  Cells get_grid_indexes(const KervoCircle& circle) const { return get_grid_indexes(circle.Bounds()); }
  Cells get_grid_indexes(const CollisionInfo* shape) const;
  Cells get_grid_indexes(const fight_actor_animate* character) const;

  // An actor is named once for each of these cells that it is in.
  Actors get_characters(const Cells& cells) const;
  Actors get_characters(const CollisionInfo* shape) const { return get_characters(get_grid_indexes(shape)); }
  Actors get_characters(const Rect& rect) const { return get_characters(get_grid_indexes(rect)); }
  Actors get_characters(const KervoCircle& circle) const { return get_characters(circle.Bounds()); }
  Actors get_characters(const BoxCollider2D& box) const;
  Actors get_characters(const CircleCollider2D& circle) const;
  const std::vector<fight_actor_animate*>& get_characters(Vec2 world_pos) const;

  void DebugDrawHashGrid() const;

  int wh;

 private:
  std::vector<std::vector<fight_actor_animate*>> character_grid;
};
