/*
 * Plays taps, drags, keys and typed text against toggles, sliders, text fields and scroll views,
 * and checks both what they report and where their parts end up. Each test shows a small interface
 * written as text, sends input through the helpers, and lets frames pass so that the controls can
 * react. Listeners collect reported values in order, so a doubled or lost notification shows up as
 * a wrong list.
 */
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Engine/Ui/TextField.h"
#include "support/Interface.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class Controls : public InterfaceTest {
 protected:
  void Type(std::string_view text) {
    Input::TypeText(text);
    StepFrames();
  }
  // Key down and key up both arrive before the next frame, so a control must not rely on seeing
  // the key held.
  void Hit(Key key) {
    Input::SetKey(key, true);
    Input::SetKey(key, false);
    StepFrames();
  }
  // The settings are spliced in behind a comma and must be key-value pairs. The tap in the middle
  // of the field starts the editing, so callers can type at once.
  TextField& EditField(std::string_view settings) {
    Show(Concat(R"("/field": {"at": [0, 0, 100, 40], "TouchArea": {}, "TextField": {"label": "label", )", settings,
                R"(}, "/label": {"Text": {"wrap": false, "smallest": 1}}})"));
    Tap({50, 20});
    return The<TextField>("field");
  }
  ScrollView& ShowScrollView(int contentHeight) {
    Show(Concat(R"("/view": {"at": [0, 0, 200, 300], "TouchArea": {}, "ScrollView": {"content": "content"},
                   "/content": {"top": 0, "height": )",
                contentHeight, "}}"));
    return The<ScrollView>("view");
  }
  // Zero at the top of the list and negative once it has been scrolled down; needs ShowScrollView
  // first.
  float ContentTop() const { return PlaceOf("content")[1]; }
};

}  // namespace

TEST_F(Controls, AToggleTellsEachChangeOnceWhoeverMadeIt) {
  Show(R"("/toggle": {"at": [0, 0, 80, 44], "TouchArea": {}, "Toggle": {"whenOn": "on"}, "/on": {}})");
  Toggle& toggle = The<Toggle>("toggle");
  std::vector<bool> told;
  toggle.onValueChanged.Add([&](bool on) {
    told.push_back(on);
    // Setting the value just reported must not report again, or this listener would call itself
    // without end.
    toggle.SetOn(on);
  });
  Tap({40, 20});
  EXPECT_TRUE(At("on").IsActive());
  toggle.SetOn(false);
  toggle.SetInteractable(false);
  Tap({40, 20});
  EXPECT_THAT(told, ElementsAre(true, false));
}

TEST_F(Controls, ASliderFollowsTheFingerInWholeStepsWithinItsBounds) {
  Show(R"("/slider": {"at": [100, 0, 200, 40], "TouchArea": {}, "/knob": {"size": 20},
                      "Slider": {"minValue": 10, "maxValue": 20, "wholeNumbers": true, "knob": "knob"}})");
  Slider& slider = The<Slider>("slider");
  std::vector<float> told;
  slider.onValueChanged.Add([&](float value) { told.push_back(value); });
  // 63 of 200 units along is 10 + 0.315 * 10 = 13.15, rounded to 13. The knob's centre then sits
  // at 100 + 0.3 * 200 = 160 and its left edge at 150.
  Press({163, 20});
  EXPECT_EQ(PlaceOf("knob")[0], 150);
  // Far outside the slider the held finger still counts, and the value stops at 20.
  MoveTo({900, 300});
  Release();
  // The new upper bound pulls 20 down to 5, which is reported; the NaN after it changes and
  // reports nothing.
  slider.SetBounds(0, 5);
  slider.SetValue(NAN);
  EXPECT_THAT(told, ElementsAre(13, 20, 5));
}

TEST_F(Controls, AFieldEditsCharactersNotBytesAndKeepsTheBackKeyToItself) {
  TextField& field = EditField(R"("characterLimit": 4)");
  std::string ended;
  field.onEndEdit.Add([&](const std::string& text) { ended = text; });
  // The line break is dropped and does not count towards the limit of four, so only the last
  // syllable is refused.
  Type("김밥\n나라요");
  EXPECT_EQ(field.GetText(), "김밥나라");
  // The caret moves before the last syllable, so Backspace removes the third one, all three of its
  // UTF-8 bytes.
  Hit(Key::Left);
  Hit(Key::Backspace);
  // Text still being composed shows in the label at the caret but is not yet part of GetText;
  // leaving the field below takes it in.
  Input::Compose("하");
  StepFrames();
  EXPECT_EQ(field.GetText(), "김밥라");
  EXPECT_EQ(The<Text>("label").GetText(), "김밥하라");

  Tap({500, 500});
  EXPECT_EQ(ended, "김밥하라");

  Tap({50, 20});
  Hit(Key::Escape);
  // Escape ends the editing, and the field uses it up so that nothing else sees a back key.
  EXPECT_FALSE(field.IsEditing() || Input::BackWentDown());
}

TEST_F(Controls, AFieldTakesOnlyWhatItAcceptsAndShowsTagsAsTyped) {
  // Numbers keep a minus only in front, and a decimal keeps its first point only. Line drops just
  // the break, while Lines takes everything.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"Integer", "-1253"}, {"Decimal", "-12.53"}, {"Line", "-1<b>2.5.-3"}, {"Lines", "-1<b>2.5.\n-3"}};
  for (const auto& [kind, shown] : cases) {
    EditField(Concat("\"accepts\": \"", kind, "\""));
    Type("-1<b>2.5.\n-3");
    EXPECT_EQ(The<Text>("label").PlainText(), shown);
  }
}

TEST_F(Controls, AListFollowsTheFingerGlidesOnAndIsStoppedByATouch) {
  ShowScrollView(3000);
  Drag({100, 250}, {100, 150});
  StepSeconds(1);
  EXPECT_NEAR(ContentTop(), -100, 1);

  Press({100, 250});
  // Five quick moves of 20 carry the list from -100 to -200. Being beyond -250 five frames after
  // the release therefore proves that it glides.
  for (int y = 230; y >= 150; y -= 20) MoveTo({100, y});
  Release();
  StepFrames(5);
  Press({100, 100});
  const float stoppedAt = ContentTop();
  EXPECT_LT(stoppedAt, -250);
  StepSeconds(1);
  EXPECT_EQ(ContentTop(), stoppedAt);
}

TEST_F(Controls, OfTwoFingersOnAListTheLaterOneHasIt) {
  ShowScrollView(1000);
  Press({100, 250});
  MoveTo({100, 200});
  // Input itself counts y from the bottom of the 720 high screen, unlike Press: 600 here is 120
  // from the top, inside the view.
  Input::PressPointer({150, 600}, 1);
  Input::MovePointer({150, 640}, 1);
  MoveTo({100, 210});
  // 50 from the first finger and 40 from the second; the first one's later move back by 10 is
  // ignored.
  EXPECT_NEAR(ContentTop(), -90, 0.5);

  Release();
  Input::MovePointer({150, 660}, 1);
  StepFrames();
  EXPECT_NEAR(ContentTop(), -110, 0.5);
}

TEST_F(Controls, AListGivesWayAtItsEndsAndSpringsBack) {
  // One list is shorter than the view of 300 and one is longer; both must give at the top and
  // return.
  for (const int height : {100, 1000}) {
    ScrollView& view = ShowScrollView(height);
    Press({100, 50});
    MoveTo({100, 650});
    EXPECT_THAT(ContentTop(), testing::AllOf(testing::Gt(20), testing::Lt(100)));
    Release();
    StepSeconds(2);
    EXPECT_EQ(ContentTop(), 0);
    EXPECT_EQ(view.NormalizedPosition().y, 1);

    Input::MovePointer({100, 600});
    Input::Scroll({0, -50});
    StepSeconds(2);
    // The far end is 300 - 1000 = -700 for the long list, while the short one has nowhere to go
    // and stays at 0.
    EXPECT_EQ(ContentTop(), std::min(300 - height, 0));
  }
}

TEST_F(Controls, AStripInsideAListLeavesItTheDragsThatRunItsWay) {
  Show(R"("/view": {"at": [0, 0, 200, 300], "ScrollView": {"content": "content"}, "/content": {"top": 0, "height": 900,
            "/strip": {"top": 0, "height": 200, "TouchArea": {},
                       "ScrollView": {"content": "cells", "horizontal": true, "vertical": false},
                       "/cells": {"left": 0, "width": 900}}}})");
  // Mostly sideways, so the strip takes it and the 10 upwards are lost; the next drag is mostly
  // upwards and moves the outer list by 30, taking the cells along.
  Drag({150, 150}, {100, 140});
  Drag({150, 150}, {140, 120});
  EXPECT_NEAR(PlaceOf("cells")[0], -50, 1);
  EXPECT_NEAR(PlaceOf("cells")[1], -30, 1);
}
