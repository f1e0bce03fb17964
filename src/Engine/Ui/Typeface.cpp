/*
 * Opens a font with FreeType, from bytes or from a path, and hands out its glyphs measured in ems,
 * so that one Glyph serves every size. Find makes a glyph on first request and keeps it; Kerning
 * does the same for pairs, which it has HarfBuzz shape. Draw is where a pixel size comes in: it
 * renders the outline, with or without a rim, into a Coverage and makes a sprite of it. Only a
 * font opened from bytes gets a shaper, so one opened from a path marks no glyph for kerning.
 */
#include "Engine/Ui/Typeface.h"

#include <ft2build.h>
#include <hb.h>

#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "Engine/Draw/Sprite.h"

namespace engine {
namespace {

// Hangul and Chinese characters stand on a grid; only letters and signs before this one are kerned.
constexpr char32_t kFirstUnkerned = 0x1100;
// Clear pixels round a glyph, so that its edge fades out when it is drawn between pixels.
constexpr int kMargin = 2;

// Made on first use and shared by all typefaces; it is not released.
FT_Library Library() {
  static const FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

// Whole pixels from the glyph's origin, with `bottom` measured upward but the rows stored from the
// top down.
struct Coverage {
  int left = 0, bottom = 0, width = 0, height = 0;
  std::vector<uint8_t> pixels;
};

// Outline units are 1/64 pixel, so the low edges round down and the high ones up. An xMin of 70
// and an xMax of 700 give 1 and 11, and with the margins a width of 14 from -1.
Coverage CoverageFor(const FT_Outline& outline) {
  FT_BBox box;
  FT_Outline_Get_CBox(&outline, &box);
  Coverage coverage{.left = static_cast<int>(box.xMin >> 6) - kMargin,
                    .bottom = static_cast<int>(box.yMin >> 6) - kMargin};
  coverage.width = static_cast<int>((box.xMax + 63) >> 6) + kMargin - coverage.left;
  coverage.height = static_cast<int>((box.yMax + 63) >> 6) + kMargin - coverage.bottom;
  coverage.pixels.resize(static_cast<size_t>(coverage.width) * coverage.height);
  return coverage;
}

void AddOutline(Coverage& coverage, FT_Outline& outline) {
  FT_Raster_Params drawing{};
  // In direct mode FreeType hands over spans instead of filling a bitmap. The clip box keeps them
  // inside `pixels`, which the callback indexes without a check.
  drawing.flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT | FT_RASTER_FLAG_CLIP;
  drawing.clip_box = {coverage.left, coverage.bottom, coverage.left + coverage.width,
                      coverage.bottom + coverage.height};
  drawing.user = &coverage;
  drawing.gray_spans = [](int y, int count, const FT_Span* spans, void* user) {
    Coverage& target = *static_cast<Coverage*>(user);
    uint8_t* row = &target.pixels[static_cast<size_t>(target.height - 1 - (y - target.bottom)) * target.width];
    for (const FT_Span& span : std::span(spans, count)) {
      // The larger value wins, so a second outline can be laid over the first without darkening or
      // erasing it.
      for (uint8_t& pixel : std::span(row + (span.x - target.left), span.len)) pixel = std::max(pixel, span.coverage);
    }
  };
  FT_Outline_Render(Library(), &outline, &drawing);
}

// The band along the edges alone would leave the inside of a thick stem open, so the glyph is laid over it.
Coverage WithRim(FT_GlyphSlot slot, FT_Fixed radius) {
  FT_Glyph band = nullptr;
  if (FT_Get_Glyph(slot, &band)) return {};
  FT_Stroker stroker = nullptr;
  FT_Stroker_New(Library(), &stroker);
  FT_Stroker_Set(stroker, radius, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  // `true` lets the stroker free the glyph it was given and put the stroked one in its place, so
  // one FT_Done_Glyph is enough.
  FT_Glyph_Stroke(&band, stroker, true);
  FT_Stroker_Done(stroker);

  FT_Outline& outline = reinterpret_cast<FT_OutlineGlyph>(band)->outline;
  Coverage coverage = CoverageFor(outline);
  AddOutline(coverage, outline);
  AddOutline(coverage, slot->outline);
  FT_Done_Glyph(band);
  return coverage;
}

Coverage Plain(FT_GlyphSlot slot) {
  Coverage coverage = CoverageFor(slot->outline);
  AddOutline(coverage, slot->outline);
  return coverage;
}

}  // namespace

std::shared_ptr<Typeface> Typeface::FromBytes(std::string bytes) {
  auto typeface = std::make_shared<Typeface>();
  // Moved in before the font is opened: FreeType and HarfBuzz read from this buffer without
  // copying it, so it must stay unchanged as long as they live.
  const std::string& kept = typeface->bytes = std::move(bytes);
  FT_Face opened = nullptr;
  FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(kept.data()), kept.size(), 0, &opened);
  if (!typeface->Adopt(opened)) return nullptr;

  hb_blob_t* blob = hb_blob_create(kept.data(), kept.size(), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
  hb_face_t* tables = hb_face_create(blob, 0);
  typeface->shaper = hb_font_create(tables);
  // The shaper holds its own reference to the face, and the face to the blob, so these two can be
  // let go.
  hb_face_destroy(tables);
  hb_blob_destroy(blob);
  return typeface;
}

std::shared_ptr<Typeface> Typeface::FromFile(const char* path) {
  auto typeface = std::make_shared<Typeface>();
  FT_Face opened = nullptr;
  FT_New_Face(Library(), path, 0, &opened);
  return typeface->Adopt(opened) ? typeface : nullptr;
}

// The members go after this body, so `bytes` outlives the handles that read it.
Typeface::~Typeface() {
  hb_font_destroy(shaper);
  if (face) FT_Done_Face(face);
}

bool Typeface::Adopt(FT_Face opened) {
  // Kept before it is checked, so that the destructor also closes a face that is refused.
  face = opened;
  if (!face || !FT_IS_SCALABLE(face) || face->units_per_EM == 0) return false;
  // The descender is negative: 800 and -200 in an em of 1000 put the baseline 0.3 em below the
  // middle.
  baselineDrop = static_cast<float>(face->ascender + face->descender) / 2 / face->units_per_EM;
  missing = Measure(0);
  return true;
}

std::unique_ptr<Glyph> Typeface::Measure(unsigned index) {
  FT_Fixed advance = 0;
  // Unscaled, the advance comes in font units and does not depend on the pixel size Draw last set.
  FT_Get_Advance(face, index, FT_LOAD_NO_SCALE, &advance);
  return std::make_unique<Glyph>(this, index, static_cast<float>(advance) / face->units_per_EM);
}

const Glyph* Typeface::Find(char32_t character) {
  if (character < ascii.size() && ascii[character]) return ascii[character];
  // The empty entry stays when the font lacks the character, so the font is asked once.
  const auto [entry, isNew] = glyphs.try_emplace(character);
  if (!isNew) return entry->second.get();

  const unsigned index = FT_Get_Char_Index(face, character);
  if (index == 0) return nullptr;
  entry->second = Measure(index);
  // Digits keep their columns, so that a number that counts does not tremble.
  const bool isDigit = character >= '0' && character <= '9';
  if (shaper && !isDigit && (character < kFirstUnkerned || (character >= U'‘' && character <= U'”'))) {
    entry->second->kernedAs = character;
  }
  if (character < ascii.size()) ascii[character] = entry->second.get();
  return entry->second.get();
}

float Typeface::Kerning(char32_t left, char32_t right) {
  // The key has 16 bits for each character. Find marks none above U+201D for kerning, so the
  // marked ones fit.
  const auto [entry, isNew] = pairs.try_emplace(left << 16 | right, 0.f);
  if (!isNew) return entry->second;

  const uint32_t pair[] = {left, right};
  hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_add_utf32(buffer, pair, 2, 0, 2);
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(shaper, buffer, nullptr, 0);
  unsigned count = 0;
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
  // The kerning is what shaping adds to the left glyph's own advance: 0.60 em instead of 0.65
  // gives -0.05. A pair that merges into one glyph keeps 0. The left character must be one that
  // Find knows.
  if (count == 2) entry->second = static_cast<float>(positions[0].x_advance) / face->units_per_EM - Find(left)->advance;
  hb_buffer_destroy(buffer);
  return entry->second;
}

GlyphPicture Typeface::Draw(const Glyph& glyph, int pixels, int rimSteps) {
  if (FT_Set_Pixel_Sizes(face, 0, pixels)) return {};
  if (FT_Load_Glyph(face, glyph.index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
  // A blank has no points and so gets no sprite.
  if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || face->glyph->outline.n_points == 0) return {};

  // A step is half a pixel: 3 steps make a radius of 96, or 1.5 pixels.
  const Coverage coverage = rimSteps > 0 ? WithRim(face->glyph, rimSteps * 64 / kRimStepsPerPixel) : Plain(face->glyph);
  if (coverage.pixels.empty()) return {};
  const float em = 1.f / pixels;
  return {Sprite::MakeFromCoverage(coverage.width, coverage.height, coverage.pixels),
          {coverage.left * em, coverage.bottom * em, coverage.width * em, coverage.height * em}};
}

}  // namespace engine
