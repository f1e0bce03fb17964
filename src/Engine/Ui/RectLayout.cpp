#include <vector>

#include "Engine/Core/Log.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Graphic.h"
#include "Engine/Ui/LayoutGroup.h"
#include "Engine/Ui/RectTransform.h"

// The half of RectTransform that lets sizes follow content. Nothing is walked per frame: a change queues the rectangles
// that it concerns, and laying one out queues those that it resized.
namespace engine {
namespace {

// Far more than any screen needs; only rectangles that resize each other for ever get here.
constexpr size_t kMostSteps = 1'000'000;

std::vector<Ref<RectTransform>> queued;

[[maybe_unused]] const bool joinedTheFrame = (World::OnLayout().Add(&RectTransform::LayOutNow), true);

}  // namespace

void RectTransform::LayOutNow() {
  for (size_t i = 0; i < queued.size(); ++i) {
    RectTransform* rectangle = queued[i];
    if (!rectangle) continue;
    if (i < kMostSteps) rectangle->LayOut();
    if (i == kMostSteps) LogError(rectangle->GetNode().Path(), ": the layout does not come to rest");
    rectangle->isQueued = false;
  }
  queued.clear();
}

void RectTransform::Queue() {
  if (isQueued || !(fits[0] || fits[1] || Group())) return;
  isQueued = true;
  queued.emplace_back(this);
}

void RectTransform::ContentChanged() {
  Queue();
  if (HasOwnSize(0) && HasOwnSize(1) && grow == 0) return;
  if (RectTransform* parent = ArrangingParent()) parent->ContentChanged();
}

LayoutGroup* RectTransform::Group() const { return group && group->IsEnabled() ? group.Get() : nullptr; }

RectTransform* RectTransform::ArrangingParent() const {
  RectTransform* parent = GetNode().Parent() && !loose ? On(*GetNode().Parent()) : nullptr;
  return parent && parent->Group() ? parent : nullptr;
}

void RectTransform::LayOut() {
  if ((fits[0] || fits[1]) && !ArrangingParent()) {
    Vec2 wanted = Size();
    if (fits[0]) wanted.x = PreferredWidth();
    if (fits[1]) wanted.y = PreferredHeight(wanted.x);
    const Vec2 change = wanted - Size();
    sizeDelta += change;
    anchoredPosition += change * (pivot - growsFrom);
    Place();
  }
  if (LayoutGroup* arranger = Group()) arranger->Arrange();
}

float RectTransform::PreferredWidth() {
  return HasOwnSize(0) ? sizeDelta.x : std::max(std::min(ContentWidth(), maxSize.x), minSize.x);
}

float RectTransform::PreferredHeight(float width) {
  return HasOwnSize(1) ? sizeDelta.y : std::max(std::min(ContentHeight(width), maxSize.y), minSize.y);
}

// Of several graphics the last one counts: the words on a badge, not the badge.
float RectTransform::ContentWidth() {
  if (LayoutGroup* arranger = Group()) return arranger->PreferredWidth();
  return graphics ? graphics->Last().PreferredWidth() : 0;
}

float RectTransform::ContentHeight(float width) {
  if (LayoutGroup* arranger = Group()) return arranger->PreferredHeight(width);
  return graphics ? graphics->Last().PreferredHeight(width) : 0;
}

}  // namespace engine
