/*
 * Collects the quoted texts of a source file and two data files and asks whether a name is
 * mentioned, also when it is pieced together: "banner_" and "snow" make banner_snow. Text in a
 * comment does not count.
 */
#include "Engine/Assets/Mentions.h"

#include <gtest/gtest.h>

TEST(Mentions, TellWhatIsNamed) {
  engine::Mentions mentions;
  mentions.Add("src/Banner.cpp", "Load(\"ui/banner_\" + style);  // not \"old_sign\"\nPlay(\"title\");");
  mentions.Add("assets/text/food.json", "{\"list\": [\n{\"name\": \"food_012\", \"style\": \"snow\"}]}");
  mentions.Add("assets/effects/kitchen.json",
               "{\"effects\": {\n  \"cook_chop\": {\"use\": \"cook_stir\", \"on\": \"warning\"}}}");

  const struct {
    std::string_view name;
    int declarations;
    bool isNamed;
  } cases[] = {{"cook_stir", 0, true},         {"banner_snow", 0, true}, {"food_012_warning", 0, true},
               {"food_012_thunder", 0, false}, {"old_sign", 0, false},   {"cook_chop", 1, false}};
  // cook_chop occurs once, as its own declaration, which does not count as a mention.
  for (const auto& [name, declarations, isNamed] : cases) EXPECT_EQ(mentions.Name(name, declarations), isNamed) << name;
  EXPECT_TRUE(mentions.Quote("title"));
}
