/*
 * Five walks from the home view into the upgrade window, to the mining, pet, cream and collection
 * pages, with two of them for mining. A shared class holds the common steps: the door on the home
 * view, the tab buttons, the pages, and the calls that open the window or turn a page. Each script
 * first opens the window, then lights a tab button whose handler goes to the wanted page, and then
 * lights parts of that page. The window must be open before a page can be turned, so the order of
 * the scenes matters.
 */
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade.h"
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_collection.h"
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_miningLv.h"
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_pet.h"

// Each of these leads from home to one tab of the upgrade window.
class UpgradeWindowTutorial : public outgame_ui_tutorial_base {
 protected:
  static TutorialTarget Door() { return Lit(&outgame_ui_view_home::obj_goldLv); }
  // The index has to fit the page that the scene's handler opens. The scripts pair 1 with
  // "miningLv", 2 with "pet", 3 with "cream" and 4 with "collection".
  static TutorialTarget TabButton(int index) { return LitTab(&outgame_ui_window_upgrade::tab, index); }
  static TutorialTarget Pages() { return LitPages(&outgame_ui_window_upgrade::tab); }

  // Opens on the gold page, so the pet and cream tutorials start away from their own page and the
  // tap on the tab has something to turn.
  static Then OnClick_upgrade() { return OpenWindow("upgrade", "goldLv"); }
  static Then OnClick_miningLv() { return OpenWindow("upgrade", "miningLv"); }
  // Works on the window that is current, so one of the opening steps must have run before it.
  static Then TurnTo(std::string_view page) { return OpenPage(*outgame::Ui().window, page, true); }
};

class outgame_ui_tutorial_miningLv : public UpgradeWindowTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  // The window was already opened on "miningLv", so this asks for the same page again. It still
  // brings the player there if another tab was chosen in between.
  static Then OnClick_fightTab() { return TurnTo("miningLv"); }

  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_miningLv_00", Door(), OnClick_miningLv},
        {"outgame_ui_tutorial_miningLv_01", TabButton(1), OnClick_fightTab},
        {"outgame_ui_tutorial_miningLv_02", Pages()},
        {"outgame_ui_tutorial_miningLv_03", Pages()},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_miningLv);

class outgame_ui_tutorial_miningLvT2 : public UpgradeWindowTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Page = outgame_ui_window_upgrade_miningLv;

  // The list is scrolled to its top after the page is turned, because the following scenes light
  // its first attack power row. The result of the turn is dropped and that of On is returned.
  static Then OnClick_fightTab() {
    TurnTo("miningLv");
    return On<Page>([](Page& page) { page.scrollrect->ScrollToTop(); });
  }

  std::vector<Scene> Script() override {
    // An empty pool gives no node, since front() on an empty list is undefined. The return type is
    // spelled out so that the row comes back as a plain Node pointer. The one target then serves
    // three scenes.
    const auto attackPower = Lit<Page>([](Page& page) -> Node* {
      const auto& rows = page.pooler_attackPower.pool();
      return rows.empty() ? nullptr : rows.front().Get();
    });
    return {
        {"outgame_ui_tutorial_miningLvT2_00", Door(), OnClick_miningLv},
        {"outgame_ui_tutorial_miningLvT2_01", TabButton(1), OnClick_fightTab},
        {"outgame_ui_tutorial_miningLvT2_02", attackPower},
        {"outgame_ui_tutorial_miningLvT2_03", attackPower},
        {"outgame_ui_tutorial_miningLvT2_04", attackPower},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_miningLvT2);

class outgame_ui_tutorial_petNew : public UpgradeWindowTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  static Then OnClick_petTab() { return TurnTo("pet"); }

  std::vector<Scene> Script() override {
    // The tab scene and the one after it show the page as a whole; the last two pick out single
    // parts of the pet page.
    return {
        {"outgame_ui_tutorial_petNew_00", Door(), OnClick_upgrade},
        {"outgame_ui_tutorial_petNew_01", TabButton(2), OnClick_petTab},
        {"outgame_ui_tutorial_petNew_02", Pages()},
        {"outgame_ui_tutorial_petNew_03", Lit(&outgame_ui_window_upgrade_pet::tutorial_stat)},
        {"outgame_ui_tutorial_petNew_04", Lit(&outgame_ui_window_upgrade_pet::tutorial_skinChange)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_petNew);

class outgame_ui_tutorial_cream : public UpgradeWindowTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  static Then OnClick_Tab() { return TurnTo("cream"); }

  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_cream_00", Door(), OnClick_upgrade},
        {"outgame_ui_tutorial_cream_01", TabButton(3), OnClick_Tab},
        {"outgame_ui_tutorial_cream_02", Pages()},
        {"outgame_ui_tutorial_cream_03", Pages()},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_cream);

class outgame_ui_tutorial_collection : public UpgradeWindowTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Page = outgame_ui_window_upgrade_collection;

  // Names no page, unlike the shared opening steps, and so leaves the choice of the first page to
  // the window.
  static Then OnClick_Upgrade() { return OpenWindow("upgrade"); }
  // Reaches the page by opening the window again with a page name, where the other tutorials here
  // use TurnTo.
  static Then OnClick_Upgrade_CollectionTab() { return OpenWindow("upgrade", "collection"); }

  std::vector<Scene> Script() override {
    // Lit<Page>() names no member, so the page itself is the target. The light leaves it once for
    // the currency and then returns.
    return {
        {"outgame_ui_tutorial_collection_00", Door(), OnClick_Upgrade},
        {"outgame_ui_tutorial_collection_01", TabButton(4), OnClick_Upgrade_CollectionTab},
        {"outgame_ui_tutorial_collection_02", Lit<Page>()},
        {"outgame_ui_tutorial_collection_03", Lit<Page>()},
        {"outgame_ui_tutorial_collection_04", Lit(&Page::tutorial_currency)},
        {"outgame_ui_tutorial_collection_05", Lit<Page>()},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_collection);
