#include "Utilities/Widgets/ui_button_selectable.h"
#include "Utilities/Widgets/ui_global_tab.h"
#include "support/Interface.h"

namespace {

struct CountingPage : Component, ITabPageInitializable {
  void Initialize() override { ++opened; }
  int opened = 0;
};

class Pages : public InterfaceTest {
 protected:
  // Three pages and two buttons, which stand at x 0 and 148.
  ui_global_tab& ShowTabs(std::string_view settings) {
    Show(Concat(R"("/tabs": {"extends": "prefabs/ui/tabs", "ui_global_tab": {)", settings, R"(},
      "/buttons/first": {"extends": "prefabs/ui/tab"}, "/buttons/second": {"extends": "prefabs/ui/tab"},
      "/pages/A": {}, "/pages/B": {}, "/pages/spare": {"active": false}})"));
    return The<ui_global_tab>("tabs");
  }
  ui_global_page& ShowPager(std::string_view settings) {
    Show(Concat(R"("/pager": {"ui_global_page": {"parent_page": ".", )", settings,
                R"(}, "/A": {}, "/B": {}, "/C": {}, "/D": {}})"));
    return The<ui_global_page>("pager");
  }
};

}  // namespace

TEST_F(Pages, ATabOpensAndInitialisesItsPageOnly) {
  ui_global_tab& tabs = ShowTabs("");
  auto& page = At("B").Add<CountingPage>();
  EXPECT_EQ(tabs.page_name_opened(), "A");
  Tap({200, 30});
  EXPECT_EQ(tabs.page_name_opened(), "B");
  EXPECT_EQ(page.opened, 1);
  EXPECT_TRUE(At("second/Selected").IsActive() && !At("first/Selected").IsActive());

  tabs.Open_Page("nobody", false);
  EXPECT_EQ(tabs.page_opened(), 1);
  tabs.Open_Page("first", false);
  EXPECT_EQ(tabs.page_opened(), 0);
  tabs.Open_Page(2, false);
  EXPECT_EQ(tabs.page_opened(), -1);
}

TEST_F(Pages, ATabThatMaySwitchOffClosesItsOwnPageAndStillTells) {
  ui_global_tab& tabs = ShowTabs(R"("allowSwitchOff": true)");
  std::vector<int> opened;
  tabs.onChange.Add([&] { opened.push_back(tabs.page_opened()); });
  for (const float x : {50, 200, 200}) Tap({x, 30});
  EXPECT_THAT(opened, testing::ElementsAre(0, 1, -1));
  EXPECT_FALSE(tabs.tab_buttons()[1]->selected);
}

TEST_F(Pages, ThePagerWalksPastIgnoredPagesAlsoRoundTheEnds) {
  struct Case {
    std::string_view settings, ignored, steps, shown;
  };
  const Case cases[] = {{R"("defaultPage": 0)", "B", ">>>", "CDA"},
                        {R"("defaultPage": 3)", "A", ">", "B"},
                        {R"("defaultPage": 0)", "D", "<", "C"},
                        {R"("defaultPage": 2, "scrolling": false)", "B", ">><<<", "DDCAA"},
                        {R"("defaultPage": 5)", "ACD", "><", "BB"}};
  for (const Case& each : cases) {
    ui_global_page& pager = ShowPager(each.settings);
    for (const char name : each.ignored) pager.Ignore_Page(std::string(1, name), true, false);
    std::string shown;
    for (const char step : each.steps) {
      step == '>' ? pager.Next() : pager.Prev();
      shown += pager.page_name_opened();
    }
    EXPECT_EQ(shown, each.shown) << each.settings;
  }
}

TEST_F(Pages, IgnoringTheOpenPageMovesOnAndItMayComeBackInFront) {
  ui_global_page& pager = ShowPager(R"("defaultPage": 0)");
  pager.Ignore_Page("A", true, false);
  pager.Ignore_Page("A", true, false);
  EXPECT_EQ(pager.page_name_opened(), "B");
  EXPECT_EQ(pager.enabled_element_num(), 3);
  pager.Ignore_Page("C", false, true);
  EXPECT_EQ(pager.page_name_opened(), "B");
  pager.Ignore_Page("A", false, true);
  EXPECT_EQ(pager.page_name_opened(), "A");
}
