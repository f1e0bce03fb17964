/*
 * Packs pictures into one page, shelf by shelf. `Store` pads the size by a margin and rounds it up
 * to the grid, `FindRoom` picks or opens a shelf and notes the rows it covers, and the pixels are
 * then copied inside the margin.
 */
#include "Engine/Draw/PaintedPage.h"

#include <algorithm>
#include <cstring>

#include "Engine/Draw/PageTexture.h"

namespace engine {
namespace {

constexpr int kMargin = 2;
constexpr int kGrid = 1 << (PageTexture::kLevels - 1);  // pictures on this grid stay apart in the smaller levels

int OnGrid(int length) { return (length + kGrid - 1) / kGrid * kGrid; }

}  // namespace

// Reserves the full page at once, so opening a shelf moves no pixels and pointers from `Row` stay
// good.
PaintedPage::PaintedPage() { pixels.reserve(PageTexture::kSide * PageTexture::kRowBytes); }

int PaintedPage::RowCount() const { return static_cast<int>(pixels.size()) / PageTexture::kRowBytes; }
const uint8_t* PaintedPage::Row(int y) const { return &pixels[static_cast<size_t>(y) * PageTexture::kRowBytes]; }

std::optional<PaintedPage::Spot> PaintedPage::FindRoom(int width, int height) {
  if (width > PageTexture::kSide || height > PageTexture::kSide) return std::nullopt;
  auto shelf = std::ranges::find_if(shelves, [&](const Shelf& s) {
    // A shelf may be at most a third taller than needed, to waste little: a height of 24 takes
    // shelves of 24 to 32.
    return s.height >= height && s.height <= height + height / 3 && s.filled + width <= PageTexture::kSide;
  });
  if (shelf == shelves.end()) {
    const int top = RowCount();
    if (top + height > PageTexture::kSide) return std::nullopt;
    // The new rows come zeroed, which is what makes an unrepeated margin clear.
    pixels.resize(static_cast<size_t>(top + height) * PageTexture::kRowBytes);
    shelf = shelves.insert(shelf, {.y = top, .height = height});
  }
  shelf->filled += width;
  changed = {shelf->y, shelf->y + shelf->height};
  return Spot{shelf->filled - width, shelf->y};
}

std::optional<PaintedPage::Spot> PaintedPage::Store(int width, int height, std::span<const uint8_t> rgba,
                                                    bool repeatEdge) {
  const std::optional<Spot> room = FindRoom(OnGrid(width + 2 * kMargin), OnGrid(height + 2 * kMargin));
  if (!room) return std::nullopt;

  const Spot spot{room->x + kMargin, room->y + kMargin};
  const int reach = repeatEdge ? kMargin : 0;
  // With a reach of 2 the rows run from -2 to height + 1, and the clamp picks the nearest edge
  // pixel for those outside.
  for (int y = -reach; y < height + reach; ++y) {
    const uint8_t* from = &rgba[std::clamp(y, 0, height - 1) * width * 4];
    uint8_t* to = &pixels[(spot.y + y) * PageTexture::kRowBytes + spot.x * 4];
    for (int x = -reach; x < width + reach; ++x) std::memcpy(to + x * 4, from + std::clamp(x, 0, width - 1) * 4, 4);
  }
  return spot;
}

}  // namespace engine
