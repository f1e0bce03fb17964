/*
 * Turns fingers, the wheel and taps into mode changes and into two goals for the camera: targetPos
 * for its place along the street and targetZoomPos for its zoom. The handlers move only the goals;
 * Frame glides the camera's outer node towards the first and the camera itself towards the second.
 * Initialize has to come first, since SetZoom reads both zoom ends through the root. Outside the
 * idle play mode, IsLive holds back panning, zooming and gliding.
 */
#include "Scenes/town/town_input.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Scenes/town/actors/town_actorplay.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_screen.h"
#include "User/Town/GridPosWidth.h"
#include "Utilities/Screen/ScreenManager.h"

namespace {

constexpr float kPanPerScreen = -40, kZoomPerScreen = 5, kZoomPerNotch = 0.1f;

// Covers a share of the remaining way per frame, so the node slows as it comes near: at speed 10
// and a frame of 0.02 seconds, that is a fifth.
void Glide(Node& node, Vec3 target, float speed) {
  if (glm::distance(node.LocalPosition(), target) < 1e-5f) return;
  node.SetLocalPosition(engine::Lerp(node.LocalPosition(), target, speed * Time::Delta()));
}

}  // namespace

DESCRIBE(town_input, Component);

void town_input::Initialize(town& townRoot) {
  root = &townRoot;
  root->background->OnBackgroundChanged.AddListener(this, &town_input::OnBackgroundChanged);
  SetZoom(0);
}

void town_input::SetZoom(float amount) {
  zoomAmount = engine::Clamp01(amount);
  targetZoomPos = engine::Lerp(root->cam()->pos_zoom_min, root->cam()->pos_zoom_max, zoomAmount);
}

bool town_input::IsLive() const { return root && root->playMode == town::PlayMode::idle; }

town_input::Pointer* town_input::FindPointer(int id) {
  const auto found = std::ranges::find(pointers, id, &Pointer::id);
  return found == pointers.end() ? nullptr : &*found;
}

Vec2 town_input::Get_PointerDragPosition() const {
  return pointers.size() < 2 ? pointers[0].position : (pointers[0].position + pointers[1].position) / 2.f;
}

std::optional<float> town_input::Get_PointerZoomDistance() const {
  if (pointers.size() < 2) return std::nullopt;
  return glm::distance(pointers[0].position, pointers[1].position);
}

// The remembered values belong to one set of fingers. When the finger at x 100 lifts and the one
// at 300 stays, the old value would read as a drag of 200; with nothing remembered, the next event
// measures zero and starts anew.
void town_input::OnPointerAmountChanged() {
  dragPosition_before.reset();
  zoomDistance_before.reset();
}

void town_input::PointerDragBegin(const engine::PointerEvent& event) {
  town_screen::HideRing();
  root->actorplay->HideCurrentShowingActorOptions();
  if (!FindPointer(event.pointerId)) pointers.push_back({event.pointerId, event.position});
  OnPointerAmountChanged();
}

void town_input::PointerDrag(const engine::PointerEvent& event) {
  Pointer* pointer = FindPointer(event.pointerId);
  if (!pointer || !IsLive()) return;
  pointer->position = event.position;
  const std::optional<float> distance = Get_PointerZoomDistance();
  distance ? Pinch(*distance) : Pan();
}

void town_input::Pan() {
  constexpr float kReach = GridPosWidth::LENGTH_PER_GRID * GridPosWidth::TOTAL_GRID_RADIUS;
  const Vec2 now = Get_PointerDragPosition();
  const float screens = (now.x - dragPosition_before.value_or(now).x) / ScreenManager::NativeSize().x;
  // The camera goes against the finger. At zoom 0 a drag of a quarter screen to the right moves
  // the goal by -10; at zoom 0.9 the factor 0.1 is held at 0.4, which gives -4.
  const float way = std::clamp(1 - zoomAmount, 0.4f, 1.f) * (screens * kPanPerScreen);
  targetPos.x = std::clamp(targetPos.x + way, -kReach, kReach);
  dragPosition_before = now;

  town_furniture_gridObject* selected = root->currentModeSetting.targetObject;
  if (root->mode() == town::Mode::furniture_selected && selected)
    root->Set_Mode(town::ModeSetting_furniture_moving(selected));
}

void town_input::Pinch(float distance) {
  const float screens = (distance - zoomDistance_before.value_or(distance)) / ScreenManager::NativeSize().x;
  SetZoom(zoomAmount + screens * kZoomPerScreen);
  zoomDistance_before = distance;
}

void town_input::PointerDragEnd(const engine::PointerEvent& event) {
  if (std::erase_if(pointers, [&](const Pointer& each) { return each.id == event.pointerId; }) > 0)
    OnPointerAmountChanged();
}

void town_input::PointerClick(const engine::PointerEvent& event) {
  // A press that began on a piece or an actor has another node as its pressedHit and does not
  // count as a tap on the street.
  if (event.pressedHit.Get() != &GetNode() || event.dragging || !IsLive()) return;
  if (root->mode() == town::Mode::furniture_selected || root->mode() == town::Mode::furniture_moving)
    root->Set_Mode(town::ModeSetting_furniture_selecting());
  root->actorplay->HideCurrentShowingActorOptions();
}

void town_input::PointerWheel(const engine::PointerEvent&, Vec2 notches) {
  if (IsLive()) SetZoom(zoomAmount + notches.y * kZoomPerNotch);
}

void town_input::Frame() {
  if (!IsLive()) return;
  Glide(root->cam()->GetNode(), targetPos, 10);
  Glide(root->cam()->cam->GetNode(), targetZoomPos, 20);
}
