#include "Engine/Draw/Pages.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Draw/AtlasIndex.h"
#include "Engine/Draw/PageFile.h"
#include "Engine/Platform/Window.h"

namespace engine {

namespace {

constexpr int kRowBytes = Pages::kSide * 4;
constexpr int kStripRows = 64;
constexpr int kMargin = 2;
constexpr int kGrid = 1 << (Pages::kLevels - 1);  // pictures on this grid stay apart in the smaller levels
constexpr int kFramesKept = 120;  // in a full texture, a page loses its layer as soon as another needs one
constexpr size_t kMostLayers = 256;
// Room for what a scene will show later, made while it is still covered: growing then would hold up a frame.
constexpr int kSpareLayers = 3, kLeastSpareLayers = 2, kLeastSceneLayers = 12;
constexpr int kFilesAFrame = 3;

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

uint8_t Pages::LayerOf(int index) {
  Page& page = pages[index];
  page.lastDrawn = frame;
  if (page.layer < 0) {
    page.layer = TakeLayer();
    layers[page.layer] = index;
    MarkChanged(page, 0, kSide);
  }
  return static_cast<uint8_t>(page.layer);
}

int Pages::TakeLayer() {
  const auto oldest = std::ranges::min_element(layers, {}, [&](int page) { return pages[page].lastDrawn; });
  const int64_t unseen = oldest == layers.end() ? 0 : frame - pages[*oldest].lastDrawn;
  // One frame unseen proves nothing: the page may belong to something that is drawn later in this one.
  const bool hasRoom = LayersInUse() < capacity;
  const bool reuse = unseen > (hasRoom ? kFramesKept : 1) || layers.size() == kMostLayers;
  if (reuse) return std::exchange(pages[*oldest].layer, -1);
  layers.emplace_back();
  return LayersInUse() - 1;
}

void Pages::DeleteTexture() {
  if (texture && context == Window::ContextNumber()) {
    glFinish();  // An earlier camera of this frame may still be using it.
    glDeleteTextures(1, &texture);
    // Drivers hold on to the texture of their last draw. One without it, which touches no pixel, frees the memory now.
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, 0, 0);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glFinish();
  }
  texture = 0;
  capacity = 0;
  context = Window::ContextNumber();
}

size_t Pages::TextureBytes() const {
  size_t layerBytes = 0;
  for (int level = 0; level < kLevels; ++level) layerBytes += (kSide >> level) * (kRowBytes >> level);
  return layerBytes * capacity;
}

bool Pages::HasRoomFor(int count) const {
  return capacity >= std::min<int>(count, kMostLayers) && context == Window::ContextNumber();
}

void Pages::AdoptTexture(unsigned made, int madeCapacity) {
  texture = made;
  capacity = madeCapacity;
  for (const int page : layers) MarkChanged(pages[page], 0, kSide);
}

void Pages::FinishGrowing() {
  if (!growing) return;
  growing.reset();
  AdoptTexture(grownTexture ? grownTexture : MakeArray(grownCapacity), grownCapacity);
}

bool Pages::SendChanges(int mostFiles) {
  for (const int index : layers) {
    Page& page = pages[index];
    if (page.changedTo == 0) continue;
    if (!page.file.empty() && mostFiles-- == 0) return false;
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    page.file.empty() ? UploadRows(page) : UploadFile(page);
    page.changedTo = 0;
  }
  return true;
}

unsigned Pages::Upload() {
  if (layers.empty()) return 0;
  FinishGrowing();
  if (!HasRoomFor(LayersInUse())) {
    // The old one goes first and its pages are sent again, so that there never are two.
    DeleteTexture();
    // Spare layers are memory like any other; they pay only where sending everything again takes long.
    const int wanted =
        std::min<int>(LayersInUse() + (LayersInUse() > kLeastSceneLayers ? kLeastSpareLayers : 0), kMostLayers);
    AdoptTexture(MakeArray(wanted), wanted);
  }
  SendChanges(LayersInUse());
  return texture;
}

bool Pages::UploadSome() {
  if (growing && !growing->IsDone()) return false;
  FinishGrowing();
  if (HasRoomFor(LayersInUse() + (hasGrown ? 0 : kLeastSpareLayers))) return SendChanges(kFilesAFrame);

  // A driver that keeps its textures in main memory takes several milliseconds to clear each layer.
  DeleteTexture();
  hasGrown = true;
  grownTexture = 0;
  grownCapacity = std::clamp<int>(LayersInUse() + kSpareLayers, kLeastSceneLayers, kMostLayers);
  growing.emplace([this] { grownTexture = MakeArray(grownCapacity); });
  return false;
}

void Pages::UploadFile(const Page& page) {
  PageFile file(page.file);
  std::vector<uint8_t> strip(kStripRows * kRowBytes);
  for (int row = 0; row < kSide; row += kStripRows) {
    file.Read(strip);
    SendLevels(page.layer, row, kStripRows, strip.data(), strip.data());
  }
}

void Pages::UploadRows(const Page& page) {
  const int rows = std::min<int>(page.changedTo, page.pixels.size() / kRowBytes) - page.changedFrom;
  std::vector<uint8_t> smaller(rows * kRowBytes / 4);
  SendLevels(page.layer, page.changedFrom, rows, &page.pixels[page.changedFrom * kRowBytes], smaller.data());
}

void Pages::Vacate() {
  for (const int page : layers) pages[page].layer = -1;
  layers.clear();
  hasGrown = false;
}

void Pages::Release() {
  Vacate();
  FinishGrowing();
  DeleteTexture();
}

}  // namespace engine
