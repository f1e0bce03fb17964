#pragma once

#include <optional>

#include "Engine/Core/Math.h"
#include "Engine/Draw/Ambience.h"
#include "Engine/Draw/Paint.h"
#include "Engine/Draw/SortingLayer.h"
#include "Engine/Tree/Component.h"

namespace engine {

class Batch;
class Camera;

struct SortPlace {
  SortingLayer layer;
  int order = 0;
};

// A component that draws. Cameras find the enabled ones by walking the active tree and let them add to the batch,
// sorted by sorting layer, order, depth (far first) and tree order.
class Renderer : public Component {
 public:
  static void Describe(Class<Renderer>& c);

  virtual void Submit(Batch& batch) = 0;
  // A renderer that surrounds something else draws a second time, at the place in the order that it names here.
  virtual std::optional<SortPlace> BackPlace() const { return std::nullopt; }
  virtual void SubmitBack(Batch& batch) {}
  // `onItsLayers`: the node lies on a view layer that the camera lists.
  virtual bool IsSeenBy(const Camera& camera, bool onItsLayers) const { return onItsLayers; }

  // A subclass that overrides one of these calls it, too.
  void Enabled() override;
  void Disabled() override;

  // All the values below and the ambient light in one: what a subclass draws with.
  Paint FinalPaint() const;

  SortingLayer sortingLayer;
  int sortingOrder = 0;
  Color color;              // multiplies
  Color light{0, 0, 0, 0};  // is added
  float grey = 0, dissolve = 0, dissolveShift = 0, glow = 0;
  Color flash{1, 1, 1, 0};  // every colour moves towards it by its alpha
  float fade = 1;
  Lighting lighting = Lighting::None;

 protected:
  // Cameras do not look below this node: the renderer draws what is there itself, through `DrawRenderersOf`.
  bool drawsSubtree = false;

 private:
  friend class DrawList;
  friend void DrawRenderersOf(const Node& node, Batch& batch);

  Renderer* nextOnNode = nullptr;
};

// Submits the node's enabled renderers now, whatever their sorting, except those that draw a subtree. This is how
// skeletons, particles and sprites appear inside the interface; they take its clip and `Batch::Fade`.
void DrawRenderersOf(const Node& node, Batch& batch);

}  // namespace engine
