/*
 * Parses tagged text into runs and writes tagged text back from them. SetText has Build cut the
 * input wherever a tag opens or closes, then joins the runs into the visible text and measures it
 * in characters. Substring finds the runs that a range touches and lets each wrap its part in its
 * own tags, so a cut at any character leaves matched tags. ToString is the full range, built on
 * demand and kept until the text changes.
 */
#include "Utilities/Text/TaggedString.h"

#include <algorithm>
#include <stdexcept>

#include "Engine/Core/ColorText.h"
#include "Engine/Core/Utf8.h"
#include "Utilities/Palette/ColorPalette.h"

namespace Utf8 = engine::Utf8;
using Run = TaggedString::TaggedStringElement;

namespace {

// What stands between `opening` at `from` and the next '>'.
std::optional<std::string_view> InnerText(std::string_view text, size_t from, std::string_view opening) {
  text = text.substr(from);
  if (!text.starts_with(opening)) return {};
  const size_t end = text.find('>');
  if (end == std::string_view::npos) return {};
  // `end` counts from the '<', so the opening is taken off again: for "<b>" it is 2, which leaves
  // one character.
  return text.substr(opening.size(), end - opening.size());
}

std::string WithPaletteColor(const std::string& tag) {
  // Without a '=' this is npos + 1, which is 0, and `code` is then the whole tag.
  const size_t value = tag.find('=') + 1;
  const std::string_view code = std::string_view(tag).substr(value);
  if (!tag.starts_with("color") || !ColorPalette::ContainsCode(code)) return tag;
  return tag.substr(0, value) + engine::ToHex(ColorPalette::GetColor(code));
}

}  // namespace

bool TaggedStringBuilder::IsAssignmentTag(std::string_view openTag) { return std::ranges::count(openTag, '=') == 1; }

std::optional<std::string_view> TaggedStringBuilder::ParseOpenTag(std::string_view rawString, size_t charFrom) {
  const auto tag = InnerText(rawString, charFrom, "<");
  if (!tag || tag == "b" || tag == "i") return tag;
  // A size or colour needs exactly one '='; "<color>" alone is no tag and stays visible text.
  return (tag->starts_with("size") || tag->starts_with("color")) && IsAssignmentTag(*tag) ? tag : std::nullopt;
}

std::optional<std::string_view> TaggedStringBuilder::ParseCloseTag(std::string_view rawString, size_t charFrom) {
  const auto tag = InnerText(rawString, charFrom, "</");
  return tag == "b" || tag == "i" || tag == "size" || tag == "color" ? tag : std::nullopt;
}

std::string_view TaggedStringBuilder::GetCloseTag(std::string_view tagStr) {
  if (tagStr.starts_with("size")) return "</size>";
  if (tagStr.starts_with("color")) return "</color>";
  if (tagStr.starts_with("b")) return "</b>";
  return tagStr.starts_with("i") ? "</i>" : "";
}

std::optional<std::vector<Run>> TaggedStringBuilder::Build(std::string_view rawString) {
  std::vector<Run> runs;
  Run run;
  const auto endRun = [&] {
    // Tags with nothing between them leave no run. `tags` is kept, since the next run starts under
    // the same ones.
    if (!run.str.empty()) runs.push_back(run);
    run.str.clear();
  };

  for (size_t at = 0; at < rawString.size();) {
    if (const auto opened = ParseOpenTag(rawString, at)) {
      endRun();
      run.tags.emplace(run.tags.begin(), *opened);
      at += opened->size() + 2;
    } else if (const auto closed = ParseCloseTag(rawString, at)) {
      // A close tag must fit the innermost open one, so "<b><i>x</b>" fails. The prefix test lets
      // "color" close "color=red".
      if (run.tags.empty() || !run.tags.front().starts_with(*closed)) return {};
      // Before the erase, because the finished run still needs the tag that closes here.
      endRun();
      run.tags.erase(run.tags.begin());
      at += closed->size() + 3;
    } else {
      run.str += rawString[at++];
    }
  }
  if (!run.tags.empty()) return {};
  endRun();
  return runs;
}

std::string Run::Substring(size_t startIndex, size_t length) const {
  std::string text;
  for (const std::string& tag : tags) text += '<' + WithPaletteColor(tag) + '>';
  text += Utf8::Substring(str, startIndex, length);
  // Backwards, so that the tag opened last is closed first.
  for (auto tag = tags.rbegin(); tag != tags.rend(); ++tag) text += TaggedStringBuilder::GetCloseTag(*tag);
  return text;
}

const TaggedString TaggedString::Empty;

void TaggedString::SetText(std::string_view inputStr) {
  if (inputStr == input) return;
  input = inputStr;
  // If the tags do not match, the whole input becomes one run without tags.
  runs = TaggedStringBuilder::Build(input).value_or(std::vector<Run>{{.str = input}});
  visible.clear();
  for (const Run& run : runs) visible += run.str;
  visibleLength = static_cast<int>(Utf8::Length(visible));
  // The kept string belongs to the old text; ToString builds the new one when asked.
  tagged.reset();
}

const std::string& TaggedString::ToString() const {
  if (!tagged) tagged = Substring(0, visibleLength);
  return *tagged;
}

std::string TaggedString::Substring(int startIndex, int length) const {
  // Subtracting keeps a large start and length from overflowing as a sum. A length of 0 at the
  // very end is allowed.
  if (startIndex < 0 || length < 0 || length > visibleLength - startIndex) {
    throw std::out_of_range("the range lies outside the visible text");
  }
  std::string text;
  for (const Run& run : runs) {
    const int runLength = static_cast<int>(Utf8::Length(run.str));
    // `startIndex` becomes relative to the next run. With runs "ab" and "cd", Substring(1, 2)
    // takes "b" from the first, which leaves a length of 1, and then "c" from the second.
    if (startIndex >= runLength) {
      startIndex -= runLength;
      continue;
    }
    text += run.Substring(startIndex, length);
    length -= runLength - startIndex;
    if (length <= 0) break;
    startIndex = 0;
  }
  return text;
}
