/*
 * Shows one screen of labels and touch areas, each with a trait that makes it easy or hard to use,
 * and checks which of them draw a complaint. Look takes in the screen and Complaints turns that
 * into lines that start with a path. The test cuts each line down to the last part of its path and
 * compares the names in any order.
 */
#include "Engine/Play/Legibility.h"

#include <gmock/gmock.h>

#include "support/Interface.h"

namespace engine {
namespace {

using testing::HasSubstr;

TEST_F(InterfaceTest, SaysWhatWeakEyesAndLargeThumbsCannotUse) {
  // Neighbours differ in the trait that counts. Size 20 passes where 17 fails, and the grey of the
  // large text passes at size 32. The widened area gains 12 above and below, so 50 becomes 74,
  // while the narrow one stays at 50. The squeezed area spans 320 to 392 but is covered from 370
  // on, which leaves 50 of its 72. Small print, hidden text and clear text draw no complaint.
  Show(R"("ColorArea": {},
          "/fine": {"at": [20, 20, 600, 40], "Text": {"text": "Dinner", "size": 20, "color": "#555555"}},
          "/small": {"at": [20, 60, 600, 40], "Text": {"text": "Dinner", "size": 17, "color": "black"}},
          "/shrunk": {"at": [20, 100, 90, 20], "Text": {"text": "Dinner at eight", "size": 22, "color": "black"}},
          "/pale": {"at": [20, 140, 600, 40], "Text": {"text": "Dinner", "color": "#999999"}},
          "/large": {"at": [20, 180, 600, 50], "Text": {"text": "Dinner", "size": 32, "color": "#8A8A8A"}},
          "/faded": {"at": [20, 230, 600, 40], "CanvasGroup": {"alpha": 0.4},
            "/words": {"Text": {"text": "Dinner", "color": "black"}}},
          "/veiled": {"at": [20, 270, 600, 40], "Text": {"text": "Dinner", "color": "black"},
            "/veil": {"ColorArea": {"color": "white@0.6"}}},
          "/aside": {"at": [20, 310, 600, 40], "SmallPrint": {}, "Text": {"text": "v1.0", "size": 9, "color": "#999999"}},
          "/hidden": {"at": [20, 350, 600, 40], "Text": {"text": "Dinner", "size": 9},
            "/lid": {"ColorArea": {}}},
          "/clear": {"at": [-40, 390, 600, 40], "Text": {"text": "Dinner", "color": "clear"}},
          "/thumb": {"at": [700, 20, 72, 72], "TouchArea": {}, "Toggle": {}},
          "/narrow": {"at": [700, 120, 200, 50], "TouchArea": {}, "Toggle": {}},
          "/widened": {"at": [700, 220, 200, 50], "TouchArea": {"touchMargin": [0, 12]}, "Toggle": {}},
          "/squeezed": {"at": [700, 320, 72, 72], "TouchArea": {}, "Toggle": {}},
          "/above": {"at": [700, 370, 200, 200], "TouchArea": {}})");
  std::vector<std::string> found;
  // The path ends at the first colon or space, whichever comes first.
  for (const std::string& complaint : legibility::Complaints(legibility::Look()))
    found.push_back(complaint.substr(0, complaint.find_first_of(": ")));
  for (std::string& path : found) path = path.substr(path.rfind('/') + 1);
  EXPECT_THAT(found, testing::UnorderedElementsAre("small", "shrunk", "pale", "words", "veiled", "narrow", "squeezed"));
}

}  // namespace
}  // namespace engine
