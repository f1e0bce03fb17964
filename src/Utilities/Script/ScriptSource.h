#pragma once

#include <string>
#include <string_view>
#include <vector>

// The first pass over a script, which knows nothing of hosts or values: it cuts the text into statements, and a call
// into its name and arguments.
namespace ScriptSource {

struct Piece {
  std::string text;  // Without comments, line breaks and its ';'; not trimmed.
  int line, column;  // Of its first visible character, from 1; columns count characters.
};

// What follows the last ';' is dropped.
std::vector<Piece> CutStatements(std::string_view script);

// Trimmed, without their quotes. The comma inside Vector2(x, y) still separates.
std::vector<std::string> SplitArguments(std::string_view text);

}  // namespace ScriptSource
