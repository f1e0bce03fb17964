/*
 * Loads fonts by name, finds the glyph for a character and keeps the glyph pictures that were
 * drawn. Load and FromBytes share one table, which owns the fonts, so the pointers they return
 * outlast its growth. Find falls back from the font's own face to the font without its variant and
 * then to the system's face. Glyph::Picture draws at one of a few sizes and keeps the result on
 * the glyph.
 */
#include "Engine/Ui/Font.h"

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/NameMap.h"
#include "Engine/Ui/Typeface.h"

namespace engine {
namespace {

// Few sizes, so that texts that shrink to fit share their glyphs with all the others.
constexpr int kPictureSizes[] = {24, 30, 36, 44, 52, 64, 88, 128, 176};
constexpr float kWidestRim = 0.5f;
constexpr const char* kSystemFont = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";

const Font* chosenDefault = nullptr;

NameMap<std::unique_ptr<Font>>& Fonts() {
  static NameMap<std::unique_ptr<Font>> fonts;
  return fonts;
}

Typeface* SystemTypeface() {
  static const std::shared_ptr<Typeface> typeface = Typeface::FromFile(kSystemFont);
  return typeface.get();
}

std::shared_ptr<Typeface> ReadTypeface(const std::string& path) {
  std::optional<std::string> bytes = Resources::Read(path);
  std::shared_ptr<Typeface> typeface = bytes ? Typeface::FromBytes(std::move(*bytes)) : nullptr;
  if (!typeface) LogError(path, ": no font can be read from this file");
  return typeface;
}

std::string FileOfWeight(std::string_view family, int weight) {
  // Without a dot, find returns npos, which substr would reject with an exception.
  // "fonts/ui.round" at 700 becomes "fonts/ui-700.round.ttf", and "fonts/ui" becomes
  // "fonts/ui-700.ttf".
  const size_t variant = std::min(family.find('.'), family.size());
  return Concat(family.substr(0, variant), "-", weight, family.substr(variant), ".ttf");
}

int PictureSizeFor(float pixels) {
  for (const int size : kPictureSizes) {
    // A picture may be stretched by about 5 percent: 25 pixels still take size 24, 26 take 30.
    // Beyond the largest size, that one is used.
    if (size >= pixels * 0.95f) return size;
  }
  return *std::rbegin(kPictureSizes);
}

}  // namespace

float Glyph::KerningBefore(const Glyph& next) const {
  // Kerning pairs belong to one face, so glyphs from different faces get none.
  return kernedAs && next.kernedAs && face == next.face ? face->Kerning(kernedAs, next.kernedAs) : 0;
}

GlyphPicture Glyph::Picture(float pixelsPerEm, float rim) const {
  if (!face) return {};
  const int pixels = PictureSizeFor(pixelsPerEm);
  // Rounded to whole steps, so rims that hardly differ share a picture.
  const int rimSteps = static_cast<int>(std::min(rim, kWidestRim) * pixels * Typeface::kRimStepsPerPixel + 0.5f);
  for (const Drawn& known : drawn) {
    if (known.pixels == pixels && known.rimSteps == rimSteps) return known.picture;
  }
  return drawn.emplace_back(Drawn{pixels, rimSteps, face->Draw(*this, pixels, rimSteps)}).picture;
}

const Font* Font::Load(std::string_view path) {
  // A font that failed to load is kept as null, so its files are not read again.
  if (const auto known = Fonts().find(path); known != Fonts().end()) return known->second.get();

  auto font = std::make_unique<Font>();
  font->name = path;
  const bool isOneFile = path.ends_with(".ttf");
  font->weights[0] = ReadTypeface(isOneFile ? font->name : FileOfWeight(path, 700));
  font->weights[1] = isOneFile || !font->weights[0] ? font->weights[0] : ReadTypeface(FileOfWeight(path, 900));
  // Both weights are needed; a family with just one of them counts as failed.
  if (!font->weights[1]) font.reset();
  const size_t variant = path.find('.');
  // The shorter name ends before the first dot, so this goes just one level deeper. It comes
  // before the table is written to, because it adds an entry of its own.
  if (font && !isOneFile && variant != path.npos) font->whole = Load(path.substr(0, variant));
  return (Fonts()[std::string(path)] = std::move(font)).get();
}

const Font* Font::FromBytes(std::string name, std::string bytes) {
  std::unique_ptr<Font>& font = Fonts()[name];
  // The first font under a name stays, and later bytes for it are ignored. A null entry is tried
  // again.
  if (font) return font.get();
  const std::shared_ptr<Typeface> typeface = Typeface::FromBytes(std::move(bytes));
  if (!typeface) return nullptr;
  font = std::make_unique<Font>();
  font->name = std::move(name);
  font->weights[0] = font->weights[1] = typeface;
  return font.get();
}

const Font& Font::Default() {
  static const Font systemOnly;
  if (!chosenDefault) chosenDefault = Load("fonts/ui");
  // A font without faces of its own, so Find goes straight to the system's face.
  if (!chosenDefault) chosenDefault = &systemOnly;
  return *chosenDefault;
}

void Font::SetDefault(const Font* font) { chosenDefault = font; }

const Glyph& Font::Find(char32_t character, bool bold) const {
  Typeface* own = weights[bold].get();
  if (const Glyph* glyph = own ? own->Find(character) : nullptr) return *glyph;
  // The other font finishes the search, including the system's face and the glyph for a missing
  // character.
  if (whole) return whole->Find(character, bold);
  if (const Glyph* glyph = SystemTypeface() ? SystemTypeface()->Find(character) : nullptr) return *glyph;
  static const Glyph blank(nullptr, 0, 0.5f);
  return own ? own->Missing() : blank;
}

// Taken from the first weight for bold text too, so both share one baseline.
float Font::BaselineDrop() const { return weights[0] ? weights[0]->BaselineDrop() : 0.36f; }

}  // namespace engine
