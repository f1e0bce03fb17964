/*
 * Scrolls by shifting the content's anchored position, with SpanOf measuring where it is and may
 * be. Drag events place the content at once, while the wheel only adds to wheelRest, which
 * LateFrame works off through Glide. During a drag LateFrame measures the content's speed instead,
 * and after the release Glide spends it. LateFrame also updates the thumb and reports movement
 * since its last run, whoever caused it.
 */
#include "Engine/Ui/ScrollView.h"

#include <glm/common.hpp>

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"

namespace engine {
namespace {

// Rates are shares of the rest, a second.
constexpr float kFriction = 2.5f;
constexpr float kFrictionBeyondEnd = 30;
constexpr float kSpringRate = 14;
constexpr float kWheelRate = 18;
constexpr float kSpeedMemoryRate = 25;
constexpr float kUnitsPerNotch = 90;
constexpr float kRestingSpeed = 4;
constexpr float kRestingDistance = 0.1f;
constexpr float kShortestThumb = 36;

// Makes the pace independent of the frame rate: two steps of 0.01 s leave exp(-rate * 0.01)
// squared, the same as one of 0.02 s.
float ShareAt(float rate, float seconds) { return 1 - std::exp(-rate * seconds); }

// Follows the finger at first, and never goes further than a third of the view.
float Yielded(float pull, float viewLength) {
  const float limit = std::max(viewLength / 3, 1.f);
  // Begins at half of the pull and levels off towards the limit: in a view of 300 the limit is
  // 100, so a pull of 100 gives 33 and one of 200 gives 50.
  return limit * pull / (std::abs(pull) + 2 * limit);
}

}  // namespace

DESCRIBE(ScrollView, Widget, content, OPTIONAL(viewport), OPTIONAL(thumb), horizontal, vertical, onValueChanged,
         ScrollToTop);

ScrollView::Span ScrollView::SpanOf(int axis) const {
  if (!content) return {};
  const Rect view = Viewport().LocalRect();
  const bool isPlainChild =
      content->GetNode().Parent() == &Viewport().GetNode() && content->GetNode().LocalScale() == Vec3(1);
  const Rect held = isPlainChild ? content->AreaInParent() : content->BoundsIn(Viewport().GetNode());
  const float spare = view.Size()[axis] - held.Size()[axis];
  // Content 300 high in a view of 100 has a spare of -200: it may be from -200, where its top is
  // in line with the view's, up to 0. At 60 high both ends are 40, which holds it at the top; on x
  // both would be 0, the left.
  return {held.Min()[axis] - view.Min()[axis], axis == 0 ? std::min(spare, 0.f) : spare,
          axis == 0 ? 0 : std::max(spare, 0.f)};
}

void ScrollView::Shift(int axis, float distance) {
  if (!content || distance == 0) return;
  Vec2 position = content->AnchoredPosition();
  position[axis] += distance;
  content->SetAnchoredPosition(position);
}

Vec2 ScrollView::NormalizedPosition() const {
  Vec2 shares{0, 1};
  for (const int axis : {0, 1}) {
    const Span span = SpanOf(axis);
    if (span.highest > span.lowest) shares[axis] = InverseLerp(span.highest, span.lowest, span.at);
  }
  return shares;
}

void ScrollView::SetNormalizedPosition(int axis, float share) {
  RectTransform::LayOutNow();
  const Span span = SpanOf(axis);
  Shift(axis, Lerp(span.highest, span.lowest, share) - span.at);
  velocity[axis] = wheelRest[axis] = 0;
}

bool ScrollView::WantsDrag(const PointerEvent& event) const {
  const Vec2 way = glm::abs(event.position - event.pressPosition);
  if (!content) return false;
  if (Scrolls(way.x > way.y ? 0 : 1)) return true;
  // A slanted start still scrolls, unless a view above runs that way.
  const Node* parent = GetNode().Parent();
  const ScrollView* outer = parent ? parent->GetAbove<ScrollView>() : nullptr;
  return !outer || !outer->Scrolls(way.x > way.y ? 0 : 1);
}

void ScrollView::PointerDragBegin(const PointerEvent& event) {
  // Taken from before this event's movement, so that the movement itself isn't lost.
  const std::optional<Vec2> point = Viewport().ScreenToLocal(event.position - event.delta, event.camera);
  if (!point) return;
  isDragging = true;
  draggingPointer = event.pointerId;
  grabbedAt = *point;
  grabbedContent = {SpanOf(0).at, SpanOf(1).at};
  velocity = wheelRest = {};
}

void ScrollView::PointerDrag(const PointerEvent& event) {
  const std::optional<Vec2> point = Viewport().ScreenToLocal(event.position, event.camera);
  if (!point || !isDragging || event.pointerId != draggingPointer) return;
  for (const int axis : {0, 1}) {
    if (!Scrolls(axis)) continue;
    const Span span = SpanOf(axis);
    // Reckoned from the grab, not from the last event, so the yielding of one step doesn't add up
    // into the next.
    const float wanted = grabbedContent[axis] + (*point - grabbedAt)[axis], beyond = span.Beyond(wanted);
    Shift(axis, wanted - beyond + Yielded(beyond, Viewport().Size()[axis]) - span.at);
  }
}

void ScrollView::PointerDragEnd(const PointerEvent& event) {
  if (event.pointerId == draggingPointer) isDragging = false;
}

void ScrollView::PointerWheel(const PointerEvent&, Vec2 notches) {
  if (vertical) wheelRest.y -= notches.y * kUnitsPerNotch;
  // A view that scrolls only sideways takes the ordinary wheel as well.
  if (horizontal) wheelRest.x += ((vertical ? 0 : notches.y) - notches.x) * kUnitsPerNotch;
  velocity = {};
}

void ScrollView::Glide(int axis, float seconds) {
  const Span span = SpanOf(axis);
  float at = span.at + velocity[axis] * seconds;
  velocity[axis] *= 1 - ShareAt(span.Beyond(at) == 0 ? kFriction : kFrictionBeyondEnd, seconds);
  if (std::abs(velocity[axis]) < kRestingSpeed) velocity[axis] = 0;

  float& rest = wheelRest[axis];
  // Keeps the wheel's goal between the ends. A rest of 0 is left out, or an overshoot would be
  // rolled back here as well as by the spring.
  if (rest != 0) rest = std::clamp(at + rest, span.lowest, span.highest) - at;
  const float rolled = std::abs(rest) < kRestingDistance ? rest : rest * ShareAt(kWheelRate, seconds);
  at += rolled;
  rest -= rolled;

  const float beyond = span.Beyond(at);
  at -= std::abs(beyond) < kRestingDistance ? beyond : beyond * ShareAt(kSpringRate, seconds);
  Shift(axis, at - span.at);
}

void ScrollView::LateFrame() {
  if (!content) return;
  RectTransform::LayOutNow();
  // A finger that lands on a gliding list stops it.
  if (velocity != Vec2(0) && Input::PointerWentDown() && Viewport().ContainsScreenPoint(Input::PointerPosition()))
    velocity = {};
  const float seconds = Time::UnscaledDelta();
  for (const int axis : {0, 1}) {
    if (!Scrolls(axis) || seconds <= 0) continue;
    if (!isDragging) {
      Glide(axis, seconds);
      continue;
    }
    // Needs lastPlace from the frame before, so that is replaced only after this loop. A finger
    // that holds still brings the speed towards 0, and letting go then starts no long glide.
    const float speed = (content->AnchoredPosition() - lastPlace)[axis] / seconds;
    velocity[axis] = Lerp(velocity[axis], speed, ShareAt(kSpeedMemoryRate, seconds));
  }
  ShowThumb();
  if (std::exchange(lastPlace, content->AnchoredPosition()) != content->AnchoredPosition()) {
    onValueChanged.Invoke(NormalizedPosition());
  }
}

void ScrollView::ShowThumb() {
  RectTransform* track = thumb ? thumb->Parent() : nullptr;
  if (!track) return;
  const int axis = vertical ? 1 : 0;
  const Span span = SpanOf(axis);
  const float hidden = span.highest - span.lowest, seen = Viewport().Size()[axis];
  track->GetNode().SetActive(hidden >= 1);
  if (hidden < 1) return;

  // Of 900 units in a view of 300 a third is seen, so the thumb covers a third of the track, but
  // at least 36 units. At the top the share is 1 and the anchors run from 2/3 to 1.
  const float length = Clamp01(std::max(seen / (seen + hidden), kShortestThumb / track->Size()[axis]));
  Vec2 min = thumb->AnchorMin(), max = thumb->AnchorMax();
  min[axis] = (1 - length) * NormalizedPosition()[axis];
  max[axis] = min[axis] + length;
  thumb->SetAnchors(min, max);
}

void ScrollView::Disabled() {
  isDragging = false;
  velocity = wheelRest = {};
}

}  // namespace engine
