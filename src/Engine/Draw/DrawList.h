#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class Batch;
class Camera;
class Node;
class Renderer;

// The enabled renderers of a tree, gathered once a frame and put in order for each camera. Walking the tree costs
// less than keeping a list right through every change of it, and gives the tree order for nothing.
class DrawList {
 public:
  void Gather(const Node& root);
  // Starts the batch anew with what the camera sees.
  void Fill(Batch& batch, const Camera& camera, float aspect);

 private:
  struct Turn {
    uint64_t place;  // sorting layer, order and depth
    uint32_t index;  // twice the place among the found ones, and one more for a front side

    auto operator<=>(const Turn&) const = default;
  };

  void Walk(const Node& node);

  std::vector<Renderer*> found;
  std::vector<Turn> turns;
};

}  // namespace engine
