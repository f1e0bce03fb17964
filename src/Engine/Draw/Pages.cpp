#include "Engine/Draw/Pages.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <limits>
#include <utility>

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Draw/AtlasIndex.h"
#include "Engine/Draw/PageFile.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Platform/Window.h"

namespace engine {

namespace {

constexpr int kRowBytes = Pages::kSide * 4;
constexpr int kStripRows = 64;
constexpr int kMargin = 2;
constexpr int kGrid = 1 << (Pages::kLevels - 1);  // pictures on this grid stay apart in the smaller levels
constexpr int kFramesKept = 600;                  // that an unseen page keeps the array that was added for it
constexpr int kMostLayers = 256;
constexpr size_t kMostArrays = 17;
// Room for what a scene will show later, made while it is still covered.
constexpr int kSpareLayers = 2, kLeastSceneLayers = 12;
constexpr int kMostIdleLayers = 6;  // beyond that, a scene that needs less gets a smaller texture
constexpr int kFilesAFrame = 3;
// How long a frame in view may send pages, and how many it may then send at most.
constexpr double kMillisAFrame = 8;
constexpr int kMostInView = 3;

int OnGrid(int length) { return (length + kGrid - 1) / kGrid * kGrid; }

const AssetCheck check("pictures", [] {
  const auto index = AtlasIndex::Parse(Resources::Read(AtlasIndex::kFile).value_or(""), AtlasIndex::kFile);
  if (!index) return;
  std::vector<uint8_t> pixels(Pages::kSide * kRowBytes);
  for (const std::string& page : index->pages) PageFile(page).Read(pixels);
});

void SendRows(int level, int layer, int firstRow, int rows, const void* pixels) {
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, firstRow, layer, Pages::kSide >> level, rows, 1, GL_RGBA,
                  GL_UNSIGNED_BYTE, pixels);
}

GLuint MakeArray(int capacity) {
  GLuint texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, Pages::kLevels, GL_RGBA8, Pages::kSide, Pages::kSide, capacity);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  return texture;
}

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

// Sends whole rows of the largest level, and makes the smaller ones from them in `scratch`, which may be those rows.
void SendLevels(int layer, int firstRow, int rows, const uint8_t* pixels, uint8_t* scratch) {
  SendRows(0, layer, firstRow, rows, pixels);
  for (int level = 1; level < Pages::kLevels; ++level) {
    Halve(level == 1 ? pixels : scratch, Pages::kSide >> (level - 1), rows >> (level - 1), scratch);
    SendRows(level, layer, firstRow >> level, rows >> level, scratch);
  }
}

}  // namespace

Pages& Pages::Get() {
  static Pages all;
  return all;
}

int Pages::AddFile(std::string resource) {
  pages.push_back({.file = std::move(resource)});
  return static_cast<int>(pages.size()) - 1;
}

std::optional<Pages::Spot> Pages::FindRoom(int width, int height) {
  if (width > kSide || height > kSide) return std::nullopt;
  for (int index = 0;; ++index) {
    if (index == std::ssize(pages)) pages.emplace_back();
    Page& page = pages[index];
    if (!page.file.empty()) continue;

    auto shelf = std::ranges::find_if(page.shelves, [&](const Shelf& s) {
      return s.height >= height && s.height <= height + height / 3 && s.filled + width <= kSide;
    });
    if (shelf == page.shelves.end()) {
      const int top = static_cast<int>(page.pixels.size()) / kRowBytes;
      if (top + height > kSide) continue;
      page.pixels.resize(static_cast<size_t>(top + height) * kRowBytes);
      shelf = page.shelves.insert(shelf, {.y = top, .height = height});
    }
    shelf->filled += width;
    MarkChanged(page, shelf->y, shelf->y + shelf->height);
    return Spot{index, shelf->filled - width, shelf->y};
  }
}

std::optional<Pages::Spot> Pages::Store(int width, int height, std::span<const uint8_t> rgba, bool repeatEdge) {
  const std::optional<Spot> room = FindRoom(OnGrid(width + 2 * kMargin), OnGrid(height + 2 * kMargin));
  if (!room) return std::nullopt;

  const Spot spot{room->page, room->x + kMargin, room->y + kMargin};
  const int reach = repeatEdge ? kMargin : 0;
  for (int y = -reach; y < height + reach; ++y) {
    const uint8_t* from = &rgba[std::clamp(y, 0, height - 1) * width * 4];
    uint8_t* to = &pages[spot.page].pixels[(spot.y + y) * kRowBytes + spot.x * 4];
    for (int x = -reach; x < width + reach; ++x) std::memcpy(to + x * 4, from + std::clamp(x, 0, width - 1) * 4, 4);
  }
  return spot;
}

void Pages::MarkChanged(Page& page, int from, int to) {
  page.changedFrom = page.changedTo > 0 ? std::min(page.changedFrom, from) : from;
  page.changedTo = std::max(page.changedTo, to);
}

void Pages::NextFrame(bool inView) {
  ++frame;
  isInView = inView;
  filesLeft = isInView && arrays[0].texture ? filesInView : std::numeric_limits<int>::max();
}

PagePlace Pages::PlaceOf(int index) {
  Page& page = pages[index];
  page.lastDrawn = frame;
  if (page.place.isThere) return page.place;
  if (!page.file.empty() && filesLeft-- <= 0) return page.place;

  page.place = TakeLayer();
  arrays[page.place.array].pages[page.place.layer] = index;
  MarkChanged(page, 0, kSide);
  return page.place;
}

PagePlace Pages::TakeLayer() {
  const auto hasRoom = [](const Array& array) {
    return std::ssize(array.pages) < array.capacity || std::ranges::find(array.pages, kNoPage) != array.pages.end();
  };
  auto array = std::ranges::find_if(arrays, hasRoom);
  if (array == arrays.end()) {
    Page* oldest = nullptr;
    for (Page& page : pages) {
      if (page.place.isThere && (!oldest || page.lastDrawn < oldest->lastDrawn)) oldest = &page;
    }
    // In view, a scene keeps its pages under a window that hides them, so that it is there at once when that goes. One
    // frame unseen proves nothing: the page may belong to something that is drawn later in this one.
    const bool mayAdd = isInView && arrays.size() < kMostArrays;
    if (!mayAdd && oldest && frame - oldest->lastDrawn > 1) return std::exchange(oldest->place, {.isThere = false});
    // Making the scene's own array anew sends all of its pages again, which nobody may see.
    const bool mayGrow = !isInView || !arrays[0].texture;
    array = mayGrow ? arrays.begin() : arrays.insert(array, {.capacity = 1});
  }
  auto layer = std::ranges::find(array->pages, kNoPage);
  if (layer == array->pages.end()) layer = array->pages.insert(layer, kNoPage);
  return {static_cast<uint8_t>(array - arrays.begin()), static_cast<uint8_t>(layer - array->pages.begin())};
}

int Pages::LayersInUse() const {
  return static_cast<int>(std::ranges::count_if(pages, [](const Page& page) { return page.place.isThere; }));
}

void Pages::DeleteTexture(Array& array) {
  if (array.texture && context == Window::ContextNumber()) {
    glFinish();  // An earlier camera of this frame may still be using it.
    glDeleteTextures(1, &array.texture);
    // Drivers hold on to the texture of their last draw. One without it, which touches no pixel, frees the memory now.
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, 0, 0);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glFinish();
  }
  array.texture = 0;
}

size_t Pages::TextureBytes() const {
  size_t layerBytes = 0, layers = 0;
  for (int level = 0; level < kLevels; ++level) layerBytes += (kSide >> level) * (kRowBytes >> level);
  for (const Array& array : arrays) layers += array.texture ? array.capacity : 0;
  return layerBytes * layers;
}

// They went with the window that they were made for.
void Pages::ForgetLostTextures() {
  if (std::exchange(context, Window::ContextNumber()) == Window::ContextNumber()) return;
  for (Array& array : arrays) array.texture = 0;
}

void Pages::Adopt(Array& array, unsigned made, int capacity) {
  array.texture = made;
  array.capacity = capacity;
  for (const int page : array.pages) {
    if (page != kNoPage) MarkChanged(pages[page], 0, kSide);
  }
}

void Pages::FinishGrowing() {
  if (!growing) return;
  growing.reset();
  Adopt(arrays[0], grownTexture ? grownTexture : MakeArray(grownCapacity), grownCapacity);
}

int Pages::SendChanges(int mostFiles) {
  int sent = 0;
  for (const Array& array : arrays) {
    for (const int index : array.pages) {
      if (index == kNoPage || pages[index].changedTo == 0) continue;
      Page& page = pages[index];
      if (!page.file.empty() && sent++ == mostFiles) return sent;
      glBindTexture(GL_TEXTURE_2D_ARRAY, array.texture);
      page.file.empty() ? UploadRows(page) : UploadFile(page);
      page.changedTo = 0;
    }
  }
  return sent;
}

void Pages::DropUnseenArrays() {
  const auto isUnseen = [this](int page) { return page == kNoPage || frame - pages[page].lastDrawn > kFramesKept; };
  for (size_t added = 1; added < arrays.size(); ++added) {
    if (!arrays[added].texture || !std::ranges::all_of(arrays[added].pages, isUnseen)) continue;
    Empty(arrays[added]);
    DeleteTexture(arrays[added]);
  }
}

void Pages::Upload() {
  FinishGrowing();
  ForgetLostTextures();
  DropUnseenArrays();
  const auto start = std::chrono::steady_clock::now();
  for (Array& array : arrays) {
    const int needed = static_cast<int>(array.pages.size());
    if (needed == 0 || (array.texture && needed <= array.capacity)) continue;
    // The old one goes first and its pages are sent again, so that there never are two.
    DeleteTexture(array);
    Adopt(array, MakeArray(needed), needed);
  }
  const int sent = SendChanges(std::numeric_limits<int>::max());
  if (!isInView || sent == 0) return;
  const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
  const int fitting = std::clamp(static_cast<int>(kMillisAFrame * sent / took.count()), 1, kMostInView);
  filesInView = std::min(fitting, filesInView + 1);
}

bool Pages::UploadSome() {
  if (growing && !growing->IsDone()) return false;
  FinishGrowing();
  ForgetLostTextures();
  Array& scene = arrays[0];
  const int needed = static_cast<int>(scene.pages.size());
  const int wanted = std::clamp(needed + kSpareLayers, kLeastSceneLayers, kMostLayers);
  const int least = hasGrown ? needed : wanted - 1, most = hasGrown ? kMostLayers : wanted + kMostIdleLayers;
  if (scene.texture && scene.capacity >= least && scene.capacity <= most)
    return SendChanges(kFilesAFrame) <= kFilesAFrame;

  // A driver that keeps its textures in main memory takes several milliseconds to clear each layer.
  DeleteTexture(scene);
  hasGrown = true;
  grownTexture = 0;
  grownCapacity = wanted;
  growing.emplace([this] { grownTexture = MakeArray(grownCapacity); });
  return false;
}

void Pages::UploadFile(const Page& page) {
  PageFile file(page.file);
  std::vector<uint8_t> strip(kStripRows * kRowBytes);
  for (int row = 0; row < kSide; row += kStripRows) {
    file.Read(strip);
    SendLevels(page.place.layer, row, kStripRows, strip.data(), strip.data());
  }
}

void Pages::UploadRows(const Page& page) {
  const int rows = std::min<int>(page.changedTo, page.pixels.size() / kRowBytes) - page.changedFrom;
  std::vector<uint8_t> smaller(rows * kRowBytes / 4);
  SendLevels(page.place.layer, page.changedFrom, rows, &page.pixels[page.changedFrom * kRowBytes], smaller.data());
}

void Pages::Empty(Array& array) {
  for (const int page : array.pages) {
    if (page != kNoPage) pages[page].place = {.isThere = false};
  }
  array.pages.clear();
}

void Pages::Vacate() {
  for (Array& array : arrays) Empty(array);
  for (size_t added = 1; added < arrays.size(); ++added) DeleteTexture(arrays[added]);
  arrays.resize(1);
  hasGrown = false;
}

void Pages::Release() {
  Vacate();
  FinishGrowing();
  DeleteTexture(arrays[0]);
}

}  // namespace engine
