#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Utilities/Vocabulary.h"

namespace engine {
class Renderer;
}

// Gives an object and everything that draws below it, canvases too, one sorting layer and one order. Callers change
// the fields and then call Refresh.
class SortingLayerComponent : public Component {
 public:
  enum class SortingLayerAllocMode { Auto, Fixed, None };

  static void Describe(Class<SortingLayerComponent>& c);
  // 0, 1, ... 999, 0, ... for each layer so that what comes later draws in front.
  static int GetNextOrderInLayer(std::string_view sortingLayer);
  // All layers begin at 0 again.
  static void ResetOrdersInLayers();

  void Refresh();
  // Draws as the other one does, whatever the own mode and layer are.
  void Refresh(const SortingLayerComponent* overrider);
  // A depth that keeps the layers apart.
  float sortingOffset() const;

  bool overrideParent = false;  // keeps its own sorting inside another component's subtree
  bool cacheRenderers = false;
  SortingLayerAllocMode sortingLayerAllocMode = SortingLayerAllocMode::Auto;
  std::string sortingLayer = "Default";
  int sortingOrder = 0;

 private:
  std::string Problem() const;
  void Gather();
  void Apply(std::string_view layer, int order);

  std::vector<Ref<engine::Renderer>> cachedRenderers;
  std::vector<Ref<SortingLayerComponent>> cachedChildSortingLayerComponents;
  bool cached = false;
};
