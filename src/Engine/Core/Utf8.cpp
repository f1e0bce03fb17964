/*
 * Reads and writes UTF-8 one character at a time. Next and Append do the work; the other functions
 * walk the text with them, so a position costs time in proportion to the bytes before it.
 */
#include "Engine/Core/Utf8.h"

namespace engine::Utf8 {
namespace {

size_t Skip(std::string_view text, size_t offset, size_t characters) {
  for (; characters > 0 && offset < text.size(); --characters) Next(text, offset);
  return offset;
}

bool IsCharacter(char32_t code) { return code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF); }

}  // namespace

char32_t Next(std::string_view text, size_t& offset) {
  const auto lead = static_cast<unsigned char>(text[offset++]);
  if (lead < 0x80) return lead;
  // The bytes that must follow this lead. Continuation bytes (0x80 to 0xBF) and 0xF8 upwards
  // cannot lead, so they get 0 and read as broken.
  const size_t more = lead >= 0xF8 ? 0 : lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : lead >= 0xC0 ? 1 : 0;
  if (more == 0 || offset + more > text.size()) return kReplacement;

  char32_t code = lead & (0x3F >> more);
  for (size_t i = 0; i < more; ++i) {
    const auto byte = static_cast<unsigned char>(text[offset + i]);
    if ((byte & 0xC0) != 0x80) return kReplacement;
    code = code << 6 | (byte & 0x3F);
  }
  constexpr char32_t kLowest[] = {0, 0x80, 0x800, 0x10000};
  // Refuses characters written longer than needed, such as C0 80 for 0, and surrogates. The offset
  // then stands just behind the lead, so the next call tries the following byte.
  if (code < kLowest[more] || !IsCharacter(code)) return kReplacement;
  offset += more;
  return code;
}

void Append(std::string& text, char32_t character) {
  if (!IsCharacter(character)) character = kReplacement;
  const int more = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  constexpr unsigned kLead[] = {0, 0xC0, 0xE0, 0xF0};
  // The lead byte takes the highest bits, and each further byte takes six: 0x20AC has two further
  // bytes and becomes E2 82 AC.
  text += static_cast<char>(kLead[more] | character >> 6 * more);
  for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

size_t Length(std::string_view text) {
  size_t count = 0;
  for (size_t offset = 0; offset < text.size(); ++count) Next(text, offset);
  return count;
}

std::string_view Substring(std::string_view text, size_t first, size_t count) {
  const size_t begin = Skip(text, 0, first);
  return text.substr(begin, Skip(text, begin, count) - begin);
}

std::u32string Decode(std::string_view text) {
  std::u32string characters;
  for (size_t offset = 0; offset < text.size();) characters += Next(text, offset);
  return characters;
}

std::string Encode(std::u32string_view characters) {
  std::string text;
  for (const char32_t character : characters) Append(text, character);
  return text;
}

}  // namespace engine::Utf8
