/*
 * Writes one layer and one order to the renderers of a subtree. Refresh picks the order by mode,
 * and Apply gathers the renderers if needed, writes to them, and then lets inner components that
 * override their parent sort themselves again. The counters for automatic orders are shared by all
 * components, one for each layer name.
 */
#include "Presentation/Display/SortingLayerComponent.h"

#include "Engine/Core/NameMap.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"

using engine::SortingLayer;

namespace {
engine::NameMap<int> sortingLayerDict;  // the last order that each layer has given out
}

REGISTER_CLASS(SortingLayerComponent);
void SortingLayerComponent::Describe(Class<SortingLayerComponent>& c) {
  c.Base<Component>();
  MEMBERS(overrideParent, cacheRenderers, sortingLayerAllocMode, sortingLayer, sortingOrder);
  c.Validate(&SortingLayerComponent::Problem);
}

std::string SortingLayerComponent::Problem() const {
  // A name is valid only if the layer looked up by it carries that same name.
  return SortingLayer::Named(sortingLayer).Name() == sortingLayer ? "" : "no such sorting layer";
}

int SortingLayerComponent::GetNextOrderInLayer(std::string_view sortingLayer) {
  constexpr int kOrders = 1000;
  const auto last = sortingLayerDict.find(sortingLayer);
  // The first request stores 0 and returns it, so the second one gets 1.
  if (last == sortingLayerDict.end()) return sortingLayerDict.emplace(sortingLayer, 0).first->second;
  return last->second = (last->second + 1) % kOrders;
}

void SortingLayerComponent::ResetOrdersInLayers() { sortingLayerDict.clear(); }

float SortingLayerComponent::sortingOffset() const {
  // A layer value of 3 gives -0.03.
  return static_cast<float>(SortingLayer::Named(sortingLayer).Value()) * -0.01f;
}

void SortingLayerComponent::Refresh() {
  if (sortingLayerAllocMode == SortingLayerAllocMode::None) return;
  // Auto draws a new order at each call, so refreshing again moves the object in front of its
  // layer until the count wraps.
  const bool fresh = sortingLayerAllocMode == SortingLayerAllocMode::Auto;
  Apply(sortingLayer, fresh ? GetNextOrderInLayer(sortingLayer) : sortingOrder);
}

void SortingLayerComponent::Refresh(const SortingLayerComponent* overrider) {
  if (!overrider) return LogWarning("SortingLayerComponent is null!");
  // The own layer name stays as it was, but Apply overwrites the own order.
  Apply(overrider->sortingLayer, overrider->sortingOrder);
}

void SortingLayerComponent::Gather() {
  cachedRenderers.clear();
  cachedChildSortingLayerComponents.clear();
  GetNode().Visit([this](const Node& node) {
    for (const auto& component : node.Components()) {
      if (auto* renderer = dynamic_cast<engine::Renderer*>(component.get())) cachedRenderers.emplace_back(renderer);
    }
    auto* inner = node.Get<SortingLayerComponent>();
    // The own node is left out, or Apply would refresh this component without end.
    if (inner && inner->overrideParent && &node != &GetNode()) cachedChildSortingLayerComponents.emplace_back(inner);
  });
  cached = cacheRenderers;
}

void SortingLayerComponent::Apply(std::string_view layerName, int order) {
  // With caching on, the subtree is walked once only, and renderers added later are not reached.
  if (!cached || !cacheRenderers) Gather();
  sortingOrder = order;
  const SortingLayer layer = SortingLayer::Named(layerName);
  for (engine::Renderer* renderer : cachedRenderers) {
    if (!renderer) continue;
    renderer->sortingLayer = layer;
    renderer->sortingOrder = order;
  }
  // Must come after the loop above, which has also written to the renderers of these inner
  // components. One whose mode is None keeps what it was given there.
  for (SortingLayerComponent* inner : cachedChildSortingLayerComponents) {
    if (inner) inner->Refresh();
  }
}
