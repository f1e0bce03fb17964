/*
 * Checks that the credits name what the licence list names, and that the roll divides its time
 * among its pages, starts over when shown again and then leaves the scene.
 */
#include <regex>

#include "Data/Language/Language.h"
#include "Scenes/credit/credit.h"
#include "outgame/Outgame.h"

class Credits : public Outgame {};

TEST_F(Credits, NameAllThatTheGameIsMadeOf) {
  SignIn();
  std::string names;
  for (const char* page : {"credit.3.names", "credit.4.names", "credit.5.names", "credit.6.names"})
    names += data_language::Get_element("label", page);

  const std::string licences = *engine::files::Read(engine::Resources::ProjectFolder() + "/assets/licences.json");
  const std::regex name(R"re("name": "([^"]+)")re");
  for (std::sregex_iterator each(licences.begin(), licences.end(), name), end; each != end; ++each)
    EXPECT_THAT(names, testing::HasSubstr((*each)[1].str()));
}

TEST_F(Credits, PagesShareTheMinuteByTheirNamesAndComingBackStartsAfresh) {
  SignIn();
  const auto page = Template::FromText("roll", R"({
    "credit": {"parent": "pages", "canvasGroup": "pages", "startDelay": 1},
    "/pages": {"RectTransform": {}, "CanvasGroup": {}, "/10": {}, "/20": {}}})");
  Node& roll = page->Instantiate(engine::World::Root());
  const auto isShown = [&](const char* name) { return roll.Find(Concat("pages/", name))->IsActiveSelf(); };

  // A speed of 34 / 60: the first page holds for 17.6 s between two fades of 1.76 s.
  player.Do("wait 22");
  // The first page is gone after 1 + 1.76 + 17.6 + 1.76 = 22.12 s, so 22 s is just before the
  // change and 22.4 s just after it.
  EXPECT_TRUE(isShown("10"));
  player.Do("wait 0.4");
  EXPECT_TRUE(isShown("20"));
  EXPECT_FALSE(isShown("10"));

  roll.SetActive(false);
  roll.SetActive(true);
  player.Do("wait 1.1");
  EXPECT_TRUE(isShown("10"));
  // Being switched on again must not add the same pages a second time.
  EXPECT_EQ(roll.Get<credit>()->list.size(), 2);
  // Now 60.6 s have passed since the restart. The delay and the full minute end at 61 s, so the
  // scene may not change yet.
  player.Do("wait 59.5");
  EXPECT_FALSE(Main::ins()->isSceneChanging());
  EXPECT_TRUE(player.StepUntil([] { return Main::ins()->isSceneChanging(); }));
}
