#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

// A page of the atlas that the game fills itself, with glyphs and other pictures made at run time. They stand on
// shelves from the top down, and nothing is ever taken off.
class PaintedPage {
 public:
  // In pixels, from the upper left.
  struct Spot {
    int x = 0, y = 0;
  };
  struct Rows {
    int from = 0, to = 0;
  };

  PaintedPage();

  // None when there is no room for it. With `repeatEdge` the outermost pixels are repeated around it; without, it lies
  // in a clear margin.
  std::optional<Spot> Store(int width, int height, std::span<const uint8_t> rgba, bool repeatEdge);
  // What the last picture has changed, margin and all.
  Rows Changed() const { return changed; }

  int RowCount() const;
  const uint8_t* Row(int y) const;

 private:
  struct Shelf {
    int y = 0, height = 0, filled = 0;
  };

  std::optional<Spot> FindRoom(int width, int height);

  std::vector<uint8_t> pixels;  // as many rows as the shelves cover
  std::vector<Shelf> shelves;
  Rows changed;
};

}  // namespace engine
