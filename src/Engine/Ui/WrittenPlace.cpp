/*
 * Collects the place that a template's words describe and turns it into the anchors and offsets of
 * a RectTransform. Each setter goes through Write, which makes the WrittenPlace on the first word
 * and passes the value to one of its readers. These settle conflicts as they come, so the order of
 * the words matters. ApplyWrittenPlace runs after the read, converts each axis that was spoken of
 * and drops the collected words.
 */
#include "Engine/Ui/WrittenPlace.h"

#include "Engine/Assets/TemplateDraft.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/RectTransform.h"

namespace engine {
namespace {

float Number(const Json& json, JsonReader& reader) {
  float number = 0;
  ReadJson(number, json, reader);
  return number;
}

bool Has(const TemplateDraft& node, const ClassInfo& info) {
  return std::any_of(node.parts.begin(), node.parts.end(), [&info](const auto& part) { return part.info->IsA(info); });
}

// A node that only holds interface together is a rectangle, too; what holds a whole canvas belongs to the world.
bool NeedsRectangle(const TemplateDraft& node) {
  // Of the children only the direct ones are looked at, so a grandchild's rectangle counts only
  // once the child between them has its own.
  if (Has(node, ClassOf<Widget>()) || Has(node, ClassOf<Canvas>())) return true;
  return std::any_of(node.children.begin(), node.children.end(), [](const TemplateDraft& child) {
    return Has(child, ClassOf<RectTransform>()) && !Has(child, ClassOf<Canvas>());
  });
}

// Each word is a setter or a field in Describe below; a rename has to be made in both.
const ImpliedComponent implied{"RectTransform",
                               {"at", "size", "width", "height", "left", "right", "top", "bottom", "inset", "shift",
                                "keep", "pivot", "grow", "loose", "minSize", "maxSize"},
                               NeedsRectangle};

}  // namespace

void WrittenPlace::Axis::SetEdge(bool isHigh, float distance) {
  spoken = true;
  (isHigh ? high : low) = distance;
  // A size and two edges would say too much, so the newer edge wins: with a width of 100 and a
  // left of 10, a right of 20 drops the left. Without a size both stay, and the rectangle
  // stretches.
  if (size || fits) (isHigh ? low : high).reset();
}

void WrittenPlace::Axis::SetSize(const Json& json, JsonReader& reader) {
  spoken = true;
  // A number ends an earlier "fit"; null takes back both the size and the fit and leaves the edges
  // as they are.
  fits = json.Text() == "fit";
  size = fits || json.IsNull() ? std::nullopt : std::optional(Number(json, reader));
  // Here the left or bottom edge wins, whichever was written last.
  if (low && high && !json.IsNull()) high.reset();
}

void WrittenPlace::ReadAt(const Json& json, JsonReader& reader) {
  const Json::Array& items = json.Items();
  if (items.size() < 2 || items.size() > 4) return reader.Problem(json, "expected [x, y, width, height], or its start");
  for (size_t i = 2; i < items.size(); ++i) axes[i - 2].SetSize(items[i], reader);
  // The opposite edges go first, or one left from an earlier word would make a place without a
  // size stretch.
  axes[0].high = axes[1].low = std::nullopt;
  axes[0].SetEdge(false, Number(items[0], reader));
  // The second number counts down from the top: [10, 20, 100, 50] gives left 10, width 100, top 20
  // and height 50.
  axes[1].SetEdge(true, Number(items[1], reader));
}

void WrittenPlace::ReadSize(const Json& json, JsonReader& reader) {
  if (json.IsArray() && json.Items().size() != 2) return reader.Problem(json, "expected [width, height]");
  // A single value, "fit" and null included, goes to both axes.
  for (const int axis : {0, 1}) axes[axis].SetSize(json.IsArray() ? json.Items()[axis] : json, reader);
}

void WrittenPlace::ReadInset(const Json& json, JsonReader& reader) {
  Insets insets;
  insets.ReadJson(json, reader);
  // The whole axis is replaced, so an earlier size, fit or shift is gone and the rectangle
  // stretches between its edges.
  axes[0] = {.low = insets.left, .high = insets.right, .spoken = true};
  axes[1] = {.low = insets.bottom, .high = insets.top, .spoken = true};
  keep.reset();
}

void WrittenPlace::ReadKeep(const Json& json, JsonReader& reader) {
  keep.emplace().ReadJson(json, reader);
  // Marks both axes, so that ApplyTo handles even one that no other word names; such an axis spans
  // the full design size.
  axes[0].spoken = axes[1].spoken = true;
}

void WrittenPlace::ReadShift(const Json& json, JsonReader& reader) {
  Vec2 shift{};
  ReadJson(shift, json, reader);
  axes[0].shift = shift.x;
  // Written downward as on a page, while offsets count upward.
  axes[1].shift = -shift.y;
  axes[0].spoken = axes[1].spoken = true;
}

template <int kAxis, bool kIsHigh>
void WrittenPlace::ReadEdge(const Json& json, JsonReader& reader) {
  // Null withdraws the edge without marking the axis as spoken of.
  if (json.IsNull()) return (kIsHigh ? axes[kAxis].high : axes[kAxis].low).reset();
  axes[kAxis].SetEdge(kIsHigh, Number(json, reader));
}

void WrittenPlace::ApplyTo(RectTransform& rectangle, int axis) const {
  const Axis& said = axes[axis];
  // Anchors that were given directly survive on an axis that no word touched.
  if (!said.spoken) return;

  // Each end of the rectangle is an anchor and an offset from it.
  const bool stretches = !said.size && !said.fits && said.low.has_value() == said.high.has_value();
  // With a size or a fit but no edge, the rectangle is centred.
  const float pin = said.low ? 0 : said.high ? 1 : 0.5f;
  const float length = said.size.value_or(0);
  Vec2 anchors = stretches ? Vec2(0, 1) : Vec2(pin);
  // Distances point inward, so those from the high edge turn negative. Left 10 and right 20 give
  // (10, -20); width 100 and right 20 give (-100, 0) - 20 = (-120, -20).
  Vec2 offsets = stretches ? Vec2(said.low.value_or(0), -said.high.value_or(0))
                           : Vec2(-pin * length, (1 - pin) * length) + said.low.value_or(-said.high.value_or(0));
  offsets += said.shift;
  if (keep) {
    // Both ends move to one anchor, with offsets that give the same place in a parent of the
    // design size. If that were 1000 wide, (10, -20) with a share of 0.5 would become (-490, 480),
    // a fixed width of 970.
    offsets += (anchors - keep->share[axis]) * kDesignSize[axis];
    anchors = Vec2(keep->share[axis]);
  }

  rectangle.anchorMin[axis] = anchors[0];
  rectangle.anchorMax[axis] = anchors[1];
  rectangle.sizeDelta[axis] = offsets[1] - offsets[0];
  // The point of the pivot between the two ends: -70 for (-120, -20) and a pivot of 0.5. The pivot
  // must therefore be read by now, whatever the order of the words.
  rectangle.anchoredPosition[axis] = LerpUnclamped(offsets[0], offsets[1], rectangle.pivot[axis]);
  // One edge without a size fits too, as nothing else gives its length.
  rectangle.fits[axis] = !stretches && !said.size;
  rectangle.growsFrom[axis] = pin;
}

template <auto kRead>
void RectTransform::Write(const Json& json, JsonReader& reader) {
  if (!written) written = std::make_unique<WrittenPlace>();
  (*written.*kRead)(json, reader);
}

void RectTransform::ApplyWrittenPlace() {
  if (!written) return;
  for (const int axis : {0, 1}) written->ApplyTo(*this, axis);
  // A later read starts from no words, so it does not see the edges and sizes given here.
  written.reset();
}

REGISTER_CLASS(RectTransform);
void RectTransform::Describe(Class<RectTransform>& c) {
  c.Base<Component>();
  MEMBERS(anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta, fits, growsFrom, grow, loose, minSize, maxSize);
  c.Setter("at", &RectTransform::Write<&WrittenPlace::ReadAt>);
  c.Setter("size", &RectTransform::Write<&WrittenPlace::ReadSize>);
  c.Setter("width", &RectTransform::Write<&WrittenPlace::ReadLength<0>>);
  c.Setter("height", &RectTransform::Write<&WrittenPlace::ReadLength<1>>);
  c.Setter("left", &RectTransform::Write<&WrittenPlace::ReadEdge<0, false>>);
  c.Setter("right", &RectTransform::Write<&WrittenPlace::ReadEdge<0, true>>);
  c.Setter("bottom", &RectTransform::Write<&WrittenPlace::ReadEdge<1, false>>);
  c.Setter("top", &RectTransform::Write<&WrittenPlace::ReadEdge<1, true>>);
  c.Setter("inset", &RectTransform::Write<&WrittenPlace::ReadInset>);
  c.Setter("shift", &RectTransform::Write<&WrittenPlace::ReadShift>);
  c.Setter("keep", &RectTransform::Write<&WrittenPlace::ReadKeep>);
  // Runs after the fields are read, so on a spoken axis the words override anchors, offsets and
  // `fits` given directly.
  c.AfterRead(&RectTransform::ApplyWrittenPlace);
}

void Widget::Describe(Class<Widget>& c) { c.Base<Component>(); }

}  // namespace engine
