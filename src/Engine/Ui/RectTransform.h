#pragma once

#include <array>
#include <memory>
#include <optional>

#include "Engine/Tree/Node.h"
#include "Engine/Ui/Measures.h"

namespace engine {

class Camera;
class CanvasGroup;
class ClipArea;
class Graphic;
class LayoutGroup;
struct Ray;
struct WrittenPlace;

// The rectangle of an interface node, in design units with y up. Its anchors are shares of the nearest rectangle above
// it, its pivot is the node's own position, so moving the node moves it, too. Left alone it fills its parent.
// Templates place it with short keys on the node ("at", "inset", "keep" …): see docs/interface.md.
class RectTransform final : public Component {
 public:
  static void Describe(Class<RectTransform>& c);
  RectTransform();
  ~RectTransform() override;

  // Quicker than Node::Get.
  static RectTransform* On(const Node& node);
  // The node's rectangle, which is added when it has none.
  static RectTransform& Of(Node& node);
  RectTransform* Parent() const;

  Vec2 AnchorMin() const { return anchorMin; }
  Vec2 AnchorMax() const { return anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);
  Vec2 Pivot() const { return pivot; }
  // The node stays where it is, so the rectangle shifts.
  void SetPivot(Vec2 value);
  // The pivot, from the same share of the anchors' rectangle.
  Vec2 AnchoredPosition() const { return anchoredPosition + (Vec2(GetNode().LocalPosition()) - placedAt); }
  void SetAnchoredPosition(Vec2 value);
  // How much larger it is than the anchors' rectangle.
  Vec2 SizeDelta() const { return sizeDelta; }
  void SetSizeDelta(Vec2 value);
  Vec2 Size() const { return isPlaced ? size : SizeIn(ParentRect()); }
  void SetSize(Vec2 value) { SetSizeDelta(sizeDelta + value - Size()); }
  // The lower left corner from the lower left anchor, and the upper right one from the upper right anchor.
  Vec2 OffsetMin() const { return AnchoredPosition() - sizeDelta * pivot; }
  Vec2 OffsetMax() const { return OffsetMin() + sizeDelta; }
  void SetOffsets(Vec2 min, Vec2 max);

  // In the node's own space.
  Rect LocalRect() const { return {-pivot.x * Size().x, -pivot.y * Size().y, Size().x, Size().y}; }
  // Lower left, upper left, upper right, lower right.
  std::array<Vec3, 4> WorldCorners() const;
  // The box round it in another node's space.
  Rect BoundsIn(const Node& other) const;

  // The camera of its canvas; without one, screen points have no answer.
  Camera* ViewCamera() const;
  std::optional<Vec2> ScreenToLocal(Vec2 screenPoint, const Camera* camera = nullptr) const;
  // Where a ray meets its plane, in the node's own space.
  std::optional<Vec2> HitPoint(const Ray& ray) const;
  bool ContainsScreenPoint(Vec2 screenPoint, const Camera* camera = nullptr) const;
  std::optional<Rect> ScreenRect() const;

  // Layout runs at the end of each frame for whatever changed; this is for code that needs the result at once.
  static void LayOutNow();
  // What it holds now needs other room: its own size, and the group that it stands in, may have to follow.
  void ContentChanged();
  // The size that it asks of a group: its own where it has one, else its content's.
  float PreferredWidth();
  float PreferredHeight(float width);
  bool HasOwnSize(int axis) const { return !fits[axis] && !Stretches(axis); }
  bool Stretches(int axis) const { return anchorMin[axis] != anchorMax[axis]; }
  // Puts it over this part of its parent, whatever its anchors.
  void PlaceOver(const Rect& areaInParent);
  Rect AreaInParent() const;

  void Created() override { Place(); }
  void Enabled() override { ContentChanged(); }
  void TreeChanged() override;
  void FieldsChanged() override;

  float grow = 0;                     // its share of the room that is left over in a row or column
  bool loose = false;                 // the parent's group leaves it alone
  Vec2 minSize{0}, maxSize{100'000};  // of a size that layout chooses
  bool lingers = false;  // it is still drawn while its node is switched off, though nothing there runs or is touched

 private:
  friend class CanvasWalk;
  friend class CanvasGroup;
  friend class ClipArea;
  friend class Graphic;
  friend class LayoutGroup;
  friend struct WrittenPlace;

  Rect ParentRect() const;
  Vec2 SizeIn(const Rect& parentRect) const { return parentRect.Size() * (anchorMax - anchorMin) + sizeDelta; }
  Vec2 AnchorPointIn(const Rect& parentRect) const;
  void Place() { PlaceIn(ParentRect()); }
  void PlaceIn(const Rect& parentRect);
  static void PlaceChildren(const Node& node, const Rect& area);
  void Reshaped();
  LayoutGroup* Group() const;
  RectTransform* ArrangingParent() const;
  void Queue();
  void LayOut();
  float ContentWidth();
  float ContentHeight(float width);

  template <auto kRead>
  void Write(const Json& json, JsonReader& reader);
  void ApplyWrittenPlace();

  Vec2 anchorMin{0}, anchorMax{1}, pivot{0.5f}, anchoredPosition{0}, sizeDelta{0};
  std::array<bool, 2> fits{};  // the size on that axis follows the content
  Vec2 growsFrom{0.5f};        // the point that stays put meanwhile

  Vec2 size{}, placedAt{}, placedPivot{};
  bool isPlaced = false, isQueued = false;
  const Node* placedUnder = nullptr;
  // What stands on the same node enters itself here, so that drawing looks nothing up.
  Graphic* graphics = nullptr;
  Ref<ClipArea> clip;
  Ref<CanvasGroup> canvasGroup;
  Ref<LayoutGroup> group;
  std::unique_ptr<WrittenPlace> written;  // only while a template is read
};

// A component that needs a rectangle. In a template its node gets one by itself.
class Widget : public Component {
 public:
  static void Describe(Class<Widget>& c);

  RectTransform& GetRectTransform() const {
    return rectangle ? *rectangle : *(rectangle = &RectTransform::Of(GetNode()));
  }

 private:
  mutable RectTransform* rectangle = nullptr;
};

}  // namespace engine
