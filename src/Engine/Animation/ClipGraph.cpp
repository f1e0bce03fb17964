#include "Engine/Animation/ClipGraph.h"

namespace engine {

void ClipGraph::Connect(int layer, const Clip& clip, float weight) {
  if (layer < 0) return;
  if (layer >= std::ssize(layers)) layers.resize(layer + 1);
  layers[layer] = {&bindings.Bind(root, clip), weight};
  bindings.Pass(*layers[layer].bound, -1, 0);
}

void ClipGraph::Disconnect(int layer) {
  if (ClipOn(layer)) layers[layer] = {};
}

const Clip* ClipGraph::ClipOn(int layer) const {
  return layer >= 0 && layer < std::ssize(layers) && layers[layer].bound ? layers[layer].bound->clip : nullptr;
}

float ClipGraph::Time(int layer) const { return ClipOn(layer) ? layers[layer].time : 0; }

void ClipGraph::SetTime(int number, float seconds) {
  if (!ClipOn(number)) return;
  Layer& layer = layers[number];
  bindings.Pass(*layer.bound, seconds < layer.time ? -1 : layer.time, seconds);
  layer.time = seconds;
}

void ClipGraph::Evaluate() {
  for (const Layer& layer : layers) {
    if (!layer.bound) continue;
    bindings.Add(*layer.bound, layer.time, layer.weight);
    bindings.EndLayer();
  }
  bindings.Write();
  bindings.CallPassed();
}

}  // namespace engine
