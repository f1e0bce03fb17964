/*
 * Walks through the screens' template files in several languages and window sizes. The constructor
 * prepares a rich save and fills the map ways with functions that open screens needing data; Visit
 * goes through the files of a layer and uses those functions, or a plain opening where there are
 * none. Each opened screen passes through LookAtPages to Look, which reports bad texts and hands
 * its measurements to Note, and CloseAll clears up before the next. The measurements gather in
 * measured over the whole run and are written at the end if pictures were asked for.
 */
#include <map>

#include "App/Main_Options.h"
#include "Data/Tables.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Legibility.h"
#include "Engine/Play/Sight.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/overlay/outgame_gacha.h"
#include "Scenes/outgame/overlay/outgame_skinPreview.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/outgame/selector/outgame_ui_selector_rewardS2.h"
#include "Scenes/outgame/selector/wardrobe/outgame_ui_selector_petSkin.h"
#include "Scenes/outgame/view/hero/outgame_ui_view_hero.h"
#include "Scenes/outgame/window/window_data.h"
#include "Utilities/Widgets/ui_button_selectable.h"
#include "Utilities/Widgets/ui_global_tab.h"
#include "outgame/Outgame.h"

using ViewType = outgame::ViewType;

namespace {

// Language and window size are varied together, since whether a text fits depends on both.
struct Device {
  const char* language;
  engine::PixelSize window;
};

// Opens every screen outside of fights and each of its pages as a player sees them late in the game, and checks that no
// text is missing or cut. The screens are those that have a template, so that a new one is looked at, too. With SHOTS
// set to a folder, their pictures go there.
class EveryScreen : public Outgame, public testing::WithParamInterface<Device> {
 protected:
  // The size is set before the game is entered, so that screens are laid out for it from the
  // start. PlayLate must precede the Fill methods, which read the user that it sets.
  EveryScreen() {
    engine::Window::SetSize(GetParam().window);
    PlayLate();
    FillWindows();
    FillPopups();
    FillSelectors();
  }

  void PlayLate() {
    user = &SignIn("late");
    // Set before Enter, so that the scene is built in this language.
    Main::ins()->options->Set_language(GetParam().language);
    // A story not yet viewed could start by itself and cover the screen to be looked at.
    for (const auto* story : data::story().list()) user->story->Set_Viewed(story);
    for (const char* party :
         {"s3", "s4", "s4Challenge", "epilogueMain", "epilogueSub", "mazeStage", "miningStage", "dailyStage",
          "dailyBossS1", "weeklyBossS2", "weeklyBossS3", "weeklyBossWeapon", "weaponStage"})
      user->party->Set_HeroList(party, user->party->Get_HeroList("normal"));
    // Everything can be paid for, and something is for sale.
    for (auto* held : user->currency->All()) held->number = std::max(held->number, 3000);
    user->alchemy->potAmount = 0;
    user->alchemy->Get_UserCurrency()->number = 3'000'000;
    user->food->All().front()->number = 400'000;
    // Entered only after the data is in place, so that the scene starts from it. CloseAll then
    // removes whatever greets the player on arrival.
    Enter();
    player.Do("wait 0.3");
    CloseAll();
  }

  // A screen that several things can be shown in has a way for each, named after them.
  void Way(std::string screen, std::string_view thing, std::function<void()> open) {
    // Ways of the same screen add up and are opened in this order. A screen with at least one way
    // is no longer opened plainly, so its ways must cover everything worth seeing.
    ways[std::move(screen)].emplace_back(thing, std::move(open));
  }
  // Name and value are captured by copy, because the function runs long after the loop that
  // registered it has ended.
  void Window(const std::string& name, Value value, std::string_view thing = "") {
    Way("window/" + name, thing, [=] { ui().window->Open(name, value); });
  }
  void Selector(const std::string& name, Value value, std::string_view thing = "") {
    Way("selector/" + name, thing, [=] { ui().selector->Open(name, value); });
  }
  // Takes the screen's name from the record itself, so prefabName has to match the template's file
  // name. It is a template so that each record keeps its own type until it is added to the queue.
  template <class Record>
  void Popup(Record record, std::string_view thing = "") {
    Way(Concat("popup/", record.prefabName), thing, [=] { ui().popup->Add(record); });
  }

  // Needs a table with at least one row.
  static auto* Last(const auto& table) { return table.list().back(); }

  void FillWindows() {
    for (const auto season : engine::EnumValues<outgame_ui_view_mainStory_Season>())
      Way("view/mainStory", engine::EnumName(season),
          [=] { outgame::ins->Swap_View(ViewType::mainStory, outgame_ui_view_mainStory_InitData{season}); });
    for (const auto* hero : user->hero->All())
      Way("view/hero", hero->myData->name, [=] {
        // The view has to be swapped in first, as the hero is then chosen on the view that is
        // shown.
        outgame::ins->Swap_View(ViewType::hero);
        ui().view->Shown()->Get<outgame_ui_view_hero>()->SelectHero(hero->myData);
      });
    for (const auto* row : data::stage().list()) Window("stage", row, row->name);
    // This window is opened over the town editor, so its way goes there first; CloseAll leads back
    // afterwards.
    Way("window/saveTown", "", [] {
      outgame::ins->Swap_View(ViewType::townEditor);
      ui().window->Open("saveTown");
    });
    for (const auto* row : data::oneTimeStage().list()) Window("oneTimeStage", row, row->name);
    Window("mazeMission", 1);
    // Any room would do to fill the window, so the first one of the walk is taken.
    for (const auto* row : data::mazeDungeon().list())
      Window("mazeStage", outgame_ui_window_mazeStage_StageInfo{row->name, row->GetPreorderWalk().front()->data},
             row->name);
    for (const auto* row : data::s3().list())
      Window("stageS3", outgame_ui_window_stageS3_InitData{.data = row}, row->name);
    for (const auto* row : data::s4().list())
      Window("stageS4", outgame_ui_window_stageS4_InitData{.data = row}, row->name);
    for (const auto* row : data::s4Challenge().list())
      Window("stageS4Challenge", outgame_ui_window_stageS4Challenge_InitData{.data = row}, row->name);
    for (const auto* row : data::epilogueMain().list())
      Window("stageEpilogueMain", outgame_ui_window_stageEpilogueMain_InitData{.data = row}, row->name);
    // Several rows can share a stageId, and emplace keeps the first of them: rows of the streets
    // a, a and b leave two entries. Each street has a template of its own, so one row for each is
    // enough.
    std::map<std::string, const data_epilogueSub_element*> streets;
    for (const auto* row : data::epilogueSub().list()) streets.emplace(row->stageId, row);
    for (const auto& [street, row] : streets)
      Window("stageEpilogueSub." + street, outgame_ui_window_stageEpilogueSub_InitData{.data = row});
    Window("weeklyBossS2", outgame_ui_window_weeklyBossS2_InitData{user->weeklyBossS2V2->Get_StageInfo()});
    Window("weeklyBossS3", outgame_ui_window_weeklyBossS3_InitData{user->weeklyBossS3V2->weekIndex});
  }

  void FillSelectors() {
    const auto& cook = *user->hero->All().front()->myData;
    Selector("party", outgame_ui_selector_party_PartyInfo{"normal", 4, {&cook}});
    Selector("partySpirit", outgame_ui_selector_partySpirit_PartyInfo{"mazeStage"});
    Selector("alchemyMelt", &user->alchemy->Get_MeltSourceList().front());
    Selector("alchemyMaking", &user->alchemy->Get_MakingSourceList().front());
    Selector("buyStamina",
             outgame_ui_selector_buyStamina_InitData{outgame_ui_selector_buyStamina_PurchaseType::normal});
    Selector("buyTimeSkip", outgame_ui_selector_buyTimeSkip_InitData{TimeSkipElementBuyType::Gem});
    const int today = user->Get_current_dateIndex();
    Selector("buyTimeSkipDailyPurchase", outgame_ui_selector_buyTimeSkipDailyPurchase_InitData{today});
    for (const auto* row : data::collection().list()) Selector("collection", row, row->name);
    Selector("languageCheck", std::string("ko"));
    Selector("petSkin", outgame_ui_selector_petSkin::InitData{data::pet().list().front()});
    Selector("stageSearch", StageFloorPair(data::stage().list().front(), 0));
    Way("selector/warning", "", [] { ui().selector->Show_Warning({.text_code = "skinGacha_withGem", .param = {30}}); });
    // The same call as for the plain warning, but look chooses another template, so each look is
    // filed under its own screen name.
    for (const char* look : {"parting", "parting_again"})
      Way(Concat("selector/", look), "",
          [=] { ui().selector->Show_Warning({.text_code = "withdrawal_recheck", .look = look}); });
    for (const auto work : engine::EnumValues<outgame_ui_selector_working_Type>())
      Way("selector/working", engine::EnumName(work),
          [=] { ui().selector->Open("working", outgame_ui_selector_working_InitData{work}); });
    const auto* cellar = data::mazeDungeon().list()[1];
    // Throws if this dungeon has no reward room, so a change of the tables shows up here rather
    // than as an empty screen.
    const data_maze_room_element* treasure = cellar->GetRoomsOfType(MazeRoomType::Stage_Reward).at(0);
    // Marked as not cleared, so that the reward is still there to be taken.
    user->mazeStage->roomClearDic[treasure->name] = false;
    Selector("rewardS2", outgame_ui_selector_rewardS2::InitData{cellar->name, treasure});
    Selector("storyIllust", Last(data::storyIllust())->illust());
    // Looks for the first piece that can rise beyond level 1 and puts it at level 1, so that there
    // is still something to make. The return ends the whole method, so further selectors have to
    // be registered above this loop.
    for (const auto* skin : data::skin().Get_SkinList(data_skin_element::Category::furniture)) {
      const auto* piece = static_cast<const data_skin_element_playable*>(skin);
      if (piece->maxLv < 2) continue;
      user->skin->Get_element(piece)->lv = 1;
      return Selector("townSkinMultiCraft", piece);
    }
  }

  // Takes the last skin of the category, which must not be empty. The cast is unchecked and relies
  // on the skins of the categories asked for here being playable ones.
  const data_skin_element_playable* AnySkin(data_skin_element::Category category) {
    return static_cast<const data_skin_element_playable*>(data::skin().Get_SkinList(category).back());
  }

  void FillPopups() {
    using enum data_skin_element::Category;
    const auto& cook = *user->hero->All().front()->myData;
    const auto* outfit = AnySkin(hero);
    const auto* pet = data::pet().list().front();
    RewardResult reward{.stamina = 7};
    for (const auto* row : data::currency().list()) {
      reward.currency.Add(row, 1200);
      // Eight kinds are enough to fill the popup; the table may hold fewer, in which case all are
      // shown.
      if (reward.currency.size() == 8) break;
    }
    UserData::Food::FoodResult cooked;
    for (const auto* dish : data::food().list()) cooked.foodAdded.Add(dish, 12);
    std::vector<GachaTable::ResultElement> drawn;
    // The hero category comes twice, so the result also shows the same skin drawn a second time.
    for (const auto category : {hero, furniture, facility, hero}) {
      const auto* skin = AnySkin(category);
      drawn.push_back({.skin = skin, .rankInfo = &skin->rankInfo()});
    }

    Popup(outgame_ui_popup_reward_InitData(reward));
    Popup(outgame_ui_popup_adsLv_InitData(3, 29, 1));
    Popup(outgame_ui_popup_collection_InitData(data::collection().list().front(), false));
    Popup(outgame_ui_popup_cookResult_InitData(cooked));
    Popup(outgame_ui_popup_creamSkinUpgrade_InitData(Last(data::creamSkin())));
    Popup(outgame_ui_popup_gachaResult_InitData(drawn));
    Popup(outgame_ui_popup_goldUpgrade_InitData(data::goldLv().list().front()));
    Popup(outgame_ui_popup_heroRankUpgrade_InitData({&cook, 4, 5}));
    // The popup wants a function to call with its answer; here nothing has to happen.
    Popup(outgame_ui_popup_loadTownState_InitData("", [](const std::string&) {}));
    Popup(outgame_ui_popup_miningLvUpgrade_InitData(data::miningLv().list().front()));
    Popup(outgame_ui_popup_newFood_InitData(Last(data::food())));
    Popup(outgame_ui_popup_newHero_InitData(&cook));
    for (const auto* hero : user->hero->All())
      Popup(outgame_ui_popup_newWeapon_InitData(hero->myData->name), hero->myData->name);
    Popup(outgame_ui_popup_petFound_InitData(pet));
    Popup(outgame_ui_popup_petSkinUpgrade_InitData(pet, &pet->skinInfoList.back()));
    Popup(outgame_ui_popup_skinUpgrade_InitData({outfit, 1, 2}));
    Popup(outgame_ui_popup_spiritUnlocked_InitData("spirit_fire"));
    Popup(outgame_ui_popup_weaponStageCleared_InitData(2));
  }

  // Called once for each page that is open. Failures are added without stopping, so one run
  // reports the faults of all screens.
  void Look(const std::string& name) {
    // Lets the opening movement end, so that texts are measured and pictured at rest.
    player.Do("wait 0.9");
    if (const char* shots = std::getenv("SHOTS")) {
      // A folder for each language keeps the pictures of the runs apart, as no two devices share a
      // language.
      player.shotsFolder = Concat(shots, "/", GetParam().language);
      player.SaveShot(name);
    }
    for (const Node* label : engine::sight::CutTexts())
      ADD_FAILURE() << label->Path() << ": \"" << engine::sight::WordsOf(*label) << "\" does not fit its place";
    // Reports only the label that is found first; another on the same page shows up once this one
    // has its text.
    if (const Node* label = engine::sight::FindText("*!!*/*!!*"))
      ADD_FAILURE() << label->Path() << " lacks its text: " << engine::sight::WordsOf(*label);
    auto seen = engine::legibility::Look();
    if (!engine::legibility::Complaints(seen).empty()) {  // It may only have been arriving.
      player.Do("wait 3");
      seen = engine::legibility::Look();
    }
    for (const std::string& complaint : engine::legibility::Complaints(seen)) ADD_FAILURE() << complaint;
    // Passes on the later look if there were two, so that measurements taken during a movement do
    // not count as the worst.
    Note(seen);
  }

  // The worst that any screen shows of each thing.
  void Note(const engine::legibility::Sheet& seen) {
    ++screens;
    for (const auto& words : seen.words) {
      // A path seen before keeps its entry, and a new one starts at kNone, so the first real value
      // always replaces it. Sizes of 3.2 and then 2.8 leave 2.8.
      const auto [at, isNew] = measured.emplace(words.node->Path(), Measures{});
      at->second.size = std::min(at->second.size, words.size);
      at->second.contrast = std::min(at->second.contrast, words.contrast);
    }
    for (const auto& target : seen.targets) {
      float& reach = measured[target.node->Path()].reach;
      // The narrower side counts: a target of 9 by 6 is noted as 6.
      reach = std::min(reach, std::min(target.reach.x, target.reach.y));
    }
  }

  // Needs player.shotsFolder, which Look sets when SHOTS is given, so it has to run after the
  // screens were looked at.
  void WriteMeasures() {
    std::string list = "letters  contrast  finger, mm\n";
    for (const auto& [path, worst] : measured) {
      // A path seen only as a text has no reach, and one seen only as a target has no size or
      // contrast; those columns still hold kNone and get a dash.
      const auto column = [](float value) { return value < kNone ? Format("{0:0.0}", value) : std::string("-"); };
      list += Concat(column(worst.size), "\t", column(worst.contrast), "\t", column(worst.reach), "\t", path, "\n");
    }
    engine::files::Replace(player.shotsFolder + "/measures.txt", list);
  }

  // A screen without tabs is looked at once under its own name. With tabs, each page is opened
  // first and then gives its name to the picture, so page_name_opened must be read after
  // Open_Page.
  void LookAtPages(Node& screen, const std::string& name) {
    auto* tab = screen.GetBelow<ui_global_tab>();
    if (!tab) return Look(name);
    for (int page = 0; page < tab->element_num(); ++page) {
      // A page whose button is hidden cannot be reached by a player, so it is left out.
      if (!tab->tab_buttons()[page]->GetNode().IsActive()) continue;
      tab->Open_Page(page, false);
      Look(Concat(name, "_", tab->page_name_opened()));
    }
  }

  // Brings the scene back to its base view after each opening, so that no screen is looked at with
  // the one before it still on top. The two frames let the closing take effect.
  void CloseAll() {
    while (ui().popup->HasAnyData()) ui().popup->Next();
    ui().advertise->prefabSwapper().CloseAll();
    outgame::ins->ResetView();
    player.StepFrames(2);
  }

  void Visit(const std::string& folder, outgame_ui_layer& layer) {
    const std::string path = "prefabs/scenes/outgame/ui/" + folder;
    for (const std::string& file : engine::Resources::List(path, ".json")) {
      // Strips the folder and its slash, so ".../ui/popup/reward" becomes "reward", the name that
      // ways and Shown use.
      const std::string name = file.substr(path.size() + 1);
      if (name.find('/') != name.npos) continue;  // a part of a screen
      SCOPED_TRACE(Concat(folder, "/", name));

      auto found = ways.find(Concat(folder, "/", name));
      // The stand-by for screens that need no data. It may capture by reference, since it is used
      // up within the same turn of the loop.
      const std::vector<Opening> plain{{"", [&] {
                                          if (folder != "view")
                                            layer.Open(name);
                                          else
                                            outgame::ins->Swap_View(engine::ParseEnum<ViewType>(name).value());
                                        }}};
      for (const auto& [thing, open] : found == ways.end() ? plain : found->second) {
        open();
        player.StepFrames(2);
        // A new template that cannot be opened without data fails here, and the cure is to
        // register a way for it in one of the Fill methods. The check after it skips the look if
        // the layer shows nothing.
        EXPECT_EQ(Shown(layer), name) << "needs a way to be opened in this test";
        if (layer.Shown()) LookAtPages(*layer.Shown(), Concat(folder, "_", name, thing.empty() ? "" : "_", thing));
        CloseAll();
      }
    }
  }

  using Opening = std::pair<std::string, std::function<void()>>;
  // Larger than any measurement that can occur, so it stands for "not measured" and loses every
  // comparison with std::min.
  static constexpr float kNone = 1000;
  struct Measures {
    float size = kNone, contrast = kNone, reach = kNone;
  };

  // Set by PlayLate; the functions that fill ways depend on it.
  UserData* user = nullptr;
  // Keyed by folder and screen, as in "popup/reward"; each opening carries the name of the thing
  // it shows, which ends up in the picture's name.
  std::map<std::string, std::vector<Opening>> ways;
  std::map<std::string, Measures> measured;  // by path
  int screens = 0;
};

TEST_P(EveryScreen, OpensWithAllItsTexts) {
  Visit("view", *ui().view);
  Visit("window", *ui().window);
  Visit("overlayWindow", *ui().overlayWindow);
  Visit("selector", *ui().selector);
  Visit("popup", *ui().popup);
  Visit("advertise", *ui().advertise);

  // The overlays belong to none of the layers visited above, so they are opened by hand, each
  // closed with back before the next.
  outgame::ins->skinPreview->Show(AnySkin(data_skin_element::Category::hero));
  Look("overlay_skin");
  player.Do("back");
  outgame::ins->skinPreviewCream->Show(Last(data::creamSkin()));
  Look("overlay_cream");
  player.Do("back");
  outgame::ins->gacha->Play_Start([] {});
  Look("overlay_draw");
  // The draw is given time to finish closing before the test ends.
  player.Do("back\nwait 2");
  if (std::getenv("SHOTS")) WriteMeasures();
}

INSTANTIATE_TEST_SUITE_P(Late, EveryScreen,
                         testing::Values(Device{"ko", {960, 720}}, Device{"en", {1280, 720}}, Device{"zh", {1680, 720}},
                                         Device{"zh-CN", {960, 720}}),
                         [](const auto& test) {
                           // GoogleTest allows only letters, digits and underscores in these
                           // names, so the hyphen has to go. Converting to std::string makes this
                           // compare the characters and not the pointers.
                           return test.param.language == std::string("zh-CN") ? "zhCN" : test.param.language;
                         });

}  // namespace
