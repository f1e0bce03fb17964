#pragma once

#include <string_view>

#include "Engine/Core/Math.h"
#include "Engine/Draw/Batch.h"

namespace engine {

// Pixels of whatever is being drawn to, from its lower left.
struct PixelBox {
  int x = 0, y = 0, width = 0, height = 0;
};

// Sends batches to the graphics card: the shaders, the buffers and the state. It draws to whatever is bound.
class Painter {
 public:
  // The painter of the open window's context.
  static Painter& Get();
  // 0, with a log line that names `source`, when the shaders do not compile.
  static unsigned Link(std::string_view vertexShader, std::string_view fragmentShader, std::string_view source);

  void BindWindow();
  // A shader takes long to link, so a frame with nothing to draw spares a later one that wait.
  void LinkOneAhead();
  void Clear(const PixelBox& box, const Color& color);
  // Returns the number of draw calls.
  int Draw(const Batch& batch, const PixelBox& viewport);

 private:
  struct Program {
    unsigned id = 0;
    int worldToClip = -1, roundBox = -1, roundRadius = -1;
  };

  void Start();
  void Send(const Batch& batch);
  const Program& Linked(bool isFancy);
  void Use(const Batch::Call& call, const Batch& batch, const PixelBox& viewport);

  Program plain, fancy;
  int quadCapacity = 0;
  int context = 0;
};

}  // namespace engine
