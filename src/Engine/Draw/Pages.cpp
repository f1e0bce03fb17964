#include "Engine/Draw/Pages.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <iterator>
#include <limits>
#include <span>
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
constexpr int kFramesKept = 600;                  // that what was added for a window stays unseen
constexpr int kMostLayers = 256;
// Room for what a scene will show later, made while it is still covered.
constexpr int kSpareLayers = 1, kLeastSceneLayers = 12;
constexpr int kMostIdleLayers = 6;  // beyond that, a scene that needs less gets a smaller texture
constexpr int kFilesAFrame = 3;
constexpr size_t kFilesAtOnce = 4;  // that a thread fetches for a window
constexpr int kFramesApart = 30;    // that a window is drawn from several arrays before one is made for it

int OnGrid(int length) { return (length + kGrid - 1) / kGrid * kGrid; }

const AssetCheck check("pictures", [] {
  const auto index = AtlasIndex::Parse(Resources::Read(AtlasIndex::kFile).value_or(""), AtlasIndex::kFile);
  if (!index) return;
  std::vector<uint8_t> pixels(Pages::kSide * kRowBytes);
  for (const std::string& page : index->pages) {
    PageFile file(page);
    file.Read(pixels);
    if (!file.Problem().empty()) LogError(file.Problem());
  }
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

PagePlace PlaceIn(size_t array, size_t layer) { return {static_cast<uint8_t>(array), static_cast<uint8_t>(layer)}; }

constexpr auto Holds = [](const auto& array, int page) {
  return std::ranges::find(array.pages, page) != array.pages.end();
};
constexpr auto HasRoom = [](const auto& array) {
  return std::ssize(array.pages) < array.capacity || Holds(array, kNoPage);
};

// What is wrong with it, or nothing.
std::string SendFile(const std::string& resource, int layer) {
  PageFile file(resource);
  std::vector<uint8_t> strip(kStripRows * kRowBytes);
  for (int row = 0; row < Pages::kSide; row += kStripRows) {
    file.Read(strip);
    SendLevels(layer, row, kStripRows, strip.data(), strip.data());
  }
  return file.Problem();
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
    if (index == std::ssize(pages)) pages.emplace_back().pixels.reserve(kSide * kRowBytes);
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
  if (!made.pages.empty() && job->IsDone()) TakeInBrought();
  DrawFromOneArray();
  ++frame;
  isInView = inView && arrays[0].texture;
  filesLeft = 1;
  drawn.clear();
}

bool Pages::ShowsScene() const {
  const Array& scene = arrays[0];
  return std::ranges::count_if(drawn, [&](int page) { return Holds(scene, page); }) * 2 > std::ssize(scene.pages);
}

// Each change from one array to another costs a draw call, so all comes from one that holds what the last frame showed.
void Pages::DrawFromOneArray() {
  const auto holdsAll = [this](const Array& array) {
    return std::ranges::all_of(drawn, [&](int page) { return Holds(array, page); });
  };
  auto array = std::ranges::find_if(arrays, holdsAll);
  if (array == arrays.end() && ShowsScene()) array = arrays.begin();
  if (array == arrays.end()) return;
  for (size_t layer = 0; layer < array->pages.size(); ++layer) {
    if (const int page = array->pages[layer]; page != kNoPage)
      pages[page].place = PlaceIn(array - arrays.begin(), layer);
  }
}

PagePlace Pages::PlaceOf(int index) {
  Page& page = pages[index];
  if (std::exchange(page.lastDrawn, frame) != frame) drawn.push_back(index);
  if (!page.place.isThere) {
    if (isInView && !page.file.empty() && (!HasFreeLayer() || filesLeft-- <= 0)) return page.place;
    page.place = TakeLayer();
    arrays[page.place.array].pages[page.place.layer] = index;
    MarkChanged(page, 0, kSide);
  }
  arrays[page.place.array].lastDrawn = frame;
  return page.place;
}

bool Pages::HasFreeLayer() const { return std::ranges::any_of(arrays, HasRoom); }

PagePlace Pages::TakeLayer() {
  auto array = std::ranges::find_if(arrays, HasRoom);
  if (array == arrays.end()) {
    Page* oldest = nullptr;
    for (Page& page : pages) {
      if (page.place.isThere && (!oldest || page.lastDrawn < oldest->lastDrawn)) oldest = &page;
    }
    // In view, a scene keeps its pages under a window that hides them, so that it is there at once when that goes. One
    // frame unseen proves nothing: the page may belong to something that is drawn later in this one.
    if (!isInView && oldest && frame - oldest->lastDrawn > 1) {
      const PagePlace place = oldest->place;
      arrays[place.array].pages[place.layer] = kNoPage;
      oldest->place = Find(static_cast<int>(oldest - pages.data()));  // Another array may still hold it.
      return place;
    }
    // Making the scene's own array anew sends all of its pages again, which nobody may see.
    const size_t number = isInView ? FreeArray() : 0;
    array = arrays.begin() + static_cast<ptrdiff_t>(number);
  }
  auto layer = std::ranges::find(array->pages, kNoPage);
  if (layer == array->pages.end()) layer = array->pages.insert(layer, kNoPage);
  return PlaceIn(array - arrays.begin(), layer - array->pages.begin());
}

PagePlace Pages::Find(int page) const {
  for (size_t array = 0; array < arrays.size(); ++array) {
    const auto& held = arrays[array].pages;
    const auto layer = std::ranges::find(held, page);
    if (layer != held.end()) return PlaceIn(array, layer - held.begin());
  }
  return {.isThere = false};
}

size_t Pages::FreeArray() {
  const auto isFree = [](const Array& array) { return array.pages.empty() && !array.texture; };
  const auto array = std::find_if(arrays.begin() + 1, arrays.end(), isFree);
  return array != arrays.end() ? array - arrays.begin() : (arrays.emplace_back(), arrays.size() - 1);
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
  array.capacity = 0;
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
  for (size_t added = 1; added < arrays.size(); ++added) {
    Empty(arrays[added]);
    arrays[added] = {};
  }
}

void Pages::Adopt(Array& array, unsigned texture, int capacity) {
  array.texture = texture;
  array.capacity = capacity;
  for (const int page : array.pages) {
    if (page != kNoPage) MarkChanged(pages[page], 0, kSide);
  }
}

void Pages::FinishGrowing() {
  if (!job || !made.pages.empty()) return;
  job.reset();
  Adopt(arrays[0], made.texture ? made.texture : MakeArray(made.capacity), made.capacity);
}

// Has a thread fetch what is missing, a few pages at a time, so that the first are there soon. After a while it makes
// one array of all that the window shows; over a scene that is still to be seen, of what that lacks.
void Pages::BringTogether() {
  if (!isInView || job) return;
  const auto isOfScene = [this](int page) { return Holds(arrays[0], page); };
  const auto isThere = [this](int page) { return pages[page].place.isThere; };
  const auto isInUse = [this](const Array& array) { return array.lastDrawn == frame; };
  const bool showsScene = ShowsScene();
  const auto added = std::ranges::count_if(arrays.begin() + 1, arrays.end(), isInUse);
  if (added + (isInUse(arrays[0]) && !showsScene) <= 1) lastTogether = frame;
  const bool isWhole = std::ranges::all_of(drawn, isThere);
  if (isWhole && frame - lastTogether < kFramesApart) return;

  std::vector<int> wanted = drawn;
  std::erase_if(wanted, [&](int page) { return isWhole ? showsScene && isOfScene(page) : isThere(page); });
  if (!isWhole && wanted.size() > kFilesAtOnce) wanted.resize(kFilesAtOnce);
  if (!wanted.empty()) Bring(std::move(wanted));
}

void Pages::Bring(std::vector<int> wanted) {
  // What was added for an earlier window goes now, so that there is room.
  for (Array& array : arrays) {
    if (frame - array.lastDrawn > kFramesApart) array.lastDrawn = frame - kFramesKept;
  }
  made = {.pages = std::move(wanted)};
  made.capacity = static_cast<int>(made.pages.size());
  std::vector<std::string> files;
  for (const int page : made.pages) files.push_back(pages[page].file);
  job.emplace([this, files = std::move(files)] {
    made.texture = MakeArray(made.capacity);
    for (size_t layer = 0; layer < files.size(); ++layer) {
      if (files[layer].empty()) continue;
      const std::string problem = SendFile(files[layer], static_cast<int>(layer));
      if (!problem.empty()) problems = problem;
    }
  });
}

void Pages::TakeInBrought() {
  job.reset();
  if (!problems.empty()) LogError(std::exchange(problems, {}));
  // What the new one replaces goes soon, unless it is still drawn from.
  for (Array& array : arrays) array.lastDrawn = std::min(array.lastDrawn, frame - kFramesKept + kFramesApart);
  const size_t number = FreeArray();
  glBindTexture(GL_TEXTURE_2D_ARRAY, made.texture);
  for (size_t layer = 0; layer < made.pages.size(); ++layer) {
    Page& page = pages[made.pages[layer]];
    page.place = PlaceIn(number, layer);
    if (page.file.empty()) SendRows(page, page.place.layer, 0, kSide);
  }
  arrays[number] = std::exchange(made, {});
}

int Pages::SendChanges(int mostFiles) {
  int sent = 0;
  for (const Array& array : arrays) {
    for (size_t layer = 0; layer < array.pages.size(); ++layer) {
      if (array.pages[layer] == kNoPage || pages[array.pages[layer]].changedTo == 0) continue;
      Page& page = pages[array.pages[layer]];
      if (!page.file.empty() && sent++ == mostFiles) return sent;
      glBindTexture(GL_TEXTURE_2D_ARRAY, array.texture);
      if (page.file.empty()) {
        SendRows(page, static_cast<int>(layer), page.changedFrom, page.changedTo);
        continue;  // Others may hold it, too.
      }
      page.changedTo = 0;
      if (const std::string problem = SendFile(page.file, static_cast<int>(layer)); !problem.empty()) LogError(problem);
    }
  }
  for (const Array& array : arrays) {
    for (const int page : array.pages) {
      if (page != kNoPage) pages[page].changedTo = 0;
    }
  }
  return sent;
}

void Pages::DropUnseen() {
  Array& scene = arrays[0];
  for (size_t layer = sceneLayers; layer < scene.pages.size(); ++layer) {
    const int page = scene.pages[layer];
    if (page == kNoPage || frame - pages[page].lastDrawn <= kFramesKept) continue;
    scene.pages[layer] = kNoPage;
    pages[page].place = Find(page);
  }
  for (size_t added = 1; added < arrays.size(); ++added) {
    if (!arrays[added].texture || frame - arrays[added].lastDrawn <= kFramesKept) continue;
    Empty(arrays[added]);
    DeleteTexture(arrays[added]);
  }
}

void Pages::Upload() {
  FinishGrowing();
  ForgetLostTextures();
  DropUnseen();
  for (Array& array : arrays) {
    const int needed = static_cast<int>(array.pages.size());
    if (needed == 0 || (array.texture && needed <= array.capacity)) continue;
    // The old one goes first and its pages are sent again, so that there never are two.
    DeleteTexture(array);
    Adopt(array, MakeArray(needed), needed);
  }
  SendChanges(std::numeric_limits<int>::max());
  BringTogether();
}

bool Pages::UploadSome() {
  if (job && !job->IsDone()) return false;
  FinishGrowing();
  ForgetLostTextures();
  Array& scene = arrays[0];
  const int needed = static_cast<int>(scene.pages.size());
  const int wanted = std::clamp(needed + kSpareLayers, kLeastSceneLayers, kMostLayers);
  const int least = hasGrown ? needed : wanted - 1, most = hasGrown ? kMostLayers : wanted + kMostIdleLayers;
  if (scene.texture && scene.capacity >= least && scene.capacity <= most) {
    sceneLayers = needed;
    return SendChanges(kFilesAFrame) <= kFilesAFrame;
  }

  // A driver that keeps its textures in main memory takes several milliseconds to clear each layer.
  DeleteTexture(scene);
  hasGrown = true;
  made = {.capacity = wanted};
  job.emplace([this] { made.texture = MakeArray(made.capacity); });
  return false;
}

void Pages::SendRows(const Page& page, int layer, int from, int to) {
  const int rows = std::min<int>(to, page.pixels.size() / kRowBytes) - from;
  std::vector<uint8_t> smaller(rows * kRowBytes / 4);
  SendLevels(layer, from, rows, &page.pixels[from * kRowBytes], smaller.data());
}

void Pages::Empty(Array& array) {
  for (const int page : std::exchange(array.pages, {})) {
    if (page != kNoPage) pages[page].place = Find(page);
  }
}

void Pages::Vacate() {
  if (!made.pages.empty()) {
    job.reset();
    arrays.push_back(std::exchange(made, {}));
  }
  for (Array& array : arrays) Empty(array);
  for (size_t added = 1; added < arrays.size(); ++added) DeleteTexture(arrays[added]);
  arrays.resize(1);
  sceneLayers = 0;
  hasGrown = false;
}

void Pages::Release() {
  Vacate();
  FinishGrowing();
  DeleteTexture(arrays[0]);
}

}  // namespace engine
