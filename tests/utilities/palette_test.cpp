/*
 * Checks that palette codes work as colours in templates and that a reload reaches graphics
 * already on screen.
 */
#include <gtest/gtest.h>

#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Engine/Platform/Files.h"
#include "Engine/Ui/Image.h"
#include "Utilities/Palette/ColorPalette.h"
#include "support/Frames.h"

namespace {

using engine::Color;

TEST(Palette, ItsCodesAreColoursInTemplates) {
  const auto card = engine::Template::FromText("card", R"({"Image": {"color": "tomato@0.5"}})");
  ASSERT_TRUE(ColorPalette::ContainsCode("tomato"));
  EXPECT_EQ(card->Get<engine::Image>()->GetColor(), ColorPalette::GetColor("tomato").WithAlpha(0.5f));
  // An unknown code gives a glaring magenta, so that it is noticed.
  EXPECT_EQ(ColorPalette::GetColor("no such code"), (Color{1, 0, 1, 1}));
}

TEST(Palette, AReloadRecoloursGraphicsLateInTheFrameByTheFirstEntryOfTheirCode) {
  const auto card = engine::Template::FromText("card", R"({"Image": {}, "ColorPaletteComp": {"colorCode": "tomato"}})");
  const auto* image = card->Instantiate(engine::World::Root()).Get<engine::Image>();
  EXPECT_EQ(image->GetColor(), ColorPalette::GetColor("tomato"));

  const engine::files::TemporaryFolder edited;
  // The same code twice, green before blue, shows which entry counts. The folder is added as a
  // further root and takes precedence over the palette loaded before.
  engine::files::Replace(edited.Path() + "/text/colorpalette.json", R"([
    {"code": "tomato", "color": {"a": 1, "r": 0, "g": 1, "b": 0}},
    {"code": "tomato", "color": {"a": 1, "r": 0, "g": 0, "b": 1}}])");
  engine::Resources::AddRoot(edited.Path());
  ColorPalette::Reload();
  StepFrames();
  EXPECT_EQ(image->GetColor(), (Color{0, 1, 0, 1}));

  // The palette is shared by the whole program, so it is loaded again without the edited folder
  // for the tests that follow.
  engine::Resources::RemoveRoot(edited.Path());
  ColorPalette::Reload();
}

}  // namespace
