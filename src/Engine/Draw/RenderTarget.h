#pragma once

#include "Engine/Draw/Picture.h"
#include "Engine/Draw/Sprite.h"

namespace engine {

// A texture that cameras draw into and that can be shown like any sprite or read back.
class RenderTarget {
 public:
  explicit RenderTarget(PixelSize size);
  ~RenderTarget();
  RenderTarget(const RenderTarget&) = delete;
  RenderTarget& operator=(const RenderTarget&) = delete;

  PixelSize Size() const { return size; }
  // One design unit a pixel; valid as long as the target.
  const Sprite& AsSprite();
  Picture Read();
  void Write(Picture picture);
  // Stretched over the whole of it.
  void CopyToWindow();

  // Directs drawing here. False when there is no graphics context to be had.
  bool Bind();

 private:
  bool Prepare();

  PixelSize size;
  Sprite sprite;
  unsigned framebuffer = 0;
  int context = 0;
};

}  // namespace engine
