/*
 * Reads the index text in one pass: a head line, then as many page lines as the head announces,
 * then one picture per line. Parse cuts the lines off the front of the text, ReadSprite cuts a
 * line into fields, and PlaceOnPage turns pixels into texture coordinates. The first fault ends
 * the reading, and nothing read so far is returned.
 */
#include "Engine/Draw/AtlasIndex.h"

#include <charconv>

#include "Engine/Core/Log.h"
#include "Engine/Draw/Pages.h"

namespace engine {

namespace {

std::string_view TakeUntil(std::string_view& text, char end) {
  const std::string_view taken = text.substr(0, text.find(end));
  // Drops the separator too; without one, everything was taken and the minimum keeps the cut
  // within the text.
  text.remove_prefix(std::min(text.size(), taken.size() + 1));
  return taken;
}

// True when the rest of the line is exactly these numbers.
template <class... Numbers>
bool ReadNumbers(std::string_view line, Numbers&... numbers) {
  const auto read = [&line](auto& number) {
    const std::string_view field = TakeUntil(line, '\t');
    const auto [end, error] = std::from_chars(field.data(), field.data() + field.size(), number);
    // The end must match so that "12x" fails, and from_chars accepts "inf" and "nan", which would
    // slip through the range checks later.
    return error == std::errc{} && end == field.data() + field.size() && std::isfinite(static_cast<float>(number));
  };
  return (read(numbers) && ...) && line.empty();
}

// What is wrong with the line, or nothing.
const char* ReadSprite(std::string_view line, int pageCount, Sprite& sprite) {
  sprite.name = TakeUntil(line, '\t');
  Rect pixels;
  Vec2 whole{}, pivot{};
  float bleed = 0;
  Borders& slice = sprite.slice;
  if (!ReadNumbers(line, sprite.page, pixels.x, pixels.y, pixels.width, pixels.height, whole.x, whole.y, pivot.x,
                   pivot.y, bleed, slice.left, slice.top, slice.right, slice.bottom)) {
    return "a picture is a name and 14 numbers";
  }
  if (sprite.page < 0 || sprite.page >= pageCount) return "there is no such page";
  if (pixels.x < 0 || pixels.y < 0 || pixels.XMax() > Pages::kSide || pixels.YMax() > Pages::kSide) {
    return "the picture lies outside its page";
  }
  // The bleed lies on both sides: 68 whole pixels with a bleed of 2 leave a size of 64.
  sprite.size = whole - 2 * bleed;
  if (sprite.size.x <= 0 || sprite.size.y <= 0 || pixels.width <= 0 || pixels.height <= 0) return "it has no size";

  sprite.drawn = {-bleed, -bleed, whole.x, whole.y};
  // The file counts the pivot down from the upper left of the whole, bleed included; here it
  // becomes a share of the size, counted upwards. With 68 whole and a bleed of 2, pivot (34, 66)
  // gives (0.5, 0).
  sprite.pivot = Vec2(pivot.x - bleed, whole.y - pivot.y - bleed) / sprite.size;
  PlaceOnPage(sprite, pixels);
  return nullptr;
}

}  // namespace

void PlaceOnPage(Sprite& sprite, const Rect& pixels) {
  // Pages count downwards, so the low corner takes the larger v, the picture's lower edge.
  sprite.uvLow = Vec2(pixels.x, pixels.YMax()) / float{Pages::kSide};
  sprite.uvHigh = Vec2(pixels.XMax(), pixels.y) / float{Pages::kSide};
}

std::optional<AtlasIndex> AtlasIndex::Parse(std::string_view text, std::string_view source) {
  int lineNumber = 1;
  const auto fail = [&](const auto&... what) {
    LogError(source, ":", lineNumber, ": ", what...);
    return std::nullopt;
  };
  // Asked now, because the loop below eats the text.
  const bool endsWhole = text.ends_with('\n');

  std::string_view head = TakeUntil(text, '\n');
  int side = 0, levels = 0, pageCount = 0;
  if (TakeUntil(head, '\t') != "pages" || !ReadNumbers(head, side, levels, pageCount)) {
    return fail("not an index of pictures");
  }
  if (side != Pages::kSide || levels != Pages::kLevels) {
    return fail("pages must be ", Pages::kSide, " pixels a side with ", Pages::kLevels, " levels");
  }

  AtlasIndex index;
  index.sprites.reserve(std::ranges::count(text, '\n'));
  while (!text.empty()) {
    ++lineNumber;
    const std::string_view line = TakeUntil(text, '\n');
    if (std::ssize(index.pages) < pageCount) {
      index.pages.emplace_back(line);
    } else if (const char* fault = ReadSprite(line, pageCount, index.sprites.emplace_back())) {
      return fail(fault);
    }
  }
  // A last line without its newline may have lost digits and still parse, 128 read as 12, so the
  // newline is required.
  if (!endsWhole || std::ssize(index.pages) < pageCount) return fail("the file is cut short");
  return index;
}

}  // namespace engine
