/*
 * Two walks through the hero view, one to the rank page and one to the skin page. Both open the
 * view from home with the same shared step, which also sets the hero and the page they start from.
 * A second handler then turns to the page in question, and the remaining scenes light parts of it
 * without running anything. The handlers build on one another: turning a page works on the view
 * that the first step has opened.
 */
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/hero/outgame_ui_view_hero_rank.h"
#include "Scenes/outgame/view/hero/outgame_ui_view_hero_skin.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Utilities/Widgets/ui_global_tab.h"

// Both begin with the first hero, on the first page of the hero view.
class HeroViewTutorial : public outgame_ui_tutorial_base {
 protected:
  // The view has to be open before On can reach into it, so OpenView comes first and its own
  // result is dropped. The hero is set here because the skin tutorial later picks an outfit of
  // hero_000.
  static Then OnClick_hero() {
    OpenView(outgame::ViewType::hero);
    return On<outgame_ui_view_hero>([](outgame_ui_view_hero& view) {
      view.SelectHero(data::character().Get_element<data_character_element_hero>("hero_000"));
      view.tab->Open_Page("status", false);
    });
  }
};

// What ether is for.
class outgame_ui_tutorial_heroRankUp : public HeroViewTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  // Uses whatever view is current, so OnClick_hero must have run. The name "rank" and the tab
  // index 1 lit in the script have to mean the same page.
  static Then OnClick_tab() { return OpenPage(*outgame::Ui().view, "rank", false); }

  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_heroRankUp_00", Lit(&outgame_ui_view_home::button_hero), OnClick_hero},
        {"outgame_ui_tutorial_heroRankUp_01", LitTab(&outgame_ui_view_hero::tab, 1), OnClick_tab},
        {"outgame_ui_tutorial_heroRankUp_02", LitPages(&outgame_ui_view_hero::tab)},
        {"outgame_ui_tutorial_heroRankUp_03", Lit(&outgame_ui_view_hero_rank::tutorial_top)},
        {"outgame_ui_tutorial_heroRankUp_04", Lit(&outgame_ui_view_hero_rank::tutorial_scrollRect)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_heroRankUp);

// Outfits, and that they count whether worn or not.
class outgame_ui_tutorial_heroSkin : public HeroViewTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Page = outgame_ui_view_hero_skin;

  // The page is turned first, because the outfit is chosen on the skin page itself. Tab index 3 in
  // the script belongs to the name "skin".
  static Then OnClick_tab() {
    OpenPage(*outgame::Ui().view, "skin", false);
    return On<Page>([](Page& page) {
      page.Set_selectedSkin(data::skin().Get_element<data_skin_element_hero>("hero.hero_000.kingdom.000"));
    });
  }

  std::vector<Scene> Script() override {
    // Climbs from the parent of the pooled outfits to the scroll view above it, so the light falls
    // on the list as a whole and not on one entry.
    const auto list = [](Page& page) { return page.pooler_skin.parent->GetAbove<engine::ScrollView>(); };
    return {
        {"outgame_ui_tutorial_heroSkin_00", Lit(&outgame_ui_view_home::button_hero), OnClick_hero},
        {"outgame_ui_tutorial_heroSkin_01", LitTab(&outgame_ui_view_hero::tab, 3), OnClick_tab},
        {"outgame_ui_tutorial_heroSkin_02", Lit<Page>(list)},
        {"outgame_ui_tutorial_heroSkin_03", Lit(&outgame_ui_view_hero_skin_info::tutorial_buttonGroup)},
        {"outgame_ui_tutorial_heroSkin_04", Lit(&outgame_ui_view_hero_skin_info::tutorial_statGroup)},
        {"outgame_ui_tutorial_heroSkin_05", Lit(&Page::tutorial_status)},
        {"outgame_ui_tutorial_heroSkin_06", Lit(&Page::tutorial_skinList)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_heroSkin);
