/*
 * Reads insets and alignments from the short forms that files may use.
 */
#include "Engine/Ui/Measures.h"

#include "Engine/Describe/JsonBinding.h"

namespace engine {

void Insets::ReadJson(const Json& json, JsonReader& reader) {
  // [8, 4] becomes left 8, top 4, right 8, bottom 4.
  if (json.Items().size() == 2) {
    Vec2 both{};
    engine::ReadJson(both, json, reader);
    *this = {both.x, both.y, both.x, both.y};
    return;
  }
  Vec4 each{};
  engine::ReadJson(each, json, reader);
  *this = {each.x, each.y, each.z, each.w};
}

void Alignment::ReadJson(const Json& json, JsonReader& reader) {
  share = {0.5f, 0.5f};
  std::string_view rest = json.Text();
  // Takes one word and its space each turn. An empty text still gets one turn, and is reported.
  do {
    const std::string_view word = rest.substr(0, rest.find(' '));
    rest.remove_prefix(std::min(word.size() + 1, rest.size()));
    if (word == "left" || word == "right") {
      // True becomes 1, the right edge; false 0, the left.
      share.x = word == "right";
    } else if (word == "top" || word == "bottom") {
      share.y = word == "top";
    } else if (word != "center") {
      return reader.Problem(json, "expected the words left, right, top, bottom or center");
    }
  } while (!rest.empty());
}

}  // namespace engine
