/*
 * Keeps a one-layer texture with a framebuffer around it. `Prepare` makes both when first needed,
 * and again when the window's context has changed, so the methods that touch the graphics card go
 * through it first. Rows are flipped on the way in and out, since a `Picture` starts at the top.
 */
#include "Engine/Draw/RenderTarget.h"

#include <epoxy/gl.h>

#include "Engine/Core/Log.h"

namespace engine {

namespace {

constexpr int kLongestTargetSide = 8192;

// The graphics card counts rows from the bottom.
void FlipRows(Picture& picture) {
  const int rowBytes = picture.size.width * 4;
  const auto row = [&](int y) { return picture.pixels.begin() + static_cast<ptrdiff_t>(y) * rowBytes; };
  // Swaps from both ends towards the middle; of 5 rows the third stays where it is.
  for (int y = 0; y < picture.size.height / 2; ++y) {
    std::swap_ranges(row(y), row(y + 1), row(picture.size.height - 1 - y));
  }
}

}  // namespace

RenderTarget::RenderTarget(PixelSize wanted)
    : size{std::clamp(wanted.width, 1, kLongestTargetSide), std::clamp(wanted.height, 1, kLongestTargetSide)} {
  sprite.size = Vec2(size.width, size.height);
  sprite.drawn = {0, 0, sprite.size.x, sprite.size.y};
  sprite.uvHigh = {1, 1};
}

RenderTarget::~RenderTarget() {
  // In another context the same numbers may name something else, so they are deleted only in the
  // one they came from.
  if (!sprite.texture || context != Window::ContextNumber()) return;
  glDeleteFramebuffers(1, &framebuffer);
  glDeleteTextures(1, &sprite.texture);
}

bool RenderTarget::Prepare() {
  if (!Window::EnsureOpen()) return false;
  if (context == Window::ContextNumber()) return true;
  context = Window::ContextNumber();

  // An array of one layer, so that the one shader reads it like a page.
  glGenTextures(1, &sprite.texture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, sprite.texture);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, size.width, size.height, 1);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, sprite.texture, 0, 0);
  // A scissor left over from earlier drawing would confine the clear to its box.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  return true;
}

bool RenderTarget::Bind() {
  if (!Prepare()) return false;
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  return true;
}

const Sprite& RenderTarget::AsSprite() {
  // The sprite's texture has no name until this has run.
  Prepare();
  return sprite;
}

Picture RenderTarget::Read() {
  if (!Bind()) return {};
  Picture picture{size, std::vector<uint8_t>(static_cast<size_t>(size.width) * size.height * 4)};
  glReadPixels(0, 0, size.width, size.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  FlipRows(picture);
  return picture;
}

void RenderTarget::CopyToWindow() {
  if (!Bind()) return;
  const PixelSize window = Window::Size();
  // `Bind` set the framebuffer for both reading and drawing; this sends only the drawing to the
  // window. The scissor has to go as well, because it would cut the copy.
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, size.width, size.height, 0, 0, window.width, window.height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

// Takes the picture by value, as flipping changes its rows.
void RenderTarget::Write(Picture picture) {
  if (picture.size != size) return LogError("A picture must have the size of the target that it is written to");
  if (!Prepare()) return;
  FlipRows(picture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, sprite.texture);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, size.width, size.height, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                  picture.pixels.data());
}

}  // namespace engine
