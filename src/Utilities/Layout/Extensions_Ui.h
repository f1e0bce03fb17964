#pragma once

#include <string_view>

#include "Engine/Animation/Ease.h"
#include "Engine/Core/Math.h"

namespace engine {
class Graphic;
class RectTransform;
class ScrollView;
class Text;
}  // namespace engine

namespace Extensions_RectTransform {

engine::Rect GetWorldRect(const engine::RectTransform& rectTransform);
// Insets from the anchored edges.
void SetLeft(engine::RectTransform& rt, float left);
void SetBottom(engine::RectTransform& rt, float bottom);
void SetRight(engine::RectTransform& rt, float right);
void SetTop(engine::RectTransform& rt, float top);
// Sizes a container to its children and the padding, at most to `maxRect`, and centres them. Throws without children.
void CalculateDynamicContentLayout(engine::RectTransform& selfRectTransform, const engine::Rect& maxRect,
                                   engine::Vec2 padding);

}  // namespace Extensions_RectTransform

// Axis 0 is x and 1 is y. The scrolling ones lay out first, so they may follow right after a list was filled.
namespace Extention_ScrollRect {

// The box round `source` in the space of `target`; an empty one for none.
engine::Rect TransformBoundsTo(const engine::RectTransform* source, const engine::RectTransform& target);
// A distance in the viewport as a share of the way that the view can scroll; 0 where it cannot.
float NormalizeScrollDistance(const engine::ScrollView& scrollRect, int axis, float distance);
void ScrollToCenter(engine::ScrollView& scrollRect, const engine::RectTransform& target, int axis);
void ScrollToCenter(engine::ScrollView& scrollRect, const engine::RectTransform& target);
void DOScrollToCenter(engine::ScrollView& scrollRect, const engine::RectTransform& target, float duration,
                      engine::Ease ease);

}  // namespace Extention_ScrollRect

namespace Extensions_Text {

// At the label's present width.
float PredictTextHeight(const engine::Text& text, std::string_view str);
float PredictTextWidth(const engine::Text& text, std::string_view str);
// Shortens the label's text with "..." when it does not fit; its tags are then lost.
void SetTextWithEllipsis(engine::Text& textComponent);

}  // namespace Extensions_Text

namespace Extentions_UI {

void SetAlpha(engine::Graphic& image, float a);

}  // namespace Extentions_UI
