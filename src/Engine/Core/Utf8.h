#pragma once

#include <string>
#include <string_view>

// All texts are UTF-8; positions and lengths that a player could notice count characters.
namespace engine::Utf8 {

inline constexpr char32_t kReplacement = 0xFFFD;

// The character at byte `offset`, which moves past it. A broken sequence reads as one kReplacement per byte.
char32_t Next(std::string_view text, size_t& offset);
void Append(std::string& text, char32_t character);
size_t Length(std::string_view text);
// By characters; what lies beyond the end is left out.
std::string_view Substring(std::string_view text, size_t first, size_t count = std::string_view::npos);
std::u32string Decode(std::string_view text);
std::string Encode(std::u32string_view characters);

}  // namespace engine::Utf8
