#include "Scenes/fight/skills/kit/MinionSpawnPoints.h"

#include "Engine/Core/Random.h"
#include "Engine/Draw/DebugLines.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/Layout/Extensions_Rect.h"

namespace {

Vec2 SpawnShapeSize(const MinionSpawnInfo& info, const Rect& playArea) {
  using enum MinionSpawnInfo::SpawnShape;
  if (info.spawnShape == Point) return Vec2(0);
  return {info.shapeFillPlayAreaX ? playArea.width : info.spawnShapeWidth,
          info.spawnShape == Line ? 0 : info.spawnShapeHeight};
}

Vec2 SpawnShapeAnchor(const MinionSpawnInfo& info, Vec3 selfPos, const fight_manager& fight) {
  using At = MinionSpawnInfo::SpawnShapeAt;
  const auto& pivots = info.spawnShapePivots;
  switch (info.spawnShapeAt) {
    case At::Self: break;
    case At::Absolute: return info.spawnShapePos;
    case At::Pivot: return fight.GetPlayAreaPosOfPivot(info.spawnShapePivot);
    case At::Random: return Extensions_Rect::RandomInsideRect(fight.play_area_rect());
    case At::Random_Pivot:
      return fight.GetPlayAreaPosOfPivot(
          pivots.empty() ? info.spawnShapePivot : pivots[engine::Random::Range(0, static_cast<int>(pivots.size()))]);
  }
  return selfPos;
}

}  // namespace

std::vector<Vec2> DecideSpawnPoints(MinionSpawnInfo& info, Vec3 selfPos, int totalSpawnCounts) {
  const fight_manager& fight = *fight_manager::ins;
  Rect shape = Rect::Around(SpawnShapeAnchor(info, selfPos, fight) + info.spawnShapeOffset,
                            SpawnShapeSize(info, fight.play_area_rect()));
  if (info.shapeSnapGround) shape.y = fight.ground_y();
  if (info.shapeSnapPlayArea) shape = fight.SnapRectInsidePlayArea(shape);
  info.spawnShapeRect = shape;
  engine::DebugLines::Box(shape, fight.play_area_z(), engine::DebugLines::kYellow, 0.5f);

  std::vector<Vec2> points;
  for (int i = 0; i < totalSpawnCounts; ++i) {
    if (info.spawnShape == MinionSpawnInfo::SpawnShape::Point) {
      points.push_back(shape.Center());
    } else if (info.spawnRule == MinionSpawnInfo::SpawnRule::InARow) {
      const float cell = shape.width / totalSpawnCounts;
      points.emplace_back(shape.x + cell * i + cell / 2, shape.Center().y);
    } else {
      points.push_back(Extensions_Rect::RandomInsideRect(shape));
    }
  }
  return points;
}
