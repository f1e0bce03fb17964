/*
 * Looks pictures up by name in the atlas and makes further ones at run time, both as sprites at
 * lasting addresses. The atlas is read on the first lookup that needs it and does not change
 * afterwards. Pictures made at run time go to the same `Pages`, but of these only the white one
 * can be found by name.
 */
#include "Engine/Draw/Sprite.h"

#include <deque>
#include <set>
#include <unordered_map>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Draw/AtlasIndex.h"
#include "Engine/Draw/Pages.h"

namespace engine {

namespace {

struct Atlas {
  Atlas() {
    const std::optional<std::string> text = Resources::Read(AtlasIndex::kFile);
    if (!text) LogError(AtlasIndex::kFile, " is missing: build the assets first");
    std::optional<AtlasIndex> index = text ? AtlasIndex::Parse(*text, AtlasIndex::kFile) : std::nullopt;
    if (!index) return;

    std::vector<int> pages;
    for (std::string& file : index->pages) pages.push_back(Pages::Get().AddFile(std::move(file)));
    sprites = std::move(index->sprites);
    byName.reserve(sprites.size());
    for (Sprite& sprite : sprites) {
      // The index counts pages within its own list, `Pages` gives out its own numbers: if those
      // are 3 and 4, a sprite on page 1 moves to 4.
      sprite.page = pages[sprite.page];
      // Keys and pointers lead into `sprites`, which must not grow or move from here on. Of two
      // sprites with one name the first is found.
      byName.emplace(sprite.name, &sprite);
    }
  }

  std::vector<Sprite> sprites;
  std::unordered_map<std::string_view, const Sprite*> byName;
};

const Atlas& TheAtlas() {
  static const Atlas atlas;
  return atlas;
}

Sprite* MakeSprite(int width, int height, std::span<const uint8_t> rgba, bool repeatEdge) {
  // A deque, since its elements stay where they are when more are added: the pointers handed out
  // must last.
  static std::deque<Sprite> made;
  const bool whole = width > 0 && height > 0 && rgba.size() == static_cast<size_t>(width) * height * 4;
  const auto spot = whole ? Pages::Get().Store(width, height, rgba, repeatEdge) : std::nullopt;
  if (!spot) return nullptr;

  Sprite& sprite = made.emplace_back();
  sprite.size = Vec2(width, height);
  sprite.drawn = {0, 0, sprite.size.x, sprite.size.y};
  sprite.page = spot->page;
  PlaceOnPage(sprite, {static_cast<float>(spot->x), static_cast<float>(spot->y), sprite.size.x, sprite.size.y});
  return &sprite;
}

}  // namespace

const Sprite* Sprite::Find(std::string_view name) {
  if (name == "white") return &White();
  const Atlas& atlas = TheAtlas();
  const auto found = atlas.byName.find(name);
  return found == atlas.byName.end() ? nullptr : found->second;
}

bool Sprite::AnyStartsWith(std::string_view prefix) {
  for (const Sprite& sprite : TheAtlas().sprites) {
    if (sprite.name.starts_with(prefix)) return true;
  }
  return false;
}

const Sprite* Sprite::Load(std::string_view name) {
  static std::set<std::string, std::less<>> missed;
  const Sprite* sprite = Find(name);
  if (!sprite && !missed.contains(name)) LogWarning("No picture \"", *missed.emplace(name).first, "\"");
  return sprite;
}

const Sprite& Sprite::White() {
  static const Sprite& white = []() -> const Sprite& {
    Sprite& sprite = *MakeSprite(4, 4, std::vector<uint8_t>(4 * 4 * 4, 255), true);
    sprite.name = "white";
    // Both corners become the centre of the 4 x 4 block, so stretching the picture cannot sample
    // beyond the white.
    sprite.uvLow = sprite.uvHigh = (sprite.uvLow + sprite.uvHigh) / 2.0f;
    return sprite;
  }();
  return white;
}

const Sprite* Sprite::Make(int width, int height, std::span<const uint8_t> premultipliedRgba) {
  return MakeSprite(width, height, premultipliedRgba, true);
}

const Sprite* Sprite::MakeFromCoverage(int width, int height, std::span<const uint8_t> coverage) {
  std::vector<uint8_t> rgba(coverage.size() * 4);
  // A coverage of 128 becomes 128 in all four channels: white at about half alpha, already
  // premultiplied.
  for (size_t i = 0; i < rgba.size(); ++i) rgba[i] = coverage[i / 4];
  return MakeSprite(width, height, rgba, false);
}

}  // namespace engine
