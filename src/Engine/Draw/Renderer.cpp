/*
 * Keeps each node's enabled renderers in a linked list, works out the paint they draw with, and
 * submits them to a batch. The list runs through the renderers' own `nextOnNode`, so it allocates
 * nothing.
 */
#include "Engine/Draw/Renderer.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Tree/Node.h"

namespace engine {

void Renderer::Describe(Class<Renderer>& c) {
  c.Base<Component>();
  MEMBERS(sortingLayer, sortingOrder, color, light, grey, dissolve, dissolveShift, glow, flash, fade, lighting);
}

void Renderer::Enabled() {
  // Stops at this renderer or at the end, so enabling it twice does not list it twice, and the
  // order is that of enabling.
  Renderer** link = &GetNode().renderers;
  while (*link && *link != this) link = &(*link)->nextOnNode;
  *link = this;
}

void Renderer::Disabled() {
  Renderer** link = &GetNode().renderers;
  while (*link && *link != this) link = &(*link)->nextOnNode;
  if (*link) *link = std::exchange(nextOnNode, nullptr);
}

Paint Renderer::FinalPaint() const {
  Paint paint{.tint = color.WithAlpha(color.a * fade),
              .light = light,
              .grey = grey,
              .dissolve = dissolve,
              .dissolveShift = dissolveShift,
              .glow = glow};
  // Lighting comes before the flash, so that a flash keeps its own colour in dark surroundings.
  if (lighting != Lighting::None) paint = paint.Then(Ambience::Current().PaintAt(GetNode().WorldPosition(), lighting));
  return flash.a > 0 ? paint.MixedWith(flash) : paint;
}

void DrawRenderersOf(const Node& node, Batch& batch) {
  const auto draw = [&batch](Renderer& renderer) {
    if (renderer.drawsSubtree) return;
    if (renderer.BackPlace()) renderer.SubmitBack(batch);
    renderer.Submit(batch);
  };
  for (Renderer* renderer = node.renderers; renderer; renderer = renderer->nextOnNode) draw(*renderer);
  // An active node is done here; going on would draw its renderers a second time.
  if (node.IsActive()) return;
  // What is switched off but still drawn, while it fades, has left that list.
  for (Renderer* renderer : node.GetAll<Renderer>()) {
    if (renderer->IsEnabled()) draw(*renderer);
  }
}

}  // namespace engine
