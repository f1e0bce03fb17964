#pragma once

#include <vector>

#include "Engine/Draw/Renderer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
struct Sprite;
}

// Draws nothing, but has the pages of pictures that a scene will show later loaded with the scene and kept. Without it
// the first slam of a boss would wait for the disk, and for a larger texture. A camera must see its node.
class PictureKeeper : public engine::Renderer {
 public:
  static void Describe(Class<PictureKeeper>& c);

  // All that can be drawn on and below that node, active or not. It may be a template's.
  void Keep(const Node& tree);

  void Submit(engine::Batch& batch) override;

 private:
  void KeepPicturesOf(const Component& component);
  void Keep(const engine::Sprite* sprite);

  std::vector<int> pages;
};
