#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Engine/Platform/GraphicsJob.h"

namespace engine {

// Where a page lies on the graphics card. One that is still to come shows nothing for a frame or two.
struct PagePlace {
  uint8_t array = 0, layer = 0;
  bool isThere = true;
};

// All pages of the atlas, and the texture arrays in which those in use take turns. A page gets a layer when it is first
// drawn and may lose it after a while unseen. The first array holds what a scene shows from its start, and so is drawn
// with one call; each page that a window adds gets one of its own, which goes some seconds after it. Only the uploads
// and `Release` touch the graphics card.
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

  PagePlace PlaceOf(int page);
  int LayersInUse() const;
  size_t TextureBytes() const;
  // What was drawn before this call may lose its layer. A frame in view asks for few files, so that it stays short.
  void NextFrame(bool inView = false);
  // Brings the textures up to date.
  void Upload();
  unsigned TextureOf(int array) const { return arrays[array].texture; }
  // As much of that as fits into a frame, for when nothing is drawn meanwhile. True once all of it is done.
  bool UploadSome();
  // Every page gives up its layer, and the first texture stays for those of the next scene.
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
    PagePlace place{.isThere = false};
    int64_t lastDrawn = 0;
  };
  struct Array {
    std::vector<int> pages;  // by layer; kNoPage in a free one
    unsigned texture = 0;
    int capacity = 0;
  };

  std::optional<Spot> FindRoom(int width, int height);
  PagePlace TakeLayer();
  void ForgetLostTextures();
  void Adopt(Array& array, unsigned made, int capacity);
  void FinishGrowing();
  // How many files were sent; one more than allowed when some are left.
  int SendChanges(int mostFiles);
  void DropUnseenArrays();
  void Empty(Array& array);
  void DeleteTexture(Array& array);
  static void MarkChanged(Page& page, int from, int to);
  static void UploadFile(const Page& page);
  static void UploadRows(const Page& page);

  std::vector<Page> pages;
  std::vector<Array> arrays{1};
  int64_t frame = 0;
  bool isInView = false;                            // the frame that is being drawn
  int filesLeft = std::numeric_limits<int>::max();  // that it may still ask for
  int filesInView = 1;                              // by how long the last ones took
  int context = 0;
  unsigned grownTexture = 0;  // The job's, until it has ended.
  int grownCapacity = 0;
  bool hasGrown = false;  // since `Vacate`
  std::optional<GraphicsJob> growing;
};

}  // namespace engine
