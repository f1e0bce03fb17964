/*
 * Draws an interface as one walk down its nodes and finds the touched node by the same walk in
 * reverse, so what is drawn last is touched first. Submit fits the canvas to its camera and starts
 * the drawing walk; TopmostInterface asks the enabled outermost canvases for a touched node and
 * picks the one that ranks highest. Both walks share the search that narrows a long list to the
 * cells that matter. A canvas settles in Created whether it is nested and which camera it uses,
 * and FitToScreen depends on both.
 */
#include "Engine/Ui/Canvas.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/HitTest.h"
#include "Engine/Ui/Graphic.h"
#include "Engine/Ui/LayoutGroup.h"

namespace engine {
namespace {

constexpr int kInterfaceCameraOrder = 100;
constexpr float kDistanceFromCamera = 10;
// How far a list's cell may reach out of its rectangle and still be drawn while that is out of sight.
constexpr float kOverhang = 64;
constexpr size_t kLongList = 32;
// Stands for infinity where an area has to reach past an end of the list.
constexpr float kBeyondAnyList = 4e6f;
// Glyphs are drawn from pictures of twice their size, so they look alike wherever they fall between pixels.
constexpr float kLeastPixelsPerUnit = 2;

std::vector<Canvas*> canvases;

Hit TopmostInterface(Vec2 screenPoint) {
  Hit best;
  std::tuple<int, int, int, uint32_t> bestRank;
  for (const Canvas* canvas : canvases) {
    Node* node = canvas->NodeAt(screenPoint);
    if (!node) continue;
    Camera* camera = canvas->ViewCamera();
    // NodeAt found a node, so there is a view camera here. The camera's order counts first, then
    // the sorting layer, the sorting order and the place in the tree.
    const std::tuple rank(camera->order, canvas->sortingLayer.Value(), canvas->sortingOrder,
                          canvas->GetNode().TreeOrder());
    if (best.node && rank < bestRank) continue;
    best = {node, camera};
    bestRank = rank;
  }
  return best;
}

// The initializer of this constant hands the hit test to the input, so no other code has to call
// anything for it.
[[maybe_unused]] const bool joinedTheInput = (SetInterfaceHitTest(TopmostInterface), true);

}  // namespace

// The two walks over a canvas: forward to draw, backward to touch.
class CanvasWalk {
 public:
  static void Draw(const Node& node, const RectTransform* rectangle, Batch& batch, float pixelsPerUnit) {
    if (!rectangle) {
      DrawRenderersOf(node, batch);
      return DrawChildren(node, nullptr, batch, pixelsPerUnit);
    }
    const float fade = batch.Fade();
    if (const CanvasGroup* group = Enabled(rectangle->canvasGroup)) {
      // Leaves out the whole subtree. The fade has not been changed yet, so there is nothing to
      // put back.
      if (group->alpha <= 0) return;
      batch.SetFade(Clamp01(fade * group->alpha));  // an alpha of 2 stays clear on what is faded by half
    }
    for (Graphic* graphic = rectangle->graphics; graphic; graphic = graphic->nextOnNode) {
      if (graphic->IsEnabled()) graphic->Draw(batch, node.WorldMatrix(), pixelsPerUnit);
    }
    // The clip starts after the node's own graphics, so it cuts the renderers and children but not
    // those. Touch follows the same rule: outside the clip area it skips the children and still
    // tries the graphics.
    const ClipArea* clip = Enabled(rectangle->clip);
    if (clip) batch.PushClip(node.WorldMatrix(), clip->Area(), clip->radius);
    DrawRenderersOf(node, batch);
    DrawChildren(node, rectangle->Group(), batch, pixelsPerUnit);
    if (clip) batch.PopClip();
    // The siblings that follow must not inherit this node's fade.
    batch.SetFade(fade);
  }

  static Node* Touch(Node& node, const Ray& ray) {
    const RectTransform* rectangle = RectTransform::On(node);
    if (!rectangle) return TouchChildren(node, nullptr, ray, {});
    // Blocks the children too, not just this node.
    if (const CanvasGroup* group = Enabled(rectangle->canvasGroup); group && !group->takesTouches) return nullptr;
    const std::optional<Vec2> point = rectangle->HitPoint(ray);
    if (!point) return nullptr;

    const ClipArea* clip = Enabled(rectangle->clip);
    if (!clip || clip->Area().Contains(*point)) {
      if (Node* below = TouchChildren(node, rectangle->Group(), ray, *point)) return below;
    }
    for (const Graphic* graphic = rectangle->graphics; graphic; graphic = graphic->nextOnNode) {
      if (!graphic->IsEnabled() || !graphic->takesTouches) continue;
      if (graphic->touchMargin.Grow(rectangle->LocalRect()).Contains(*point)) return &node;
    }
    return nullptr;
  }

 private:
  using Children = std::span<const std::unique_ptr<Node>>;

  template <class T>
  static const T* Enabled(const Ref<T>& component) {
    return component && component->IsEnabled() ? component.Get() : nullptr;
  }

  static Rect Grown(const Rect& area, float margin) {
    return Rect::FromCorners(area.Min() - margin, area.Max() + margin);
  }

  static void DrawChildren(const Node& node, const LayoutGroup* list, Batch& batch, float pixelsPerUnit) {
    const auto isSeen = [&](const Rect& area) { return batch.Shows(node.WorldMatrix(), area); };
    for (const auto& child : ChildrenNear(node, list, isSeen)) {
      const RectTransform* rectangle = RectTransform::On(*child);
      // A lingering child is still drawn after it was switched off, but TouchChildren passes it
      // over.
      if (!child->IsActiveSelf() && !(rectangle && rectangle->lingers)) continue;
      if (!list || IsNear(rectangle, isSeen)) Draw(*child, rectangle, batch, pixelsPerUnit);
    }
  }

  static Node* TouchChildren(const Node& node, const LayoutGroup* list, const Ray& ray, Vec2 point) {
    const auto isTouched = [point](const Rect& area) { return area.Contains(point); };
    const Children children = ChildrenNear(node, list, isTouched);
    for (auto next = children.rbegin(); next != children.rend(); ++next) {
      Node& child = **next;
      if (!child.IsActiveSelf() || (list && !IsNear(RectTransform::On(child), isTouched))) continue;
      if (Node* found = Touch(child, ray)) return found;
    }
    return nullptr;
  }

  // `matters` is asked about areas in the list's space.
  template <class Test>
  static bool IsNear(const RectTransform* cell, Test matters) {
    // A child without a rectangle, or a loose one, is not judged by its area and counts as near.
    return !cell || cell->loose || matters(Grown(cell->AreaInParent(), kOverhang));
  }

  // The cells of a long list lie in order, so the stretch that matters is found by halving.
  template <class Test>
  static Children ChildrenNear(const Node& node, const LayoutGroup* list, Test matters) {
    const Children all = node.Children();
    // Halving needs cells whose positions follow the order of the children. Where that does not
    // hold, or the list is short, the callers get all children and test them one by one with
    // IsNear.
    if (!list || all.size() < kLongList || !list->SortedAlong() || list->GetRectTransform().isQueued) return all;
    const int axis = *list->SortedAlong();

    // From the first shown cell at or after this child, to the start or the end of the list.
    const auto mattersFrom = [&](const std::unique_ptr<Node>& child, bool toTheStart) {
      const auto* end = all.data() + all.size();
      // A hidden child takes the answer of the next shown one, which keeps the answers in one
      // unbroken run for the search. With no shown cell left, the answer sends both searches back
      // towards the start.
      const auto* shown = std::find_if(&child, end, [](const auto& each) { return each->IsActiveSelf(); });
      const RectTransform* cell = shown == end ? nullptr : RectTransform::On(**shown);
      if (!cell) return toTheStart;
      const Rect area = Grown(cell->AreaInParent(), kOverhang);
      Vec2 low = area.Min() - kBeyondAnyList, high = area.Max() + kBeyondAnyList;
      // A row starts at the left and a column at the top, where y is largest. Towards the start, a
      // row's area therefore keeps its right edge and a column's its bottom edge, and the opposite
      // edge moves out of reach.
      if (toTheStart == (axis == 0)) {
        high[axis] = area.Max()[axis];
      } else {
        low[axis] = area.Min()[axis];
      }
      return matters(Rect::FromCorners(low, high));
    };
    // The first search finds where the stretch begins, the second where it ends. Take 100 cells of
    // height 50, stacked downwards from y = 0, with -1400 to -1000 in sight: cells 20 to 27 lie in
    // it, and with an overhang of 64 the result is 18 to 29.
    const auto first =
        std::partition_point(all.begin(), all.end(), [&](auto& each) { return !mattersFrom(each, true); });
    return {first, std::partition_point(first, all.end(), [&](auto& each) { return mattersFrom(each, false); })};
  }
};

DESCRIBE(Canvas, Renderer, space, OPTIONAL(camera), takesTouches);

Canvas* Canvas::Around(const Node& node) {
  Canvas* outermost = nullptr;
  // Goes on up to the root, so the last canvas found is the outermost one.
  for (const Node* at = &node; at; at = at->Parent()) {
    if (Canvas* canvas = at->Get<Canvas>()) outermost = canvas;
  }
  return outermost;
}

void Canvas::Created() {
  drawsSubtree = true;
  Node& node = GetNode();
  RectTransform& rectangle = RectTransform::Of(node);
  // Set nowhere else, so a canvas must already be in its place below an outer one when it is
  // created.
  isNested = Around(node) != this;
  if (space == Space::World || isNested) return;

  if (!camera) camera = node.Get<Camera>();
  if (!camera) {
    auto own = Component::Make<Camera>();
    own->order = kInterfaceCameraOrder;
    // It draws over what earlier cameras have left. It needs no layers, because IsSeenBy compares
    // a screen canvas with its camera directly.
    own->clears = false;
    own->layers.clear();
    camera = static_cast<Camera*>(&node.Attach(std::move(own)));
  }
  // With both anchors at one point, the size delta that FitToScreen sets is the full size.
  rectangle.SetAnchors(Vec2(0.5f), Vec2(0.5f));
  FitToScreen();
}

void Canvas::Enabled() {
  Renderer::Enabled();
  // A nested canvas is touched through the outermost one, so it must not be asked a second time.
  if (!isNested) canvases.push_back(this);
  FitToScreen();
}

void Canvas::Disabled() {
  Renderer::Disabled();
  std::erase(canvases, this);
}

Camera* Canvas::ViewCamera() const {
  if (camera || space == Space::Screen) return camera;
  Camera* last = nullptr;
  for (Camera* candidate : Camera::All()) {
    // Cameras that draw into a target are passed over, as they do not show the canvas on the
    // screen.
    if (!candidate->target && candidate->LayerMask() >> GetNode().Layer() & 1) last = candidate;
  }
  return last;
}

bool Canvas::IsSeenBy(const Camera& viewer, bool onItsLayers) const {
  return space == Space::Screen ? &viewer == camera.Get() : onItsLayers;
}

void Canvas::FitToScreen() {
  if (space == Space::World || isNested || !camera) return;
  const Vec2 pixels = camera->PixelRect().Size();
  // An empty viewport would lead to a division by zero further down.
  if (pixels.x <= 0 || pixels.y <= 0) return;

  static const CanvasScaler plain;
  scaleFactor = (scaler ? *scaler : plain).ScaleFor(pixels);
  const Vec2 size = pixels / scaleFactor;
  Node& node = GetNode();
  RectTransform::Of(node).SetSizeDelta(size);

  // The canvas is scaled so that its height fills the view. An orthographic size of 5 shows a
  // height of 10, so a canvas 750 units high gets the scale 10 / 750. In perspective the height is
  // the one seen at kDistanceFromCamera, where the canvas is placed below.
  float seenHeight = 2 * camera->orthographicSize;
  if (!camera->orthographic) seenHeight = 2 * kDistanceFromCamera * std::tan(camera->fieldOfView * kDegToRad / 2);
  if (node.LocalScale() != Vec3(seenHeight / size.y)) node.SetLocalScale(Vec3(seenHeight / size.y));
  // A camera on or below this node would move along with it, so the node stays where it is.
  if (&camera->GetNode() == &node || camera->GetNode().IsAtOrBelow(node)) return;

  const Vec3 middle = camera->ViewToWorld({0.5f, 0.5f, kDistanceFromCamera});
  if (node.WorldPosition() != middle) node.SetWorldPosition(middle);
  if (node.WorldRotation() != camera->GetNode().WorldRotation())
    node.SetWorldRotation(camera->GetNode().WorldRotation());
}

void Canvas::Submit(Batch& batch) {
  // The camera or the window may have changed since the Frame hook.
  FitToScreen();
  const float fadeBefore = batch.Fade();
  batch.SetFade(fadeBefore * fade);
  CanvasWalk::Draw(GetNode(), RectTransform::On(GetNode()), batch,
                   std::max(kLeastPixelsPerUnit, std::ceil(scaleFactor)));
  batch.SetFade(fadeBefore);
}

Node* Canvas::NodeAt(Vec2 screenPoint) const {
  const Camera* viewer = takesTouches ? ViewCamera() : nullptr;
  if (!viewer || !viewer->IsActiveAndEnabled() || !viewer->PixelRect().Contains(screenPoint)) return nullptr;
  return CanvasWalk::Touch(GetNode(), viewer->ScreenToRay(screenPoint));
}

DESCRIBE(CanvasScaler, Component, referenceResolution, matchWidthOrHeight);

void CanvasScaler::Created() {
  // The canvas has to be on the node before its scaler, since the link is made just here.
  if (Canvas* canvas = GetNode().Get<Canvas>()) canvas->scaler = this;
}

void CanvasScaler::SetMatchWidthOrHeight(float value) {
  matchWidthOrHeight = value;
  if (Canvas* canvas = GetNode().Get<Canvas>()) canvas->FitToScreen();
}

// For a reference of 1000 by 500 and a screen of 2000 by 1500 the ratios are 2 and 3. Without a
// match factor the smaller one counts, and the canvas becomes 1000 by 750. A factor of 1 gives 3,
// and 0.5 gives the geometric mean, about 2.45.
float CanvasScaler::ScaleFor(Vec2 pixels) const {
  const Vec2 ratios = pixels / referenceResolution;
  if (!matchWidthOrHeight) return std::min(ratios.x, ratios.y);
  const float match = Clamp01(*matchWidthOrHeight);
  return std::pow(ratios.x, 1 - match) * std::pow(ratios.y, match);
}

}  // namespace engine
