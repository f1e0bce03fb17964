/*
 * Plays touches on buttons, tabs, a slider, a popup and a dropdown, and checks the clicks, sounds,
 * looks and drag events that follow. Show builds the interface from a description, Press, MoveTo
 * and Release guide the finger, and StepFrames or StepSeconds let time pass. Handlers and hooks
 * collect the results in the fixture's clicks, heard and sounds. These add up during a test, so
 * tests with several parts empty them in between where it matters.
 */
#include "Engine/Core/ColorText.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Dropdown.h"
#include "Engine/Ui/Text.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button_draggable.h"
#include "Utilities/Widgets/ui_button_holdable.h"
#include "Utilities/Widgets/ui_button_selectable.h"
#include "Utilities/Widgets/ui_delayedESC.h"
#include "support/Interface.h"
#include "support/LogCapture.h"

using testing::ElementsAre;

namespace {

constexpr Vec2 kInside{100, 30}, kStillInside{140, 30}, kOutside{600, 30};

class Buttons : public InterfaceTest {
 protected:
  // The old hooks are copied in the initialiser, before the body replaces one of them.
  Buttons() : hooksBefore(AppServices::Hooks()) {
    AppServices::Hooks().playSfx = [this](std::string_view name) { sounds.emplace_back(name); };
  }
  // The hooks capture this fixture's address, so they must not outlive it.
  ~Buttons() override { AppServices::Hooks() = hooksBefore; }

  // The kit's button as that class, at the upper left.
  template <class T>
  T& ShowButton(std::string_view component) {
    Show(Concat(R"("/button": {"extends": "prefabs/ui/button", "at": [0, 0], )", component, "}"));
    T& button = The<T>("button");
    button.OnClick.Add([this] { ++clicks; });
    return button;
  }

  ui_button_draggable& ShowDraggable() {
    Show(R"("/button": {"at": [0, 0, 200, 72], "TouchArea": {}, "ui_button_draggable": {}})");
    auto& button = The<ui_button_draggable>("button");
    // Each event adds its word to heard, which thus records the order of the events as well as
    // their number.
    const std::pair<Event<Vec3>*, const char*> events[] = {
        {&button.A_OnPointerDown, "down "},       {&button.A_OnPointerUp, "up "},
        {&button.A_OnClicked, "click "},          {&button.A_OnBeginDrag, "begin "},
        {&button.A_OnDragFinished, "finished "},  {&button.A_OnDrag, "drag "},
        {&button.A_OnDragCancelled, "cancelled "}};
    // The word is copied into the handler because the array is gone by the time an event fires;
    // the literal it points to stays.
    for (const auto& event : events) event.first->Add([this, word = event.second] { heard += word; });
    return button;
  }

  int clicks = 0;
  std::string heard;
  std::vector<std::string> sounds;
  AppServices::HookSet hooksBefore;
};

}  // namespace

TEST_F(Buttons, APressAnswersInItsFrameAndSettlesAtExactSizes) {
  ShowButton<ui_button>(R"("ui_button": {})");
  Press(kInside);
  // With the press the button has already gone a third of its way from 1 to 1.1.
  EXPECT_NEAR(At("button").LocalScale().x, 1 + 0.1f / 3, 1e-4);
  EXPECT_EQ(sounds.size(), 1u);
  StepSeconds(1);
  // An exact comparison: the motion must end on its target and not merely come near it.
  EXPECT_EQ(At("button").LocalScale(), Vec3(1.1f));
  Release();
  EXPECT_EQ(clicks, 1);
  StepSeconds(1);
  EXPECT_EQ(At("button").LocalScale(), Vec3(1));
}

TEST_F(Buttons, APressThatWasRefusedLeftOrSwitchedOffNeverClicks) {
  auto& button = ShowButton<ui_button>(R"("ui_button": {"interactable": false})");
  EXPECT_TRUE(At("Disabled").IsActive() && !At("Normal").IsActive());
  EXPECT_EQ(The<engine::Text>("label").GetColor(), engine::ParseColor("text_ash"));
  Press(kInside);
  EXPECT_TRUE(sounds.empty());
  // Switched on only when the finger is already down. The press was refused at its start and stays
  // refused.
  button.interactable = true;
  Release();
  EXPECT_EQ(The<engine::Text>("label").GetColor(), engine::ParseColor("text_paper"));

  Press(kInside);
  // Coming back inside does not revive a press that has left the button.
  MoveTo(kOutside);
  MoveTo(kInside);
  Release();

  Press(kInside);
  // Being off for one frame is enough to lose the press, although the button is on again at the
  // release.
  button.interactable = false;
  StepFrames();
  button.interactable = true;
  Release();
  EXPECT_EQ(clicks, 0);
}

TEST_F(Buttons, OneThatIsSwitchedOffShakesAtATapButNotWhenItScrollsTheList) {
  Show(R"("/list": {"extends": "prefabs/ui/list", "at": [0, 0, 300, 200],
                    "/viewport/content/button": {"extends": "prefabs/ui/button", "height": 900,
                                                 "ui_button": {"interactable": false}}})");
  // This movement scrolls the list, so the button must neither shake nor sound. The single sound
  // checked at the end belongs to the tap.
  Drag({100, 150}, {100, 100});
  StepFrames(2);
  EXPECT_EQ(At("button").LocalAngle(), 0);
  Tap({100, 100});
  StepFrames(2);
  EXPECT_NE(At("button").LocalAngle(), 0);
  StepSeconds(0.3f);
  EXPECT_EQ(At("button").LocalAngle(), 0);
  EXPECT_THAT(sounds, ElementsAre("outgame/refused"));
}

TEST_F(Buttons, ALockedOneTellsWhyToWhoeverTapsIt) {
  AppServices::Hooks().say = [this](std::string_view message) { heard += message; };
  auto& button = ShowButton<ui_button>(R"("ui_button": {})");
  button.Set_Lock("Not yet.");
  Press(kInside);
  // Leaving before the release makes this no tap, so no reason is given.
  MoveTo(kOutside);
  Release();
  EXPECT_EQ(heard, "");
  Tap(kInside);
  EXPECT_EQ(heard, "Not yet.");
  EXPECT_EQ(clicks, 0);

  // An empty reason unlocks the button: the tap clicks, and heard stays as it was.
  button.Set_Lock("");
  Tap(kInside);
  EXPECT_EQ(heard, "Not yet.");
  EXPECT_EQ(clicks, 1);
}

TEST_F(Buttons, APressThatScrollsTheListClicksNothing) {
  Show(R"("/list": {"extends": "prefabs/ui/list", "at": [0, 0, 300, 200],
                    "/viewport/content/button": {"extends": "prefabs/ui/button", "height": 900}})");
  The<ui_button>("button").OnClick.Add([this] { ++clicks; });
  Drag({100, 150}, {100, 100});
  EXPECT_EQ(clicks, 0);
  Tap({100, 100});
  EXPECT_EQ(clicks, 1);
}

TEST_F(Buttons, HoldingRepeatsFasterAndFasterAndEndsWithoutAClick) {
  auto& button = ShowButton<ui_button_holdable>(R"("ui_button_holdable": {})");
  std::vector<int64_t> gaps;
  int64_t last = Time::FrameNumber();
  // Stores the frames since the previous repeat, or since the start for the first one, and moves
  // last on in the same step.
  button.OnHold.Add([&] { gaps.push_back(Time::FrameNumber() - std::exchange(last, Time::FrameNumber())); });
  Press(kInside);
  while (gaps.size() < 14) StepFrames();
  Release();
  // A repeat can fire only on a frame, so it may come up to one frame late. For example, 0.04375 s
  // is 2.625 frames, and the limits of 2.615 and 3.635 admit only 3.
  const auto frames = [](float seconds) {
    return testing::AllOf(testing::Ge(seconds * 60 - 0.01), testing::Le(seconds * 60 + 1.01));
  };
  // The gap is halved step by step: 0.7 s at first, 0.35 s at the fourth repeat, 0.175 s at the
  // fifth, 0.0875 s at the tenth and 0.04375 s at the fourteenth.
  EXPECT_THAT(gaps[0], frames(0.7f));
  EXPECT_THAT(gaps[3], frames(0.35f));
  EXPECT_THAT(gaps[4], frames(0.175f));
  EXPECT_THAT(gaps[9], frames(0.0875f));
  EXPECT_THAT(gaps[13], frames(0.04375f));
  EXPECT_EQ(clicks, 0);
}

TEST_F(Buttons, OneThatWasHiddenWhileHeldDoesNotComeBackRepeating) {
  auto& button = ShowButton<ui_button_holdable>(R"("ui_button_holdable": {})");
  button.OnHold.Add([this] { ++clicks; });
  Press(kInside);
  At("button").SetActive(false);
  Release();
  At("button").SetActive(true);
  // Well beyond the 0.7 s before a first repeat, so a press that had survived the hiding would
  // show.
  StepSeconds(2);
  EXPECT_EQ(clicks, 0);
}

TEST_F(Buttons, AStepButtonMovesItsSliderOnTapAndOnHold) {
  ShowButton<ui_button>(R"("ui_button_holdable_forSlider": {"slider": "slider", "moveAmount": 2},
                           "/slider": {"Slider": {"maxValue": 5}})");
  Tap(kInside);
  EXPECT_EQ(The<engine::Slider>("slider").GetValue(), 2);
  Press(kInside);
  StepSeconds(3);
  // The tap left the slider at 2. Further steps of 2 would pass its end, so it stops at the
  // maxValue of 5.
  EXPECT_EQ(The<engine::Slider>("slider").GetValue(), 5);
}

TEST_F(Buttons, ALongPressFiresWhileHeldAndNeverAlsoClicks) {
  struct Case {
    float held;
    bool blocked;
    float progress;
    int longClicks, clicks;
  };
  // Released after 1.85 s the press is still a click, with progress near 0.91. After 2.1 s the
  // long click has fired, progress is back at 0 and the release adds no click. When blocked, even
  // 3 s end as a plain click.
  for (const Case& each :
       {Case{0.4f, false, 0, 0, 1}, {1.85f, false, 0.91f, 0, 1}, {2.1f, false, 0, 1, 0}, {3, true, 0, 0, 1}}) {
    auto& button = ShowButton<ui_button_longclick>(R"("ui_button_longclick": {})");
    // Sets the fixture's counter back to 0 too, since the cases share it.
    int longClicks = clicks = 0;
    button.OnLongClick.Add([&] { ++longClicks; });
    button.blockLongClick = each.blocked;
    Press(kInside);
    StepSeconds(each.held);
    EXPECT_NEAR(button.longClickPercentage(), each.progress, 0.01);
    EXPECT_EQ(longClicks, each.longClicks);
    Release();
    EXPECT_EQ(clicks, each.clicks) << each.held;
  }
}

TEST_F(Buttons, TheCloseButtonStillSoundsWhenItsClickHidesIt) {
  Show(R"("/button": {"extends": "prefabs/ui/button_close", "at": [80, 0]})");
  The<ui_button>("button").OnClick.Add([this] { At("button").SetActive(false); });
  Tap(kInside);
  EXPECT_THAT(sounds, ElementsAre("outgame/sfx_pop_neg"));
}

TEST_F(Buttons, EachKindOfTabShowsItsSelectionItsOwnWay) {
  auto& fading =
      ShowButton<ui_button_selectable>(R"("ui_button_selectable_tab": {}, "CanvasGroup": {}, "/Selected": {})");
  // This kind dims itself while it is not selected and keeps Normal visible afterwards; the kind
  // below swaps Normal for Selected.
  EXPECT_EQ(The<engine::CanvasGroup>("button").alpha, 0.3f);
  fading.selected = true;
  StepFrames();
  EXPECT_EQ(The<engine::CanvasGroup>("button").alpha, 1);
  EXPECT_TRUE(At("Selected").IsActive() && At("Normal").IsActive());

  ShowButton<ui_button>(
      R"("ui_button_selectable_tab_gachaRate": {"selected": true}, "/Selected": {"loose": true, "TouchArea": {}})");
  Press(kInside);
  StepFrames(10);
  EXPECT_TRUE(At("Selected").IsActive() && !At("Normal").IsActive());
  // After ten frames of pressing, an ordinary button would have grown.
  EXPECT_EQ(At("button").LocalScale(), Vec3(1));
}

TEST_F(Buttons, ADraggableTellsTapsFromDragsAndReportsARestingFinger) {
  ShowDraggable();
  Tap(kInside);
  EXPECT_EQ(std::exchange(heard, ""), "down up click ");

  Press(kInside);
  MoveTo(kStillInside);
  // The finger rests, yet a drag is reported in each frame: one comes from the move and two from
  // these frames. No click follows, although the release is inside.
  StepFrames(2);
  Release();
  EXPECT_EQ(heard, "down begin drag drag drag up finished ");
}

TEST_F(Buttons, ADragBegunWhileSwitchedOffClicksOnceAndOnlyInside) {
  // The button is off when the press begins, so no "down", "begin" or "drag" is heard. Once
  // switched on, it clicks if the release is inside and cancels if it is outside.
  for (const auto& [end, expected] : {std::pair{kStillInside, "up click "}, {kOutside, "up cancelled "}}) {
    auto& button = ShowDraggable();
    button.Deactivate();
    Press(kInside);
    MoveTo(end);
    button.Activate();
    Release();
    EXPECT_EQ(std::exchange(heard, ""), expected);
  }

  auto& button = ShowDraggable();
  button.Deactivate();
  Press(kInside);
  MoveTo(kStillInside);
  button.Activate();
  // The finger is still inside, where a release would click; cancelled input must not.
  engine::Input::Cancel();
  StepFrames();
  EXPECT_EQ(heard, "up cancelled ") << "the window lost the focus";
}

TEST_F(Buttons, ADragIsCancelledBySwitchingOffAndSilencedByHiding) {
  auto& button = ShowDraggable();
  Press(kInside);
  MoveTo(kOutside);
  heard.clear();
  // The drag ends with a single "cancelled", without the "up" and "finished" of an ordinary
  // release.
  button.Deactivate();
  Release();
  EXPECT_EQ(heard, "cancelled ");

  button.Activate();
  Press(kInside);
  MoveTo(kOutside);
  At("button").SetActive(false);
  At("button").SetActive(true);
  // Emptied after the button is back, so only what the following frames report counts.
  heard.clear();
  StepFrames(3);
  EXPECT_EQ(heard, "");

  LogCapture log;
  // This one is spawned outside the interface: with no camera found, the answer is false and the
  // lack is logged.
  EXPECT_FALSE(Spawn<ui_button_draggable>().IsInsideButton({}));
  EXPECT_TRUE(log.Has("UICam not found!"));
}

TEST_F(Buttons, AFreshPopupIgnoresInputAndFadesItsHintInToHalf) {
  Show(R"("/popup": {"ui_delayedESC": {"text_info": "hint"}, "/hint": {"active": false, "Text": {}}})");
  auto& guard = The<ui_delayedESC>("popup");
  guard.Set_Delay(1, 0.5f);
  StepSeconds(0.75f);
  EXPECT_FALSE(guard.Get_isDelayTimeEnded());
  // The delay of 1 s is still running, and the hint is half way to its final alpha of 0.5.
  EXPECT_NEAR(guard.text_info->GetColor().a, 0.25f, 0.02f);
  StepSeconds(1);
  EXPECT_TRUE(guard.Get_isDelayTimeEnded());
  EXPECT_EQ(guard.text_info->GetColor().a, 0.5f);

  At("popup").SetActive(false);
  // Showing the popup again starts the delay anew, with the hint invisible.
  At("popup").SetActive(true);
  EXPECT_FALSE(guard.Get_isDelayTimeEnded());
  EXPECT_EQ(guard.text_info->GetColor().a, 0);
}

TEST_F(Buttons, ADropdownAtTheBottomOpensUpwardAndATapBesideItChoosesNothing) {
  Show(
      R"("/pick": {"extends": "prefabs/ui/dropdown", "at": [0, 650], "Dropdown": {"options": ["a", "b", "c"], "value": 1}})");
  auto& dropdown = The<engine::Dropdown>("pick");
  dropdown.onValueChanged.Add([this] { ++clicks; });
  Tap({100, 680});
  StepSeconds(0.5f);
  // The values are x, y, width and height: the list's lower edge is 456 + 188 = 644, just above
  // the dropdown at 650.
  EXPECT_THAT(PlaceOf("list"), ElementsAre(0, 456, 240, 188));
  Tap(kOutside);
  EXPECT_FALSE(dropdown.IsOpen());
  EXPECT_EQ(clicks, 0);
}
