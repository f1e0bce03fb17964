#pragma once

#include <vector>

#include "Engine/Animation/ClipBindings.h"

namespace engine {

// Clips on numbered layers, higher over lower, whose time moves only by hand. It decides nothing: its owner plugs
// clips in, sets their time and says when to evaluate.
class ClipGraph {
 public:
  // The clips' paths count from `root`, which outlives the graph.
  explicit ClipGraph(Node& root) : root(root) {}

  // In place of the layer's clip, at time 0. There are as many layers as are used; none has a negative number.
  void Connect(int layer, const Clip& clip, float weight = 1);
  void Disconnect(int layer);
  const Clip* ClipOn(int layer) const;

  float Time(int layer) const;
  // The events up to there are called at the next evaluation. An earlier time than before is a new start.
  void SetTime(int layer, float seconds);

  // Writes the pose, then calls the events that were passed.
  void Evaluate();

 private:
  struct Layer {
    const ClipBindings::Bound* bound = nullptr;
    float weight = 1, time = 0;
    bool begun = false;  // its events at 0 wait for this, so that a clip that is replaced at once calls none
  };

  Node& root;
  ClipBindings bindings;
  std::vector<Layer> layers;
};

}  // namespace engine
