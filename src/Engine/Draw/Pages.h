#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Engine/Draw/PageFetch.h"
#include "Engine/Draw/PageTexture.h"
#include "Engine/Draw/PaintedPage.h"

namespace engine {

// Where a page lies on the graphics card. One that is still to come shows nothing for a frame or two.
struct PagePlace {
  uint8_t array = 0, layer = 0;
  bool isThere = true;
};

// All pages of the atlas, and which of them have a layer on the graphics card. The first array holds what a scene shows
// from its start, and so is drawn with one call. What a window lacks, a thread fetches into a second one while the
// window enters, and then also what the two have in common. The next window takes the layers over, and some seconds
// after the last one the array goes. Only the uploads and `Release` touch the graphics card.
class Pages {
 public:
  static constexpr int kSide = PageTexture::kSide;
  static constexpr int kLevels = PageTexture::kLevels;

  // Where a picture made at run time came to lie, in pixels.
  struct Spot {
    int page = 0, x = 0, y = 0;
  };

  static Pages& Get();

  int AddFile(std::string resource);
  std::optional<Spot> Store(int width, int height, std::span<const uint8_t> rgba, bool repeatEdge);

  PagePlace PlaceOf(int page);
  int LayersInUse() const;
  size_t TextureBytes() const;
  // What was drawn before this call may lose its layer. A frame in view reads next to no file, so that it stays short.
  void NextFrame(bool inView = false);
  // Brings the textures up to date.
  void Upload();
  unsigned TextureOf(int array) const { return arrays[array].texture.Name(); }
  // As much of that as fits into a frame, for when nothing is drawn meanwhile. True once all of it is done.
  bool UploadSome();
  // Every page gives up its layer, and the first texture stays for those of the next scene.
  void Vacate();
  void Release();

 private:
  struct Page {
    std::string file;                      // or
    std::unique_ptr<PaintedPage> painted;  // made at run time
    PagePlace place{.isThere = false};     // Of several that hold it, the one to draw from.
    int64_t lastDrawn = 0;
  };
  struct Layer {
    int page;                // kNoPage: free
    bool isComing;           // A thread is reading it.
    int lacksFrom, lacksTo;  // rows that it has not been sent
  };
  struct Array {
    bool Holds(int page) const;

    std::vector<Layer> layers;
    PageTexture texture;
    int64_t lastDrawn = 0, lastBusy = 0;  // Busy: at least a third of it was drawn.
  };

  bool HasRoom() const;
  PagePlace TakeLayer();
  size_t FreeArray();
  PagePlace Find(int page) const;
  void Give(Layer& layer, int page, PagePlace place);
  void Free(Layer& layer);
  // Rather than a window that hides it.
  bool ShowsScene() const;
  void DrawFromOneArray();
  void NoteBusyArrays();
  void Adopt(Array& array, PageTexture texture);
  // How many files were sent; one more than allowed when some are left.
  int SendChanges(int mostFiles);
  int LayersHeld() const;
  void DropUnseen();
  void DropAdded(int64_t framesKept);
  void Empty(Array& array);

  void FetchForWindow();
  bool ReplaceIdleArray();
  void Fetch(size_t number, int capacity, std::span<const int> wanted);
  size_t ArrayFor(const std::vector<int>& wanted) const;
  bool MayGive(const Layer& layer) const;
  size_t LayerFor(Array& array, int newCapacity);
  void TakeFetched();

  std::vector<Page> pages;
  std::vector<Array> arrays{1};
  int sceneLayers = 0;  // of the first array: what came behind the cover
  int64_t frame = 0;
  bool isInView = false;     // the frame that is being drawn
  int filesLeft = 0;         // that it may still read itself
  std::vector<int> drawn;    // what it shows, or would if that were there
  int64_t lastTogether = 0;  // the last frame that came from as few arrays as it could
  bool hasGrown = false;     // since `Vacate`
  PageFetch fetch;
};

}  // namespace engine
