/*
 * Sorts a press into a click, a finished drag or a cancelled one, and reports it through events to
 * which Created attaches the button's own virtual hooks. The pointer methods keep `isPressing` and
 * `isDragging`; Frame sends the stored position as A_OnDrag while a drag lasts, and LateFrame
 * eases the size. A drag is accepted only if the button is interactable when it begins.
 */
#include "Utilities/Widgets/ui_button_draggable.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

Vec3 PointOf(const engine::PointerEvent& event) { return {event.position, 0}; }

}  // namespace

DESCRIBE(ui_button_draggable, KervoPrefabElement, OPTIONAL(icon));

void ui_button_draggable::Created() {
  rectTransform = &engine::RectTransform::Of(GetNode());
  interactable = true;
  A_OnDragCancelled.AddOnce(this, &ui_button_draggable::OnDragCancelled);
  A_OnClicked.AddOnce(this, &ui_button_draggable::OnClicked);
  A_OnBeginDrag.AddOnce(this, &ui_button_draggable::OnBeginDrag);
  A_OnDrag.AddOnce(this, &ui_button_draggable::OnDrag);
  A_OnDragFinished.AddOnce(this, &ui_button_draggable::OnDragEnd);
  A_OnPointerDown.AddOnce(this, &ui_button_draggable::OnPointerDown);
  A_OnPointerUp.AddOnce(this, &ui_button_draggable::OnPointerUp);
}

void ui_button_draggable::Enabled() {
  KervoPrefabElement::Enabled();
  GetNode().SetLocalScale(Vec3(1));
}

void ui_button_draggable::Disabled() {
  KervoPrefabElement::Disabled();
  // Otherwise Frame would go on with the old drag once the node is enabled again.
  isDragging = false;
}

void ui_button_draggable::Activate() {
  // OnActivate runs only on a change, whereas Deactivate calls its hook each time.
  if (!std::exchange(interactable, true)) OnActivate();
}

void ui_button_draggable::Deactivate() {
  interactable = false;
  OnDeactivate();
}

void ui_button_draggable::SetIcon(const engine::Sprite* sprite) { icon->SetSprite(sprite); }

bool ui_button_draggable::IsInsideButton(Vec3 rawPos) const {
  const engine::Camera* camera = rectTransform->ViewCamera();
  if (!camera) LogError(GetNode().Path(), ": UICam not found!");
  return camera && rectTransform->ContainsScreenPoint(rawPos, camera);
}

void ui_button_draggable::PointerDown(const engine::PointerEvent& event) {
  if (!interactable) return;
  isPressing = true;
  isDragging = false;
  A_OnPointerDown.Invoke(PointOf(event));
}

void ui_button_draggable::PointerDragBegin(const engine::PointerEvent& event) {
  if (!interactable) return;
  A_OnBeginDrag.Invoke(PointOf(event));
  isDragging = true;
}

void ui_button_draggable::PointerDrag(const engine::PointerEvent& event) {
  // Only stored, so that A_OnDrag comes once a frame however many moves arrive, and also while the
  // finger rests.
  if (interactable) last_dragged_raw_pos = PointOf(event);
}

// A drag that the button did not accept may still click, but that is for its end to say, which knows where it is.
void ui_button_draggable::PointerUp(const engine::PointerEvent& event) {
  isPressing = false;
  if (!interactable) return;
  A_OnPointerUp.Invoke(PointOf(event));
  if (!isDragging && !event.dragging && event.hit) A_OnClicked.Invoke(PointOf(event));
}

void ui_button_draggable::PointerDragEnd(const engine::PointerEvent& event) {
  const Vec3 position = PointOf(event);
  if (interactable && isDragging) {
    A_OnDragFinished.Invoke(position);
  } else if (interactable && event.hit && IsInsideButton(position)) {
    // Reached when the button was not interactable as the drag began but is by now, with the
    // finger still on it.
    A_OnClicked.Invoke(position);
  } else {
    // A button deactivated in mid-drag ends here, even if the finger is over it.
    A_OnDragCancelled.Invoke(position);
  }
  // Cleared last, so the hooks above still see the drag as running.
  isDragging = false;
}

void ui_button_draggable::Frame() {
  if (isDragging) A_OnDrag.Invoke(last_dragged_raw_pos);
  OnUpdate();
}

void ui_button_draggable::UpdateSize() {
  if (!interactable) isPressing = false;
  // A drag leaves `isPressing` set, so the button stays large until the release.
  LerpButtonSizeToTarget(isPressing ? ui_button::SIZE_MAX_PRESSED : 1);
}

void ui_button_draggable::LerpButtonSizeToTarget(float size_target) { ui_button::EaseScale(GetNode(), size_target); }
