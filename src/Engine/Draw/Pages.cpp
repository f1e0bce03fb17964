#include "Engine/Draw/Pages.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <limits>
#include <utility>

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Draw/AtlasIndex.h"
#include "Engine/Draw/PageFile.h"
#include "Engine/Draw/Sprite.h"

namespace engine {

namespace {

constexpr int kFramesKept = 600;  // that what was added for a window stays unseen
constexpr int kMostLayers = 256;
// Room for what a scene will show later, made while it is still covered.
constexpr int kSpareLayers = 1, kLeastSceneLayers = 12;
constexpr int kMostIdleLayers = 6;  // beyond that, a scene that needs less gets a smaller texture
constexpr int kFilesAFrame = 3;
constexpr size_t kFilesAtOnce = 4;  // that a thread fetches for a window, so that the first are there soon
constexpr int kFramesApart = 30;    // that a window is drawn from several arrays before one holds all of it
constexpr int kFramesInFlight = 3;  // that the graphics card may still be drawing
// Of all arrays together: some 210 MB. A window for which that is too little goes on to share pages with the scene.
constexpr int kMostLayersHeld = 40;
constexpr int kWindowLayers = 20;  // that one which hides the scene gets at least, so that the next can take them over

const AssetCheck check("pictures", [] {
  const auto index = AtlasIndex::Parse(Resources::Read(AtlasIndex::kFile).value_or(""), AtlasIndex::kFile);
  if (!index) return;
  std::vector<uint8_t> pixels(PageTexture::kSide * PageTexture::kRowBytes);
  for (const std::string& page : index->pages) {
    PageFile file(page);
    file.Read(pixels);
    if (!file.Problem().empty()) LogError(file.Problem());
  }
});

PagePlace PlaceIn(size_t array, size_t layer) { return {static_cast<uint8_t>(array), static_cast<uint8_t>(layer)}; }

}  // namespace

Pages& Pages::Get() {
  static Pages all;
  return all;
}

int Pages::AddFile(std::string resource) {
  pages.push_back({.file = std::move(resource)});
  return static_cast<int>(pages.size()) - 1;
}

std::optional<Pages::Spot> Pages::Store(int width, int height, std::span<const uint8_t> rgba, bool repeatEdge) {
  if (width > kSide || height > kSide) return std::nullopt;
  for (int index = 0;; ++index) {
    const bool isNew = index == std::ssize(pages);
    if (isNew) pages.push_back({.painted = std::make_unique<PaintedPage>()});
    PaintedPage* const page = pages[index].painted.get();
    const auto spot = page ? page->Store(width, height, rgba, repeatEdge) : std::nullopt;
    if (!spot && !isNew) continue;
    if (!spot) return std::nullopt;  // With its margin it is larger than a page.

    const auto [from, to] = page->Changed();
    for (Array& array : arrays) {
      for (Layer& layer : array.layers) {
        if (layer.page != index) continue;
        layer.lacksFrom = layer.lacksTo > 0 ? std::min(layer.lacksFrom, from) : from;
        layer.lacksTo = std::max(layer.lacksTo, to);
      }
    }
    return Spot{index, spot->x, spot->y};
  }
}

void Pages::NextFrame(bool inView) {
  if (fetch.IsDone()) TakeFetched();
  NoteBusyArrays();
  DrawFromOneArray();
  ++frame;
  isInView = inView && arrays[0].texture.Exists();
  filesLeft = 1;
  drawn.clear();
}

bool Pages::Array::Holds(int page) const {
  return std::ranges::any_of(layers, [page](const Layer& layer) { return layer.page == page && !layer.isComing; });
}

bool Pages::ShowsScene() const {
  const Array& scene = arrays[0];
  const auto shown = std::ranges::count_if(drawn, [&](int page) { return scene.Holds(page); });
  return shown * 2 > std::ssize(scene.layers);
}

// Each change from one array to another costs a draw call, so all comes from one that holds what the last frame showed.
void Pages::DrawFromOneArray() {
  const auto holdsAll = [this](const Array& array) {
    return std::ranges::all_of(drawn, [&](int page) { return array.Holds(page); });
  };
  auto array = std::ranges::find_if(arrays, holdsAll);
  if (array == arrays.end() && ShowsScene()) array = arrays.begin();
  if (array == arrays.end()) return;
  for (size_t layer = 0; layer < array->layers.size(); ++layer) {
    const auto& [page, isComing, from, to] = array->layers[layer];
    if (page != kNoPage && !isComing) pages[page].place = PlaceIn(array - arrays.begin(), layer);
  }
}

void Pages::NoteBusyArrays() {
  for (size_t number = 1; number < arrays.size(); ++number) {
    const auto isFromIt = [&](int page) { return pages[page].place.isThere && pages[page].place.array == number; };
    if (std::ranges::count_if(drawn, isFromIt) * 3 >= std::ssize(arrays[number].layers))
      arrays[number].lastBusy = frame;
  }
}

PagePlace Pages::PlaceOf(int index) {
  Page& page = pages[index];
  if (std::exchange(page.lastDrawn, frame) != frame) drawn.push_back(index);
  if (!page.place.isThere) {
    if (isInView && !page.painted && (!HasRoom() || filesLeft-- <= 0)) return page.place;
    const PagePlace place = TakeLayer();
    Give(arrays[place.array].layers[place.layer], index, place);
  }
  arrays[page.place.array].lastDrawn = frame;
  return page.place;
}

void Pages::Give(Layer& layer, int page, PagePlace place) {
  layer = {.page = page, .isComing = false, .lacksFrom = 0, .lacksTo = kSide};
  pages[page].place = place;
}

void Pages::Free(Layer& layer) {
  const int page = std::exchange(layer, {.page = kNoPage}).page;
  if (page != kNoPage) pages[page].place = Find(page);  // Another array may still hold it.
}

// The other arrays belong to the thread.
bool Pages::HasRoom() const {
  const auto isFree = [](const Layer& layer) { return layer.page == kNoPage; };
  return std::ssize(arrays[0].layers) < arrays[0].texture.Capacity() || std::ranges::any_of(arrays[0].layers, isFree);
}

PagePlace Pages::TakeLayer() {
  size_t number = 0;
  if (!HasRoom()) {
    Page* oldest = nullptr;
    for (Page& page : pages) {
      if (page.place.isThere && (!oldest || page.lastDrawn < oldest->lastDrawn)) oldest = &page;
    }
    // In view, a scene keeps its pages under a window that hides them, so that it is there at once when that goes. One
    // frame unseen proves nothing: the page may belong to something that is drawn later in this one.
    if (!isInView && oldest && frame - oldest->lastDrawn > 1) {
      const PagePlace place = oldest->place;
      Free(arrays[place.array].layers[place.layer]);
      return place;
    }
    // Making the scene's own array anew sends all of its pages again, which nobody may see.
    if (isInView) number = FreeArray();
  }
  auto& layers = arrays[number].layers;
  auto layer = std::ranges::find(layers, kNoPage, &Layer::page);
  if (layer == layers.end()) layer = layers.insert(layer, {.page = kNoPage});
  return PlaceIn(number, layer - layers.begin());
}

PagePlace Pages::Find(int page) const {
  for (size_t array = 0; array < arrays.size(); ++array) {
    const auto& layers = arrays[array].layers;
    const auto layer = std::ranges::find_if(layers, [page](const Layer& l) { return l.page == page && !l.isComing; });
    if (layer != layers.end()) return PlaceIn(array, layer - layers.begin());
  }
  return {.isThere = false};
}

size_t Pages::FreeArray() {
  const auto isFree = [](const Array& array) { return array.layers.empty() && !array.texture.Exists(); };
  const auto array = std::find_if(arrays.begin() + 1, arrays.end(), isFree);
  return array != arrays.end() ? array - arrays.begin() : (arrays.emplace_back(), arrays.size() - 1);
}

int Pages::LayersInUse() const {
  return static_cast<int>(std::ranges::count_if(pages, [](const Page& page) { return page.place.isThere; }));
}

int Pages::LayersHeld() const {
  int layers = 0;
  for (const Array& array : arrays) layers += array.texture.Capacity();
  return layers;
}

size_t Pages::TextureBytes() const {
  size_t bytes = 0;
  for (const Array& array : arrays) bytes += array.texture.Bytes();
  return bytes;
}

void Pages::Adopt(Array& array, PageTexture texture) {
  array.texture = texture;
  array.lastBusy = frame;
  for (Layer& layer : array.layers) {
    layer.lacksFrom = 0;
    layer.lacksTo = kSide;
  }
}

// Has a thread fetch what is missing, a few pages at a time. After a while it also adds what the window has in common
// with the scene, so that one array holds all of it; not over a scene that is still to be seen.
void Pages::FetchForWindow() {
  if (!isInView || fetch.IsUnderWay() || ReplaceIdleArray()) return;
  const auto isThere = [this](int page) { return pages[page].place.isThere; };
  const auto isInUse = [this](const Array& array) { return array.lastDrawn == frame; };
  const bool showsScene = ShowsScene();
  const auto added = std::ranges::count_if(arrays.begin() + 1, arrays.end(), isInUse);
  if (added + (isInUse(arrays[0]) && !showsScene) <= 1) lastTogether = frame;
  const bool isWhole = std::ranges::all_of(drawn, isThere);
  if (isWhole && frame - lastTogether < kFramesApart) return;

  std::vector<int> wanted = drawn;
  if (showsScene) std::erase_if(wanted, [this](int page) { return arrays[0].Holds(page); });
  size_t number = ArrayFor(wanted);
  if (number == 0) {
    DropAdded(0);
    if (LayersHeld() + std::ssize(wanted) > kMostLayersHeld) std::erase_if(wanted, isThere);
    number = ArrayFor(wanted);
  }
  if (number == 0) number = FreeArray();
  Array& array = arrays[number];
  const int needed = static_cast<int>(wanted.size());
  const int capacity = showsScene ? needed : std::max(needed, std::min(kWindowLayers, kMostLayersHeld - LayersHeld()));
  std::erase_if(wanted, [&](int page) { return array.Holds(page) || (!isWhole && isThere(page)); });
  if (wanted.empty()) {
    lastTogether = frame;  // It stays in several, and is looked at again in a while.
    return;
  }
  // A painted page is sent by the frame that finds the others there, so there is one at a time.
  const auto isPainted = [this](int page) { return pages[page].painted != nullptr; };
  const auto painted = std::ranges::stable_partition(wanted, std::not_fn(isPainted));
  if (painted.size() > 1) wanted.erase(painted.begin() + 1, painted.end());
  Fetch(number, capacity, std::span(wanted).first(std::min(wanted.size(), kFilesAtOnce)));
}

// A scene may have taken to a page or two that came for a window. They get an array of their own, so that the large one
// can go.
bool Pages::ReplaceIdleArray() {
  const auto isIdle = [this](const Array& array) {
    return array.lastDrawn == frame && frame - array.lastBusy > kFramesKept;
  };
  const auto idle = std::find_if(arrays.begin() + 1, arrays.end(), isIdle);
  if (idle == arrays.end()) return false;
  std::vector<int> wanted = drawn;
  std::erase_if(wanted, [&](int page) { return pages[page].place.array != idle - arrays.begin(); });
  Fetch(FreeArray(), static_cast<int>(wanted.size()), wanted);
  return true;
}

void Pages::Fetch(size_t number, int capacity, std::span<const int> wanted) {
  Array& array = arrays[number];
  PageFetch::Order order{.array = number, .texture = array.texture, .capacity = capacity};
  for (const int page : wanted) {
    const size_t layer = LayerFor(array, order.capacity);
    array.layers[layer] = {.page = page, .isComing = true};
    order.reads.push_back({page, static_cast<int>(layer), pages[page].file});
  }
  fetch.Begin(std::move(order));
}

// One in which all of these have room, and only what earlier windows showed gives way. 0 if there is none.
size_t Pages::ArrayFor(const std::vector<int>& wanted) const {
  for (size_t number = 1; number < arrays.size(); ++number) {
    const auto isTaken = [&](const Layer& layer) {
      return !MayGive(layer) && std::ranges::find(wanted, layer.page) == wanted.end();
    };
    const auto taken = std::ranges::count_if(arrays[number].layers, isTaken);
    if (!wanted.empty() && taken + std::ssize(wanted) <= arrays[number].texture.Capacity()) return number;
  }
  return 0;
}

bool Pages::MayGive(const Layer& layer) const {
  return layer.page == kNoPage || frame - pages[layer.page].lastDrawn > kFramesInFlight;
}

size_t Pages::LayerFor(Array& array, int newCapacity) {
  auto& layers = array.layers;
  const int capacity = array.texture.Exists() ? array.texture.Capacity() : newCapacity;
  if (std::ssize(layers) < capacity) {
    layers.push_back({.page = kNoPage});
    return layers.size() - 1;
  }
  const auto unseen = [this](const Layer& layer) {
    if (layer.isComing) return std::numeric_limits<int64_t>::max();
    return layer.page == kNoPage ? -1 : pages[layer.page].lastDrawn;
  };
  const auto layer = std::ranges::min_element(layers, {}, unseen);
  Free(*layer);
  return layer - layers.begin();
}

void Pages::TakeFetched() {
  const PageFetch::Order order = fetch.Finish();
  Array& array = arrays[order.array];
  const bool isSent = order.isCarriedOut && order.texture.Exists();
  if (!array.texture.Exists()) {
    Adopt(array, order.texture.Exists() ? order.texture : PageTexture(order.capacity));
    // What the new one replaces goes soon, unless it is still drawn from.
    for (Array& other : arrays) other.lastDrawn = std::min(other.lastDrawn, frame - kFramesKept + kFramesApart);
    array.lastDrawn = frame;
  }
  for (const auto& [page, layer, file] : order.reads) {
    Give(array.layers[layer], page, PlaceIn(order.array, layer));
    if (isSent && !file.empty()) array.layers[layer].lacksTo = 0;
  }
}

int Pages::SendChanges(int mostFiles) {
  int sent = 0;
  for (Array& array : arrays) {
    for (int number = 0; number < std::ssize(array.layers); ++number) {
      Layer& layer = array.layers[number];
      if (layer.page == kNoPage || layer.isComing || layer.lacksTo == 0) continue;
      const Page& page = pages[layer.page];
      if (page.painted) {
        array.texture.SendRows(*page.painted, number, layer.lacksFrom, layer.lacksTo);
      } else {
        if (sent++ == mostFiles) return sent;
        if (const std::string problem = array.texture.SendFile(page.file, number); !problem.empty()) LogError(problem);
      }
      layer.lacksTo = 0;
    }
  }
  return sent;
}

void Pages::DropUnseen() {
  Array& scene = arrays[0];
  for (size_t layer = sceneLayers; layer < scene.layers.size(); ++layer) {
    const int page = scene.layers[layer].page;
    if (page != kNoPage && frame - pages[page].lastDrawn > kFramesKept) Free(scene.layers[layer]);
  }
  DropAdded(kFramesKept);
}

void Pages::DropAdded(int64_t framesKept) {
  for (size_t added = 1; added < arrays.size(); ++added) {
    const bool isBeingFilled = fetch.IsUnderWay() && fetch.Array() == added;
    if (!arrays[added].texture.Exists() || isBeingFilled || frame - arrays[added].lastDrawn <= framesKept) continue;
    Empty(arrays[added]);
    arrays[added].texture.Delete();
  }
}

void Pages::Upload() {
  if (fetch.IsUnderWay() && fetch.Array() == 0) TakeFetched();
  DropUnseen();
  for (size_t number = 0; number < arrays.size(); ++number) {
    Array& array = arrays[number];
    const int needed = static_cast<int>(array.layers.size());
    const bool isBeingMade = fetch.IsUnderWay() && fetch.Array() == number;
    if (isBeingMade || needed == 0 || needed <= array.texture.Capacity()) continue;
    // The old one goes first and its pages are sent again, so that there never are two.
    array.texture.Delete();
    Adopt(array, PageTexture(needed));
  }
  SendChanges(std::numeric_limits<int>::max());
  FetchForWindow();
}

bool Pages::UploadSome() {
  if (fetch.IsUnderWay() && !fetch.IsDone()) return false;
  if (fetch.IsUnderWay()) TakeFetched();
  Array& scene = arrays[0];
  const int needed = static_cast<int>(scene.layers.size()), capacity = scene.texture.Capacity();
  const int wanted = std::clamp(needed + kSpareLayers, kLeastSceneLayers, kMostLayers);
  const int least = hasGrown ? needed : wanted - 1, most = hasGrown ? kMostLayers : wanted + kMostIdleLayers;
  if (capacity > 0 && capacity >= least && capacity <= most) {
    sceneLayers = needed;
    return SendChanges(kFilesAFrame) <= kFilesAFrame;
  }

  // A driver that keeps its textures in main memory takes several milliseconds to clear each layer.
  scene.texture.Delete();
  hasGrown = true;
  fetch.Begin({.capacity = wanted});
  return false;
}

void Pages::Empty(Array& array) {
  for (const Layer& layer : std::exchange(array.layers, {})) {
    if (layer.page != kNoPage) pages[layer.page].place = Find(layer.page);
  }
}

void Pages::Vacate() {
  if (fetch.IsUnderWay() && fetch.Array() > 0) TakeFetched();
  for (Array& array : arrays) Empty(array);
  for (size_t added = 1; added < arrays.size(); ++added) arrays[added].texture.Delete();
  arrays.resize(1);
  sceneLayers = 0;
  hasGrown = false;
}

void Pages::Release() {
  Vacate();
  if (fetch.IsUnderWay()) TakeFetched();
  arrays[0].texture.Delete();
}

}  // namespace engine
