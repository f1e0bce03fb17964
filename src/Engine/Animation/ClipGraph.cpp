/*
 * Keeps one bound clip and its time for each layer and blends them in layer order into one pose.
 * SetTime only notes the events it passes; Evaluate adds the layers, writes the pose and then
 * calls those events, so their listeners find it written.
 */
#include "Engine/Animation/ClipGraph.h"

#include <utility>

namespace engine {

void ClipGraph::Connect(int layer, const Clip& clip, float weight) {
  if (layer < 0) return;
  if (layer >= std::ssize(layers)) layers.resize(layer + 1);
  layers[layer] = {&bindings.Bind(root, clip), weight};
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
  // At time 2, a step to 2.5 passes from 2, but a step back to 1 passes from -1, as a first step
  // does.
  const bool goesOn = std::exchange(layer.begun, true) && seconds >= layer.time;
  bindings.Pass(*layer.bound, goesOn ? layer.time : -1, seconds);
  layer.time = seconds;
}

void ClipGraph::Evaluate() {
  for (Layer& layer : layers) {
    if (!layer.bound) continue;
    if (!std::exchange(layer.begun, true)) bindings.Pass(*layer.bound, -1, 0);
    bindings.Add(*layer.bound, layer.time, layer.weight);
    bindings.EndLayer();
  }
  bindings.Write();
  bindings.CallPassed();
}

}  // namespace engine
