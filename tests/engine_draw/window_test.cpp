/*
 * Opens an offscreen window twice, with a small render size and with none, and reads the drawn
 * pixels straight from it.
 */
#include <epoxy/gl.h>

#include "Engine/Draw/SpriteRenderer.h"
#include "support/Frames.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

int RedInWindow(int x, int y) {
  uint8_t pixel[4] = {};
  // Other framebuffers may still be bound after drawing, and 0 is the window itself. Rows count
  // from the bottom.
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
  return pixel[0];
}

TEST(Window, StretchesASmallerRenderSizeOverItselfAlsoInANewContext) {
  SpawnCamera(2);
  auto& upperRight = Spawn<SpriteRenderer>();
  upperRight.sprite = &Sprite::White();
  upperRight.mode = SpriteRenderer::Mode::Stretched;
  upperRight.GetNode().SetLocalPosition({0.5f, 0.5f, 0});

  for (const PixelSize renderSize : {PixelSize{4, 4}, PixelSize{}}) {
    ASSERT_TRUE(Window::Open({.size = {40, 40}, .offscreen = true}));
    Window::SetRenderSize(renderSize);
    DrawFrame();
    EXPECT_EQ(RedInWindow(38, 38), 255);
    EXPECT_EQ(RedInWindow(38, 2), 0);
    // The square's edge is at pixel 20. Four pixels stretched over 40 blur it beyond 18.
    EXPECT_EQ(RedInWindow(18, 38) > 0, renderSize.width > 0) << "only a stretched edge is soft";
  }
  Window::Close();
  Window::SetSize({1280, 720});
}

}  // namespace
