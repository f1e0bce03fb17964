/*
 * Scrolls a long list with a small pool of rows by moving the content and changing which data the
 * rows show. Drags and selections only set a target y; Frame glides the content towards it, and
 * ScrollUp or ScrollDown calls Recycle when too little is left hidden at the end being approached.
 * Rows keep their place in the pool, so the data index of a row is its place plus
 * scrolledIndexOffset, and positions are worked out relative to that offset. Initialize has to run
 * before the list can show anything.
 */
#include "Utilities/Widgets/ui_listscrollview.h"

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Window.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/LayoutGroup.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

void ui_listscrollview_vertical::Describe(Class<ui_listscrollview_vertical>& c) {
  c.Base<Widget>();
  MEMBERS(viewport, content, selectLine, listElementPrefab, numToPool, scrollThreasholdElementCount, camera_fanSpeed,
          camera_lerpSpeed, OnItemSelected);
}

void ui_listscrollview_vertical::Initialize() {
  canvasScaler = GetNode().GetAbove<engine::CanvasScaler>();
  contentLayoutGroup = content->GetNode().Get<engine::LayoutGroup>();
  content->GetNode().DestroyChildren();
  selectedIndex = scrolledIndexOffset = 0;
  listElementPool.clear();
  pooledNum = std::min(GetTotalDatasCount(), numToPool);
  PrepareListElementPool();
  // Snap reads the sizes of the content and of a row, which are only right once the new rows have
  // been laid out.
  engine::RectTransform::LayOutNow();
  RefreshElements();
  SetContentY(Snap(0));
  OnPointerClickElement(selectedIndex);
  // The click above finds index 0 already selected and so stays silent; listeners hear of the
  // first selection from here.
  OnItemSelected.Invoke(selectedIndex);
}

void ui_listscrollview_vertical::PrepareListElementPool() {
  if (!listElementPrefab || !listElementPrefab->Get<ui_listscrollview_element>()) {
    pooledNum = 0;
    return LogError(GetNode().Path(), ": listElementPrefab needs a ui_listscrollview_element");
  }
  for (int i = 0; i < pooledNum; ++i) {
    Node& row = listElementPrefab->Instantiate(content->GetNode());
    auto* element = row.Get<ui_listscrollview_element>();
    // This is the place in the pool and stays fixed while the data changes; taps add the current
    // offset to it.
    element->elementIndexInContent = i;
    if (auto* filled = row.Get<IPrefabInitializable>()) InitializePrefab(*filled, i);
    listElementPool.emplace_back(element);
  }
}

void ui_listscrollview_vertical::RefreshElements() {
  for (int i = 0; i < static_cast<int>(listElementPool.size()); ++i) {
    auto* filled = listElementPool[i]->GetNode().Get<IPrefabInitializable>();
    if (filled) InitializePrefab(*filled, i + scrolledIndexOffset);
  }
}

float ui_listscrollview_vertical::elementHeight() {
  if (listElementPool.empty()) return 0;
  // A negative height means not measured yet. The first row is measured once and stands for all,
  // even after another Initialize.
  if (_elementHeight < 0) _elementHeight = listElementPool[0]->GetRectTransform().Size().y;
  return _elementHeight;
}

int ui_listscrollview_vertical::WholeRows(float height) {
  // Rounds towards zero: 350 units of 100-unit rows are 3. Without rows the height is 0, and the
  // test avoids dividing by it.
  return elementHeight() > 0 ? static_cast<int>(height / elementHeight()) : 0;
}

engine::Insets ui_listscrollview_vertical::Padding() const {
  return contentLayoutGroup ? contentLayoutGroup->Padding() : engine::Insets{};
}

// The anchored y at which the rectangle's pivot lies in the middle of the viewport.
float ui_listscrollview_vertical::MiddleFor(const engine::RectTransform& rectangle) const {
  // With both anchors at the top edge (y = 1) and a viewport 600 high this is -300; with centred
  // anchors it is 0.
  return (0.5f - (rectangle.AnchorMin().y + rectangle.AnchorMax().y) / 2) * viewport->Size().y;
}

float ui_listscrollview_vertical::Snap(int index) {
  // The content y that brings a row to the middle of the viewport. With ten rows of 100, no
  // padding, centred anchors and offset 0, row 0 gives -500 + 50 = -450 and row 3 gives -150.
  return MiddleFor(*content) - content->Size().y / 2 + Padding().top +
         elementHeight() * static_cast<float>(index - scrolledIndexOffset) + elementHeight() / 2;
}

int ui_listscrollview_vertical::ContentPosToIndex(float pos) {
  return std::max(0, std::min(scrolledIndexOffset + WholeRows(pos), GetMaxIndex()));
}

int ui_listscrollview_vertical::GetIndexOfSelectLine() {
  const float selectLineY = selectLine->AnchoredPosition().y - MiddleFor(*selectLine);
  // MaskedTop plus half the viewport is the distance from the content's top down to the viewport's
  // middle. A line above the middle has a positive y, which shortens that distance.
  return ContentPosToIndex(MaskedTop() + viewport->Size().y / 2 - selectLineY - Padding().top);
}

void ui_listscrollview_vertical::SetTarget(float y) {
  const int count = GetTotalDatasCount();
  // The target is held back only at an end where the pool already shows the first or last data.
  // Elsewhere it may run past the content, because recycling will bring more rows.
  const bool atEnd = count < numToPool ? scrolledIndexOffset == 0 : numToPool + scrolledIndexOffset == count;
  if (scrolledIndexOffset == 0) y = std::max(y, MiddleFor(*content) - HalfHidden());
  if (atEnd) y = std::min(y, MiddleFor(*content) + HalfHidden());
  _contentpos_y_target = y;
}

void ui_listscrollview_vertical::Frame() {
  constexpr float kSnap = 0.1f;
  if (listElementPool.empty()) return;
  float next = engine::Lerp(ContentY(), _contentpos_y_target, Time::Delta() * camera_lerpSpeed);
  // Lands exactly on the target once it is close, as a glide by fractions would keep creeping
  // towards it.
  if (std::abs(_contentpos_y_target - next) <= kSnap) next = _contentpos_y_target;

  const float move = next - ContentY();
  const int offsetBefore = scrolledIndexOffset;
  move > 0 ? ScrollUp(move) : ScrollDown(move);
  // The rows are filled once, after all the shifts of this frame, however many there were.
  if (scrolledIndexOffset != offsetBefore) RefreshElements();
}

// One frame of a long glide passes many windows of rows, so both directions recycle until the view is covered again.
void ui_listscrollview_vertical::ScrollUp(float move) {
  if (IsFinalLoopReached() && ContentY() >= Snap(GetMaxIndex())) return SetContentY(Snap(GetMaxIndex()));
  SetContentY(ContentY() + move);
  while (const int shift = ShiftFor(MaskedBottom(), GetTotalDatasCount() - pooledNum - scrolledIndexOffset)) {
    Recycle(shift);
  }
}

void ui_listscrollview_vertical::ScrollDown(float move) {
  if (IsFirstLoopReached() && ContentY() <= Snap(0)) return SetContentY(Snap(0));
  SetContentY(ContentY() + move);
  while (const int shift = ShiftFor(MaskedTop(), scrolledIndexOffset)) Recycle(-shift);
}

// 0 while enough is still hidden past that end.
int ui_listscrollview_vertical::ShiftFor(float masked, int rowsBeyondPool) {
  if (masked > elementHeight() * static_cast<float>(scrollThreasholdElementCount) + Padding().bottom) return 0;
  // Leaves a viewport of rows and a margin at both ends in place. A pool of 15 with 5 rows in view
  // and a margin of 1 shifts by 8 at most, or by 3 if only 3 rows of data remain.
  return std::max(0, std::min(pooledNum - elementsPerViewport() - 2 * scrollThreasholdElementCount, rowsBeyondPool));
}

// The content jumps back by as many rows as the data moves on, so nothing moves on the screen.
void ui_listscrollview_vertical::Recycle(int shift) {
  const float distance = elementHeight() * static_cast<float>(shift);
  // The target must jump with the content, or the glide would run back over the distance just
  // taken out. A shift of 8 rows of 100 lowers both by 800.
  SetTarget(_contentpos_y_target - distance);
  SetContentY(ContentY() - distance);
  scrolledIndexOffset += shift;
}

void ui_listscrollview_vertical::PointerDrag(const engine::PointerEvent& event) {
  // At the default speed of 18, a drag of 10 in a window 1440 high moves the target by 5.
  SetTarget(_contentpos_y_target + camera_fanSpeed * (event.delta.y / engine::Window::Size().height * 40));
}

void ui_listscrollview_vertical::OnPointerClickElement(int index) {
  // Listeners are told only of a change, but the glide below starts even when the row was selected
  // before.
  if (std::exchange(selectedIndex, index) != index) OnItemSelected.Invoke(index);
  SetTarget(Snap(index));
}

void ui_listscrollview_vertical::PointerDown(const engine::PointerEvent&) { LogInfo("OnPointerDown"); }

void ui_listscrollview_vertical::PointerUp(const engine::PointerEvent& event) {
  LogInfo("OnPointerUp eventData Pos: (", event.position.x, ", ", event.position.y,
          "), ContentPosToIndex: ", ContentPosToIndex(event.position.y));
}

DESCRIBE(ui_listscrollview_element, Widget, interactible);

void ui_listscrollview_element::Started() {
  scroll = GetNode().GetAbove<ui_listscrollview_vertical>();
  if (!scroll) LogError("Scrollview parent is not found!!");
}

void ui_listscrollview_element::PointerDown(const engine::PointerEvent&) {
  if (interactible && scroll) scroll->OnPointerDownElement(scroll->scrolledIndexOffset + elementIndexInContent);
}

void ui_listscrollview_element::PointerClick(const engine::PointerEvent&) {
  // With an offset of 8, the row at place 3 reports data index 11.
  if (interactible && scroll) scroll->OnPointerClickElement(scroll->scrolledIndexOffset + elementIndexInContent);
}
