/*
 * Shows what the player is trying out in the town's edit modes: a piece of furniture to place or
 * move, a new look for a facility, or the spot an actor will be sent to. On a mode change each
 * cursor reads root->currentModeSetting and builds, shows or drops its preview. The furniture and
 * actor previews then glide after the camera in LateFrame, while the facility preview stands
 * still. For furniture, the camera's place is turned into a grid cell and checked against the
 * spans already taken in the same line, which decides isValidPosition and the glow.
 */
#include "Scenes/town/town_cursor.h"

#include <algorithm>

#include "Data/Economy/Skin.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Scenes/town/actors/town_actor_prefab.h"
#include "Scenes/town/actors/town_actor_props.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_facility.h"
#include "Scenes/town/town_furniture.h"
#include "Scenes/town/town_input.h"

namespace {

// Closes a share of the remaining gap each frame, so the glide slows as it nears the target. At 60
// frames a second the share is 10/60, about a sixth.
float Glided(float x, float target) { return engine::Lerp(x, target, 10 * Time::Delta()); }

}  // namespace

DESCRIBE(town_cursor_furniture, Component);

// Adds no listener, unlike the other two cursors. Until a prefab exists, Move returns before it
// touches root, so LateFrame may run earlier than this.
void town_cursor_furniture::Initialize(town& townRoot) { root = &townRoot; }

// A piece being moved takes precedence over targetFurniture and keeps its own variation. With
// neither, the old preview is still removed, which is how leaving an edit mode clears the cursor.
void town_cursor_furniture::OnModeChanged() {
  const town::ModeSetting& setting = root->currentModeSetting;
  const town_furniture_gridObject* moved =
      setting.mode == town::Mode::furniture_moving ? setting.targetObject.Get() : nullptr;
  Remove_Prefab();
  // Set_Variation returns early for a skin without variations, so the index of the previous piece
  // would otherwise stay.
  cursorVariation = 0;
  if (!moved && !setting.targetFurniture) return;

  Set_Prefab(moved ? moved->skin : setting.targetFurniture);
  Set_Variation(moved ? moved->userElement->variationIndex : 0);
  // Jumps to the cell at once; gliding would start from wherever the last preview stood.
  Move(false);
  if (!moved) LookForRoom();
}

void town_cursor_furniture::LookForRoom() {
  const GridPosWidth kitchen = town_facility_cook::GRID_POS_WIDTH;
  // A back piece does not collide with the kitchen, so its position can be valid and still be
  // behind it. That is why the kitchen is tested apart from isValidPosition and added to the taken
  // spans below.
  if (!prefab || (isValidPosition && !targetGridPosWidth.isCollided(kitchen))) return;
  std::vector<GridPosWidth> taken = colliders;
  taken.push_back(kitchen);
  const std::optional<int> free = targetGridPosWidth.Get_nearestFreePosition(taken);
  // Sets the input's target instead of the cursor's own place, because Snap would put the cursor
  // back under the camera on the next frame. Without a free place the view stays where it is.
  if (free) root->input->Set_TargetPos(GridPosWidth{*free, targetGridPosWidth.width}.Get_ActualCenterPos());
}

// The width and the skin type must be set before UpdateGridCollider: the type picks the line whose
// pieces are in the way, and Snap works out the cell from the width.
void town_cursor_furniture::Set_Prefab(const data_skin_element_furniture* row) {
  LogInfo(row->name);
  skin = row;
  prefab = &town_skin::Make<town_skin_furniture>(row->prefab(), GetNode(), *root);
  prefab->GetNode().SetLocalPosition({});
  prefab->Set_TouchCollider(false);
  const auto beforeTheStreet = engine::SortingLayer::Named("Marker");
  // Inactive parts are included, so that one switched on later is also drawn on the marker layer.
  for (auto* part : prefab->GetNode().GetAllBelow<engine::Renderer>(Inactive::Include))
    part->sortingLayer = beforeTheStreet;
  // The 0 does not last: UpdateGridCollider below ends in Snap, which takes the position from the
  // camera.
  targetGridPosWidth = {0, prefab->gridWidth()};
  skinType = dynamic_cast<town_skin_furniture_front*>(prefab.Get()) ? SkinType::front : SkinType::back;
  pos_z = root->furniture->Line(engine::EnumName(skinType))->WorldPosition().z;
  UpdateGridCollider();
}

// skin keeps its old row, so the methods that read it test prefab first.
void town_cursor_furniture::Remove_Prefab() {
  if (prefab) prefab->GetNode().Destroy();
  isValidPosition = false;
}

bool town_cursor_furniture::Has_Variation() const { return prefab && skin->HasVariation(); }

int town_cursor_furniture::Get_TotalVariations() const { return prefab ? skin->variations : 0; }

// Stops at both ends instead of wrapping round. With 3 variations, Set_VariationNext at index 2
// asks for 3 and stays at 2; Set_VariationBefore at 0 asks for -1 and stays at 0.
void town_cursor_furniture::Set_Variation(int variationIndex) {
  if (!Has_Variation()) return;
  cursorVariation = std::clamp(variationIndex, 0, Get_TotalVariations() - 1);
  prefab->Set_Variation(cursorVariation);
  OnVariationChanged.Invoke();
}

void town_cursor_furniture::UpdateGridCollider() {
  colliders.clear();
  for (const auto& piece : root->furniture->Get_ObjectList(engine::EnumName(skinType))) {
    // The piece being moved is the selected one. Left in, it would block its own old place.
    if (!piece->Get_IsSelected()) colliders.push_back(piece->gridPosWidth);
  }
  if (skinType == SkinType::front) colliders.push_back(town_facility_cook::GRID_POS_WIDTH);
  // At once: a second piece may be placed before the next frame.
  Snap();
}

// Starts from the camera each time, not from the last snapped cell. If no valid position is found,
// the target stays under the camera and is marked invalid.
void town_cursor_furniture::Snap() {
  const float x = root->cam()->GetNode().WorldPosition().x;
  targetGridPosWidth = GridPosWidth::Get_Grid_FromActualPos(x, targetGridPosWidth.width);
  const std::optional<int> snapped = targetGridPosWidth.Get_validSnapPosition(colliders);
  isValidPosition = snapped.has_value();
  if (snapped) targetGridPosWidth.position = *snapped;
}

void town_cursor_furniture::Move(bool withLerp) {
  if (!prefab) return;
  Snap();
  // A piece being moved is already among the placed ones, so it needs no spare; only a new one has
  // to be within the limit.
  const bool isOwned = root->mode() == town::Mode::furniture_moving || root->furniture->HasOneLeft(skin);
  prefab->Set_emitMode(isValidPosition && isOwned ? town_skin::EmitMode::selected_pos
                                                  : town_skin::EmitMode::selected_neg);
  const float center = targetGridPosWidth.Get_ActualCenterPos();
  GetNode().SetWorldPosition({withLerp ? Glided(GetNode().WorldPosition().x, center) : center, 0, pos_z});
}

DESCRIBE(town_cursor_facility, Component);

// The direct call picks up a mode that was set before the listener was added. If that mode already
// tries a look, root->facility must be initialized, since isCurrentSkin reads its root.
void town_cursor_facility::Initialize(town& townRoot) {
  root = &townRoot;
  root->OnModeChanged.AddListener(this, &town_cursor_facility::OnModeChanged);
  OnModeChanged();
}

void town_cursor_facility::OnModeChanged() {
  if (prefab) prefab->GetNode().Destroy();
  const data_skin_element_facility* tried = root->currentModeSetting.targetFacility;
  // Trying the stored look needs no preview, as the facility itself goes on showing it.
  if (tried && !root->facility->isCurrentSkin(tried)) Set_Prefab(tried);
}

void town_cursor_facility::Set_Prefab(const data_skin_element_facility* skin) {
  LogInfo(skin->name);
  prefab = &town_skin::Make<town_skin_facility>(skin->prefab(), GetNode(), *root);
  prefab->Set_emitMode(town_skin::EmitMode::selected_pos);
  GetNode().SetWorldPosition(root->facility->Element(skin->skinType)->GetNode().WorldPosition());
}

// The index operator adds an empty entry for a new id, which is filled here once. Later calls wake
// the same marker and refresh its icon and place.
town_actor_movemarker& town_cursor_actor::MarkerHandler::ShowMarker(const town_actor_prefab& actor, float markerAt) {
  Ref<town_actor_movemarker>& marker = actorMarkerPair[actor.actorID()];
  if (!marker) marker = parent.markerPrefab->Instantiate(parent.GetNode()).Get<town_actor_movemarker>();
  marker->GetNode().SetActive(true);
  marker->SetIcon(actor.sdIcon());
  marker->SetPosition(markerAt);
  return *marker;
}

void town_cursor_actor::MarkerHandler::HideMarker(std::string_view actorId) {
  if (const auto* marker = actorMarkerPair.Find(actorId)) (*marker)->GetNode().SetActive(false);
}

void town_cursor_actor::MarkerHandler::HideAll() {
  for (const auto& [actorId, marker] : actorMarkerPair) marker->GetNode().SetActive(false);
}

DESCRIBE(town_cursor_actor, Component, cursorPrefab, markerPrefab);

// cursorMarker has to exist before OnModeChanged, because both ShowCursor and HideCursor use it
// without a test.
void town_cursor_actor::Initialize(town& townRoot) {
  root = &townRoot;
  cursorMarker = cursorPrefab->Instantiate(GetNode(), Template::Start::Asleep).Get<town_actor_movemarker>();
  root->OnModeChanged.AddListener(this, &town_cursor_actor::OnModeChanged);
  root->AddOnTownStateChanged(this, &town_cursor_actor::OnTownStateChanged);
  OnModeChanged();
}

void town_cursor_actor::OnModeChanged() {
  town_actor_prefab* actor = root->currentModeSetting.targetActor;
  actor ? ShowCursor(*actor) : HideCursor();
}

void town_cursor_actor::ShowCursor(town_actor_prefab& actor) {
  currentActor = &actor;
  targetPosX = actor.GetNode().WorldPosition().x;
  cursorMarker->GetNode().SetActive(true);
  Move(false);
}

void town_cursor_actor::HideCursor() {
  currentActor = nullptr;
  cursorMarker->GetNode().SetActive(false);
}

// Without the glide, the marker is put at targetPosX as it stands, which ShowCursor has set to the
// actor's own place. With it, the target first becomes the camera's x.
void town_cursor_actor::Move(bool withLerp) {
  if (!cursorMarker) return;
  if (!withLerp) return cursorMarker->SetPosition(targetPosX);
  targetPosX = root->cam()->GetNode().WorldPosition().x;
  cursorMarker->SetPosition(Glided(cursorMarker->GetNode().WorldPosition().x, targetPosX));
}

void town_cursor_actor::LateFrame() {
  if (root && root->mode() == town::Mode::actorplay_moving) Move(true);
}

// Uses the target, not the place of the gliding marker, which may still be on its way there.
void town_cursor_actor::FixMarker(const town_actor_prefab& actor) {
  markerHandler.ShowMarker(actor, targetPosX);
  HideCursor();
}

void town_cursor_actor::HideFixedMarker(const town_actor_prefab& actor) { markerHandler.HideMarker(actor.actorID()); }

DESCRIBE(town_cursor, Component, furniture, facility, actor);

void town_cursor::Initialize(town& root) {
  furniture->Initialize(root);
  facility->Initialize(root);
  actor->Initialize(root);
}
