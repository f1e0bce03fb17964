#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A line with the tags <b>, <i>, <size=…> and <color=…>, split into runs of visible text, so that a printer can reveal
// it a character at a time without cutting a tag in half. A colour may be a palette code. A line whose tags do not
// match is shown as it is written.
class TaggedString {
 public:
  // Visible text, and the tags that are open over it (their inner texts, innermost first).
  struct TaggedStringElement {
    std::string str;
    std::vector<std::string> tags;

    std::string ToString() const { return Substring(0); }
    std::string Substring(size_t startIndex, size_t length = std::string::npos) const;
  };

  static const TaggedString Empty;
  static bool IsNullOrEmpty(const TaggedString* taggedString) { return !taggedString || taggedString == &Empty; }

  TaggedString() = default;
  explicit TaggedString(std::string_view inputStr) { SetText(inputStr); }

  // Costs nothing when the text is the same as before.
  void SetText(std::string_view inputStr);

  const std::string& RawString() const { return visible; }
  const std::string& ToRawString() const { return visible; }
  int RawStringLength() const { return visibleLength; }
  const std::string& ToString() const;
  // By visible characters, with every tag opened and closed. Throws std::out_of_range beyond the text.
  std::string Substring(int startIndex, int length) const;

  const std::vector<TaggedStringElement>& elems() const { return runs; }

 private:
  std::string input;
  std::vector<TaggedStringElement> runs;
  std::string visible;
  int visibleLength = 0;
  mutable std::optional<std::string> tagged;
};

namespace TaggedStringBuilder {

// None when a close tag does not match or a tag is left open.
std::optional<std::vector<TaggedString::TaggedStringElement>> Build(std::string_view rawString);
// The inner text of the tag that starts at byte `charFrom`, if one does.
std::optional<std::string_view> ParseOpenTag(std::string_view rawString, size_t charFrom);
std::optional<std::string_view> ParseCloseTag(std::string_view rawString, size_t charFrom);
std::string_view GetCloseTag(std::string_view tagStr);
bool IsAssignmentTag(std::string_view openTag);

}  // namespace TaggedStringBuilder
