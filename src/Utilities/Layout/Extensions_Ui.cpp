/*
 * Measures and places interface nodes, scrolls lists to an entry and fits text into labels.
 * Container sizing gathers the children's boxes, joins and clips them with the rectangle helpers,
 * then writes the size and positions back. The scrolling functions share one calculation, which
 * brings the layout up to date, measures in the viewport's space and yields a position from 0 to 1
 * on both axes; they differ in whether they apply one axis, both, or glide there.
 */
#include "Utilities/Layout/Extensions_Ui.h"

#include <stdexcept>

#include "Engine/Animation/Tween.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Utf8.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Utilities/Layout/Extensions_Rect.h"

using engine::Rect;
using engine::RectTransform;
using engine::ScrollView;
using engine::Vec2;

namespace Extensions_RectTransform {

// Two opposite corners describe the whole box only while the node is not rotated.
Rect GetWorldRect(const RectTransform& rectTransform) {
  const auto corners = rectTransform.WorldCorners();
  return Rect::FromCorners(corners[0], corners[2]);
}

void SetLeft(RectTransform& rt, float left) { rt.SetOffsets({left, rt.OffsetMin().y}, rt.OffsetMax()); }
void SetBottom(RectTransform& rt, float bottom) { rt.SetOffsets({rt.OffsetMin().x, bottom}, rt.OffsetMax()); }
// The upper offsets count outwards, so an inset changes sign: 10 from the right is stored as -10.
// The other three offsets are written back as they were.
void SetRight(RectTransform& rt, float right) { rt.SetOffsets(rt.OffsetMin(), {-right, rt.OffsetMax().y}); }
void SetTop(RectTransform& rt, float top) { rt.SetOffsets(rt.OffsetMin(), {rt.OffsetMax().x, -top}); }

void CalculateDynamicContentLayout(RectTransform& selfRectTransform, const Rect& maxRect, Vec2 padding) {
  std::vector<RectTransform*> children;
  std::vector<Rect> areas;
  for (const auto& node : selfRectTransform.GetNode().Children()) {
    RectTransform* child = RectTransform::On(*node);
    if (!child) continue;
    children.push_back(child);
    areas.push_back(Rect::Around(child->LocalRect().Center() + child->AnchoredPosition(), child->Size()));
  }
  Rect bounds;
  // Throws when no child has a RectTransform, before anything has been changed.
  Extensions_Rect::Combine(bounds, areas);
  // Clipping happens in the children's own coordinates. Children from 0 to 100 with padding 10 ask
  // for -10 to 110; a maximum of -60 to 60 leaves -10 to 60, so the size is 70.
  Extensions_Rect::Intersect(bounds,
                             std::array{Rect::FromCorners(bounds.Min() - padding, bounds.Max() + padding), maxRect});

  selfRectTransform.SetSize(bounds.Size());
  // The centre is that of the clipped box: in a box from -10 to 60 each child moves by -25.
  for (RectTransform* child : children) child->SetAnchoredPosition(child->AnchoredPosition() - bounds.Center());
}

}  // namespace Extensions_RectTransform

namespace Extention_ScrollRect {
namespace {

// Counted from the content's corner and not from the present position: a list that has just become shorter may lie past
// its end.
Vec2 PositionThatCenters(const ScrollView& scrollRect, const RectTransform& target) {
  RectTransform::LayOutNow();
  const RectTransform& viewport = scrollRect.Viewport();
  // With a viewport 100 high, content 300 high and a target centred 200 above the content's lower
  // edge, the way is 150 of 200 hidden, so the position is 0.75. Targets near an end are held at 0
  // or 1.
  const Vec2 way = TransformBoundsTo(&target, viewport).Center() -
                   TransformBoundsTo(scrollRect.content, viewport).Min() - viewport.Size() / 2.0f;
  return {engine::Clamp01(NormalizeScrollDistance(scrollRect, 0, way.x)),
          engine::Clamp01(NormalizeScrollDistance(scrollRect, 1, way.y))};
}

// Content is left where it lies on an axis that does not scroll.
void SetPosition(ScrollView& scrollRect, Vec2 position) {
  if (scrollRect.vertical) scrollRect.SetNormalizedPosition(1, position.y);
  if (scrollRect.horizontal) scrollRect.SetNormalizedPosition(0, position.x);
}

}  // namespace

Rect TransformBoundsTo(const RectTransform* source, const RectTransform& target) {
  return source ? source->BoundsIn(target.GetNode()) : Rect{};
}

float NormalizeScrollDistance(const ScrollView& scrollRect, int axis, float distance) {
  if (axis < 0 || axis > 2) throw std::out_of_range(engine::Concat("there is no axis ", axis));
  const RectTransform& viewport = scrollRect.Viewport();
  // The third component is 0, so axis 2 passes the range check and answers 0.
  const engine::Vec3 hidden(TransformBoundsTo(scrollRect.content, viewport).Size() - viewport.Size(), 0);
  // Content exactly as large as the viewport would otherwise divide by zero.
  return hidden[axis] == 0 ? 0 : distance / hidden[axis];
}

void ScrollToCenter(ScrollView& scrollRect, const RectTransform& target, int axis) {
  // Whatever is not 1 counts as the x axis, so the index below stays within the two components.
  axis = axis == 1;
  scrollRect.SetNormalizedPosition(axis, PositionThatCenters(scrollRect, target)[axis]);
}

void ScrollToCenter(ScrollView& scrollRect, const RectTransform& target) {
  SetPosition(scrollRect, PositionThatCenters(scrollRect, target));
}

void DOScrollToCenter(ScrollView& scrollRect, const RectTransform& target, float duration, engine::Ease ease) {
  // An earlier glide would keep writing the position against the new one.
  engine::Tween::StopAll(scrollRect);
  const auto get = [&scrollRect] { return scrollRect.NormalizedPosition(); };
  const auto set = [&scrollRect](Vec2 position) { SetPosition(scrollRect, position); };
  // The goal is worked out once, here; a target that moves during the glide is not followed. The
  // callbacks hold the view by reference, so it must outlive their use.
  engine::Tween::To(scrollRect, get, set, PositionThatCenters(scrollRect, target), duration).SetEase(ease);
}

}  // namespace Extention_ScrollRect

namespace Extensions_Text {

// Measures the given string with the label's settings and leaves the label's own text alone.
float PredictTextHeight(const engine::Text& text, std::string_view str) {
  return text.Measure(str, text.GetRectTransform().Size().x).y;
}

float PredictTextWidth(const engine::Text& text, std::string_view str) { return text.Measure(str).x; }

void SetTextWithEllipsis(engine::Text& textComponent) {
  const size_t visible = textComponent.VisibleCharacterCount();
  // The subtraction below is unsigned and would wrap under 3. With 10 of 14 letters visible, 7 are
  // kept and the dots take the place of the other three.
  if (visible <= 2 || visible >= textComponent.Layout().Letters().size()) return;
  textComponent.SetText(engine::Concat(engine::Utf8::Substring(textComponent.PlainText(), 0, visible - 3), "..."));
}

}  // namespace Extensions_Text

void Extentions_UI::SetAlpha(engine::Graphic& image, float a) { image.SetAlpha(a); }
