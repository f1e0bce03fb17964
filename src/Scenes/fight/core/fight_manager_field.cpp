// Between the field, the screen and the fight's canvas.

#include "Engine/Draw/Camera.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Utilities/Layout/Extensions_Rect.h"

namespace {

constexpr float kGapBesidePivot = 50, kGapAbovePivot = 10;

// The high end wins where there is no room.
float KeptBetween(float value, float low, float high) { return std::min(std::max(value, low), high); }

void PlaceFromPivot(engine::RectTransform& target, const engine::RectTransform& pivot, Vec2 way) {
  target.GetNode().SetLocalPosition(pivot.GetNode().LocalPosition() + Vec3(way, 0));
}

}  // namespace

engine::BoxCollider2D* fight_manager::play_area() const { return stage->play_area; }
Rect fight_manager::play_area_rect() const { return stage->play_area->Bounds(); }
float fight_manager::play_area_z() const { return stage->play_area_z(); }

Vec3 fight_manager::GetPlayAreaPosOfPivot(KervoPivot pivot) const {
  return {Extensions_Rect::PivotPosInsideRect(play_area_rect(), pivot), play_area_z()};
}

Vec3 fight_manager::ClampWorldPosToPlayArea(Vec3 world_pos) const {
  const Rect area = play_area_rect();
  return {KeptBetween(world_pos.x, area.x, area.XMax()), KeptBetween(world_pos.y, area.y, area.YMax()), world_pos.z};
}

float fight_manager::ClampWorldXToPlayArea(float world_x) const {
  const Rect area = play_area_rect();
  return KeptBetween(world_x, area.x, area.XMax());
}

Rect fight_manager::SnapRectInsidePlayArea(Rect rect) const {
  const Rect area = play_area_rect();
  rect.x = KeptBetween(rect.x, area.x, area.XMax() - rect.width);
  rect.y = KeptBetween(rect.y, area.y, area.YMax() - rect.height);
  return rect;
}

Vec3 fight_manager::ScreenToFightWorldPos(Vec2 screen_pos, bool clamp_to_play_area) const {
  return ScreenToFightWorldPos(screen_pos, play_area_z(), clamp_to_play_area);
}

Vec3 fight_manager::ScreenToFightWorldPos(Vec2 screen_pos, float input_z, bool clamp_to_play_area) const {
  const engine::Camera& camera = *stage->fight_camera;
  const engine::Ray ray = camera.ScreenToRay(screen_pos);
  const std::optional<float> distance = ray.HitPlane(play_area()->GetNode().WorldPosition(), {0, 0, -1});
  const Vec3 point =
      distance ? ray.At(*distance) : camera.ScreenToWorld({screen_pos, input_z - camera.GetNode().WorldPosition().z});
  return clamp_to_play_area ? ClampWorldPosToPlayArea(point) : point;
}

Vec2 fight_manager::GetFightUICanvasPosFrom(Vec3 worldPos) {
  return GetAnchorCanvasPos(ins->stage->fight_camera->WorldToView({Vec2(worldPos), ins->play_area_z()}));
}

Vec2 fight_manager::GetFightUICanvasSizeFrom(const Rect& worldRect) {
  return GetFightUICanvasRectFrom(worldRect).Size();
}

Rect fight_manager::GetFightUICanvasRectFrom(const Rect& worldRect) {
  return Rect::FromCorners(GetFightUICanvasPosFrom({worldRect.Min(), 0}),
                           GetFightUICanvasPosFrom({worldRect.Max(), 0}));
}

Vec2 fight_manager::GetAnchorCanvasPos(Vec2 anchorCenter) { return anchorCenter * ins->Fight_UI_Parent->Size(); }

Vec2 fight_manager::GetAnchorCanvasPos(Vec2 anchorMin, Vec2 anchorMax) {
  return GetAnchorCanvasPos((anchorMin + anchorMax) * 0.5f);
}

void fight_manager::SetRTToWorldRect(engine::RectTransform& rectTransform, const Rect& worldRect) {
  const Rect onCanvas = GetFightUICanvasRectFrom(worldRect);
  const Vec2 anchor = GetAnchorCanvasPos(rectTransform.AnchorMin(), rectTransform.AnchorMax());
  rectTransform.SetAnchoredPosition(rectTransform.Pivot() * onCanvas.Size() + onCanvas.Min() - anchor);
  rectTransform.SetSizeDelta(onCanvas.Size());
}

void fight_manager::SetUIRightOfPivot(engine::RectTransform& target, const engine::RectTransform& pivot) {
  PlaceFromPivot(target, pivot, {pivot.SizeDelta().x * 0.5f + kGapBesidePivot, 0});
}

void fight_manager::SetUILeftOfPivot(engine::RectTransform& target, const engine::RectTransform& pivot) {
  PlaceFromPivot(target, pivot, {-pivot.SizeDelta().x * 0.5f - kGapBesidePivot, 0});
}

void fight_manager::SetUIUpperOfPivot(engine::RectTransform& target, const engine::RectTransform& pivot) {
  PlaceFromPivot(target, pivot, {0, pivot.SizeDelta().y + kGapAbovePivot});
}
