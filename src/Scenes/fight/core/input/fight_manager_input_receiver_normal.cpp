/*
 * Turns pointer events on a large touch box in the world into clicks and drags for the fight's
 * input, with screen points mapped to the field at play_area_z. Initialize has to come first,
 * since clicks and new drags are dropped while cam is unset. PointerDrag only stores the latest
 * event and LateFrame passes it on, so several moves within a frame become one OnDrag.
 * ForgetFinger blocks clicks and new drags until the next PointerDown.
 */
#include "Scenes/fight/core/input/fight_manager_input_receiver_normal.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/HitTest.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"

void fight_manager_input_receiver_normal::Describe(Class<fight_manager_input_receiver_normal>& c) {
  c.Base<Component>();
}
REGISTER_CLASS(fight_manager_input_receiver_normal);

void fight_manager_input_receiver_normal::Initialize(engine::Camera* camera, const Rect& playArea, float playAreaZ) {
  cam = camera;
  play_area_z = playAreaZ;
  isDragging = isForgotten = false;

  // Out of the interface, whose scale follows the window.
  GetNode().SetParent(*fight_manager::ins->Fight_World_Parent);
  const Rect seen = fight_manager_input::GetCameraRect(*cam, play_area_z);
  input_collider = GetNode().Get<engine::TouchBox>();
  input_collider->GetNode().SetWorldPosition({playArea.Center(), cam->GetNode().WorldPosition().z + 1.1f});
  input_collider->GetNode().SetLocalScale({10 * seen.width, 2 * seen.height, 1});
}

Vec3 fight_manager_input_receiver_normal::OnField(Vec2 screenPoint, bool clamped) const {
  return fight_manager::ins->ScreenToFightWorldPos(screenPoint, play_area_z, clamped);
}

void fight_manager_input_receiver_normal::ForgetFinger() {
  isForgotten = true;
  // The flag falls before the call, so a PointerDragEnd that still follows finds no drag and
  // reports nothing more.
  if (std::exchange(isDragging, false)) fight_manager::ins->input->OnDragCancelled({});
}

void fight_manager_input_receiver_normal::PointerDown(const engine::PointerEvent&) { isForgotten = false; }

void fight_manager_input_receiver_normal::PointerClick(const engine::PointerEvent& event) {
  if (cam && !isDragging && !isForgotten) fight_manager::ins->input->OnClick(OnField(event.position, false));
}

void fight_manager_input_receiver_normal::PointerDragBegin(const engine::PointerEvent& event) {
  if (!cam || isForgotten) return;
  // Otherwise LateFrame could send the last point of the previous drag as the first movement of
  // this one.
  lastEventData.reset();
  // The drag starts where the finger went down, not where it was recognised as a drag. Only this
  // point is clamped.
  fight_manager::ins->input->OnDragBegin(OnField(event.pressPosition, true));
  isDragging = true;
}

void fight_manager_input_receiver_normal::PointerDrag(const engine::PointerEvent& event) {
  if (isDragging) lastEventData = event;
}

// A finger that lies on nothing at all was not lifted: the window has lost it.
void fight_manager_input_receiver_normal::PointerDragEnd(const engine::PointerEvent& event) {
  if (!std::exchange(isDragging, false)) return;
  const Vec3 pos = OnField(event.position, false);
  if (!event.hit) return fight_manager::ins->input->OnDragCancelled(pos);
  fight_manager::ins->input->OnDragEnd(pos);
}

void fight_manager_input_receiver_normal::LateFrame() {
  // The event is kept after use, so a finger that rests is reported again each frame, its screen
  // point mapped anew.
  if (isDragging && lastEventData) fight_manager::ins->input->OnDrag(OnField(lastEventData->position, false));
}
