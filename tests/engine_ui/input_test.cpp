/*
 * Checks which node a touch reaches and which events follow from it, in what order. Listeners
 * write a word for each event into one shared string, and Heard hands that string over and empties
 * it, so each expectation covers only what happened since the last one. Most interfaces put the
 * touchable graphic below the node that listens, so events have to climb to arrive.
 */
#include "Engine/Input/HitTest.h"
#include "Engine/Input/PointerRelay.h"
#include "support/Interface.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

class Pointer : public InterfaceTest {
 protected:
  // The text is put together on registration and copied into the listener, so it does not need the
  // node later. The listener holds the fixture by pointer and must not outlive it.
  void Note(Event<const PointerEvent&>& event, const Node& node, std::string_view what) {
    event.Add([this, line = Concat(node.Name(), ".", what)](const PointerEvent& pointer) {
      heard += Concat(heard.empty() ? "" : " ", line, pointer.dragging ? "*" : "");
    });
  }
  void HearPresses(Node& node) {
    auto& relay = node.Add<PressRelay>();
    Note(relay.OnDown, node, "down");
    Note(relay.OnUp, node, "up");
    Note(relay.OnClick, node, "click");
  }
  void HearDrags(Node& node) {
    auto& relay = node.Add<DragRelay>();
    Note(relay.OnBegin, node, "begin");
    Note(relay.OnDrag, node, "drag");
    Note(relay.OnEnd, node, "end");
  }
  // Since it was last asked; a star marks events of a drag.
  std::string Heard() { return std::exchange(heard, ""); }

  // The button itself takes no touches; its icon does and fills it. Beyond the button's 200 units
  // the list is hit instead.
  void ShowList() {
    Show(
        R"("/list": {"at": [0, 0, 400, 400], "TouchArea": {}, "/button": {"at": [0, 0, 200, 200], "/icon": {"TouchArea": {}}}})");
    HearPresses(At("button"));
  }

  std::string heard;
};

}  // namespace

TEST_F(Pointer, ATapClimbsToItsListenerAndMayTremble) {
  ShowList();
  HearDrags(At("list"));
  // A move this small stays a tap: the drag listener on the list hears nothing and the click still
  // comes.
  Drag({50, 50}, {52, 51});
  EXPECT_EQ(Heard(), "button.down button.up button.click");
}

TEST_F(Pointer, ADragThatAnotherNodeTakesReleasesThePressedOneWithoutAClick) {
  ShowList();
  HearDrags(At("list"));
  Drag({50, 50}, {50, 100});
  // The button is let go before the list's drag begins, so two nodes never hold the same finger.
  EXPECT_EQ(Heard(), "button.down button.up* list.begin* list.drag* list.end*");
}

TEST_F(Pointer, ANodeThatTakesItsOwnDragGetsUpClickAndEndInThatOrder) {
  ShowList();
  HearDrags(At("button"));
  Drag({50, 50}, {50, 100});
  // The finger is still over the button when lifted, so its own drag does not cost it the click.
  EXPECT_EQ(Heard(), "button.down button.begin* button.drag* button.up* button.click* button.end*");
}

TEST_F(Pointer, NothingClicksWhenLetGoOutsideOrCancelled) {
  ShowList();
  // Nobody listens for drags here, so the events carry no star; the click is missing because the
  // finger ends beside the button.
  Drag({50, 50}, {300, 50});
  EXPECT_EQ(Heard(), "button.down button.up");

  Press({50, 50});
  Input::Cancel();
  // The cancel has already sent the up event, so lifting the finger afterwards must add nothing.
  Release();
  EXPECT_EQ(Heard(), "button.down button.up");
}

TEST_F(Pointer, EnterAndExitReachOthersWhileHeld) {
  Show(
      R"("/a": {"at": [0, 0, 100, 100], "TouchArea": {}}, "/b": {"at": [100, 0, 100, 100], "/icon": {"TouchArea": {}}})");
  Note(At("a").Add<PressRelay>().OnExit, At("a"), "exit");
  At("b").Add<PressRelay>().OnEnter.Add(
      [this](const PointerEvent& event) { heard += event.held ? " b.held" : " b.idle"; });
  Drag({50, 50}, {150, 50});
  EXPECT_EQ(Heard(), "a.exit b.held");
}

TEST_F(Pointer, AListenerMayDestroyItsNodeOrThrow) {
  ShowList();
  // Added after the noting listener, so the up event is written down before the whole list goes.
  // The click that would follow has no node left to reach.
  At("button").Get<PressRelay>()->OnUp.Add([this] { At("list").Destroy(); });
  Tap({50, 50});
  EXPECT_EQ(Heard(), "button.down button.up");

  LogCapture log;
  ShowList();
  // The exception is logged and ends neither the press nor the events that come after it.
  At("button").Get<PressRelay>()->OnDown.Add([] { throw std::runtime_error("burnt"); });
  Tap({50, 50});
  EXPECT_EQ(Heard(), "button.down button.up button.click");
  EXPECT_TRUE(log.Has("burnt"));
}

TEST_F(Pointer, TheTopmostGraphicThatTakesTouchesWinsAndThenTheNearestBox) {
  SpawnCamera(7.2f);
  for (const auto& [name, z] : {std::pair{"near", 1}, {"far", 5}}) {
    Node& node = World::Root().AddChild(name);
    node.SetLocalPosition({0, 0, z});
    node.Add<TouchBox>().size = {20, 1, 0.5f};
  }
  // Later nodes lie on top. The words and the ghost cover others but take no touches, and the
  // clipped area reaches from 101 to 399 yet counts only between 200 and 300.
  Show(R"("/low": {"at": [0, 0, 500, 720], "TouchArea": {}},
          "/high": {"at": [0, 0, 100, 720], "TouchArea": {"touchMargin": 10}},
          "/words": {"Text": {"text": "no touch"}},
          "/ghost": {"CanvasGroup": {"takesTouches": false}, "/a": {"TouchArea": {}}},
          "/frame": {"at": [200, 0, 100, 720], "ClipArea": {}, "/clipped": {"inset": -99, "TouchArea": {}}},
          "/mirrored": {"at": [400, 0, 50, 720], "rotation": [0, 180, 0], "TouchArea": {}})");
  // 105 lies outside the high area, which ends at 100, but within its margin of 10. At 900 there
  // is no graphic, so the boxes in the world are asked.
  const std::pair<float, std::string_view> cases[] = {
      {105, "high"}, {150, "low"}, {250, "clipped"}, {425, "mirrored"}, {900, "near"}};
  for (const auto& [x, name] : cases) EXPECT_EQ(Ref(Input::NodeAt({x, 360}))->Name(), name);
  // 260 pixels below the middle, past both boxes, which are only one unit high.
  EXPECT_FALSE(Input::NodeAt({900, 100}));
}

TEST(Keys, GoDownForOneFrameHoweverLongTheyRepeat) {
  // The key takes effect with the next frame, so asking at once finds nothing.
  Input::SetKey(Key::Escape, true);
  EXPECT_FALSE(Input::BackWentDown());
  StepFrames();
  EXPECT_TRUE(Input::BackWentDown());

  // A repeat from a key already down: it stays held but does not go down anew.
  Input::SetKey(Key::Escape, true);
  StepFrames();
  EXPECT_FALSE(Input::BackWentDown());
  EXPECT_TRUE(Input::KeyHeld(Key::Escape));
}
