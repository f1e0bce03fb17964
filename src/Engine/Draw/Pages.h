#pragma once

#include <cstdint>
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
// with one call. What a window lacks, a thread fetches while the window enters. Then it makes an array of all that the
// window shows, also of what the scene has, which goes some seconds after the window. Only the uploads, `Release`, and
// the frame in which such an array arrives touch the graphics card.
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
  // What was drawn before this call may lose its layer. A frame in view reads next to no file, so that it stays short.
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
    PagePlace place{.isThere = false};   // Of several that hold it, the one to draw from.
    int64_t lastDrawn = 0;
  };
  struct Array {
    std::vector<int> pages;  // by layer; kNoPage in a free one
    unsigned texture = 0;
    int capacity = 0;
    int64_t lastDrawn = 0;
  };

  std::optional<Spot> FindRoom(int width, int height);
  bool HasFreeLayer() const;
  PagePlace TakeLayer();
  size_t FreeArray();
  PagePlace Find(int page) const;
  // Rather than a window that hides it.
  bool ShowsScene() const;
  void DrawFromOneArray();
  void ForgetLostTextures();
  void Adopt(Array& array, unsigned texture, int capacity);
  void FinishGrowing();
  void BringTogether();
  void Bring(std::vector<int> wanted);
  void TakeInBrought();
  // How many files were sent; one more than allowed when some are left.
  int SendChanges(int mostFiles);
  void DropUnseen();
  void Empty(Array& array);
  void DeleteTexture(Array& array);
  static void MarkChanged(Page& page, int from, int to);
  static void SendRows(const Page& page, int layer, int from, int to);

  std::vector<Page> pages;
  std::vector<Array> arrays{1};
  int sceneLayers = 0;  // of the first array: what came behind the cover
  int64_t frame = 0;
  bool isInView = false;     // the frame that is being drawn
  int filesLeft = 0;         // that it may still read itself
  std::vector<int> drawn;    // what it shows, or would if that were there
  int64_t lastTogether = 0;  // the last frame that came from as few arrays as it could
  int context = 0;
  bool hasGrown = false;  // since `Vacate`
  // The job's, until it has ended: a larger first array, or one with these pages.
  Array made;
  std::string problems;
  std::optional<GraphicsJob> job;
};

}  // namespace engine
