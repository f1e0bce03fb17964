/*
 * Turns touches into orders for the party or into the aim and cast of a skill. The normal adapter
 * remembers where a drag began, so OnDragBegin has to come before OnDrag and OnDragEnd. The skill
 * adapter keeps no aim of its own: it moves the marker that the input names and hands control back
 * to normal mode when the finger lifts or the drag is cancelled.
 */
#include "Scenes/fight/core/input/Adapters.h"

#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/core/markers/fight_marker_moveTargetHandler.h"
#include "Scenes/fight/skills/aiming/fight_skills_dragobj_base.h"

namespace {

Vec3 IntoPlayArea(Vec3 pos) { return fight_manager::ins->ClampWorldPosToPlayArea(pos); }

// Height does not count: a drag from x 2.0 to 2.4 is a tap, however far it went up or down.
bool IsLongEnough(Vec3 from, Vec3 to) {
  return std::abs(from.x - to.x) > fight_manager_input::NORMAL_MODE_MIN_DRAG_DISTANCE;
}

}  // namespace

void fight_manager_input_adapter_normal::OnClick(Vec3 pos) {
  // The markers come first, because a tap that means a monster makes the holder hide them all
  // again. The holder gets the unclamped position, so that it can compare it with figures, and
  // clamps it itself for walking.
  input.MoveTargetHandler->OnTapped(IntoPlayArea(pos));
  input.heroActionInfoHolder->OnTapped(pos);
}

void fight_manager_input_adapter_normal::OnDrag(Vec3 pos) {
  drag_end_pos = pos;
  if (!IsLongEnough(drag_begin_pos, pos)) return input.MoveTargetHandler->SetActiveDragPreviewMarkers(false);
  input.MoveTargetHandler->OnDrag(IntoPlayArea(drag_begin_pos), IntoPlayArea(pos));
}

void fight_manager_input_adapter_normal::OnDragCancelled(Vec3 pos) { input.MoveTargetHandler->OnDragCancelled(); }

void fight_manager_input_adapter_normal::OnDragEnd(Vec3 pos) {
  drag_end_pos = pos;
  // Both ends are clamped before they are measured, so a drag that shrinks to nearly one x at the
  // border becomes a tap.
  const Vec3 from = IntoPlayArea(drag_begin_pos), to = IntoPlayArea(drag_end_pos);
  if (!IsLongEnough(from, to)) return OnClick(pos);
  input.heroActionInfoHolder->OnDragEnd(from, to);
  input.MoveTargetHandler->OnDragEnd(from, to);
}

Vec3 fight_manager_input_adapter_skill::Snapped(Vec3 pos) const {
  if (config_snapInsidePlayArea) pos.x = fight_manager::ins->ClampWorldXToPlayArea(pos.x);
  return pos;
}

bool fight_manager_input_adapter_skill::IsInside(Vec3 pos) const { return pos.y > input.skillInputDeciderY(); }

void fight_manager_input_adapter_skill::BeginAim(Vec3 pos) {
  if (auto* marker = input.dragMarker()) marker->OnDragBegin(Snapped(pos), IsInside(pos));
}

void fight_manager_input_adapter_skill::OnDrag(Vec3 pos) {
  if (auto* marker = input.dragMarker()) marker->OnDrag(Snapped(pos), IsInside(pos));
}

void fight_manager_input_adapter_skill::OnDragCancelled(Vec3 pos) {
  if (auto* marker = input.dragMarker()) marker->OnDrag_Finished(pos);
  input.SwitchToNormal();
}

void fight_manager_input_adapter_skill::TryCast(Vec3 pos) {
  pos = Snapped(pos);
  // The marker and the cast both need the active caster, which SwitchToNormal clears, so that call
  // comes last.
  if (auto* marker = input.dragMarker()) marker->OnDrag_Finished(pos);
  if (IsInside(pos)) input.CastActiveSkill(pos);
  input.SwitchToNormal();
}
