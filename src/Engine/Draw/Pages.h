#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Engine/Platform/GraphicsJob.h"

namespace engine {

// All pages of the atlas, and the one texture array in which those in use take turns. A page gets a layer when it is
// first drawn and may lose it after a while unseen. Only the uploads and `Release` touch the graphics card.
class Pages {
 public:
  static constexpr int kSide = 1024;
  static constexpr int kLevels = 3;

  // Where a picture made at run time came to lie, in pixels.
  struct Spot {
    int page = 0, x = 0, y = 0;
  };

  static Pages& Get();

  int AddFile(std::string resource);
  // With `repeatEdge` the outermost pixels are repeated around it; without, it lies in a clear margin.
  std::optional<Spot> Store(int width, int height, std::span<const uint8_t> rgba, bool repeatEdge);

  uint8_t LayerOf(int page);
  int LayersInUse() const { return static_cast<int>(layers.size()); }
  size_t TextureBytes() const;
  // What was drawn before this call may lose its layer.
  void NextFrame() { ++frame; }
  // Brings the texture up to date and returns it.
  unsigned Upload();
  // As much of that as fits into a frame, for when nothing is drawn meanwhile. True once all of it is done.
  bool UploadSome();
  // Every page gives up its layer, and the texture stays for the next ones.
  void Vacate();
  void Release();

 private:
  struct Shelf {
    int y = 0, height = 0, filled = 0;
  };
  struct Page {
    std::string file;             // empty for a page filled at run time
    std::vector<uint8_t> pixels;  // of such a page: as many rows as its shelves cover
    std::vector<Shelf> shelves;
    int changedFrom = 0, changedTo = 0;  // rows that the graphics card has not seen
    int layer = -1;
    int64_t lastDrawn = 0;
  };

  std::optional<Spot> FindRoom(int width, int height);
  int TakeLayer();
  bool HasRoomFor(int count) const;
  void AdoptTexture(unsigned made, int madeCapacity);
  void FinishGrowing();
  bool SendChanges(int mostFiles);
  void DeleteTexture();
  static void MarkChanged(Page& page, int from, int to);
  static void UploadFile(const Page& page);
  static void UploadRows(const Page& page);

  std::vector<Page> pages;
  std::vector<int> layers;  // the page in each
  int64_t frame = 0;
  unsigned texture = 0;
  int capacity = 0;
  int context = 0;
  unsigned grownTexture = 0;  // The job's, until it has ended.
  int grownCapacity = 0;
  bool hasGrown = false;  // since `Vacate`
  std::optional<GraphicsJob> growing;
};

}  // namespace engine
