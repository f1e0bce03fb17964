#pragma once

#include <array>
#include <memory>
#include <string>
#include <unordered_map>

#include "Engine/Ui/Font.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

// One font file, and all that calls FreeType and HarfBuzz. Only Font and Glyph use it.
class Typeface {
 public:
  static constexpr int kRimStepsPerPixel = 2;

  // None when the bytes are no font.
  static std::shared_ptr<Typeface> FromBytes(std::string bytes);
  static std::shared_ptr<Typeface> FromFile(const char* path);
  ~Typeface();

  // None when the file lacks the character.
  const Glyph* Find(char32_t character);
  const Glyph& Missing() const { return *missing; }
  float BaselineDrop() const { return baselineDrop; }
  float Kerning(char32_t left, char32_t right);
  GlyphPicture Draw(const Glyph& glyph, int pixels, int rimSteps);

 private:
  bool Adopt(FT_FaceRec_* opened);
  std::unique_ptr<Glyph> Measure(unsigned index);

  std::string bytes;
  FT_FaceRec_* face = nullptr;
  hb_font_t* shaper = nullptr;
  float baselineDrop = 0;
  std::unique_ptr<Glyph> missing;
  std::array<const Glyph*, 128> ascii{};
  std::unordered_map<char32_t, std::unique_ptr<Glyph>> glyphs;
  std::unordered_map<uint32_t, float> pairs;
};

}  // namespace engine
