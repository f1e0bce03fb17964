/*
 * Builds templates from text and files, makes copies of them and checks that references and events
 * lead to parts of the same copy. The components record the hooks and calls they receive, which
 * shows what is created, enabled or called. The last test gives faulty templates and expects a log
 * line with file and line number.
 */
#include "Engine/Assets/Template.h"

#include <gtest/gtest.h>

#include "Engine/Describe/Describe.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

namespace engine {
namespace {

// The pure virtual Burn makes this a base that cannot be created itself, which one of the faulty
// templates tries.
struct Light : Component {
  FIELDS(Component, watts);
  virtual void Burn() = 0;

  int watts = 0;
};
REGISTER_CLASS(Light);

struct Lamp : Light {
  FIELDS(Light, bulb, OnSwitched);
  void Created() override { hooks += "created "; }
  void Enabled() override { hooks += "enabled "; }
  void Burn() override {}

  Ref<Node> bulb;
  Event<bool> OnSwitched;
  std::string hooks;
};
REGISTER_CLASS(Lamp);

// Adds nothing to Lamp. It is there to replace an inherited Lamp by a derived kind.
struct Lantern : Lamp {
  FIELDS(Lamp);
};
REGISTER_CLASS(Lantern);

struct Room : Component {
  FIELDS(Component, lamps, spare, Note);
  void Note(const std::string& who, bool on) { notes += Concat(who, "=", on, " "); }

  std::vector<Ref<Lamp>> lamps;
  const Template* spare = nullptr;
  std::string notes;
};
REGISTER_CLASS(Room);

TEST(Templates, EachCopyIsWiredToItself) {
  // "before" puts the porch ahead of the desk. Its Lantern takes the place of the Lamp and keeps
  // the 40 watts, and the null removes the inherited child "spare".
  const auto room = Template::FromText("room", R"j({
    "Room": {"lamps": ["desk", "porch"], "spare": "templates/lamp"},
    "/desk": {"extends": "templates/lamp", "/bulb": {"scale": 2}},
    "/porch": {"extends": "templates/lamp", "before": "desk", "Lantern": {"OnSwitched": "..:Room.Note('porch')"}, "/spare": null}
  })j");
  EXPECT_EQ(room->Get<Room>()->spare->Get<Lamp>()->watts, 40);
  // The parts of the template itself get no hooks; those are for copies.
  EXPECT_EQ(room->Get<Room>()->lamps.at(0)->hooks, "");

  Room& other = *room->Instantiate(World::Root()).Get<Room>();
  Node& copy = room->Instantiate(World::Root());
  Lamp &desk = *copy.Get<Room>()->lamps.at(0), &porch = *copy.Get<Room>()->lamps.at(1);
  EXPECT_EQ(desk.bulb, copy.Find("desk/bulb"));
  // The bulb is scaled by 2 but keeps its inherited height of 1: 2 * 1 + 1 = 3.
  EXPECT_EQ(desk.bulb->ToWorld({0, 1, 0}).y, 3);
  EXPECT_EQ(copy.Child(0).Get<Lantern>(), &porch);
  EXPECT_EQ(porch.watts, 40);
  EXPECT_EQ(copy.Child(0).ChildCount(), 1);

  // The desk still has the call written in the lamp template, while the porch has its own. Both
  // must reach the room of this copy, and the copy made before it must hear nothing.
  desk.OnSwitched.Invoke(true);
  porch.OnSwitched.Invoke(false);
  EXPECT_EQ(copy.Get<Room>()->notes, "lamp=true porch=false ");
  EXPECT_EQ(other.notes, "");
}

TEST(Templates, ASleepingCopyIsCreatedButNotEnabled) {
  Node& copy = Template::Load("templates/lamp")->Instantiate(World::Root(), Template::Start::Asleep);
  EXPECT_EQ(copy.Get<Lamp>()->hooks, "created ");
  copy.SetActive(true);
  EXPECT_EQ(copy.Get<Lamp>()->hooks, "created enabled ");
  // The spare lamp below gets neither hook, even after the copy has been switched on.
  EXPECT_EQ(copy.Find("spare")->Get<Lamp>()->hooks, "");
}

TEST(Templates, NameEachMistakeWithFileAndLine) {
  const auto times = [](int count, std::string_view piece) {
    std::string text;
    while (count-- > 0) text += piece;
    return text;
  };
  // A hundred objects, each inside the other. The first case hangs one such chain under "/a" and a
  // second at the end of a path of 101 steps.
  const std::string deep = times(100, R"({"/a": )") + "{}" + times(100, "}");
  const std::pair<std::string, const char*> cases[] = {
      {Concat(R"("/a": )", deep, ", \"", times(101, "/a"), "\": ", deep), "t:2: the template is too large"},
      {times(100'000, R"("Lamp": {},)"), "t:2: the template is too large"},
      {Concat(R"("Lamp": {"bulb": ")", times(1'000'000, "./"), "\"}"), "t:2: Lamp.bulb: no Node at"},
      {R"("Light": {})", "t:2: Light is only a base, and needs a kind"},
      {R"("Lmap": {})", "t:2: no component class \"Lmap\""},
      {R"("Lamp": {"volts": 1})", "t:2: Lamp: Lamp has no field \"volts\""},
      {R"("Lamp": {"bulb": "nowhere"})", "t:2: Lamp.bulb: no Node at \"nowhere\""},
      {R"("Lamp": {"OnSwitched": "Room.Burn"})", "t:2: Lamp.OnSwitched: Room has no method \"Burn\""},
      {R"j("Lamp": {"OnSwitched": "Room.Note(1)"})j", "t:2: Lamp.OnSwitched: argument 1 does not fit"},
      {R"j("Lamp": {"OnSwitched": ".:Room.Note('a')"})j", "t:2: Lamp.OnSwitched: no Room at \".\""},
      {R"("Room": {"spare": "templates/none"})", "t:2: Room.spare: no Template \"templates/none\""},
      {R"("scale": {"w": 2})", "t:2: scale: no part \"w\""},
      {R"("/a/b": {})", "t:2: no child \"a\""},
      {R"("extends": "templates/mirror")", "tests/fixtures/templates/mirror.json:1: templates/mirror contains itself"}};
  for (const auto& [member, message] : cases) {
    LogCapture log;
    log.Allow("there is no such file");
    // The faulty member is put on the second line, hence the "t:2" in the messages. The mirror
    // template is named with its own file and line instead.
    Template::FromText("t", Concat("{\n", member, "}"))->Root();
    EXPECT_TRUE(log.Has(message)) << log.Text();
  }
}

}  // namespace
}  // namespace engine
