#include "Engine/Draw/PageTexture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <vector>

#include "Engine/Draw/PageFile.h"
#include "Engine/Draw/PaintedPage.h"
#include "Engine/Platform/Window.h"

namespace engine {
namespace {

constexpr int kStripRows = 64;

// The mean of each four pixels; `half` may be `pixels` itself. Every other channel of two neighbours is summed at once.
void Halve(const uint8_t* pixels, int width, int rows, uint8_t* half) {
  constexpr uint64_t kEveryOther = 0x00FF00FF00FF00FF;
  const auto mean = [](uint64_t upper, uint64_t lower) {
    const uint64_t columns = (upper & kEveryOther) + (lower & kEveryOther);
    return static_cast<uint32_t>((columns + (columns >> 32) + 0x00020002) >> 2) & 0x00FF00FF;
  };
  for (int y = 0; y < rows; y += 2) {
    for (const uint8_t *at = pixels + y * width * 4, *end = at + width * 4; at != end; at += 8, half += 4) {
      uint64_t upper, lower;
      std::memcpy(&upper, at, 8);
      std::memcpy(&lower, at + width * 4, 8);
      const uint32_t pixel = mean(upper, lower) | mean(upper >> 8, lower >> 8) << 8;
      std::memcpy(half, &pixel, 4);
    }
  }
}

void SendLevel(int level, int layer, int firstRow, int rows, const void* pixels) {
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, firstRow, layer, PageTexture::kSide >> level, rows, 1, GL_RGBA,
                  GL_UNSIGNED_BYTE, pixels);
}

// Sends whole rows of the largest level, and makes the smaller ones from them in `scratch`, which may be those rows.
void SendLevels(int layer, int firstRow, int rows, const uint8_t* pixels, uint8_t* scratch) {
  SendLevel(0, layer, firstRow, rows, pixels);
  for (int level = 1; level < PageTexture::kLevels; ++level) {
    Halve(level == 1 ? pixels : scratch, PageTexture::kSide >> (level - 1), rows >> (level - 1), scratch);
    SendLevel(level, layer, firstRow >> level, rows >> level, scratch);
  }
}

}  // namespace

PageTexture::PageTexture(int capacity) : capacity(capacity), context(Window::ContextNumber()) {
  glGenTextures(1, &name);
  glBindTexture(GL_TEXTURE_2D_ARRAY, name);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, kLevels, GL_RGBA8, kSide, kSide, capacity);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

void PageTexture::Delete() {
  if (Exists()) {
    glFinish();  // An earlier camera of this frame may still be using it.
    glDeleteTextures(1, &name);
    // Drivers hold on to the texture of their last draw. One without it, which touches no pixel, frees the memory now.
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, 0, 0);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glFinish();
  }
  *this = {};
}

bool PageTexture::Exists() const { return name != 0 && context == Window::ContextNumber(); }

size_t PageTexture::Bytes() const {
  size_t layer = 0;
  for (int level = 0; level < kLevels; ++level) layer += (kSide >> level) * (kRowBytes >> level);
  return layer * Capacity();
}

std::string PageTexture::SendFile(const std::string& resource, int layer) const {
  glBindTexture(GL_TEXTURE_2D_ARRAY, name);
  PageFile file(resource);
  std::vector<uint8_t> strip(kStripRows * kRowBytes);
  for (int row = 0; row < kSide; row += kStripRows) {
    file.Read(strip);
    SendLevels(layer, row, kStripRows, strip.data(), strip.data());
  }
  return file.Problem();
}

void PageTexture::SendRows(const PaintedPage& page, int layer, int from, int to) const {
  const int rows = std::min(to, page.RowCount()) - from;
  if (rows <= 0) return;
  glBindTexture(GL_TEXTURE_2D_ARRAY, name);
  std::vector<uint8_t> smaller(static_cast<size_t>(rows) * kRowBytes / 4);
  SendLevels(layer, from, rows, page.Row(from), smaller.data());
}

}  // namespace engine
