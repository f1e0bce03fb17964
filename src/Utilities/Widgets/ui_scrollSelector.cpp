/*
 * Lets a strip of items glide under a fixed middle, creating objects only for the slice in view.
 * Drags and SetSelect move camera_target_pos; Frame limits it to the selectable range, lets
 * camera_pos follow, pools the slice and enlarges the item in the middle. Selection goes by the
 * target while dragging, whereas the enlarged item goes by the gliding position, so the two can
 * differ for a while.
 */
#include "Utilities/Widgets/ui_scrollSelector.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Window.h"

namespace {

constexpr float kActiveScale = 1.2f;
constexpr float kPopSeconds = 0.5f;

}  // namespace

DESCRIBE(ui_scrollSelector, Widget, interactable, content, pooler, startIndex, endIndex, camera_fanSpeed,
         camera_lerpSpeed, onChangeValue);

float ui_scrollSelector::ItemWidth() {
  if (_cache_prefab_size) return *_cache_prefab_size;
  const auto* item = pooler.prefab ? pooler.prefab->Get<engine::RectTransform>() : nullptr;
  return item ? _cache_prefab_size.emplace(item->Size().x) : 0;
}

int ui_scrollSelector::GetIndexFromPos(float pos) {
  if (dataList.empty() || ItemWidth() <= 0) return 0;
  // With items 200 wide, 450 gives 2, and -30 floors to -1 and is raised to 0.
  return static_cast<int>(std::clamp(std::floor(pos / ItemWidth()), 0.f, static_cast<float>(dataList.size() - 1)));
}

void ui_scrollSelector::Frame() {
  if (dataList.empty()) return pooler.Clear();
  camera_target_pos = std::max(startPos(), std::min(camera_target_pos, endPos()));
  camera_pos = engine::Lerp(camera_pos, camera_target_pos, Time::Delta() * camera_lerpSpeed);
  // Comes before the scaling, which finds an item's object through the content_start_index set
  // here.
  ShowItems();

  const int index = AllowedIndexAt(camera_pos);
  if (index == activeIndex) return;
  if (activeIndex >= 0) ScaleItem(activeIndex, 1);
  ScaleItem(index, kActiveScale);
  activeIndex = index;
  LogInfo(index);
}

void ui_scrollSelector::ShowItems() {
  const int first = GetIndexFromPos(camera_pos - rect_size / 2), last = GetIndexFromPos(camera_pos + rect_size / 2);
  pooler.ClearAndPool(std::span(dataList).subspan(first, last - first + 1));
  // With items 200 wide, a view of 1000 and the camera at 750, items 1 to 6 are shown and x is
  // -550: item 1 begins 50 units beyond the left edge.
  content->SetAnchoredPosition({-(camera_pos - GetPos(first)), content->AnchoredPosition().y});
  if (const int shift = first - std::exchange(content_start_index, first)) HandScalesOn(shift);
}

// Each object now shows what a neighbour showed, and takes that one's size with it; or the wrong item would stay large.
void ui_scrollSelector::HandScalesOn(int shift) {
  const Node& items = content->GetNode();
  const int count = items.ChildCount();
  for (int step = 0; step < count; ++step) {
    // Walks towards the places it copies from, so each scale is read before it is overwritten.
    const int place = shift > 0 ? step : count - 1 - step, from = place + shift;
    items.Child(place).SetLocalScale(from >= 0 && from < count ? items.Child(from).LocalScale() : Vec3(1));
    const int index = content_start_index + place;
    ScaleItem(index, index == activeIndex ? kActiveScale : 1);
  }
}

void ui_scrollSelector::ScaleItem(int index, float scale) const {
  const int place = index - content_start_index;
  if (place < 0 || place >= content->GetNode().ChildCount()) return;
  Node& item = content->GetNode().Child(place);
  // A scaling still under way would otherwise go on pulling the object to its former size.
  engine::Tween::StopAll(item);
  if (item.LocalScale() != Vec3(scale))
    engine::Tween::Scale(item, scale, kPopSeconds).SetEase(engine::Ease::OutElastic);
}

void ui_scrollSelector::Select(int index) {
  if (std::exchange(selectIndex, index) != index) onChangeValue.Invoke();
}

void ui_scrollSelector::SetSelect(int index) {
  camera_target_pos = GetPosCenter(index);
  Select(index);
}

void ui_scrollSelector::PerformDrag(float deltaX) {
  // Negative because dragging to the right brings earlier items to the middle. At a speed of 25,
  // 10 pixels in a window 2000 wide move the target by -5.
  camera_target_pos += camera_fanSpeed * (deltaX / static_cast<float>(engine::Window::Size().width) * -40);
}

void ui_scrollSelector::PointerDrag(const engine::PointerEvent& event) {
  PerformDrag(event.delta.x);
  Select(AllowedIndexAt(camera_target_pos));
}
