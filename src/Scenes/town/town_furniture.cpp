/*
 * Builds the town's furniture from the user data and lets the player pick pieces for editing. Each
 * stored element that passes CheckCanAdd becomes a grid object under the line of its skin type and
 * is listed in objectDic, which later collision checks read. A grid object listens for mode
 * changes to set its glow, visibility and touch. A long press in idle mode, or a tap while
 * editing, selects it through root->Set_Mode, and that reaches all the listening pieces.
 */
#include "Scenes/town/town_furniture.h"

#include <algorithm>
#include <stdexcept>

#include "Data/Economy/Skin.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_screen.h"
#include "Scenes/town/town_skin.h"
#include "User/Belongings/Skin.h"
#include "Utilities/AppServices.h"

using Mode = town::Mode;

DESCRIBE(town_ui_longclick_button, ui_button_longclick, showLongClickUIAfter);

// However a press ends, its progress is 0 from then on.
void town_ui_longclick_button::LateFrame() {
  ui_button_longclick::LateFrame();
  // The ring waits until the press has reached showLongClickUIAfter, so a short tap does not flash
  // it.
  ShowRing(isPressing && interactable && !blockLongClick && longClickPercentage() >= showLongClickUIAfter);
}

void town_ui_longclick_button::Disabled() {
  ui_button_longclick::Disabled();
  // LateFrame does not run on a disabled button, so a ring in progress would stay on the screen.
  ShowRing(false);
}

void town_ui_longclick_button::ShowRing(bool shown) {
  if (shown) town_screen::ShowRing(longClickPercentage(), downPos);
  // The ring belongs to the screen and is shared by the buttons. Without the test on showsRing,
  // each idle button would hide another's ring every frame.
  if (!shown && showsRing) town_screen::HideRing();
  showsRing = shown;
}

DESCRIBE(town_furniture_gridObject, Component, button, OnClick, OnLongClick);

// The order matters: the width is needed before Move, which works out the centre of the span, and
// OnModeChanged needs the finished prefab.
void town_furniture_gridObject::Initialize(town& townRoot, Element element, bool popup) {
  root = &townRoot;
  userElement = std::move(element);
  skin = userElement->Get_Skin();
  root->OnModeChanged.AddListener(this, &town_furniture_gridObject::OnModeChanged);

  prefab = &town_skin::Make<town_skin_furniture>(skin->prefab(), button->GetNode(), townRoot);
  prefab->Set_TouchCollider(true);
  prefab->Set_Variation(userElement->variationIndex);
  gridPosWidth.width = prefab->gridWidth();
  Move(userElement->gridPos, popup);
  OnModeChanged();
}

void town_furniture_gridObject::OnModeChanged() {
  const Mode mode = root->mode();
  const bool selected = Get_IsSelected();
  // While the piece is being moved, the furniture cursor shows a copy of it instead.
  GetNode().SetActive(!(selected && mode == Mode::furniture_moving));
  prefab->Set_emitMode(selected && mode == Mode::furniture_selected ? town_skin::EmitMode::selected_pos
                                                                    : town_skin::EmitMode::idle);
  const bool isEditing =
      mode == Mode::furniture_selecting || mode == Mode::furniture_selected || mode == Mode::furniture_moving;
  button->blockLongClick = mode != Mode::idle;
  // During editing the other pieces can be tapped to change the selection, but the selected one
  // cannot.
  button->interactable = mode == Mode::idle || (isEditing && !selected);
}

bool town_furniture_gridObject::Get_IsSelected() const { return root->currentModeSetting.targetObject.Get() == this; }

void town_furniture_gridObject::Move(int gridPos, bool popup) {
  // The user element and the span change together; collision checks read the span, while a rebuild
  // of the town starts from the element.
  userElement->gridPos = gridPosWidth.position = gridPos;
  GetNode().SetLocalPosition({gridPosWidth.Get_ActualCenterPos(), 0, 0});
  if (popup) prefab->Popup();
}

bool town_furniture_gridObject::Has_Variation() const { return skin->HasVariation(); }

void town_furniture_gridObject::Set_Variation(int variationIndex) {
  if (!Has_Variation()) return;
  // With 4 variations, an index of 7 becomes 3 and -1 becomes 0.
  userElement->variationIndex = std::clamp(variationIndex, 0, skin->variations - 1);
  prefab->Set_Variation(userElement->variationIndex);
}

// In idle mode a tap does nothing; there only the long press selects.
void town_furniture_gridObject::OnClick() {
  if (root->mode() != Mode::idle && button->interactable) Select();
}

void town_furniture_gridObject::OnLongClick() {
  if (root->mode() != Mode::idle) return;
  // Selected first, so that the mode already names this piece when the editor opens.
  Select();
  town_screen::Open(town_screen::Door::townEditor, true);
}

void town_furniture_gridObject::Select() {
  AppServices::Play_SFX("outgame/sfx_pop_neg");
  root->Set_Mode(town::ModeSetting_furniture_selected(this));
}

DESCRIBE(town_furniture, Component, prefab_gridObject);

void town_furniture::Initialize(town& townRoot) {
  root = &townRoot;
  root->AddOnTownStateChanged(this, &town_furniture::OnTownStateChanged);
  AddFurnitures();
}

void town_furniture::AddFurnitures() {
  for (const auto& [skinType, elements] : root->userData->town->furniture.dic) {
    for (const Element& element : elements) Add(element, false);
  }
}

// Makes only the visible piece. An element that fails the check is left out of the street, but
// this does not take it out of the user data.
void town_furniture::Add(const Element& userElement, bool popup) {
  if (!CheckCanAdd(userElement)) return;
  const std::string& skinType = userElement->Get_Skin()->skinType;
  auto* piece = prefab_gridObject->Instantiate(*Line(skinType)).Get<town_furniture_gridObject>();
  piece->Initialize(*root, userElement, popup);
  Get_ObjectList(skinType).emplace_back(piece);
}

// Anything thrown while the element is examined ends as false, so one bad element does not keep
// the rest of the town from being built.
bool town_furniture::CheckCanAdd(const Element& userElement) try {
  const data_skin_element_furniture* skin = userElement ? userElement->Get_Skin() : nullptr;
  if (!skin || !Line(skin->skinType)) throw std::invalid_argument("the piece is no furniture");

  const GridPosWidth span{userElement->gridPos, town_skin_furniture::GridWidthOf(*skin)};
  if (!span.isInsideTotalGrid()) {
    LogWarning("마을 범위를 넘어가는 곳에 가구가 위치합니다!");
    return false;
  }
  // Only pieces of the same line count, so a front and a back piece may share cells. Stored pieces
  // are added one by one; of two that overlap, the first stands and the second is refused.
  if (span.isCollided(Extension_GridPosWidth::toGridPosWidthList(Get_ObjectList(skin->skinType)))) {
    LogWarning("Cannot Add this furniture to here!");
    return false;
  }
  return true;
} catch (const std::exception& error) {
  LogError("Exception occured during furniture addition: ", error.what());
  return false;
}

// The limit depends on the level of the skin the user owns. With a limit of 3, two placed pieces
// leave room for one more and three do not.
bool town_furniture::HasOneLeft(const data_skin_element_furniture* skin) const {
  UserData& user = *root->userData;
  const float placed = static_cast<float>(user.town->furniture.Get_setupAmount(skin));
  return placed < skin->Get_maxSetupAmount(user.skin->Get_element(skin)->lv);
}

// Both lists let go of the piece before its node is destroyed. The mode then returns to selecting,
// so that the setting no longer names it as its target.
void town_furniture::Remove(town_furniture_gridObject& target) {
  std::erase(root->userData->town->furniture.Get_List(target.skin->skinType), target.userElement);
  std::erase(Get_ObjectList(target.skin->skinType), &target);
  target.GetNode().Destroy();
  root->Set_Mode(town::ModeSetting_furniture_selecting());
}

// Empties the stored layout as well, whereas OnTownStateChanged destroys the pieces only to build
// them again from it.
void town_furniture::RemoveAll() {
  DestroyPieces();
  root->userData->town->furniture.dic.clear();
}

void town_furniture::OnTownStateChanged() {
  DestroyPieces();
  AddFurnitures();
}

void town_furniture::DestroyPieces() {
  // objectDic is emptied here, before AddFurnitures runs again; otherwise the new pieces would
  // collide with the spans of the destroyed ones.
  for (const auto& [skinType, pieces] : std::exchange(objectDic, {})) {
    for (const auto& piece : pieces) piece->GetNode().Destroy();
  }
}

std::vector<GridPosWidth> Extension_GridPosWidth::toGridPosWidthList(const town_furniture::Pieces& pieces) {
  std::vector<GridPosWidth> spans;
  for (const auto& piece : pieces) spans.push_back(piece->gridPosWidth);
  return spans;
}
