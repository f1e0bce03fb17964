/*
 * Scans a script once, byte by byte, copying what is neither comment nor line break into the
 * current piece until a semicolon closes it. Separately, SplitArguments eats an argument list from
 * the front, one entry per round.
 */
#include "Utilities/Script/ScriptSource.h"

#include <algorithm>
#include <utility>

#include "Utilities/Text/Strings.h"

using Extensions_String::Trim;

std::vector<ScriptSource::Piece> ScriptSource::CutStatements(std::string_view script) {
  std::vector<Piece> pieces;
  Piece piece{};
  int line = 1, column = 0;
  const size_t lastLineFeed = script.rfind('\n');

  for (size_t at = 0; at < script.size(); ++at) {
    // Only a line feed makes two slashes a comment.
    if (script.substr(at, 2) == "//" && lastLineFeed != std::string_view::npos && at < lastLineFeed) {
      // Lands on the line feed itself, so that the code below still counts the line.
      at = script.find('\n', at);
    }
    const char character = script[at];
    if (character == '\r') continue;
    if (character == '\n') {
      ++line;
      column = 0;
      continue;
    }

    // In UTF-8 the later bytes of a character have the form 10xxxxxx, so é takes two bytes but one
    // column.
    const bool continuesCharacter = (character & 0xC0) == 0x80;
    if (!continuesCharacter) ++column;
    if (piece.line == 0 && character != ' ' && character != '\t') {
      piece.line = line;
      piece.column = column;
    }
    if (character == ';') {
      pieces.push_back(std::exchange(piece, {}));
    } else {
      piece.text += character;
    }
  }
  return pieces;
}

std::vector<std::string> ScriptSource::SplitArguments(std::string_view text) {
  std::vector<std::string> arguments;
  for (text = Trim(text); !text.empty(); text = Trim(text)) {
    const bool quoted = text.starts_with('"');
    if (quoted) text.remove_prefix(1);
    const std::string_view argument = text.substr(0, text.find(quoted ? '"' : ','));
    // In "a, b", 3 the comma left behind the closing quote reads as an empty argument and is
    // dropped, then comes 3. A quoted empty text is kept.
    if (quoted || !argument.empty()) arguments.emplace_back(Trim(argument));
    text.remove_prefix(std::min(argument.size() + 1, text.size()));
  }
  return arguments;
}
